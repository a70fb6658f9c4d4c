/*
 * Lets two dancers go through one fixed table of poses in step. Performance is given the length of
 * the dance, and its state and frame counter choose the pose here. Drawing and hit testing use the
 * same positions and picture, and both stop at night.
 */
#include "game/town/behaviours/kagura.h"

#include <algorithm>

#include "game/data/chip_model.h"
#include "game/resources/r.h"
#include "game/state/game_calender.h"
#include "game/town/map/game_map.h"
#include "library/media/seb.h"

namespace game {

namespace {

struct DanceStep {
    int32_t pose, ticks;
};
constexpr DanceStep DANCER_PATTERN[] = {{0, 10}, {1, 4},  {2, 4}, {3, 10}, {4, 4},  {3, 10}, {5, 4},  {6, 4},
                                        {7, 4},  {8, 10}, {9, 4}, {10, 4}, {11, 4}, {12, 4}, {13, 4}, {14, 4},
                                        {5, 4},  {6, 4},  {5, 4}, {10, 4}, {11, 4}, {12, 4}, {13, 4}, {14, 10}};

// Summed from the table, at present 126 ticks, so a changed step also changes the length that the
// constructor hands to Performance.
constexpr int32_t DanceLength() {
    int32_t ticks = 0;
    for (const DanceStep& step : DANCER_PATTERN) ticks += step.ticks;
    return ticks;
}

}  // namespace

Kagura::Kagura() : Performance(DanceLength()) {}

Kagura::Definition Kagura::GetDefinition() const { return Models({ChipModel::ID_KAGURA}); }

std::array<library::Point, 2> Kagura::GetDancerPositions() const {
    const int32_t right = GetBuilding().IsTurned() ? -1 : 1;
    // With the centre at (100, 50) the dancers stand at (86, 47) and (106, 57), both 5 high.
    // Turned, the X values are mirrored to 114 and 94.
    const library::Point stage = GetBuilding().GetCenter() + library::Point(-4 * right, 2, 5), apart(10 * right, 5);
    return {stage - apart, stage + apart};
}

int32_t Kagura::GetDancerPose() const {
    int32_t rest = dancerState_ == STATE_RUN ? dancerFrame_ : 0;
    for (const DanceStep& step : DANCER_PATTERN) {
        // Takes off each step's ticks until the rest falls below zero. Frame 12 leaves 2 after the
        // first step and -2 after the second, so pose 1 shows. A frame past the table's end gives
        // pose 0.
        if ((rest -= step.ticks) < 0) return step.pose;
    }
    return 0;
}

void Kagura::Render(library::Graphics& g, framework::VfMapChip& /*mc*/, library::Point /*pos*/, int32_t /*frame*/) {
    if (HotelTime::IsNight()) return;
    for (const library::PointF dancer : GetDancerPositions()) {
        R::Game::Miko().Render(g, dancer, GetMap().GetDepthPosition(dancer), GetPicture());
    }
}

bool Kagura::IsSeenAt(const library::Point& place) const {
    return !HotelTime::IsNight() && std::ranges::any_of(GetDancerPositions(), [&](const library::Point& dancer) {
        // The height is taken off Y because the hit test works on the flat screen: Y 47 at height
        // 5 is seen at 42.
        return R::Game::Miko().Covers(GetPicture(), place - library::Point(dancer.X, dancer.Y - dancer.H));
    });
}

int32_t Kagura::GetPicture() const { return library::Seb::GetFlipFrame(GetDancerPose(), GetBuilding().IsTurned()); }

}  // namespace game
