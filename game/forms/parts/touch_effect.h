// The game's own flourishes under a finger.
#pragma once

#include <cstdint>

#include "framework/ui/view/vf_touch_effect.h"

namespace game {

class TouchEffect : public framework::VfTouchEffect {
public:
    static constexpr int32_t ID_BUILDTAB = 1;
    static constexpr int32_t ID_HUMAN = 2;    // shows nothing
    static constexpr int32_t ID_MAPCHIP = 3;  // at the corner of a cell; its values: column, row and model

    void Draw(library::Graphics& g) override;

private:
    void DrawBuildTab(library::Graphics& g, int32_t step) const;
    void DrawMapChip(library::Graphics& g, int32_t step) const;
};

}  // namespace game
