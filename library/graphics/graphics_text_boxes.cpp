// Texts that are laid out: with markup, or within a width.
#include <cmath>

#include "library/graphics/text_drawing.h"
#include "library/media/text_layout.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

// Any of these bits means that the caller chose a vertical anchor; TextBox adds ANCHOR_MIDDLE when
// none of them is set.
constexpr int VERTICAL = Graphics::ANCHOR_TOP | Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM;
constexpr int SMALLEST = 3;  // pixels

// A text with its outline or shadow. draw(dx, dy, color, oneColor) draws it, or a copy of it.
template <class Draw>
RectF DrawWithCopies(std::span<const Direction> copies, uint32_t copy_color, bool copy_pictographs, uint32_t color,
                     const Draw& draw) {
    // Both flags are static in TextLayout and outlast this call, so they are noted here before the
    // copies change them.
    const bool buttons = TextLayout::IsButtonVisible(), pictographs = TextLayout::IsPictographVisible();
    {
        // Copies go without buttons, and with pictographs only if these were visible before and
        // copy_pictographs asks for them.
        TextLayout::SetButtonVisible(false);
        TextLayout::SetPictographVisible(pictographs && copy_pictographs);
        // The guard ends with the block, so both flags are back before the text itself is drawn,
        // and also when drawing a copy throws.
        const ScopeExit restore([buttons, pictographs] {
            TextLayout::SetButtonVisible(buttons);
            TextLayout::SetPictographVisible(pictographs);
        });
        DrawCopies(copies, CopySteps(), [&](float dx, float dy) { draw(dx, dy, copy_color, true); });
    }
    // Drawn last, so that it lies over its copies; its result is the one returned.
    return draw(0.0f, 0.0f, color, false);
}

}  // namespace

// --- With markup -----------------------------------------------------------------------------------------------

void Graphics::DrawString2(std::string_view str, float x, float y, int anchor, OptionalColour color) {
    DrawString2(nullptr, str, x, y, anchor, color);
}

void Graphics::DrawString2(const TextFormat* lf, std::string_view str, float x, float y, int anchor,
                           OptionalColour color) {
    const ColourScope in_colour(*this, color);
    TextLayout::Draw(lf, *this, str, x, y, color_, anchor);
}

void Graphics::DrawStringBold2(std::string_view str, float x, float y, uint32_t color, int anchor) {
    DrawStringBold2(nullptr, str, x, y, color, anchor);
}

void Graphics::DrawStringBold2(const TextFormat* lf, std::string_view str, float x, float y, uint32_t color,
                               int anchor) {
    // The format goes in here; the calls below pass none on, so it is not applied twice.
    const TextPlace place(font_, lf, x, y, anchor);
    // Without a font texture the outline is made of shifted copies. With one, the text is drawn
    // twice at the same place: in color while fontTextureBold_ is set, then in the current colour
    // on top.
    if (!font_.useFontTexture_) return DrawMarkedCopies(OUTLINE, str, x, y, color, anchor);
    {
        fontTextureBold_ = true;
        // The flag must be down again before the second draw, even if the first one throws.
        const ScopeExit end([this] { fontTextureBold_ = false; });
        DrawString2(str, x, y, anchor, color);
    }
    DrawString2(str, x, y, anchor);
}

void Graphics::DrawStringShadow2(std::string_view str, float x, float y, uint32_t color, int anchor) {
    DrawStringShadow2(nullptr, str, x, y, color, anchor);
}

void Graphics::DrawStringShadow2(const TextFormat* lf, std::string_view str, float x, float y, uint32_t color,
                                 int anchor) {
    const TextPlace place(font_, lf, x, y, anchor);
    DrawMarkedCopies(SHADOW, str, x, y, color, anchor);
}

void Graphics::DrawMarkedCopies(std::span<const std::array<float, 2>> copies, std::string_view str, float x, float y,
                                uint32_t color, int anchor) {
    // Pictographs are copied too, unlike in DrawBoxCopies.
    DrawWithCopies(copies, color, true, color_, [&](float dx, float dy, uint32_t own, bool oneColor) {
        return TextLayout::Draw(nullptr, *this, str, {x + dx, y + dy, TextLayout::NO_LIMIT, TextLayout::NO_LIMIT}, own,
                                GetLineSpace(), anchor, oneColor);
    });
}

// --- Within a width --------------------------------------------------------------------------------------------

// Texts without a vertical anchor stand in the middle of a line that begins at y.
struct Graphics::TextBox {
    // The font gets its size first, then the format has its turn at x, y and anchor. Only texts at
    // the top, or without a vertical anchor, are moved by Shift; for the others y is the middle or
    // the bottom.
    TextBox(Font& font, const TextFormat* lf, float left, float top, float room, int asked)
        : size(font, lf), x(left), y(top), width(room), anchor(asked & VERTICAL ? asked : asked | ANCHOR_MIDDLE) {
        ApplyFormat(lf, x, y, anchor);
        if (!(asked & (ANCHOR_MIDDLE | ANCHOR_BOTTOM))) y += size.Shift();
    }
    // Declared first and so built first, since the constructor reads Shift from it. It lasts as
    // long as the box, so keep the box until the text is measured and drawn.
    const Font::LocalizedSize size;
    float x, y, width;
    int anchor;
};

