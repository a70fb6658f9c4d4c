/*
 * Keeps the drawing state of one target, which is the screen, an image or an offscreen, and
 * converts colours and anchors for it. A state such as the render mode has a current value and a
 * stack: Push saves the value, Set replaces it and Pop puts it back. BeginState and EndState
 * bracket some drawing by the stack heights, so that pushes left open inside are undone. A change
 * of mode, blend, material or mesh manager also resets the render cache. ResetRender drops what is
 * left on the stacks and restores the defaults.
 */
#include "library/graphics/graphics.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "engine/host.h"
#include "library/graphics/image.h"
#include "library/graphics/material.h"
#include "library/graphics/mesh_manager.h"
#include "library/graphics/offscreen.h"
#include "library/io/config.h"
#include "library/types/errors.h"
#include "library/types/numbers.h"

namespace library {

Graphics* Graphics::current_ = nullptr;
// Static, as are the stretch area and the GUI group: one value serves all contexts.
float Graphics::imageExpand_ = DefaultImageExpand;
uint32_t Graphics::background_ = 0;
int Graphics::DepthBits = 0;
std::optional<Graphics::StretchArea> Graphics::stretchArea_;
std::optional<Rectangle> Graphics::guiGroup_;

// How much was pushed when the bracket began.
struct Graphics::StackState {
    // Heights only, not values. Matrices are counted by an index, hence the int. Depth offsets
    // have no entry, so a bracket does not undo them.
    std::size_t clip, font, renderMode, blendMode, clipEnable, origin, renderQueue, imageClip, culling, imageExpand;
    int matrix;
};

namespace {

// The editor's screen shows the usual overlap as a seam of its own.
constexpr float EDITOR_IMAGE_EXPAND = 0.2f;

float PlainImageExpand() { return Config::NEXA_EDITOR ? EDITOR_IMAGE_EXPAND : Graphics::DefaultImageExpand; }

// With nothing pushed the value stays as it is, so a surplus Pop changes nothing.
template <class T>
void Pop(std::vector<T>& stack, T& value) {
    if (stack.empty()) return;
    value = std::move(stack.back());
    stack.pop_back();
}

int ClampChannel(int value) { return std::clamp(value, 0, 255); }

}  // namespace

Graphics::Graphics() : isGUI_(true) {
    // Entry 0 is the pattern from which SetCurrentMeshManager copies the others.
    meshManList_.push_back(std::make_unique<MeshManager>(*this, nullptr, true));
    Init();
}

Graphics::Graphics(Image& image) : isGUI_(false), render_(&image) {
    meshManList_.push_back(std::make_unique<MeshManager>(*this, nullptr, true));
    Init();
}

Graphics::Graphics(Offscreen& offscreen, bool dynamic) : isGUI_(false), offscreen_(&offscreen), dynamic_(dynamic) {
    meshManList_.push_back(std::make_unique<MeshManager>(*this, &offscreen, dynamic));
    Init();
}

Graphics::~Graphics() {
    // current_ does not own the context and would otherwise point to a destroyed one.
    if (current_ == this) current_ = nullptr;
}

Image* Graphics::GetRenderImage() const { return offscreen_ ? offscreen_->GetImage().get() : render_; }

std::shared_ptr<Offscreen> Graphics::GetOffscreen() const {
    // The Offscreen must already be owned by a shared_ptr, or shared_from_this throws.
    return offscreen_ ? offscreen_->shared_from_this() : nullptr;
}

// Read again at each ResetRender, so a screen or image that has changed its size is followed.
void Graphics::UpdateTargetSize() {
    if (const Image* image = GetRenderImage()) {
        width_ = image->width_;
        height_ = image->height_;
    } else {
        width_ = engine::GetHost().screen->Width();
        height_ = engine::GetHost().screen->Height();
    }
    top_ = height_;
}

void Graphics::Init() {
    UpdateTargetSize();
    renderRect_ = {0, 0, width_, height_};
    // Making a context resets this value for the other contexts too, since they share it.
    imageExpand_ = PlainImageExpand();
    linearFilter_ = true;
    SetRenderMode();
    gravityPoints_.clear();
    ResetMatrices();
    InitText();
}

void Graphics::ResetRender() {
    UpdateTargetSize();
    // The group and the stretch area belong to all contexts together. Resetting a context that
    // draws to an image must not end them while the GUI is still using them.
    if (isGUI_) {
        EndGUIGroup();
        stretchArea_.reset();  // left open by an error
    }

    // The stacks are emptied without popping, since the current values are all set anew below. An
    // entry left here would be restored by a later surplus Pop.
    renderModeStack_.clear();
    blendModeStack_.clear();
    renderQueueStack_.clear();
    depthOffsetStack_.clear();
    cullingStack_.clear();
    imageClipStack_.clear();
    imageExpandStack_.clear();
    originStack_.clear();
    clipStack_.clear();
    clipEnableStack_.clear();
    stackState_.clear();
    beginFillCount_ = 0;
    EndLineGraph();

    SetColor(BLACK);
    flipmode_ = FLIP_NONE;
    SetRenderMode();
    SetBlendMode(BLEND_NONE, 0);
    renderQueue_ = 0;
    imageExpand_ = PlainImageExpand();
    ClearImageClip();
    ClearCulling();

    depthOffset_ = 0;
    cameraDepth_ = 0;
    meshId_ = 0;

    setFigureClip_ = useFigureClip_ = isFigureClipMask_ = false;
    pictureClip_.clear();
    // Clipping starts on for the GUI and off for images and offscreens.
    SetClipEnable(isGUI_);
    ResetMatrices();
    ClearRenderRect();
    RemoveGrayscaleImages();
    ResetText();
}

void Graphics::Dispose(bool keep) {
    if (keep) return;
    ResetRenderCache();
    meshManList_.clear();
    // An empty entry stays at index 0, so meshId_ is still in range and GetMeshManager(0) gives
    // null.
    meshManList_.emplace_back();
    meshId_ = 0;
}

// --- Colours and anchors -------------------------------------------------------------------------------

uint32_t Graphics::GetColorOfRGB(int r, int g, int b, int a) {
    // Each channel is clamped before it is shifted, or it would spill into its neighbours: 300,
    // -5, 16 with alpha 255 gives 0xFFFF0010.
    return static_cast<uint32_t>(ClampChannel(a)) << 24 | static_cast<uint32_t>(ClampChannel(r)) << 16 |
           static_cast<uint32_t>(ClampChannel(g)) << 8 | static_cast<uint32_t>(ClampChannel(b));
}

// Alpha comes first here, whereas ArgbToColor puts it last.
Graphics::ARGB Graphics::GetColorElements(uint32_t color) {
    const auto byte = [color](int shift) { return static_cast<int>(color >> shift & 0xFF); };
    return {byte(24), byte(16), byte(8), byte(0)};
}

Graphics::Colour Graphics::ArgbToColor(uint32_t argb) {
    const auto channel = [argb](int shift) { return static_cast<float>(argb >> shift & 0xFF) / 255; };
    return {channel(16), channel(8), channel(0), channel(24)};
}

// Whatever the top byte holds, the colour becomes opaque.
Graphics::Colour Graphics::RgbToColor(uint32_t rgb) { return ArgbToColor(rgb | 0xFF000000); }

uint32_t Graphics::ColorToArgb(const Colour& color) {
    // Dividing a byte by 255 and multiplying again can end just below it; the addition lets the
    // byte come back unchanged.
    const auto channel = [](float value) { return ToInt(value * 255 + 0.001f); };
    return GetColorOfRGB(channel(color.r), channel(color.g), channel(color.b), channel(color.a));
}

uint32_t Graphics::ColorToRgb(const Colour& color) {
    // The channels are not clamped here as they are in ColorToArgb, so they must lie between 0 and
    // 1.
    const auto channel = [](float value) { return static_cast<uint32_t>(ToInt(value * 255 + 0.001f)); };
    return 0xFF000000 | channel(color.r) << 16 | channel(color.g) << 8 | channel(color.b);
}

std::array<int, 2> Graphics::GetAnchorPosition(int x, int y, int width, int height, int anchor) {
    // Centre wins over right and middle over bottom when both bits are set; with none, the point
    // is the left top corner. A width of 15 centred at 100 starts at 93, as the half is cut to 7.
    if (anchor & ANCHOR_CENTER) x -= width / 2;
    else if (anchor & ANCHOR_RIGHT) x -= width;
    if (anchor & ANCHOR_MIDDLE) y -= height / 2;
    else if (anchor & ANCHOR_BOTTOM) y -= height;
    return {x, y};
}

std::array<float, 2> Graphics::GetAnchorPositionF(float x, float y, float width, float height, int anchor) {
    // The half is made whole, so centring adds no fraction to the position. Right and bottom take
    // off the exact size.
    const auto half = [](float size) { return static_cast<float>(ToInt(size / 2)); };
    if (anchor & ANCHOR_CENTER) x -= half(width);
    else if (anchor & ANCHOR_RIGHT) x -= width;
    if (anchor & ANCHOR_MIDDLE) y -= half(height);
    else if (anchor & ANCHOR_BOTTOM) y -= height;
    return {x, y};
}

// --- Render mode, blend mode and order -----------------------------------------------------------------

void Graphics::SetRenderMode(int op, int srcRatio, int dstRatio) {
    // Ratios of 100 and 156 are kept as 100 and 155; any other sum stays as given.
    if (op == OP_ADD && srcRatio + dstRatio == 256) --dstRatio;  // a cross-fade: one pass instead of two
    renderMode_ = {op, srcRatio, dstRatio};
    ResetRenderCache();
}

void Graphics::PushRenderMode() { renderModeStack_.push_back(renderMode_); }

void Graphics::PushRenderMode(int op, int srcRatio, int dstRatio) {
    PushRenderMode();
    SetRenderMode(op, srcRatio, dstRatio);
}

void Graphics::PopRenderMode() {
    Pop(renderModeStack_, renderMode_);
    ResetRenderCache();
}

void Graphics::SetBlendMode(int mode, uint32_t color) {
    // Checked before the assignment, so a refused mode leaves the present one in force. The test
    // needs the BLEND constants to be consecutive, from BLEND_NONE to BLEND_GRAYSCALE.
    if (mode < BLEND_NONE || mode > BLEND_GRAYSCALE) throw ArgumentError("Blend mode " + std::to_string(mode));
    blendMode_ = {mode, color};
    ResetRenderCache();
}

void Graphics::PushBlendMode() { blendModeStack_.push_back(blendMode_); }

void Graphics::PushBlendMode(int mode, uint32_t color) {
    PushBlendMode();
    SetBlendMode(mode, color);
}

void Graphics::PopBlendMode() {
    Pop(blendModeStack_, blendMode_);
    ResetRenderCache();
}

void Graphics::PushRenderQueue(int queue) {
    PushRenderQueue();
    SetRenderQueue(queue);
}

void Graphics::PopRenderQueue() { Pop(renderQueueStack_, renderQueue_); }

void Graphics::SetMaterial(std::shared_ptr<Material> material) {
    renderForceMaterial_ = std::move(material);
    ResetRenderCache();
}

// --- Depth ---------------------------------------------------------------------------------------------

void Graphics::ApplyDepth(float depth) { GetMeshManager().SetDepth(ToInt(depthScale_ * (depthOffset_ + depth))); }

void Graphics::SetDepth(float depth) {
    ApplyDepth(depth);
    // Remembered as it was given, without offset and scale.
    setDepthValue_ = depth;
}

// Replaces the offset and starts again at depth 0, where PushDepthOffset adds to the present one:
// pushing 10 and then 5 on an offset of 0 gives 15.
void Graphics::SetDepthOffset(float offset) {
    depthOffset_ = offset;
    SetDepth(0);
}

void Graphics::PushDepthOffset(float offset) {
    PushDepthOffset();
    depthOffset_ += offset;
    // Moves the mesh manager to the new offset but leaves setDepthValue_ alone, unlike SetDepth.
    ApplyDepth(0);
}

// Restores the offset only; it takes effect with the next depth that is applied.
void Graphics::PopDepthOffset() { Pop(depthOffsetStack_, depthOffset_); }

int Graphics::GetDepthBits() const { return GetRenderImage() ? Offscreen::GetDepthBits() : DepthBits; }

// --- Culling, image clip and image expand --------------------------------------------------------------

void Graphics::SetCulling(float x, float y, float width, float height) { culling_ = Area{x, y, width, height}; }

// The new area replaces the former one and is not cut to it.
void Graphics::PushCulling(float x, float y, float width, float height) {
    PushCulling();
    SetCulling(x, y, width, height);
}

void Graphics::PopCulling() { Pop(cullingStack_, culling_); }

void Graphics::PushImageClip(float x, float y, float width, float height) {
    PushImageClip();
    SetImageClip(x, y, width, height);
}

void Graphics::PopImageClip() { Pop(imageClipStack_, imageClip_); }

std::optional<Graphics::Area> Graphics::GetImageClip() const {
    // NaN in x stands for no clip, and since NaN equals nothing, not even itself, it has to be
    // asked for with isnan.
    if (std::isnan(imageClip_.x)) return std::nullopt;
    return imageClip_;
}

void Graphics::SetImageExpand(float expand) {
    // The default is a request for the usual value, which in the editor is 0.2. PushImageExpand
    // takes its number literally, so there the default is not exchanged.
    imageExpand_ = expand == DefaultImageExpand ? PlainImageExpand() : expand;
}

void Graphics::PushImageExpand(float expand) {
    PushImageExpand();
    imageExpand_ = expand;
}

void Graphics::PopImageExpand() { Pop(imageExpandStack_, imageExpand_); }

// --- Mesh managers and the state bracket ---------------------------------------------------------------

MeshManager* Graphics::GetMeshManager(int id) const { return At(meshManList_, id).get(); }

void Graphics::SetCurrentMeshManager(int id) {
    // Tested before the cast, which would turn a negative id into a huge index.
    if (id < 0) ThrowOutOfRange(id, meshManList_.size());
    meshId_ = id;
    ResetRenderCache();
    const auto index = static_cast<std::size_t>(id);
    // Ids may be chosen in any order: going from one entry to id 3 leaves 1 and 2 empty until they
    // are chosen themselves.
    if (index >= meshManList_.size()) meshManList_.resize(index + 1);
    if (meshManList_[index]) return;
    // A new manager starts as a copy of entry 0, which must therefore exist. One that was made
    // earlier is used again with what it holds.
    meshManList_[index] = std::make_unique<MeshManager>(Deref(meshManList_[0]));
    meshManList_[index]->BeginMesh();
}

void Graphics::BeginMeshRecord() { GetMeshManager().BeginMeshRecord(); }
std::shared_ptr<MeshRecord> Graphics::EndMeshRecord() { return GetMeshManager().EndMeshRecord(); }

void Graphics::BeginState() {
    // The values go by position and the first ten have the same type, so the compiler would not
    // notice two in the wrong order. Keep them as in StackState.
    stackState_.push_back({clipStack_.size(), fontStack_.size(), renderModeStack_.size(), blendModeStack_.size(),
                           clipEnableStack_.size(), originStack_.size(), renderQueueStack_.size(),
                           imageClipStack_.size(), cullingStack_.size(), imageExpandStack_.size(), localMatrixIndex_});
}

// Undoes only pushes made since the matching BeginState: with 2 clips then and 5 now, PopClip runs
// three times. A value that was set without a push stays, and entries popped too often are not
// brought back. Brackets may be nested; without an open one nothing happens.
void Graphics::EndState() {
    if (stackState_.empty()) return;
    // A copy, because pop_back destroys the entry before the loops read it.
    const StackState state = stackState_.back();
    stackState_.pop_back();
    while (clipStack_.size() > state.clip) PopClip();
    while (fontStack_.size() > state.font) PopFont();
    while (renderModeStack_.size() > state.renderMode) PopRenderMode();
    while (localMatrixIndex_ > state.matrix) PopMatrix();
    while (blendModeStack_.size() > state.blendMode) PopBlendMode();
    while (clipEnableStack_.size() > state.clipEnable) PopClipEnable();
    while (originStack_.size() > state.origin) PopOrigin();
    while (renderQueueStack_.size() > state.renderQueue) PopRenderQueue();
    while (imageClipStack_.size() > state.imageClip) PopImageClip();
    while (cullingStack_.size() > state.culling) PopCulling();
    while (imageExpandStack_.size() > state.imageExpand) PopImageExpand();
}

}  // namespace library
