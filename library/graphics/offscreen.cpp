/*
 * Draws pictures into GPU textures, each from a static layer that is kept and a dynamic one that
 * is batched anew on each pass. RenderAll lays out the pictures of the list and then runs Pass on
 * each: Draw repaints the static layer if needed, calls the dynamic callback, merges both layers
 * by queue, and blurs the result if asked. postRenderLock_ allows one pass per layout, and Render
 * lifts it for an extra one. Callbacks may create or dispose pictures in the middle of all this,
 * so references are held and cleaning up waits for the end of the pass.
 */
#include "library/graphics/offscreen.h"

#include <algorithm>
#include <utility>

#include "engine/host.h"
#include "engine/system/main_thread.h"
#include "library/graphics/graphics.h"
#include "library/graphics/material.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/system/profiler.h"
#include "library/types/errors.h"
#include "library/types/scope_exit.h"

namespace library {

using engine::MainThread;
using engine::Matrix4;

namespace {

constexpr int32_t SMALLEST_SIDE = 32;
constexpr int32_t LARGEST_SIDE = 8192;
constexpr int32_t SAFE_SIDE = 1024;  // any GPU can do this
// Manager numbers count from 0, so this one stands for no single manager.
constexpr int32_t ALL = -1;

// Made with new and not deleted, so it can still be used while other static objects are being
// destroyed. Its references keep a picture alive until Dispose, and it is sorted by order_.
std::vector<std::shared_ptr<Offscreen>>& TheList() {
    static auto* const list = new std::vector<std::shared_ptr<Offscreen>>;
    return *list;
}

// Of the given number, or of all.
template <class Action>
void ForEachManager(const Graphics& g, int32_t id, Action action) {
    for (int32_t i = 0; i < g.GetMeshManagerCount(); ++i) {
        // A number may have no manager, so each one is tested before use.
        MeshManager* manager = g.GetMeshManager(i);
        if (manager && (id == ALL || id == i)) action(*manager);
    }
}

// One paint into a layer: its batches begin anew, or are altered, and are finished at the end.
class LayerPaint {
public:
    // An alteration skips BeginMesh, so the kept triangles and their records stay and new ones are
    // added to them. A density of 2 is passed to Scale as 200, after ResetRender, so that the
    // scale applies to what the callback draws.
    LayerPaint(Graphics& g, int32_t id, bool alter, int32_t density)
        : g_(g), id_(id), alter_(alter), before_(Graphics::GetCurrent()) {
        if (!alter) ForEachManager(g, id, [](MeshManager& manager) { manager.BeginMesh(); });
        g.ResetRender();
        if (id != ALL) g.SetCurrentMeshManager(id);
        if (density > 1) g.Scale(static_cast<float>(density * 100));
        Graphics::SetCurrent(&g);
    }
    // Runs when the callback throws as well, so the batches are finished and the former Graphics
    // is current again. The flags are cleared last, because EndAlterRender reads them to find the
    // groups it must convert.
    ~LayerPaint() {
        ForEachManager(g_, id_,
                       [this](MeshManager& manager) { alter_ ? manager.EndAlterRender() : manager.EndMesh(); });
        ForEachManager(g_, ALL, [](MeshManager& manager) { manager.ClearChange(); });
        Graphics::SetCurrent(before_);
    }
    LayerPaint(const LayerPaint&) = delete;
    LayerPaint& operator=(const LayerPaint&) = delete;

private:
    Graphics& g_;
    const int32_t id_;
    const bool alter_;
    Graphics* const before_;
};

}  // namespace

// The GPU draws into this target, and afterwards into the one before.
class Offscreen::TargetScope {
public:
    // Scopes must nest: each remembers the target before it and binds that one again at its end.
    explicit TargetScope(Offscreen& offscreen) : before_(std::exchange(current_, &offscreen)) { Bind(); }
    ~TargetScope() {
        current_ = before_;
        Bind();
    }
    TargetScope(const TargetScope&) = delete;
    TargetScope& operator=(const TargetScope&) = delete;

