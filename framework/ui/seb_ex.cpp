#include "framework/ui/seb_ex.h"

#include "framework/map/vf_map.h"
#include "framework/mapobjects/vf_building.h"
#include "library/media/seb.h"

namespace framework {

using library::Graphics;
using library::PointF;
using library::Seb;

void SebEx::Rotate(const VfBuilding& b, float& x, int32_t& frame) {
    if (b.GetRotation() == b.GetRotationBase()) return;
    frame += Seb::IsFlipFrame(frame) ? -Seb::MIRRORED : Seb::MIRRORED;
    x += static_cast<float>(library::Deref(b.Map()).GetViewMode().ChipSize.Width);
}

void SebEx::Draw(Seb& seb, Graphics& g, const PointF& pos, int32_t frame, const VfBuilding& b, int32_t layer) {
    float x = pos.X;
    Rotate(b, x, frame);
    seb.Draw(g, x, pos.Y - pos.H, frame, layer);
}

void SebEx::Render(Seb& seb, Graphics& g, const PointF& pos, float depth, int32_t frame, const VfBuilding& b,
                   int32_t layer) {
    float x = pos.X;
    Rotate(b, x, frame);
    seb.RenderLayer(g, x, pos.Y - pos.H, depth, frame, layer);
}

void SebEx::Render(Seb& seb, Graphics& g, const PointF& pos, int32_t frame, const VfBuilding& b, int32_t layer) {
    float x = pos.X;
    Rotate(b, x, frame);
    seb.RenderLayer(g, x, pos.Y - pos.H, frame, layer);
}

}  // namespace framework
