// How the robot fights, and prepares for it.
#include <algorithm>
#include <climits>

#include "framework/world/world_component.h"
#include "game/battle/battle_info.h"
#include "game/data/category_data.h"
#include "game/data/chip_model.h"
#include "game/data/item_data.h"
#include "game/data/monster_data.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/sub_form.h"
#include "game/people/fighter.h"
#include "game/people/human.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "tests/play/robot/robot.h"

namespace robot {

using game::AppData;
using game::CategoryData;
using game::ChipModel;
using game::GameCalender;
using game::GameForm;
using game::GameMap;
using game::GetSpan;
using game::HotelTime;
using game::Human;
using game::ItemData;
using game::MapChip;
using game::MonsterData;
using game::RunningGame;
namespace S = game::S;
using game::SaveData;
using game::ScreenType;
using game::SubForm;
using game::SummonChip;
using library::Location;

namespace {

constexpr int32_t ALARM_DISTANCE = 3;  // cells from a raider to where a shikigami can stand

// Steps along rows and columns, without diagonals.
int32_t GetCellDistance(const Location& a, const Location& b) { return std::abs(a.Xi - b.Xi) + std::abs(a.Yi - b.Yi); }

std::vector<const Human*> ListFighters(int32_t type) {
    std::vector<const Human*> fighters;
    for (const Human* human : RunningGame::App().World().GetObjects<Human>()) {
        // The fallen and the fleeing are left out, so they neither draw a shikigami nor take up
        // room on a chip.
        if (human->type_ == type && human->fighter_->life_ > 0 && human->state_ != Human::STATE_ESCAPE)
            fighters.push_back(human);
    }
    return fighters;
}

int32_t RateStrength(const MonsterData* shikigami) {
    using enum MonsterData::Status;
    // Healers come last in the order, yet they remain in the list and are summoned if there is
    // nothing better.
    if (shikigami->role_ == MonsterData::Roles::Healer) return 0;
    const int32_t reach = shikigami->GetAttackRange(0) > 0 ? 3 : 1;
    // Harm done times harm endured, per mana. Offense 10, life 50 and defense 10 at a cost of 7
    // give 10 * 70 / 7 = 100, and three times that with a reach.
    return reach * shikigami->GetStatus(Offense) * (shikigami->GetStatus(Life) + 2 * shikigami->GetStatus(Defense)) /
           shikigami->summonCost_;
}

// The strongest for their mana first.
std::vector<MonsterData*> ListOwnShikigamis() {
    std::vector<MonsterData*> own = MonsterData::Select([](const MonsterData& monster) {
        return monster.type_ == MonsterData::Types::Shikigami && monster.state_ == MonsterData::STATE_OPEN;
    });
    // Stable, so equals keep the order of the data and the first two places do not swap between
    // calls. Defend and TrainShikigami both rely on the places.
    std::ranges::stable_sort(own, std::greater(), RateStrength);
    return own;
}

// Null: none has come. The one who is nearest to what they are after.
const Human* FindLeader() {
    const Human* leader = nullptr;
    int32_t least = INT_MAX;
    for (const Human* raider : ListFighters(Human::TYPE_MONSTER)) {
        for (const auto& target : RunningGame::App().battleInfo_->targets_) {
            const int32_t distance = GetCellDistance(raider->GetLocation(), target->RightBottom());
            // Broken targets draw nobody, so the result is also null when every target lies in
            // ruins.
            if (!target->IsBroken() && distance < least) leader = raider, least = distance;
        }
    }
    return leader;
}

// In the raider's way if that can be. None: he is still far from the town.
Location FindPost(const Human& raider, const MonsterData& shikigami) {
    const GameMap& map = RunningGame::Map();
    const Location at = raider.GetLocation();
    const std::vector<const Human*> posted = ListFighters(Human::TYPE_SHIKIGAMI);
    // A fighter with reach stands best two cells from the raider, others right beside him.
    const int32_t best_distance = shikigami.GetAttackRange(0) > 0 ? 2 : 1;
    Location post = Location::Null;
    int32_t least = INT_MAX;
    map.ForEachChip(GetSpan(at - ALARM_DISTANCE, at + ALARM_DISTANCE), [&](const MapChip& chip) {
        // What is left on this chip once the living shikigamis posted there have taken their
        // space.
        int32_t room = SummonChip::SUMMON_CAPACITY;
        for (const Human* other : posted)
            room -= other->fighter_->summonChip_ == &chip ? other->GetMonster()->space_ : 0;
        if (!map.CheckLot(chip.Xi(), chip.Yi()) || !chip.Check(ChipModel::FLAG_SUMMON) || room < shikigami.space_)
            return;
        // Lower is better. With a reach, a chip four cells off costs 2 * 2 = 4, one at two cells
        // costs 0, and one at three cells with a raidDir_ costs 2 - 3 = -1 and wins. So the
        // raiders' way makes up for one cell, not for two.
        const int32_t cost =
            2 * std::abs(GetCellDistance(GetCell(chip), at) - best_distance) - (chip.raidDir_ != 0 ? 3 : 0);
        if (cost < least) post = GetCell(chip), least = cost;
    });
    return post;
}

}  // namespace

void Robot::Defend() {
    const GameForm& play = RunningGame::Play();
    // Called outside a battle or once isCountUp_ is set, this does nothing.
    if (play.raid_.mode_ != GameForm::BattleModes::Battle || RunningGame::App().battleInfo_->isCountUp_) return;
    std::vector<MonsterData*> own = ListOwnShikigamis();
    if (own.empty()) return;
    // The lesson goes before temper and mana, because the tutor waits for a summons on the very
    // cell that he names.
    if (play.lesson_.battleTutorial_ == game::RaidLesson::TUTORIAL_SUMMON)
        return Summon(*own.front(), play.lesson_.battleTutorialSummon_);
    // A careless robot rolls anew at each call, so it does defend, but late and seldom.
    if (temper_ == Temper::Idle || (temper_ == Temper::Careless && !Chance(4))) return;

    // Two of the best for one of the second best.
    const MonsterData& shikigami = *own[own.size() > 1 && summons_ % 3 == 2 ? 1 : 0];
    const Human* const raider = FindLeader();
    if (!raider) return;
    if (S::MagicPoint < shikigami.summonCost_) return PostAmulet();
    // Without a post nothing is spent; the robot tries again when the raider is nearer.
    if (const Location post = FindPost(*raider, shikigami)) Summon(shikigami, post);
}

// While the mana comes back.
void Robot::PostAmulet() {
    for (const ItemData* amulet : ItemData::data()) {
        if (amulet->category_ != CategoryData::ID_AMULET || amulet->GetStock() < 1) continue;
        // The site is looked for first, so that the menu is not opened in vain.
        const std::optional<Site> site = plan_->FindSiteOnRoad(*amulet->relativeModel_);
        if (site && TakeFromSummonMenu(amulet->name_, GameForm::STATE_BUILD)) {
            hands_.PointAt(site->anchor);
            Confirm();
        }
        // Only the first kind in stock is considered, whether it could be posted or not.
        return;
    }
}

// False: the raid or its wave has ended meanwhile.
bool Robot::TakeFromSummonMenu(std::string_view name, const GameForm::Setting& state) {
    hands_.Tap("召喚");
    if (!SubForm::Find(ScreenType::TYPE_SUMMON)) return false;
    Reach(ScreenType::TYPE_SUMMON);
    hands_.Choose(name);
    while (!RunningGame::IsPlayOnTop()) ReadAway();
    // The menu also closes when the battle moves on. Only the expected state shows that a cell may
    // now be pointed at, so callers must not point before they have this answer.
    return RunningGame::Play().state_ == state;
}

void Robot::Summon(const MonsterData& shikigami, const Location& cell) {
    if (!TakeFromSummonMenu(shikigami.name_, GameForm::STATE_SUMMON)) return;
    hands_.PointAt(cell);
    Confirm();
    // Counts only what was placed, which keeps the rhythm in Defend: 0 and 1 call the best, 2 the
    // second best, 3 and 4 the best again.
    ++summons_;
    // During the lesson the tutor has to move on before the next summons. Outside that step the
    // condition holds at once.
    hands_.WaitFor([] { return RunningGame::Play().lesson_.battleTutorial_ != game::RaidLesson::TUTORIAL_SUMMONED; },
                   "the tutor");
}

void Robot::TrainShikigami() {
    if (!RunningGame::App().Check(SaveData::FLAG_SHIKIGAMI_UP)) return;
    std::vector<MonsterData*> own = ListOwnShikigamis();
    // Training goes to the three strongest at most. The minimum keeps a shorter list from being
    // filled up with null pointers.
    own.resize(std::min<std::size_t>(own.size(), 3));
    for (const MonsterData* shikigami : own) {
        const int32_t cost = shikigami->GetLevelupCost();
        // One in training already, one without a further level and one that is too dear are
        // skipped, and the next strongest gets a chance.
        if (shikigami->update_ || cost < 1 || !CanSpareWisdom(cost)) continue;
        if (shikigami->GetLevelupTownHall() > RunningGame::App().town_->GetTownHallLevel()) continue;
        OpenHall("式神を育てる", ScreenType::TYPE_SHIKIGAMI_LIST);
        hands_.Choose(shikigami->name_);
        Reach(ScreenType::TYPE_SHIKIGAMI_INFO);
        hands_.Decide();
        return Agree();
    }
}

// After a defeat it leaves the training ground alone for a while.
void Robot::Drill() {
    AppData& app = RunningGame::App();
    if (!app.Check(SaveData::FLAG_COMBAT_TRAINING) || S::CombatWait > 0 || app.DoCheckBattleMode(nullptr, nullptr))
        return;
    // Stores the present level and compares it with the one before the last drill. If that was 3
    // and it is still 3, the drill was lost; if it is now 4, the next can begin.
    if (std::exchange(drilled_level_, S::CombatLevel.Value()) == S::CombatLevel) {
        // Forgets the level, so that the first call after the pause finds -1 and drills again
        // instead of pausing once more.
        drilled_level_ = -1;
        pauses_["drill"] = HotelTime::Time() + 4 * GameCalender::TIME_MONTH;
        return;
    }
    OpenMenu({"運営", "戦闘演習"}, ScreenType::TYPE_COMBAT_TRAINING);
    hands_.Wait(25);
    hands_.Decide();
    Agree();
}

}  // namespace robot
