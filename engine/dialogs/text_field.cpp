/*
 * Edits a line held as UTF-32, so that caret and selection count characters and cannot split a
 * UTF-8 sequence; text is converted on its way in and out. What lies between caret_ and anchor_ is
 * selected, and nothing is when they are equal. Both must stay within the text, so whatever
 * shortens it has to set them anew.
 */
#include "engine/dialogs/text_field.h"

#include <algorithm>
#include <numeric>

#include "engine/text/utf8.h"

namespace engine {

namespace {

int WidthOf(char32_t c) { return (c >= 0x20 && c <= 0x7E) || (c >= 0xFF61 && c <= 0xFF9F) ? 1 : 2; }

int WidthOf(std::u32string_view text) {
    return std::accumulate(text.begin(), text.end(), 0, [](int sum, char32_t c) { return sum + WidthOf(c); });
}

bool IsControl(char32_t c) { return c < 0x20 || (c >= 0x7F && c < 0xA0) || c == 0x2028 || c == 0x2029; }

std::u32string WithoutControls(std::string_view text) {
    std::u32string characters = ToUtf32(text);
    std::erase_if(characters, IsControl);
    return characters;
}

}  // namespace

// Members are initialised in the order of their declaration, so text_ must stay ahead of caret_,
// and caret_ ahead of anchor_.
TextField::TextField(std::string_view text, int max_width)
    : text_(WithoutControls(text)), max_width_(max_width), caret_(text_.size()), anchor_(caret_) {}

std::string TextField::Text() const { return ToUtf8(text_); }

// `position` must not exceed Length(), else substr throws.
std::string TextField::TextBefore(std::size_t position) const {
    return ToUtf8(std::u32string_view(text_).substr(0, position));
}

std::string TextField::SelectedText() const {
    return ToUtf8(std::u32string_view(text_).substr(SelectionBegin(), SelectionEnd() - SelectionBegin()));
}

void TextField::Insert(std::string_view text) {
    const std::u32string characters = WithoutControls(text);
    if (characters.empty()) return;
    // Comes before the width is measured, so that the room of the selection is free again.
    DeleteSelection();
    int width = WidthOf(text_);
    for (const char32_t character : characters) {
        width += WidthOf(character);
        // Ends at the first that does not fit: with a limit of 4, "あx" after "abc" adds nothing,
        // though x alone would fit.
        if (max_width_ > 0 && width > max_width_) break;
        text_.insert(text_.begin() + static_cast<std::ptrdiff_t>(caret_), character);
        ++caret_;
    }
    anchor_ = caret_;
}

void TextField::DeleteBackward() {
    // Selects the character in front. At the start of the text the selection stays empty and
    // nothing is erased.
    if (caret_ == anchor_) MoveBy(-1, true);
    DeleteSelection();
}

void TextField::DeleteForward() {
    if (caret_ == anchor_) MoveBy(1, true);
    DeleteSelection();
}

void TextField::DeleteSelection() {
    const std::size_t begin = SelectionBegin();
    text_.erase(begin, SelectionEnd() - begin);
    caret_ = anchor_ = begin;
}

void TextField::MoveTo(std::size_t position, bool select) {
    caret_ = std::min(position, text_.size());
    if (!select) anchor_ = caret_;
}

void TextField::MoveBy(int characters, bool select) {
    if (!select && caret_ != anchor_) {  // to the end of the selection on that side
        MoveTo(characters < 0 ? SelectionBegin() : SelectionEnd());
        return;
    }
    // Signed, since a step back from 0 would otherwise wrap to a huge number and land at the end
    // of the text.
    const auto position = static_cast<std::ptrdiff_t>(caret_) + characters;
    MoveTo(static_cast<std::size_t>(std::max<std::ptrdiff_t>(position, 0)), select);
}

void TextField::SelectAll() {
    anchor_ = 0;
    caret_ = text_.size();
}

}  // namespace engine
