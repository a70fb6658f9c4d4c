/*
 * Draws lines of text as textured quads. A character is joined with the voicing mark after it, its
 * picture is looked up by size and style or made by Letters and put on an atlas page, and quads
 * gather in `vertices_` until the page changes or the text ends. Places follow from the same
 * whole-number widths that Measure adds up, so drawn and measured texts agree. Pages and sheets
 * are dropped together, before a text begins, because the pictures in the sheets point to pages by
 * number.
 */
#include "engine/text/freetype_fonts.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <span>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/gpu/gpu.h"
#include "engine/text/letters.h"
#include "engine/text/utf8.h"

namespace engine {

namespace {

constexpr int LARGEST = 256;  // larger letters are enlarged
constexpr int PAGE_SIZE = 512;
// Looked at once per text, so a single text may go beyond it; the next one then starts afresh.
constexpr std::size_t PAGES_KEPT = 32;

// か and a separate voicing mark are one letter, が.
char32_t Voiced(char32_t kana, char32_t mark) {
    // Katakana lie 0x60 above their hiragana, so the same tests serve both.
    const bool katakana = kana >= 0x30A0;
    const char32_t hiragana = katakana ? kana - 0x60 : kana;
    // This row goes in threes, は ば ぱ, so +1 voices a letter and +2 gives the other mark.
    const bool h_row = hiragana >= U'は' && hiragana <= U'ほ' && (hiragana - U'は') % 3 == 0;
    if (mark == 0x309A) return h_row ? kana + 2 : kana;
    if (mark != 0x3099) return kana;
    if (hiragana == U'う') return katakana ? U'ヴ' : U'ゔ';
    // From か to ち plain and voiced letters alternate. Then the small っ shifts the count, so つ, て
    // and と are named one by one. A letter that takes no mark is returned as it is.
    const bool k_to_chi = hiragana >= U'か' && hiragana <= U'ち' && (hiragana - U'か') % 2 == 0;
    const bool tsu_to_to = hiragana == U'つ' || hiragana == U'て' || hiragana == U'と';
    return h_row || k_to_chi || tsu_to_to ? kana + 1 : kana;
}

// The voicing mark at `offset`, else 0.
char32_t MarkAt(std::string_view text, std::size_t offset) {
    // Each of these marks is three bytes long in UTF-8. At the end of the text `next` is empty and
    // matches none.
    const std::string_view next = text.substr(offset, 3);
    return next == "\u3099" || next == "ﾞ" ? 0x3099 : next == "\u309A" || next == "ﾟ" ? 0x309A : 0;
}

// The letter to draw for a character and the mark after it. The faces lack half-width kana with a mark.
char32_t Compose(char32_t character, char32_t mark) {
    // In the order of the half-width block from U+FF66 on, so the distance from ｦ is the index: ｶ
    // is U+FF76, index 16, カ. With a mark it becomes ガ, and NARROW, a bit above all of Unicode,
    // keeps it in half a cell.
    constexpr std::u32string_view KATAKANA =
        U"ヲァィゥェォャュョッーアイウエオカキクケコサシスセソタチツテトナニヌネノハヒフヘホマミムメモヤユヨラリルレロワン";
    if (character < U'ｦ' || character > U'ﾝ') return Voiced(character, mark);
    return Letters::NARROW | Voiced(KATAKANA[character - U'ｦ'], mark);
}

// Letters side by side on textures. Each is uploaded once.
class LetterPages {
public:
    struct Place {
        std::size_t page = 0;
        float u = 0, v = 0, width = 0, height = 0;  // texture coordinates of the lower left corner
    };

    explicit LetterPages(Gpu& gpu) : gpu_(gpu) {}

