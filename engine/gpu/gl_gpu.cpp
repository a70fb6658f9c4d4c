/*
 * Draws through OpenGL and spares the driver small calls. Draw transforms triangles on the CPU and
 * gathers them into batches; Flush uploads them together and draws batch after batch. Whatever
 * changes or reads pixels, or draws at once, has to flush first to keep the order. driver_ records
 * the state last set, so repeated settings are skipped. Target 0 means the program's picture, but
 * between BeginOverlay and EndOverlay it means the front: the window, or front_ without one.
 * ShowPicture copies the picture there before anything else lands on it.
 */
#include "engine/gpu/gl_gpu.h"

#include <algorithm>
#include <array>
#include <cstddef>
#include <new>
#include <stdexcept>
#include <utility>

namespace engine {

namespace {

// Tested before a call's vertices are added, so a single larger call still goes through whole.
constexpr std::size_t MOST_GATHERED = 1 << 16;  // vertices; more are sent at once

struct Layout {
    GLenum stored, given, type;
};

// Pixels are handed over as whole bytes whatever is stored; the driver packs them into 16 bits
// where the format asks for it.
Layout LayoutOf(PixelFormat format) {
    switch (format) {
    case PixelFormat::Rgb24: return {GL_RGB8, GL_RGB, GL_UNSIGNED_BYTE};
    case PixelFormat::Rgb565: return {GL_RGB565, GL_RGB, GL_UNSIGNED_BYTE};
    case PixelFormat::Argb4444: return {GL_RGBA4, GL_RGBA, GL_UNSIGNED_BYTE};
    case PixelFormat::Argb32: break;
    }
    return {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE};
}

// Four bytes a pixel for every format: 2 by 3 pixels take 24. The sides must be checked first, as
// a negative one would turn into a huge size.
std::size_t ByteCount(PixelArea area) {
    return static_cast<std::size_t>(area.width) * static_cast<std::size_t>(area.height) * 4;
}

// Takes three of every four bytes, so 8 bytes of two pixels become 6.
std::vector<uint8_t> WithoutAlpha(std::span<const uint8_t> rgba) {
    std::vector<uint8_t> rgb(rgba.size() / 4 * 3);
    for (std::size_t from = 0, to = 0; to < rgb.size(); from += 4, to += 3) { std::copy_n(&rgba[from], 3, &rgb[to]); }
    return rgb;
}

// Into the bound texture.
void Upload(PixelFormat format, PixelArea area, std::span<const uint8_t> rgba) {
    const Layout layout = LayoutOf(format);
    // Rows of three-byte pixels need not end on a multiple of four: at a width of 3 a row has 9
    // bytes, and the default alignment would step 12.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    const auto upload = [&](const uint8_t* bytes) {
        glTexSubImage2D(GL_TEXTURE_2D, 0, area.x, area.y, area.width, area.height, layout.given, layout.type, bytes);
    };
    if (layout.given == GL_RGB) {
        // The temporary lives until the call returns, and by then GL has copied the bytes.
        upload(WithoutAlpha(rgba).data());
    } else {
        upload(rgba.data());
    }
}

void CheckArea(PixelArea area, int width, int height) {
    // Subtracts instead of adding, since x + width could overflow. In a texture 100 wide, a width
    // of 20 fits at x = 80 but not at 90. Empty areas pass.
    const bool fits = area.x >= 0 && area.y >= 0 && area.width >= 0 && area.height >= 0 &&
                      area.x <= width - area.width && area.y <= height - area.height;
    if (!fits) throw std::out_of_range("An area outside the texture");
}

// Whether the driver has to be told; `known` is what it has afterwards.
template <class T>
bool IsNew(std::optional<T>& known, const T& wanted) {
    // An empty record differs from every value, so after a reset the next setting reaches the
    // driver. Whoever gets true has to make the GL call, or the record is wrong from then on.
    return std::exchange(known, wanted) != wanted;
}

void SetBlend(Blend blend) {
    if (blend == Blend::Off) {
        glDisable(GL_BLEND);
        return;
    }
    glEnable(GL_BLEND);
    // Subtract takes the source from the destination in colour alone: 0.75 in the target and a
    // source of 0.5 with alpha 0.5 leave 0.75 - 0.25 = 0.5. Alpha is still added, with factors
    // that keep the target's own.
    glBlendEquationSeparate(blend == Blend::Subtract ? GL_FUNC_REVERSE_SUBTRACT : GL_FUNC_ADD, GL_FUNC_ADD);
    switch (blend) {
    case Blend::Off:
    // The separate factors for alpha let cover add up in a target: 0.5 over 0.5 gives 0.5 + 0.5 *
    // 0.5 = 0.75, where the colour's factors would give 0.5.
    case Blend::Over: glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA); break;
    case Blend::Add: glBlendFunc(GL_SRC_ALPHA, GL_ONE); break;
    case Blend::Subtract: glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE); break;
    // The source's colour is dropped and its alpha alone darkens the target: alpha 0.25 leaves
    // three quarters of the colour.
    case Blend::FadeDestination:
        glBlendFuncSeparate(GL_ZERO, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        break;
    case Blend::KeepDestination: glBlendFunc(GL_ZERO, GL_ONE); break;
    case Blend::Sum: glBlendFunc(GL_ONE, GL_ONE); break;
    // Multiplies the target's colour by the target's own alpha and keeps that alpha; the source
    // merely decides which pixels are touched.
    case Blend::MultiplyByAlpha: glBlendFuncSeparate(GL_ZERO, GL_DST_ALPHA, GL_ZERO, GL_ONE); break;
    }
}

