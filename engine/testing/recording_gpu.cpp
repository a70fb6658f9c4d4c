/*
 * Checks what the program asks of a graphics device and records it instead of drawing. SetTarget
 * and SetView set state that StartCall copies into each recorded Call. Textures and meshes live in
 * maps under ids from one shared counter, and id 0 stands for none or, as a target, the screen.
 * Misuse throws. Clears change kept pixels, but draws do not, so tests look at the calls to see
 * what was drawn.
 */
#include "engine/testing/recording_gpu.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>
#include <utility>

namespace engine {

namespace {

// A logic_error, since a failed check means that the calling code broke a rule of the interface.
void Require(bool condition, const char* what) {
    if (!condition) throw std::logic_error(what);
}

// Edges may touch: x 12 with width 4 fits into a width of 16. An empty area is allowed.
bool IsInside(PixelArea area, int width, int height) {
    return area.x >= 0 && area.y >= 0 && area.width >= 0 && area.height >= 0 && area.x + area.width <= width &&
           area.y + area.height <= height;
}

// Four bytes a pixel, whatever the format: 2 by 3 gives 24. The factors are widened before
// multiplying, so a negative one would become huge; callers clamp or check first.
std::size_t ByteCount(int width, int height) {
    return static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4;
}

// With 4 vertices the highest index is 3. An empty list passes.
void CheckIndices(std::span<const Vertex> vertices, std::span<const uint32_t> indices) {
    Require(indices.size() % 3 == 0, "The indices form no triangles");
    const auto is_valid = [&](uint32_t index) { return index < vertices.size(); };
    Require(std::all_of(indices.begin(), indices.end(), is_valid), "An index without its vertex");
}

}  // namespace

// Maps -1 to 1 onto the viewport: in one at x 0 with width 1280, a p.x of 0 lands on 640. A vertex
// number out of range throws.
Vector3 RecordingGpu::Call::OnTarget(std::size_t vertex) const {
    const Vertex& v = vertices.at(vertex);
    const Vector3 p = (view * transform).Apply({v.x, v.y, v.z});
    return {float(viewport.x) + (p.x + 1) / 2 * float(viewport.width),
            float(viewport.y) + (p.y + 1) / 2 * float(viewport.height), p.z};
}

TextureId RecordingGpu::Add(Texture texture) {
    Require(texture.width > 0 && texture.height > 0, "A texture without pixels");
    Require(texture.width <= max_texture_size && texture.height <= max_texture_size, "A texture too large");
    textures.emplace(++last_id_, std::move(texture));
    return last_id_;
}

RecordingGpu::Texture& RecordingGpu::Find(TextureId texture) {
    const auto found = textures.find(texture);
    Require(found != textures.end(), "No such texture");
    return found->second;
}

TextureId RecordingGpu::CreateTexture(int width, int height, PixelFormat format, std::span<const uint8_t> rgba) {
    Texture texture;
    texture.width = width;
    texture.height = height;
    texture.format = format;
    Require(rgba.empty() || rgba.size() == ByteCount(width, height), "The bytes don't fill the texture");
    // Whether pixels are kept is settled here for the texture's whole life. Without them, later
    // updates are only checked.
    if (keep_calls || keep_textures) {
        texture.rgba.assign(rgba.begin(), rgba.end());
        // Fills what was not given with zeros. The clamp lets a negative size get as far as Add,
        // which rejects it with a clear message.
        texture.rgba.resize(ByteCount(std::max(width, 0), std::max(height, 0)));
    }
    return Add(std::move(texture));
}

void RecordingGpu::UpdateTexture(TextureId id, PixelArea area, std::span<const uint8_t> rgba) {
    Texture& texture = Find(id);
    Require(IsInside(area, texture.width, texture.height), "An area outside the texture");
    Require(rgba.size() == ByteCount(area.width, area.height), "The bytes don't fill the area");
    // A row of 0 skips the copying, both for a texture without kept pixels and for an area without
    // width, where there is no byte to point at.
    const std::size_t row = texture.rgba.empty() ? 0 : ByteCount(area.width, 1);
    for (int y = 0; y < area.height && row > 0; ++y) {
        // In a texture 8 wide, an area at x 2, y 1 begins at byte 32 + 8 = 40.
        std::memcpy(&texture.rgba[ByteCount(texture.width, area.y + y) + ByteCount(area.x, 1)],
                    &rgba[static_cast<std::size_t>(y) * row], row);
    }
}

void RecordingGpu::SetSampling(TextureId id, TextureFilter filter, TextureWrap wrap) {
    Texture& texture = Find(id);
    texture.filter = filter;
    texture.wrap = wrap;
}

void RecordingGpu::DeleteTexture(TextureId texture) {
    if (texture == 0) return;
    Require(textures.erase(texture) == 1, "No such texture");
    // Otherwise later calls would be recorded against a target that is gone.
    if (target_ == texture) target_ = 0;
}

TextureId RecordingGpu::CreateTarget(int width, int height, PixelFormat format) {
    const TextureId target = CreateTexture(width, height, format, {});
    // The mark is what SetTarget asks for; an ordinary texture is refused there.
    textures[target].is_target = true;
    return target;
}

// The screen has no pixels here, so it gives zeros for an area of any place. Textures that keep no
// pixels give zeros too, after the area is checked.
std::vector<uint8_t> RecordingGpu::ReadPixels(TextureId target, PixelArea area) {
    std::vector<uint8_t> rgba(ByteCount(std::max(area.width, 0), std::max(area.height, 0)));
    if (target == 0) return rgba;
    const Texture& texture = Find(target);
    Require(IsInside(area, texture.width, texture.height), "An area outside the target");
    const std::size_t row = texture.rgba.empty() ? 0 : ByteCount(area.width, 1);
    for (int y = 0; y < area.height && row > 0; ++y) {
        std::memcpy(&rgba[static_cast<std::size_t>(y) * row],
                    &texture.rgba[ByteCount(texture.width, area.y + y) + ByteCount(area.x, 1)], row);
    }
    return rgba;
}

void RecordingGpu::SetTarget(TextureId target) {
    // Throws before the assignment, so a refused target leaves the old one in place.
    Require(target == 0 || Find(target).is_target, "Not a target");
    target_ = target;
}

void RecordingGpu::SetView(const Matrix4& view, PixelArea viewport) {
    view_ = view;
    viewport_ = viewport;
}

// Copies the state, so a later SetView does not alter calls already recorded.
RecordingGpu::Call RecordingGpu::StartCall() const {
    Call call;
    call.target = target_;
    call.view = view_;
    call.viewport = viewport_;
    call.scissor = scissor_;
    return call;
}

void RecordingGpu::Clear(const ClearValues& values) {
    if (!keep_calls) return;
    if (target_ != 0 && values.colour) {
        const uint32_t packed = PackRgba(*values.colour);
        std::vector<uint8_t>& rgba = Find(target_).rgba;
        // Takes the packed colour from its lowest byte up: byte 6 is 6 % 4 = 2, hence a shift of
        // 16.
        for (std::size_t i = 0; i < rgba.size(); ++i) rgba[i] = static_cast<uint8_t>(packed >> i % 4 * 8);
    }
    calls.push_back(StartCall());
    calls.back().clear = values;
}

void RecordingGpu::Record(const PassState& state, MeshId mesh, std::span<const Vertex> vertices,
                          std::span<const uint32_t> indices, const Matrix4& transform) {
    // Looked up only for the check. Both checks come before the question of keep_calls, so misuse
    // fails even when nothing is recorded.
    if (state.texture != 0) Find(state.texture);
    Require(state.texture == 0 || state.texture != target_, "A target drawn into itself");
    if (!keep_calls) return;
    Call call = StartCall();
    call.state = state;
    call.mesh = mesh;
    call.vertices.assign(vertices.begin(), vertices.end());
    call.indices.assign(indices.begin(), indices.end());
    call.transform = transform;
    calls.push_back(std::move(call));
}

void RecordingGpu::Draw(const PassState& state, std::span<const Vertex> vertices, std::span<const uint32_t> indices,
                        const Matrix4& transform) {
    CheckIndices(vertices, indices);
    // Mesh 0 marks a draw that brought its own vertices.
    Record(state, 0, vertices, indices, transform);
}

MeshId RecordingGpu::CreateMesh() {
    // Because the counter is shared with textures, a texture's id passed as a mesh is noticed.
    meshes.emplace(++last_id_, Mesh{});
    return last_id_;
}

// Replaces the whole mesh. If the indices don't suit the new vertices, the old contents stay.
void RecordingGpu::UpdateMesh(MeshId mesh, std::span<const Vertex> vertices, std::span<const uint32_t> indices) {
    Require(meshes.contains(mesh), "No such mesh");
    CheckIndices(vertices, indices);
    meshes[mesh] = {{vertices.begin(), vertices.end()}, {indices.begin(), indices.end()}};
}

void RecordingGpu::DrawMesh(const PassState& state, MeshId mesh, const Matrix4& transform) {
    const auto found = meshes.find(mesh);
    Require(found != meshes.end(), "No such mesh");
    // The call gets its own copy of the geometry, so it still shows what was drawn after the mesh
    // is updated or deleted. The indices were checked by UpdateMesh.
    Record(state, mesh, found->second.vertices, found->second.indices, transform);
}

void RecordingGpu::DeleteMesh(MeshId mesh) {
    // Deleting 0 does nothing, as with textures; deleting the same mesh twice throws.
    if (mesh != 0) Require(meshes.erase(mesh) == 1, "No such mesh");
}

}  // namespace engine
