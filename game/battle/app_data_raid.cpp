// Whether a raid can start, and its start and end. The play screen runs what lies between.
#include <algorithm>

#include "framework/core/vf_util.h"
#include "framework/script/script_data.h"
#include "game/battle/battle_info.h"
#include "game/battle/challenge_battle.h"
#include "game/battle/combat/field.h"
#include "game/battle/raid_plan.h"
#include "game/battle/raid_town.h"
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/monster_data.h"
#include "game/data/quest_data.h"
#include "game/save/s.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"
#include "game/town/behaviours/house.h"
#include "library/io/array_util.h"

namespace game {

namespace {

// For a house, those of every size.
std::vector<Building*> GetBuildingsLike(const GameMap& map, const ChipModel& model) {
    // The list is the caller's own in both cases, so GetBattleTargets can erase from it without
    // touching the map's.
    if (!model.Check(ChipModel::FLAG_HOUSE)) return map.BuildingsOf(model.id_).Copy();
    std::vector<Building*> houses;
    for (const ChipModel* const size : ChipModel::houses_) {
        for (Building* const house : map.BuildingsOf(size->id_)) houses.push_back(house);
    }
    return houses;
}

// Gives the obstacle as text, or nothing. A quest without a client, or whose client is not found
// among the people, is not held back; only a client who is found must also have a standing home.
AppData::OptionalText CheckClientsHouse(const AppData& apdat, const QuestData& quest) {
    const Character* const client = Character::FromId(quest.client_);
    const Human* const resident = client ? apdat.SearchHuman(*client) : nullptr;
    if (!resident) return {};
    if (!resident->home_) return Macro::LT("<co=60,100,200><0></co>さんの\n家がありません", client->name_);
    if (!IsStanding(*resident->home_)) return Macro::LT("<co=60,100,200><0></co>さんの\n家が工事中です", client->name_);
    return {};
}

// No quest stands behind these waves, hence the null. Both the enemy list and the types are
// optional in an area and are passed on as empty lists when they are not set.
AppData::Waves MakeAreaWaves(const BattleInfo& raid, const MonsterData* boss, bool test) {
    const LandArea& area = *raid.area_;
    IntTable enemies;
    if (area.enemies_) {
        for (const auto [id, count] : *area.enemies_) enemies.push_back({id, count});
    }
    return AppData::MakeMonsters(nullptr, raid.level_, area.enemyTypes_.value_or(IntList()), boss, enemies, test);
}

AppData::Waves MakeQuestWaves(const BattleInfo& raid, bool test) {
    const QuestData& quest = *raid.quest_;
    // Training takes the waves that the challenge already holds, so challengeBattle_ must be set
    // before such a raid starts. A test has its waves made from the quest instead.
    if (raid.IsTraining() && !test) return library::Deref(AppData::GetInstance().challengeBattle_).monsters_;
    return AppData::MakeMonsters(&quest, raid.level_, quest.monsterTypes_, raid.boss_, quest.battleEnemies_, test);
}

// Ticks for each wave: until the last raider has come, and some to deal with him.
int32_t GetTimeLimit(const BattleInfo& raid) {
    // Needs at least one wave with an entry. The last wave stands for all of them, and the last
    // task in its list is taken as the latest to come.
    const auto& last_tasks = raid.waveList_.back().entries_.front().taskList_;
    // With the last raider at 300 and level 5 this is 300 + 20 * 2 + 200 = 540; the halving drops
    // the remainder, so level 4 gives the same.
    return (last_tasks.empty() ? 0 : last_tasks.back().time_) + 20 * (raid.level_ / 2) + 200;
}

// Bandits come for gold, all others for food.
void LayBait(BattleInfo& raid) {
    constexpr int32_t SAYINGS = 3;
    bool has_bandit = false;
    // Looks through the planned waves, so it has to run after PlanAreaRaid or PlanQuestRaid. One
    // bandit in any wave is enough to make the bait gold.
    for (const BattleInfo::Wave& wave : raid.waveList_) {
        for (const BattleInfo::Task& task : wave.entries_.front().taskList_) {
            has_bandit |= MonsterData::Get(task.monsterId_).type_ == MonsterData::Types::Bandit;
        }
    }
    raid.feed_ = has_bandit ? BattleInfo::Feeds::Gold : BattleInfo::Feeds::Food;
    // The bait is set by now for every raid that gets here. The stock sayings are for real
    // requests alone, and only where the quest has no opening script of its own that they would
    // clash with.
    if (!raid.quest_ || raid.IsTraining() || !framework::ScriptData::CheckEmpty(raid.quest_->battleStart_)) return;
    raid.battleStartEventId_ = has_bandit ? EventData::ID_BATTLESTART_BANDIT : EventData::ID_BATTLESTART_ETC;
    raid.battleWinEventId_ = has_bandit ? EventData::ID_BATTLEWIN_BANDIT : EventData::ID_BATTLEWIN_ETC;
    // One draw serves both events, so that the saying at the end belongs to the one at the start.
    raid.battleStartEventArg_ = raid.battleWinEventArg_ = framework::VfUtil::Random(SAYINGS);
}

// The order counts: MakeAreaWaves reads level_, and GetTimeLimit reads the waves that
// PlanRaidWaves leaves in the raid. An area raid always gets a time limit.
void PlanAreaRaid(BattleInfo& raid, bool test) {
    const LandArea& area = *raid.area_;
    const MonsterData* const boss = MonsterData::FromId(area.enemyBoss_);
    raid.level_ = area.enemyLevel_;
    ChooseRaidTargets(raid, area.enemyTarget_, area.enemyTargetNum_);
    PlanRaidWaves(raid, MakeAreaWaves(raid, boss, test), boss);
    raid.timelimit_ = GetTimeLimit(raid);
}

// level_ and boss_ must be set first, as MakeQuestWaves takes both from the raid.
void PlanQuestRaid(BattleInfo& raid, bool test) {
    const QuestData& quest = *raid.quest_;
    raid.level_ = quest.GetBattleLevel();
    raid.boss_ = MonsterData::FromId(quest.battleBoss_);
    ChooseRaidTargets(raid, quest.battleTarget_, quest.battleTargetNum_);
    PlanRaidWaves(raid, MakeQuestWaves(raid, test), raid.boss_);
    // The quest's value serves only as a switch; the length is worked out from the waves.
    // Otherwise timelimit_ stays 0, which means no limit.
    if (quest.battleTimeLimit_) raid.timelimit_ = GetTimeLimit(raid);
    raid.destructHouseLimit_ = quest.battleDestructHouse_;
}

}  // namespace

// Returns the first obstacle found, as text for the player, or nothing if the raid may start. The
// hall is looked at first because the later checks use it.
AppData::OptionalText AppData::DoCheckBattleMode(const QuestData* quest, const LandArea* area) const {
    const Building* const hall = GetTownHall();
    const std::string& hall_name = ChipModel::Get(ChipModel::ID_TOWN_HALL).name_;
    if (!hall) return Macro::LT("<co=60,100,200><0></co>を建ててください", hall_name);
    if (hall->IsWorking()) return Macro::LT("<co=60,100,200><0></co>が工事中なので\n開始出来ません", hall_name);
    const auto is_in_ruins = [](const Building* b) { return b->IsBroken() && !b->IsConstructing(); };
    // For an area only the hall must be whole. Otherwise any broken building on which no work has
    // begun holds the raid back.
    if (area ? hall->IsBroken() : std::ranges::any_of(Map().AllBuildings(), is_in_ruins)) {
        return Macro::LT("修理中の施設があるため、\n開始出来ません");
    }

    const ChipModel* const target = ChipModel::FromId(quest ? quest->battleTarget_ : area ? area->enemyTarget_ : -1);
    // GetBattleTargets takes the town hall when there is no target model, and the hall has passed
    // its checks above.
    if (!target) return {};
    if (quest && target->Check(ChipModel::FLAG_HOUSE)) {
        if (OptionalText obstacle = CheckClientsHouse(*this, *quest)) return obstacle;
    }
    // This also holds for an empty list, so a town without any such building is refused just like
    // one where all of them are still being built.
    if (std::ranges::all_of(GetBuildingsLike(Map(), *target), &Building::IsConstructing)) {
        return Macro::LT("<co=60,100,200><0></co>がありません", target->name_);
    }
    return {};
}

// Takes a quest or an area: with an area the raid is planned from that, and without one the quest
// must not be null.
void AppData::StartBattleMode(QuestData* quest, LandArea* area, bool test) {
    const auto raid = std::make_shared<BattleInfo>();
    raid->quest_ = quest;
    raid->area_ = area;
    if (area) PlanAreaRaid(*raid, test);
    else PlanQuestRaid(*raid, test);
    // Comes after the planning, since LayBait judges by the monsters in the waves.
    if (test || (quest && quest->Check(QuestData::FLAG_FEED))) LayBait(*raid);

    ClearStreets();
    battleInfo_ = raid;
    RaiseDefences(*raid);
    S::MagicPoint = BattleInfo::GetMPStart();
    S::MagicPointGague = 0;
    S::BattleSpeed = BattleInfo::SPEED_NORMAL;
    if (area) ExecEvent(EventData::ID_DEVELOP_RAID);
    screens::ShowRaid();
}

// The raid's `quest_` is a bare pointer, so the raid also takes the shared one to keep the quest
// alive. Until the inner call returns, the parameter does so, and dummyQuest_ is still empty.
void AppData::StartBattleMode(std::shared_ptr<QuestData> dummyQuest, bool test) {
    StartBattleMode(dummyQuest.get(), nullptr, test);
    battleInfo_->dummyQuest_ = std::move(dummyQuest);
}

void AppData::EndBattleMode() {
    LowerDefences();
    requestAutoSave_ = true;
}

// May return an empty list, since buildings that are not standing are left out.
std::vector<Building*> AppData::GetBattleTargets(const ChipModel* target) const {
    std::vector<Building*> targets =
        GetBuildingsLike(Map(), target ? *target : ChipModel::Get(ChipModel::ID_TOWN_HALL));
    std::erase_if(targets, [](const Building* b) { return !IsStanding(*b); });
    return targets;
}

void AppData::DoDosojin(const Building& b) {
    const int32_t reach = library::At(b.Model()->data_, 0);
    // A reach of 2 covers 5 × 5 cells around the building's own. A house on several of them may be
    // met more than once, which does no harm as the same values are set again.
    Map().ForEachChip({b.xi_ - reach, b.yi_ - reach, 2 * reach + 1, 2 * reach + 1}, [](const MapChip& chip) {
        if (House* const house = chip.Building() ? chip.Building()->FindExtension<House>() : nullptr) {
            house->bonfire_ = House::BONFIRE_LIT;
            house->protect_ = true;
        }
    });
}

// Defenders keep to the side by which raiders will leave the cell, and shun the one by which they come in.
AppData::Formation AppData::GetBattleFormation(int32_t xi, int32_t yi) const {
    // With a single direction the three places at the exit rank 2, the middle ones 1 and those at
    // the entrance −9. If raiders pass both ways, the two opposite edges each come to 1 + 1 − 10 =
    // −8 and the middle is best.
    constexpr int32_t FAR_SIDE = 1, NEAR_SIDE = -10;
    Formation ranks = {{{1, 1, 1}, {1, 1, 1}, {1, 1, 1}}};
    const auto add_to_edge = [&](int32_t side, int32_t value) {
        for (int32_t along = 0; along < Place::PER_CELL; ++along) {
            const library::Location slot = Place::OnEdge({}, side, along).Slot();
            library::At(library::At(ranks, slot.Yi), slot.Xi) += value;
        }
    };
    for (int32_t dir = 0; dir < library::Dir::END; ++dir) {
        // Each bit of raidDir_ stands for one direction by which raiders leave this cell.
        if ((Map().GetMapchip(xi, yi)->raidDir_ >> dir & 1) == 0) continue;
        add_to_edge(dir, FAR_SIDE);
        add_to_edge(Opposite(dir), NEAR_SIDE);
    }
    return ranks;
}

// Lists every place of the cell with the best rank first, so whoever takes them from the front
// fills the exit side before the entrance.
std::vector<AppData::FormationPlace> AppData::GetBattleFormationList(int32_t xi, int32_t yi) const {
    const Formation ranks = GetBattleFormation(xi, yi);
    std::vector<FormationPlace> places;
    for (int32_t y = 0; y < Place::PER_CELL; ++y) {
        for (int32_t x = 0; x < Place::PER_CELL; ++x) places.push_back({x, y, library::At(library::At(ranks, y), x)});
    }
    library::ArrayUtil::Shuffle(places);  // equals come in any order
    std::ranges::stable_sort(places, std::greater(), &FormationPlace::rank);
    return places;
}

// Counts the points still on their way, so CheckMPMax reports full before they land: 7 in hand and
// 2 in flight reach a maximum of 9.
int32_t AppData::GetNextMp() const { return S::MagicPoint + screens::GetManaInFlight(); }
bool AppData::CheckMPMax() const { return GetNextMp() >= BattleInfo::GetMPMax(); }

}  // namespace game
