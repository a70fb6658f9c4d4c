// Breaks a text into lines and places its blocks. One for each layout.
#pragma once

#include <string_view>
#include <vector>

#include "library/media/text_layout.h"
#include "library/media/text_markup.h"

namespace library {

class TextLayout::Lines {
public:
    Lines(const TextLayout& layout, const Font& font);  // the font of text without tags

    std::vector<TextBlock> Break(std::u32string_view text);
    float Width() const { return text_width_; }  // of the longest line

private:
    struct Look {
        Font font;
        uint32_t color, borderColor;
        bool isBold;
        int blink;
    };
    struct Piece {  // a letter or a tag
        Markup markup;
        char32_t letter;
        float width;
        std::size_t look;
    };

    void Read(std::u32string_view text);
    void ApplyTag(const Markup& tag);
    TextBlock MakeBlock(const Look& look) const;
    TextBlock MakePicture(const Markup& tag, const Look& look) const;

    void Add(const Piece& piece);
    void SetPlace(std::u32string_view letters);
    bool BreaksBefore(const Piece& piece);
    float WordWidth(const Piece& first) const;
    void Append(const Piece& piece, float width);
    void EndLine(const Font& next, bool is_last = false);
    void SkipPage(float step);
    void AlignVertically();

    const TextLayout& layout_;
    const bool breaks_anywhere_;  // between any two letters, as in Japanese
    bool keeps_words_;
    int horizontal_, vertical_;  // anchors

    std::vector<Look> looks_;
    std::vector<Piece> pieces_;
    std::vector<TextBlock> blocks_;
    std::size_t line_start_ = 0;  // first block of the line
    std::size_t block_look_ = 0;
    bool is_block_open_ = false;

    float x_ = 0, y_ = 0;  // where the next piece goes
    float trailing_blank_ = 0;
    int line_height_;  // of the largest font in the line
    float text_width_ = 0;
    bool is_word_start_ = true;
    bool has_letters_ = false;  // not only blanks came before
    bool is_page_end_ = false;  // the next line begins a page
};

}  // namespace library
