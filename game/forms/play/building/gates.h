// A gate brings its own road: from the wall straight out to the edge of the map.
#pragma once

namespace game {

class Building;
class GameMap;

void BuildGate(GameMap& map, const Building& gate);  // it has just been built or moved here
// The wall closes, and the road outside grows over. Without `destructChip` the gate still stands, to be moved.
void DestructGate(GameMap& map, Building& gate, bool destructChip);

}  // namespace game
