#include "engine/text/letters.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <zlib.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>
#include <type_traits>
#include <utility>

#include "engine/text/fonts.h"
#include "engine/system/log.h"

namespace engine {

namespace {

constexpr int GAME_DOTS = 16;  // of the game's own face
constexpr const char* GAME_FACE = "truetype/dotgothic16/DotGothic16-Regular.ttf";
constexpr const char* SPARE_FACE = "opentype/noto/NotoSansCJK-Regular.ttc";

// Letters drawn for fewer dots, in a face of wide and one of half-wide ones.
struct DotFiles {
    int dots;
    const char* wide;
    const char* half;
};
constexpr std::array<DotFiles, 2> DOT_FILES = {
    {{12, "X11/misc/f12.pcf.gz", "X11/misc/h12.pcf.gz"}, {14, "X11/misc/f14.pcf.gz", "X11/misc/h14.pcf.gz"}}};

constexpr double BASELINE = 0.88;  // of the cell, from its top
constexpr double SLANT = 0.2;
constexpr char32_t MISSING = U'□';

bool HasNoWidth(char32_t c) {
    constexpr std::array<std::pair<char32_t, char32_t>, 9> RANGES = {{{0x00, 0x1F},
                                                                      {0x7F, 0x9F},
                                                                      {0x300, 0x36F},
                                                                      {0x200B, 0x200F},
                                                                      {0x2060, 0x206F},
                                                                      {0x20D0, 0x20FF},
                                                                      {0x3099, 0x309A},
                                                                      {0xFE00, 0xFE2F},
                                                                      {0xFEFF, 0xFEFF}}};
    return std::any_of(RANGES.begin(), RANGES.end(), [c](auto range) { return c >= range.first && c <= range.second; });
}

// Also reads files that are not compressed. Empty when there is none or it is damaged.
std::vector<uint8_t> ReadCompressed(const std::string& path) {
    std::vector<uint8_t> bytes;
    gzFile file = gzopen(path.c_str(), "rb");
    if (!file) return bytes;
    constexpr unsigned STEP = 1 << 18;
    bytes.reserve(16 * STEP);  // more than any of them has; what stays unused costs nothing
    int count = 0;
    do {
        bytes.resize(bytes.size() + STEP);
        count = gzread(file, bytes.data() + bytes.size() - STEP, STEP);
        bytes.resize(bytes.size() - STEP + static_cast<std::size_t>(std::max(count, 0)));
    } while (count > 0);
    if (gzclose(file) != Z_OK || count < 0) bytes.clear();
    return bytes;
}

Letter FromBitmap(const FT_Bitmap& bitmap, int left, int top) {
    Letter letter{left, top, static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows), {}};
    letter.alpha.reserve(static_cast<std::size_t>(letter.width) * static_cast<std::size_t>(letter.height));
    for (int y = 0; y < letter.height; ++y) {
        const uint8_t* row = bitmap.buffer + y * bitmap.pitch;
        for (int x = 0; x < letter.width; ++x) {
            const bool mono = bitmap.pixel_mode == FT_PIXEL_MODE_MONO;
            letter.alpha.push_back(mono ? ((row[x / 8] & 0x80 >> x % 8) ? 255 : 0) : row[x]);
        }
    }
    return letter;
}

uint8_t At(const Letter& letter, int x, int y) {
    const bool is_inside = x >= 0 && x < letter.width && y >= 0 && y < letter.height;
    return is_inside ? letter.alpha[static_cast<std::size_t>(y * letter.width + x)] : 0;
}

// The game's 4 is so wide that it touches the next digit. It can do without the first dot of its bar.
Letter Narrower(const Letter& wide) {
    Letter narrow{wide.left, wide.top, std::max(wide.width - 1, 0), wide.height, {}};
    for (int y = 0; y < narrow.height; ++y) {
        for (int x = 0; x < narrow.width; ++x) narrow.alpha.push_back(At(wide, x + 1, y));
    }
    return narrow;
}

// Strokes get a dot more on their right, but never so that a gap closes. They do not grow into the last column
// that a letter may use, where it would touch the next one: strokes there grow to the left when there is room.
Letter Thicker(const Letter& thin, int last) {
    last -= thin.left;
    Letter bold{thin.left, thin.top, std::max(thin.width, std::min(thin.width + 1, last)), thin.height, {}};
    for (int y = 0; y < thin.height; ++y) {
        const auto ink = [&](int x) { return At(thin, x, y) != 0; };
        for (int x = 0; x < bold.width; ++x) {
            const bool has_room = !ink(x - 1) && !ink(x - 2) && !ink(x - 3);
            const bool grows_right = x < last && ink(x - 1) && !ink(x + 1);
            const bool grows_left = x + 1 == last && ink(last) && has_room;
            bold.alpha.push_back(ink(x) || grows_right || grows_left ? 255 : 0);
        }
    }
    return bold;
}

// Four dots for one. Where a stroke turns, the corner between its steps is filled or cut off.
Letter Finer(const Letter& coarse) {
    Letter fine{coarse.left * 2, coarse.top * 2, coarse.width * 2, coarse.height * 2, {}};
    for (int y = 0; y < fine.height; ++y) {
        for (int x = 0; x < fine.width; ++x) {
            const int from_x = x / 2, from_y = y / 2, side = x % 2 ? 1 : -1, end = y % 2 ? 1 : -1;
            const uint8_t beside = At(coarse, from_x + side, from_y), behind = At(coarse, from_x - side, from_y);
            const uint8_t next = At(coarse, from_x, from_y + end), opposite = At(coarse, from_x, from_y - end);
            const bool is_corner = beside == next && beside != opposite && next != behind;
            fine.alpha.push_back(is_corner ? beside : At(coarse, from_x, from_y));
        }
    }
    return fine;
}

// Whole rows move, the more the higher they lie over the baseline.
Letter Slanted(const Letter& upright, int dots) {
    const int baseline = static_cast<int>(dots * BASELINE);
    const auto shift = [&](int y) { return static_cast<int>(std::floor((baseline - y) * SLANT + 0.5)); };
    const int least = shift(upright.top + upright.height - 1), most = shift(upright.top);
    Letter slanted{upright.left + least, upright.top, upright.width + most - least, upright.height, {}};
    slanted.alpha.resize(static_cast<std::size_t>(slanted.width) * static_cast<std::size_t>(slanted.height));
    for (int y = 0; y < upright.height; ++y) {
        const auto from = upright.alpha.begin() + y * upright.width;
        std::copy_n(from, upright.width, slanted.alpha.begin() + y * slanted.width + shift(upright.top + y) - least);
    }
    return slanted;
}

}  // namespace

