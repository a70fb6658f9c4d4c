// Everything that is drawn goes through here: textures, render targets and triangles with their pass
// state. The real back end is OpenGL ES 3, the recording one keeps the calls for tests.
//
// Main thread only. Positions are in whatever units the view maps; texture coordinates run from 0 to 1
// with (0, 0) at the lower left, since rows are stored from the bottom up.
#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/gpu/matrix4.h"

namespace engine {

// From 0xAARRGGBB to the order of a vertex's colour.
constexpr uint32_t RgbaFromArgb(uint32_t argb) {
    return (argb & 0xFF00FF00) | (argb & 0xFF) << 16 | (argb >> 16 & 0xFF);
}

// 32 bits a pixel in memory, bytes red, green, blue, alpha. The smaller formats only say how a texture
// lies on the GPU.
enum class PixelFormat : uint8_t { Argb32, Rgb24, Rgb565, Argb4444 };

enum class TextureFilter : uint8_t { Point, Bilinear, Trilinear };
enum class TextureWrap : uint8_t { Clamp, Repeat };

using TextureId = uint32_t;  // a texture or a render target; 0 is none (for a target: the screen)
using MeshId = uint32_t;     // 0 is none

struct Vertex {
    float x = 0, y = 0, z = 0;
    float u = 0, v = 0;
    uint32_t rgba = 0xFFFFFFFF;  // red in the lowest byte, so that the bytes in memory read r, g, b, a
};

struct Colour {
    float r = 0, g = 0, b = 0, a = 0;
    constexpr bool operator==(const Colour&) const = default;
};

constexpr uint32_t PackRgba(Colour c) {
    const auto channel = [](float value) {
        const float scaled = value * 255.0f + 0.5f;
        return scaled > 0 ? (scaled < 255 ? static_cast<uint32_t>(scaled) : 255u) : 0u;
    };
    return channel(c.r) | channel(c.g) << 8 | channel(c.b) << 16 | channel(c.a) << 24;
}

// How a figure meets the picture below it. s: its own colour, d: what is there.
enum class Blend : uint8_t {
    Off,              // s
    Over,             // s·a + d·(1 − a), alpha s + d·(1 − a)
    Add,              // s·a + d
    Subtract,         // d − s·a, the picture's own alpha stays
    FadeDestination,  // d·(1 − a), alpha s + d·(1 − a)
    KeepDestination,  // d
    Sum,              // s + d
    MultiplyByAlpha,  // d·(its own alpha), which stays
};
enum class AlphaTest : uint8_t { None, Visible, Opaque, Translucent };  // −, a >= 0.01, a > 0.99, a <= 0.99
enum class DepthTest : uint8_t { NotFarther, Always };
enum class StencilUse : uint8_t { Off, InsideOnly, WriteOne, WriteZero };  // inside: where it is not 0

struct PassState {
    TextureId texture = 0;  // 0 draws the plain vertex colour
    Blend blend = Blend::Over;
    AlphaTest alpha_test = AlphaTest::None;
    DepthTest depth_test = DepthTest::NotFarther;
    StencilUse stencil = StencilUse::Off;
    bool depth_write = false;
    bool colour_write = true;
    bool vertex_colour = true;  // multiply by it
    // The texture's colour moves towards `tint` by its alpha; the texture's own alpha stays.
    std::optional<Colour> tint{};
    bool undo_multiply = false;  // the texture's colours have been multiplied by its alpha
    bool operator==(const PassState&) const = default;
};

struct ClearValues {
    std::optional<Colour> colour{};
    bool depth = false;
    bool stencil = false;
};

struct PixelArea {
    int x = 0, y = 0, width = 0, height = 0;  // y from the bottom
    constexpr bool operator==(const PixelArea&) const = default;
};

class Gpu {
public:
    virtual ~Gpu() = default;

    // Pixels are rows of r, g, b, a from the bottom up; an empty span leaves the content open.
    virtual TextureId CreateTexture(int width, int height, PixelFormat format, std::span<const uint8_t> rgba) = 0;
    virtual void UpdateTexture(TextureId texture, PixelArea area, std::span<const uint8_t> rgba) = 0;
    virtual void SetSampling(TextureId texture, TextureFilter filter, TextureWrap wrap) = 0;
    virtual void DeleteTexture(TextureId texture) = 0;  // also deletes targets
    virtual int MaxTextureSize() const = 0;

    // A texture that can be drawn into, with 24 bits of depth and 8 of stencil.
    virtual TextureId CreateTarget(int width, int height, PixelFormat format) = 0;
    // Of a target or of a plain texture, rows from the bottom up. The GPU finishes what it has to do first.
    virtual std::vector<uint8_t> ReadPixels(TextureId texture, PixelArea area) = 0;

    // What follows is drawn into `target` (0: the screen), mapped by `view` to the viewport.
    virtual void SetTarget(TextureId target) = 0;
    virtual void SetView(const Matrix4& view, PixelArea viewport) = 0;
    virtual void SetScissor(std::optional<PixelArea> area) = 0;
    virtual void Clear(const ClearValues& values) = 0;  // ignores the scissor

    // Triangles for this one time. `indices` count from the first of `vertices`.
    virtual void Draw(const PassState& state, std::span<const Vertex> vertices, std::span<const uint32_t> indices,
                      const Matrix4& transform) = 0;

    // Triangles that stay on the GPU.
    virtual MeshId CreateMesh() = 0;
    virtual void UpdateMesh(MeshId mesh, std::span<const Vertex> vertices, std::span<const uint32_t> indices) = 0;
    virtual void DrawMesh(const PassState& state, MeshId mesh, const Matrix4& transform) = 0;
    virtual void DeleteMesh(MeshId mesh) = 0;

    // The frame loop calls these. BeginFrame starts the screen's next picture, all black. Between the
    // other two, target 0 is what the player gets to see: that picture, and what is drawn above it for
    // this one time. The picture itself stays as it was.
    virtual void BeginFrame(int /*width*/, int /*height*/) {}
    virtual void BeginOverlay(int /*width*/, int /*height*/) {}
    virtual void EndOverlay() {}
};

}  // namespace engine
