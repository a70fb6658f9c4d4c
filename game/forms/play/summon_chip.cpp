/*
 * Decides from the living shikigami listed for a cell whether another fits or one can be picked
 * up, so the fallen neither take room nor count for a pickup.
 */
#include "game/forms/play/summon_chip.h"

#include <algorithm>

#include "game/data/chip_model.h"
#include "game/data/monster_data.h"
#include "game/people/fighter.h"
#include "game/people/human.h"
#include "game/state/app_data.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"

namespace game {

void SummonChip::AddShikigami(Human& h) { shikigamis_.emplace_back(&h); }

void SummonChip::AddMonster(Human& h) { monsters_.emplace_back(&h); }

std::vector<Human*> SummonChip::GetLivingShikigamis() const {
    std::vector<Human*> living;
    for (Human* shikigami : shikigamis_) {
        if (shikigami && shikigami->fighter_->life_ > 0) living.push_back(shikigami);
    }
    return living;
}

SummonChip::Refusal SummonChip::GetRefusal(const MonsterData& shikigami) const {
    const GameMap& map = AppData::GetInstance().Map();
    // Tested before the room, so unsuitable ground gives Ground even when the cell is also full.
    if (!map.CheckLot(xi_, yi_) || !map.GetMapchip(xi_, yi_)->Check(ChipModel::FLAG_SUMMON)) return Refusal::Ground;
    int32_t room = SUMMON_CAPACITY;
    // One of space 1 leaves 2 - 1 = 1: another of space 1 fits, one of space 2 gets Full.
    for (const Human* other : GetLivingShikigamis()) room -= library::Deref(other->GetMonster()).space_;
    return room >= shikigami.space_ ? Refusal::None : Refusal::Full;
}

bool SummonChip::CheckPickup() const { return !GetLivingShikigamis().empty(); }

}  // namespace game
