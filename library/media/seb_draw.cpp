// Drawing the frames of a sprite set.
#include <algorithm>

#include "library/graphics/graphics.h"
#include "library/io/log.h"
#include "library/media/resource_manager.h"
#include "library/media/seb.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

constexpr int32_t EVERY_LAYER = -1;

uint32_t Opaque(uint32_t color) { return color | 0xFF000000; }

// How a piece is blended with what is there: translucent, light or shadow, by the alpha of its colour.
void PushBlend(Graphics& g, const Sprite& sprite) {
    auto alpha = static_cast<int32_t>(sprite.Color >> 24);
    if (g.GetRenderModeOperator() == Graphics::OP_REPL && g.GetRenderModeSrcRatio() != 255) {
        alpha = std::min(g.GetRenderModeSrcRatio() * alpha / 255, 255);
    }
    switch (sprite.Blend) {
    case 1: g.PushRenderMode(Graphics::OP_ADD, alpha, 255 - alpha); break;
    case 2: g.PushRenderMode(Graphics::OP_ADD, alpha, 255); break;
    case 3: g.PushRenderMode(Graphics::OP_SUB, alpha, 255); break;
    default: g.PushRenderMode(); break;
    }
}

}  // namespace

// --- One piece --------------------------------------------------------------------------------------------

Image* Seb::FindImage(const ImageList& img, int32_t texId) const {
    if (texId < 0) return nullptr;
    if (static_cast<std::size_t>(texId) < img.size()) return img[static_cast<std::size_t>(texId)].get();
    Log::Swallowed(name_ + " のテクスチャIDが画像配列の範囲外を指しています。" + std::to_string(texId) + "/" +
                   std::to_string(img.size()));
    return nullptr;
}

void Seb::DrawSprite(Graphics& g, float x, float y, std::array<float, 2> offset, const ImageList& img,
                     const CustomImages* customImages, const Sprite& sprite) {
    if (!sprite || sprite.TexId == TEXID_NONE || sprite.TexId < TEXID_LINE) return;
    const float dx = offset[0] + static_cast<float>(sprite.X), dy = offset[1] + static_cast<float>(sprite.Y);
    const bool has_matrix = g.CheckLocalMatrix();
    if (has_matrix) {
        g.PushMatrix(Matrix::Translate(dx, dy));
    } else {
        x += dx;
        y += dy;
    }
    const ScopeExit pop_matrix([&] {
        if (has_matrix) g.PopMatrix();
    });
    if (sprite.Blend != 0) PushBlend(g, sprite);
    const ScopeExit pop_blend([&] {
        if (sprite.Blend != 0) g.PopRenderMode();
    });

    const auto w = static_cast<float>(sprite.W), h = static_cast<float>(sprite.H);
    if (sprite.TexId >= 0) {
        Image* image = customImages ? customImages->Find(sprite.TexId) : nullptr;
        if (!image) image = FindImage(img, sprite.TexId);
        const int32_t flip =
            (sprite.ReverseU ? Graphics::FLIP_HORIZONTAL : 0) | (sprite.ReverseV ? Graphics::FLIP_VERTICAL : 0);
        if (flip != 0) g.SetFlipMode(flip);
        const ScopeExit reset_flip([&] {
            if (flip != 0) g.SetFlipMode(Graphics::FLIP_NONE);
        });
        g.DrawImage(image, x, y, sprite.U, sprite.V, sprite.W, sprite.H);
        return;
    }
    g.SetColor(Opaque(sprite.Color));
    if (sprite.TexId == TEXID_LINE) {
        g.DrawLine(x, y, x + w, y + h, 1);
    } else if (sprite.TexId == TEXID_RECT) {
        g.DrawRect(x, y, w, h);
    } else {
        g.FillRect(x, y, w, h);
    }
}

void Seb::Draw(Graphics& g, float x, float y, const ImageList& img, const Sprite& sprite) {
    DrawSprite(g, x, y, {}, img, nullptr, sprite);
}

void Seb::Draw(Graphics& g, float x, float y, const ImageList& img, const CustomImages& customImages,
               const Sprite& sprite) {
    DrawSprite(g, x, y, {}, img, &customImages, sprite);
}

// --- Frames -----------------------------------------------------------------------------------------------

// Into the set, keeping the mirror flag.
int32_t Seb::Wrap(int32_t frame) const { return frame / MIRRORED * MIRRORED + Mod(frame % MIRRORED, GetMaxFrame()); }

void Seb::DrawLayers(Graphics& g, float x, float y, std::array<float, 2> offset, const ImageList& img,
                     const CustomImages* customImages, int32_t frame, int32_t layer) {
    const int32_t first = layer == EVERY_LAYER ? 0 : layer;
    const int32_t end = layer == EVERY_LAYER ? GetLayersNum() : layer + 1;
    for (int32_t i = first; i < end; ++i) DrawSprite(g, x, y, offset, img, customImages, GetSprite(frame, i));
}

