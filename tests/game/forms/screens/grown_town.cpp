/*
 * Turns a new game into a rich town for the tests of the screens, and picks rows from it.
 * GrowTown() starts from FoundQuietTown(), whose events are killed so that none cuts in, and then
 * writes straight into the saved values and the data tables. The order counts: land is opened
 * before anything is built on it, and a home is built before its resident moves in. The functions
 * that pick a resident, a shop or a request search what was set up this way and throw if nothing
 * fits.
 */
#include "tests/game/forms/screens/grown_town.h"

#include <algorithm>

#include "game/data/combination_data.h"
#include "game/data/item_product_data.h"
#include "game/data/specialty_town_data.h"
#include "game/state/town.h"
#include "tests/support/sites.h"

namespace game {

namespace {

template <class Row>
void FindAll() {
    for (Row* row : Row::data()) row->ChangeState(Row::STATE_FINDED);
}

// An opened area can make its neighbours openable, also ones that the pass has already gone by, so
// the passes repeat. They end when the wanted number is reached or when a whole pass has opened
// nothing, which leaves fewer areas than asked for.
void OpenLand(GameMap& map, int32_t areas) {
    for (int32_t opened = -1; opened != areas && areas > 0;) {
        opened = areas;
        for (auto& row : map.areaMap_) {
            for (LandArea& area : row) {
                if (areas == 0 || area.state_ != LandArea::STATE_FINDED || !area.CanOpen()) continue;
                map.OpenArea(area, /*develop=*/true, /*debug=*/true);
                --areas;
            }
        }
    }
}

void BuildUp() {
    constexpr int32_t SHOPS = 14;
    BuildNear(ChipModel::ID_TOWN_HALL);
    BuildNear(ChipModel::ID_INN1);
    int32_t shops = 0;
    for (ChipModel* model : ChipModel::data()) {
        if (!model->IsBuildEnable()) continue;
        model->ChangeState(ChipModel::STATE_FINDED);
        if (model->Check(ChipModel::FLAG_UNIQUE) && model->Check(ChipModel::FLAG_VISIT)) model->PushNewStock();
        // The counter moves for models that can be visited and have levels, as the other
        // conditions come first. The fifteenth such model finds it at 14 and is found but not
        // built.
        if (!model->Check(ChipModel::FLAG_VISIT) || !model->HasLevel() || shops++ >= SHOPS) continue;
        Building& shop = BuildNear(model->id_);
        shop.number_ = 1;
        // The first, third, fifth shop and so on get the experience for their next level, the
        // others do not, so that both kinds occur.
        if (shops % 2 == 1) shop.exp_ = shop.GetNextExp();
    }
}

void Settle(AppData& app) {
    constexpr int32_t RESIDENTS = 12;
    for (Character* chara : Character::data()) {
        if (chara->Check(Character::FLAG_TRAVELLER)) {
            chara->ChangeState(Character::STATE_FINDED);
            // Spreads the values over 0 to REPEATER_MAX, the same in each run. If the maximum were
            // 99, id 3 would get 111 % 100 = 11.
            chara->repeater_ = chara->id_ * 37 % (Character::REPEATER_MAX + 1);
            // Gives none to four fifths of the maximum: with a maximum of 100, id 7 gets 100 * 2 /
            // 5 = 40. A negative maximum counts as 0.
            chara->satisfaction_ = std::max(chara->GetSatisfactionMax(), 0) * (chara->id_ % 5) / 5;
        } else if (chara->Check(Character::FLAG_RESIDENTS) && chara->state_ != Character::STATE_IMMIGRATED &&
                   app.GetResidentsNum() < RESIDENTS) {
            BuildNear(ChipModel::ID_IMMIGRANT);
            chara->payImmigrant_ = true;
            app.ImmigrationResidents(*chara);
        }
    }
}

void FillStores() {
    for (ItemData* item : ItemData::data()) {
        if (item->Check(ItemData::FLAG_INVENTORY)) item->AddStock(2);
        if (item->saleShop_ == ItemData::SHOP_QUORRIN && item->GetPrice() > 0) item->SetSaleNum(3, /*notice=*/false);
    }
    for (ItemData* item : ItemData::researchItems_) item->ChangeState(ItemData::STATE_FINDED);
    for (ItemProductData* product : ItemProductData::data()) {
        product->ChangeState(ItemProductData::STATE_FINDED);
        product->saleNum_ = 2;
    }
}

}  // namespace

void FoundQuietTown(RunningGame& game) {
    game.NewGame();
    for (EventData* event : EventData::data()) event->Kill();
    S::ImmigrantStop = 1;
    S::strName = "Miyako";
}

void GrowTown(RunningGame& game) {
    FoundQuietTown(game);
    AppData& app = game.App();
    // Sets the lower 16 flags except the one of the build guide.
    S::Flag = ~SaveData::FLAG_BUILDGUIDE & 0xFFFF;
    S::Money = 9'876'543;
    S::Point = 9'876;
    OpenLand(game.Map(), 12);
    BuildUp();
    Settle(app);
    FillStores();
    FindAll<JobData>();
    FindAll<GyojiData>();
    FindAll<VehicleData>();
    FindAll<CompetitionData>();
    FindAll<CombinationData>();
    FindAll<SpecialtyTownData>();
    for (MonsterData* shikigami : MonsterData::GetList(MonsterData::Types::Shikigami)) {
        // The others keep their state, so the list has both kinds.
        if (shikigami->id_ < 5) shikigami->ChangeState(MonsterData::STATE_OPEN);
    }
    for (QuestData* quest : QuestData::Select([](const QuestData& quest) { return !quest.relatedJob_; })) {
        quest->Appear(/*notice=*/false);
    }
    game.Ticks(20);
    game.CloseScreens();
}

size_t CountLetters(const std::string& name) { return Macro::LT(name).size(); }

Character& AResident() {
    return LongestNamed<Character>([](const Character& chara) { return chara.state_ == Character::STATE_IMMIGRATED; });
}

Building& AShop() {
    for (Building* building : RunningGame::Map().AllBuildings()) {
        if (building->Check(ChipModel::FLAG_VISIT) && building->CanUpgrade()) return *building;
    }
    throw std::runtime_error("The town has no shop that can be upgraded.");
}

QuestData& ARequest(QuestData::Types type) {
    return LongestNamed<QuestData>(
        [type](const QuestData& quest) { return quest.type_ == type && quest.state_ == QuestData::STATE_FINDED; });
}

void ScreenTest::Answer(int32_t button) {
    Frames(5);
    ASSERT_EQ(TopName(), "TYPE_DIALOG");
    TapArea(GameView::ID_DLGCMD, GameView::VALUE_SELECT | button);
    Frames(5);
}

void ScreenTest::ReadAll(ScreenType type) {
    Frames();
    ASSERT_NE(SubForm::Find(type), nullptr);
    // The limit turns a screen that does not close into a failure instead of an endless loop.
    for (int32_t presses = 0; presses < 500 && SubForm::Find(type); ++presses) Decide();
    ASSERT_EQ(SubForm::Find(type), nullptr);
}

}  // namespace game