void SetStencil(StencilUse use) {
    if (use == StencilUse::Off) {
        glDisable(GL_STENCIL_TEST);
        return;
    }
    glEnable(GL_STENCIL_TEST);
    if (use == StencilUse::InsideOnly) {
        // Passes where an earlier pass left something other than 0, and leaves the marks as they
        // are.
        glStencilFunc(GL_NOTEQUAL, 0, 0xFF);
        glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
    } else {
        // Marks with 1 or wipes with 0, but just where the depth test passes too: the third
        // operation is the one for that case.
        glStencilFunc(GL_ALWAYS, use == StencilUse::WriteOne ? 1 : 0, 0xFF);
        glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
    }
}

}  // namespace

GlGpu::GlGpu(bool has_window) : has_window_(has_window) {
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &max_texture_size_);
    // Stays on for good, therefore. A pass that wants no test gets GL_ALWAYS as its depth function
    // instead.
    glEnable(GL_DEPTH_TEST);  // depth is only written while it is tested
    glDisable(GL_DITHER);
    // The shared attributes use the offsets of Vertex, so a GatheredVertex has to begin with its
    // Vertex. MakeMesh leaves the layout and its buffer bound, and the fourth attribute is added
    // to them here.
    stream_ = MakeMesh(sizeof(GatheredVertex));
    glEnableVertexAttribArray(3);
    glVertexAttribPointer(3, 4, GL_FLOAT, GL_FALSE, sizeof(GatheredVertex),
                          reinterpret_cast<const void*>(offsetof(GatheredVertex, bounds)));
    // While bound, a sampler overrides the texture's own filter and wrap, so one texture can be
    // drawn both ways without changing it. Magnification is linear by default.
    glGenSamplers(1, &linear_sampler_);
    glSamplerParameteri(linear_sampler_, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glSamplerParameteri(linear_sampler_, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glSamplerParameteri(linear_sampler_, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

// Needs the GL context to be current still, as all of these are GL calls.
GlGpu::~GlGpu() {
    for (const auto& [id, surface] : surfaces_) Free(surface);
    for (const auto& [id, mesh] : meshes_) Free(mesh);
    Free(stream_);
    glDeleteSamplers(1, &linear_sampler_);
}

// Textures and targets

GlGpu::Surface GlGpu::MakeSurface(int width, int height, PixelFormat format, std::span<const uint8_t> rgba) {
    const PixelArea whole = {0, 0, width, height};
    if (width <= 0 || height <= 0) throw std::invalid_argument("A texture without pixels");
    if (!rgba.empty() && rgba.size() != ByteCount(whole)) throw std::invalid_argument("Not the bytes of a texture");
    Surface surface{.width = width, .height = height, .format = format};
    // Empties the queue of older errors, so that the one read below belongs to this texture's
    // storage.
    while (glGetError() != GL_NO_ERROR) {}
    glGenTextures(1, &surface.texture);
    BindTexture(surface.texture);
    // This storage can't be resized afterwards; another size needs another texture, which is why
    // BeginFrame makes a new picture.
    glTexStorage2D(GL_TEXTURE_2D, 1, LayoutOf(format).stored, width, height);
    const GLenum error = glGetError();
    if (error != GL_NO_ERROR) {
        // The surface is not in surfaces_ yet, so nothing else would release the texture.
        Free(surface);
        if (error == GL_OUT_OF_MEMORY) throw std::bad_alloc();
        throw std::invalid_argument("A texture too large for the GPU");
    }
    if (!rgba.empty()) Upload(format, whole, rgba);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return surface;
}

// Adds the framebuffer, if wished with depth and stencil.
void GlGpu::MakeDrawable(Surface& surface, bool with_depth) {
    glGenFramebuffers(1, &surface.framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, surface.framebuffer);
    // Bound directly, as a new name needs it anyway; the record has to follow, or Apply would skip
    // a binding that is needed.
    driver_.framebuffer = surface.framebuffer;
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, surface.texture, 0);
    if (!with_depth) return;
    glGenRenderbuffers(1, &surface.depth_stencil);
    glBindRenderbuffer(GL_RENDERBUFFER, surface.depth_stencil);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH24_STENCIL8, surface.width, surface.height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, surface.depth_stencil);
}

void GlGpu::Free(const Surface& surface) {
    glDeleteFramebuffers(1, &surface.framebuffer);
    glDeleteRenderbuffers(1, &surface.depth_stencil);
    glDeleteTextures(1, &surface.texture);
    // If 7 is bound and deleted, GL unbinds it and may name the next texture 7 as well; with the
    // old record BindTexture would then take the new one for bound.
    driver_ = {};  // its names are given out again
}

const GlGpu::Surface& GlGpu::Find(TextureId texture) const {
    const auto found = surfaces_.find(texture);
    if (found == surfaces_.end()) throw std::logic_error("No such texture");
    return found->second;
}

GlGpu::Surface& GlGpu::Find(TextureId texture) { return const_cast<Surface&>(std::as_const(*this).Find(texture)); }

TextureId GlGpu::CreateTexture(int width, int height, PixelFormat format, std::span<const uint8_t> rgba) {
    // The counter rises after the texture has been made, so a failure uses up no id. Meshes draw
    // their ids from the same counter.
    surfaces_.emplace(last_id_ + 1, MakeSurface(width, height, format, rgba));
    return ++last_id_;
}

void GlGpu::UpdateTexture(TextureId texture, PixelArea area, std::span<const uint8_t> rgba) {
    const Surface& surface = Find(texture);
    CheckArea(area, surface.width, surface.height);
    if (rgba.size() != ByteCount(area)) throw std::invalid_argument("Not the bytes of the area");
    // An empty area is allowed and changes nothing, so it need not break up the batches.
    if (rgba.empty()) return;
    Flush();  // what was drawn with the old pixels
    BindTexture(surface.texture);
    Upload(surface.format, area, rgba);
}

void GlGpu::SetSampling(TextureId texture, TextureFilter filter, TextureWrap wrap) {
    Surface& surface = Find(texture);
    // Batches look the texture up when they are sent, so those still waiting would be drawn with
    // the new filter.
    Flush();
    surface.has_dots = filter == TextureFilter::Point && wrap == TextureWrap::Clamp;
    BindTexture(surface.texture);
    const GLint gl_filter = filter == TextureFilter::Point ? GL_NEAREST : GL_LINEAR;
    const GLint gl_wrap = wrap == TextureWrap::Clamp ? GL_CLAMP_TO_EDGE : GL_REPEAT;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, gl_filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, gl_filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, gl_wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, gl_wrap);
}

