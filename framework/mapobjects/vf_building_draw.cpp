// A building's objects, and where its balloon is.
#include <algorithm>

#include "framework/map/vf_map.h"
#include "framework/map/vf_map_chip.h"
#include "framework/mapobjects/vf_building.h"
#include "library/graphics/graphics.h"
#include "library/media/seb.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Deref;
using library::Graphics;
using library::Point;
using library::PointF;
using library::ScopeExit;
using library::Seb;

namespace {

// While the result lives, sprite sets are mirrored as the building's structure is.
auto AsObject() {
    // The former value is put back rather than a plain false, so nested uses unwind in order. The
    // result has to be held in a named variable, since a discarded one would restore the flag at
    // once.
    const bool before = std::exchange(ModelCore::RenderObject, true);
    return ScopeExit([before] { ModelCore::RenderObject = before; });
}

}  // namespace

// Offset goes on as it is stored, because RenderSeb itself negates X for a mirrored building.
void VfBuilding::RenderObjectData::Render(Graphics& g) const {
    if (Object->KeepFlip) Building->RenderSebKeepFlip(g, H, *Seb, Frame, DepthLayer, DepthOffset, Offset);
    else Building->RenderSeb(g, H, *Seb, Frame, DepthLayer, DepthOffset, Offset);
}

void VfBuilding::RenderObjects(Graphics& g, int32_t h, int32_t frame) {
    if (Objects.empty() && !extension_) return;
    const Point anchor = GetAnchorPosition() + Point(0, 0, h);
    for (std::size_t i = 0; i < Objects.size(); ++i) {
        ChipObject& object = Objects[i];
        Seb* const seb = object.Show ? Deref(core_).GetSeb(object.Seb) : nullptr;
        if (!seb) continue;
        const auto as_object = AsObject();
        const bool faded = object.Alpha != 255;
        // The two weights add up to 255: an Alpha of 64 gives 64 and 191. An opaque object leaves
        // the render mode alone.
        if (faded) g.PushRenderMode(Graphics::OP_ADD, object.Alpha, 255 - object.Alpha);
        // This runs at the end of each pass, also when the hook below leads to continue, so pushes
        // and pops stay balanced.
        const ScopeExit pop([&] {
            if (faded) g.PopRenderMode();
        });

        const int32_t id = object.Id, object_frame = object.PlayFrame();
        // This position has the unmirrored offset, also in a mirrored building, and without h it
        // would lack the height, which anchor already contains.
        const Point pos = anchor + object.Offset;
        RenderObjectData data{this,          h,      seb, object_frame, object.GetDepthLayer(), object.GetDepthOffset(),
                              object.Offset, &object};
        // A false from the hook skips both the usual drawing and the extension's call for this
        // object.
        if (!OnRenderObject(g, pos, *seb, object_frame, data)) continue;
        data.Render(g);
        if (extension_) extension_->OnRenderObject(g, id, pos, *seb, object_frame);
    }
    // The extension draws last, over all objects, and also when the building has none.
    if (extension_) extension_->Render(g, Deref(Mapchip()), anchor, frame);
}

// Where RenderObjects draws them, and the extension what it adds.
bool VfBuilding::HasObjectAt(const Point& place) const {
    if (extension_ && extension_->IsSeenAt(place)) return true;
    const bool mirrored = IsFlip();
    return std::ranges::any_of(Objects, [&](const ChipObject& object) {
        // A hidden or fully transparent object can't be hit, while one with an Alpha of 1 can.
        Seb* const seb = object.Show && object.Alpha > 0 ? Deref(core_).GetSeb(object.Seb) : nullptr;
        int32_t frame = object.PlayFrame();
        if (!seb || frame < 0) return false;
        // X is mirrored as in RenderSeb, so an offset of 12 becomes -12. The height then moves the
        // sprite up the screen, which means a smaller Y.
        Point at = GetAnchorPosition() + Point(mirrored ? -object.Offset.X : object.Offset.X, object.Offset.Y);
        at.Y -= object.Offset.H;
        // A mirrored building is tested with the flipped frame, one SIZE_W further right. A frame
        // that is flipped already keeps both its number and its place.
        if (mirrored && !Seb::IsFlipFrame(frame)) {
            at.X += Deref(map_).SIZE_W();
            frame = Seb::GetFlipFrame(frame, true);
        }
        return seb->Covers(frame, place - at);
    });
}

