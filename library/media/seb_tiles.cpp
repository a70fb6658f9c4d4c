// Sprite sets at sizes that nobody drew: gauges, tiled areas, bars and windows. Only filled rectangles
// and textured pieces take part, without flips and blends.
#include <algorithm>

#include "library/graphics/graphics.h"
#include "library/media/resource_manager.h"
#include "library/media/seb.h"
#include "library/types/numbers.h"

namespace library {

namespace {

// While a matrix is in force, the whole figure turns about its place: (x, y) becomes (0, 0) there.
class LocalPlace {
public:
    LocalPlace(Graphics& g, float& x, float& y) : g_(g) { g.BeginLocalCoordination(x, y); }
    ~LocalPlace() { g_.EndLocalCoordination(); }
    LocalPlace(const LocalPlace&) = delete;
    LocalPlace& operator=(const LocalPlace&) = delete;

private:
    Graphics& g_;
};

float AsFloat(int32_t value) { return static_cast<float>(value); }

}  // namespace

// One piece with its picture, drawn in parts.
class Seb::Piece {
public:
    Piece(const Seb& seb, Graphics& g, int32_t frame, int32_t layer)
        : sprite(seb.GetSprite(frame, layer)), g_(g), package_(seb.Resource.lock()) {
        if (package_ && sprite.TexId >= 0) image_ = seb.FindImage(package_->img, sprite.TexId);
    }

    bool HasSize() const { return sprite && sprite.W > 0 && sprite.H > 0; }

    // The upper left part of the piece, unscaled.
    void Draw(float x, float y, int32_t width, int32_t height) const {
        if (sprite.TexId == TEXID_FRECT) {
            Fill(x, y, AsFloat(width), AsFloat(height));
        } else if (image_) {
            g_.DrawImage(image_, x, y, sprite.U, sprite.V, width, height);
        }
    }

    // The part from (sx, sy) stretched into a rectangle.
    void Stretch(float x, float y, float width, float height, int32_t sx, int32_t sy, int32_t sw, int32_t sh) const {
        if (sprite.TexId == TEXID_FRECT) {
            Fill(x, y, width, height);
        } else if (image_) {
            g_.DrawScaledImage(image_, {x, y, width, height}, {sprite.U + sx, sprite.V + sy, sw, sh});
        }
    }

    const Sprite sprite;

private:
    void Fill(float x, float y, float width, float height) const {
        g_.SetColor(sprite.Color | Graphics::BLACK);
        g_.FillRect(x, y, width, height);
    }