void GlGpu::DeleteTexture(TextureId texture) {
    const auto found = surfaces_.find(texture);
    // Unknown ids are ignored, and BeginFrame and BeginOverlay rely on that: they pass 0 while
    // there is nothing to delete.
    if (found == surfaces_.end()) return;
    // Waiting batches name the texture by its id, and Find would throw for them once it is gone.
    Flush();
    Free(found->second);
    surfaces_.erase(found);
    if (place_.target == texture) place_.target = 0;
}

TextureId GlGpu::CreateTarget(int width, int height, PixelFormat format) {
    return AddTarget(width, height, format, true);
}

TextureId GlGpu::AddTarget(int width, int height, PixelFormat format, bool with_depth) {
    const TextureId target = CreateTexture(width, height, format, {});
    MakeDrawable(Find(target), with_depth);
    // New storage has undefined content, so it is cleared under a passing place; the caller's
    // target, viewport and scissor come back afterwards.
    const Place before = std::exchange(place_, {target, {}, {}});
    Clear({Colour{}, true, true});
    place_ = before;
    return target;
}

std::vector<uint8_t> GlGpu::ReadPixels(TextureId texture, PixelArea area) {
    // Within an overlay the front may not hold the picture yet, and the reader would get whatever
    // was there before.
    if (texture == 0) ShowPicture();
    Flush();
    // Stands for the window, whose framebuffer is 0 and which has no entry in surfaces_.
    const Surface screen = {.width = front_area_.width, .height = front_area_.height};
    const TextureId source = texture != 0 ? texture : in_overlay_ ? front_ : picture_;
    const Surface& surface = source != 0 ? Find(source) : screen;
    CheckArea(area, surface.width, surface.height);
    std::vector<uint8_t> rgba(ByteCount(area));
    if (rgba.empty()) return rgba;
    GLuint passing = 0;
    // GL reads pixels from framebuffers alone, so a texture that is no target borrows one for the
    // call.
    if (surface.texture != 0 && surface.framebuffer == 0) {  // a plain texture
        glGenFramebuffers(1, &passing);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, passing);
        glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, surface.texture, 0);
    } else {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, surface.framebuffer);
    }
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(area.x, area.y, area.width, area.height, GL_RGBA, GL_UNSIGNED_BYTE, rgba.data());
    glDeleteFramebuffers(1, &passing);
    // The record stands for drawing and reading together, but just the reading side was bound
    // here. Without the reset, Apply might skip a binding that is needed.
    driver_.framebuffer.reset();
    if (texture == 0) {  // a window may keep an alpha that nobody sees
        for (std::size_t i = 3; i < rgba.size(); i += 4) rgba[i] = 255;
    }
    return rgba;
}

