// Chips as polygons whose corners take the light of the map's corners, so that lamplight fades smoothly over the ground.
#include <algorithm>

#include "framework/map/model_core.h"
#include "framework/map/vf_map.h"
#include "framework/map/vf_map_chip.h"
#include "library/graphics/graphics.h"
#include "library/graphics/mesh_builder.h"
#include "library/media/seb.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Graphics;

namespace {

// Draws the layers of a model as textured diamonds, each corner coloured by a chip of the map, so
// that neighbours agree on the colour where they meet. DrawShadeChip first sets plain render and
// blend modes, then hands each layer with a texture to DrawDiamond. That crops the piece to the
// size of a chip, builds the corners and sends them off through DrawPolygon. The shade chooses the
// halves, and its style whether the part above the diamond is drawn too.
constexpr float MARGIN = 0.3f;  // against seams between neighbours

struct Vertex {
    float x, y, u, v;
    uint32_t color;
};

// A triangle or a quad.
void DrawPolygon(Graphics& g, library::Image* image, std::initializer_list<Vertex> vertices) {
    // A fan around the first vertex, so the corners must come in order around the shape. Three of
    // them use 3 indices and four use 6, by count * 3 − 6; the arrays hold no more than four.
    static constexpr std::array<int32_t, 6> INDICES = {0, 1, 2, 0, 2, 3};
    std::array<float, 12> places{};
    std::array<float, 8> texels{};
    std::array<uint32_t, 4> colors{};
    std::size_t count = 0;
    for (const Vertex& vertex : vertices) {
        places[count * 3] = vertex.x;
        places[count * 3 + 1] = vertex.y;
        texels[count * 2] = vertex.u;
        texels[count * 2 + 1] = vertex.v;
        colors[count++] = vertex.color;
    }
    g.DrawPolygons(image, {places.data(), count * 3}, {texels.data(), count * 2}, {colors.data(), count},
                   {INDICES.data(), count * 3 - 6});
}

uint32_t GetCornerColor(const VfMapChip& mc, int32_t dx, int32_t dy) {
    // Beyond the edge of the map the chip's own colour stands in.
    const VfMapChip* const cell = mc.Map()->GetChipFromLocation(mc.Xi() + dx, mc.Yi() + dy);
    return static_cast<uint32_t>((cell ? *cell : mc).GetPointColor());
}

// Leaves the lower right part of a piece that is as large as a chip. Returns how much was cut off above.
int32_t CropToChip(library::Sprite& sprite, library::Size chip) {
    // For a chip of 64 by 32, a piece of 64 by 48 at (0, −16) loses its upper 16 rows: it ends at
    // Y = 0 with H = 32, and 16 is returned. A piece at (0, 0) is left whole.
    if (sprite.X == 0 && sprite.Y == 0) return 0;
    const int32_t wider = std::max(sprite.W - chip.Width, 0), higher = std::max(sprite.H - chip.Height, 0);
    sprite.U += wider, sprite.X += wider, sprite.W -= wider;
    sprite.V += higher, sprite.Y += higher, sprite.H -= higher;
    return higher;
}

void DrawDiamond(Graphics& g, library::Image* image, float x, float y, library::Sprite sprite, const ChipShade& shade) {
    const VfMapChip& mc = library::Deref(shade.chip);
    const auto above = static_cast<float>(CropToChip(sprite, library::Deref(mc.Map()).GetViewMode().ChipSize));
    // The diamond is at most half as high as wide, less one: 31 for a width of 64.
    const auto w = static_cast<float>(sprite.W), h = static_cast<float>(std::min(sprite.H, sprite.W / 2 - 1));
    const auto u = static_cast<float>(sprite.U), v = static_cast<float>(sprite.V);
    x += static_cast<float>(sprite.X);
    y += static_cast<float>(sprite.Y);

    Vertex top{x + w / 2, y - MARGIN, u + w / 2, v, GetCornerColor(mc, 0, 0)};
    Vertex right{x + w + MARGIN, y + h / 2, u + w, v + h / 2, GetCornerColor(mc, 1, 0)};
    Vertex bottom{x + w / 2, y + h + MARGIN, u + w / 2, v + h, GetCornerColor(mc, 1, 1)};
    Vertex left{x - MARGIN, y + h / 2, u, v + h / 2, GetCornerColor(mc, 0, 1)};
    // Only the texture is mirrored. Places and colours stay, since the light belongs to the map.
    if (sprite.ReverseU) std::swap(left.u, right.u);
    if (sprite.ReverseV && shade.left && shade.right) std::swap(top.v, bottom.v);
    if (shade.left && shade.right) DrawPolygon(g, image, {top, right, bottom, left});
    else if (shade.left) DrawPolygon(g, image, {top, bottom, left});
    else DrawPolygon(g, image, {top, right, bottom});
    if (shade.style == ShadeStyles::Point || above == 0 || sprite.ReverseU || sprite.ReverseV) return;

    // From the diamond's two upper sides up to the top of the picture.
    const bool step = std::exchange(library::MeshBuilder::DepthStepEnable, false);
    const library::ScopeExit restore([step] { library::MeshBuilder::DepthStepEnable = step; });
    const auto raised = [&](const Vertex& foot) {
        return Vertex{foot.x, y - above - MARGIN, foot.u, v - above, foot.color};
    };
    // Takes back the margin. The raised corners do not use this value, as they count from y.
    top.y = y;
    if (shade.left) DrawPolygon(g, image, {raised(left), raised(top), top, left});
    if (shade.right) DrawPolygon(g, image, {raised(top), raised(right), right, top});
}

}  // namespace

void ModelCore::DrawShadeChip(Graphics& g, float x, float y, int32_t frame, int32_t layer,
                              const ChipShade& shade) const {
    const library::Seb* const seb = GetSeb();
    if (!seb || (!shade.left && !shade.right)) return;

    // Pushed only where the present mode differs, and popped in reverse order under the same
    // conditions.
    const bool blends = g.GetRenderModeOperator() != Graphics::OP_REPL || g.GetRenderModeSrcRatio() < 255;
    const bool tints = g.GetBlendMode() != Graphics::BLEND_NONE;
    if (blends) g.PushRenderMode(Graphics::OP_REPL, 255, 0);
    if (tints) g.PushBlendMode(Graphics::BLEND_NONE, 0);
    const library::ScopeExit restore([&] {
        if (tints) g.PopBlendMode();
        if (blends) g.PopRenderMode();
    });

    // A layer of 3 runs from 3 to below 4; −1 runs from 0 over all.
    const int32_t end = layer == -1 ? seb->GetLayersNum() : layer + 1;
    for (layer = std::max(layer, 0); layer < end; ++layer) {
        const library::Sprite sprite = seb->GetSprite(frame, layer);
        if (sprite.TexId < 0) continue;
        DrawDiamond(g, library::At(*GetImageList(), sprite.TexId).get(), x, y, sprite, shade);
    }
}

}  // namespace framework
