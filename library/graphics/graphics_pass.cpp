// From figures to the GPU: the passes that make up a render mode, and the batches of the screen.
#include <algorithm>

#include "engine/host.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/graphics/material_manager.h"
#include "library/graphics/mesh_manager.h"
#include "library/graphics/offscreen.h"
#include "library/io/log.h"
#include "library/io/system/profiler.h"
#include "library/types/scope_exit.h"

namespace library {

// --- Passes --------------------------------------------------------------------------------------------

Graphics::RenderPasses Graphics::GetRenderPass(Image* image) const {
    RenderPasses passes;
    const auto add = [&passes](const RenderPass& pass) { passes.list[passes.count++] = pass; };
    if (renderForceMaterial_) {
        // A default pass sets no mode, so the current render mode stays as it is.
        add({});
        return passes;
    }

    const auto [op, src, dst] = renderMode_;
    if (renderMode_.IsReplace() || setFigureClip_ || (op != OP_ADD && op != OP_SUB)) {
        // Nothing of the background is mixed in by a ratio here, so the strength goes into the
        // colour: src 128 darkens it to about half.
        add({.colorRatio = src});
    } else if (src + dst == 255) {
        // The usual mix, such as 100 and 155, fits one blend by alpha.
        add({.mode = renderMode_, .alphaRatio = src});
    } else {  // first weakens the background, then adds the figure
        // For src 200 and dst 100 the first pass is 0, 100 with alpha 155, and the second 200, 255
        // with alpha 200. With dst 255 the first falls away, with src 0 the second.
        if (dst < 255) add({.mode = RenderMode{op, 0, dst}, .alphaRatio = 255 - dst});
        if (src >= 1) add({.mode = RenderMode{op, src, 255}, .alphaRatio = src});
    }

    if (image && !IsRenderGUIMode() && image->GetAlphaType() == Image::ALPHATYPE_OPATRANS) {
        // The count is taken before the loop because add raises it. Passes A and B become A1 B1 A2
        // B2: all of the first order come before those of the second.
        const std::size_t count = passes.count;
        for (std::size_t i = 0; i < count; ++i) {
            passes.list[i].opaqueTransOrder = 1;
            add(passes.list[i]);
            passes.list[count + i].opaqueTransOrder = 2;
        }
    }
    return passes;
}

// Keeps the old modes and sets those of the pass in the Graphics itself, where GetMaterial reads
// them.
Graphics::PassScope::PassScope(Graphics& g, const RenderPass& pass)
    : g_(g), pass_(pass), renderMode_(g.renderMode_), blendMode_(g.blendMode_) {
    if (!pass.mode) return;
    g.renderMode_ = *pass.mode;
    // This pass adds no figure, it just takes away from the background. A colour to blend with has
    // no place in it.
    const bool weakens = pass.mode->src == 0 && pass.mode->dst <= 254;
    if (weakens && g.blendMode_.mode == BLEND_COLOR) g.blendMode_ = {};
}

// Puts back both modes even if the pass changed neither. Scopes must therefore end in the reverse
// order of their start.
Graphics::PassScope::~PassScope() {
    g_.renderMode_ = renderMode_;
    g_.blendMode_ = blendMode_;
}

// Brings the ratios of the pass into the colour, and the light if one is set. Light scales red,
// green and blue by its colour and its alpha; the alpha of the figure is left to the ratio.
Graphics::Colour Graphics::PassScope::ImageColor(Colour color) const {
    const float ratio = static_cast<float>(pass_.colorRatio) / 255;
    color = {color.r * ratio, color.g * ratio, color.b * ratio, color.a * static_cast<float>(pass_.alphaRatio) / 255};
    if (g_.blendMode_.mode != BLEND_LIGHT) return color;
    const Colour light = ArgbToColor(g_.blendMode_.argb);
    return {color.r * light.r * light.a, color.g * light.g * light.a, color.b * light.b * light.a, color.a};
}

Graphics::Colour Graphics::PassScope::ShapeColor(Colour color) const {
    if (g_.blendMode_.mode == BLEND_COLOR) {
        const Colour blend = ArgbToColor(g_.blendMode_.argb);
        // The alpha of the blend colour is the weight: from 0.2 to 1 at 0.5 gives 0.6. The figure
        // keeps its own alpha.
        const auto mix = [&blend](float from, float to) { return to * blend.a + from * (1 - blend.a); };
        color = {mix(color.r, blend.r), mix(color.g, blend.g), mix(color.b, blend.b), color.a};
    }
    return ImageColor(color);
}

Material& Graphics::PassScope::GetMaterial(Image* image, float alpha, bool white) const {
    MaterialManager& materials = MaterialManager::GetInstance();
    // A forced material comes before all else: render mode, blending and the order of the pass are
    // not asked.
    if (g_.renderForceMaterial_) return materials.GetMaterial(*g_.renderForceMaterial_, image);
    return materials.GetMaterial(g_, image, alpha, white, false, pass_.opaqueTransOrder);
}

// --- Figures -------------------------------------------------------------------------------------------

engine::PassState Graphics::BeginDraw(const Material& material) const {
    engine::PassState state = material.GetPassState();
    engine::Gpu& gpu = *engine::GetHost().gpu;
    std::optional<engine::PixelArea> scissor;
    // On the screen, target and view are set for each figure, as others may have changed them in
    // between. Elsewhere they are left as they are.
    if (isGUI_) {
        const auto width = static_cast<float>(width_), height = static_cast<float>(height_);
        gpu.SetTarget(0);
        gpu.SetView(engine::Matrix4::Orthographic(0, width, 0, height, 0, -100), {0, 0, width_, height_});
    }
    // If the clip is a plain rectangle, a scissor does the work of the stencil.
    if (!offscreen_ && state.stencil == engine::StencilUse::InsideOnly && scissor_) {
        state.stencil = engine::StencilUse::Off;
        // The scissor counts from below: with top_ 600 and a clip that ends at 200, it starts at
        // 400. A clip turned inside out gives an empty area, not a negative one.
        scissor = {scissor_->left, top_ - scissor_->bottom, std::max(scissor_->Width(), 0),
                   std::max(scissor_->Height(), 0)};
    }
    // Called without an area too, so that the scissor of an earlier figure does not stay.
    gpu.SetScissor(scissor);
    return state;
}

void Graphics::DrawNow(const Material& material, std::span<const engine::Vertex> vertices,
                       std::span<const uint32_t> indices) const {
    engine::GetHost().gpu->Draw(BeginDraw(material), vertices, indices, engine::Matrix4::Identity());
}

void Graphics::AddFigure(Material& material, std::span<const engine::Vertex> vertices,
                         std::span<const uint32_t> indices, std::string_view name) {
    // Outside GUI mode the figure waits in its batch until the next flush. In GUI mode it is drawn
    // at once, and logged here.
    if (!IsRenderGUIMode()) return GetMeshManager().GetMeshBuilder(material).Add(vertices, indices);
    DrawNow(material, vertices, indices);
    if (Log::IsLoggingDrawCall) Log::AddLogDrawCall(name, 1);
}

// --- Batches of the screen -----------------------------------------------------------------------------

void Graphics::BeginGLRender(bool clipEnable) {
    if (!isGUI_) return;
    if (glRender_) {
        // Must come before the matrix is reset, since waiting figures are drawn with the glMatrix_
        // of the moment they are flushed.
        FlushGLRender();
    } else {
        for (const auto& manager : meshManList_) {
            if (manager) manager->BeginMesh();
        }
        glTextCount_ = 0;
        glRender_ = true;
    }
    ++glRenderCount_;
    glMatrix_ = engine::Matrix4::Identity();
    PushClipEnable(clipEnable);
}

void Graphics::EndGLRender(bool force) {
    if (!glRender_) return;
    PopClipEnable();
    // An inner end leaves the figures in their batches for the outer one. With force, all levels
    // end at once.
    if (--glRenderCount_ > 0 && !force) return;
    // Runs after the flush below, which does nothing once glRender_ is false. The cache goes too,
    // as its builders belong to the batch now closed.
    const ScopeExit close([this] {
        glRenderCount_ = 0;
        glRender_ = false;
        ResetRenderCache();
    });
    FlushGLRender();
}

bool Graphics::HasFigures() const {
    return std::ranges::any_of(meshManList_, [](const auto& manager) { return manager && !manager->IsEmpty(); });
}

// Draws what has gathered and opens the batches again, so that figures can be added straight
// afterwards. With meshOnly the texts stay in their list for a later flush.
void Graphics::FlushGLRender(bool meshOnly) {
    if (!glRender_ || (glTextCount_ == 0 && !HasFigures())) return;
    const SampleScope sample("FlushGLRender");
    // Brings the camera depth into the range from 0 to -100 that BeginDraw sets for the screen:
    // half of DEPTH_MAX gives -50.
    const auto depth = static_cast<float>(cameraDepth_ * -100 / MeshManager::DEPTH_MAX);
    const engine::Matrix4 transform = glMatrix_ * engine::Matrix4::Translation(0, 0, depth);
    for (const auto& manager : meshManList_) {
        if (!manager) continue;
        manager->EndMesh();
        manager->RenderMesh(transform);
    }
    // Texts come after all meshes and so lie over the figures of the same batch.
    if (!meshOnly) DrawGLTexts();
    // The next batch starts with a fresh depth; otherwise figures drawn here could hide it.
    ClearDepth();
    for (const auto& manager : meshManList_) {
        if (manager) manager->BeginMesh();
    }
}

void Graphics::DrawGLTexts() {
    if (glTextCount_ == 0) return;
    // The clip is copied before the loop changes it. The count goes back to 0 while the entries
    // stay in the list.
    const ScopeExit restore([this, clip = clipRegion_] {
        glTextCount_ = 0;
        clipRegion_ = clip;
    });
    for (std::size_t i = 0; i < glTextCount_; ++i) {
        const GLText& text = glTextList_[i];
        // Each text is drawn with the clip kept in its entry, not with the one in force at the
        // flush.
        clipRegion_ = text.clip;
        UpdateGUIGroup();
        engine::GetHost().gui.DrawLabel(text.face, text.text, text.size, text.style, text.x, text.y, text.argb);
        if (Log::IsLoggingDrawCall) Log::AddLogDrawCall("* DrawString", 1);
    }
}

// Clears the current target: the offscreen if there is one, else the picture, else the screen.
void Graphics::GLClear(bool clearDepth, bool clearColor, bool clearStencil, uint32_t color) {
    engine::ClearValues values;
    values.depth = clearDepth;
    values.stencil = clearStencil;
    if (color == WHITE) color = BLACK;
    if (clearColor) values.colour = ArgbToColor(color);
    if (Log::IsLoggingDrawCall) Log::AddLogDrawCall("* GLClear", 1);
    if (offscreen_) return offscreen_->ClearTarget(values);
    if (render_) {  // it takes its figures in batches, each with a depth and a stencil of its own
        // Figures that were added before the clear must reach the picture first, or they would
        // appear on top of it.
        FlushImage();
        if (clearColor) render_->Clear(color);
        if (clearStencil) pictureClip_.clear();
        return;
    }
    engine::Gpu& gpu = *engine::GetHost().gpu;
    gpu.SetTarget(0);
    gpu.Clear(values);
}

// Of the target that is being drawn.
void Graphics::ClearDepth() const {
    engine::Gpu& gpu = *engine::GetHost().gpu;
    if (isGUI_) gpu.SetTarget(0);
    gpu.Clear({.depth = true});
    if (Log::IsLoggingDrawCall) Log::AddLogDrawCall("* GLClear", 1);
}

// --- A picture -----------------------------------------------------------------------------------------

void Graphics::FlushImage() {
    if (!render_ || !render_->GetImage() || !HasFigures()) return;
    // While a clip is being set, its figures are kept and not painted.
    if (setFigureClip_) return KeepClipFigures();
    Offscreen::Render(*render_, [this](Graphics&, const Offscreen& target) {
        // The picture is the upper left part of the target.
        const auto width = static_cast<float>(width_), height = static_cast<float>(height_);
        // The target may be taller than the picture, and y counts upwards. With heights 256 and
        // 200, place lifts everything by 56, so that the upper edges meet.
        top_ = target.GetHeight();
        const auto place = engine::Matrix4::Translation(0, static_cast<float>(top_ - height_), 0);
        const Corners whole = {{{0, height, 0, 0, 1}, {width, height, 0, 1, 1}, {width, 0, 0, 1, 0}, {}}};
        engine::PassState as_it_was;
        as_it_was.texture = render_->GetImage()->Id();
        // Without blending, the old pixels arrive unchanged, their alpha included.
        as_it_was.blend = engine::Blend::Off;
        engine::GetHost().gpu->Draw(as_it_was, whole, QUAD_INDICES, place);
        // Each flush has a new stencil, so the clip is drawn again before the figures that depend
        // on it.
        DrawClipFigures(place);
        for (const auto& manager : meshManList_) {
            if (!manager) continue;
            manager->EndMesh();
            manager->RenderMesh(place);
            manager->BeginMesh();
        }
        return true;
    });
}

}  // namespace library