// Where triangles go

void GlGpu::SetTarget(TextureId target) {
    // Also throws for an unknown id, through Find.
    if (target != 0 && Find(target).framebuffer == 0) throw std::logic_error("Not a target");
    place_.target = target;
}

// Needs no Flush: gathered vertices already went through the old view, and each batch keeps the
// place it was drawn to.
void GlGpu::SetView(const Matrix4& view, PixelArea viewport) {
    view_ = view;
    place_.viewport = viewport;
}

// Target 0 is resolved when a batch is sent, not when it is gathered. Batches must therefore be
// flushed before in_overlay_ changes, as BeginOverlay and EndOverlay do.
GLuint GlGpu::FramebufferOf(TextureId target) const {
    const TextureId real = target != 0 ? target : in_overlay_ ? front_ : picture_;
    return real != 0 ? Find(real).framebuffer : 0;
}

void GlGpu::BindTexture(GLuint texture) {
    if (IsNew(driver_.texture, texture)) glBindTexture(GL_TEXTURE_2D, texture);
}

void GlGpu::SetWrites(bool colour, bool depth) {
    if (IsNew(driver_.colour_write, colour)) glColorMask(colour, colour, colour, colour);
    if (IsNew(driver_.depth_write, depth)) glDepthMask(depth);
}

void GlGpu::Apply(const Place& place) {
    const GLuint framebuffer = FramebufferOf(place.target);
    if (IsNew(driver_.framebuffer, framebuffer)) glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    const PixelArea& view = place.viewport;
    if (IsNew(driver_.viewport, view)) glViewport(view.x, view.y, view.width, view.height);
    if (IsNew(driver_.scissors, place.scissor.has_value())) (place.scissor ? glEnable : glDisable)(GL_SCISSOR_TEST);
    if (place.scissor && IsNew(driver_.scissor, *place.scissor)) {
        const PixelArea& area = *place.scissor;
        // GL refuses a negative size and would keep the former rectangle; with 0 nothing is drawn,
        // as befits an empty area.
        glScissor(area.x, area.y, std::max(area.width, 0), std::max(area.height, 0));
    }
}

