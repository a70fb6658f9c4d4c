// The batch of one material: the triangles of all figures drawn with it, in a few lists that grow and are
// refilled every frame.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/gpu/gpu.h"

namespace library {

class Material;
class MeshManager;
class MeshRecord;

class MeshBuilder {
public:
    // Triangles that are drawn in one go.
    class Group {
    public:
        Group() = default;
        ~Group();
        Group(const Group&) = delete;
        Group& operator=(const Group&) = delete;

        void RemoveIndex(uint32_t position);  // marks it; UpdateRemoveMesh removes all marked ones
        void UpdateRemoveMesh(std::span<const std::shared_ptr<MeshRecord>> records);
        void ConvertMesh();  // onto the GPU, to be drawn again and again
        void Draw(const engine::PassState& state, const engine::Matrix4& transform) const;

        std::vector<engine::Vertex> vertices;
        std::vector<uint32_t> indices;
        std::vector<uint32_t> removeIndicies;  // marked positions in `indices`
        bool change = false;                   // since its owner last cleared the flag

    private:
        engine::MeshId mesh_ = 0;
    };

    struct Layer {
        int layer = 0;
        std::vector<std::shared_ptr<Group>> groups;  // those after the current one are empty
        std::size_t currentGroup = 0;

        std::size_t GetIndexCount() const;
    };

    // A group that is as full as this takes no further figure.
    static constexpr std::size_t VERTICES_FULL = 60000;
    static constexpr std::size_t INDICES_FULL = 55000;

    MeshBuilder(MeshManager& manager, std::shared_ptr<Material> material);

    // Adds one figure, nearer than the one before. z of its vertices counts from there, its indices from its
    // first vertex.
    void Add(std::span<const engine::Vertex> vertices, std::span<const uint32_t> indices);
    void Reset();

    std::size_t GetTriangleCount() const;
    std::size_t GetVertexCount() const;
    const std::shared_ptr<Material>& GetMaterial() const { return material_; }
    const std::vector<std::unique_ptr<Layer>>& GetLayers() const { return layers_; }

    static bool DepthStepEnable;  // false: the figures that follow share one depth

    int emptyFrames = 0;  // in a row without a triangle

private:
    Layer& GetLayer(int number);
    Group& ReadyAddition(std::size_t indices);

    MeshManager& manager_;
    const std::shared_ptr<Material> material_;
    std::vector<std::unique_ptr<Layer>> layers_;  // in the order of their first figure
};

}  // namespace library
