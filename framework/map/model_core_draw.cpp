// Drawing models: at a point, and into the map with a depth for each piece. Nothing here takes memory.
#include <algorithm>

#include "framework/map/model_core.h"
#include "framework/map/vf_map.h"
#include "framework/map/vf_map_chip.h"
#include "library/graphics/graphics.h"
#include "library/io/system/profiler.h"
#include "library/media/resource_manager.h"

namespace framework {

using library::DepthInfo;
using library::Graphics;
using library::Point;
using library::Seb;

namespace {

// Draws models in two ways. The Draw methods work at the depth the graphics already has, while the
// Render methods set one for each strip or half of the picture. The overloads that take a chip put
// its light around the work and pass on to those that take a point. A single cell under a large
// building is the exception: Render then sets the depths itself and goes back to Draw. Pen,
// StripClip and SurfaceLight undo in their destructors what they pushed, so their scopes decide
// what is in force for which call.
constexpr int32_t ALL_LAYERS = -1;
constexpr int32_t FAR = 1000;  // beyond any picture

constexpr float Real(int32_t value) { return static_cast<float>(value); }

// Where something is drawn. Matrices act about that point, so under one it stays and a translation is pushed.
class [[nodiscard]] Pen {
public:
    Pen(Graphics& g, float at_x, float at_y) : x(at_x), y(at_y), g_(g) {}
    ~Pen() {
        for (; pushed_ > 0; --pushed_) g_.PopMatrix();
    }
    Pen(const Pen&) = delete;
    Pen& operator=(const Pen&) = delete;

    // Read x and y again after each move: without a matrix they change, under one they stay and
    // the matrix does the shifting. From x = 5, Move(10, 0) gives x = 15 in the first case and
    // leaves 5 in the second. The pushes are counted, so that the destructor pops just as many.
    void Move(float dx, float dy) {
        if (g_.CheckLocalMatrix()) {
            g_.PushMatrix(library::Matrix::Translate(dx, dy));
            ++pushed_;
        } else {
            x += dx;
            y += dy;
        }
    }