    // Fills a page in rows from left to right, each row as high as its tallest letter. At x 500 a
    // letter 20 wide would end at 520, beyond 512, so it starts a new row; if that row doesn't fit
    // in height, a new page.
    Place Add(const Letter& letter) {
        constexpr int GAP = 1;
        // What is larger than a page loses its right and lower parts.
        const int width = std::min(letter.width, PAGE_SIZE), height = std::min(letter.height, PAGE_SIZE);
        if (x_ + width > PAGE_SIZE) {
            x_ = 0;
            y_ += row_height_ + GAP;
            row_height_ = 0;
        }
        // Clear leaves the position where it was; an empty list leads here, where it is reset.
        if (pages_.empty() || y_ + height > PAGE_SIZE) {
            pages_.push_back(gpu_.CreateTexture(PAGE_SIZE, PAGE_SIZE, PixelFormat::Argb4444, {}));
            gpu_.SetSampling(pages_.back(), TextureFilter::Point, TextureWrap::Clamp);
            x_ = y_ = row_height_ = 0;
        }
        pixels_.clear();
        // The letter's rows run from the top down, the texture's from the bottom up, so the last
        // row goes first. Pixels are white with the coverage as alpha; the colour comes with the
        // vertices. The index steps by the full `letter.width`, even when the copy is cut.
        for (int y = height - 1; y >= 0; --y) {
            for (int x = 0; x < width; ++x) {
                pixels_.insert(pixels_.end(), 3, 255);
                pixels_.push_back(letter.alpha[static_cast<std::size_t>(y * letter.width + x)]);
            }
        }
        gpu_.UpdateTexture(pages_.back(), {x_, y_, width, height}, pixels_);
        constexpr float TEXEL = 1.0f / PAGE_SIZE;
        const Place place = {pages_.size() - 1, static_cast<float>(x_) * TEXEL, static_cast<float>(y_) * TEXEL,
                             static_cast<float>(width) * TEXEL, static_cast<float>(height) * TEXEL};
        x_ += width + GAP;
        row_height_ = std::max(row_height_, height);
        return place;
    }

    TextureId Texture(std::size_t page) const { return pages_[page]; }
    std::size_t Count() const { return pages_.size(); }

    // Every Place given out so far becomes invalid; the caller must forget them too.
    void Clear() {
        for (const TextureId page : pages_) gpu_.DeleteTexture(page);
        pages_.clear();
    }

private:
    Gpu& gpu_;
    std::vector<TextureId> pages_;
    int x_ = 0, y_ = 0, row_height_ = 0;  // where the next letter goes on the last page
    std::vector<uint8_t> pixels_;
};

class FreeTypeFonts : public Fonts {
public:
    FreeTypeFonts(Gpu& gpu, std::string folder) : gpu_(gpu), letters_(std::move(folder)), pages_(gpu) {}

    FaceId Find(std::string_view name) override {
        // Both names lead to the same letters: Measure and Draw tell only 0 from the rest.
        return name == "Fonts/default-ja" ? 1 : name == "Fonts/default" ? 2 : 0;
    }

    float Measure(FaceId face, std::string_view text, int size, int /*style*/) override {
        return face == 0 || size <= 0 ? 0 : letters_.Measure(text, size);
    }

    void Draw(FaceId face, std::string_view text, int size, int style, float x, float y, uint32_t argb) override {
        if (face == 0 || size <= 0) return;
        // This has to come before the first picture is looked up, as references into the sheets
        // are held below. No quad is waiting for an old page here, since each text ends with a
        // Flush.
        if (pages_.Count() > PAGES_KEPT) {
            pages_.Clear();
            sheets_.clear();
        }
        style &= FONT_BOLD | FONT_ITALIC;
        // The style is 0 to 3 after the mask, so no two pairs share a key: size 20 in bold italic
        // is 83, size 21 plain is 84.
        Sheet& sheet = sheets_[size * 4 + style];
        const uint32_t rgba = RgbaFromArgb(argb);
        x = std::round(x);
        y = std::round(y);
        std::size_t page = 0;
        int advance = 0;
        for (std::size_t i = 0; i < text.size();) {
            const char32_t character = NextCharacter(text, i);
            const int width = letters_.Width(character);
            // A voicing mark has no width, so it is skipped here after the letter before it has
            // taken it in.
            if (width == 0 || character == ' ') {
                advance += width;
                continue;
            }
            const Picture& picture = FindPicture(sheet, Compose(character, MarkAt(text, i)), size, style);
            // One draw call has one texture, so what waits for the old page goes out first.
            if (picture.place.page != page) {
                Flush(page);
                page = picture.place.page;
            }
            // The sum is rounded, not each width, so errors don't add up. After a whole and a half
            // cell `advance` is 96; at size 15 that is 22.5 pixels, drawn at 23.
            AddQuad(picture, x + std::round(static_cast<float>(advance * size) / Letters::CELL), y, rgba);
            advance += width;
        }
        Flush(page);
    }

private:
    struct Picture {
        float x = 0, y = 0, width = 0, height = 0;  // from the corner of the cell
        LetterPages::Place place;
    };
    using Sheet = std::unordered_map<char32_t, Picture>;  // of one size and style

