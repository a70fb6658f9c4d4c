// How the town gets ready for a raid, and returns to its life afterwards.
#pragma once

namespace game {

class BattleInfo;

void ClearStreets();                         // people go home, and all work stops
void RaiseDefences(const BattleInfo& raid);  // which must be the one in progress
void LowerDefences();                        // the fighters leave, and what has fallen is built again

// Raiders cross buildings at other costs than people do.
void SetRaidMoveCosts(bool in_raid);

}  // namespace game
