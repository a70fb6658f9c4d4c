/*
 * Turns single characters into widths and grey pictures with FreeType. Widths are whole 64ths of
 * the size: fixed for marks, digits and half-width kana, else read from the unscaled face, so they
 * are the same at every size. Draw takes the first face that has the character, fits the outline
 * to that width and renders it. A face holds one loaded glyph at a time, so nothing may load
 * another between loading and copying the bitmap.
 */
#include "engine/text/letters.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <array>
#include <cmath>
#include <type_traits>
#include <utility>

#include "engine/system/log.h"
#include "engine/text/fonts.h"
#include "engine/text/utf8.h"

namespace engine {

namespace {

// The game's own face, and one of about its weight for the letters that it lacks.
constexpr std::array FACE_FILES = {"opentype/mplus/Mplus2-SemiBold.otf", "opentype/noto/NotoSansCJK-Bold.ttc"};

constexpr double BASELINE = 0.88;  // of the cell, from its top
// A point moves right by this share of its height above the baseline.
constexpr double SLANT = 0.2;
constexpr double LATIN_NARROWING = 0.88;  // so that an English text needs half a cell for a letter, on average
constexpr char32_t MISSING = U'□';

bool HasNoWidth(char32_t c) {
    constexpr std::array<std::pair<char32_t, char32_t>, 10> RANGES = {{{0x00, 0x1F},
                                                                       {0x7F, 0x9F},
                                                                       {0x300, 0x36F},
                                                                       {0x200B, 0x200F},
                                                                       {0x2060, 0x206F},
                                                                       {0x20D0, 0x20FF},
                                                                       {0x3099, 0x309A},
                                                                       {0xFE00, 0xFE2F},
                                                                       {0xFEFF, 0xFEFF},
                                                                       {0xFF9E, 0xFF9F}}};
    return std::any_of(RANGES.begin(), RANGES.end(), [c](auto range) { return c >= range.first && c <= range.second; });
}

// The half-width voicing marks lie in this range too, but FindWidth has given them 0 before it
// asks here.
bool FillsHalfACell(char32_t c) {
    return (c >= '0' && c <= '9') || (c >= 0xFF61 && c <= 0xFF9F) || (c & Letters::NARROW);
}

// FreeType's 16.16 format: 0.2 becomes 13107.
FT_Fixed ToFixed(double value) { return static_cast<FT_Fixed>(value * 0x10000); }

Letter FromBitmap(const FT_Bitmap& bitmap, int left, int top) {
    Letter letter{left, top, static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows), {}};
    letter.alpha.reserve(static_cast<std::size_t>(letter.width) * static_cast<std::size_t>(letter.height));
    for (int y = 0; y < letter.height; ++y) {
        // Rows may be padded, so they lie `pitch` bytes apart, not `width`.
        const uint8_t* const row = bitmap.buffer + y * bitmap.pitch;
        letter.alpha.insert(letter.alpha.end(), row, row + letter.width);
    }
    return letter;
}

}  // namespace

// The faces, opened when they are first needed.
class Letters::Faces {
public:
    explicit Faces(std::string folder) : folder_(std::move(folder)) {
        FT_Library library = nullptr;
        // On failure `library_` stays null, and each face is then logged as unusable when it is
        // first wanted.
        if (FT_Init_FreeType(&library) == 0) library_.reset(library);
    }

    // The first that has the character, or null.
    FT_Face For(char32_t character) {
        for (std::size_t i = 0; i < faces_.size(); ++i) {
            // Marked as opened before the attempt, so a bad file is tried and logged once. The
            // second file is not touched until a character is missing from the first.
            if (!std::exchange(faces_[i].was_opened, true)) Open(faces_[i], folder_ + "/" + FACE_FILES[i]);
            const FT_Face face = faces_[i].handle.get();
            if (face && FT_Get_Char_Index(face, character) != 0) return face;
        }
        return nullptr;
    }

private:
    struct Close {
        void operator()(FT_Face face) const { FT_Done_Face(face); }
        void operator()(FT_Library library) const { FT_Done_FreeType(library); }
    };
    struct Face {
        std::unique_ptr<std::remove_pointer_t<FT_Face>, Close> handle;
        bool was_opened = false;
    };

    void Open(Face& face, const std::string& path) {
        FT_Face handle = nullptr;
        if (library_ && FT_New_Face(library_.get(), path.c_str(), 0, &handle) == 0) face.handle.reset(handle);
        if (face.handle && FT_Select_Charmap(handle, FT_ENCODING_UNICODE) != 0) face.handle.reset();
        if (!face.handle) LogLine("No usable face " + path);
    }