    Graphics& g_;
    std::shared_ptr<ResourceManager> package_;
    Image* image_ = nullptr;
};

// --- Tiles ------------------------------------------------------------------------------------------------

void Seb::DrawRatio(Graphics& g, float x, float y, float widthRatio, float heightRatio, int32_t frame) {
    for (int32_t layer = 0; layer < GetLayersNum(); ++layer) {
        DrawRatioLayer(g, x, y, widthRatio, heightRatio, frame, layer);
    }
}

void Seb::DrawRatioLayer(Graphics& g, float x, float y, float widthRatio, float heightRatio, int32_t frame,
                         int32_t layer) {
    const Piece piece(*this, g, frame, layer);
    if (!(widthRatio > 0 && heightRatio > 0) || !piece.HasSize()) return;
    const Sprite& sprite = piece.sprite;
    const int32_t width = ToInt(AsFloat(sprite.W) * widthRatio / 100);
    const int32_t height = ToInt(AsFloat(sprite.H) * heightRatio / 100);
    const bool has_matrix = g.CheckLocalMatrix();
    if (has_matrix) {
        g.PushMatrix(Matrix::Translate(AsFloat(sprite.X), AsFloat(sprite.Y)));
    } else {
        x += AsFloat(sprite.X);
        y += AsFloat(sprite.Y);
    }
    DrawTiles(piece, x, y, width, height);
    if (has_matrix) g.PopMatrix();
}

void Seb::DrawTiles(const Piece& piece, float x, float y, int32_t width, int32_t height) {
    const int32_t w = piece.sprite.W, h = piece.sprite.H;
    for (int32_t dy = 0; dy < height; dy += h) {
        for (int32_t dx = 0; dx < width; dx += w) {
            piece.Draw(x + AsFloat(dx), y + AsFloat(dy), std::min(w, width - dx), std::min(h, height - dy));
        }
    }
}

void Seb::DrawRepeat(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame) {
    DrawRepeatLayer(g, x, y, width, height, frame, 0);
}

void Seb::DrawRepeatLayer(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame, int32_t layer) {
    const Piece piece(*this, g, frame, layer);
    if (!piece.HasSize()) return;
    const LocalPlace local(g, x, y);
    DrawTiles(piece, x + AsFloat(piece.sprite.X), y + AsFloat(piece.sprite.Y), width == -1 ? piece.sprite.W : width,
              height == -1 ? piece.sprite.H : height);
}

// --- Stretched pieces -------------------------------------------------------------------------------------

namespace {

// One step along an axis: how much of the piece is taken, and how long it becomes.
struct Step {
    float source, target;
};

Step GetStep(Seb::WrapModes wrap, float own, float rest) {
    const float cut = std::min(own, rest);
    switch (wrap) {
    case Seb::WrapModes::Repeat:
    case Seb::WrapModes::Clamp: return {cut, cut};
    case Seb::WrapModes::Scale: return {own, rest};
    default: return {cut, rest};
    }
}

float GetLength(Seb::WrapModes wrap, float own, float length) {
    if (wrap == Seb::WrapModes::Ratio && length >= 0) length = own * length / 100;
    return length == -1 ? own : length;
}

int32_t Pixels(float length) { return ToInt(length + 0.001f); }

}  // namespace

void Seb::DrawRect(Graphics& g, float x, float y, float width, float height, int32_t frame, WrapModes horizontalWrap,
                   WrapModes verticalWrap) {
    DrawRectLayer(g, {x, y, width, height}, frame, 0, horizontalWrap, verticalWrap);
}

void Seb::DrawRectLayer(Graphics& g, const RectF& area, int32_t frame, int32_t layer, WrapModes horizontalWrap,
                        WrapModes verticalWrap) {
    const Piece piece(*this, g, frame, layer);
    if (!piece.HasSize()) return;
    float x = area.X, y = area.Y;
    const LocalPlace local(g, x, y);
    const int32_t w = piece.sprite.W, h = piece.sprite.H;
    const bool clamp_x = horizontalWrap == WrapModes::Clamp, clamp_y = verticalWrap == WrapModes::Clamp;
    const float width = GetLength(horizontalWrap, AsFloat(w), area.Width);
    const float height = GetLength(verticalWrap, AsFloat(h), area.Height);
    x += AsFloat(piece.sprite.X);
    y += AsFloat(piece.sprite.Y);

    for (float dy = 0; dy < height;) {
        const Step row = GetStep(verticalWrap, AsFloat(h), height - dy);
        for (float dx = 0; dx < width;) {
            const Step column = GetStep(horizontalWrap, AsFloat(w), width - dx);
            const int32_t sw = Pixels(column.source), sh = Pixels(row.source);
            piece.Stretch(x + dx, y + dy, column.target, row.target, 0, 0, sw, sh);
            if (clamp_x && width > column.target) {
                piece.Stretch(x + dx + column.target, y + dy, width - column.target, row.target,
                              ToInt(column.target) - 1, 0, 1, sh);
            }
            if (clamp_y && height > row.target) {
                piece.Stretch(x + dx, y + dy + row.target, column.target, height - row.target, 0, ToInt(row.target) - 1,
                              sw, 1);
            }
            if (clamp_x) break;
            dx += column.target;
        }
        if (clamp_y) break;
        dy += row.target;
    }
    if (clamp_x && clamp_y && width > AsFloat(w) && height > AsFloat(h)) {
        piece.Stretch(x + AsFloat(w), y + AsFloat(h), width - AsFloat(w), height - AsFloat(h), w - 1, h - 1, 1, 1);
    }
}

// --- Bars -------------------------------------------------------------------------------------------------

// Where the parts of a bar go. The start cap of a set either hangs outside the given length, or lies inside.
struct Seb::Bar {
    float middle_x, middle_y;
    int32_t length;  // of the middle
    float start_x, start_y, end_x, end_y;
};

// `part` gives the frame and the layer of the start cap; the others follow as frames or as layers. With a
// thickness all are stretched to it.
void Seb::DrawBar(Graphics& g, const Bar& bar, BarPart part, bool horizontal, std::optional<int32_t> thickness) {
    const auto get = [&](int32_t i) {
        return part.layer < 0 ? BarPart{part.frame + i, -1} : BarPart{part.frame, part.layer + i};
    };
    const auto draw = [&](BarPart piece, float x, float y, int32_t length, WrapModes along) {
        const int32_t layer = std::max(piece.layer, 0);
        const auto across = AsFloat(*thickness);
        if (horizontal) {
            DrawRectLayer(g, {x, y, AsFloat(length), across}, piece.frame, layer, along, WrapModes::Scale);
        } else {
            DrawRectLayer(g, {x, y, across, AsFloat(length)}, piece.frame, layer, WrapModes::Scale, along);
        }
    };
    const auto draw_cap = [&](BarPart piece, float x, float y) {
        if (!thickness) {
            Draw(g, x, y, piece.frame, piece.layer);
        } else {
            const Rect box = GetBox(piece);
            draw(piece, x, y, horizontal ? box.Width : box.Height, WrapModes::Scale);
        }
    };

    if (thickness == -1) thickness = horizontal ? GetBox(get(1)).Height : GetBox(get(1)).Width;
    if (bar.length > 0) {
        const BarPart middle = get(1);
        if (thickness) {
            draw(middle, bar.middle_x, bar.middle_y, bar.length, WrapModes::Repeat);
        } else {
            DrawRepeatLayer(g, bar.middle_x, bar.middle_y, horizontal ? bar.length : -1, horizontal ? -1 : bar.length,
                            middle.frame, std::max(middle.layer, 0));
        }
    }
    draw_cap(get(0), bar.start_x, bar.start_y);
    draw_cap(get(2), bar.end_x, bar.end_y);
}

Rect Seb::GetBox(BarPart part) const {
    return part.layer < 0 ? GetBRect(part.frame) : GetBRect(part.frame, part.layer);
}

void Seb::DrawHorizontalFrames(Graphics& g, float x, float y, int32_t width, int32_t head,
                               std::optional<int32_t> height) {
    const LocalPlace local(g, x, y);
    const Rect a = GetBRect(head), b = GetBRect(head + 1), c = GetBRect(head + 2);
    if (width == -1) width = b.Width;
    Bar bar{x + AsFloat(a.Right()), y, c.X + width - a.Right(), x, y, x + AsFloat(width), y};
    if (a.X >= 0) {
        width = std::max(width, a.Width + c.Width);
        bar = {x + AsFloat(a.Width), y, width - a.Width - c.Width, x, y, x + AsFloat(width - c.Width), y};
    }
    DrawBar(g, bar, {head, -1}, true, height);
}

void Seb::DrawHorizontalLayers(Graphics& g, float x, float y, int32_t width, int32_t frame, int32_t head,
                               std::optional<int32_t> height) {
    const LocalPlace local(g, x, y);
    const Rect a = GetBRect(frame, head), b = GetBRect(frame, head + 1), c = GetBRect(frame, head + 2);
    if (width == -1) width = b.Width;
    const float start_y = y - AsFloat(a.Y), middle_y = y - AsFloat(b.Y), end_y = y - AsFloat(c.Y);
    Bar bar{x + AsFloat(a.Right()), middle_y, width, x, start_y, x + AsFloat(width - c.X), end_y};
    if (a.X >= 0) {
        width = std::max(width, a.Width + c.Width);
        bar = {x + AsFloat(a.Width - b.X),         middle_y, width - a.Width - c.Width, x - AsFloat(a.X), start_y,
               x + AsFloat(width - c.X - c.Width), end_y};
    }
    DrawBar(g, bar, {frame, head}, true, height);
}

void Seb::DrawVerticalFrames(Graphics& g, float x, float y, int32_t height, int32_t head,
                             std::optional<int32_t> width) {
    const LocalPlace local(g, x, y);
    const Rect a = GetBRect(head), b = GetBRect(head + 1), c = GetBRect(head + 2);
    if (height == -1) height = b.Height;
    Bar bar{x, y + AsFloat(a.Bottom()), c.Y + height - a.Bottom(), x, y, x, y + AsFloat(height)};
    if (a.Y >= 0) {
        height = std::max(height, a.Height + c.Height);
        bar = {x, y + AsFloat(a.Height), height - a.Height - c.Height, x, y, x, y + AsFloat(height - c.Height)};
    }
    DrawBar(g, bar, {head, -1}, false, width);
}

void Seb::DrawVerticalLayers(Graphics& g, float x, float y, int32_t height, int32_t frame, int32_t head,
                             std::optional<int32_t> width) {
    const LocalPlace local(g, x, y);
    const Rect a = GetBRect(frame, head), b = GetBRect(frame, head + 1), c = GetBRect(frame, head + 2);
    if (height == -1) height = b.Height;
    const int32_t inside = std::max(height, a.Height + c.Height) - a.Height - c.Height;
    Bar bar{x - AsFloat(b.X), y + AsFloat(a.Bottom()),  height, x - AsFloat(a.X), y,
            x - AsFloat(c.X), y + AsFloat(height - c.Y)};
    if (a.Y >= 0) {
        bar = {x, y + AsFloat(a.Height - b.Y), inside, x, y - AsFloat(a.Y), x, y + AsFloat(inside + a.Height - c.Y)};
    }
    DrawBar(g, bar, {frame, head}, false, width);
}

// --- Frames of nine pieces --------------------------------------------------------------------------------

void Seb::DrawRect(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t head) {
    const LocalPlace local(g, x, y);
    const Rect top_left = GetBRect(head), top_right = GetBRect(head + 2), bottom_left = GetBRect(head + 6);
    if (top_left.X < 0) {  // the border lies outside
        const int32_t side = bottom_left.Y + height - top_left.Bottom();
        if (side > 0) {
            DrawRepeatLayer(g, x, y + AsFloat(top_left.Bottom()), -1, side, head + 3, 0);
            DrawRepeatLayer(g, x, y, width, height, head + 4, 0);
            DrawRepeatLayer(g, x + AsFloat(width), y + AsFloat(top_right.Bottom()), -1, side, head + 5, 0);
        }
        DrawHorizontal(g, x, y, width, head);
        DrawHorizontal(g, x, y + AsFloat(height), width, head + 6);
        return;
    }
    width = std::max(width, top_left.Width + top_right.Width);
    height = std::max(height, top_left.Height + bottom_left.Height);
    const int32_t inner = width - top_left.Width - top_right.Width;
    const int32_t side = height - bottom_left.Height - top_left.Height;
    if (inner > 0 && side > 0) {
        DrawRepeatLayer(g, x, y + AsFloat(top_left.Height), -1, side, head + 3, 0);
        DrawRepeatLayer(g, x + AsFloat(top_left.Width), y + AsFloat(top_left.Height), inner, side, head + 4, 0);
        DrawRepeatLayer(g, x + AsFloat(width - top_right.Width), y + AsFloat(top_right.Height), -1, side, head + 5, 0);
    }
    DrawHorizontal(g, x, y, width, head);
    DrawHorizontal(g, x, y + AsFloat(height - bottom_left.Height), width, head + 6);
}

void Seb::DrawRectLayer(Graphics& g, float x, float y, int32_t width, int32_t height, int32_t frame, int32_t head) {
    const LocalPlace local(g, x, y);
    const Rect top_left = GetBRect(frame, head), top_right = GetBRect(frame, head + 2);
    const Rect right = GetBRect(frame, head + 5), bottom_left = GetBRect(frame, head + 6);
    if (top_left.X < 0) {  // the border lies outside
        if (height > 0) {
            DrawRepeatLayer(g, x, y + AsFloat(top_left.Bottom()), -1, height, frame, head + 3);
            DrawRepeatLayer(g, x, y, width, height, frame, head + 4);
            DrawRepeatLayer(g, x + AsFloat(width - top_right.X), y + AsFloat(top_right.Bottom()), -1, height, frame,
                            head + 5);
        }
        DrawHorizontalLayer(g, x, y + AsFloat(top_left.Y), width, frame, head);
        DrawHorizontalLayer(g, x, y + AsFloat(height), width, frame, head + 6);
        return;
    }
    width = std::max(width, top_left.Width + top_right.Width);
    height = std::max(height, top_left.Height + bottom_left.Height);
    const int32_t inner = width - top_left.Width - top_right.Width;
    const int32_t side = height - bottom_left.Height - top_left.Height;
    if (inner > 0 && side > 0) {
        DrawRepeatLayer(g, x, y, -1, side, frame, head + 3);
        DrawRepeatLayer(g, x, y, inner, side, frame, head + 4);
        DrawRepeatLayer(g, x + AsFloat(width - right.X - top_right.Width), y, -1, side, frame, head + 5);
    }
    DrawHorizontalLayer(g, x, y, width, frame, head);
    DrawHorizontalLayer(g, x, y + AsFloat(height - bottom_left.Height), width, frame, head + 6);
}

}  // namespace library
