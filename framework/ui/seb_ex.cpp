/*
 * Mirrors the sprite of a building whose rotation differs from its base rotation. The drawing
 * calls pass their own copies of x and frame through Rotate, then leave the rest to the Seb.
 */
#include "framework/ui/seb_ex.h"

#include "framework/map/vf_map.h"
#include "framework/mapobjects/vf_building.h"
#include "library/media/seb.h"

namespace framework {

using library::Graphics;
using library::Seb;

void SebEx::Rotate(const VfBuilding& b, float& x, int32_t& frame) {
    if (b.GetRotation() == b.GetRotationBase()) return;
    // A frame that is mirrored already turns back to the plain one. Either way the picture moves
    // right by one chip of the map's view mode, so a turned building must have a map.
    frame += Seb::IsFlipFrame(frame) ? -Seb::MIRRORED : Seb::MIRRORED;
    x += static_cast<float>(library::Deref(b.Map()).GetViewMode().ChipSize.Width);
}

void SebEx::Draw(Seb& seb, Graphics& g, float x, float y, int32_t frame, const VfBuilding& b, int32_t layer) {
    Rotate(b, x, frame);
    seb.Draw(g, x, y, frame, layer);
}

void SebEx::Render(Seb& seb, Graphics& g, float x, float y, float depth, int32_t frame, const VfBuilding& b,
                   int32_t layer) {
    Rotate(b, x, frame);
    seb.RenderLayer(g, x, y, depth, frame, layer);
}

void SebEx::Render(Seb& seb, Graphics& g, float x, float y, int32_t frame, const VfBuilding& b, int32_t layer) {
    Rotate(b, x, frame);
    seb.RenderLayer(g, x, y, frame, layer);
}

}  // namespace framework
