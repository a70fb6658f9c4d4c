// The batch of one material: the triangles of all figures drawn with it, in a few lists that grow and are
// refilled every frame.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/gpu.h"

namespace library {

class Material;
class MeshManager;
class MeshRecord;

class MeshBuilder {
public:
    // Triangles that are drawn in one go.
    class Group {
    public:
        explicit Group(MeshManager& manager) : manager_(manager) {}
        ~Group();
        Group(const Group&) = delete;
        Group& operator=(const Group&) = delete;

        void RemoveIndex(uint32_t position);  // marks it; UpdateRemoveMesh removes all marked ones
        void UpdateRemoveMesh(std::span<const std::shared_ptr<MeshRecord>> records);
        void ConvertMesh();  // onto the GPU, for layers that are drawn again and again
        void Draw(const engine::PassState& state, const engine::Matrix4& transform) const;

        std::vector<engine::Vertex> vertices;
        std::vector<uint32_t> indices;
        std::vector<uint32_t> removeIndicies;
        bool change = false;  // since its owner last cleared the flag

    private:
        MeshManager& manager_;
        engine::MeshId mesh_ = 0;
    };

    struct Layer {
        int layer;
        std::vector<std::shared_ptr<Group>> groups;  // empty ones at the end are kept for reuse
        std::size_t currentGroup = 0;

        std::size_t GetIndexCount() const;
    };

    static constexpr float DEPTH_START = 1498976;  // of the first figure in a frame, before its step
    static constexpr std::size_t VERTICES_FULL = 60000, INDICES_FULL = 55000;  // the next figure opens a group

    MeshBuilder(MeshManager& manager, std::shared_ptr<Material> material);

    // Adds one figure. Each lies nearer than the one before; z of a vertex counts from there. Indices count
    // from the figure's first vertex.
    void Add(std::span<const engine::Vertex> vertices, std::span<const uint32_t> indices);
    void AddQuad(const std::array<engine::Vertex, 4>& corners);  // in the order around it

    void Reset();
    std::size_t GetTriangleCount() const;
    std::size_t GetVertexCount() const;
    bool HasVertexColor() const { return vertexColor_; }
    Material& GetMaterial() const { return *material_; }
    const std::vector<std::unique_ptr<Layer>>& GetLayers() const { return layers_; }

    static bool DepthStepEnable;  // false: the figures that follow share one depth

    int emptyFrames = 0;  // without a triangle

private:
    Group& ReadyAddition(std::size_t indices);

    MeshManager& manager_;
    const std::shared_ptr<Material> material_;
    const bool vertexColor_;
    const float depthScale_;  // of a vertex's own z
    std::vector<std::unique_ptr<Layer>> layers_;
};

}  // namespace library