    float x, y;

private:
    Graphics& g_;
    int pushed_ = 0;
};

// While it lives, pictures are cut to an upright strip around the height y; without a width they are not.
class [[nodiscard]] StripClip {
public:
    // A width of 0 leaves g_ null, and the destructor then pops nothing. Otherwise the strip
    // reaches from y − 1000 to y + 1000, so in practice only the sides cut.
    StripClip(Graphics& g, int32_t x, int32_t y, int32_t width) : g_(width != 0 ? &g : nullptr) {
        if (g_) g.PushImageClip(Real(x), Real(y - FAR), Real(width), 2 * FAR);
    }
    ~StripClip() {
        if (g_) g_->PopImageClip();
    }
    StripClip(const StripClip&) = delete;
    StripClip& operator=(const StripClip&) = delete;

private:
    Graphics* g_;
};

// While it lives, all is drawn in the light of the cell, if the style asks for that.
class [[nodiscard]] SurfaceLight {
public:
    SurfaceLight(Graphics& g, const VfMapChip& mc, ShadeStyles style, int32_t emissive) {
        // Leaves g_ null, so nothing is popped later. A SurfaceColor of −1 is skipped only while
        // no blend mode is active; under an active one the light is pushed even then.
        if (style != ShadeStyles::Surface || (g.GetBlendMode() == Graphics::BLEND_NONE && mc.SurfaceColor == -1))
            return;
        g.PushBlendMode(Graphics::BLEND_LIGHT, static_cast<uint32_t>(mc.GetSurfaceColor(emissive)));
        g_ = &g;
    }
    ~SurfaceLight() {
        if (g_) g_->PopBlendMode();
    }
    SurfaceLight(const SurfaceLight&) = delete;
    SurfaceLight& operator=(const SurfaceLight&) = delete;

private:
    Graphics* g_ = nullptr;
};

// How far the box from `low` to `high` moves for the anchor to lie at 0. `first` is the bit of its low end.
float GetAnchorShift(int32_t anchor, int32_t first, int32_t low, int32_t high) {
    // Three neighbouring bits stand for low end, middle and high end. The middle is tested first
    // and wins if several are set; without any the box stays. For a box from −32 to 64 the shifts
    // are −16 for the middle, 32 for the low end and −64 for the high one.
    if (anchor & first << 1) return -Real(low) - Real(high - low) / 2;
    if (anchor & first) return -Real(low);
    return anchor & first << 2 ? -Real(high) : 0;
}

void MoveToAnchor(Pen& pen, const VfMap& map, library::Size size, int32_t anchor) {
    // The anchor cell is (0, 0) and the others lie at negative places behind it. For a size of 2
    // by 3 the box takes its left from cell (−1, 0), its right from (0, −2), its top from (−1, −2)
    // and its bottom from the anchor cell itself.
    const int32_t left = map.GetCellPosition(1 - size.Width, 0).X;
    const int32_t right = map.GetCellPosition(0, 1 - size.Height).X + map.SIZE_W();
    const int32_t top = map.GetCellPosition(1 - size.Width, 1 - size.Height).Y;
    pen.Move(GetAnchorShift(anchor, Graphics::ANCHOR_LEFT, left, right),
             GetAnchorShift(anchor, Graphics::ANCHOR_TOP, top, map.SIZE_H()));
}

// Below each cell; the pen then stands on top of it.
void DrawGround(Graphics& g, Pen& pen, const VfMap& map, library::Size size, const ModelCore& ground, int32_t shift) {
    // Without a picture the loop does not run, but the pen is still raised below by the ground's
    // height.
    Seb* const seb = ground.GetSeb();
    for (int32_t xi = 1 - size.Width; seb && xi <= 0; ++xi) {
        for (int32_t yi = 1 - size.Height; yi <= 0; ++yi) {
            const Point cell = map.GetCellPosition(xi, yi);
            // A pen for each cell, so that its translation is popped before the next cell and
            // shifts do not add up.
            Pen at(g, pen.x, pen.y);
            at.Move(Real(cell.X + shift), Real(cell.Y));
            seb->Draw(g, at.x, at.y, ground.frame_, ALL_LAYERS);
        }
    }
    // Moves the caller's own pen, which is why the ground has to come before the model. One height
    // serves for all cells.
    if (const auto* set = ground.GetFrameSet(ground.frame_)) pen.Move(0, -Real(set->Height[0][0]));
}

// One layer of a model or of one of its objects.
struct Piece {
    Seb* seb;
    // The key decides the order of drawing, lower ones first. The shift moves a mirrored object
    // sideways.
    int32_t frame, layer, key, shift;
};

// Keeps the pieces in the order of their keys, and equal ones in that of their coming.
void AddPieces(std::vector<Piece>& pieces, Piece piece, int32_t ignore_depth) {
    // A marker layer changes the key for the layers after it, up to the next marker; one whose Y
    // equals ignore_depth changes nothing. Since upper_bound inserts behind equal keys, layers
    // with the same key keep their order.
    for (piece.layer = 0; piece.layer < piece.seb->GetLayersNum(); ++piece.layer) {
        const library::Sprite sprite = piece.seb->GetSprite(piece.frame, piece.layer);
        if (sprite.TexId == Seb::TEXID_HIDERECT && sprite.Y != ignore_depth) piece.key = sprite.Y;
        if (sprite.TexId >= 0) pieces.insert(std::ranges::upper_bound(pieces, piece.key, {}, &Piece::key), piece);
    }
}

// Of the unmarked pieces of a model whose picture lies at (x, y); each adds its own.
float GetBaseDepth(const VfMap& map, int32_t x, int32_t y, DepthLayer layer) {
    // Outside Delux the height on the map is itself the depth. In Delux the middle of the cell at
    // (x, y) is looked up, since its corner could fall into a neighbour.
    if (map.DepthMode() != DepthModes::Delux) return Real(y);
    return map.GetDepthLocation(map.GetCellLocation(Real(x + map.SIZE_W() / 2), Real(y + map.SIZE_H() / 2), false),
                                layer);
}

}  // namespace

// --- At the present depth ---------------------------------------------------------------------------------

void ModelCore::Draw(Graphics& g, const Point& at, int32_t frame, const VfMap& map, int32_t anchor,
                     const ModelCore* ground, bool drawObjects, const ChipShade& shade) const {
    Pen pen(g, Real(at.X), Real(at.Y - at.H));
    const int32_t mirror_shift = Seb::IsFlipFrame(frame) ? map.SIZE_W() : 0;
    // The steps depend on their order: the anchor moves what the mirror shift has placed, and the
    // ground takes that shift back by its negative, as its own frame is not the mirrored one.
    if (mirror_shift != 0) pen.Move(Real(mirror_shift), 0);
    if (anchor != 0) MoveToAnchor(pen, map, GetSize(frame), anchor);
    if (ground) DrawGround(g, pen, map, GetSize(frame), *ground, -mirror_shift);
    // With objects the markers become an order of drawing instead of depths, and the shade is not
    // passed on.
    if (drawObjects) return DrawWithObjects(g, pen.x, pen.y, frame, map);

    Seb* const seb = GetSeb();
    if (!seb) return;
    const auto draw = [&](int32_t layer) {
        shade.IsByCorners() ? DrawShadeChip(g, pen.x, pen.y, frame, layer, shade)
                            : seb->Draw(g, pen.x, pen.y, frame, layer);
    };
    for (const DepthInfo& run : seb->GetDepthInfo(frame, 1, Seb::DEFAULT, map.Setting->IgnoreDepth)) {
        // Marked runs are relative to the depth found here, which is put back after each so that
        // they do not add up. At depth 10 a run marked 5 is drawn at 15; one marked −1000 counts
        // as −100 and is drawn at −90.
        const float depth = g.GetDepth();
        if (!run.isDefaultDepth) g.SetDepth(depth + (run.depth == -1000 ? -100 : Real(run.depth)));
        for (int32_t layer = run.start; layer <= run.GetLast(); ++layer) draw(layer);
        if (!run.isDefaultDepth) g.SetDepth(depth);
    }
}

// There may be no depth buffer, as in a menu: the order of drawing must do.
void ModelCore::DrawWithObjects(Graphics& g, float x, float y, int32_t frame, const VfMap& map) const {
    // Far below usual markers, so that unmarked layers come first. Around it, Back objects get
    // −10001 and Front ones −9999, which puts them just behind and just before the model's
    // unmarked layers.
    constexpr int32_t UNMARKED = -10000;
    // Kept between calls for its memory, hence the clear. One call at a time may use it.
    static std::vector<Piece> pieces;
    pieces.clear();

    const int32_t ignore_depth = map.Setting->IgnoreDepth;
    if (Seb* const seb = GetSeb()) AddPieces(pieces, {seb, frame, 0, UNMARKED, 0}, ignore_depth);
    if (const ChipStructure::FrameSet* const set = GetFrameSet(frame)) {
        const bool mirrored = set->Parent->IsFlip(frame);
        // If the frame itself is mirrored, Draw has already moved the pen by a cell; only a
        // mirroring known to the structure alone needs the shift here.
        const int32_t shift = mirrored && !Seb::IsFlipFrame(frame) ? map.SIZE_W() : 0;
        for (const ChipObject& object : set->Objects) {
            Seb* const seb = object.Show && object.Frame >= 0 ? GetSeb(object.Seb) : nullptr;
            if (!seb) continue;
            const int32_t key =
                UNMARKED + (object.Layer == ChipObject::Layers::Front) - (object.Layer == ChipObject::Layers::Back);
            AddPieces(pieces, {seb, mirrored ? Seb::GetFlipFrame(object.Frame, true) : object.Frame, 0, key, shift},
                      ignore_depth);
        }
    }
    for (const Piece& piece : pieces) {
        Pen pen(g, x, y);
        if (piece.shift != 0) pen.Move(Real(piece.shift), 0);
        piece.seb->Draw(g, pen.x, pen.y, piece.frame, piece.layer);
    }
}

// Markers play no part here: the whole frame is drawn at the present depth.
void ModelCore::Draw(Graphics& g, const Point& at, int32_t frame, const VfMap& map, const ChipShade& shade) const {
    Seb* const seb = GetSeb();
    if (!seb) return;
    const float x = Real(Seb::IsFlipFrame(frame) ? at.X + map.SIZE_W() : at.X), y = Real(at.Y - at.H);
    if (shade.IsByCorners()) {
        DrawShadeChip(g, x, y, frame, ALL_LAYERS, shade);
    } else {
        seb->DrawFrame(g, x, y, *GetImageList(), frame, ALL_LAYERS);
    }
}

void ModelCore::Draw(Graphics& g, const VfMapChip& mc, int32_t h, int32_t frame, ShadeStyles shadeStyle,
                     int32_t emissiveColor) const {
    // Must live until the drawing is done. It acts for the Surface style only; the Point styles
    // get their light through the shade instead.
    const SurfaceLight light(g, mc, shadeStyle, emissiveColor);
    Draw(g, Point(mc.X(), mc.Y(), h), frame, library::Deref(mc.Map()), ChipShade{.chip = &mc, .style = shadeStyle});
}

// --- Into the map -----------------------------------------------------------------------------------------

void ModelCore::Render(Graphics& g, const VfMapChip& mc, int32_t h, int32_t frame, ShadeStyles shadeStyle,
                       int32_t emissiveColor, Point offset, bool renderObjects) const {
    const library::SampleScope sample("ModelCore.Render");
    const SurfaceLight light(g, mc, shadeStyle, emissiveColor);
    const VfMap& map = library::Deref(mc.Map());
    // Larger models, and cells without depths of their own, are cut along the model's strips.
    if (mc.Depth.IsEmpty() || size_.Width * size_.Height > 1) {
        return Render(g, Point(mc.X(), mc.Y(), h), frame, map, {.chip = &mc, .style = shadeStyle}, offset,
                      renderObjects);
    }

    // It lies below a large building, and each half goes with the strip above it.
    const int32_t x = mc.X() + offset.X, y = mc.Y();
    // The stored depths count as those of the Normal layer, so a model of that layer adds 0 and
    // others their distance from it.
    const float layer = Real(map.GetDepthOffset(GetDepthLayer()) - map.GetDepthOffset(DepthLayer::Normal));
    const auto draw = [&](int32_t depth, bool left, bool right) {
        // The shift orders things within one strip by tenths: depth 40 with a shift of 3 gives
        // 40.3. The offset moves the picture but not its depth.
        g.SetDepth(layer + Real(depth) + Real(mc.Depth.DepthShift) * 0.1f);
        Draw(g, Point(x, y + offset.Y, h), frame, map, 0, nullptr, renderObjects,
             {.chip = &mc, .style = shadeStyle, .left = left, .right = right});
    };
    if (mc.Depth.Left == mc.Depth.Right) return draw(mc.Depth.Left, true, true);

    const bool cut = shadeStyle != ShadeStyles::Point;  // that style has halves of its own
    const int32_t step = map.GetViewMode().XStep.X;
    {
        // The two clips meet at x + step. With x = 100 and a step of 32 the left one covers −900
        // to 132 and the right one 132 to 1132. The block ends the first before the second is
        // pushed.
        const StripClip clip(g, x - FAR, y, cut ? step + FAR : 0);
        draw(mc.Depth.Left, true, false);
    }
    const StripClip clip(g, x + step, y, cut ? FAR : 0);
    draw(mc.Depth.Right, false, true);
}

void ModelCore::Render(Graphics& g, const Point& at, int32_t frame, const VfMap& map, const ChipShade& shade,
                       Point offset, bool renderObjects) const {
    Seb* const seb = GetSeb();
    if (!seb) return;
    const library::ImageList& images = *GetImageList();
    const int32_t left = Seb::IsFlipFrame(frame) ? at.X + map.SIZE_W() : at.X;
    const int32_t top = at.Y + offset.Y - at.H;
    // Neither H nor the offset enters, so a lifted model keeps the depth of the cell it stands on.
    const float base = GetBaseDepth(map, left, at.Y, GetDepthLayer());
    for (const RenderContents::Element& element : GetStrips(map, seb, frame, false)->contents.Elements) {
        // Clips count from the cell, not from `left`, which is a cell further right for a mirrored
        // frame.
        const StripClip clip(g, at.X + offset.X + element.ClipX, top, element.ClipW);
        // In Delux a marker is a point on the map and gets that point's depth. Otherwise depths
        // add up: a base of 200 and a strip of −16 give 184.
        if (element.IsMarked() && map.DepthMode() == DepthModes::Delux) {
            g.SetDepth(map.GetDepthPosition(Real(left + element.DepthInfo->x), Real(at.Y + element.DepthInfo->y), 0));
        } else {
            g.SetDepth(base + Real(element.Depth));
        }
        for (int32_t layer = element.Start; layer < element.Start + element.Length; ++layer) {
            if (shade.IsByCorners()) {
                DrawShadeChip(g, Real(left + offset.X), Real(top), frame, layer, shade);
            } else {
                seb->DrawFrame(g, Real(left + offset.X), Real(top), images, frame, layer);
            }
        }
    }

    const ChipStructure::FrameSet* const set = renderObjects ? GetFrameSet(frame) : nullptr;
    if (!set) return;
    // An object with a negative frame gets through here and is dropped by RenderSeb.
    for (const ChipObject& object : set->Objects) {
        Seb* const part = object.Show ? GetSeb(object.Seb) : nullptr;
        if (!part) continue;
        RenderSeb(g, at + offset + object.Offset, frame, *part, object.Frame, map, object.GetDepthLayer(),
                  object.GetDepthOffset());
    }
}

void ModelCore::RenderSeb(Graphics& g, const Point& at, int32_t modelFrame, Seb& seb, int32_t frame, const VfMap& map,
                          DepthLayer depthLayer, float depthOffset) const {
    if (frame < 0) return;
    // The structure is asked only while RenderObject is set and there is one; otherwise the
    // model's frame decides. A frame that is already mirrored is then left as it is, without a
    // shift.
    const bool mirrored = RenderObject && Structure() ? Structure()->IsFlip(modelFrame) : Seb::IsFlipFrame(modelFrame);
    int32_t left = at.X;
    if (mirrored && !Seb::IsFlipFrame(frame)) {
        left += map.SIZE_W();
        frame = Seb::GetFlipFrame(frame, true);
    }

    const std::span<const DepthInfo> runs = seb.GetDepthInfo(frame, 1, Seb::DEFAULT, map.Setting->IgnoreDepth);
    // Marked runs have a depth of their own and are drawn whole. Only the default ones go through
    // the strips below.
    for (const DepthInfo& run : runs) {
        if (!run.isDefaultDepth) seb.Render(g, Point(left, at.Y, at.H), Real(at.Y), frame, run);
    }
    if (std::ranges::none_of(runs, &DepthInfo::isDefaultDepth)) return;
    // What belongs to the Top layer is cut along the front edges, everything else along the back
    // ones, as the model itself is.
    const RenderContents* const contents = GetRenderContents(map, modelFrame, depthLayer == DepthLayer::Top);
    if (!contents) return;

    static const library::ImageList none;
    const std::shared_ptr<library::ResourceManager> package = seb.GetManager();
    const float base = GetBaseDepth(map, left, at.Y, depthLayer);
    for (const RenderContents::Element& element : contents->Elements) {
        // Such an element comes from a marker in the model's picture and is no strip to cut by.
        if (element.IsMarked()) continue;
        const StripClip clip(g, at.X + element.ClipX, at.Y - at.H, element.ClipW);
        // The 0.1 puts the part just before the model's own strip, which lies at base plus its
        // depth. The default runs are drawn again for each strip, and the clip leaves only that
        // strip's share.
        g.SetDepth(base + Real(element.Depth) + 0.1f + depthOffset);
        for (const DepthInfo& run : runs) {
            for (int32_t layer = run.start; run.isDefaultDepth && layer <= run.GetLast(); ++layer) {
                seb.DrawFrame(g, Real(left), Real(at.Y - at.H), package ? package->img : none, frame, layer);
            }
        }
    }
}

}  // namespace framework
