// A part of the screen that is drawn into a picture of its own. It has a static layer, batched once and
// then only moved, and a dynamic one, batched anew whenever it is drawn.
//
// Main thread, except where a worker may wait for it: CreateOffscreen, Render and Dispose.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <vector>

#include "engine/matrix4.h"
#include "library/graphics/image.h"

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

    // Targets with a smaller `order` are drawn earlier in a frame.
    static std::shared_ptr<Offscreen> CreateOffscreen(RenderMethod dynamicRender, RenderMethod staticRender,
                                                      GetLayoutMethod layout, int32_t order, int32_t density);
    ~Offscreen();
    void Dispose();
    static void DisposeAll();

    // The frame loop calls these two, after the update and before the screen is drawn.
    static void LayoutAll();
    static void RenderAll();

    // Draws `render` into an existing picture once.
    static void Render(Image& image, RenderMethod render);
    void Render();  // now, whatever the frame loop does

    static bool IsRendering();
    static int32_t GetDepthBits();
    static void SetLowDepthScaling(float scale);
    static float GetLowDepthScaling();
    static std::span<const std::shared_ptr<Offscreen>> GetList();  // oldest first

    const std::shared_ptr<Image>& GetImage() const { return image_; }  // another one after a change of size
    bool IsEmpty() const { return isEmpty_; }                          // the picture must be drawn again
    int32_t GetDensity() const { return density_; }
    int32_t GetUseDensity() const { return useDensity_; }  // lowered when the device cannot hold the picture
    int32_t GetWidth() const;
    int32_t GetHeight() const;
    void SetBlur(bool blur);
    bool IsBlur() const { return blur_; }

    // How the layers are placed when they are drawn. Static ones are numbered; the general form sets all.
    void SetStaticsTransform(float x, float y, float depth, float scaleX, float scaleY);
    void SetStaticsTransform(const engine::Matrix4& transform);
    void SetMultiStaticsTransform(int32_t id, int32_t x, int32_t y, int32_t depth, float scaleX, float scaleY);
    void SetMultiStaticsTransform(int32_t id, const engine::Matrix4& transform);
    void SetDynamicsTransform(float x, float y, float depth, float scaleX, float scaleY);
    void SetDynamicsTransform(const engine::Matrix4& transform);

    void RenderStatics();                                 // builds the static layer anew
    void RenderAlterStatics(const RenderMethod& method);  // changes it
    void RenderMultiStatics(int32_t id, const MultiRenderMethod& method);

    void Flush();  // draws what the dynamic layer has so far
    void Clear(uint32_t argb);
    void Clear(int32_t r, int32_t g, int32_t b, int32_t a);

    engine::Matrix4 dynamicTransform_ = engine::Matrix4::Identity();
    bool useLowDepthScaling_ = true;
    std::weak_ptr<void> Owner;  // who lays it out

private:
    Offscreen() = default;

    std::shared_ptr<Image> image_;
    bool isEmpty_ = true;
    int32_t density_ = 1, useDensity_ = 1;
    bool blur_ = false;
};

}  // namespace library
