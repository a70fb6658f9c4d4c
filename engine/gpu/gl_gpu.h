// The GPU through OpenGL ES 3. Needs a current context all its life.
//
// Triangles of one time are gathered, already mapped to the GPU's cube, and sent together once something
// must come after them; neighbours with the same state become one call.
//
// Pictures of dots are seldom enlarged to the screen by a whole number. There they are drawn with Sampling::EvenDots, or
// some dots would be a pixel wider than others.
#pragma once

#include <GLES3/gl3.h>

#include <array>
#include <unordered_map>
#include <vector>

#include "engine/gpu/gl_programs.h"
#include "engine/gpu/gpu.h"

namespace engine {

class GlGpu : public Gpu {
public:
    // Without a window, what the player would see stays in a picture off screen.
    explicit GlGpu(bool has_window);
    ~GlGpu() override;

    // Off, whatever is drawn is dropped: much quicker when nobody looks.
    void SetPainting(bool paints) { paints_ = paints; }

    TextureId CreateTexture(int width, int height, PixelFormat format, std::span<const uint8_t> rgba) override;
    void UpdateTexture(TextureId texture, PixelArea area, std::span<const uint8_t> rgba) override;
    void SetSampling(TextureId texture, TextureFilter filter, TextureWrap wrap) override;
    void DeleteTexture(TextureId texture) override;
    int MaxTextureSize() const override { return max_texture_size_; }
    TextureId CreateTarget(int width, int height, PixelFormat format) override;
    std::vector<uint8_t> ReadPixels(TextureId texture, PixelArea area) override;
    void SetTarget(TextureId target) override;
    void SetView(const Matrix4& view, PixelArea viewport) override;
    void SetScissor(std::optional<PixelArea> area) override { place_.scissor = area; }
    void Clear(const ClearValues& values) override;
    void Draw(const PassState& state, std::span<const Vertex> vertices, std::span<const uint32_t> indices,
              const Matrix4& transform) override;
    MeshId CreateMesh() override;
    void UpdateMesh(MeshId mesh, std::span<const Vertex> vertices, std::span<const uint32_t> indices) override;
    void DrawMesh(const PassState& state, MeshId mesh, const Matrix4& transform) override;
    void DeleteMesh(MeshId mesh) override;
    void BeginFrame(int width, int height) override;
    void BeginOverlay(int width, int height) override;
    void EndOverlay() override;

private:
    struct Surface {
        GLuint texture = 0, framebuffer = 0, depth_stencil = 0;
        int width = 0, height = 0;
        PixelFormat format = PixelFormat::Argb32;
        bool has_dots = true;  // neither smoothed nor repeated
    };
    struct Mesh {
        GLuint layout = 0, vertices = 0, indices = 0;
        GLsizei index_count = 0;
    };
    struct GatheredVertex {
        Vertex vertex;
        std::array<float, 4> bounds;  // the least u and v of its triangles, then the greatest
    };
    struct Place {  // where and how far triangles reach
        TextureId target = 0;
        PixelArea viewport;
        std::optional<PixelArea> scissor;
        bool operator==(const Place&) const = default;
    };
    struct Batch {
        PassState state;
        Place place;
        Sampling sampling;
        std::size_t first_index = 0, index_count = 0;
    };
    struct DriverState {  // what was last set, so that only changes are sent; none: not known
        std::optional<GLuint> framebuffer, texture, sampler;
        std::optional<PixelArea> viewport, scissor;
        std::optional<bool> scissors, colour_write, depth_write;
        std::optional<Blend> blend;
        std::optional<StencilUse> stencil;
        std::optional<DepthTest> depth_test;
    };

    Surface MakeSurface(int width, int height, PixelFormat format, std::span<const uint8_t> rgba);
    void MakeDrawable(Surface& surface, bool with_depth);
    void Free(const Surface& surface);
    static Mesh MakeMesh(GLsizei stride);
    static void Free(const Mesh& mesh);
    const Surface& Find(TextureId texture) const;
    Surface& Find(TextureId texture);

    TextureId AddTarget(int width, int height, PixelFormat format, bool with_depth);
    GLuint FramebufferOf(TextureId target) const;

    void Flush();
    void BindTexture(GLuint texture);
    void SetWrites(bool colour, bool depth);
    void Apply(const Place& place);
    void Apply(const PassState& state, Sampling sampling, const Matrix4& matrix);
    Sampling SamplingOf(const PassState& state) const;
    void FindBounds(std::span<const uint32_t> triangles);
    void ShowPicture();

    const bool has_window_;
    bool paints_ = true;
    GLint max_texture_size_ = 0;
    uint32_t last_id_ = 0;
    std::unordered_map<TextureId, Surface> surfaces_;
    std::unordered_map<MeshId, Mesh> meshes_;
    GlPrograms programs_;
    DriverState driver_;
    GLuint linear_sampler_ = 0;

    TextureId picture_ = 0;  // the program's own picture of the screen, kept from frame to frame
    TextureId front_ = 0;    // what the player sees; 0 is the window itself
    PixelArea front_area_;
    bool in_overlay_ = false;
    bool front_is_current_ = false;  // the picture is only copied there when something needs it

    Place place_, place_before_overlay_;
    Matrix4 view_ = Matrix4::Identity(), view_before_overlay_;

    Mesh stream_;
    std::vector<GatheredVertex> vertices_;
    std::vector<uint32_t> indices_;
    std::vector<Batch> batches_;
};

}  // namespace engine
