// A GPU that draws nothing and keeps everything: what was drawn, with which state, and what is stored.
// Wrong use throws std::logic_error, so that tests find what a real GPU would draw somehow.
#pragma once

#include <map>
#include <optional>
#include <vector>

#include "engine/gpu/gpu.h"

namespace engine {

class RecordingGpu : public Gpu {
public:
    struct Texture {
        int width = 0, height = 0;
        PixelFormat format = PixelFormat::Argb32;
        bool is_target = false;
        TextureFilter filter = TextureFilter::Point;
        TextureWrap wrap = TextureWrap::Clamp;
        std::vector<uint8_t> rgba;  // rows from the bottom up; clearing a target fills it
    };
    struct Mesh {
        std::vector<Vertex> vertices;
        std::vector<uint32_t> indices;
    };
    struct Call {
        std::optional<ClearValues> clear;  // else triangles
        PassState state;
        MeshId mesh = 0;  // 0: drawn for this one time
        std::vector<Vertex> vertices;
        std::vector<uint32_t> indices;
        Matrix4 transform;
        TextureId target = 0;
        Matrix4 view;
        PixelArea viewport;
        std::optional<PixelArea> scissor;

        // Where a vertex ends up, in pixels of the target with y upwards.
        Vector3 OnTarget(std::size_t vertex) const;
    };

    std::vector<Call> calls;     // in the order of drawing; a test may clear it
    bool keep_calls = true;      // false for long runs that look at no call and no pixel
    bool keep_textures = false;  // then those look at pixels of pictures all the same
    std::map<TextureId, Texture> textures;
    std::map<MeshId, Mesh> meshes;
    int max_texture_size = 4096;

    TextureId CreateTexture(int width, int height, PixelFormat format, std::span<const uint8_t> rgba) override;
    void UpdateTexture(TextureId texture, PixelArea area, std::span<const uint8_t> rgba) override;
    void SetSampling(TextureId texture, TextureFilter filter, TextureWrap wrap) override;
    void DeleteTexture(TextureId texture) override;
    int MaxTextureSize() const override { return max_texture_size; }
    TextureId CreateTarget(int width, int height, PixelFormat format) override;
    std::vector<uint8_t> ReadPixels(TextureId target, PixelArea area) override;  // of the screen: black
    void SetTarget(TextureId target) override;
    void SetView(const Matrix4& view, PixelArea viewport) override;
    void SetScissor(std::optional<PixelArea> area) override { scissor_ = area; }
    void Clear(const ClearValues& values) override;
    void Draw(const PassState& state, std::span<const Vertex> vertices, std::span<const uint32_t> indices,
              const Matrix4& transform) override;
    MeshId CreateMesh() override;
    void UpdateMesh(MeshId mesh, std::span<const Vertex> vertices, std::span<const uint32_t> indices) override;
    void DrawMesh(const PassState& state, MeshId mesh, const Matrix4& transform) override;
    void DeleteMesh(MeshId mesh) override;

private:
    TextureId Add(Texture texture);
    Texture& Find(TextureId texture);
    Call StartCall() const;
    void Record(const PassState& state, MeshId mesh, std::span<const Vertex> vertices,
                std::span<const uint32_t> indices, const Matrix4& transform);

    uint32_t last_id_ = 0;
    TextureId target_ = 0;
    Matrix4 view_ = Matrix4::Identity();
    PixelArea viewport_;
    std::optional<PixelArea> scissor_;
};

}  // namespace engine
