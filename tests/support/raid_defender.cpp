/*
 * Plays the defending side of a raid. TrainFor first gives the player the shikigami and mana of a
 * battle level; Act is then called in each tick and, when the pause is over and the mana suffices,
 * summons one onto the route of the raider with the shortest way to a target. The count of summons
 * and the pause are kept between calls.
 */
#include "tests/support/raid_defender.h"

#include <algorithm>

#include "game/battle/battle_info.h"
#include "game/battle/combat/field.h"
#include "game/data/monster_data.h"
#include "game/forms/play/game_form.h"
#include "game/people/fighter.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "tests/support/running_game.h"

namespace game {

namespace {

using Status = MonsterData::Status;

// Null: he has none that shoots, or none that does not.
MonsterData* GetBestShikigami(bool shoots) {
    MonsterData* best = nullptr;
    const auto worth = [](const MonsterData& m) {
        // Strength for the mana spent: offense 20 and life 30 at a cost of 10 give 60, which beats
        // 30 and 30 at a cost of 18 with 50.
        return m.GetStatus(Status::Offense) * m.GetStatus(Status::Life) / m.summonCost_;
    };
    for (MonsterData* const m : MonsterData::GetList(MonsterData::Types::Shikigami)) {
        if (m->state_ != MonsterData::STATE_OPEN || m->role_ == MonsterData::Roles::Healer) continue;
        if ((m->GetAttackRange(0) > 0) == shoots && (!best || worth(*m) > worth(*best))) best = m;
    }
    return best;
}

// From the raider who is nearest to a target, to that target.
std::vector<library::Location> GetThreatenedWay(const BattleInfo& raid) {
    std::vector<library::Location> shortest;
    for (Human* const raider : FightersOf(Human::TYPE_MONSTER)) {
        if (!IsInAction(*raider)) continue;
        // A raider who has not chosen a building yet is taken to head for the first target of the
        // raid.
        const Building& target =
            raider->fighter_->attackTargetBuild_ ? *raider->fighter_->attackTargetBuild_ : *raid.targets_.front();
        const auto way =
            raider->map_->Route->GetRoute(raider, raider->GetLocation().Xi, raider->GetLocation().Yi, target, -1);
        if (shortest.empty() || way.size() < shortest.size()) shortest = way;
    }
    return shortest;
}

}  // namespace

void RaidDefender::TrainFor(int32_t battleLevel) {
    struct Stage {
        int32_t from_level, shikigami, their_level, more_mana, quicker_mana;
    };
    constexpr Stage STAGES[] = {{0, 1, 1, 0, 0},    {3, 2, 1, 0, 0},    {5, 3, 2, 0, 0},   {7, 4, 2, 1, 5},
                                {10, 5, 3, 1, 5},   {15, 7, 4, 1, 5},   {19, 9, 5, 3, 10}, {24, 11, 6, 3, 10},
                                {28, 12, 6, 6, 15}, {35, 14, 7, 10, 20}};
    Stage stage{};
    // The last row that is not above the level wins, so the rows must stay in rising order. Level
    // 12 takes the row from 10: ranks below 5 are open, at level 3.
    for (const Stage& later : STAGES) {
        if (later.from_level <= battleLevel) stage = later;
    }
    for (MonsterData* const m : MonsterData::GetList(MonsterData::Types::Shikigami)) {
        m->state_ = m->rank_ < stage.shikigami ? MonsterData::STATE_OPEN : MonsterData::STATE_UNFINDED;
        m->level_ = stage.their_level;
    }
    S::MpmaxUp = stage.more_mana;
    S::MphealUp = stage.quicker_mana;
}

void RaidDefender::Act() {
    constexpr int32_t HAND = 10;
    GameForm& play = RunningGame::Play();
    // The pause is counted last in this condition, so it runs only during the battle itself.
    if (play.state_ != GameForm::STATE_BATTLE || play.raid_.mode_ != GameForm::BattleModes::Battle || --wait_ > 0)
        return;
    MonsterData* shikigami = GetBestShikigami(summoned_ % 2 == 1);
    if (!shikigami) shikigami = GetBestShikigami(false);
    // Returns before the pause is set, so he looks again in the next tick.
    if (S::MagicPoint < shikigami->summonCost_) return;
    wait_ = HAND;

    // One who shoots stands back, if there is room.
    std::vector<library::Location> way = GetThreatenedWay(*RunningGame::App().battleInfo_);
    play.SummonMode(shikigami);
    std::erase_if(way, [&](const library::Location& cell) { return !play.CheckSummon(cell); });
    if (!way.empty()) {
        const std::size_t back = shikigami->GetAttackRange(0) > 0 ? 2 : 0;
        // The way keeps its order from the raider to the target. A shooter takes the third free
        // cell, or the last one if there are fewer: with two cells, min(2, 1) is 1.
        play.SummonAt(way[std::min(back, way.size() - 1)]);
        ++summoned_;
    }
    play.ChangeBack();
}

}  // namespace game
