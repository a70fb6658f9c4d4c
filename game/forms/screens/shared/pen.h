// Writing on a sub-screen. Every line is told the room that it has and shrinks to fit it, since no text is as long in
// one language as in the other. Texts are translated on the way and may have markup.
//
//     const Pen label(g, Ink::HEADING), value(g, Ink::BODY);
//     label.Left("費用", left, y, 40);
//     value.Price(cost, right, y);
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>

#include "game/shared/draw_scopes.h"
#include "library/types/geometry/rect.h"

namespace game {

// Anchors by where the point lies on the picture.
namespace anchor {
inline constexpr int32_t LEFT = library::Graphics::ANCHOR_LEFT;
inline constexpr int32_t CENTER = library::Graphics::ANCHOR_CENTER;
inline constexpr int32_t RIGHT = library::Graphics::ANCHOR_RIGHT;
inline constexpr int32_t MIDDLE = CENTER | library::Graphics::ANCHOR_MIDDLE;
inline constexpr int32_t BOTTOM_LEFT = LEFT | library::Graphics::ANCHOR_BOTTOM;
inline constexpr int32_t BOTTOM = CENTER | library::Graphics::ANCHOR_BOTTOM;
inline constexpr int32_t BOTTOM_RIGHT = RIGHT | library::Graphics::ANCHOR_BOTTOM;
}  // namespace anchor

inline constexpr uint32_t STORY_INK = Rgb(37, 35, 54);  // of events and tales
inline constexpr uint32_t GAIN_INK = Rgb(0, 0, 255);
inline constexpr uint32_t TAKEN_BAND = Rgb(60, 200, 100);         // behind a row that holds already
inline constexpr uint32_t TAKEN_GROUND = Rgb(60, 200, 100, 128);  // the same, paler below small letters

inline constexpr int32_t SMALL_FONT = 10;  // of rows and most labels

class Pen {
public:
    explicit Pen(library::Graphics& g) : Pen(g, g.GetColor()) {}  // in the present colour
    Pen(library::Graphics& g, uint32_t color) : g_(g), color_(color) {}
    Pen Outlined(uint32_t outline) const;

    // `y` is the top of a line in the present font. Each returns the width that it took.
    int32_t Left(std::string_view text, int32_t left, int32_t y, int32_t room) const;
    int32_t Center(std::string_view text, int32_t center, int32_t y, int32_t room) const;
    int32_t Right(std::string_view text, int32_t right, int32_t y, int32_t room) const;

    static constexpr int32_t MONEY_ROOM = 50;
    void Money(int64_t amount, int32_t right, int32_t y, int32_t room = MONEY_ROOM) const;
    void Price(int64_t amount, int32_t right, int32_t y, int32_t room = MONEY_ROOM) const;  // red: it cannot be paid

    void Paragraph(std::string_view text, const library::Rect& box, int32_t anchor = anchor::MIDDLE) const;

private:
    int32_t Write(std::string_view text, int32_t left, int32_t y, int32_t room, int32_t anchor) const;

    library::Graphics& g_;
    uint32_t color_;
    uint32_t outline_ = 0;  // none
};

// Coordinates count from the corner of the view, not from that of a dialog's square in its middle.
struct ViewScope : PopScope<&library::Graphics::PopOrigin> {
    explicit ViewScope(library::Graphics& g) : PopScope(g) { g.PushOrigin(0, 0, false); }
};

// The texts and numbers for "<0>", "<1>" …: LT("<0>を<1>個", Words(item.name_, count)).
template <class First, class... Rest>
std::string Words(const First& first, const Rest&... rest) {
    std::string words;
    if constexpr (std::is_arithmetic_v<First>) {
        words = std::to_string(first);
    } else {
        words = first;
    }
    if constexpr (sizeof...(rest) > 0) words += '\t' + Words(rest...);
    return words;
}

}  // namespace game
