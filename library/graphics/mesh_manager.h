// The batches of one drawing context. Triangles are drawn material by material; what covers what is decided
// by depth: each figure lies a little nearer than the one before.
//
// Depth runs from 0 (nearest) to DEPTH_MAX. Callers count the other way: their depth d is at 750,000 − d.
#pragma once

#include <memory>
#include <span>
#include <unordered_map>
#include <vector>

#include "engine/gpu/matrix4.h"
#include "library/graphics/mesh_builder.h"

namespace library {

class Graphics;
class Offscreen;

class MeshManager {
public:
    static constexpr int DEPTH_MAX = 1500000;
    static constexpr float DEPTH_START = 1498976;  // of a frame; its first figure is one step nearer

    // One material's triangles of one layer.
    struct LayerMesh {
        library::Material* Material;
        MeshBuilder::Layer* Layer;
        int Queue;  // a lower layer first, then by render queue
    };

    MeshManager(Graphics& g, Offscreen* offscreen, bool dynamic);
    explicit MeshManager(const MeshManager& other);  // empty, with the same settings
    ~MeshManager();
    MeshManager& operator=(const MeshManager&) = delete;

    MeshBuilder& GetMeshBuilder(Material& material);

    void BeginMesh();       // starts a frame or a pass from nothing
    void EndMesh();         // makes its layer meshes
    void EndAlterRender();  // the same after additions to a kept batch and removals from it
    void ClearChange();     // what follows is the next alteration
    void Clear();

    void RenderMesh(const engine::Matrix4& transform);                          // the screen needs none
    std::span<const LayerMesh> GetLayerMeshes() const { return layerMeshes_; }  // in the order of drawing
    bool IsEmpty() const;                                                       // without a triangle
    bool CheckBrokenMesh() const;    // something it draws with is gone: a kept batch must be drawn anew
    bool IsAlterStaticMesh() const;  // removals wait for the end of an alteration

    void SetDepth(int depth, bool back = false);  // back: counted from the far end
    int GetDepthBack() const;
    static constexpr int GetDepthMin() { return -749999; }
    int GetDepthLayer() const { return CurrentDepthLayer; }

    float GetDepthScale() const { return depthScale_; }  // of a vertex's own z; a figure steps 0.105 of it

    void BeginMeshRecord();
    std::shared_ptr<MeshRecord> EndMeshRecord();
    MeshRecord* GetMeshRecord() const { return meshRecord_.get(); }  // null: nothing is recorded

    float CurrentDepth = DEPTH_START;
    int CurrentDepthLayer = 0;

    // Batches without a triangle are given up after 100 frames, counted only while this is set: what a
    // window covers for a while is kept.
    static bool CountEmptyFrames;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    static constexpr int GetDepthMax() { return 750000; }
    bool IsDynamic() const { return dynamic_; }
    Graphics& GetGraphics() const { return graphics_; }
    void SetDepthFront();                                         // in front of all that was drawn
    void SetDepthLayer(int layer) { CurrentDepthLayer = layer; }  // a higher one covers the lower ones

private:
    void UpdateDepthScale();
    bool UsesLowDepthScaling() const;
    void RemoveUnusedBuilders();
    void UpdateLayerMeshes(bool alter);
    template <class Condition>
    void RemoveBuilders(Condition condition);

    Graphics& graphics_;
    Offscreen* const offscreen_;  // null: the screen
    const bool dynamic_;          // batched anew for every pass
    bool isLowDepth_ = true;
    float depthScale_ = 1024;
    float frontDepth_ = DEPTH_START;                      // nearest depth before the last SetDepth
    std::vector<std::unique_ptr<MeshBuilder>> builders_;  // by render queue; of equal ones the newest first
    std::unordered_map<const Material*, MeshBuilder*> byMaterial_;
    std::vector<LayerMesh> layerMeshes_;
    std::shared_ptr<MeshRecord> meshRecord_;
    std::vector<std::shared_ptr<MeshRecord>> meshRecordList_;
};

}  // namespace library
