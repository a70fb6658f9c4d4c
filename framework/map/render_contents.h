// A frame of a model, cut into the pieces that are drawn at one depth each: upright strips along the model's edge, so
// that people pass before one end of a house and behind the other, and runs of layers with a depth of their own.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <vector>

#include "library/media/depth_info.h"
#include "library/types/grid.h"

namespace framework {

struct RenderContents {
    struct Element {
        int16_t ClipX = 0, ClipW = 0;  // from the model's position; both 0: not cut
        int32_t Depth = 0;
        int16_t Start = 0, Length = 0;                // layers
        std::optional<library::DepthInfo> DepthInfo;  // the run, where it is a whole one

        bool IsMarked() const { return DepthInfo && !DepthInfo->isDefaultDepth; }
    };

    std::vector<Element> Elements;

    void Add(int32_t depth, int32_t start, int32_t length, int32_t clipX, int32_t clipW);
    void Add(const library::DepthInfo& depthInfo, int32_t clipX, int32_t clipW);
};

// For each cell of a model, the depth of the strips over its left and its right half.
using RenderDepth = library::Grid<std::array<int32_t, 2>>;

}  // namespace framework