void Seb::DrawLayers(Graphics& g, float x, float y, std::array<float, 2> offset, int32_t frame, int32_t layer) {
    static const ImageList none;
    const std::shared_ptr<ResourceManager> package = Resource.lock();
    const CustomImages* custom = package && !package->CustomImages.IsEmpty() ? &package->CustomImages : nullptr;
    DrawLayers(g, x, y, offset, package ? package->img : none, custom, frame, layer);
}

void Seb::Draw(Graphics& g, float x, float y) {
    PushThisFrameRender();
    DrawLayers(g, x, y, {}, currentFrame_, EVERY_LAYER);
}

void Seb::Draw(Graphics& g, float x, float y, const ImageList& img, int32_t layer) {
    PushThisFrameRender();
    DrawLayers(g, x, y, {}, img, nullptr, currentFrame_, layer);
}

void Seb::Draw(Graphics& g, float x, float y, const ImageList& img, const CustomImages& customImages, int32_t layer) {
    PushThisFrameRender();
    DrawLayers(g, x, y, {}, img, &customImages, currentFrame_, layer);
}

void Seb::Draw(Graphics& g, float x, float y, int32_t frame, int32_t layer) {
    DrawLayers(g, x, y, {}, Wrap(frame), layer);
}

void Seb::DrawFrame(Graphics& g, float x, float y, const ImageList& img, int32_t frame, int32_t layer) {
    DrawLayers(g, x, y, {}, img, nullptr, frame, layer);
}

void Seb::DrawFrame(Graphics& g, float x, float y, const ImageList& img, const CustomImages& customImages,
                    int32_t frame, int32_t layer) {
    DrawLayers(g, x, y, {}, img, &customImages, frame, layer);
}

void Seb::DrawAnchor(Graphics& g, float x, float y, int32_t anchor) {
    PushThisFrameRender();
    DrawAnchor(g, x, y, currentFrame_, EVERY_LAYER, anchor);
}

void Seb::DrawAnchor(Graphics& g, float x, float y, int32_t frame, int32_t anchor) {
    DrawAnchor(g, x, y, frame, EVERY_LAYER, anchor);
}

void Seb::DrawAnchor(Graphics& g, float x, float y, int32_t frame, int32_t layer, int32_t anchor) {
    frame = Wrap(frame);
    DrawLayers(g, x, y, GetAnchorPosition(0, 0, frame, anchor), frame, layer);
}

// --- With depth -------------------------------------------------------------------------------------------

// How far the whole is moved from the depth of its place.
float Seb::GetShift(const PointF& position, float depth) {
    return DepthMethod ? depth - DepthMethod(position.X, position.Y) : 0;
}

template <class DrawLayer>
void Seb::ForEachRun(Graphics& g, const PointF& position, float depth, float shift, int32_t frame, DrawLayer draw) {
    for (const DepthInfo& run : GetDepthInfo(frame, 1)) {
        const auto x = static_cast<float>(run.x), y = static_cast<float>(run.y);
        g.SetDepth(DepthMethod ? shift + DepthMethod(position.X + x, position.Y + y)
                               : depth + static_cast<float>(run.depth));
        for (int32_t layer = run.start; layer <= run.GetLast(); ++layer) draw(layer);
    }
}

void Seb::RenderRuns(Graphics& g, const PointF& position, float depth, float shift, int32_t frame) {
    ForEachRun(g, position, depth, shift, frame,
               [&](int32_t layer) { Draw(g, position.X, position.Y - position.H, frame, layer); });
}

void Seb::RenderLayer(Graphics& g, const PointF& position, int32_t frame, int32_t layer) {
    if (layer == EVERY_LAYER) {
        RenderRuns(g, position, position.Y, 0, frame);
    } else {
        RenderLayer(g, position, position.Y, frame, layer);
    }
}

void Seb::RenderLayer(Graphics& g, const PointF& position, float depth, int32_t frame, int32_t layer) {
    if (layer == EVERY_LAYER) {
        RenderRuns(g, position, depth, GetShift(position, depth), frame);
    } else {
        g.SetDepth(depth);
        Draw(g, position.X, position.Y - position.H, frame, layer);
    }
}

void Seb::Render(Graphics& g, const PointF& position, float depth, int32_t frame, const DepthInfo& run) {
    const auto x = static_cast<float>(run.x), y = static_cast<float>(run.y);
    g.SetDepth(DepthMethod ? DepthMethod(position.X + x, position.Y + y) : depth + static_cast<float>(run.depth));
    for (int32_t layer = run.start; layer <= run.GetLast(); ++layer) {
        Draw(g, position.X, position.Y - position.H, frame, layer);
    }
}

void Seb::RenderAnchor(Graphics& g, const PointF& position, float depth, int32_t anchor) {
    PushThisFrameRender();
    RenderAnchor(g, position, depth, currentFrame_, EVERY_LAYER, anchor);
}

void Seb::RenderAnchor(Graphics& g, const PointF& position, float depth, int32_t frame, int32_t layer, int32_t anchor) {
    const auto draw = [&](int32_t one) { DrawAnchor(g, position.X, position.Y - position.H, frame, one, anchor); };
    if (layer == EVERY_LAYER) {
        ForEachRun(g, position, depth, GetShift(position, depth), frame, draw);
    } else {
        g.SetDepth(depth);
        draw(layer);
    }
}

}  // namespace library