void GlGpu::Clear(const ClearValues& values) {
    if (!paints_) return;
    if (place_.target == 0) ShowPicture();
    Flush();
    // Without the scissor, so the whole target is cleared even while one is set. GL does not
    // confine a clear to the viewport either.
    Apply(Place{place_.target, place_.viewport, std::nullopt});
    // glClear obeys the write masks, and the last pass may have left them off.
    SetWrites(true, true);
    GLbitfield parts = 0;
    if (values.colour) {
        const Colour c = *values.colour;
        glClearColor(c.r, c.g, c.b, c.a);
        parts |= GL_COLOR_BUFFER_BIT;
    }
    if (values.depth) parts |= GL_DEPTH_BUFFER_BIT;
    if (values.stencil) parts |= GL_STENCIL_BUFFER_BIT;
    if (parts != 0) glClear(parts);
}

// Triangles

Sampling GlGpu::SamplingOf(const PassState& state) const {
    if (state.texture == 0) return Sampling::None;
    if (state.undo_multiply) return Sampling::Divided;
    const bool has_dots = Find(state.texture).has_dots;
    return has_dots && place_.target == 0 && state.texture != picture_ ? Sampling::EvenDots : Sampling::Plain;
}

// Widens the bounds of each corner to the texture area of its triangles. Corners at (0, 0), (0.5,
// 0) and (0.5, 0.25) all get {0, 0, 0.5, 0.25}; a corner shared by two triangles gets the union of
// both.
void GlGpu::FindBounds(std::span<const uint32_t> triangles) {
    for (; triangles.size() >= 3; triangles = triangles.subspan(3)) {
        for (const uint32_t corner : triangles.first(3)) {
            std::array<float, 4>& bounds = vertices_[corner].bounds;
            for (const uint32_t other : triangles.first(3)) {
                const Vertex& v = vertices_[other].vertex;
                bounds = {std::min(bounds[0], v.u), std::min(bounds[1], v.v), std::max(bounds[2], v.u),
                          std::max(bounds[3], v.v)};
            }
        }
    }
}

void GlGpu::Apply(const PassState& state, Sampling sampling, const Matrix4& matrix) {
    programs_.Use(state, sampling, matrix);
    // Sampler 0 gives the texture its own filter and wrap back.
    const GLuint sampler = sampling == Sampling::EvenDots ? linear_sampler_ : 0;
    if (IsNew(driver_.sampler, sampler)) glBindSampler(0, sampler);
    BindTexture(state.texture == 0 ? 0 : Find(state.texture).texture);
    if (IsNew(driver_.blend, state.blend)) SetBlend(state.blend);
    if (IsNew(driver_.stencil, state.stencil)) SetStencil(state.stencil);
    if (IsNew(driver_.depth_test, state.depth_test)) {
        glDepthFunc(state.depth_test == DepthTest::Always ? GL_ALWAYS : GL_LEQUAL);
    }
    SetWrites(state.colour_write, state.depth_write);
}

void GlGpu::Draw(const PassState& state, std::span<const Vertex> vertices, std::span<const uint32_t> indices,
                 const Matrix4& transform) {
    if (!paints_ || indices.empty()) return;
    // Before anything is gathered, as ShowPicture itself calls Draw and its triangles have to lie
    // beneath these.
    if (place_.target == 0) ShowPicture();
    // Checked against this call's own vertices: a larger index would reach into another call's
    // vertices or past the end.
    if (std::ranges::max(indices) >= vertices.size()) throw std::out_of_range("An index without its vertex");
    const Sampling sampling = SamplingOf(state);
    if (vertices_.size() + vertices.size() > MOST_GATHERED) Flush();
    // Just the last batch can be joined, which keeps the order of drawing. Sampling is not
    // compared, because it follows from the state and the place.
    if (batches_.empty() || batches_.back().state != state || batches_.back().place != place_) {
        batches_.push_back({state, place_, sampling, indices_.size(), 0});
    }
    batches_.back().index_count += indices.size();

    // The indices count from this call's first vertex: with 4 vertices gathered already, index 2
    // becomes 6.
    const uint32_t base = static_cast<uint32_t>(vertices_.size());
    static const Matrix4 UNCHANGED = Matrix4::Identity();
    // Transformed now, so that calls with different matrices can share a batch; Flush therefore
    // passes the identity.
    const Matrix4 matrix = transform == UNCHANGED ? view_ : view_ * transform;
    for (const Vertex& v : vertices) {
        const Vector3 p = matrix.Apply({v.x, v.y, v.z});
        // The bounds begin as the vertex's own point, which FindBounds can then widen.
        vertices_.push_back({{p.x, p.y, p.z, v.u, v.v, v.rgba}, {v.u, v.v, v.u, v.v}});
    }
    for (const uint32_t index : indices) indices_.push_back(base + index);
    if (sampling == Sampling::EvenDots) FindBounds(std::span(indices_).last(indices.size()));
}

