/*
 * Draws a bird for each side that has a pattern, shifted from its owner's place along a slanted
 * line and mirrored when the building is turned.
 */
#include "game/town/behaviours/toukei.h"

#include "game/data/chip_model.h"
#include "game/resources/r.h"
#include "game/town/buildings/building.h"
#include "library/media/seb.h"

namespace game {

namespace {

constexpr int32_t FRAMES_PER_BIRD = 10;

// How far a bird has come from its owner, in steps of (2, 1) pixels.
int32_t BirdAdvance(int32_t pattern) {
    constexpr int32_t LUNGE = 4, LEAP = 7, STRIKE = 8;
    return pattern == LUNGE ? 6 : pattern == LEAP || pattern == STRIKE ? 8 : 5;
}

}  // namespace

Toukei::Definition Toukei::GetDefinition() const { return Models({ChipModel::ID_TOUKEI}); }

void Toukei::Render(library::Graphics& g, framework::VfMapChip& /*mc*/, library::Point /*pos*/, int32_t /*frame*/) {
    const game::Building& pit = GetBuilding();
    for (int32_t side = 0; side < std::ssize(patterns_); ++side) {
        const int32_t pattern = patterns_[side];
        if (pattern == NO_PATTERN) continue;
        // Side 0 goes against the step and side 1 with it: in pattern 4 an unturned pit shifts
        // them by (-12, -6) and (12, 6).
        const library::Point step(pit.IsTurned() ? -2 : 2, 1);
        const library::Point at = pit.GetUsagePosition(side, 0) + step * (side == 0 ? -1 : 1) * BirdAdvance(pattern);
        // Side 1 uses the second ten frames, so its pattern 4 is frame 14 before any flip.
        const int32_t frame = library::Seb::GetFlipFrame(pattern + FRAMES_PER_BIRD * side, pit.IsTurned());
        R::SeasonChip::ToukeijouChicken().Render(g, at, frame);
    }
}

}  // namespace game
