// What the town and its people ask of the play screen. They also run without one, while the town is made or loaded: then
// every answer is no, or nobody.
#pragma once

#include <cstdint>
#include <optional>

#include "library/types/geometry/location.h"

namespace game {

class Building;
class Human;

namespace play_screen {

bool IsTop();  // nothing lies above it

// --- What the player does there. At most one of the first four is true. -----------------------------------------

bool IsWatchingTown();
bool IsWatchingRaid();  // then only fighters move
bool IsGuidingGuest();  // only inns stand out
bool IsChoosingLand();
bool IsChangingTown();  // by building, moving, removing or choosing land

// --- Whom and what he points at ---------------------------------------------------------------------------------

Human* GetFocus();  // the walker under the cursor
void SetFocus(Human* human);
Human* GetCaughtHuman();                                     // whom the camera has just begun to follow
std::optional<int32_t> GetArrivalFrame(const Human& human);  // since the cursor began to glide to this newcomer

// A shikigami that is about to be posted.
struct Posting {
    library::Location cell;
    int32_t shikigami = 0;  // a row of the monsters
};
std::optional<Posting> GetPosting();

// --- Raids ------------------------------------------------------------------------------------------------------

bool IsRaidFought();
bool IsRaidPaused();                     // for its lesson
std::optional<int32_t> GetAlarmFrame();  // since a wave of raiders was announced, until the fight begins
void NoteBrokenHouse(Building& house);   // whose resident will have something to say

}  // namespace play_screen
}  // namespace game
