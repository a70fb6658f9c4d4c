// Draws a sprite set that belongs to a building: when that is turned, the picture is mirrored with it.
#pragma once

#include <cstdint>

#include "library/types/geometry/point.h"

namespace library {
class Graphics;
class Seb;
}  // namespace library

namespace framework {

class VfBuilding;

class SebEx {
public:
    SebEx() = delete;

    static void Rotate(const VfBuilding& b, float& x, int32_t& frame);

    // A layer of −1 stands for all.
    static void Draw(library::Seb& seb, library::Graphics& g, float x, float y, int32_t frame, const VfBuilding& b,
                     int32_t layer = -1);
    static void Render(library::Seb& seb, library::Graphics& g, float x, float y, float depth, int32_t frame,
                       const VfBuilding& b, int32_t layer = -1);
    static void Render(library::Seb& seb, library::Graphics& g, float x, float y, int32_t frame, const VfBuilding& b,
                       int32_t layer = -1);  // at the depth of its place

    // The height of `pos` lifts the picture.
    static void Draw(library::Seb& seb, library::Graphics& g, const library::PointF& pos, int32_t frame,
                     const VfBuilding& b, int32_t layer = -1) {
        Draw(seb, g, pos.X, pos.Y - pos.H, frame, b, layer);
    }
    static void Render(library::Seb& seb, library::Graphics& g, const library::PointF& pos, float depth, int32_t frame,
                       const VfBuilding& b, int32_t layer = -1) {
        Render(seb, g, pos.X, pos.Y - pos.H, depth, frame, b, layer);
    }
    static void Render(library::Seb& seb, library::Graphics& g, const library::PointF& pos, int32_t frame,
                       const VfBuilding& b, int32_t layer = -1) {
        Render(seb, g, pos.X, pos.Y - pos.H, frame, b, layer);
    }
};

}  // namespace framework
