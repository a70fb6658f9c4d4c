// What the buildings of some models do and keep beside all others. A building gets a new behaviour whenever its model
// changes; people reach it with building.GetExtension<T>().
#pragma once

#include <cstdint>
#include <initializer_list>
#include <span>

#include "framework/mapobjects/vf_building_extension.h"

namespace game {

class Building;
class GameMap;

void RegisterBehaviours();  // all of them, once, before the tables are loaded

class Behaviour : public framework::VfBuildingExtension {
public:
    static constexpr int64_t NOBODY = -1;  // in place of a walker's world id

    game::Building& GetBuilding() const;
    GameMap& GetMap() const;

protected:
    static Definition Models(std::initializer_list<int32_t> modelIds);

    static void WriteInts(library::OutputStream& stream, std::initializer_list<int32_t> numbers);
    static void ReadInts(library::InputStream& stream, std::initializer_list<int32_t*> numbers);

    // A ball with its shadow on the ground, which has faded away when the ball is so high.
    struct BallLook {
        library::Seb& ball;
        int32_t ballFrame;
        library::Seb& shadow;
        int32_t shadowlessHeight;
    };
    static void DrawBall(library::Graphics& g, const library::PointF& pos, float depth, const BallLook& look);

    // Frees the places of those who have left the town, were called to a contest or are going somewhere else.
    void DropAbsent(std::span<int64_t> humanIds) const;
    static bool IsTimeToDropAbsent();  // once a second
};

}  // namespace game
