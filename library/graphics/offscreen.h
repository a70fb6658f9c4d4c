// A part of the screen that is drawn into a picture of its own. It has a static layer, batched once and
// then only moved, and a dynamic one, batched anew whenever it is drawn.
//
// Main thread, except where a worker may wait for it: CreateOffscreen, Render and Dispose.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <vector>

#include "engine/gpu/matrix4.h"
#include "library/graphics/image.h"
#include "library/graphics/mesh_manager.h"

namespace library {

class Graphics;
class Material;

class Offscreen : public std::enable_shared_from_this<Offscreen> {
public:
    struct Layout {
        int32_t width = 0, height = 0;  // before the density
        Image::Format format = Image::Format::ARGB32;
        Image::Filter filter = Image::Filter::Point;
    };
    // True when it drew; false when the last picture stays.
    using RenderMethod = std::function<bool(Graphics& g, Offscreen& offscreen)>;
    using MultiRenderMethod = std::function<bool(Graphics& g, Offscreen& offscreen, int32_t id)>;
    using GetLayoutMethod = std::function<Layout()>;

    // Targets with a smaller `order` are drawn earlier in a frame. With a density of 2 the picture has twice
    // the pixels each way. The program holds the target until Dispose.
    static std::shared_ptr<Offscreen> CreateOffscreen(RenderMethod dynamicRender, RenderMethod staticRender,
                                                      GetLayoutMethod layout, int32_t order, int32_t density);
    ~Offscreen();
    Offscreen(const Offscreen&) = delete;
    Offscreen& operator=(const Offscreen&) = delete;
    void Dispose();
    static void DisposeAll();

    // Once a frame, after the update and before the screen is drawn.
    static void RenderAll();
    static inline bool IsFormChanging = false;  // meanwhile only single pictures are drawn

    // Draws `render` into an existing picture once.
    static void Render(Image& image, RenderMethod render);
    void Render();  // now, whatever the frame did

    static bool IsRendering();
    static int32_t GetDepthBits() { return depthBits_; }
    static void SetDepthBits(int32_t bits) { depthBits_ = bits; }  // below 17: few steps between figures
    static void SetLowDepthScaling(float scale) { lowDepthScaling_ = scale; }
    static float GetLowDepthScaling() { return lowDepthScaling_; }
    static std::span<const std::shared_ptr<Offscreen>> GetList();  // in the order in which they are drawn

    const std::shared_ptr<Image>& GetImage() const { return image_; }  // another one after a change of size
    bool IsEmpty() const { return isEmpty_; }                          // the picture must be drawn again
    int32_t GetDensity() const { return density_; }
    int32_t GetWidth() const { return image_ ? image_->width_ : 0; }
    int32_t GetHeight() const { return image_ ? image_->height_ : 0; }
    // The largest density up to the given one whose picture the GPU can hold.
    static int32_t AdjustDensity(int32_t width, int32_t height, int32_t density);
    void SetBlur(bool blur);
    bool IsBlur() const { return blur_; }

    // How the layers are placed when they are drawn. Static ones are numbered; the general form sets all.
    void SetStaticsTransform(float x, float y, float depth, float scaleX, float scaleY);
    void SetStaticsTransform(const engine::Matrix4& transform);
    void SetMultiStaticsTransform(int32_t id, int32_t x, int32_t y, int32_t depth, float scaleX, float scaleY);
    void SetMultiStaticsTransform(int32_t id, const engine::Matrix4& transform);
    void SetDynamicsTransform(float x, float y, float depth, float scaleX, float scaleY);
    void SetDynamicsTransform(const engine::Matrix4& transform) { dynamicTransform_ = transform; }

    void RenderStatics();                                 // builds the static layer anew
    void RenderAlterStatics(const RenderMethod& method);  // changes it
    void RenderMultiStatics(int32_t id, const MultiRenderMethod& method);

    void ClearTarget(const engine::ClearValues& values);
    void Flush();  // draws what the dynamic layer has so far
    void Clear(uint32_t argb);
    void Clear(int32_t r, int32_t g, int32_t b, int32_t a);

    engine::Matrix4 dynamicTransform_ = engine::Matrix4::Identity();
    bool useLowDepthScaling_ = true;
    std::weak_ptr<void> Owner;  // who lays it out

private:
    class TargetScope;

    // Meshes of one layer, on their way into the picture.
    struct Source {
        std::span<const MeshManager::LayerMesh> meshes;  // the rest, by ascending queue
        engine::Matrix4 transform;
    };

    // What was drawn into the picture and belongs to the screen.
    struct Tasks {
        std::vector<TextRenderTask> texts;
        std::vector<BalloonRenderTask> balloons;
        std::vector<TouchTask> touches;
        void Swap(Image& image);
        void Clear();
    };

    Offscreen() = default;
    void LayOut();
    void Resize(int32_t width, int32_t height, engine::PixelFormat format, engine::TextureFilter filter);
    void Pass();
    void Draw();
    bool RenderDynamics();
    void CheckStatics();
    void RenderLayers();
    void DrawLayerMesh(const MeshManager::LayerMesh& mesh, const engine::Matrix4& transform);
    void MarkUsed() const;
    void MoveTasks();
    void Blur();
    void CleanUp();
    engine::Matrix4 MakeTransform(float x, float y, float depth, float scaleX, float scaleY) const;
    template <class Method>
    void PaintStatics(int32_t id, bool alter, Method method);

    static int32_t depthBits_;
    static float lowDepthScaling_;

    RenderMethod dynamicRender_, staticRender_;
    GetLayoutMethod getLayout_;
    int32_t order_ = 0;
    int32_t density_ = 1, useDensity_ = 1;

    std::shared_ptr<Image> image_;
    bool isOpaque_ = false;  // its format has no alpha
    std::unique_ptr<Graphics> graDynamics_, graStatics_;
    std::vector<engine::Matrix4> staticTransform_{engine::Matrix4::Identity()};
    engine::Matrix4 staticTransformGen_ = engine::Matrix4::Identity();  // of those beyond the list

    bool isEmpty_ = true;
    bool clear_ = true;            // before the next pass
    bool staticRendered_ = false;  // the static layer stands
    bool postRenderLock_ = false;  // one pass a frame
    bool isInPass_ = false;
    bool isDisposed_ = false;
    bool isSnapshot_ = false;  // drawn once for whoever waits for it, whatever the forms do

    std::vector<Source> sources_;                                 // of the present pass
    std::vector<std::shared_ptr<Material>> lastRenderMaterials_;  // of the picture that is shown
    Tasks lastTasks_;

    bool blur_ = false, isBlurring_ = false;
    int32_t blurFrame_ = 0;  // passes without a change while it blurs
    bool guiSkip_ = false;   // texts and balloons stay where they are
    std::array<std::shared_ptr<Texture>, 2> blurBuffers_;
};

}  // namespace library
