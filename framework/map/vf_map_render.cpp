// What there is to draw, and how much of it the camera may show.
#include <algorithm>
#include <limits>

#include "framework/map/vf_map.h"
#include "framework/mapobjects/vf_building.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/world/world_component.h"
#include "library/graphics/graphics.h"
#include "library/io/config.h"
#include "library/io/system/profiler.h"

namespace framework {

using library::Config;
using library::Deref;
using library::Graphics;
using library::Padding;
using library::PointF;
using library::Rect;

namespace {

// A pass draws each item at a depth of its own, further back the lower it lies: -0.1 for a
// building or top layer, -0.2 for what comes next below.
constexpr float LAYER_DEPTH = 0.1f;  // each thing on a cell lies so far behind the one above it

// An error in the drawing still gives the game's hook its turn. That hook may throw too, so no destructor calls it.
void RenderPass(Graphics& g, const auto& draw, const auto& post) {
    // The offset is popped before the hook runs, so whatever the hook draws lies at the depth in
    // force before the pass.
    const auto finish = [&] {
        g.PopDepthOffset();
        post();
    };
    g.PushDepthOffset();
    try {
        draw();
    } catch (...) {
        // If the hook throws as well, its error leaves from here in place of the one from the
        // drawing.
        finish();
        throw;
    }
    finish();
}

}  // namespace

void VfMap::OnStaticRender(Graphics& g) {
    OnPreStaticRender(g);
    RenderPass(
        g, [&] { RenderMapchips(g, true); }, [&] { OnPostStaticRender(g); });
}

void VfMap::OnDynamicRender(Graphics& g) {
    OnPreDynamicRender(g);
    RenderPass(
        g, [&] { RenderMapchips(g, false); }, [&] { OnPostDynamicRender(g); });
}

void VfMap::RenderMapchips(Graphics& g, bool statics) {
    if (renderChipsStale_) CollectRenderChips();
    const library::SampleScope sample(statics ? "OnStaticRenderMapChip" : "OnDynamicRenderMapChip");
    const auto draw = statics ? &VfMap::OnStaticRenderMapChip : &VfMap::OnDynamicRenderMapChip;
    for (const RenderChip& item : statics ? staticRenderChips_ : dynamicRenderChips_) {
        g.SetDepthOffset(item.DepthOffset);
        // A building is asked for its frame at each drawing, so it animates without a new
        // collection. A layer keeps the frame it had when collected.
        const int32_t frame = item.Building ? item.Building->Frame() : item.Frame;
        (this->*draw)(g, *item.Chip, *item.Model, frame, item.GroundHeight, item.FloorHeight, item.Building);
    }
}

void VfMap::AddRenderChip(bool isStatic, VfMapChip& chip, IChipModel& model, int32_t frame, int32_t groundHeight,
                          int32_t floorHeight, VfBuilding* building, float depthOffset) {
    // Collecting clears both lists, so it has to happen before the item goes in. For the same
    // reason an added item lasts only until the next collection.
    if (renderChipsStale_) CollectRenderChips();
    (isStatic ? staticRenderChips_ : dynamicRenderChips_)
        .emplace_back(chip, model, frame, groundHeight, floorHeight, building, depthOffset);
}

// The items point at chips and buildings, so the lists must be marked stale before one of these
// goes away.
void VfMap::CollectRenderChips() {
    staticRenderChips_.clear();
    dynamicRenderChips_.clear();
    ForEachCell(WholeArea(), [this](VfMapChip& chip) {
        if (chip.Building()) {
            CollectBuilding(chip);
        } else {
            CollectLayers(chip, chip.GetFloorHeight(), -LAYER_DEPTH);
        }
    });
    // Cleared last: if collecting throws, the lists stay stale and the next pass starts over.
    renderChipsStale_ = false;
}

// A building may cover several cells, but its own item comes only from the one where
// IsSubstantialBuilding holds, or it would be drawn repeatedly.
void VfMap::CollectBuilding(VfMapChip& chip) {
    VfBuilding& b = *chip.Building();
    const bool is_anchor = chip.IsSubstantialBuilding(), is_site = b.IsConstructing(), is_space = b.IsSpace();
    const int32_t floor = chip.GetFloorHeight();
    const int32_t ground = is_anchor || is_space ? floor - chip.GetBuildingHeight() : 0;
    if (is_anchor) {
        const RenderChip item(chip, Deref(b.Core()).ChipModel(), b.Frame(), ground, floor, &b, -LAYER_DEPTH);
        // A site is drawn in the dynamic pass alone. A finished building goes by its flags and may
        // land in both lists, or in neither.
        if (!is_site && !b.Check(ModelCore::Flags::NonStatics)) staticRenderChips_.push_back(item);
        if (is_site || b.IsDynamicRender()) dynamicRenderChips_.push_back(item);
    }
    if (is_site && b.Check(ModelCore::Flags::ShowConstructGround)) CollectLayers(chip, floor, -LAYER_DEPTH);
    // These layers start at the building's ground and at -0.2, so they lie behind the building's
    // own item at -0.1.
    if (is_space) CollectLayers(chip, ground, -2 * LAYER_DEPTH);
}

// Goes down from the top layer, the ground of one becoming the floor of the next. With a floor of
// 30 and a height of 8 for the top model, its ground is 22; if its frame has space, the next layer
// gets floor 22 and depth -0.2.
void VfMap::CollectLayers(VfMapChip& chip, int32_t floorHeight, float depthOffset) {
    for (const Layer& layer : chip.Layers()) {
        if (layer.ModelId() == -1) continue;
        const ModelCore& core = GetModel(layer.ModelId());
        const int32_t frame = layer.Frame();
        const int32_t ground =
            floorHeight - chip.OnGetFloorHeight(layer.ModelId(), Deref(core.GetFrameSet(frame)).Height[0][0]);
        const RenderChip item(chip, core.ChipModel(), frame, ground, floorHeight, nullptr, depthOffset);
        if (!core.Check(ModelCore::Flags::NonStatics)) staticRenderChips_.push_back(item);
        if (!core.Check(ModelCore::Flags::NonDynamics)) dynamicRenderChips_.push_back(item);
        if (&layer == &chip.Layers().back() || !core.CheckSpace(frame)) break;
        floorHeight = ground;
        depthOffset -= LAYER_DEPTH;
    }
}

// --- The view's range ---------------------------------------------------------------------------------------

Rect VfMap::ViewRange() const {
    if (viewRange_) return viewRange_;
    // The last row's first cell gives the left edge, the first row's last cell the right one: with
    // X of -270 and 270 and a SIZE_W of 60, the width is 60 + 270 + 270 = 600.
    const int32_t x = GetCellPosition(0, height_ - 1).X;
    return {x, 0, SIZE_W() + GetCellPosition(width_ - 1, 0).X - x,
            SIZE_H() + GetCellPosition(width_ - 1, height_ - 1).Y};
}

void VfMap::SetViewRange(const MapLot& lot, const Padding& padding) {
    // Right and Bottom lie one past the last cell, hence the - 1. All four corners go in, since a
    // slanted view has its outermost points on different ones.
    const Rect r = lot.Range();
    VfMapChip* const corners[] = {GetMapchip(r.X, r.Y), GetMapchip(r.X, r.Bottom() - 1), GetMapchip(r.Right() - 1, r.Y),
                                  GetMapchip(r.Right() - 1, r.Bottom() - 1)};
    SetViewRange(corners, padding);
}

void VfMap::SetViewRange(std::span<VfMapChip* const> mapchips, const Padding& padding) {
    using Limits = std::numeric_limits<int32_t>;
    int32_t left = Limits::max(), top = Limits::max(), right = Limits::min(), bottom = Limits::min();
    for (const VfMapChip* chip : mapchips) {
        const int32_t x = Deref(chip).X(), y = chip->Y();
        left = std::min(left, x);
        top = std::min(top, y);
        right = std::max(right, x + SIZE_W());
        bottom = std::max(bottom, y + SIZE_H());
    }
    viewPadding_ = padding;
    viewRange_ = {left - padding.Left, top - padding.Top, right - left + padding.Size().Width,
                  bottom - top + padding.Size().Height};
    ApplyViewRange();
}

void VfMap::SetViewRange(int32_t x, int32_t y, int32_t width, int32_t height) {
    viewPadding_ = Padding::Null;
    viewRange_ = {x, y, width, height};
    ApplyViewRange();
}

// The padding is in pixels of the screen, and stays as wide there at any zoom. With a mouse it is half the view, so
// that every cell can be brought to the middle.
Padding VfMap::GetZoomedPadding() const {
    if (!viewPadding_) return {};
    Padding p = viewPadding_;
    if (Config::Platform() == Config::Platforms::x86) {
        const VfGameView& view = VfGameView::GetInstance();
        p = {view.GetGameWidth() / 2, view.GetGameHeight() / 2, view.GetGameWidth() / 2, view.GetGameHeight() / 2};
    }
    for (int32_t* side : p.Fields()) *side = library::Div(*side * 100, World->Camera.Zoom());
    return p;
}

void VfMap::ApplyViewRange() {
    // The range stays stored without a world, so this has to be called again once there is one,
    // and also when the zoom changes.
    if (!World) return;
    using Border = WorldComponent::Border;
    const auto set = [this](Border border, int32_t position) {
        World->SetBorder(border, viewRange_ ? static_cast<float>(position) : std::numeric_limits<float>::quiet_NaN());
    };
    // The stored range contains the plain padding, which is taken out here and replaced by the
    // zoomed one. Cells from 0 with a left padding of 50 give a range from -50; at a zoom of 200
    // the border lands at -50 + 50 - 25 = -25.
    const Padding zoomed = GetZoomedPadding();
    set(Border::Left, viewRange_.X + viewPadding_.Left - zoomed.Left);
    set(Border::Top, viewRange_.Y + viewPadding_.Top - zoomed.Top);
    set(Border::Right, viewRange_.Right() - viewPadding_.Right + zoomed.Right);
    set(Border::Bottom, viewRange_.Bottom() - viewPadding_.Bottom + zoomed.Bottom);
}

}  // namespace framework
