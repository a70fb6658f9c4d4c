// The start of a play: its land, its first houses and residents, and what it takes over from earlier ones.
#pragma once

#include <cstdint>
#include <string>

namespace game {

// What the player chooses. It is the one argument of AppData::NewGame(slot, {NewPlay{…}}).
struct NewPlay {
    std::string name;  // of the capital
    int32_t area = 0;  // a row of AreaData
    bool takeOver = false;
};

// For the save manager: the save is new, the tables are reset, and the world is empty.
void SetUpPlay(const NewPlay& play);

}  // namespace game
