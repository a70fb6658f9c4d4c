#include "library/graphics/mesh_builder.h"

#include <algorithm>

#include "engine/host.h"
#include "library/graphics/material.h"
#include "library/graphics/mesh_manager.h"
#include "library/graphics/mesh_record.h"

namespace library {

bool MeshBuilder::DepthStepEnable = true;

// --- A group -------------------------------------------------------------------------------------------

MeshBuilder::Group::~Group() {
    if (mesh_ != 0 && engine::HasHost()) engine::GetHost().gpu->DeleteMesh(mesh_);
}

void MeshBuilder::Group::ConvertMesh() {
    engine::Gpu& gpu = *engine::GetHost().gpu;
    if (mesh_ == 0) mesh_ = gpu.CreateMesh();
    gpu.UpdateMesh(mesh_, vertices, indices);
}

void MeshBuilder::Group::Draw(const engine::PassState& state, const engine::Matrix4& transform) const {
    engine::Gpu& gpu = *engine::GetHost().gpu;
    if (mesh_ != 0) gpu.DrawMesh(state, mesh_, transform);
    else gpu.Draw(state, vertices, indices, transform);
}

void MeshBuilder::Group::RemoveIndex(uint32_t position) {
    removeIndicies.push_back(position);
    change = true;
}

void MeshBuilder::Group::UpdateRemoveMesh(std::span<const std::shared_ptr<MeshRecord>> records) {
    if (removeIndicies.empty()) return;

    // Where each vertex and index goes; those that stay close up in their order.
    constexpr uint32_t REMOVED = UINT32_MAX;
    std::vector<uint32_t> new_vertex(vertices.size()), new_index(indices.size());
    for (const uint32_t position : removeIndicies) {
        if (position >= indices.size()) continue;
        new_index[position] = REMOVED;
        new_vertex[indices[position]] = REMOVED;  // figures share no vertices
    }
    uint32_t count = 0;
    for (uint32_t i = 0; i < vertices.size(); ++i) {
        if (new_vertex[i] == REMOVED) continue;
        vertices[count] = vertices[i];
        new_vertex[i] = count++;
    }
    vertices.resize(count);
    count = 0;
    for (uint32_t i = 0; i < indices.size(); ++i) {
        if (new_index[i] == REMOVED) continue;
        indices[count] = new_vertex[indices[i]];
        new_index[i] = count++;
    }
    indices.resize(count);
    removeIndicies.clear();

    std::vector<MeshRecord::Entry*> entries;  // combined records share theirs
    for (const std::shared_ptr<MeshRecord>& record : records) {
        for (const std::shared_ptr<MeshRecord::Entry>& entry : record->GetEntries()) {
            if (entry->group.get() == this) entries.push_back(entry.get());
        }
    }
    std::sort(entries.begin(), entries.end());
    entries.erase(std::unique(entries.begin(), entries.end()), entries.end());
    for (MeshRecord::Entry* entry : entries) {
        if (entry->index < new_index.size() && new_index[entry->index] != REMOVED)
            entry->index = new_index[entry->index];
    }
}

std::size_t MeshBuilder::Layer::GetIndexCount() const {
    std::size_t count = 0;
    for (const std::shared_ptr<Group>& group : groups) count += group->indices.size();
    return count;
}

// --- The builder ---------------------------------------------------------------------------------------

MeshBuilder::MeshBuilder(MeshManager& manager, std::shared_ptr<Material> material)
    : manager_(manager), material_(std::move(material)) {
    GetLayer(0);
}

MeshBuilder::Layer& MeshBuilder::GetLayer(int number) {
    for (const std::unique_ptr<Layer>& layer : layers_) {
        if (layer->layer == number) return *layer;
    }
    layers_.push_back(std::make_unique<Layer>());
    layers_.back()->layer = number;
    layers_.back()->groups.push_back(std::make_shared<Group>());
    return *layers_.back();
}

// The group that takes the next figure, one step nearer than the last one.
MeshBuilder::Group& MeshBuilder::ReadyAddition(std::size_t indices) {
    Layer& layer = GetLayer(manager_.CurrentDepthLayer);
    const Group& current = *layer.groups[layer.currentGroup];
    if (current.vertices.size() >= VERTICES_FULL || current.indices.size() >= INDICES_FULL) {
        if (++layer.currentGroup == layer.groups.size()) layer.groups.push_back(std::make_shared<Group>());
    }
    const std::shared_ptr<Group>& group = layer.groups[layer.currentGroup];
    group->change = true;
    if (DepthStepEnable) manager_.CurrentDepth -= manager_.GetDepthScale() * 0.105f;
    if (MeshRecord* record = manager_.GetMeshRecord()) {
        record->Add(group, static_cast<uint32_t>(group->indices.size()), static_cast<uint32_t>(indices));
    }
    return *group;
}

void MeshBuilder::Add(std::span<const engine::Vertex> vertices, std::span<const uint32_t> indices) {
    Group& group = ReadyAddition(indices.size());
    const auto head = static_cast<uint32_t>(group.vertices.size());
    group.vertices.insert(group.vertices.end(), vertices.begin(), vertices.end());
    for (std::size_t i = head; i < group.vertices.size(); ++i) {
        float& z = group.vertices[i].z;
        z = manager_.GetDepthScale() * z + manager_.CurrentDepth;
    }
    const std::size_t first = group.indices.size();
    group.indices.insert(group.indices.end(), indices.begin(), indices.end());
    for (std::size_t i = first; i < group.indices.size(); ++i) group.indices[i] += head;
}

void MeshBuilder::Reset() {
    for (const std::unique_ptr<Layer>& layer : layers_) {
        layer->currentGroup = 0;
        for (const std::shared_ptr<Group>& group : layer->groups) {
            group->vertices.clear();
            group->indices.clear();
            group->removeIndicies.clear();  // they meant what was there
        }
    }
}

std::size_t MeshBuilder::GetTriangleCount() const {
    std::size_t count = 0;
    for (const std::unique_ptr<Layer>& layer : layers_) count += layer->GetIndexCount();
    return count / 3;
}

std::size_t MeshBuilder::GetVertexCount() const {
    std::size_t count = 0;
    for (const std::unique_ptr<Layer>& layer : layers_) {
        for (const std::shared_ptr<Group>& group : layer->groups) count += group->vertices.size();
    }
    return count;
}

}  // namespace library
