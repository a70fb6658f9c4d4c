// Frames of sprite sets with other pictures, or parts of them.
#include <algorithm>

#include "game/shared/app_draw.h"
#include "library/graphics/graphics.h"
#include "library/media/seb.h"

namespace game {

using library::Graphics;
using library::Sprite;

namespace {

// Those that show a picture, from the back.
template <class Visit>
void ForEachPiece(const library::Seb& seb, int32_t frame, Visit visit) {
    for (int32_t layer = 0; layer < seb.GetLayersNum(); ++layer) {
        const Sprite piece = seb.GetSprite(frame, layer);
        // Negative numbers stand for pieces without a picture, so a visitor may use TexId as an
        // index. It gets a piece it can change without touching the set.
        if (piece && piece.TexId >= 0) visit(piece);
    }
}

void DrawPiece(Graphics& g, library::Image* image, int32_t x, int32_t y, const Sprite& piece) {
    // W and H are the size both on the screen and in the picture, so a smaller W cuts the piece
    // off instead of squeezing it.
    g.DrawImage(image, x + piece.X, y + piece.Y, piece.U, piece.V, piece.W, piece.H);
}

void DrawPiece(Graphics& g, const library::ImageList& images, int32_t x, int32_t y, const Sprite& piece) {
    DrawPiece(g, library::At(images, piece.TexId).get(), x, y, piece);
}

// −1 means "not given" in the sizes and areas passed to the methods below.
int32_t GivenOr(int32_t given, int32_t own) { return given == -1 ? own : given; }

}  // namespace

// Shows the upper left part of each piece, as a gauge does, and returns the right edge of what was
// drawn. At 500 thousandths a piece 40 wide shows 20; with a whole width of 60 it shows 30.
int32_t AppDraw::DrawSeb(Graphics& g, int32_t x, int32_t y, const Seb& seb, const Images& imgs, int32_t frame,
                         const library::Size& thousandths, const library::Size& whole) {
    if (thousandths.Width < 1 || thousandths.Height < 1) return x;
    int32_t right = x;
    ForEachPiece(seb, frame, [&](Sprite piece) {
        // Multiplied before the division, since whole numbers would otherwise lose the fraction:
        // 333 * 40 / 1000 is 13, but 333 / 1000 is 0. More than 1000 counts as 1000.
        piece.W = std::min(thousandths.Width, 1000) * GivenOr(whole.Width, piece.W) / 1000;
        piece.H = std::min(thousandths.Height, 1000) * GivenOr(whole.Height, piece.H) / 1000;
        DrawPiece(g, imgs, x, y, piece);
        right = std::max(right, x + piece.X + piece.W);
    });
    return right;
}

void AppDraw::DrawSeb(Graphics& g, int32_t x, int32_t y, const Seb& seb, const Images& imgs, int32_t frame,
                      int32_t ucnt) {
    ForEachPiece(seb, frame, [&](Sprite piece) {
        // Steps to a neighbouring cell of the picture, as wide as the piece: U 16 and W 32 with a
        // count of 2 give 80.
        piece.U += ucnt * piece.W;
        DrawPiece(g, imgs, x, y, piece);
    });
}

void AppDraw::DrawSebV(Graphics& g, int32_t x, int32_t y, const Seb& seb, const Images& imgs, int32_t frame,
                       int32_t vcnt) {
    ForEachPiece(seb, frame, [&](Sprite piece) {
        piece.V += vcnt * piece.H;
        DrawPiece(g, imgs, x, y, piece);
    });
}

void AppDraw::DrawSeb(Graphics& g, int32_t x, int32_t y, const Seb& seb, library::Image* img, int32_t frame) {
    // The pieces' own picture numbers are not used; all are cut from the one image.
    ForEachPiece(seb, frame, [&](const Sprite& piece) { DrawPiece(g, img, x, y, piece); });
}

void AppDraw::DrawSebScale(Graphics& g, const library::Rect& area, const Seb& seb, int32_t frame,
                           const library::Rect& source) {
    ForEachPiece(seb, frame, [&](const Sprite& piece) {
        // Each −1 in the area or the source keeps the piece's own value. The area's X and Y are
        // always added as an offset, and any value given holds for all pieces alike.
        g.DrawScaledImage(seb.GetImage(piece.TexId).get(),
                          library::Rect(area.X + piece.X, area.Y + piece.Y, GivenOr(area.Width, piece.W),
                                        GivenOr(area.Height, piece.H)),
                          {GivenOr(source.X, piece.U), GivenOr(source.Y, piece.V), GivenOr(source.Width, piece.W),
                           GivenOr(source.Height, piece.H)});
    });
}

void AppDraw::DrawSebReverse(Graphics& g, int32_t x, int32_t y, const Seb& seb, int32_t frame, const Images& imgs) {
    ForEachPiece(seb, frame, [&](Sprite piece) {
        // Mirrors the place of the piece about x, not its pixels: one from 5 to 25 moves to −25 to
        // −5.
        piece.X = -piece.X - piece.W;
        DrawPiece(g, imgs, x, y, piece);
    });
}

}  // namespace game
