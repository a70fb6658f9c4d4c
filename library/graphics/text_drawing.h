// What the parts of Graphics that draw texts share.
#pragma once

#include <array>
#include <atomic>
#include <span>
#include <string>
#include <string_view>

#include "library/graphics/font.h"
#include "library/graphics/graphics.h"

namespace library {

struct TextSettings {
    float outline_width = 1;  // of outlines and shadows
    int outline_quality = 0;  // how many more steps they are drawn in
    int line_spacing = 0;     // not 0: texts with line feeds are laid out
    std::atomic<bool> auto_text_layout = false;
    bool use_font_texture = false;  // of contexts made from now on
};
extern TextSettings text_settings;

// Until it ends, the context draws in this colour; without one nothing changes.
class [[nodiscard]] ColourScope {
public:
    ColourScope(Graphics& g, Graphics::OptionalColour color) : g_(g), before_(g.GetColor()), active_(color) {
        if (color) g.SetColor(*color);
    }
    ~ColourScope() {
        if (active_) g_.SetColor(before_);
    }
    ColourScope(const ColourScope&) = delete;
    ColourScope& operator=(const ColourScope&) = delete;

private:
    Graphics& g_;
    const uint32_t before_;
    const bool active_;
};

// A text as its font has it. Only that of Hindi needs another: it goes into the buffer.
std::string_view ToFontText(std::string_view text, std::string& buffer);

// Outside Japanese, a format moves a text.
void ApplyFormat(const TextFormat* lf, float& x, float& y, int& anchor);

// The same, and until it ends the font has the size for the text: see Font::LocalizedSize.
class [[nodiscard]] TextPlace {
public:
    TextPlace(Font& font, const TextFormat* lf, float& x, float& y, int& anchor) : size_(font, lf) {
        ApplyFormat(lf, x, y, anchor);
        if (!(anchor & (Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM))) y += size_.Shift();
    }

private:
    const Font::LocalizedSize size_;
};

// Outlines and shadows are copies of the text around it, or below and to the right.
using Direction = std::array<float, 2>;
constexpr std::array<Direction, 8> OUTLINE = {{{-1, -1}, {0, -1}, {1, -1}, {-1, 0}, {1, 0}, {-1, 1}, {0, 1}, {1, 1}}};
constexpr std::array<Direction, 3> SHADOW = {{{1, 0}, {0, 1}, {1, 1}}};

template <class Draw>
void DrawCopies(std::span<const Direction> directions, int steps, const Draw& draw) {
    for (int step = 1; step <= steps; ++step) {
        const float distance = text_settings.outline_width * static_cast<float>(step) / static_cast<float>(steps);
        for (const auto& [x, y] : directions) draw(x * distance, y * distance);
    }
}
inline int CopySteps() { return text_settings.outline_quality + 1; }

}  // namespace library
