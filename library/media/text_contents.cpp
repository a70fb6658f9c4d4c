/*
 * Builds a label with its look and draws it. The shorter constructors pass fixed values down to
 * the longest one and, on the way back, mark what the caller did not choose. Draw works on a
 * pushed font, makes a label that is too wide smaller, and puts the shadow down before the text.
 */
#include "library/media/text_contents.h"

#include "library/graphics/graphics.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

constexpr int SMALLEST = 3;  // smaller numbers are presets
constexpr uint32_t SHADOW_COLOR = 0x40000000;

}  // namespace

// The chain below has marked size and style by now, so with the colour all three are open.
TextContents::TextContents(std::string_view text) : TextContents(text, BLACK) { isColorDefault_ = true; }

TextContents::TextContents(std::string_view text, uint32_t color) : TextContents(text, color, DEFAULT_SIZE) {
    isSizeDefault_ = true;
}

TextContents::TextContents(std::string_view text, uint32_t color, int size)
    : TextContents(text, color, Styles::Plain, 0, size) {
    isStyleDefault_ = true;
}

TextContents::TextContents(std::string_view text, uint32_t color, Styles style, uint32_t color2)
    : TextContents(text, color, style, color2, DEFAULT_SIZE) {
    isSizeDefault_ = true;
}

TextContents::TextContents(std::string_view text, uint32_t color, Styles style, uint32_t color2, int size)
    : text_(text), fontSize_(size), color_(color) {
    // Must come before the second colour, which SetStyle overwrites. A color2 of 0 keeps the
    // style's own, such as BLACK for Bold.
    SetStyle(style);
    if (color2 != 0) color2_ = color2;
}

TextContents::TextContents(const Graphics& g, std::string_view label) : TextContents(g, label, Styles::Plain) {
    isStyleDefault_ = true;
}

TextContents::TextContents(const Graphics& g, std::string_view label, Styles style, uint32_t color2)
    : TextContents(label, g.GetColor(), style, color2, g.GetFont().GetSize()) {}

void TextContents::SetFontSize(int size) {
    fontSize_ = size;
    isSizeDefault_ = false;
}

void TextContents::SetColor(uint32_t color) {
    color_ = color;
    isColorDefault_ = false;
}

TextContents::Styles TextContents::Style() const {
    // Bold wins when both flags were set one by one.
    return isBold_ ? Styles::Bold : isShadow_ ? Styles::Shadow : Styles::Plain;
}

void TextContents::SetStyle(Styles style) {
    isBold_ = style == Styles::Bold;
    isShadow_ = style == Styles::Shadow;
    color2_ = isBold_ ? BLACK : isShadow_ ? SHADOW_COLOR : 0;
    isStyleDefault_ = false;
}

void TextContents::Draw(Graphics& g, float x, float y, int anchor) const {
    if (!text_) return;
    const std::string& text = *text_;
    g.PushFont(fontSize_);
    // Restores the caller's font however this method is left.
    const ScopeExit pop([&g] { g.PopFont(); });
    if (widthMax_ > 0) {
        const bool is_top = !(anchor & (Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM));
        Font font = g.GetFont();
        const int height = font.GetHeight();
        // Goes down one size at a time and stops at SMALLEST, even if the text is still too wide.
        for (int size = height; size > SMALLEST && font.StringWidth(text) > widthMax_;) font.SetSize(--size, false);
        // Keeps a label anchored at the top centred on its full-size line: shrunk from height 12
        // to 9, it moves down by 1.5.
        if (is_top) y += static_cast<float>(height - font.GetHeight()) * 0.5f;
        g.SetFont(font);
    }
    if (isShadow_) {
        g.DrawString(text, x + 1, y, anchor, SHADOW_COLOR);
        g.DrawString(text, x + 1, y + 1, anchor, SHADOW_COLOR);
        g.DrawString(text, x, y + 1, anchor, SHADOW_COLOR);
    }
    g.SetColor(color_);
    if (isBold_) g.DrawStringBold(text, x, y, color2_, anchor);
    else g.DrawString(text, x, y, anchor);
}

}  // namespace library
