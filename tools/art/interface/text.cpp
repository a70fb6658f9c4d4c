#include "tools/art/interface/text.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <map>
#include <stdexcept>

namespace art {
namespace {

// ---- Japanese face -------------------------------------------------------

FT_Face JapaneseFace() {
    static const FT_Face face = [] {
        FT_Library library;
        FT_Face f;
        if (FT_Init_FreeType(&library)) throw std::runtime_error("FreeType does not start");
        if (FT_New_Face(library, "/usr/share/fonts/truetype/dotgothic16/DotGothic16-Regular.ttf", 0, &f))
            throw std::runtime_error("font missing: apt-get install fonts-dotgothic16");
        FT_Set_Pixel_Sizes(f, 0, 16);
        return f;
    }();
    return face;
}

char32_t NextLetter(std::string_view& s) {
    const unsigned char lead = s[0];
    const int length = lead < 0x80 ? 1 : lead < 0xe0 ? 2 : lead < 0xf0 ? 3 : 4;
    char32_t c = length == 1 ? lead : lead & (0xff >> (length + 1));
    for (int i = 1; i < length && i < int(s.size()); ++i) c = (c << 6) | (s[i] & 0x3f);
    s.remove_prefix(std::min<std::size_t>(length, s.size()));
    return c;
}

// ---- faces drawn here ----------------------------------------------------
// Glyphs are typed row by row; a slash ends a row, '#' is ink.

using Face = std::map<char, const char*>;

const Face CAPTION{
    {'A', ".##./#..#/#..#/####/#..#/#..#"},
    {'B', "###./#..#/###./#..#/#..#/###."},
    {'C', ".###/#.../#.../#.../#.../.###"},
    {'D', "###./#..#/#..#/#..#/#..#/###."},
    {'E', "###/#../##./#../#../###"},
    {'F', "###/#../##./#../#../#.."},
    {'G', ".###/#.../#.../#.##/#..#/.###"},
    {'H', "#..#/#..#/####/#..#/#..#/#..#"},
    {'I', "#/#/#/#/#/#"},
    {'J', "..#/..#/..#/..#/#.#/.#."},
    {'K', "#..#/#.#./##../##../#.#./#..#"},
    {'L', "#../#../#../#../#../###"},
    {'M', "#...#/##.##/#.#.#/#.#.#/#...#/#...#"},
    {'N', "#..#/##.#/##.#/#.##/#.##/#..#"},
    {'O', ".##./#..#/#..#/#..#/#..#/.##."},
    {'P', "###./#..#/#..#/###./#.../#..."},
    {'Q', ".##./#..#/#..#/#..#/#.#./.#.#"},
    {'R', "###./#..#/#..#/###./#.#./#..#"},
    {'S', ".###/#.../.##./...#/...#/###."},
    {'T', "###/.#./.#./.#./.#./.#."},
    {'U', "#..#/#..#/#..#/#..#/#..#/.##."},
    {'V', "#..#/#..#/#..#/#..#/.##./.##."},
    {'W', "#...#/#...#/#.#.#/#.#.#/##.##/#...#"},
    {'X', "#..#/#..#/.##./.##./#..#/#..#"},
    {'Y', "#.#/#.#/#.#/.#./.#./.#."},
    {'Z', "####/...#/..#./.#../#.../####"},
    {'0', ".##./#..#/#..#/#..#/#..#/.##."},
    {'1', ".#/##/.#/.#/.#/.#"},
    {'2', "###./...#/..#./.#../#.../####"},
    {'3', "###./...#/.##./...#/...#/###."},
    {'4', "..#./.##./#.#./####/..#./..#."},
    {'5', "####/#.../###./...#/...#/###."},
    {'6', ".##./#.../###./#..#/#..#/.##."},
    {'7', "####/...#/..#./..#./.#../.#.."},
    {'8', ".##./#..#/.##./#..#/#..#/.##."},
    {'9', ".##./#..#/#..#/.###/...#/.##."},
    {',', "../../../../.#/#."},
    {'.', "././././/#"},
    {'+', ".../.#./###/.#./.../..."},
    {'-', ".../.../###/.../.../..."},
    {'/', "..#/..#/.#./.#./#../#.."},
    {':', "./#/././#/."},
    {'%', "#..#/...#/..#./.#../#.../#..#"},
    {'!', "#/#/#/#/./#"},
    {'?', "##./..#/.#./.#./.../.#."},
    {'x', ".../.../#.#/.#./#.#/..."},
    {' ', "../../../../../.."},
    {'\'', "#/#/././././"},
    {'(', ".#/#./#./#./#./.#"},
    {')', "#./.#/.#/.#/.#/#."},
};

const Face MEDIUM{
    {'0', ".####./##..##/##..##/##..##/##..##/##..##/##..##/##..##/.####."},
    {'1', "..##/.###/####/..##/..##/..##/..##/..##/..##"},
    {'2', ".####./##..##/....##/....##/...##./..##../.##.../##..../######"},
    {'3', ".####./##..##/....##/....##/..###./....##/....##/##..##/.####."},
    {'4', "...###/..####/.##.##/.#..##/##..##/######/....##/....##/....##"},
    {'5', "######/##..../##..../#####./....##/....##/....##/##..##/.####."},
    {'6', "..###./.##.../##..../#####./##..##/##..##/##..##/##..##/.####."},
    {'7', "######/....##/....##/...##./...##./..##../..##../..##../..##.."},
    {'8', ".####./##..##/##..##/##..##/.####./##..##/##..##/##..##/.####."},
    {'9', ".####./##..##/##..##/##..##/##..##/.#####/....##/...##./.###.."},
    {',', "../../../../../../../##/##/#."},
    {'.', "../../../../../../../##/##"},
    {'+', "....../....../..##../..##../######/######/..##../..##.."},
    {'-', "...../...../...../...../#####/#####"},
    {'/', "....#/....#/...##/...#./..##./..#../.##../.#.../##..."},
    {'x', "....../....../....../##..##/.####./..##../..##../.####./##..##"},
    {'%', "##...#/##..##/...##./...##./..##../.##.../.##.../##..##/#...##"},
    {':', "../../##/##/../../##/##/.."},
    {' ', "..."},
};

const Face LARGE{
    {'0',
     "..#####../.#######./####.####/###...###/###...###/###...###/###...###/###...###/###...###/###...###/####.####/.#######./..#####.."},
    {'1', "...###/..####/.#####/######/##.###/...###/...###/...###/...###/...###/...###/...###/...###"},
    {'2',
     "..#####../.#######./####.####/###...###/......###/.....####/....####./...####../..####.../.####..../####...../#########/#########"},
    {'3',
     "..#####../.#######./###..####/......###/.....####/...#####./...#####./.....####/......###/###...###/####.####/.#######./..#####.."},
    {'4',
     ".....####/....#####/...######/...##.###/..###.###/..##..###/.###..###/.##...###/#########/#########/......###/......###/......###"},
    {'5',
     "#########/#########/###....../###....../#######../########./###..####/......###/......###/###...###/####.####/.#######./..#####.."},
    {'6',
     "...#####./..######./.####..../####...../###.###../########./####.####/###...###/###...###/###...###/####.####/.#######./..#####.."},
    {'7',
     "#########/#########/......###/.....####/.....###./....####./....###../...####../...###.../...###.../..####.../..###..../..###...."},
    {'8',
     "..#####../.#######./####.####/###...###/####.####/.#######./.#######./####.####/###...###/###...###/####.####/.#######./..#####.."},
    {'9',
     "..#####../.#######./####.####/###...###/###...###/###...###/####.####/.########/..###.###/.....####/....####./.######../.#####..."},
    {',', ".../.../.../.../.../.../.../.../.../.../###/###/.##/##."},
    {'.', ".../.../.../.../.../.../.../.../.../.../###/###/###"},
    {'+',
     "........./........./........./...###.../...###.../...###.../#########/#########/#########/...###.../...###.../...###..."},
    {'-', "......./......./......./......./......./......./#######/#######/#######"},
    {'x',
     "........./........./........./........./###...###/####.####/.#######./..#####../..#####../.#######./####.####/###...###"},
    {' ', "....."},
};

int WidthOf(std::string_view glyph) { return int(std::min(glyph.find('/'), glyph.size())); }

Picture SetLine(const Face& face, std::string_view s, int height, int gap) {
    int width = 0;
    for (char c : s)
        if (auto g = face.find(c); g != face.end()) width += WidthOf(g->second) + gap;
    Picture mask(std::max(width - gap, 1), height);
    int left = 0;
    for (char c : s) {
        const auto g = face.find(c);
        if (g == face.end()) continue;
        int x = 0, y = 0;
        for (char dot : std::string_view(g->second)) {
            if (dot == '/') {
                x = 0;
                ++y;
                continue;
            }
            if (dot == '#') mask.Put(left + x, y, Ink);
            ++x;
        }
        left += WidthOf(g->second) + gap;
    }
    return mask;
}

void Stamp(Picture& to, const Picture& mask, int x, int y, const TextStyle& s) {
    if (s.outline) {
        const Picture ring = mask.Padded(2).Outlined(Ink, true);
        if (s.shadow) to.DrawFlat(ring, {x, y + 1}, s.shadow);
        to.DrawFlat(ring, {x, y}, s.outline);
    } else if (s.shadow) {
        to.DrawFlat(mask, {x, y + 1}, s.shadow);
    }
    to.DrawFlat(mask, {x, y}, s.fill);
}

// Draws one letter of the Japanese face and returns how far the next one stands from it.
int DrawLetter(Picture& mask, int left, char32_t letter) {
    const FT_Face face = JapaneseFace();
    if (FT_Load_Char(face, letter, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return 0;
    const FT_GlyphSlot slot = face->glyph;
    // The face's dots lie off the pixel grid, by an amount that differs from letter to letter.
    FT_BBox box;
    FT_Outline_Get_CBox(&slot->outline, &box);
    const int phase = int(box.xMin & 63);
    FT_Outline_Translate(&slot->outline, phase < 48 ? -phase : 64 - phase, 27);
    FT_Render_Glyph(slot, FT_RENDER_MODE_MONO);
    const FT_Bitmap& dots = slot->bitmap;
    EachPixel({0, 0, int(dots.width), int(dots.rows)}, [&](int x, int y) {
        if (dots.buffer[y * dots.pitch + x / 8] & (0x80 >> (x % 8)))
            mask.Put(left + slot->bitmap_left + x, 14 - slot->bitmap_top + y, Ink);
    });
    return int(slot->advance.x >> 6);
}

Picture Thickened(const Picture& mask) {  // to the right, but never so that a gap closes
    Picture heavy = mask;
    EachPixel(mask.Area(), [&](int x, int y) {
        if (mask.At(x, y) && !mask.At(x + 1, y) && !mask.At(x + 2, y)) heavy.Put(x + 1, y, Ink);
    });
    return heavy;
}

Picture DigitMask(std::string_view s, DigitSize size) {
    switch (size) {
    case DigitSize::Small: return SetLine(CAPTION, s, 6, 2);  // room for the outlines
    case DigitSize::Medium: return SetLine(MEDIUM, s, 10, 1);
    default: return SetLine(LARGE, s, 14, 1);
    }
}

Picture TextMask(std::string_view s, bool bold) {
    Picture mask(int(s.size()) * 16 + 4, 18);
    int left = 0;
    while (!s.empty()) left += DrawLetter(mask, left, NextLetter(s)) + bold;
    mask = mask.Cropped({0, 0, std::max(left, 1), 18});
    return bold ? Thickened(mask) : mask;
}

}  // namespace

int TextWidth(std::string_view s, bool bold) { return TextMask(s, bold).Width(); }

void Text(Picture& to, int x, int y, std::string_view s, TextStyle style) {
    Stamp(to, TextMask(s, style.bold), x, y, style);
}

void TextCentred(Picture& to, Rect r, std::string_view s, TextStyle style) {
    const Picture mask = TextMask(s, style.bold);
    Stamp(to, mask, r.x + (r.w - mask.Width() + 1) / 2, r.y + (r.h - 16) / 2, style);
}

int CaptionWidth(std::string_view s) { return SetLine(CAPTION, s, 6, 1).Width(); }

void Caption(Picture& to, int x, int y, std::string_view s, TextStyle style) {
    Stamp(to, SetLine(CAPTION, s, 6, 1), x, y, style);
}

int DigitsWidth(std::string_view s, DigitSize size) { return DigitMask(s, size).Width(); }

void Digits(Picture& to, int x, int y, std::string_view s, DigitSize size, DigitTone tone) {
    const Picture mask = DigitMask(s, size);
    if (tone.outline) to.DrawFlat(mask.Padded(1).Outlined(Ink, size != DigitSize::Small), {x, y}, tone.outline);
    const int half = size == DigitSize::Small ? 3 : size == DigitSize::Medium ? 4 : 6;
    to.DrawFlat(mask, {x, y}, tone.bottom);
    to.DrawFlat(mask.Cropped({0, 0, mask.Width(), half}), {x, y}, tone.top);
}

}  // namespace art
