// What is cut off: the clip rectangle, clips of any shape, and the group of the device's own drawing.
//
// On the screen and in a picture a rectangle is the GPU's scissor. Off-screen targets draw their batches later,
// clipped and unclipped ones together, so there it is written into the stencil, as a clip of any shape always is.
#include <algorithm>

#include "engine/host.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"
#include "library/graphics/material_manager.h"
#include "library/graphics/mesh_manager.h"
#include "library/graphics/offscreen.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/native/velmo_plugin.h"
#include "library/types/geometry/size.h"
#include "library/types/numbers.h"

namespace library {

// --- The rectangle -------------------------------------------------------------------------------------

void Graphics::StoreClip(const Area& clip) {
    // The 0.01 lifts a coordinate that arithmetic left just under a whole number, such as 99.995,
    // before it becomes a pixel.
    const auto pixel = [](float value) { return ToInt(value + 0.01f); };
    clipRect_ = clip;
    // Right and bottom are converted from the sums, not from a rounded width, so two clips that
    // meet at one float edge also meet at one pixel edge. clipRect_ keeps the fractions for
    // ClipRect to intersect with.
    clipRegion_ = {pixel(clip.x), pixel(clip.y), pixel(clip.x + clip.width), pixel(clip.y + clip.height)};
    ResetRenderCache();
}

// The warning comes once per run, since the flag is shared by all Graphics objects. The rectangle
// methods call this for the warning alone and store their clip anyway; the figure clip methods
// give up when it returns false.
bool Graphics::CheckClip() const {
    static bool warned = false;
    if (clipEnable_) return true;
    if (!warned) Log::Info("クリップが無効です");
    warned = true;
    return false;
}

// Upright around the four corners, wherever a matrix turns or mirrors them to.
RectangleF Graphics::FindClip(float x, float y, float w, float h) {
    const DrawOffset offset(*this, x, y);
    // One diagonal is not enough under a rotation. A square of 100 turned by 45° about its corner
    // at the origin maps the falling diagonal to (0, 0)–(0, 141), which has no width; the rising
    // one adds −71 to 71.
    const RectangleF falling = GetTransRect({x, y, x + w, y + h}), rising = GetTransRect({x, y + h, x + w, y});
    const auto [left, right] = std::minmax({falling.left, falling.right, rising.left, rising.right});
    const auto [top, bottom] = std::minmax({falling.top, falling.bottom, rising.top, rising.bottom});
    return {left, top, right, bottom};
}

// Replaces the clip whatever it was, even by a larger one; ClipRect is the one that only narrows
// it.
void Graphics::SetClip(float x, float y, float w, float h) {
    const RectangleF clip = FindClip(x, y, w, h);
    CheckClip();
    StoreClip({clip.left, clip.top, clip.Width(), clip.Height()});
}

void Graphics::PushClip(float x, float y, float w, float h) {
    PushClip();
    SetClip(x, y, w, h);
}

// The saved rectangle has already been through the matrix, so it goes straight to StoreClip. A
// matrix changed since then does not move it. An empty stack leaves the clip as it is.
void Graphics::PopClip() {
    if (clipStack_.empty()) return;
    CheckClip();
    StoreClip(clipStack_.back());
    clipStack_.pop_back();
}

void Graphics::ClipRect(float x, float y, float width, float height, bool push) {
    if (push) PushClip();
    const RectangleF rect = FindClip(x, y, width, height);
    // The intersection with the present clip: 60 to 150 within 0 to 100 leaves 60 to 100, a width
    // of 40.
    const float left = std::max(rect.left, clipRect_.x), top = std::max(rect.top, clipRect_.y);
    const float right = std::min(rect.right, clipRect_.x + clipRect_.width);
    const float bottom = std::min(rect.bottom, clipRect_.y + clipRect_.height);
    CheckClip();
    // Rectangles that do not touch would give a negative size: 150 to 200 within 0 to 100 has left
    // 150 and right 100. The clip is then empty instead.
    StoreClip({left, top, std::max(right - left, 0.0f), std::max(bottom - top, 0.0f)});
}

// Back to the whole render area. The stack is untouched, so a later PopClip still restores what
// was pushed.
void Graphics::ClearClip() {
    const auto [x, y, width, height] = renderRect_;
    StoreClip({static_cast<float>(x), static_cast<float>(y), static_cast<float>(width), static_cast<float>(height)});
}

// The canvas lies in the middle of a screen that the application limits.
std::array<int, 4> Graphics::GetClip() const {
    const engine::Screen& screen = *engine::GetHost().screen;
    const auto get_margin = [](int32_t side, int32_t canvas) { return static_cast<float>(side - canvas) / 2; };
    float x = clipRect_.x, y = clipRect_.y;
    if (const IApplication* const application = IApplication::FindCurrentApp();
        application && application->IsScreenLimited()) {
        // On a screen 1200 wide with a canvas of 1000 the margin is 100, and a clip at x 150 is
        // reported at 50. Width and height need no such shift.
        x -= get_margin(screen.Width(), Canvas::GetInstance().GetWidth());
    }
    if (Config::Platform() == Config::Platforms::x86 && screen.Height() > VelmoPlugin::GetSteamScreenSize().Height) {
        y -= get_margin(screen.Height(), Canvas::GetInstance().GetHeight());
    }
    return {ToInt(x), ToInt(y), ToInt(clipRect_.width), ToInt(clipRect_.height)};
}

// --- The switch ----------------------------------------------------------------------------------------

void Graphics::SetClipEnable(bool enable) {
    clipEnable_ = enable;
    // While the switch is off, UpdateGLClip notes the region as applied without setting a scissor.
    // Forgetting it here makes the next update do the work, even if the rectangle has not changed.
    clipRegionGL_.reset();
    ResetRenderCache();
}

void Graphics::PushClipEnable(bool enable) {
    PushClipEnable();
    SetClipEnable(enable);
}

void Graphics::PopClipEnable() {
    if (clipEnableStack_.empty()) return;
    const bool enable = clipEnableStack_.back();
    clipEnableStack_.pop_back();
    SetClipEnable(enable);
}

// --- On the GPU ----------------------------------------------------------------------------------------

void Graphics::FlushFigures() {
    // An off-screen target that is not dynamic has nothing flushed here.
    if (isGUI_) FlushGLRender(true);
    else if (!offscreen_) FlushImage();
    else if (dynamic_) offscreen_->Flush();
}

void Graphics::UpdateGLClip() {
    // The clip is applied late, only when the region differs from the last one applied. A clip of
    // any shape owns the stencil while it is drawn or in use, and writing the rectangle would wipe
    // it out.
    if (useFigureClip_ || setFigureClip_ || clipRegionGL_ == clipRegion_) return;
    if (clipEnable_) {
        FlushFigures();  // they belong to the old clip
        scissor_ = clipRegion_;
        if (offscreen_ && dynamic_) WriteClipToStencil("* UpdateGLClip");
    }
    clipRegionGL_ = clipRegion_;
}

void Graphics::WriteClipToStencil(std::string_view drawCall) {
    const Corners corners = PixelsToTarget(RectangleF(clipRegion_));
    Material& material = MaterialManager::GetInstance().GetMaterial(*this, nullptr, 1, true, true);
    GLClear(true, false, true);
    if (render_) {
        // Nothing is drawn yet in this case: the quad waits in pictureClip_ until DrawClipFigures.
        // It therefore holds its own copies of the corners and a share in the material.
        pictureClip_.push_back({material.shared_from_this(),
                                {corners.begin(), corners.end()},
                                {QUAD_INDICES.begin(), QUAD_INDICES.end()}});
        return;
    }
    DrawNow(material, corners, QUAD_INDICES);
    if (Log::IsLoggingDrawCall) Log::AddLogDrawCall(drawCall, 1);
}

void Graphics::FillClipRect(float x, float y, float width, float height) {
    Corners corners = PixelsToTarget({x, y, x + width, y + height});
    DrawShape(corners, QUAD_INDICES, WHITE, "* FillClipRect");
}

// --- Clips of any shape --------------------------------------------------------------------------------

void Graphics::SetFigureClipBegin(bool clear) {
    if (!CheckClip()) return;
    // What was drawn before must go out first, or it would count as part of the shape.
    FlushFigures();
    setFigureClip_ = true;
    isFigureClipMask_ = false;
    // The shapes must not be cut by the old scissor. Without clear they start from the current
    // rectangle, written into the stencil instead.
    scissor_.reset();
    if (clear) GLClear(true, false, true);
    else WriteClipToStencil("* SetFigureClipBegin");
    ResetRenderCache();
}

void Graphics::SetFigureClipMode(bool clip) {
    if (setFigureClip_) FlushFigures();  // a batch would not keep to the order in which shapes are added and cut out
    isFigureClipMask_ = !clip;
    ResetRenderCache();
}

void Graphics::SetFigureClipEnd() {
    if (!CheckClip()) return;
    // Flushed while setFigureClip_ is still set, so that the last shapes go into the clip and not
    // into the visible drawing. From then on useFigureClip_ holds the rectangle back until
    // ClearFigureClip.
    FlushFigures();
    setFigureClip_ = isFigureClipMask_ = false;
    useFigureClip_ = true;
    ResetRenderCache();
}

void Graphics::ClearFigureClip() {
    if (!CheckClip()) return;
    if (render_) {
        // Batches still waiting were drawn under this clip and have to leave before its figures
        // are dropped.
        FlushFigures();
        pictureClip_.clear();
    }
    useFigureClip_ = false;
    // SetFigureClipBegin dropped the scissor, so the rectangle has to be applied again even if it
    // is the same.
    clipRegionGL_.reset();
    ResetRenderCache();
}

void Graphics::KeepClipFigures() {
    for (const auto& manager : meshManList_) {
        if (!manager) continue;
        // The meshes are closed before they are read and opened again afterwards; the figures keep
        // copies, independent of what the managers collect next.
        manager->EndMesh();
        for (const MeshManager::LayerMesh& mesh : manager->GetLayerMeshes()) {
            for (const auto& group : mesh.Layer->groups) {
                if (group->indices.empty()) continue;
                pictureClip_.push_back({mesh.Material->shared_from_this(), group->vertices, group->indices});
            }
        }
        manager->BeginMesh();
    }
}

void Graphics::DrawClipFigures(const engine::Matrix4& place) const {
    if (pictureClip_.empty()) return;
    engine::Gpu& gpu = *engine::GetHost().gpu;
    gpu.SetScissor(std::nullopt);
    for (const ClipFigure& figure : pictureClip_) {
        gpu.Draw(figure.material->GetPassState(), figure.vertices, figure.indices, place);
    }
    // Comes after the shapes, so that no depth of theirs is left for the drawing that follows.
    ClearDepth();
}

// --- The device's group --------------------------------------------------------------------------------

void Graphics::InitGUIGroup() {
    // Only forgets the group; EndGUIGroup is the one that also closes it on the device.
    guiGroup_.reset();
    MaterialManager::GetInstance().RemoveInvalidMaterials();
}

void Graphics::UpdateGUIGroup() {
    if (useFigureClip_ || setFigureClip_ || guiGroup_ == clipRegion_) return;
    // The old group is closed first, or the new one would lie inside it and be cut by both.
    EndGUIGroup();
    engine::GetHost().gui.BeginGroup({static_cast<float>(clipRegion_.left), static_cast<float>(clipRegion_.top),
                                      static_cast<float>(clipRegion_.Width()),
                                      static_cast<float>(clipRegion_.Height())});
    guiGroup_ = clipRegion_;
}

void Graphics::EndGUIGroup() {
    if (!guiGroup_) return;
    guiGroup_.reset();
    engine::Gui& gui = engine::GetHost().gui;
    // The depth is asked first, so that no EndGroup is sent without an open group.
    if (gui.GroupDepth() > 0) gui.EndGroup();
}

}  // namespace library