void VfBuilding::ResetObjects() {
    NoteLineChange();
    for (ChipObject& object : Objects) object.Reset();
    Values.clear();
    // The local copy keeps the extension alive until its hook returns, even if the hook leads to
    // extension_ being replaced.
    if (const auto extension = extension_) extension->OnResetObjects();
}

// One object is enough to make the building dynamic, whatever the flag says.
bool VfBuilding::IsDynamicRender() const { return !Check(ModelCore::Flags::NonDynamics) || !Objects.empty(); }

Point VfBuilding::GetAnchorPosition() const { return Deref(map_).GetCellPosition(xi_, yi_); }

bool VfBuilding::IsFlip() const { return Deref(Deref(core_).Structure()).IsFlip(frame_); }

void VfBuilding::RenderSeb(Graphics& g, int32_t h, Seb& seb, int32_t frame, DepthLayer depthLayer, float depthOffset,
                           Point offset) const {
    // Only X changes sign, so objects on the left of the anchor appear on its right, at the same
    // depth down the screen and the same height.
    if (IsFlip()) offset.X = -offset.X;
    const Point at = GetAnchorPosition() + offset;
    core_->RenderSeb(g, {at.X, at.Y, h + offset.H}, frame_, seb, frame, *map_, depthLayer, depthOffset);
}

void VfBuilding::RenderSeb2(Graphics& g, int32_t h, Seb& seb, int32_t frame, DepthLayer depthLayer, float depthOffset,
                            Point offset) const {
    const auto as_object = AsObject();
    RenderSeb(g, h, seb, frame, depthLayer, depthOffset, offset);
}

void VfBuilding::RenderSebKeepFlip(Graphics& g, int32_t h, Seb& seb, int32_t frame, DepthLayer depthLayer,
                                   float depthOffset, Point offset) const {
    // The flip is set on the Seb itself and would otherwise stay for later drawings with it. For a
    // mirrored building it is off afterwards, whatever it was before.
    const bool flip = IsFlip();
    if (flip) seb.SetFlip(true);
    const ScopeExit restore([&] {
        if (flip) seb.SetFlip(false);
    });
    RenderSeb(g, h, seb, frame, depthLayer, depthOffset, offset);
}

void VfBuilding::RenderSeb(Graphics& g, int32_t x, int32_t y, int32_t h, Seb& seb, int32_t frame,
                           DepthLayer depthLayer) const {
    // Here x and y are final: neither the anchor nor any mirroring is applied, and the depth
    // offset is zero.
    Deref(core_).RenderSeb(g, {x, y, h}, frame_, seb, frame, Deref(map_), depthLayer, 0);
}

void VfBuilding::RenderSeb2(Graphics& g, int32_t x, int32_t y, int32_t h, Seb& seb, int32_t frame,
                            DepthLayer depthLayer) const {
    const auto as_object = AsObject();
    RenderSeb(g, x, y, h, seb, frame, depthLayer);
}

PointF VfBuilding::GetRotateVector(PointF vec) const {
    // A direction is mirrored about zero, so an X of 3 becomes -3, whereas GetRotatePoint mirrors
    // about the chip's width: with a SIZE_W of 64, 3 becomes 61.
    if (Seb::IsFlipFrame(frame_)) vec.X = -vec.X;
    return vec;
}

PointF VfBuilding::GetRotatePoint(PointF pos) const {
    if (Seb::IsFlipFrame(frame_)) pos.X = static_cast<float>(Deref(map_).SIZE_W()) - pos.X;
    return pos;
}

PointF VfBuilding::GetFukidashiPosition() const {
    PointF center = GetCenter();
    // The balloon stands on the floor below the centre, so the centre's own height is replaced.
    center.H = static_cast<float>(Deref(map_).GetFloorHeight(center.X, center.Y));
    return center;
}

bool VfBuilding::IsFukidashiIgnored() const { return Deref(map_).IgnoreFukidashi; }

}  // namespace framework
