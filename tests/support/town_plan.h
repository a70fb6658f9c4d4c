// Lays out a town on the map of a running game, for nothing and at once: all land that can be had, streets around
// blocks of three cells by three, and buildings wherever they front a street, from the gate inwards.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "library/types/geometry/location.h"

namespace game {

class Building;
class Character;
class ChipModel;
class GameMap;
class Human;

class TownPlan {
public:
    enum class Facing { Down, Right };  // Right is the turned picture

    explicit TownPlan(GameMap& map) : map_(map) {}
    void LayOut();  // nothing is left of the first town but its walls and its gate, and nobody

    static void SkipStory();    // no event interrupts from now on, unless something calls for it each time
    static void DropEffects();  // some of them end only by being drawn

    Building& Place(int32_t modelId, Facing facing = Facing::Down);  // an error when the town is full
    void PlaceAt(int32_t modelId, Facing facing, const library::Location& anchor);
    bool Move(Building& building, Facing facing);  // to the first other site; false: there is none
    void Remove(Building& building);

    Human& Settle(Character& chara);                                 // in a new hut
    Human& AddLodger(Character& chara, Building& home);              // one more walker of that character, at home there
    Human& AddGuest(Character& chara, Building& inn);                // who has checked in
    static std::vector<Character*> GetSettlers();                    // all who might move in
    static library::Location GetDoorstep(const Building& building);  // the street before its anchor

private:
    std::optional<library::Location> FindSite(const ChipModel& model, Facing facing) const;

    GameMap& map_;
};

}  // namespace game
