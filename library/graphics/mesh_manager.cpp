/*
 * Gathers the triangles of one drawing context in a builder per material and turns them into a
 * flat list of layer meshes in drawing order. A whole frame runs BeginMesh, additions through
 * GetMeshBuilder, then EndMesh; an alteration of a kept batch leaves out BeginMesh and ends with
 * EndAlterRender and ClearChange. The list holds bare pointers into the builders, so it is emptied
 * before a builder goes. builders_ owns the builders, byMaterial_ finds them, and both must change
 * together.
 */
#include "library/graphics/mesh_manager.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "library/graphics/graphics.h"
#include "library/graphics/material.h"
#include "library/graphics/mesh_record.h"
#include "library/graphics/offscreen.h"
#include "library/io/log.h"
#include "library/io/system/profiler.h"
#include "library/types/numbers.h"

namespace library {

bool MeshManager::CountEmptyFrames = false;

MeshManager::MeshManager(Graphics& g, Offscreen* offscreen, bool dynamic)
    : graphics_(g), offscreen_(offscreen), dynamic_(dynamic) {
    UpdateDepthScale();
}

MeshManager::MeshManager(const MeshManager& other) : MeshManager(other.graphics_, other.offscreen_, other.dynamic_) {}

MeshManager::~MeshManager() { Clear(); }

void MeshManager::UpdateDepthScale() {
    isLowDepth_ = graphics_.GetDepthBits() < 17;
    // A figure steps 0.105 of this. At 1024 that is 107.52, which leaves room for about 13,900
    // figures between DEPTH_START and 0; at 1.5 it is 0.1575, which needs a finer depth buffer.
    depthScale_ = isLowDepth_ || !offscreen_ ? 1024 : 1.5f;
}

// --- Builders ------------------------------------------------------------------------------------------

MeshBuilder& MeshManager::GetMeshBuilder(Material& material) {
    MeshBuilder*& found = byMaterial_[&material];
    if (found) return *found;
    auto builder = std::make_unique<MeshBuilder>(*this, material.shared_from_this());
    found = builder.get();
    const int queue = material.GetRenderQueue();
    // The first builder with an equal or higher queue marks the place: with queues 1, 3, 3 a new 3
    // goes to position 1, before its equals.
    const auto place = std::find_if(builders_.begin(), builders_.end(), [queue](const auto& other) {
        return other->GetMaterial()->GetRenderQueue() >= queue;
    });
    builders_.insert(place, std::move(builder));
    return *found;
}

template <class Condition>
void MeshManager::RemoveBuilders(Condition condition) {
    const auto removed = std::erase_if(builders_, [&](const std::unique_ptr<MeshBuilder>& builder) {
        if (!condition(*builder)) return false;
        // The builder still holds the material, so the key is valid here. An entry left behind
        // would lead to a deleted builder.
        byMaterial_.erase(builder->GetMaterial().get());
        return true;
    });
    if (removed > 0) graphics_.ResetRenderCache();
}

void MeshManager::Clear() {
    layerMeshes_.clear();
    RemoveBuilders([](const MeshBuilder&) { return true; });
}

bool MeshManager::IsEmpty() const {
    return std::all_of(builders_.begin(), builders_.end(),
                       [](const auto& builder) { return builder->GetTriangleCount() == 0; });
}

bool MeshManager::CheckBrokenMesh() const {
    return std::any_of(builders_.begin(), builders_.end(),
                       [](const auto& builder) { return builder->GetMaterial()->IsBroken(); });
}

// --- A frame -------------------------------------------------------------------------------------------

void MeshManager::BeginMesh() {
    layerMeshes_.clear();
    RemoveBuilders([](const MeshBuilder& builder) { return builder.GetMaterial()->IsBroken(); });
    for (const std::unique_ptr<MeshBuilder>& builder : builders_) builder->Reset();
    // The groups are refilled from the start, so positions in old records would mean other
    // triangles. A disposed record answers Delete with false.
    for (const std::shared_ptr<MeshRecord>& record : meshRecordList_) record->Dispose();
    meshRecordList_.clear();
    UpdateDepthScale();
    CurrentDepthLayer = 0;
    frontDepth_ = CurrentDepth = DEPTH_START;
}

void MeshManager::EndMesh() {
    // Done before the list is made, so that no layer mesh points into a removed builder. An
    // alteration does not count as a frame.
    if (CountEmptyFrames) RemoveUnusedBuilders();
    UpdateLayerMeshes(false);
}

void MeshManager::EndAlterRender() { UpdateLayerMeshes(true); }

void MeshManager::RemoveUnusedBuilders() {
    layerMeshes_.clear();
    RemoveBuilders([](MeshBuilder& builder) {
        // The condition counts as well as decides; erase_if asks it once per builder. One triangle
        // sets the count back to 0, and the 100th empty frame in a row removes the builder.
        builder.emptyFrames = builder.GetTriangleCount() > 0 ? 0 : builder.emptyFrames + 1;
        return builder.emptyFrames >= 100;
    });
}

void MeshManager::ClearChange() {
    for (const std::unique_ptr<MeshBuilder>& builder : builders_) {
        for (const auto& layer : builder->GetLayers()) {
            for (const auto& group : layer->groups) group->change = false;
        }
    }
}

namespace {

// The order of layer meshes with an equal queue shows on the screen, so they are sorted by exactly this
// method.
using LayerMeshes = std::vector<MeshManager::LayerMesh>;

// Finds the higher of the first two differing queues, or -1 when all are equal. Taking the higher
// one leaves Partition something for both sides, so QuickSort ends: for 5, 5, 3 it is position 0,
// and the 3 goes left.
int Pivot(const LayerMeshes& list, int i, int j) {
    for (int k = i + 1; k <= j; ++k) {
        const int first = list[static_cast<std::size_t>(i)].Queue, other = list[static_cast<std::size_t>(k)].Queue;
        if (first != other) return first < other ? k : i;
    }
    return -1;
}

// Moves queues below the given one to the left and returns where the rest begins: 5, 5, 3 with 5
// becomes 3, 5, 5 and gives 1. Equal queues may change places.
int Partition(LayerMeshes& list, int i, int j, int queue) {
    int l = i, r = j;
    while (r >= l) {
        while (l <= j && list[static_cast<std::size_t>(l)].Queue < queue) ++l;
        while (r >= i && list[static_cast<std::size_t>(r)].Queue >= queue) --r;
        if (r < l) break;
        std::swap(list[static_cast<std::size_t>(l++)], list[static_cast<std::size_t>(r--)]);
    }
    return l;
}

void QuickSort(LayerMeshes& list, int i, int j) {
    while (i != j) {
        const int pivot = Pivot(list, i, j);
        if (pivot == -1) return;
        const int k = Partition(list, i, j, list[static_cast<std::size_t>(pivot)].Queue);
        QuickSort(list, i, k - 1);
        i = k;
    }
}

}  // namespace

void MeshManager::UpdateLayerMeshes(bool alter) {
    layerMeshes_.clear();
    int lowest = std::numeric_limits<int>::max(), highest = std::numeric_limits<int>::min();
    for (const std::unique_ptr<MeshBuilder>& builder : builders_) {
        for (const std::unique_ptr<MeshBuilder::Layer>& layer : builder->GetLayers()) {
            for (const std::shared_ptr<MeshBuilder::Group>& group : layer->groups) {
                // Marked indices go first, since the conversion and the index count below must see
                // what is left.
                if (alter) group->UpdateRemoveMesh(meshRecordList_);
                const bool kept = offscreen_ && !dynamic_;
                if (kept && !group->indices.empty() && (group->change || !alter)) group->ConvertMesh();
            }
            if (layer->GetIndexCount() == 0) continue;
            lowest = std::min(lowest, layer->layer);
            highest = std::max(highest, layer->layer);
            Material* material = builder->GetMaterial().get();
            // Layer 1 with queue 3000 gives 103000. Layers stay apart as long as render queues lie
            // between 0 and 99999.
            layerMeshes_.push_back({material, layer.get(), material->GetRenderQueue() + layer->layer * 100000});
        }
    }
    // With a single layer the order of builders_ is already the order of drawing.
    if (lowest < highest) QuickSort(layerMeshes_, 0, static_cast<int>(layerMeshes_.size()) - 1);
}

bool MeshManager::IsAlterStaticMesh() const {
    for (const std::unique_ptr<MeshBuilder>& builder : builders_) {
        for (const auto& layer : builder->GetLayers()) {
            for (const auto& group : layer->groups) {
                if (!group->removeIndicies.empty()) return true;
            }
        }
    }
    return false;
}

void MeshManager::RenderMesh(const engine::Matrix4& transform) {
    const SampleScope sample(offscreen_ ? "RenderMesh" : "RenderMeshGL");
    // The screen's depth ends at −100. Its view starts anew after each clear of the depth.
    const engine::Matrix4 placed = graphics_.IsGUI() ? engine::Matrix4::Scaling(1, 1, -99.9f / DEPTH_MAX) : transform;
    const MeshBuilder::Layer* last = nullptr;
    for (const LayerMesh& mesh : layerMeshes_) {
        // Depth is forgotten between layers, so a higher layer covers a lower one even with
        // figures that lie farther away.
        if (last && last->layer != mesh.Layer->layer) graphics_.ClearDepth();
        last = mesh.Layer;
        mesh.Material->NotAccessFrame = 0;
        const engine::PassState state = graphics_.BeginDraw(*mesh.Material);
        for (const std::shared_ptr<MeshBuilder::Group>& group : mesh.Layer->groups) {
            if (group->indices.empty()) continue;
            group->Draw(state, placed);
            if (Log::IsLoggingDrawCall) Log::AddLogDrawCall(mesh.Material, 1);
        }
    }
}

// --- Depth ---------------------------------------------------------------------------------------------

bool MeshManager::UsesLowDepthScaling() const {
    return isLowDepth_ && (!offscreen_ || offscreen_->useLowDepthScaling_);
}

void MeshManager::SetDepth(int depth, bool back) {
    if (back) depth += GetDepthBack();
    // The scaling comes after the shift to the far end, which GetDepthBack has enlarged to match:
    // at a scaling of 0.5, depth 100 from the back is -1,499,900, then -749,950, and CurrentDepth
    // becomes 1,499,950.
    if (UsesLowDepthScaling()) depth = ToInt(Offscreen::GetLowDepthScaling() * static_cast<float>(depth));
    frontDepth_ = std::min(frontDepth_, CurrentDepth);
    CurrentDepth = static_cast<float>(750000 - depth);
}

int MeshManager::GetDepthBack() const {
    return UsesLowDepthScaling() ? ToInt(-750000 / Offscreen::GetLowDepthScaling()) : -750000;
}

void MeshManager::SetDepthFront() { CurrentDepth = std::min(CurrentDepth, frontDepth_); }

// --- Records -------------------------------------------------------------------------------------------

void MeshManager::BeginMeshRecord() {
    meshRecord_ = std::make_shared<MeshRecord>();
    // The manager keeps its own reference, so BeginMesh can void a record that the caller still
    // holds.
    meshRecordList_.push_back(meshRecord_);
}

std::shared_ptr<MeshRecord> MeshManager::EndMeshRecord() { return std::exchange(meshRecord_, nullptr); }

}  // namespace library
