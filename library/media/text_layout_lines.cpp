/*
 * Turns a text with markup into placed blocks in two passes. Read first splits it into pieces,
 * each with its width and the index of its look; Add then sets the pieces one after another into
 * lines. The split comes first because keeping a word whole means looking ahead to its end. Blocks
 * get their final x when EndLine knows how wide the line became, and their final y when
 * AlignVertically knows the height of the whole text. The state is not reset, so an object serves
 * for one Break.
 */
#include "library/media/text_layout_lines.h"

#include <algorithm>

#include "library/language/language.h"
#include "library/types/numbers.h"
#include "library/types/text.h"

namespace library {

namespace {

using Kind = Markup::Kind;

constexpr int LARGEST_SIZE = 200;
constexpr int HORIZONTAL = Graphics::ANCHOR_LEFT | Graphics::ANCHOR_CENTER | Graphics::ANCHOR_RIGHT;
constexpr int VERTICAL = Graphics::ANCHOR_TOP | Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM;

// Vowel signs and accents stand on the letter before them.
bool IsMark(char32_t letter, float width) { return width == 0 && letter > 0xFF; }

// May stand beyond the end of a line.
bool MayHang(char32_t letter) { return letter == U'、' || letter == U'。'; }

}  // namespace

// The first look is the plain one that closing tags go back to. The layout is held by reference
// and must outlive this object.
TextLayout::Lines::Lines(const TextLayout& layout, const Font& font)
    : layout_(layout),
      breaks_anywhere_(Language::IsJapaneseStyleTextLayout()),
      keeps_words_(!breaks_anywhere_),
      horizontal_(layout.anchor_ & HORIZONTAL),
      vertical_(layout.anchor_ & VERTICAL),
      looks_{{font, layout.color_, 0, false, 0}},
      line_height_(font.GetHeight()) {}

std::vector<TextLayout::TextBlock> TextLayout::Lines::Break(std::u32string_view text) {
    Read(text);
    for (const Piece& piece : pieces_) Add(piece);
    // Closes a last line that has no line feed. After a final line feed there is nothing left to
    // close, so no empty line is added.
    if (line_start_ < blocks_.size()) EndLine(looks_.back().font, true);
    AlignVertically();
    return std::move(blocks_);
}

// --- From text to pieces -----------------------------------------------------------------------------------

void TextLayout::Lines::Read(std::u32string_view text) {
    while (!text.empty()) {
        const Markup markup = Markup::Read(text);
        if (markup.kind == Kind::Letter) {
            const char32_t letter = text[0];
            const float width = looks_.back().font.MeasureF(ToUtf8({&letter, 1}), layout_.scaleRatio_);
            // Letters without width are dropped, except line feeds and marks, which both matter to
            // the layout.
            if (width > 0 || letter == U'\n' || IsMark(letter, width)) {
                pieces_.push_back({markup, letter, width, looks_.size() - 1});
            }
        } else if (markup.kind != Kind::Nothing) {
            // Comes before the piece is stored, so that a size tag's piece points to the new font,
            // which Add reads for the line height.
            ApplyTag(markup);
            pieces_.push_back({markup, 0, 0, looks_.size() - 1});
            if (markup.IsPicture()) pieces_.back().width = MakePicture(markup, looks_.back()).width;
        }
        // Every markup, even one that yields nothing, must have a length of at least 1, or the
        // loop would not end.
        text.remove_prefix(markup.length);
    }
}

// Copies the latest look, changes one trait and appends it. Looks are not nested: a closing tag
// returns its trait to plain even inside another tag of its kind, and leaves the other traits
// alone.
void TextLayout::Lines::ApplyTag(const Markup& tag) {
    const Look& plain = looks_.front();
    Look look = looks_.back();
    switch (tag.kind) {
    case Kind::Color: look.color = layout_.oneColor_ ? plain.color : tag.Color(); break;
    case Kind::ColorEnd: look.color = plain.color; break;
    case Kind::Size: look.font.SetSize(std::clamp(tag.Number(), 0, LARGEST_SIZE), true); break;
    case Kind::SizeEnd: look.font.SetSize(plain.font.GetSize(), plain.font.usePreset_); break;
    case Kind::Style: look.font.SetStyle(tag.Number()); break;
    case Kind::StyleEnd: look.font.SetStyle(plain.font.GetStyle()); break;
    case Kind::Blink: look.blink = std::max(tag.Number(), 0); break;
    case Kind::BlinkEnd: look.blink = 0; break;
    case Kind::Outline:
        look.isBold = true;
        look.borderColor = tag.Color();
        break;
    case Kind::OutlineEnd: look.isBold = false; break;
    // Without a new look the text after such a tag can go on in the same block.
    default: return;
    }
    // May move the looks in memory, so `plain` must not be used after this.
    looks_.push_back(look);
}

TextLayout::TextBlock TextLayout::Lines::MakeBlock(const Look& look) const {
    TextBlock block;
    block.font = look.font;
    block.color = look.color;
    block.borderColor = look.borderColor;
    block.isBold = look.isBold;
    block.blink = look.blink;
    return block;
}

TextLayout::TextBlock TextLayout::Lines::MakePicture(const Markup& tag, const Look& look) const {
    TextBlock block = MakeBlock(look);
    std::vector<std::string> arguments = tag.Arguments();
    if (tag.kind == Kind::Pictograph) {
        block.kind = TextBlock::Kind::Pictograph;
        // With the key taken out, the numbers of a pictograph start at its frame, just as those of
        // a button do. Arguments beyond the fourth number are ignored.
        block.key = std::move(arguments[0]);
        arguments.erase(arguments.begin());
    } else {
        block.kind = TextBlock::Kind::Button;
    }
    for (std::size_t i = 0; i < std::min(arguments.size(), block.numbers.size()); ++i) {
        block.numbers[i] = arguments[i] == "∞" ? std::optional(ANIMATED) : ReadNumber(arguments[i]);
    }
    block.length = 1;
    block.width = static_cast<float>(GetPictureWidth(block));
    return block;
}

// --- From pieces to lines ----------------------------------------------------------------------------------

void TextLayout::Lines::Add(const Piece& piece) {
    const Font& font = looks_[piece.look].font;
    switch (piece.markup.kind) {
    case Kind::Letter:
    case Kind::Pictograph:
    case Kind::Button: break;
    case Kind::Size:
    // A larger font raises the whole line, even if no letter follows in it; a smaller one never
    // lowers it.
    case Kind::SizeEnd: line_height_ = std::max(line_height_, font.GetHeight()); return;
    case Kind::Place: return SetPlace(piece.markup.argument);
    case Kind::Page: is_page_end_ = true; return;
    default: return;
    }
    // The font at the line feed gives the next line its starting height.
    if (piece.letter == U'\n') return EndLine(font);

    const bool is_blank = piece.letter == U' ' && !breaks_anywhere_;
    bool is_dropped = false;
    float width = piece.width;
    if (BreaksBefore(piece)) {
        if (layout_.format_ && MayHang(piece.letter)) {
            // The hanging letter takes no room, so it does not shift a centred or right-anchored
            // line.
            width = 0;
        } else {
            x_ -= trailing_blank_;  // or the others would not stand at their anchor
            EndLine(font);
            // A blank at the break is swallowed, so the next line does not start with it.
            is_dropped = is_blank;
        }
    }
    if (!is_dropped) Append(piece, width);
    if (is_blank) is_word_start_ = true;
    else if (piece.letter != 0) has_letters_ = true;
}

void TextLayout::Lines::SetPlace(std::u32string_view letters) {
    const auto set = [letters](int& anchor, std::u32string_view names, int first) {
        for (int i = 0; i < 3; ++i) {
            // Needs the three anchors to be successive bits. An axis that is not named keeps its
            // anchor; of "lr" the right one wins, being tested later.
            if (letters.find(names[static_cast<std::size_t>(i)]) != std::u32string_view::npos) anchor = first << i;
        }
    };
    set(horizontal_, U"lcr", Graphics::ANCHOR_LEFT);
    set(vertical_, U"tmb", Graphics::ANCHOR_TOP);
    // The line being built, and those after it, start from the top again.
    y_ = 0;
}

// Changes the state of the word, so it must be asked once for each piece. In a box of 100 with x_
// at 70, a word 40 wide breaks before its first letter; later letters are tested only one by one.
bool TextLayout::Lines::BreaksBefore(const Piece& piece) {
    if (layout_.width_ == NO_LIMIT || !layout_.multiLine_ || IsMark(piece.letter, piece.width)) return false;
    const float room = layout_.width_ - x_ + ROUNDING;
    // The first piece of a line never breaks, however wide, or it would leave an empty line before
    // it.
    const bool is_too_wide = x_ > 0 && piece.width > room;
    if (!keeps_words_ || !is_word_start_ || piece.letter == U' ') return is_too_wide;
    is_word_start_ = false;
    if (WordWidth(piece) <= room) return false;
    // A word wider than the whole box starts on its own line and is then split between letters.
    if (has_letters_) return x_ > 0;
    keeps_words_ = false;  // not even the first word has room
    return is_too_wide;
}

float TextLayout::Lines::WordWidth(const Piece& first) const {
    float width = 0;
    // `first` must lie within pieces_. Tags have no width, so a word runs on across a change of
    // colour; pictures count as part of it.
    for (const Piece* piece = &first; piece != pieces_.data() + pieces_.size(); ++piece) {
        if (piece->letter == U' ' || piece->letter == U'\n') break;
        width += piece->width;
    }
    return width;
}

void TextLayout::Lines::Append(const Piece& piece, float width) {
    const Look& look = looks_[piece.look];
    if (piece.markup.IsPicture()) {
        blocks_.push_back(MakePicture(piece.markup, look));
        is_block_open_ = false;
    } else {
        // A closed block must not be extended: after a picture or a line end, text needs a block
        // of its own.
        if (!is_block_open_ || block_look_ != piece.look) blocks_.push_back(MakeBlock(look));
        is_block_open_ = true;
        block_look_ = piece.look;
        TextBlock& block = blocks_.back();
        AppendCharacter(block.text, piece.letter);
        ++block.length;
        block.width += width;
    }
    x_ += width;
    trailing_blank_ = piece.letter == U' ' ? width : 0;
    text_width_ = std::max(text_width_, x_);
}

void TextLayout::Lines::EndLine(const Font& next, bool is_last) {
    float x = 0;
    // In a box of 200 a line of 80 starts at 120 on the right or 60 in the centre. Without a
    // width, it ends or centres at 0.
    const float room = layout_.width_ == NO_LIMIT ? 0 : layout_.width_;
    if (horizontal_ & Graphics::ANCHOR_RIGHT) x = room - x_;
    else if (horizontal_ & Graphics::ANCHOR_CENTER) x = room / 2 - x_ / 2;
    for (; line_start_ < blocks_.size(); ++line_start_) {
        TextBlock& block = blocks_[line_start_];
        block.x = x;
        // Smaller fonts are centred in the line: a height of 16 in a line of 24 sits 4 lower.
        block.y = y_ + static_cast<float>((line_height_ - block.font.GetHeight()) / 2);
        x += block.width;
    }

    const int step = layout_.lineSpace_ + line_height_;
    // Layouts that shrink to fit have no pages.
    if (is_page_end_ && !layout_.autoScale_) SkipPage(static_cast<float>(step));
    // The last line adds no line space, so y_ ends as the height of the text.
    y_ += static_cast<float>(is_last ? line_height_ : step);
    x_ = trailing_blank_ = 0;
    line_height_ = next.GetHeight();
    is_block_open_ = is_page_end_ = false;
}

// The line after this one becomes the first of a page. A box without room for a line has no pages.
void TextLayout::Lines::SkipPage(float step) {
    const int lines = step > 0 ? ToInt((layout_.height_ + static_cast<float>(layout_.lineSpace_)) / step) : 0;
    if (lines <= 0) return;
    const int line = ToInt(y_ / step + 0.1f);
    y_ += static_cast<float>((lines - line % lines) % lines - 1) * step;
}

void TextLayout::Lines::AlignVertically() {
    const bool has_room = layout_.height_ != NO_LIMIT;
    float shift = (has_room ? layout_.height_ : 0) - y_;
    if (vertical_ & Graphics::ANCHOR_MIDDLE) shift /= 2;
    else if (!(vertical_ & Graphics::ANCHOR_BOTTOM)) shift = 0;
    // A text taller than its box starts at the top rather than above it. In a box of 100, a text
    // of 60 moves down 20 for the middle, 40 for the bottom.
    if (has_room) shift = std::max(shift, 0.0f);
    for (TextBlock& block : blocks_) block.y += shift;
}

}  // namespace library