Cut CutFor(int size, float dot) {
    constexpr double FARTHEST = 0.08;   // a letter may differ so much from its size
    constexpr double OTHER_DOTS = 0.3;  // how much worse it is when its dots are twice or half as wide
    Cut best;
    double least = 1;
    for (const int dots : {16, 14, 12}) {
        for (const int scale : {size / dots, size / dots + 1}) {
            const int excess = dots * scale - size;
            if (scale == 0 || excess >= scale) continue;  // letters leave one dot free: that gap must not close
            const double distance = std::abs(excess) / static_cast<double>(size);
            if (distance >= FARTHEST) continue;
            for (const bool fine : {false, true}) {
                if (fine && (dot <= 0 || scale % 2 != 0)) continue;
                const Cut cut = {dots, scale, fine};
                const double cost = distance + (dot > 0 ? OTHER_DOTS * std::abs(std::log2(cut.DotWidth() / dot)) : 0);
                if (cost >= least) continue;
                best = cut;
                least = cost;
            }
        }
    }
    return best;
}

// The faces, opened when they are first needed.
class Letters::Faces {
public:
    struct CloseFace {
        void operator()(FT_Face face) const { FT_Done_Face(face); }
    };
    struct CloseLibrary {
        void operator()(FT_Library library) const { FT_Done_FreeType(library); }
    };

    struct Face {
        std::vector<uint8_t> bytes;  // outlive the handle
        std::unique_ptr<std::remove_pointer_t<FT_Face>, CloseFace> handle;
        bool opened = false;

        bool Has(char32_t character) const { return handle && FT_Get_Char_Index(handle.get(), character) != 0; }
    };

    explicit Faces(std::string folder) : folder_(std::move(folder)) {
        FT_Library library = nullptr;
        if (FT_Init_FreeType(&library) == 0) library_.reset(library);
    }

    Face& Game() { return OpenOutlines(game_, GAME_FACE); }
    Face& Spare() { return OpenOutlines(spare_, SPARE_FACE); }

    // The face for a cell of so many dots, or null.
    Face* Dots(int dots, bool wide) {
        for (std::size_t i = 0; i < DOT_FILES.size(); ++i) {
            if (DOT_FILES[i].dots != dots) continue;
            Face& face = dots_[i][wide ? 1 : 0];
            if (!face.opened) OpenDots(face, wide ? DOT_FILES[i].wide : DOT_FILES[i].half);
            return &face;
        }
        return nullptr;
    }

private:
    Face& OpenOutlines(Face& face, const char* name) {
        if (face.opened) return face;
        FT_Face handle = nullptr;
        const bool good = library_ && FT_New_Face(library_.get(), (folder_ + "/" + name).c_str(), 0, &handle) == 0;
        Keep(face, good ? handle : nullptr, name);
        return face;
    }

    // Read whole: picking letters out of a compressed file takes a millisecond each.
    void OpenDots(Face& face, const char* name) {
        face.bytes = ReadCompressed(folder_ + "/" + name);
        FT_Face handle = nullptr;
        const bool good = library_ && !face.bytes.empty() &&
                          FT_New_Memory_Face(library_.get(), face.bytes.data(), static_cast<FT_Long>(face.bytes.size()),
                                             0, &handle) == 0;
        Keep(face, good ? handle : nullptr, name);
        if (face.handle && FT_Select_Size(face.handle.get(), 0) != 0) face.handle.reset();
    }

