/*
 * Lists the game's screens as exhibits, each a screen type with an action that opens it and
 * scripts of keys and waits for its views. The actions run when an exhibit is opened, not when the
 * list is made, and they read and change the running game, so a town with residents and shops must
 * stand by then. Sample rows are mostly chosen by the longest name, which puts the most text on a
 * screen. GetExhibits joins the groups into one list, with those that need a raid at the end.
 */
#include "tests/game/forms/screens/exhibits.h"

#include "framework/core/forms/form_manager.h"
#include "framework/world/world_component.h"
#include "game/battle/combat/field.h"
#include "game/data/biwa_data.h"
#include "game/data/category_data.h"
#include "game/data/combination_data.h"
#include "game/data/event_message_data.h"
#include "game/forms/screens/shared/pen.h"
#include "game/people/fighter.h"
#include "tests/game/forms/screens/grown_town.h"
#include "tests/support/sites.h"

namespace game {

namespace {

using Views = std::vector<std::string>;
using Maker = std::function<screens::ScreenPtr()>;

// A script has one step on a line, so longer views are joined from these with a newline between.
const std::string OPENED = "wait 20", RIGHT = "key right", DOWN = "key down", LEFT = "key left", OK = "key return";

void PushOnTop(const screens::ScreenPtr& screen) { framework::FormManager::GetInstance().Push(screen); }

// Keeps the maker and calls it on opening, so the screen is built from the game as it is then.
// Without views of its own an exhibit gets the single view OPENED; an empty list, as the method
// loader passes, replaces that too.
Exhibit Made(ScreenType type, const Maker& make, Views views = {OPENED}) {
    return {type, [make] { PushOnTop(make()); }, std::move(views)};
}

// For screens that SubForm::Make can build from their type alone, with no row or building to hand
// over.
Exhibit Plain(ScreenType type, Views views = {OPENED}) {
    return Made(
        type, [type] { return SubForm::Make(type); }, std::move(views));
}

// Works on its own copy and sets the mark by which GetExhibits later sorts.
Exhibit InRaid(Exhibit exhibit) {
    exhibit.is_in_raid = true;
    return exhibit;
}

// Gives a reference and not a copy, so a change made through it reaches the item itself.
ItemData& AnItem(int64_t flag) {
    return LongestNamed<ItemData>([flag](const ItemData& item) { return item.Check(flag); });
}

// Someone who can become a resident but has not moved in yet, as the screens of arrival need.
Character& AStranger() {
    return LongestNamed<Character>([](const Character& chara) {
        return chara.Check(Character::FLAG_RESIDENTS) && chara.state_ != Character::STATE_IMMIGRATED;
    });
}

Character& ATraveller() {
    return LongestNamed<Character>([](const Character& chara) { return chara.Check(Character::FLAG_TRAVELLER); });
}

ChipModel& AModel() {
    return LongestNamed<ChipModel>([](const ChipModel& model) { return model.Check(ChipModel::FLAG_VISIT); });
}

MonsterData& AShikigami() {
    return LongestNamed<MonsterData>(
        [](const MonsterData& monster) { return monster.state_ == MonsterData::STATE_OPEN; });
}

// Enters the town's residents as the contest's members. The old list is cleared first, so a second
// call does not add them twice; resize then cuts those beyond the limit, or fills up with zero ids
// if the town has too few.
CompetitionData& AContest(CompetitionData::Types type = CompetitionData::Types::Kemari) {
    auto& contest = LongestNamed<CompetitionData>([type](const CompetitionData& row) { return row.type_ == type; });
    contest.member_.clear();
    for (const Character* resident : RunningGame::App().GetResidentsList()) contest.member_.push_back(resident->id_);
    contest.member_.resize(contest.GetMemberMax());
    return contest;
}

Exhibit QuestPage(QuestData::Types type) {
    // The type is captured by value, since the action runs long after QuestPage has returned.
    return Made(SubForm::TYPE_QUEST, [type] {
        if (type == QuestData::Types::Battle) S::CombatLevel = 21;  // beside the threat's stands what has been beaten
        return screens::MakeQuest({&ARequest(type)});
    });
}

// With one in the field, all can be called back.
void PostShikigami() {
    // A shikigami already in the field is enough, so opening the exhibit again adds no second one.
    if (!FightersOf(Human::TYPE_SHIKIGAMI).empty()) return;
    const auto shikigami = std::make_shared<Human>(&RunningGame::Map(), Human::TYPE_SHIKIGAMI, MonsterData::ID_FIGHTER);
    // The new fighter is given its full life before it enters the world.
    shikigami->fighter_->life_ = shikigami->GetLifeMax();
    RunningGame::App().World().Add(shikigami);
}

// Two sides of three, with scores of one, two and three digits among them. The residents are read
// up to poets[4], so the town must have at least five. The callback ignores what is chosen.
screens::ScreenPtr MakeLineUp() {
    const std::vector<Character*> poets = RunningGame::App().GetResidentsList();
    return screens::MakePoemFormation({{&AResident(), 150}, {poets[1], 60}, {poets[2], 9}},
                                      {{&ATraveller(), 40}, {poets[3], 100}, {poets[4], 140}}, [](const auto&) {});
}

std::vector<Exhibit> GetSystemExhibits() {
    using enum ScreenType;
    return {
        Made(TYPE_TALK, [] { return SubForm::MakeTalk(Character::ID_ADVISOR, "おめでとう!!合格です!!"); }),
        Made(TYPE_DIALOG, [] { return SubForm::MakeDialog("周回データを使いますか？", "はい\tいいえ"); }),
        {TYPE_MAIN_MENU,
         [] {
             // Starts research on the first and last items and an update of the archer, so the
             // menu opens with work under way. The list of research items must not be empty.
             ItemData::researchItems_.front()->StartResearch();
             ItemData::researchItems_.back()->StartResearch();
             MonsterData::Get(MonsterData::ID_ARCHER).StartUpdate();
             PushOnTop(screens::MakeMainMenu());
         },
         {OPENED, "key up\nwait 2\nkey up\nwait 2\nkey return\nwait 8"}},
        InRaid(Plain(TYPE_MAIN_MENU)),
        {TYPE_COMMAND_MENU,
         [] {
             // The command menu lies on top of the build menu, so two screens are pushed, in this
             // order; Made could push just one.
             PushOnTop(screens::MakeBuildMenu());
             PushOnTop(screens::MakeCommandMenu(&AModel()));
         }},
        Made(TYPE_SORT_MENU, [] { return screens::MakeSortMenu([](const auto&) {}); }),
        Plain(TYPE_SAVE_MENU),
        Plain(TYPE_CONFIG, {OPENED, "key up\nwait 2\nkey up"}),
        Plain(TYPE_MANUAL, {OPENED, LEFT}),
        Plain(TYPE_SAVE),
        Made(TYPE_WAIT, [] { return screens::MakeWait(60); }),
        Made(TYPE_METHOD_LOADER, screens::MakeMethodLoader, {}),
        Made(TYPE_AREA_SELECT, [] { return screens::MakeAreaSelect(1); }, {OPENED, DOWN}),
    };
}

// Most of these entries call a Show function that puts up its screen itself, so they hold the
// action directly and need no Made. Made is left for a screen that is returned to the caller.
std::vector<Exhibit> GetNoticeExhibits() {
    using namespace screens;
    using enum ScreenType;
    // A function and not a ready value: the item is looked up when the exhibit is opened. Entries
    // that use it capture by copy, because this local is gone by then.
    const auto money = [] { return Goods{.item = &ItemData::Get(ItemData::ID_MONEY), .count = 123456}; };
    const auto items = [] { return Goods{.item = &AnItem(ItemData::FLAG_USE_FACILITY), .count = 12}; };
    return {
        {TYPE_EVENT, [] { ShowEvent(**EventMessageData::data().begin(), Words(AResident().name_, 12, 3)); }},
        Made(TYPE_EVENT, [] { return SubForm::MakeEvent(EventKind::Unhappy, "不合格でした…"); }),
        {TYPE_BIWA_NEWS, [] { ShowNews((*BiwaData::data().begin())->id_, AResident().name_); }, {"wait 120"}},
        {TYPE_NEW_BUILD, [] { ShowNewBuild(AModel(), 2); }},
        {TYPE_IMMIGRATION,
         [] {
             // The plot is built first, so that the newcomer has a place to settle when the screen
             // opens.
             BuildNear(ChipModel::ID_IMMIGRANT);
             S::ImmigrantBest = 1;
             ShowImmigration(AStranger());
         },
         {"wait 30", OK + "\nwait 10"}},
        {TYPE_NEW_RESIDENTS, [] { ShowNewResidents(AStranger()); }},
        {TYPE_NEW_TRAVELLER, [] { ShowNewTraveller(ATraveller()); }},
        {TYPE_NEW_JOB, [] { ShowNewJob(LongestNamed<JobData>()); }},
        {TYPE_NEW_SHIKIGAMI, [] { ShowNewShikigami(AShikigami()); }, {"wait 30", "wait 45"}},
        {TYPE_NEW_VEHICLE, [] { ShowNewVehicle(LongestNamed<VehicleData>(), AResident()); }},
        {TYPE_NEW_COMPETITION, [] { ShowNewCompetition(AContest()); }},
        {TYPE_COMPETITION_DEPARTURE, [] { ShowCompetitionDeparture(AContest()); }, {"wait 90"}},
        {TYPE_COMPETITION_PRIZE, [] { ShowCompetitionPrize(AContest(CompetitionData::Types::Sumou)); }},
        {TYPE_COMBAT_PRIZE,
         [=] {
             // Three kinds of prize in one list: money with a count of six digits, an item with a
             // count, and a land ticket whose count is left at its default.
             ShowCombatPrize({money(), items(), {.item = &ItemData::LandTicket()}});
         }},
        {TYPE_MANA_UP, [] { ShowManaUp(10, 13); }},
        {TYPE_GET_ITEM, [] { ShowGetItem(ItemData::Get(ItemData::ID_SHIKIFUDA)); }},
        {TYPE_GYOJI_OPEN, [] { ShowGyojiOpen(LongestNamed<GyojiData>()); }, {"wait 110"}},
        {TYPE_INVITE_COMING,
         [] {
             // AppearCustomer can give null. A resident then takes the guest's place, so the
             // screen still has a person to show.
             Human* const guest = RunningGame::App().AppearCustomer(ATraveller());
             ShowInviteComing(guest ? *guest : *AResident().human_, ARequest(QuestData::Types::Invite));
         },
         {"wait 50"}},
        {TYPE_GIFT, [=] { ShowGift(items(), &AResident()); }},
        {TYPE_GIFT, [=] { ShowGift(money(), nullptr, Receipt::Found); }},
        {TYPE_GIFT, [] { ShowGift({.model = &AModel()}, &ATraveller()); }},
        {TYPE_QUEST_ACHIEVE, [=] { ShowQuestAchieve(ARequest(QuestData::Types::Invest), &AResident(), money()); }},
    };
}

std::vector<Exhibit> GetReportExhibits() {
    using namespace screens;
    using enum ScreenType;
    return {
        {TYPE_RENT_INCOME,
         [] {
             // The income is set before the report opens, so that it has a sum of six digits to
             // show.
             S::RentIncome = 123456;
             ShowRentIncome();
         }},
        {TYPE_LAND_RANKING, [] { ShowLandRanking(AShop()); }, {"wait 220"}},
        {TYPE_RANKING,
         [] {
             // Set before ShowRanking, which is called with no arguments and so has to find its
             // figures in the game's state.
             S::GreatestScore = 12;
             ShowRanking();
         },
         {"wait 180", RIGHT + "\nwait 2\n" + OK + "\nwait 100"}},
        Plain(TYPE_RANKING_DETAIL),
        Plain(TYPE_RANKING_SCORE),
        {TYPE_CLEARPOINT, ShowClearPoint, {"wait 900", OK + "\nwait 900"}},
    };
}

std::vector<Exhibit> GetTownExhibits() {
    using namespace screens;
    using enum ScreenType;
    // A plain return of AnItem's result would make the lambda return a copy of the item. std::ref
    // keeps it a reference to the game's own row, which the screens then work on.
    const auto for_buildings = [] { return std::ref(AnItem(ItemData::FLAG_USE_FACILITY)); };
    // Selects anew at each call. The build info below takes front() of the result, so at least one
    // item must be of use to facilities.
    const auto facility_goods = [] {
        return ItemData::Select([](const ItemData& item) { return item.Check(ItemData::FLAG_USE_FACILITY); });
    };
    return {
        Plain(TYPE_BUILD, {OPENED, "key right\nwait 2\nkey right\nwait 2\nkey right"}),
        InRaid(Plain(TYPE_BUILD)),
        Made(TYPE_BUILD_INFO, [] { return MakeBuildInfo(*AShop().Mapchip()); }, {OPENED, DOWN, DOWN, RIGHT}),
        Made(TYPE_BUILD_INFO, [] { return MakeBuildInfo(*AResident().human_->home_->Mapchip()); }),
        Made(TYPE_BUILD_INFO, [] { return MakeModelInfo(AModel()); }),
        Made(TYPE_BUILD_INFO,
             [=] {
                 // Twelve uses of the first item are noted on the shop's model before the screen
                 // is made, so one of the goods listed has already been used there.
                 AShop().Model()->AddItemUseNum(*facility_goods().front(), 12);
                 return MakeBuildInfo(*AShop().Mapchip(), facility_goods());
             },
             {OPENED + "\n" + LEFT}),
        Plain(TYPE_FACILITY_GROUP_LIST),
        Made(TYPE_FACILITY_LIST, [] { return MakeFacilityList(nullptr); }, {OPENED, RIGHT, RIGHT}),
        Plain(TYPE_UPKEEP),
        Plain(TYPE_UPGRADE_LIST),
        {TYPE_UPGRADE_FINISH,
         [] {
             // The upgrade has to be started first, so that the shop is in the middle of one when
             // its finish is shown.
             Building& shop = AShop();
             shop.StartWorking(Building::WorkingModes::Upgrade, 100, false);
             ShowUpgradeFinish(shop);
         }},
        Plain(TYPE_SPECIALTY_DICTONARY),
        Plain(TYPE_DICTIONARY),
        Made(TYPE_DICTIONARY, [] { return MakeDictionary({*CombinationData::data().begin()}); }),
        Made(TYPE_REPLACE_RANGE, [] { return MakeReplaceRange(RunningGame::Map().Lot.Range()); }),
        Plain(TYPE_SHOP),
        Plain(TYPE_LABORATORY),
        Plain(TYPE_STOCK),
        Made(TYPE_STOCK, [=] { return MakeStock(facility_goods()); }, {OPENED + "\n" + LEFT}),
        Made(TYPE_ITEMLIST, MakeItemList, {OPENED, RIGHT}),
        Made(TYPE_USEITEM_BUILD_SELECT, [=] { return MakeUseItemBuildSelect(for_buildings()); }, {OPENED, RIGHT}),
        Made(TYPE_USE_ITEM_SELECT, [] { return MakeUseItemSelect(AShop()); }),
        Made(TYPE_USE_ITEM_EFFECT, [=] { return MakeUseItemEffect(for_buildings(), *AShop().Model(), &AShop()); },
             {"wait 110"}),
        Made(TYPE_USE_ITEM_EFFECT, [=] { return MakeUseItemEffect(for_buildings(), *AShop().Model(), nullptr); },
             {"wait 110"}),
        Made(TYPE_USE_ITEM_EFFECT, [] { return MakeUseItemEffect(AnItem(ItemData::FLAG_USE_RESIDENTS), AResident()); },
             {"wait 110"}),
        Plain(TYPE_TOWN_HALL),
        Plain(TYPE_TOWN_HALL_PRODUCT),
        Plain(TYPE_TOWN_HALL_UPGRADE),
        Made(TYPE_TOWN_HALL_UPGRADE,
             [] { return MakeTownHallUpgrade(MonsterData::GetList(MonsterData::Types::Shikigami)); },
             {DOWN + "\nwait 2\n" + DOWN + "\nwait 2\n" + DOWN}),
        Plain(TYPE_HOTEL_INFO, {OPENED, RIGHT}),
    };
}

std::vector<Exhibit> GetPeopleExhibits() {
    using namespace screens;
    using enum ScreenType;
    return {
        Plain(TYPE_RESIDENTS_LIST, {OPENED, RIGHT, RIGHT, RIGHT}),
        Made(TYPE_CHARA_INFO, [] { return MakeCharaInfo(AResident()); }, {OPENED, DOWN, DOWN}),
        Made(TYPE_USEITEM_CHARA_SELECT, [] { return MakeUseItemCharaSelect(AnItem(ItemData::FLAG_USE_RESIDENTS)); },
             {OPENED, LEFT}),
        Made(TYPE_JOBCHANGE_LIST, [] { return MakeJobChangeList(AResident()); }),
        Made(TYPE_JOBCHANGE_CONFIRM, [] { return MakeJobChangeConfirm(AResident(), LongestNamed<JobData>()); }),
        {TYPE_JOBCHANGE_CHALLENGE,
         [] { ShowGrantedJobChange(AResident(), LongestNamed<JobData>(), nullptr); },
         {"wait 25", "wait 100"}},
        Made(TYPE_JOBCHANGE_CHALLENGE,
             [] {
                 // The job's own bonuses are overwritten, so three of them appear whatever its
                 // data holds. `job` is a reference, so the change stays in the job after the
                 // screen is made.
                 JobData& job = LongestNamed<JobData>();
                 job.statusBonus_ = {
                     {Character::STATUS_VIT, 3}, {Character::STATUS_DEX, 3}, {Character::STATUS_SENSE, 3}};
                 return MakeJobChangeBonuses(AResident(), job);
             },
             {"wait 12", "wait 43", "wait 30"}),
        Plain(TYPE_TRAVELLER_LIST),
        Made(TYPE_TRAVELLER_INFO, [] { return MakeTravellerInfo(ATraveller()); }),
        Plain(TYPE_VEHICLE_LIST),
    };
}

std::vector<Exhibit> GetChallengeExhibits() {
    using namespace screens;
    using enum ScreenType;
    return {
        InRaid({TYPE_SUMMON,
                [] {
                    // Both lines must come before MakeSummon: a shikigami in the field gives the
                    // screen someone to call back, and the magic points are set to a known 10.
                    PostShikigami();
                    S::MagicPoint = 10;
                    PushOnTop(MakeSummon());
                },
                {OPENED, "key up"}}),
        InRaid({TYPE_VICTORY_CONDITION, [] { ShowVictoryCondition("お化け達があらわれた!!"); }}),
        Plain(TYPE_SHIKIGAMI_LIST, {OPENED, RIGHT}),
        Made(TYPE_SHIKIGAMI_INFO, [] { return MakeShikigamiInfo(MonsterData::Get(MonsterData::ID_FIGHTER)); }),
        {TYPE_SHIKIGAMI_LEVELUP, [] { ShowShikigamiLevelUp(AShikigami()); }, {"wait 25", "wait 140"}},
        Plain(TYPE_GETSHKIGAMI_SELECT, {"wait 40"}),
        Plain(TYPE_COMBAT_TRAINING, {"wait 30"}),
        Plain(TYPE_BATTLE_TEST, {"wait 10\n" + RIGHT}),
        Plain(TYPE_QUEST_LIST, {OPENED, "key up"}),
        QuestPage(QuestData::Types::Invest),
        QuestPage(QuestData::Types::Battle),
        QuestPage(QuestData::Types::Invite),
        Plain(TYPE_GYOJI_DICTIONARY),
        Plain(TYPE_COMPETITION_SELECT),
        Made(TYPE_COMPETITION_MEMBER, [] { return MakeCompetitionMember(AContest()); }, {"wait 10\n" + OK, RIGHT}),
        Made(TYPE_POEM_FORMATION, MakeLineUp, {OPENED, OK + "\nwait 2\n" + DOWN}),
    };
}

}  // namespace

// The list is built at the first call and kept, so callers get a reference to the same exhibits.
// Building it opens no screen.
const std::vector<Exhibit>& GetExhibits() {
    static const std::vector<Exhibit> exhibits = [] {
        std::vector<Exhibit> all;
        // The groups are joined in this order, which sets the order of the exhibits within the two
        // parts made by the sort below.
        for (const auto& room : {GetSystemExhibits(), GetTownExhibits(), GetPeopleExhibits(), GetChallengeExhibits(),
                                 GetNoticeExhibits(), GetReportExhibits()}) {
            all.insert(all.end(), room.begin(), room.end());
        }
        // False sorts before true, so raid exhibits go last and stand together. The sort must be
        // stable to keep the order within both parts: town A, raid B, town C, raid D becomes A, C,
        // B, D.
        std::ranges::stable_sort(all, {}, &Exhibit::is_in_raid);  // one raid serves them all
        return all;
    }();
    return exhibits;
}

}  // namespace game
