// Whatever is offered can be done, or says at once why not.
#include "framework/world/world_component.h"
#include "game/data/category_data.h"
#include "game/data/specialty_town_data.h"
#include "game/forms/parts/menu_component.h"
#include "game/forms/screens/build/facilities.h"
#include "game/shared/popup_message.h"
#include "game/shared/touch_guide.h"
#include "game/state/settlers.h"
#include "game/state/tickets.h"
#include "game/state/town.h"
#include "tests/game/forms/screens/grown_town.h"
#include "tests/support/sites.h"

namespace game {
namespace {

class Offers : public ScreenTest {
protected:
    using Menu = MenuComponent;

    void Exhaust(const ItemData& ticket) {
        if (ticket.id_ == ItemData::ID_LETTER)
            for (Character* const chara : tickets::SelectInvitable()) chara->ChangeState(Character::STATE_FINDED);
        if (ticket.id_ == ItemData::ID_SHIKIFUDA)
            for (MonsterData* const spirit : MonsterData::SelectCallable())
                spirit->ChangeState(MonsterData::STATE_OPEN);
        if (ticket.id_ == ItemData::ID_LAND_TICKET)
            for (auto& row : Map().areaMap_)
                for (LandArea& area : row) area.state_ = LandArea::STATE_LANDSCAPE;
    }
    void ChooseFirst(const screens::ScreenPtr& screen) {
        Open(screen);
        Frames(10);
        Decide();
        Frames(5);
    }
};

TEST_F(Offers, WhatResearchHasFoundIsInTheMenuBeforeItsNotice) {
    const std::vector<ItemData*> plans = ItemData::Select([](const ItemData& item) {
        const ChipModel* const model = item.GetModel();
        return item.category_ == CategoryData::ID_RESEARCH && model && model->buildCategory_ != -1 &&
               !model->Check(ChipModel::FLAG_UNIQUE);
    });
    ASSERT_FALSE(plans.empty());
    ItemData& plan = *plans.front();
    ChipModel& model = *plan.GetModel();
    model.state_ = ChipModel::STATE_UNFINDED;
    for (ItemData* const item : ItemData::researchItems_) item->researchProgress_ = 0;
    plan.state_ = ItemData::STATE_RESEARCH;
    plan.researchProgress_ = plan.GetResearchTime() - 1;
    ASSERT_TRUE(TickUntil([&] { return plan.state_ == ItemData::STATE_COMPLETE; }, 200));
    ASSERT_TRUE(IsPlayOnTop());
    EXPECT_TRUE(model.IsBuildPossible());
    EXPECT_TRUE(TickUntil([] { return !IsPlayOnTop(); }, 100)) << "and then its notice comes";
    EXPECT_EQ(TopName(), "TYPE_NEW_BUILD");

    CloseScreens();
    model.builded_ = true;
    App().ExecuteScript(plan.execsScript_);
    EXPECT_TRUE(IsPlayOnTop()) << "who has built one knows it";
}

TEST_F(Offers, WhatCanDoNothingAnyMoreSaysSoWhereverItIs) {
    const std::pair<int32_t, const char*> TICKETS[] = {{ItemData::ID_LETTER, "紹介できる人がもういません"},
                                                       {ItemData::ID_SHIKIFUDA, "もう新しい式神はいません"},
                                                       {ItemData::ID_LAND_TICKET, "開拓できる土地がもうありません"}};
    for (const auto& [id, refusal] : TICKETS) {
        ItemData& ticket = ItemData::Get(id);
        SCOPED_TRACE(ticket.name_);
        for (ItemData* const item : ItemData::data()) item->stock_ = item->saleNum_ = 0;
        ticket.stock_ = ticket.saleNum_ = 1;
        Exhaust(ticket);
        for (const auto make : {screens::MakeItemList, screens::MakeStock, screens::MakeShop}) {
            const screens::ScreenPtr screen = make();
            ChooseFirst(screen);
            Shot("useless_" + std::to_string(id) + TopName());
            EXPECT_TRUE(Shows(refusal)) << screen->type_.Name();
            EXPECT_EQ(Top(), screen.get());
            CloseScreens();
            EXPECT_TRUE(RunUntil([&, text = refusal] { return !Shows(text); }, 200));
        }
        EXPECT_EQ(ticket.stock_, 1);
        EXPECT_EQ(ticket.saleNum_, 1);

        ticket.saleNum_ = 0;
        ticket.sales_ = true;
        for (int32_t month = 0; month < 12; ++month) App().ArrivalGoods(true, false);
        EXPECT_EQ(ticket.saleNum_, 0) << "The merchant brings more.";
    }
}

TEST_F(Offers, ClearingLandNeedsLandAndATablet) {
    const auto choose = [this] {
        Open(SubForm::Make(TYPE_BUILD));
        for (const Keys key : {Keys::Right, Keys::Right}) Press(key);
        Decide();
        Frames(5);
        return IsPlayOnTop();
    };
    ItemData& tablet = ItemData::LandTicket();
    tablet.stock_ = 0;
    EXPECT_FALSE(choose());
    EXPECT_TRUE(Shows("開拓札は「買物」で買えます"));
    CloseScreens();
    tablet.stock_ = 1;
    EXPECT_TRUE(choose());
    EXPECT_EQ(Play().state_, GameForm::STATE_DEVELOP);
}

TEST_F(Offers, AGreyEntryOfTheMenuSaysWhy) {
    for (CompetitionData* const contest : CompetitionData::data())
        contest->ChangeState(CompetitionData::STATE_UNFINDED);
    for (GyojiData* const rite : GyojiData::data()) rite->ChangeState(GyojiData::STATE_UNFINDED);
    const std::pair<library::Id, const char*> ENTRIES[] = {{Menu::ID_COMPETITION, "都が育つと、次の大会に招かれます"},
                                                           {Menu::ID_GYOJI, "まだ行事を知りません"}};
    for (const auto& [entry, reason] : ENTRIES) {
        Open(screens::MakeMainMenu());
        Menu& menu = *Top()->GetComponent<Menu>();
        const Menu::MenuItem& item = library::Deref(menu.GetMenuItem(entry));
        EXPECT_FALSE(item.Enable);
        menu.Expand(item.Parent->Id);
        menu.Select(entry);
        Decide();
        Frames(5);
        EXPECT_TRUE(Shows(reason));
        EXPECT_EQ(TopName(), "TYPE_MAIN_MENU");
        CloseScreens();
    }
}

// Each page of the streets names three kinds of building.
TEST_F(Offers, AStreetsBuildingsAreInTheBuildMenuOrToBeHadSomewhere) {
    const auto look = [this](const char* town) {
        SCOPED_TRACE(town);
        const auto streets = SpecialtyTownData::Select([](const SpecialtyTownData& row) { return row.state_ != 0; });
        Open(screens::MakeSpecialtyDictionary());
        for (const SpecialtyTownData* const street : streets) {
            Shot("street");
            ASSERT_TRUE(Shows(street->name_));
            for (int32_t i = 0; i < std::ssize(street->combination_); ++i) {
                const ChipModel& model = ChipModel::Get(street->GetCombinationModel(i));
                if (model.IsBuildPossible()) continue;
                EXPECT_TRUE(Shows("入手") || Shows("移せます") || Shows("解禁") || Shows("作成") || Shows("待ち") ||
                            Shows("まだ作れません"))
                    << street->name_ << " needs " << model.name_;
            }
            Press(Keys::Right);
        }
        CloseScreens();
    };
    look("grown");
    ChipModel& lantern = ChipModel::Get(ChipModel::ID_TOHROH);
    BuildNear(lantern.id_);
    lantern.stocks_.clear();
    look("with its only lantern elsewhere");
    for (ItemData* const item : ItemData::data()) item->saleNum_ = 0;
    look("with nothing on sale");
}

TEST_F(Offers, EveryPageOfTheBuildingsLeadsToOne) {
    for (int32_t page = 0; page < 3; ++page) {
        Open(screens::MakeFacilityList(AShop().Model()));
        for (int32_t i = 0; i < page; ++i) Press(Keys::Right);
        EXPECT_TRUE(Shows("選択した施設へ移動します"));
        Decide();
        Frames(5);
        EXPECT_TRUE(IsPlayOnTop()) << page;
        CloseScreens();
        Play().ChangeBack();
    }
}

TEST_F(Offers, AnEmptyPlotSaysWhatItWaitsFor) {
    BuildNear(ChipModel::ID_IMMIGRANT);
    const auto get_plot = []() -> MapChip& { return *Map().BuildingsOf(ChipModel::ID_IMMIGRANT)[0]->Mapchip(); };
    const auto expect = [&](const std::string& news) {
        Open(screens::MakeBuildInfo(get_plot()));
        Frames(10);
        Shot("plot");
        EXPECT_TRUE(Shows(Macro::LT(news))) << settlers::GetNews();
        CloseScreens();
    };
    Character* const next = Character::Select([](const Character& chara) { return chara.migDevelop_ > 0; }).back();
    for (Character* const chara : Character::data())
        if (chara != next && chara->state_ != Character::STATE_IMMIGRATED) chara->migQuest_ = true;
    next->ChangeState(Character::STATE_UNFINDED);
    S::ImmigrantStop = 0;
    App().town_->developPoints_ = next->migDevelop_ - 1;
    expect("発展度が" + std::to_string(next->migDevelop_) + "になると");
    next->ChangeState(Character::STATE_FINDED);
    expect("建築中の家ができると");
    for (Building* const house : Map().BuildingsOf(ChipModel::ID_HOUSE1)) house->CompleteWorking();
    expect("もうすぐ誰かが越してきます");
    EXPECT_FALSE(settlers::GetPlotWarning().empty()) << "nobody would come for a second plot";
    Human& homeless = *App().SearchHuman(*App().GetResidentsList().front());
    Building* const home = homeless.home_;
    homeless.home_ = nullptr;
    EXPECT_EQ(settlers::GetPlotWarning(), "") << "somebody without a home takes it";
    homeless.home_ = home;
    Map().Destruct(get_plot(), false);
    EXPECT_EQ(settlers::GetPlotWarning(), "");
    BuildNear(ChipModel::ID_IMMIGRANT);
    S::ImmigrantStop = 1;
    S::ImmigrantWait = 0;
    expect("七月のお許し");
    next->migQuest_ = true;
    S::ImmigrantStop = 0;
    expect("紹介状や要望");
    S::UsingLetter = next->id_;
    expect("もうすぐ来る人のための土地です");
    EXPECT_EQ(settlers::GetPlotWarning(), Macro::LT("あとは紹介状や要望で人が来ます")) << "for one more";
    S::UsingLetter = -1;
}

TEST_F(Offers, WhoWillComeThroughARequestNeedsAPlotAndThePlayerHearsOfIt) {
    const auto hears = [] {
        PopupMessage::Remove("settlers");
        settlers::AskForPlot();
        return PopupMessage::Get("settlers") != nullptr;
    };
    while (!Map().BuildingsOf(ChipModel::ID_IMMIGRANT).empty())
        Map().Destruct(*Map().BuildingsOf(ChipModel::ID_IMMIGRANT)[0]->Mapchip(), false);
    S::ImmigrantStop = 1;
    EXPECT_FALSE(hears());
    QuestData& quest = *QuestData::Select([](const QuestData& row) { return row.BringsResident(); }).front();
    quest.Start();
    EXPECT_TRUE(hears());
    EXPECT_EQ(settlers::GetPlotWarning(), "");
    BuildNear(ChipModel::ID_IMMIGRANT);
    EXPECT_FALSE(hears());
}

// --- Lists ------------------------------------------------------------------------------------------------------

TEST_F(Offers, ResidentsShowTheFiguresByWhichTheyAreSorted) {
    const char* const HEADINGS[] = {"体力", "知力", "器用", "感性", "俸祿"};
    Open(screens::MakeResidentsList());
    for (int32_t key = 0; key < std::ssize(HEADINGS); ++key) {
        Press(Soft::SORT);
        for (int32_t i = 0; i <= key; ++i) Press(Keys::Down);
        Decide();
        Back();
        Frames(5);
        Shot("sorted_" + std::to_string(key));
        EXPECT_TRUE(Shows(HEADINGS[key])) << HEADINGS[key];
    }
}

TEST_F(Offers, TheRitesStandInTheOrderOfTheYear) {
    Open(screens::MakeGyojiDictionary());
    int32_t month = 1;
    const auto count =
        GyojiData::Select([](const GyojiData& rite) { return !rite.Check(GyojiData::FLAG_REMOVE); }).size();
    for (std::size_t i = 0; i < count; ++i) {
        while (month < 12 && !Shows(Macro::LT("<0>月", month))) ++month;
        EXPECT_TRUE(Shows(Macro::LT("<0>月", month))) << "rite " << i;
        Press(Keys::Right);
    }
}

TEST_F(Offers, NewsOfAnOfferGoesWhenThePlayerHasTakenIt) {
    const auto expect_taken_back = [](const std::string& key, const std::function<void()>& take) {
        EXPECT_TRUE(PopupMessage::Get(key)) << key;
        take();
        EXPECT_FALSE(PopupMessage::Get(key)) << key;
    };
    Building& shop = AShop();
    shop.level_ = 1;
    shop.exp_ = 0;
    while (!shop.CanUpgrade()) shop.AddExp();
    expect_taken_back(shop.GetUpgradeKey(), [&] { StartRenovation(shop); });

    ItemData& plans = *ItemData::researchItems_.front();
    plans.state_ = ItemData::STATE_UNFINDED;
    plans.ChangeState(ItemData::STATE_FINDED);
    expect_taken_back(plans.GetOfferKey(), [&] { plans.StartResearch(); });

    QuestData& request = ARequest(QuestData::Types::Invest);
    request.Appear(/*notice=*/true);
    expect_taken_back(request.GetOfferKey(), [&] { request.Start(); });
}

TEST_F(Offers, WhatThePlayerHasSeenIsNotNew) {
    const auto count_new = [] {
        return QuestData::Select([](const QuestData& quest) { return quest.IsOpen() && quest.new_; }).size();
    };
    for (QuestData* const quest : QuestData::data()) quest->new_ = quest->IsOpen();
    const std::size_t all = count_new();
    Open(screens::MakeQuestList());
    Frames(10);
    Decide();
    Frames(5);
    ASSERT_TRUE(IsOn(TYPE_QUEST));
    Press(Keys::Right);
    Back();
    Frames(5);
    ASSERT_TRUE(IsOn(TYPE_QUEST_LIST));
    EXPECT_EQ(count_new(), all - 2) << "the two that were read, in the list that is still open";
    CloseScreens();

    const auto goods = ItemData::Select([](const ItemData& item) { return item.saleNum_ > 0; });
    for (ItemData* const item : goods) item->saleNew_ = true;
    Open(screens::MakeShop());
    CloseScreens();
    const auto left = std::ranges::count(goods, true, &ItemData::saleNew_);
    EXPECT_LT(left, std::ssize(goods));
    EXPECT_GT(left, 0) << "also those that the list did not show";
}

TEST_F(Offers, WhoIsAskedAboutResearchStillReadsWhatItIsFor) {
    Open(screens::MakeLaboratory());
    Frames(10);
    Decide();
    Frames(10);
    Shot("research_question");
    ASSERT_TRUE(IsOn(TYPE_DIALOG));
    EXPECT_TRUE(Shows("春の審査"));
}

TEST_F(Offers, TheHandPointsAtABuildingOnlyWhileItCanBePaid) {
    framework::VfTouchGuide& guide = *App().TouchGuide();
    for (const int32_t id : guide.GetList()) guide.Remove(id);
    guide.Add(TouchGuide::ID_SHOP);
    guide.Add(TouchGuide::ID_BUILD, {ChipModel::ID_YASHIKI}, /*prioritize=*/true);
    const int64_t price = ChipModel::Get(ChipModel::ID_YASHIKI).GetBuildPrice();
    S::Money = price - 1;
    EXPECT_EQ(guide.GetShowId(), TouchGuide::ID_SHOP);
    S::Money = price;
    EXPECT_TRUE(guide.IsShow(TouchGuide::ID_BUILD, ChipModel::ID_YASHIKI));
}

TEST_F(Offers, WhereNothingIsToBeChosenADecisionClosesTheWindow) {
    for (const bool is_turned : {false, true}) {
        Open(screens::MakeModelInfo(*AShop().Model()));
        if (is_turned) Press(Keys::Right);
        ASSERT_TRUE(IsOn(TYPE_BUILD_INFO));
        Decide();
        EXPECT_FALSE(IsOn(TYPE_BUILD_INFO)) << "page " << 1 + is_turned;
    }
}

}  // namespace
}  // namespace game
