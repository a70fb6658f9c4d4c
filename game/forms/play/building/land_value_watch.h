// Shows the player what a change of the town does to the value of its land.
#pragma once

#include <cstdint>
#include <vector>

#include "framework/world/live_ref.h"

namespace game {

class Building;
class GameMap;

class LandValueWatch {
public:
    void Note(const GameMap& map);  // before the change
    void ShowChanges();             // after it: a balloon over each building that gained or lost

private:
    struct Entry {
        framework::LiveRef<Building> building;
        int32_t value = 0;
    };
    std::vector<Entry> before_;
};

}  // namespace game