void GlGpu::Flush() {
    if (batches_.empty()) return;
    // The layout has to be bound first, because the binding of the index buffer belongs to it. The
    // vertex buffer's binding does not and is made separately.
    glBindVertexArray(stream_.layout);
    glBindBuffer(GL_ARRAY_BUFFER, stream_.vertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices_.size() * sizeof(GatheredVertex)), vertices_.data(),
                 GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices_.size() * sizeof(uint32_t)), indices_.data(),
                 GL_STREAM_DRAW);
    for (const Batch& batch : batches_) {
        Apply(batch.place);
        Apply(batch.state, batch.sampling, Matrix4::Identity());
        // The offset is in bytes: a batch that starts at index 6 begins at 24.
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.index_count), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(batch.first_index * sizeof(uint32_t)));
    }
    // Clearing the vectors keeps their memory for the next batches.
    batches_.clear();
    vertices_.clear();
    indices_.clear();
}

GlGpu::Mesh GlGpu::MakeMesh(GLsizei stride) {
    Mesh mesh;
    glGenVertexArrays(1, &mesh.layout);
    glGenBuffers(1, &mesh.vertices);
    glGenBuffers(1, &mesh.indices);
    glBindVertexArray(mesh.layout);
    glBindBuffer(GL_ARRAY_BUFFER, mesh.vertices);
    // Recorded in the layout that is bound, so drawing later needs no more than the layout.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, mesh.indices);
    const auto attribute = [stride](GLuint place, GLint count, GLenum type, GLboolean normalised, std::size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, count, type, normalised, stride, reinterpret_cast<const void*>(offset));
    };
    attribute(0, 3, GL_FLOAT, GL_FALSE, offsetof(Vertex, x));
    attribute(1, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, u));
    // Normalised, so a byte of 255 reaches the shader as 1.0.
    attribute(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(Vertex, rgba));
    return mesh;
}

// driver_ holds no names of layouts or buffers, so it needs no reset here, unlike for surfaces.
void GlGpu::Free(const Mesh& mesh) {
    glDeleteVertexArrays(1, &mesh.layout);
    glDeleteBuffers(1, &mesh.vertices);
    glDeleteBuffers(1, &mesh.indices);
}

MeshId GlGpu::CreateMesh() {
    meshes_.emplace(++last_id_, MakeMesh(sizeof(Vertex)));
    return last_id_;
}

void GlGpu::UpdateMesh(MeshId id, std::span<const Vertex> vertices, std::span<const uint32_t> indices) {
    Mesh& mesh = meshes_.at(id);
    // Tested before the upload, so a refused update leaves the old mesh whole. Empty indices are
    // allowed and make DrawMesh draw nothing.
    if (!indices.empty() && std::ranges::max(indices) >= vertices.size()) {
        throw std::out_of_range("An index without its vertex");
    }
    glBindVertexArray(mesh.layout);
    glBindBuffer(GL_ARRAY_BUFFER, mesh.vertices);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(vertices.size_bytes()), vertices.data(), GL_STATIC_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size_bytes()), indices.data(),
                 GL_STATIC_DRAW);
    mesh.index_count = static_cast<GLsizei>(indices.size());
}

