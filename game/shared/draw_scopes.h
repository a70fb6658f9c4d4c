// A state of the drawing context until the end of the scope, also when an error passes through:
//
//     const ScaleScope half(g, 0.5f);
//     R::Com::Money().Draw(g, x, y);
#pragma once

#include <cstdint>

#include "library/graphics/graphics.h"

namespace game {

constexpr uint32_t Rgb(uint32_t r, uint32_t g, uint32_t b, uint32_t a = 255) { return a << 24 | r << 16 | g << 8 | b; }

// The colours of texts in windows.
struct Ink {
    static constexpr uint32_t HEADING = Rgb(60, 100, 200);  // also labels and hints
    static constexpr uint32_t BODY = Rgb(30, 30, 30);
    static constexpr uint32_t GREYED = Rgb(128, 128, 128);
    static constexpr uint32_t LACKING = Rgb(255, 0, 0);  // a price that the player cannot pay
};

template <void (library::Graphics::*Pop)()>
class [[nodiscard]] PopScope {
public:
    ~PopScope() { (g_.*Pop)(); }
    PopScope(const PopScope&) = delete;
    PopScope& operator=(const PopScope&) = delete;

protected:
    explicit PopScope(library::Graphics& g) : g_(g) {}

private:
    library::Graphics& g_;
};

struct MatrixScope : PopScope<&library::Graphics::PopMatrix> {
    MatrixScope(library::Graphics& g, const library::Matrix& matrix) : PopScope(g) { g.PushMatrix(matrix); }
};

// Each figure is scaled about the point at which it is drawn.
struct ScaleScope : MatrixScope {
    ScaleScope(library::Graphics& g, float scale) : ScaleScope(g, scale, scale) {}
    ScaleScope(library::Graphics& g, float x, float y) : MatrixScope(g, library::Matrix::Scale(x, y)) {}
};

// The matrices in force act about (x, y) for a whole group of figures. It may change x and y: draw from them.
struct LocalScope : PopScope<&library::Graphics::EndLocalCoordination> {
    template <class Number>
    LocalScope(library::Graphics& g, Number& x, Number& y) : PopScope(g) {
        g.BeginLocalCoordination(x, y);
    }
};

struct ClipScope : PopScope<&library::Graphics::PopClip> {  // narrows it
    ClipScope(library::Graphics& g, float x, float y, float width, float height) : PopScope(g) {
        g.ClipRect(x, y, width, height, true);
    }
};

struct DepthOffsetScope : PopScope<&library::Graphics::PopDepthOffset> {
    DepthOffsetScope(library::Graphics& g, float offset) : PopScope(g) { g.PushDepthOffset(offset); }
};

struct FontScope : PopScope<&library::Graphics::PopFont> {
    FontScope(library::Graphics& g, int32_t size) : PopScope(g) { g.PushFont(size); }
};

struct RenderModeScope : PopScope<&library::Graphics::PopRenderMode> {
    RenderModeScope(library::Graphics& g, int32_t op, int32_t srcRatio, int32_t dstRatio) : PopScope(g) {
        g.PushRenderMode(op, srcRatio, dstRatio);
    }
};

struct OpacityScope : RenderModeScope {  // 0 to 255
    OpacityScope(library::Graphics& g, int32_t opacity)
        : RenderModeScope(g, library::Graphics::OP_ADD, opacity, 255 - opacity) {}
};

struct BlendScope : PopScope<&library::Graphics::PopBlendMode> {
    BlendScope(library::Graphics& g, int32_t mode, uint32_t color) : PopScope(g) { g.PushBlendMode(mode, color); }
};

// Whatever is drawn once more in it lights up, as a button does under a finger.
class [[nodiscard]] PressedScope {
public:
    explicit PressedScope(library::Graphics& g)
        : white_(g, library::Graphics::BLEND_COLOR, library::Graphics::WHITE),
          half_(g, library::Graphics::OP_ADD, 128, 128) {}

private:
    BlendScope white_;
    RenderModeScope half_;
};

}  // namespace game