float Graphics::DrawText(std::string_view str, float x, float y, float width, int anchor) {
    return DrawText(nullptr, str, x, y, width, anchor);
}

// With a middle or bottom anchor the start of the box depends on the fitted height, so that is
// found before drawing. Other texts get a box of the whole font height that begins at y.
float Graphics::DrawText(const TextFormat* lf, std::string_view str, float x, float y, float width, int anchor) {
    // A negative width reaches to the left: x 100 and width -40 give a box from 60 to 100.
    TextBox box(font_, lf, width < 0 ? x + width : x, y, std::abs(width), anchor);
    int height = font_.GetHeight();
    if (anchor & (ANCHOR_MIDDLE | ANCHOR_BOTTOM)) height = FindHeight(str, box.width).height;
    if (anchor & ANCHOR_MIDDLE) {
        // The bit is taken out because y now allows for it: y 100 and a fitted height of 20 let
        // the box begin at 90.
        box.anchor &= ~ANCHOR_MIDDLE;
        box.y -= static_cast<float>(height) * 0.5f;
    } else if (anchor & ANCHOR_BOTTOM) {
        box.anchor &= ~ANCHOR_BOTTOM;
        box.y -= static_cast<float>(height);
    }
    return TextLayout::Draw(*this, str, {box.x, box.y, box.width, static_cast<float>(height)}, color_, GetLineSpace(),
                            box.anchor)
        .Width;
}

float Graphics::DrawTextBold(std::string_view str, float x, float y, float width, uint32_t color, int anchor) {
    return DrawTextBold(nullptr, str, x, y, width, color, anchor);
}

float Graphics::DrawTextBold(const TextFormat* lf, std::string_view str, float x, float y, float width, uint32_t color,
                             int anchor) {
    return DrawBoxCopies(OUTLINE, str, TextBox(font_, lf, x, y, width, anchor), color, anchor);
}

float Graphics::DrawTextShadow(std::string_view str, float x, float y, float width, uint32_t color, int anchor) {
    return DrawTextShadow(nullptr, str, x, y, width, color, anchor);
}

float Graphics::DrawTextShadow(const TextFormat* lf, std::string_view str, float x, float y, float width,
                               uint32_t color, int anchor) {
    const TextBox box(font_, lf, width < 0 ? x + width : x, y, std::abs(width), anchor);
    return DrawBoxCopies(SHADOW, str, box, color, anchor);
}

float Graphics::DrawBoxCopies(std::span<const std::array<float, 2>> copies, std::string_view str, const TextBox& box,
                              uint32_t color, int anchor) {
    const int height = font_.GetHeight();
    float y = box.y;
    // Half the height is cut to whole pixels: height 15 and y 100 give a box from 93 to 108.
    // box.anchor keeps its bit, so the layout still aligns the text inside that box.
    if (anchor & ANCHOR_MIDDLE) y -= static_cast<float>(height / 2);
    else if (anchor & ANCHOR_BOTTOM) y -= static_cast<float>(height);
    const auto draw = [&](float dx, float dy, uint32_t own, bool oneColor) {
        return TextLayout::Draw(nullptr, *this, str, {box.x + dx, y + dy, box.width, static_cast<float>(height)}, own,
                                GetLineSpace(), box.anchor, oneColor);
    };
    return DrawWithCopies(copies, color, false, color_, draw).Width;
}

// The largest height, from that of the font down, at which the text is no wider.
Graphics::Fit Graphics::FindHeight(std::string_view str, float width) const {
    // Sizes are tried on a copy, so the font in use keeps its own.
    Font font = font_;
    Fit fit{font.GetHeight(), font.StringWidth(str)};
    // The text is measured again after each pixel taken off. At SMALLEST the search ends even if
    // the text is still too wide: from 5 it tries 4 and 3, then returns a width above the one
    // asked for.
    while (width < static_cast<float>(fit.width) && fit.height > SMALLEST) {
        font.SetSize(--fit.height, false);
        fit.width = font.StringWidth(str);
    }
    return fit;
}

float Graphics::TextWidth(std::string_view str, float width) { return TextWidth(nullptr, str, width); }

float Graphics::TextWidth(const TextFormat* lf, std::string_view str, float width) {
    const Font::LocalizedSize size(font_, lf);
    const float whole = font_.StringWidthF(str);
    // The sign of width does not matter here. A text of 120 within -100 is measured at its fitted
    // height; one that fits returns its own width, not the room offered.
    return std::abs(width) < whole ? static_cast<float>(FindHeight(str, std::abs(width)).width) : whole;
}

}  // namespace library
