// One line of text being edited: caret, selection, and a limit to its width.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace engine {

class TextField {
public:
    // Half-width characters count 1, others 2. A limit of 0 is none.
    explicit TextField(std::string_view text = "", int max_width = 0);

    std::string Text() const;
    std::string TextBefore(std::size_t position) const;  // the characters in front of it
    std::size_t Length() const { return text_.size(); }
    std::size_t Caret() const { return caret_; }
    std::size_t SelectionBegin() const { return caret_ < anchor_ ? caret_ : anchor_; }
    std::size_t SelectionEnd() const { return caret_ < anchor_ ? anchor_ : caret_; }
    std::string SelectedText() const;

    // Replaces the selection. Control characters are left out, and so is what the limit has no room for.
    void Insert(std::string_view text);
    void DeleteBackward();
    void DeleteForward();

    // Places outside the text are its ends. With `select` what lies on the way is selected.
    void MoveTo(std::size_t position, bool select = false);
    void MoveBy(int characters, bool select = false);
    void SelectAll();

private:
    void DeleteSelection();

    std::u32string text_;
    int max_width_;
    std::size_t caret_ = 0;
    std::size_t anchor_ = 0;  // the other end of the selection
};

}  // namespace engine