    const Picture& FindPicture(Sheet& sheet, char32_t character, int size, int style) {
        // Empty pictures are remembered as well, so a character that can't be drawn isn't tried
        // again for this sheet. The reference survives later insertions, as those into an
        // unordered_map move no element.
        const auto [found, is_new] = sheet.try_emplace(character);
        if (is_new) found->second = MakePicture(character, size, style);
        return found->second;
    }

    Picture MakePicture(char32_t character, int size, int style) {
        const int drawn_size = std::min(size, LARGEST);
        const Letter letter = letters_.Draw(character, drawn_size, style);
        // An empty picture names page 0, even when there is no page yet. That does no harm:
        // AddQuad adds nothing for it, and Flush returns before it asks for a texture.
        if (letter.width == 0 || letter.height == 0) return {};
        // Back from the drawn size to the wanted one: at size 512 the letter is drawn at 256 and
        // each length doubles.
        const auto scaled = [=](int pixels) {
            return static_cast<float>(pixels * size) / static_cast<float>(drawn_size);
        };
        return {scaled(letter.left), scaled(letter.top), scaled(letter.width), scaled(letter.height),
                pages_.Add(letter)};
    }

    void AddQuad(const Picture& picture, float x, float y, uint32_t rgba) {
        if (picture.width == 0) return;
        const LetterPages::Place& place = picture.place;
        const float left = x + picture.x, right = left + picture.width;
        const float top = y + picture.y, bottom = top + picture.height;
        // Clockwise from the upper left. On the screen y grows downwards but v grows upwards, so
        // the top edge takes the larger v.
        vertices_.push_back({left, top, 0, place.u, place.v + place.height, rgba});
        vertices_.push_back({right, top, 0, place.u + place.width, place.v + place.height, rgba});
        vertices_.push_back({right, bottom, 0, place.u + place.width, place.v, rgba});
        vertices_.push_back({left, bottom, 0, place.u, place.v, rgba});
    }

    void Flush(std::size_t page) {
        if (vertices_.empty()) return;
        const std::size_t index_count = vertices_.size() / 4 * 6;
        // The list only grows, and a text uses as much of its start as it needs. The second quad
        // adds 4, 5, 6, 4, 6, 7.
        while (indices_.size() < index_count) {
            const auto first = static_cast<uint32_t>(indices_.size() / 6 * 4);
            for (const uint32_t corner : {0, 1, 2, 0, 2, 3}) indices_.push_back(first + corner);
        }
        PassState state;
        state.texture = pages_.Texture(page);
        state.depth_test = DepthTest::Always;
        gpu_.Draw(state, vertices_, std::span(indices_).first(index_count), Matrix4::Identity());
        vertices_.clear();
    }

    Gpu& gpu_;
    Letters letters_;
    LetterPages pages_;
    std::unordered_map<int, Sheet> sheets_;  // by size and style
    std::vector<Vertex> vertices_;
    std::vector<uint32_t> indices_;  // the same for all texts
};

}  // namespace

std::unique_ptr<Fonts> CreateFonts(Gpu& gpu, const std::string& folder) {
    return std::make_unique<FreeTypeFonts>(gpu, folder);
}

}  // namespace engine