    std::string folder_;
    // Must stand before `faces_`: members are destroyed in reverse order, and a face must be
    // closed before its library.
    std::unique_ptr<std::remove_pointer_t<FT_Library>, Close> library_;
    std::array<Face, FACE_FILES.size()> faces_;
};

Letters::Letters(std::string folder) : faces_(std::make_unique<Faces>(std::move(folder))), widths_(0x10000, -1) {}

Letters::~Letters() = default;

int Letters::Width(char32_t character) {
    // Characters beyond the table, among them those with NARROW, are worked out anew each time.
    if (character >= widths_.size()) return FindWidth(character);
    int8_t& known = widths_[character];
    if (known < 0) known = static_cast<int8_t>(FindWidth(character));
    return known;
}

int Letters::FindWidth(char32_t character) {
    if (HasNoWidth(character)) return 0;
    if (FillsHalfACell(character)) return CELL / 2;
    const FT_Face face = faces_->For(character);
    // Without a glyph ASCII counts as half a cell and the rest as a whole one, so texts can be
    // measured without any face.
    if (!face || FT_Load_Char(face, character, FT_LOAD_NO_SCALE) != 0) return character < 0x7F ? CELL / 2 : CELL;
    // Both numbers are in the face's own units. An advance of 600 in an em of 1000 is 0.6, and 0.6
    // × 0.88 × 64 rounds to 34. Square letters skip the narrowing and fill the cell exactly;
    // nothing gets wider than a cell.
    const double share = static_cast<double>(face->glyph->advance.x) / face->units_per_EM;
    const bool is_square = character >= 0x2000 && share > 0.9;
    return is_square ? CELL : std::min(static_cast<int>(std::lround(share * LATIN_NARROWING * CELL)), CELL);
}

float Letters::Measure(std::string_view text, int size) {
    int width = 0;
    // Whole numbers are added and scaled once: two digits and a kanji are 32 + 32 + 64 = 128, at
    // size 20 exactly 40 pixels.
    for (std::size_t i = 0; i < text.size();) width += Width(NextCharacter(text, i));
    return static_cast<float>(width) * static_cast<float>(size) / CELL;
}

Letter Letters::Draw(char32_t character, int size, int style) {
    // NARROW is no part of Unicode and must be off for a lookup. The replacement drops it, so the
    // square takes its own width.
    if (!faces_->For(character & ~NARROW)) character = MISSING;
    const double cell = static_cast<double>(Width(character) * size) / CELL;  // first: it may use the face too
    const bool is_narrow = character & NARROW;
    character &= ~NARROW;
    const FT_Face face = faces_->For(character);
    if (!face || FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(size)) != 0) return {};
    // Level strokes lie on whole pixels, which keeps those of dense letters apart.
    if (FT_Load_Char(face, character, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) return {};

    FT_Outline& outline = face->glyph->outline;
    // Outlines are in 64ths of a pixel, so bold adds a 32nd of the size: one pixel at size 32.
    // Narrow letters gain a 16th, in width alone.
    if (style & FONT_BOLD) FT_Outline_Embolden(&outline, size * 64 / 32);
    if (is_narrow) FT_Outline_EmboldenXY(&outline, size * 64 / 16, 0);  // or its upright strokes would be thin
    const double advance = static_cast<double>(face->glyph->linearHoriAdvance) / 0x10000;
    // Squeezes, never stretches: an advance of 20 in a cell of 10 gives 0.5, one of 6 stays as it
    // is.
    const double narrowing = advance > cell ? cell / advance : 1;
    const FT_Matrix shape = {ToFixed(narrowing), style & FONT_ITALIC ? ToFixed(SLANT) : 0, 0, ToFixed(1)};
    FT_Outline_Transform(&outline, &shape);
    // Half of the spare width, in 64ths, hence 32: a cell of 10 and an advance of 6 leave 4
    // pixels, and 128 moves the letter by two.
    FT_Outline_Translate(&outline, static_cast<FT_Pos>((cell - advance * narrowing) * 32), 0);  // to the middle
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0) return {};
    const int baseline = static_cast<int>(size * BASELINE + 0.5);
    // `bitmap_top` counts upwards from the baseline, `top` downwards from the cell's edge. At size
    // 20 the baseline is 18, so a bitmap_top of 15 gives 3.
    return FromBitmap(face->glyph->bitmap, face->glyph->bitmap_left, baseline - face->glyph->bitmap_top);
}

}  // namespace engine
