#include "tools/art/interface/text.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <span>
#include <stdexcept>
#include <string>

#include "tools/art/interface/shapes.h"

namespace art {
namespace {

// ---- Japanese face -------------------------------------------------------

FT_Face OpenFace(const std::string& file, const std::string& package) {
    FT_Library library;
    FT_Face face;
    if (FT_Init_FreeType(&library)) throw std::runtime_error("FreeType does not start");
    if (FT_New_Face(library, ("/usr/share/fonts/" + file).c_str(), 0, &face))
        throw std::runtime_error("font missing: apt-get install " + package);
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

struct Glyph {
    char letter;
    std::string_view rows;
};
using Face = std::span<const Glyph>;

constexpr Glyph CAPTION[] = {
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

constexpr Glyph SHORT[] = {
    {'0', ".###./##.##/##.##/##.##/##.##/##.##/.###."},
    {'1', ".##/###/.##/.##/.##/.##/.##"},
    {'2', "####./...##/...##/.###./##.../##.../#####"},
    {'3', "####./...##/...##/.###./...##/...##/####."},
    {'4', "##.##/##.##/##.##/#####/...##/...##/...##"},
    {'5', "#####/##.../####./...##/...##/...##/####."},
    {'6', ".###./##.../####./##.##/##.##/##.##/.###."},
    {'7', "#####/...##/...##/..##./..##./.##../.##.."},
    {'8', ".###./##.##/##.##/.###./##.##/##.##/.###."},
    {'9', ".###./##.##/##.##/##.##/.####/...##/.###."},
    {'A', ".###./##.##/##.##/#####/##.##/##.##/##.##"},
    {'B', "####./##.##/##.##/####./##.##/##.##/####."},
    {'C', ".####/##.../##.../##.../##.../##.../.####"},
    {'D', "####./##.##/##.##/##.##/##.##/##.##/####."},
    {'E', "#####/##.../##.../####./##.../##.../#####"},
    {'F', "#####/##.../##.../####./##.../##.../##..."},
    {'G', ".####/##.../##.../##.##/##.##/##.##/.####"},
    {'H', "##.##/##.##/##.##/#####/##.##/##.##/##.##"},
    {'I', "##/##/##/##/##/##/##"},
    {'K', "##..##/##.##./####../###.../####../##.##./##..##"},
    {'L', "##../##../##../##../##../##../####"},
    {'M', "##...##/###.###/#######/##.#.##/##...##/##...##/##...##"},
    {'N', "##..##/###.##/######/##.###/##..##/##..##/##..##"},
    {'O', ".####./##..##/##..##/##..##/##..##/##..##/.####."},
    {'P', "####./##.##/##.##/####./##.../##.../##..."},
    {'R', "####./##.##/##.##/####./##.##/##.##/##.##"},
    {'S', ".####/##.../##.../.###./...##/...##/####."},
    {'T', "######/..##../..##../..##../..##../..##../..##.."},
    {'U', "##.##/##.##/##.##/##.##/##.##/##.##/.###."},
    {'V', "##..##/##..##/##..##/##..##/.####./.####./..##.."},
    {'W', "##...##/##...##/##.#.##/##.#.##/#######/###.###/##...##"},
    {'X', "##..##/##..##/.####./..##../.####./##..##/##..##"},
    {'Y', "##..##/##..##/##..##/.####./..##../..##../..##.."},
    {'v', "...../...../##.##/##.##/##.##/.###./..#.."},
    {'!', "##/##/##/##/../##/##"},
    {',', "../../../../../.#/#."},
    {'+', "...../..#../..#../#####/..#../..#.."},
    {'-', "..../..../..../####"},
    {'x', "...../...../##.##/.###./.###./##.##"},
    {'/', "...#/..##/..#./.##./.#../##../#..."},
    {'%', "##..#/##.##/...#./..#../.#.../##.##/#..##"},
    {':', "../##/##/../##/##"},
    {' ', "."},
};

constexpr Glyph MEDIUM[] = {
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
    {'$', "......../..####../.######./########/###..###/###..###/########/.######./..####.."},
    {'@', "...##.../...##.../########/.##..##./.##..##./..####../...##.../.######./###..###"},
    {' ', "..."},
};

constexpr Glyph LARGE[] = {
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

Picture SetLine(Face face, std::string_view s, int height, int gap) {
    int width = 0;
    for (char c : s)
        if (auto g = std::ranges::find(face, c, &Glyph::letter); g != face.end()) width += WidthOf(g->rows) + gap;
    Picture mask(std::max(width - gap, 1), height);
    int left = 0;
    for (char c : s) {
        const auto g = std::ranges::find(face, c, &Glyph::letter);
        if (g == face.end()) continue;
        int x = 0, y = 0;
        for (char dot : g->rows) {
            if (dot == '/') {
                x = 0;
                ++y;
                continue;
            }
            if (dot == '#') mask.Put(left + x, y, Ink);
            ++x;
        }
        left += WidthOf(g->rows) + gap;
    }
    return mask;
}

// Draws the letter that the face has loaded, with the pen at that point of the base line, and answers its advance.
int DrawLetter(Picture& mask, Point pen, FT_GlyphSlot slot) {
    FT_Render_Glyph(slot, FT_RENDER_MODE_MONO);
    const FT_Bitmap& dots = slot->bitmap;
    EachPixel({0, 0, int(dots.width), int(dots.rows)}, [&](int x, int y) {
        if (dots.buffer[y * dots.pitch + x / 8] & (0x80 >> (x % 8)))
            mask.Put(pen.x + slot->bitmap_left + x, pen.y - slot->bitmap_top + y, Ink);
    });
    return int(slot->advance.x >> 6);
}

FT_GlyphSlot LoadLetter(FT_Face face, int size, char32_t letter, int flags) {
    if (FT_Set_Pixel_Sizes(face, 0, size) || FT_Load_Char(face, letter, flags | FT_LOAD_NO_BITMAP))
        throw std::runtime_error("the font has no letter " + std::to_string(int(letter)));
    return face->glyph;
}

// The dots of the 16-dot face lie off the pixel grid, by an amount that differs from letter to letter.
FT_GlyphSlot DottedLetter(char32_t letter) {
    static const FT_Face face = OpenFace("truetype/dotgothic16/DotGothic16-Regular.ttf", "fonts-dotgothic16");
    const FT_GlyphSlot slot = LoadLetter(face, 16, letter, FT_LOAD_NO_HINTING);
    FT_BBox box;
    FT_Outline_Get_CBox(&slot->outline, &box);
    const int phase = int(box.xMin & 63);
    FT_Outline_Translate(&slot->outline, phase < 48 ? -phase : 64 - phase, 27);
    return slot;
}

Picture Thickened(const Picture& mask) {  // to the right, but never so that a gap closes
    Picture heavy = mask;
    EachPixel(mask.Area(), [&](int x, int y) {
        if (mask.At(x, y) && !mask.At(x + 1, y) && !mask.At(x + 2, y)) heavy.Put(x + 1, y, Ink);
    });
    return heavy;
}

Picture Shape(std::string_view s, DigitSize size) {  // a comma hangs one row below the line
    switch (size) {
    case DigitSize::Small: return SetLine(CAPTION, s, 6, 1);
    case DigitSize::Short: return SetLine(SHORT, s, 7, 1);
    case DigitSize::Medium: return SetLine(MEDIUM, s, s == "," ? 10 : 9, 1);
    default: return SetLine(LARGE, s, s == "," ? 14 : 13, 1);
    }
}

}  // namespace

int CaptionWidth(std::string_view s) { return Shape(s, DigitSize::Small).Width(); }

void Caption(Picture& to, int x, int y, std::string_view s, Colour colour) {
    to.DrawFlat(Shape(s, DigitSize::Small), {x, y}, colour);
}

Picture Inked(const Picture& shape, DigitTone tone) {
    Picture p = shape.Padded(1);
    const int half = shape.Area().y + shape.Height() / 2;
    p.Fill(shape.Area(), [&](int x, int y) { return !shape.At(x, y) ? Clear : y < half ? tone.top : tone.bottom; });
    return p.Outlined(tone.outline, true).WithOrigin({});
}

Picture Lettered(std::string_view s, DigitSize size, DigitTone tone) { return Inked(Shape(s, size), tone); }

Picture Japanese(std::string_view s, DigitTone tone) {
    Picture shape(int(s.size()) * 16, 18);
    for (int left = 0; !s.empty();) left += DrawLetter(shape, {left, 14}, DottedLetter(NextLetter(s))) + 1;
    return Inked(Thickened(shape).Trimmed(), tone);
}

Picture Headline(std::string_view s, int size, DigitTone tone) {
    static const FT_Face face = OpenFace("opentype/noto/NotoSansCJK-Bold.ttc", "fonts-noto-cjk");
    Picture shape(int(s.size()) * size, size + 2);
    int left = 0;
    while (!s.empty())
        left +=
            DrawLetter(shape, {left, size * 88 / 100 + 1}, LoadLetter(face, size, NextLetter(s), FT_LOAD_TARGET_MONO));
    return Inked(shape.Cropped({0, 0, left, shape.Height()}), tone);
}

std::vector<Picture> Numerals(DigitSize size, DigitTone tone, std::string_view signs) {
    const Picture zero = Lettered("0", size, tone);
    std::vector<Picture> frames;
    for (char sign : "0123456789" + std::string(signs)) {
        Picture p = sign == ' ' ? Picture() : Lettered({&sign, 1}, size, tone);
        if (frames.size() < 10) p = Boxed(p, zero.Width(), zero.Height());
        frames.push_back(p.WithOrigin({1, 0}));
    }
    return frames;
}

}  // namespace art