    static bool IsCurrent(const Offscreen* offscreen) { return current_ == offscreen; }

private:
    static void Bind() {
        engine::Gpu& gpu = *engine::GetHost().gpu;
        gpu.SetScissor(std::nullopt);
        // Also taken when the remembered picture has been cleaned up in the meantime and has no
        // image left.
        if (!current_ || !current_->image_) return gpu.SetTarget(0);  // whoever draws there sets the view
        const int32_t width = current_->GetWidth(), height = current_->GetHeight();
        gpu.SetTarget(current_->image_->GetImage()->Id());
        // One unit is one pixel of the target, and depth runs from 0 to DEPTH_MAX, the range in
        // which MeshManager places its figures.
        gpu.SetView(Matrix4::Orthographic(0, static_cast<float>(width), 0, static_cast<float>(height), 0,
                                          static_cast<float>(MeshManager::DEPTH_MAX)),
                    {0, 0, width, height});
    }

    static inline Offscreen* current_ = nullptr;
    Offscreen* const before_;
};

int32_t Offscreen::depthBits_ = 0;
float Offscreen::lowDepthScaling_ = 1;

// --- Life -------------------------------------------------------------------------------------------------

std::shared_ptr<Offscreen> Offscreen::CreateOffscreen(RenderMethod dynamicRender, RenderMethod staticRender,
                                                      GetLayoutMethod layout, int32_t order, int32_t density) {
    const std::shared_ptr<Offscreen> offscreen(new Offscreen);
    offscreen->dynamicRender_ = std::move(dynamicRender);
    offscreen->staticRender_ = std::move(staticRender);
    offscreen->getLayout_ = std::move(layout);
    offscreen->order_ = order;
    offscreen->density_ = std::max(density, 1);
    MainThread::Call([&] {
        // Must come first: through Resize it makes the image and the dynamic Graphics. Without a
        // layout callback there is no image, and Pass then does nothing.
        offscreen->LayOut();
        offscreen->graStatics_ = std::make_unique<Graphics>(*offscreen, false);
        std::vector<std::shared_ptr<Offscreen>>& list = TheList();
        // A picture goes behind those of equal order: into orders 1, 2, 2, 5 a new 2 is put before
        // the 5.
        const auto later = std::find_if(list.begin(), list.end(), [order](const auto& o) { return o->order_ > order; });
        list.insert(later, offscreen);
    });
    return offscreen;
}

Offscreen::~Offscreen() { CleanUp(); }

void Offscreen::Dispose() {
    if (isDisposed_) return;
    MainThread::Call([this] {
        // The list may hold the last reference, and erasing it would then destroy this object
        // while the method still runs.
        const std::shared_ptr<Offscreen> living = shared_from_this();
        isDisposed_ = true;
        std::erase(TheList(), living);
        if (!isInPass_) CleanUp();  // else the pass does so at its end
    });
}

// May run twice, from Dispose or Pass and again from the destructor; the second time finds nothing
// left to release. Dropping the callbacks also releases what they have captured.
void Offscreen::CleanUp() {
    if (image_) image_->Dispose();
    image_ = nullptr;
    graDynamics_ = nullptr;
    graStatics_ = nullptr;
    dynamicRender_ = staticRender_ = nullptr;
    lastRenderMaterials_.clear();
    lastTasks_.Clear();
    blurBuffers_ = {};
    isEmpty_ = true;
}

// Each Dispose takes its picture out of the list, and that is what ends the loop.
void Offscreen::DisposeAll() {
    while (!TheList().empty()) TheList().back()->Dispose();
}

std::span<const std::shared_ptr<Offscreen>> Offscreen::GetList() { return TheList(); }

// --- Size -------------------------------------------------------------------------------------------------

int32_t Offscreen::AdjustDensity(int32_t width, int32_t height, int32_t density) {
    // Lowers the density until the longer side fits. With a side of 3000, a density of 4 and a
    // limit of 8192, 12000 and 9000 are too large and 6000 fits, so the result is 2. It does not
    // go below 1, even if the side alone exceeds the limit. The products are 64 bits wide so that
    // they cannot overflow.
    const int32_t side = std::max(width, height);
    if (int64_t{side} * density <= SAFE_SIDE) return density;
    const int32_t largest = std::min(LARGEST_SIDE, engine::GetHost().gpu->MaxTextureSize());
    int32_t adjusted = density;
    while (adjusted > 1 && int64_t{side} * adjusted > largest) --adjusted;
    static bool warned = false;
    // The flag is exchanged last, so it is set just when the message is really written, once for
    // all pictures together.
    if (adjusted != density && Config::DEBUG && !std::exchange(warned, true)) {
        Log::Info("オフスクリーンの解像度が最大サイズを超えたため、density が " + std::to_string(density) + " から " +
                  std::to_string(adjusted) + " へ低下しました。");
    }
    return adjusted;
}

void Offscreen::LayOut() {
    if (isDisposed_ || !getLayout_) return;
    const Layout layout = getLayout_();
    useDensity_ = AdjustDensity(layout.width, layout.height, density_);
    Resize(useDensity_ * layout.width, useDensity_ * layout.height, Image::ToPixelFormat(layout.format),
           Image::ToTextureFilter(layout.filter));
    // Worked out from the size that Resize chose, which can differ from the one the layout asked
    // for.
    if (useDensity_ > 1) image_->SetStandardResolution(image_->width_ / useDensity_, image_->height_ / useDensity_);
    // Reached when the layout succeeded. If the callback throws, a lock from the last pass stays,
    // and RenderAll leaves the old picture as it is.
    postRenderLock_ = false;
}

void Offscreen::Resize(int32_t width, int32_t height, engine::PixelFormat format, engine::TextureFilter filter) {
    const int32_t largest = engine::GetHost().gpu->MaxTextureSize();
    const auto side = [largest](int32_t pixels) {
        // The lower limit is applied before the rounding and the GPU's limit after it, so the
        // rounding cannot exceed what the GPU takes.
        return std::min(Image::GetPowerOf2Value(std::max(pixels, SMALLEST_SIDE)), largest);
    };
    width = side(width);
    height = side(height);
    // Must be noted before the next line replaces Rgb24, or such a picture would count as
    // transparent.
    isOpaque_ = format == engine::PixelFormat::Rgb24 || format == engine::PixelFormat::Rgb565;
    if (format == engine::PixelFormat::Rgb24) format = engine::PixelFormat::Argb32;  // targets have no other

    // Compared with the adjusted size and format, so a layout that comes out the same keeps the
    // texture and what is drawn on it.
    const bool fits =
        image_ && image_->width_ == width && image_->height_ == height && image_->GetImage()->Format() == format;
    if (fits) {
        image_->GetImage()->SetFilter(filter);
    } else {
        if (image_) image_->Dispose();
        image_ = Image::Create(Texture::CreateTarget(width, height, format, filter));
        image_->SetName("Offscreen");
        // The dynamic Graphics outlives a change of size; just the texture is replaced.
        if (!graDynamics_) graDynamics_ = std::make_unique<Graphics>(*this, true);
        // A new texture has no defined content yet: clear_ makes the next Draw clear its colour
        // too.
        isEmpty_ = clear_ = true;
    }
    image_->SetAlphaType(isOpaque_ ? Image::ALPHATYPE_OPAQUE : Image::ALPHATYPE_TRANSPARENT);
}

// --- Where the layers go ----------------------------------------------------------------------------------

Matrix4 Offscreen::MakeTransform(float x, float y, float depth, float scaleX, float scaleY) const {
    // The position is given in units of the layout, so it grows with the density, while the depth
    // does not: at density 2, x 10, y 5 and depth 3 give a move by 20, -10, -3. y changes its sign
    // because the target counts it upwards.
    const auto density = static_cast<float>(useDensity_);
    return Matrix4::Translation(density * x, -(density * y), -depth) * Matrix4::Scaling(scaleX, scaleY, 1);
}

void Offscreen::SetStaticsTransform(float x, float y, float depth, float scaleX, float scaleY) {
    SetStaticsTransform(MakeTransform(x, y, depth, scaleX, scaleY));
}

// Replaces the transforms of single managers too, and serves as the default for those that have
// none yet.
void Offscreen::SetStaticsTransform(const Matrix4& transform) {
    staticTransformGen_ = transform;
    std::fill(staticTransform_.begin(), staticTransform_.end(), transform);
}

void Offscreen::SetMultiStaticsTransform(int32_t id, int32_t x, int32_t y, int32_t depth, float scaleX, float scaleY) {
    SetMultiStaticsTransform(
        id, MakeTransform(static_cast<float>(x), static_cast<float>(y), static_cast<float>(depth), scaleX, scaleY));
}

void Offscreen::SetMultiStaticsTransform(int32_t id, const Matrix4& transform) {
    const auto index = static_cast<std::size_t>(std::max(id, 0));
    // Gaps are filled with the general transform: with one entry and id 3, entries 1 and 2 get the
    // general one and entry 3 the new one. A negative id counts as 0.
    if (index >= staticTransform_.size()) staticTransform_.resize(index + 1, staticTransformGen_);
    staticTransform_[index] = transform;
}

void Offscreen::SetDynamicsTransform(float x, float y, float depth, float scaleX, float scaleY) {
    dynamicTransform_ = MakeTransform(x, y, depth, scaleX, scaleY);
}

// --- Static layer -----------------------------------------------------------------------------------------

template <class Method>
void Offscreen::PaintStatics(int32_t id, bool alter, Method method) {
    if (isDisposed_ || !graStatics_) return;
    // Declared before the paint, so it runs after the batches are finished, and also when the
    // method throws.
    const ScopeExit drawn([this] { isEmpty_ = false; });
    const LayerPaint paint(*graStatics_, id, alter, useDensity_);
    method(*graStatics_);
}

void Offscreen::RenderStatics() {
    if (isDisposed_ || !graStatics_) return;
    if (staticRender_) PaintStatics(ALL, false, [this](Graphics& g) { staticRender_(g, *this); });
    // Set without a callback as well, so that CheckStatics does not ask again each time. If the
    // callback throws, this line is not reached and the next pass tries once more. isEmpty_ is
    // true again until the dynamic layer has been painted.
    staticRendered_ = isEmpty_ = true;
}

void Offscreen::RenderAlterStatics(const RenderMethod& method) {
    PaintStatics(ALL, true, [&](Graphics& g) {
        if (method) method(g, *this);
    });
}

void Offscreen::RenderMultiStatics(int32_t id, const MultiRenderMethod& method) {
    if (isDisposed_ || !graStatics_) return;
    PaintStatics(id, false, [&](Graphics& g) { method(g, *this, id); });
    isEmpty_ = true;
}

void Offscreen::CheckStatics() {
    bool is_broken = false, is_altered = false;
    // Needs graStatics_, which Draw has tested. A broken batch counts for more than a removal, as
    // the whole layer is then painted anew.
    ForEachManager(*graStatics_, ALL, [&](const MeshManager& manager) {
        is_broken = is_broken || manager.CheckBrokenMesh();
        is_altered = is_altered || manager.IsAlterStaticMesh();
    });
    if (is_broken) isEmpty_ = true;
    if (is_broken || !staticRendered_) {
        RenderStatics();
    } else if (is_altered) {
        // There is nothing to add, but the end of the paint takes out the marked indices and
        // converts the changed groups.
        RenderAlterStatics(nullptr);
    }
}

// --- A pass -----------------------------------------------------------------------------------------------

void Offscreen::RenderAll() {
    // Passes run over a copy, as the list may change under them. The copy also keeps a disposed
    // picture alive until the loop is over, and so it must be emptied afterwards.
    static std::vector<std::shared_ptr<Offscreen>> targets;  // a callback may make and end some
    targets = TheList();
    for (const auto& target : targets) {
        try {
            target->LayOut();
        } catch (const std::exception& error) { Log::Swallowed("Preparing an off-screen picture", error); }
    }
    for (const auto& target : targets) target->Pass();
    targets.clear();
}

bool Offscreen::IsRendering() { return !TargetScope::IsCurrent(nullptr); }

void Offscreen::Render() {
    MainThread::Call([this] {
        // Permits a pass besides the one that RenderAll makes for each layout.
        postRenderLock_ = false;
        Pass();
    });
}

void Offscreen::Pass() {
    // isInPass_ stops a callback that asks for its own picture to be rendered. A snapshot is drawn
    // even while the form is changing.
    if (isDisposed_ || !image_ || (IsFormChanging && !isSnapshot_) || postRenderLock_ || isInPass_) return;
    // Should the callback dispose this picture, the list lets go of it, and this reference keeps
    // it until the pass has ended.
    const std::shared_ptr<Offscreen> living = weak_from_this().lock();
    postRenderLock_ = isInPass_ = true;
    {
        const SampleScope sample("Offscreen");
        const TargetScope target(*this);
        try {
            Draw();
        } catch (const std::exception& error) { Log::Swallowed("Drawing off screen", error); }
    }
    isInPass_ = false;
    // Makes up for a Dispose during the pass. By now the former target is bound again, so the
    // image is no longer being drawn to.
    if (isDisposed_) CleanUp();
}

void Offscreen::Draw() {
    // Colour is left alone, since the old picture must remain if the callback draws nothing new.
    ClearTarget({.colour = std::nullopt, .depth = true, .stencil = true});
    if (std::exchange(clear_, false)) Clear(0);
    // Asked before RenderDynamics, whose BeginMesh removes the broken batches and with them the
    // sign that something was lost.
    if (graDynamics_->GetMeshManager().CheckBrokenMesh()) isEmpty_ = true;
    if (graStatics_) CheckStatics();

    const bool drawn = RenderDynamics();
    if (isDisposed_) return;
    if (drawn) {
        // The count starts anew when blurring had come to rest; while it is still going on, a new
        // drawing leaves the count as it is.
        if (blur_ && !std::exchange(isBlurring_, true)) blurFrame_ = 0;
        if (!blur_) guiSkip_ = false;
        RenderLayers();
        if (!guiSkip_) MoveTasks();
    } else if (isBlurring_ && ++blurFrame_ >= 3) {
        // blurFrame_ counts passes without a new drawing. The first two blur the already blurred
        // picture further, the third ends it, and from then on the picture stays as it is.
        isBlurring_ = false;
    }
    MarkUsed();
    if (isBlurring_) Blur();
}

void Offscreen::Tasks::Swap(Image& image) {
    texts.swap(image.textRenderTasks_);
    balloons.swap(image.balloonRenderTasks_);
    touches.swap(image.touchTasks_);
}

void Offscreen::Tasks::Clear() {
    texts.clear();
    balloons.clear();
    touches.clear();
}

// The callback gives the texts, balloons and touches of the new picture; without one the old stay.
bool Offscreen::RenderDynamics() {
    // The old tasks are set aside and the callback fills empty lists. If it reports nothing drawn,
    // a second swap brings the old ones back, and the last Clear drops whichever set was not kept.
    lastTasks_.Clear();
    lastTasks_.Swap(*image_);
    bool drawn = true;
    {
        // Stands before the paint, so isEmpty_ keeps its value for the callback and turns false
        // once the batches are finished.
        const ScopeExit ended([this] { isEmpty_ = false; });
        const LayerPaint paint(*graDynamics_, ALL, false, useDensity_);
        // Without a callback the pass counts as drawn, so the static layer still reaches the
        // picture.
        if (dynamicRender_) drawn = dynamicRender_(*graDynamics_, *this);
    }
    if (!drawn) lastTasks_.Swap(*image_);
    lastTasks_.Clear();
    return drawn;
}

// The layers are merged by their place in the order of drawing. Of equal ones the dynamic one comes first.
void Offscreen::RenderLayers() {
    int32_t depth = graDynamics_->GetCameraDepth();
    // The same bound as in MeshManager, so the camera's depth is scaled just like the depth of the
    // figures.
    if (depthBits_ <= 16 && useLowDepthScaling_) {
        depth = static_cast<int32_t>(lowDepthScaling_ * static_cast<float>(depth));
    }
    const Matrix4 nearer = Matrix4::Translation(0, 0, static_cast<float>(depth));
    const Matrix4 upwards = Matrix4::Translation(0, static_cast<float>(GetHeight()), 0);
    sources_.clear();
    // The dynamic layer is put in first and the static managers follow by number; the strict
    // comparison below lets the earlier source win a tie.
    sources_.push_back({graDynamics_->GetMeshManager().GetLayerMeshes(), dynamicTransform_ * nearer});
    for (int32_t i = 0; graStatics_ && i < graStatics_->GetMeshManagerCount(); ++i) {
        const MeshManager* manager = graStatics_->GetMeshManager(i);
        const auto index = static_cast<std::size_t>(i);
        const Matrix4& transform = index < staticTransform_.size() ? staticTransform_[index] : staticTransformGen_;
        if (manager) sources_.push_back({manager->GetLayerMeshes(), transform * upwards * nearer});
    }

    // Emptied just when the layers are drawn anew. After a pass that draws nothing it still names
    // what the picture shows, which MarkUsed relies on.
    lastRenderMaterials_.clear();
    const MeshBuilder::Layer* last = nullptr;
    while (true) {
        Source* next = nullptr;
        // A merge of lists that are each sorted by queue: with 2000, 3000 in the dynamic layer and
        // 2000, 2500 in a static one, the order is dynamic 2000, static 2000, static 2500, dynamic
        // 3000. Moving a source on shortens its view and leaves the manager's list untouched.
        for (Source& source : sources_) {
            if (source.meshes.empty()) continue;
            if (!next || source.meshes.front().Queue < next->meshes.front().Queue) next = &source;
        }
        if (!next) return;
        const SampleScope sample("DrawMesh");
        for (const int32_t queue = next->meshes.front().Queue;
             !next->meshes.empty() && next->meshes.front().Queue == queue; next->meshes = next->meshes.subspan(1)) {
            const MeshManager::LayerMesh& mesh = next->meshes.front();
            // The layer number is part of the queue, so layers follow one another across all
            // sources and one clear between them is enough.
            if (last && last->layer != mesh.Layer->layer) ClearTarget({.depth = true});
            last = mesh.Layer;
            DrawLayerMesh(mesh, next->transform);
        }
    }
}

void Offscreen::DrawLayerMesh(const MeshManager::LayerMesh& mesh, const Matrix4& transform) {
    const engine::PassState state = mesh.Material->GetPassState();
    for (const auto& group : mesh.Layer->groups) {
        if (group->indices.empty()) continue;
        group->Draw(state, transform);
        if (Log::IsLoggingDrawCall) Log::AddLogDrawCall(mesh.Material, 1);
        if (!Log::IsLoggingMesh) continue;
        const std::shared_ptr<Image> image = mesh.Material->GetImage();
        for (const engine::Vertex& vertex : group->vertices) Log::AddLogMesh(image.get(), vertex.x, vertex.y, vertex.z);
    }
    // A full reference, as the material must outlast its batch for as long as the picture shows
    // it.
    lastRenderMaterials_.push_back(mesh.Material->shared_from_this());
}

// What the picture shows is in use, whether it was drawn just now or not.
void Offscreen::MarkUsed() const {
    for (const std::shared_ptr<Material>& material : lastRenderMaterials_) {
        material->NotAccessFrame = 0;
        if (const std::shared_ptr<Image> image = material->GetImage()) image->checkCount_ = Config::checkCount_;
    }
}

// Texts and balloons follow the dynamic layer.
void Offscreen::MoveTasks() {
    const auto move = [this](auto& task) {
        // y is turned for the transform and back again: with a move by x 10, y 5 at density 1, a
        // task at 3, 4 goes in as 3, -4, comes out as 13, -9 and ends at 13, 9. Touches are not
        // moved.
        const engine::Vector3 place = dynamicTransform_.Apply({task.X, -task.Y, 0});
        task.X = place.x;
        task.Y = -place.y;
    };
    for (TextRenderTask& task : image_->textRenderTasks_) move(task);
    for (BalloonRenderTask& task : image_->balloonRenderTasks_) move(task);
}

void Offscreen::Flush() {
    if (isDisposed_ || !image_) return;
    const SampleScope sample("Offscreen.Flush");
    MeshManager& manager = graDynamics_->GetMeshManager();
    // EndMesh makes the list that RenderMesh draws. BeginMesh then empties the batches, or the end
    // of the paint would draw the same figures a second time.
    manager.EndMesh();
    manager.RenderMesh(dynamicTransform_);
    manager.BeginMesh();
}

void Offscreen::Clear(uint32_t argb) {
    if (isDisposed_ || !image_) return;
    isEmpty_ = true;
    MainThread::Call(
        [&] { ClearTarget({.colour = isOpaque_ ? Graphics::RgbToColor(argb) : Graphics::ArgbToColor(argb)}); });
}

void Offscreen::Clear(int32_t r, int32_t g, int32_t b, int32_t a) { Clear(Graphics::GetColorOfRGB(r, g, b, a)); }

void Offscreen::ClearTarget(const engine::ClearValues& values) {
    // During a pass the target is already bound, and binding it again would needlessly reset
    // scissor and view. Outside of one it is bound just for this clear.
    if (TargetScope::IsCurrent(this)) return engine::GetHost().gpu->Clear(values);
    const TargetScope target(*this);
    engine::GetHost().gpu->Clear(values);
}

// --- A picture drawn once ---------------------------------------------------------------------------------

void Offscreen::Render(Image& image, RenderMethod render) {
    MainThread::Call([&] {
        if (IsRendering()) {
            Log::Info("Offscreen#Render:アプリケーションがレンダリング中の為、この関数は実行出来ません。");
        }
        Texture& texture = Deref(image.GetImage());
        // This picture does not enter the list and has no static layer; it is cleaned up when the
        // last reference goes at the end of this call.
        const std::shared_ptr<Offscreen> offscreen(new Offscreen);
        offscreen->isSnapshot_ = true;
        offscreen->dynamicRender_ = std::move(render);
        offscreen->Resize(texture.Width(), texture.Height(), texture.Format(), texture.Filter());
        offscreen->Pass();
        // The target can be larger than the texture, as Resize raises sides below 32, so just the
        // texture's own size is read back.
        const TextureArea area{0, 0, texture.Width(), texture.Height()};
        const std::vector<uint32_t> pixels = offscreen->image_->GetImage()->GetPixels(area);
        texture.SetPixels(area, pixels);
        texture.Apply();
        image.NoteAlpha(area, pixels);
    });
}

// --- Blur -------------------------------------------------------------------------------------------------

void Offscreen::SetBlur(bool blur) {
    if (blur == blur_ || !image_) return;
    // Switching off ends the blurring at once, but the picture stays blurred until it is drawn
    // anew.
    blur_ = isBlurring_ = blur;
    blurFrame_ = 0;
    blurBuffers_ = {};
    if (!blur) return;
    // Texts, balloons and touches are dropped with the start of the blur. The flag stays after
    // switching off, until Draw has a new drawing without blur.
    guiSkip_ = true;
    image_->textRenderTasks_.clear();
    image_->balloonRenderTasks_.clear();
    image_->touchTasks_.clear();
}

namespace {

// Covers a picture with one that is moved by a part of its size.
void CoverWith(Texture& target, const engine::PassState& look, float dx, float dy, const engine::Colour& colour) {
    constexpr std::array<uint32_t, 6> INDICES = {0, 1, 2, 0, 2, 3};
    engine::Gpu& gpu = *engine::GetHost().gpu;
    const auto width = static_cast<float>(target.Width()), height = static_cast<float>(target.Height());
    const uint32_t rgba = engine::PackRgba(colour);
    // The corners of the target stay in place and the texture coordinates move: a dx of 0.25 reads
    // from 0.25 to 1.25 across the width.
    const std::array<engine::Vertex, 4> quad = {{{0, 0, 0, dx, dy, rgba},
                                                 {width, 0, 0, 1 + dx, dy, rgba},
                                                 {width, height, 0, 1 + dx, 1 + dy, rgba},
                                                 {0, height, 0, dx, 1 + dy, rgba}}};
    // Target and view are not put back. That is why Blur comes last in Draw, where the end of the
    // TargetScope binds the former target.
    gpu.SetTarget(target.Id());
    gpu.SetView(Matrix4::Orthographic(0, width, 0, height, -1, 1), {0, 0, target.Width(), target.Height()});
    gpu.Draw(look, quad, INDICES, Matrix4::Identity());
}

// The mean of four places of a picture, each `offset` of its pixels away from the middle.
void DrawMean(Texture& from, Texture& to, float offset) {
    const float dx = offset / static_cast<float>(from.Width()), dy = offset / static_cast<float>(from.Height());
    constexpr std::array<std::array<float, 2>, 4> CORNERS = {{{-1, -1}, {-1, 1}, {1, 1}, {1, -1}}};
    engine::PassState look{.texture = from.Id(), .blend = engine::Blend::Off, .depth_test = engine::DepthTest::Always};
    for (const auto& [right, up] : CORNERS) {
        CoverWith(to, look, right * dx, up * dy, {0.25F, 0.25F, 0.25F, 0.25F});
        // The first copy replaces what was there and the other three are added. Each has a weight
        // of a quarter: samples of 200, 100, 100 and 0 give 50 + 25 + 25 + 0 = 100.
        look.blend = engine::Blend::Sum;
    }
}

}  // namespace

// Through a picture of a quarter of the size, and back. On the way colours are multiplied by their opacity: else what is
// clear would darken the edges of what is not.
void Offscreen::Blur() {
    using engine::Blend, engine::DepthTest;
    Texture& picture = *image_->GetImage();
    const int32_t width = std::max(picture.Width() / 4, 1), height = std::max(picture.Height() / 4, 1);
    for (std::shared_ptr<Texture>& buffer : blurBuffers_) {
        // The buffers are kept from pass to pass and made anew when the size of the picture no
        // longer matches.
        if (buffer && buffer->Width() == width && buffer->Height() == height) continue;
        buffer = Texture::CreateTarget(width, height, engine::PixelFormat::Argb32, engine::TextureFilter::Bilinear);
    }
    const engine::TextureFilter filter = picture.Filter();
    // Smooth reading is needed while the picture is shrunk; its own filter is put back at the end,
    // since the image is shown with it.
    picture.SetFilter(engine::TextureFilter::Bilinear);
    CoverWith(picture, {.blend = Blend::MultiplyByAlpha, .depth_test = DepthTest::Always}, 0, 0, {});
    DrawMean(picture, *blurBuffers_[0], 1);
    // The offset counts pixels of the source: 1 is a whole pixel of the picture, while 0.1 of a
    // buffer pixel is about 0.4 of a picture pixel.
    DrawMean(*blurBuffers_[0], *blurBuffers_[1], 0.1f);
    // Replaces the picture by the enlarged buffer and takes the multiplication by opacity back, so
    // the next pass finds ordinary colours.
    CoverWith(
        picture,
        {.texture = blurBuffers_[1]->Id(), .blend = Blend::Off, .depth_test = DepthTest::Always, .undo_multiply = true},
        0, 0, {1, 1, 1, 1});
    picture.SetFilter(filter);
}

}  // namespace library
