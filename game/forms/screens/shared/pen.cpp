/*
 * Writes single lines and paragraphs in a colour that the pen carries. Left, Center and Right turn
 * their point into the left edge of the room and leave the drawing to Write; Money and Price go
 * through Right.
 */
#include "game/forms/screens/shared/pen.h"

#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "library/media/text_layout.h"
#include "library/types/geometry/rect.h"

namespace game {

using library::Rect;
using library::TextLayout;

Pen Pen::Outlined(uint32_t outline) const {
    Pen pen = *this;
    pen.outline_ = outline;
    return pen;
}

int32_t Pen::Left(std::string_view text, int32_t left, int32_t y, int32_t room) const {
    return Write(text, left, y, room, anchor::LEFT);
}

// With the centre at 100 and a room of 40, the line gets 80 to 120.
int32_t Pen::Center(std::string_view text, int32_t center, int32_t y, int32_t room) const {
    return Write(text, center - room / 2, y, room, anchor::CENTER);
}

int32_t Pen::Right(std::string_view text, int32_t right, int32_t y, int32_t room) const {
    return Write(text, right - room, y, room, anchor::RIGHT);
}

void Pen::Money(int64_t amount, int32_t right, int32_t y, int32_t room) const {
    Right(Macro::YEN(amount), right, y, room);
}

void Pen::Price(int64_t amount, int32_t right, int32_t y, int32_t room) const {
    // The purse is asked at each drawing, so the colour follows the money at once.
    Pen(g_, AppData::GetInstance().CheckMoney(amount) ? color_ : Ink::LACKING).Money(amount, right, y, room);
}

void Pen::Paragraph(std::string_view text, const Rect& box, int32_t anchor) const {
    constexpr int32_t LINE_SPACE = 4;
    TextLayout::Draw(g_, text, box, color_, LINE_SPACE, anchor);
}

// The context keeps its colour, which is that of the row in a list.
int32_t Pen::Write(std::string_view text, int32_t left, int32_t y, int32_t room, int32_t anchor) const {
    // Empty text takes no width and leaves the context untouched.
    if (text.empty()) return 0;
    const uint32_t before = g_.GetColor();
    g_.SetColor(color_);
    const float width = outline_ == 0 ? g_.DrawText(text, left, y, room, anchor)
                                      : g_.DrawTextBold(text, left, y, room, outline_, anchor);
    g_.SetColor(before);
    // Rounded to the nearest whole: 37.6 gives 38.
    return static_cast<int32_t>(width + 0.5F);
}

}  // namespace game
