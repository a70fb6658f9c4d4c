// The batches of one drawing context. Triangles are drawn material by material; what covers what is decided
// by depth: each figure lies a little nearer than the one before.
//
// Depth runs from 0 (nearest) to DEPTH_MAX. Callers count the other way: their depth d is at 750,000 − d.
#pragma once

#include <memory>
#include <span>
#include <unordered_map>
#include <vector>

#include "engine/matrix4.h"
#include "library/graphics/mesh_builder.h"

namespace library {

class Graphics;
class Offscreen;

class MeshManager {
public:
    static constexpr int DEPTH_MAX = 1500000;

    // One material's triangles of one layer.
    struct LayerMesh {
        library::Material* Material;
        MeshBuilder::Layer* Layer;
        int Queue;  // drawn in this order: all of a lower layer first, then by render queue
    };

    MeshManager(Graphics& g, Offscreen* offscreen, bool dynamic);
    explicit MeshManager(const MeshManager& other);  // empty, with the same settings
    ~MeshManager();
    MeshManager& operator=(const MeshManager&) = delete;

    MeshBuilder& GetMeshBuilder(Material& material);

    void BeginMesh();       // starts a frame or a pass from nothing
    void EndMesh();         // makes its layer meshes
    void EndAlterRender();  // the same after additions and removals in a kept batch
    void RenderMesh(const engine::Matrix4& transform);
    void ClearChange();  // of all groups: what follows is the next alteration
    void Clear();

    std::span<const LayerMesh> GetLayerMeshes() const { return layerMeshes_; }  // ascending in their queue
    bool CheckBrokenMesh() const;  // something it draws with is gone: a kept batch must be drawn anew
    bool IsEmpty() const;

    void SetDepth(int depth, bool back = false);  // back: counted from the far end
    int GetDepthBack() const;
    void SetDepthFront();  // in front of all that was drawn
    static constexpr int GetDepthMin() { return -749999; }
    static constexpr int GetDepthMax() { return 750000; }
    void SetDepthLayer(int layer) { CurrentDepthLayer = layer; }  // higher ones cover lower ones
    int GetDepthLayer() const { return CurrentDepthLayer; }

    bool IsDynamic() const { return dynamic_; }
    Graphics& GetGraphics() const { return graphics_; }
    Offscreen* GetOffscreen() const { return offscreen_; }
    float GetDepthScale() const;  // of a vertex's own z; a figure steps 0.105 of it

    void BeginMeshRecord();
    std::shared_ptr<MeshRecord> EndMeshRecord();
    MeshRecord* GetMeshRecord() const { return meshRecord_.get(); }

    float CurrentDepth = MeshBuilder::DEPTH_START;
    int CurrentDepthLayer = 0;
    bool AlterStaticMesh = false;  // a removal waits

private:
    void UpdateLayerMeshes(bool alter);
    void RenderMeshGL();
    bool UsesLowDepth() const;
    void RemoveBuilders(bool (*condition)(const MeshBuilder&));

    Graphics& graphics_;
    Offscreen* const offscreen_;
    const bool dynamic_;
    const bool isLowDepth_;
    float frontDepth_ = MeshBuilder::DEPTH_START;
    std::vector<std::unique_ptr<MeshBuilder>> builders_;  // by render queue; of equal ones the newest first
    std::unordered_map<const Material*, MeshBuilder*> byMaterial_;
    std::vector<LayerMesh> layerMeshes_;
    std::shared_ptr<MeshRecord> meshRecord_;
    std::vector<std::shared_ptr<MeshRecord>> meshRecordList_;
};

}  // namespace library
