/*
 * Paints a finished layout as far as its typing has come. Draw turns the typing position into a
 * number of letters and walks the blocks in text order; each block uses up its length, and the one
 * where the letters run out is cut short. The squeeze, the local coordinates and the clip are set
 * up before the blocks and undone in reverse order. Positions are only worked out anew when the
 * scale of the Graphics has changed.
 */
#include <algorithm>
#include <limits>

#include "library/graphics/text_drawing.h"
#include "library/language/language.h"
#include "library/media/text_layout.h"
#include "library/types/scope_exit.h"
#include "library/types/text.h"

namespace library {

namespace {

constexpr float MARGIN = 2;  // below a box, for letters that reach under their line
constexpr uint32_t BOX_COLOR = 0xFF00FF00, SHRUNK_COLOR = 0xFFFF0000;

// What a matrix squeezes in height is squeezed in width by as much: letters keep their shape.
float GetSqueeze(const Graphics& g, const Font& font) {
    // 1 means no squeeze. A matrix that halves the height but keeps the width gives 0.5; one that
    // halves both gives 1. A font without width also ends at 1, as the comparisons below fail.
    if (!g.CheckLocalMatrix() || font.GetHeight() <= 0) return 1;
    const float width = font.GetWidth(), height = static_cast<float>(font.GetHeight());
    const RectangleF cell = g.GetTransRectGUI({0, 0, width, height});
    const float ratio = (cell.Height() / height) / (cell.Width() / width);
    return ratio > 0 && ratio < 1 ? ratio : 1;
}

}  // namespace

// Steps over whole characters, so one of several bytes is not cut. Asking for more letters than
// there are gives the whole text.
std::string_view TextLayout::TextBlock::Start(int letters) const {
    std::size_t end = 0;
    for (int i = 0; i < letters && end < text.size(); ++i) NextCharacter(text, end);
    return std::string_view(text).substr(0, end);
}

void TextLayout::Draw(Graphics& g, float dx, float dy, int scrollV) {
    // Letter widths were measured for the old scale, so lines may now break elsewhere.
    if (g.GetScale() != scaleRatio_) {
        scaleRatio_ = g.GetScale();
        LayOut();
    }
    const float squeeze = GetSqueeze(g, font_);
    if (squeeze < 1) g.PushMatrix(Matrix::Scale(squeeze, 1));
    g.BeginLocalCoordination(dx, dy);
    const ScopeExit end([&g, squeeze] {
        g.EndLocalCoordination();
        if (squeeze < 1) g.PopMatrix();
    });
    MarkBox(g, dx, dy);
    if (overArea_) g.ClipRect(dx, dy, width_, height_ + (Language::Japanese() ? 0 : MARGIN), true);
    const ScopeExit pop([&g, clipped = overArea_] {
        if (clipped) g.PopClip();
    });

    // At position 3500 three letters show: with blocks of 2 and 5 letters, the first is drawn
    // whole and the second with one letter.
    int left = static_cast<int>(pos_ / LETTER);
    for (const TextBlock& block : textBlocks_) {
        if (left <= 0) break;
        DrawBlock(g, block, dx, dy, block.y - static_cast<float>(scrollV), left);
        left -= block.length;
    }
    if (draw_ < std::numeric_limits<int>::max()) ++draw_;
}

// Developer's frames around boxes, and around those whose text was shrunk.
void TextLayout::MarkBox(Graphics& g, float x, float y) const {
    if (width_ == NO_LIMIT || height_ == NO_LIMIT) return;
    const auto frame = [&](float distance, uint32_t color) {
        g.DrawRect2(x - distance, y - distance, width_ + 2 * distance, height_ + 2 * distance, color);
    };
    if (renderRectVisible_) frame(2, BOX_COLOR);
    if (textCheckSize_ == 0 || !autoScale_) return;
    const int size = GetRenderingFontSize(), limit = textCheckSize_ == -1 ? font_.GetHeight() : textCheckSize_;
    // Only shrunk texts are marked: one whose own font is already below the limit is not.
    if (size == -1 || size >= limit || size == font_.GetHeight()) return;
    frame(2, SHRUNK_COLOR);
    frame(3, SHRUNK_COLOR);
}

// `top` counts from that of the box.
void TextLayout::DrawBlock(Graphics& g, const TextBlock& block, float x, float y, float top, int letters) const {
    x += block.x;
    if (block.kind == TextBlock::Kind::Pictograph) return DrawPictograph(g, block, x, y, top);
    if (block.kind == TextBlock::Kind::Button) return DrawButton(g, block, x, y + top);
    const bool is_hidden = block.blink > 0 && block.blinkCnt >= block.blink;
    // With a blink of 10 the block shows at counts 0 to 9 and is hidden from 10 on. Pictures have
    // left before this test.
    if (is_hidden || !IsInBox(top, top + static_cast<float>(block.font.GetHeight()))) return;

    const std::string_view text = letters < block.length ? block.Start(letters) : block.text;
    const bool is_opaque = block.color >> 24 == 0xFF;
    g.SetColor(block.color);
    g.PushFont(block.font);
    const ScopeExit pop([&g] { g.PopFont(); });
    if (block.isBold && is_opaque) g.DrawLineBold(text, x, y + top, block.borderColor, Graphics::ANCHOR_DEFAULT);
    else g.DrawLine(text, x, y + top, Graphics::ANCHOR_DEFAULT);
}

bool TextLayout::IsInBox(float top, float bottom) const {
    // A line partly outside still counts as inside; the clip cuts it.
    return height_ == NO_LIMIT || (top <= height_ && bottom >= 0);
}

}  // namespace library