    void Keep(Face& face, FT_Face handle, const char* name) {
        face.opened = true;
        face.handle.reset(handle);
        if (handle && FT_Select_Charmap(handle, FT_ENCODING_UNICODE) != 0) face.handle.reset();
        if (!face.handle) LogLine("No usable face " + folder_ + "/" + name);
    }

    std::string folder_;
    std::unique_ptr<std::remove_pointer_t<FT_Library>, CloseLibrary> library_;
    Face game_, spare_;
    std::array<std::array<Face, 2>, DOT_FILES.size()> dots_;
};

Letters::Letters(std::string folder) : faces_(std::make_unique<Faces>(std::move(folder))), widths_(0x10000, -1) {}

Letters::~Letters() = default;

int Letters::Width(char32_t character) {
    if (character >= widths_.size()) return FindWidth(character);
    int8_t& known = widths_[character];
    if (known < 0) known = static_cast<int8_t>(FindWidth(character));
    return known;
}

int Letters::FindWidth(char32_t character) {
    if (HasNoWidth(character)) return 0;
    if (character < 0x7F || (character >= 0xFF61 && character <= 0xFF9F)) return 1;
    for (Faces::Face* face : {&faces_->Game(), &faces_->Spare()}) {
        if (!face->Has(character)) continue;
        const FT_Face handle = face->handle.get();
        if (FT_Load_Char(handle, character, FT_LOAD_NO_SCALE) != 0) continue;
        return handle->glyph->advance.x * 3 > handle->units_per_EM * 2 ? 2 : 1;
    }
    return 2;
}

Letter Letters::DrawDots(char32_t character, int dots, int style) {
    Letter letter;
    if (character == U'～') character = U'〜';  // the same stroke, which some faces set too high
    const int width = Width(character);
    if (dots == GAME_DOTS) {
        const FT_Face face = faces_->Game().handle.get();
        if (!faces_->Game().Has(character) || FT_Set_Pixel_Sizes(face, 0, GAME_DOTS) != 0) return letter;
        if (FT_Load_Char(face, character, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return letter;
        // The face's dots lie off the pixel grid, by an amount that differs from letter to letter.
        FT_BBox box;
        FT_Outline_Get_CBox(&face->glyph->outline, &box);
        const FT_Pos phase = box.xMin & 63;
        FT_Outline_Translate(&face->glyph->outline, phase < 48 ? -phase : 64 - phase, 27);
        if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_MONO) != 0) return letter;
        letter = FromBitmap(face->glyph->bitmap, face->glyph->bitmap_left, 14 - face->glyph->bitmap_top);
        if (character == U'4') letter = Narrower(letter);
    } else {
        Faces::Face* dotted = faces_->Dots(dots, width == 2);
        if (!dotted || !dotted->Has(character)) return letter;
        const FT_Face face = dotted->handle.get();
        if (FT_Load_Char(face, character, FT_LOAD_RENDER | FT_LOAD_TARGET_MONO) != 0) return letter;
        const int baseline = static_cast<int>(face->size->metrics.ascender >> 6);
        letter = FromBitmap(face->glyph->bitmap, face->glyph->bitmap_left, baseline - face->glyph->bitmap_top);
    }
    if (style & FONT_BOLD) {
        // Latin letters leave one column free: the last one in the game's face, the first one in the others.
        const int last = width == 2 ? dots : dots / 2 - (dots == GAME_DOTS ? 2 : 1);
        letter = Thicker(letter, last);
    }
    if (style & FONT_ITALIC) letter = Slanted(letter, dots);
    return letter;
}

Letter Letters::DrawFine(char32_t character, int dots, int style) { return Finer(DrawDots(character, dots, style)); }

Letter Letters::DrawSmooth(char32_t character, int size, int style) {
    Faces::Face& game = faces_->Game();
    Faces::Face& chosen = game.Has(character) || !faces_->Spare().Has(character) ? game : faces_->Spare();
    if (!chosen.Has(character)) character = MISSING;
    const double cell = Width(character) * size * 0.5;  // before the face is used: it may ask it too
    const FT_Face face = chosen.handle.get();
    if (!face || FT_Set_Pixel_Sizes(face, 0, static_cast<FT_UInt>(size)) != 0) return {};
    if (FT_Load_Char(face, character, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return {};
    FT_Outline& outline = face->glyph->outline;
    if (style & FONT_BOLD) FT_Outline_Embolden(&outline, size * 64 / 16);
    if (style & FONT_ITALIC) {
        const FT_Matrix slant = {0x10000, static_cast<FT_Fixed>(SLANT * 0x10000), 0, 0x10000};
        FT_Outline_Transform(&outline, &slant);
    }
    // Letters of other faces are not as wide as their cell here: they stand in its middle.
    const double advance = static_cast<double>(face->glyph->linearHoriAdvance) / 0x10000;
    if (&chosen != &game) FT_Outline_Translate(&outline, static_cast<FT_Pos>((cell - advance) * 32), 0);
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0) return {};
    const int baseline = static_cast<int>(size * BASELINE + 0.5);
    return FromBitmap(face->glyph->bitmap, face->glyph->bitmap_left, baseline - face->glyph->bitmap_top);
}

}  // namespace engine