void GlGpu::DrawMesh(const PassState& state, MeshId id, const Matrix4& transform) {
    const Mesh& mesh = meshes_.at(id);
    if (!paints_ || mesh.index_count == 0) return;
    if (place_.target == 0) ShowPicture();
    // A mesh is drawn at once, so what was gathered earlier has to go out first or it would land
    // on top.
    Flush();
    Apply(place_);
    // The vertices stay untransformed on the GPU, so the matrix goes to the program. EvenDots is
    // no choice here: a mesh's layout lacks the attribute with the bounds.
    Apply(state, state.texture == 0 ? Sampling::None : Sampling::Plain, view_ * transform);
    glBindVertexArray(mesh.layout);
    glDrawElements(GL_TRIANGLES, mesh.index_count, GL_UNSIGNED_INT, nullptr);
}

// Needs no Flush, as batches hold copies of their vertices and refer to no mesh.
void GlGpu::DeleteMesh(MeshId id) {
    const auto found = meshes_.find(id);
    if (found == meshes_.end()) return;
    Free(found->second);
    meshes_.erase(found);
}

// The screen

void GlGpu::BeginFrame(int width, int height) {
    // A window holds the program back. Without one it would run ahead, and a GPU in software keeps megabytes of each
    // frame that it has not painted yet.
    if (!has_window_) glFinish();
    // The picture is kept from frame to frame and made anew when the size changes.
    const bool fits = picture_ != 0 && Find(picture_).width == width && Find(picture_).height == height;
    if (!fits) {
        DeleteTexture(picture_);
        picture_ = CreateTarget(width, height, PixelFormat::Rgb24);
    }
    // Outside an overlay this is the picture just found or made.
    SetTarget(0);
    SetScissor(std::nullopt);
    Clear({Colour{0, 0, 0, 1}, true, true});
}

void GlGpu::BeginOverlay(int width, int height) {
    Flush();
    place_before_overlay_ = place_;
    view_before_overlay_ = view_;
    const PixelArea area = {0, 0, width, height};
    // front_ becomes 0 when the size changes, and ShowPicture makes a new one when it is needed.
    if (area != front_area_) DeleteTexture(std::exchange(front_, 0));
    front_area_ = area;
    in_overlay_ = true;
    // The picture is copied with the first draw, clear or read of the front, not here.
    front_is_current_ = false;
    SetTarget(0);
    SetScissor(std::nullopt);
}

void GlGpu::EndOverlay() {
    // A window needs the picture even if nothing was drawn above it; without one the copy is
    // spared unless something asked for it.
    if (has_window_) ShowPicture();
    Flush();
    if (!has_window_) glFlush();  // it paints while the program updates
    in_overlay_ = false;
    place_ = place_before_overlay_;
    view_ = view_before_overlay_;
}

// Before anything is drawn above it, the program's picture goes to the front, like any other figure: the
// driver's own way to copy is slower.
void GlGpu::ShowPicture() {
    if (!in_overlay_ || front_is_current_) return;
    // Set before the copy, since Draw and Clear call ShowPicture again for target 0 and would
    // otherwise never come to an end.
    front_is_current_ = true;
    if (!has_window_ && front_ == 0) {
        front_ = AddTarget(front_area_.width, front_area_.height, PixelFormat::Rgb24, false);
    }
    // With the identity as view, corners from -1 to 1 fill the viewport exactly. The caller may be
    // in the midst of its own drawing, so its view and place are put back below.
    const Matrix4 view = std::exchange(view_, Matrix4::Identity());
    const Place place = std::exchange(place_, {0, front_area_, std::nullopt});
    static constexpr std::array<Vertex, 4> CORNERS = {
        {{-1, -1, 0, 0, 0}, {1, -1, 0, 1, 0}, {1, 1, 0, 1, 1}, {-1, 1, 0, 0, 1}}};
    static constexpr std::array<uint32_t, 6> INDICES = {0, 1, 2, 0, 2, 3};
    const PassState copy = {.texture = picture_, .blend = Blend::Off, .depth_test = DepthTest::Always};
    // Before the first BeginFrame there is no picture, and the front becomes black instead.
    if (picture_ == 0) {
        Clear({Colour{0, 0, 0, 1}, false, false});
    } else {
        Draw(copy, CORNERS, INDICES, Matrix4::Identity());
    }
    view_ = view;
    place_ = place;
}

}  // namespace engine
