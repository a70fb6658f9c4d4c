/*
 * Turns a shot of text drawn in key colours into a picture in the text's own colours. CutOut finds
 * the text on the blue screen and copies it with a margin, Smooth evens out the steps of slanted
 * edges, and Convert swaps the key colours for those of letters, outlines and shadow. Smooth tells
 * letters by their red, so it belongs before Convert, after which the keys are gone. ToImage packs
 * the result for the graphics library.
 */
#include "library/app/screens/graphics_font_picture.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>

#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/io/array_util.h"
#include "library/types/graph.h"

namespace library {

namespace {

using Colour = GraphicsFontPicture::Colour;

// CutOut compares with this exactly, so even a slightly different blue at the rim of the text
// counts as text.
constexpr Colour BACKGROUND{0, 0, 1, 1};
constexpr Colour CLEAR{0, 0, 0, 0};

// Red must lead both other channels by more than 30 of 255. White, grey and blue fail, while a
// dark or blended red still passes and is kept out of the smoothing.
bool IsLetter(const Colour& c) {
    constexpr float MORE = 30.0f / 255;
    return c.r - c.g > MORE && c.r - c.b > MORE;
}

// Stricter than IsLetter: blended rims do not count, so they cannot stretch the rows over which
// Convert spreads the letter colours.
bool IsPureRed(const Colour& c) { return c.r >= 1 && c.g == 0 && c.b == 0 && c.a >= 1; }

// The weight is the share of `a`: 0.25 gives a quarter of `a` and three quarters of `b`. Alpha is
// not mixed but set by the caller.
Colour Mix(const Colour& a, const Colour& b, float weight, float alpha) {
    const auto mix = [weight](float x, float y) { return x * weight + y * (1 - weight); };
    return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), alpha};
}

Colour WithAlpha(const Colour& c, float alpha) { return {c.r, c.g, c.b, alpha}; }

template <class List>
auto GetOr(const List& list, std::size_t index, typename List::value_type otherwise) {
    return index < list.size() ? list[index] : otherwise;
}

}  // namespace

// --- Cutting out --------------------------------------------------------------------------------------------

GraphicsFontPicture GraphicsFontPicture::CutOut(const Rect& area, int32_t margin) const {
    // The bounds start inside out, so the first pixel found sets all four. If `right` is still -1
    // afterwards, nothing was found.
    int32_t left = width_, top = height_, right = -1, bottom = -1;
    // The area may stick out of the picture, so both loops are clamped to it.
    for (int32_t y = std::max(area.Y, 0); y < std::min(area.Y + area.Height, height_); ++y) {
        for (int32_t x = std::max(area.X, 0); x < std::min(area.X + area.Width, width_); ++x) {
            if (At(x, y) == BACKGROUND) continue;
            left = std::min(left, x), right = std::max(right, x);
            // Rows are visited from the top down, so the latest row found is also the lowest.
            top = std::min(top, y), bottom = y;
        }
    }
    if (right < 0) return {0, 0};
    // Both bounds are inclusive, hence the 1: columns 10 to 14 with a margin of 2 give 9 columns.
    GraphicsFontPicture cut(right - left + 2 * margin + 1, bottom - top + 2 * margin + 1);
    for (int32_t y = 0; y < cut.height_; ++y) {
        for (int32_t x = 0; x < cut.width_; ++x) {
            const int32_t from_x = left - margin + x, from_y = top - margin + y;
            // Near the rim the margin reaches beyond the source, and those pixels are filled with
            // background.
            cut.At(x, y) = Contains(from_x, from_y) ? At(from_x, from_y) : BACKGROUND;
        }
    }
    return cut;
}

GraphicsFontPicture GraphicsFontPicture::Trim() const {
    const Rect area = ArrayUtil::GetTrimArea(width_, height_, [this](int32_t x, int32_t y) { return At(x, y).a == 0; });
    GraphicsFontPicture trimmed(area.Width, area.Height);
    for (int32_t y = 0; y < area.Height; ++y) {
        for (int32_t x = 0; x < area.Width; ++x) {
            if (Contains(area.X + x, area.Y + y)) trimmed.At(x, y) = At(area.X + x, area.Y + y);
        }
    }
    return trimmed;
}

std::shared_ptr<Image> GraphicsFontPicture::ToImage() const {
    std::vector<uint32_t> argb;
    for (const Colour& pixel : pixels_) argb.push_back(Graphics::ColorToArgb(pixel));
    const std::shared_ptr<Image> image =
        Image::CreateImage(width_, height_, Image::Format::ARGB32, Image::Filter::Default);
    image->SetARGBPixels(0, 0, width_, height_, argb);
    return image;
}

// --- Smoothing ----------------------------------------------------------------------------------------------

bool GraphicsFontPicture::CheckPixel(const Colour& p1, const Colour& p2, float max) {
    const auto is_near = [max](float a, float b) { return std::abs(a - b) < max / 255; };
    return is_near(p1.r, p2.r) && is_near(p1.g, p2.g) && is_near(p1.b, p2.b);
}

// A slanted edge repeats: two to four pixels, of which each is like the next one or not, come again and again.
void GraphicsFontPicture::AntiAliasing(std::span<const Colour> line, std::vector<bool>& check) {
    // Neighbours are compared with the tighter limit, whole repetitions with the looser one, so a
    // colour may drift a little along the edge.
    constexpr float LIKE = 50, SIMILAR = 100;
    // Reads the pixel after `i` too, so `i` must never be the last index.
    const auto is_like = [&](std::size_t i) { return CheckPixel(line[i], line[i + 1], LIKE); };
    for (std::size_t i = 0; i < line.size(); ++i) {
        if (IsLetter(line[i])) continue;
        std::vector<bool> steps;
        // Records the pattern up to the second change of colour. White, white, black, white gives
        // like, unlike, unlike: a period of 3.
        for (std::size_t k = i, edges = 0; k + 1 < line.size() && edges < 2; ++k) {
            steps.push_back(is_like(k));
            if (!steps.back()) ++edges;
        }
        const std::size_t period = steps.size();
        // Fewer than two entries occur only at the end of the line. More than four mean runs too
        // long to be treated as steps.
        if (period < 2 || period > 4) continue;
        bool repeats = true;
        // Starts at the second repetition, as the first only supplies the pattern. Asking for `b +
        // period` inside the line also keeps is_like within bounds.
        for (std::size_t b = i + period; repeats && b + period < line.size(); b += period) {
            if (!CheckPixel(line[b - period], line[b], SIMILAR)) break;
            for (std::size_t k = 0; repeats && k < period; ++k) {
                repeats = !IsLetter(line[b + k]) && is_like(b + k) == steps[k];
            }
            // Marks only add up: a later start may mark more pixels but never clears one.
            if (repeats) std::fill_n(check.begin() + static_cast<std::ptrdiff_t>(b), period, true);
        }
    }
}

void GraphicsFontPicture::Smooth() {
    // Means are taken from this untouched copy, while the marks are found on the picture as
    // smoothed so far. The second pass can thus find new steps without blurring the same pixel
    // again and again.
    const GraphicsFontPicture source = *this;
    for (int32_t pass = 0; pass < 2; ++pass) {
        SmoothLines(source, false);
        SmoothLines(source, true);
    }
}

// Marked pixels become the mean of themselves and their neighbours on the line, but for letters.
void GraphicsFontPicture::SmoothLines(const GraphicsFontPicture& source, bool vertical) {
    const int32_t lines = vertical ? width_ : height_, length = vertical ? height_ : width_;
    std::vector<Colour> line(static_cast<std::size_t>(length));
    for (int32_t i = 0; i < lines; ++i) {
        // Lets the same code run along rows and columns: `i` is the line and `k` the place on it.
        const auto place = [&](auto& picture, int32_t k) -> auto& {
            return vertical ? picture.At(i, k) : picture.At(k, i);
        };
        // The line is copied first, so that writing the means does not disturb the search for
        // steps.
        for (int32_t k = 0; k < length; ++k) line[static_cast<std::size_t>(k)] = place(*this, k);
        std::vector<bool> check(line.size());
        AntiAliasing(line, check);
        for (int32_t k = 0; k < length; ++k) {
            if (!check[static_cast<std::size_t>(k)]) continue;
            Colour sum{0, 0, 0, 1};
            float count = 0;
            for (int32_t near = std::max(k - 1, 0); near <= std::min(k + 1, length - 1); ++near) {
                const Colour& c = place(source, near);
                // Letters are left out of the mean, or their red would bleed into the outline.
                if (IsLetter(c)) continue;
                sum.r += c.r, sum.g += c.g, sum.b += c.b;
                ++count;
            }
            // A black pixel between two white ones becomes two thirds white; if one of the two is
            // a letter, half white.
            if (count > 0) place(*this, k) = {sum.r / count, sum.g / count, sum.b / count, 1};
        }
    }
}

// --- Colours ------------------------------------------------------------------------------------------------

namespace {

// The colour of the letters from row to row: one, or up to three that run into each other.
class LetterColours {
public:
    LetterColours(const GraphicsFont::Data& data, int32_t top, int32_t height)
        : data_(data), top_(top), height_(height) {}

    Colour Get(int32_t y) const {
        const std::vector<Colour>& colours = data_.FontColors;
        if (colours.empty()) return {0, 0, 0, 1};
        if (colours.size() == 1) return colours[0];
        // Rows count from the top of the letters, so outline rows above them give a negative row.
        const int32_t row = y - top_, half = height_ / 2, first = GetOr(data_.FontColorEasing, 0, 0);
        if (colours.size() == 2) return Ease(colours[0], colours[1], height_, row, first);
        // Three colours meet in the middle: with 11 rows, rows 0 to 4 run from the first to the
        // second, and rows 5 to 10 from the second to the third. A missing second easing repeats
        // the first.
        if (row < half) return Ease(colours[0], colours[1], half, row, first);
        return Ease(colours[1], colours[2], height_ - half, row - half, GetOr(data_.FontColorEasing, 1, first));
    }

private:
    static Colour Ease(const Colour& a, const Colour& b, int32_t length, int32_t row, int32_t easing) {
        const auto ease = [&](float from, float to) -> float {
            return Graph::Easing(from, to, static_cast<float>(length), static_cast<float>(row),
                                 static_cast<float>(easing));
        };
        // The alpha given here has no effect, as Translate sets its own for each letter pixel.
        return {ease(a.r, b.r), ease(a.g, b.g), ease(a.b, b.b), 1};
    }

    // Held by reference, so the data must outlive this object.
    const GraphicsFont::Data& data_;
    const int32_t top_, height_;
};

// An alpha of 0 stands for a missing outline. With a single outline it is `outer` that touches the
// letters.
struct Outlines {
    Colour outer, inner;
    bool IsSingle() const { return inner.a == 0; }
    bool IsNone() const { return IsSingle() && outer.a == 0; }
    const Colour& BesideLetters() const { return IsSingle() ? outer : inner; }
};

// What a key colour stands for; none for one that stands for nothing.
std::optional<Colour> Translate(const Colour& key, const Outlines& outlines, const Colour& letter) {
    if (key.r > key.g && key.a == 1 && (key.r > key.b || outlines.IsNone())) {
        // With two outlines, letters fade into white, so rising green measures the loss: a green
        // of 0.25 leaves 0.75 letter. Otherwise the red itself is the share, and without outlines
        // it becomes the alpha.
        const float weight = outlines.IsSingle() ? key.r : 1 - key.g;
        return outlines.IsNone() ? WithAlpha(letter, weight) : Mix(letter, outlines.BesideLetters(), weight, key.a);
    }
    // Convert has already turned blue into alpha here, so plain background arrives with alpha 0
    // and stays clear.
    if (key.r == 0 && key.g == 0 && key.b == 0) return WithAlpha(outlines.outer, key.a);
    // Greys lie between the white inner and the black outer outline: a grey of 0.25 is a quarter
    // inner, three quarters outer.
    if (std::abs(key.r - key.g) < 0.5f && std::abs(key.r - key.b) < 0.5f) {
        return outlines.IsSingle() ? WithAlpha(outlines.outer, key.a)
                                   : Mix(outlines.inner, outlines.outer, key.r, key.a);
    }
    // White fading into blue: with two outlines, a key of 0.25, 0.25, 1 becomes the inner colour
    // at alpha 0.25.
    if (key.r == key.g && key.r < key.b) {
        return outlines.IsSingle() ? WithAlpha(outlines.outer, 1 - key.b) : WithAlpha(outlines.inner, key.g);
    }
    return std::nullopt;
}

}  // namespace

GraphicsFontPicture GraphicsFontPicture::Convert(const GraphicsFont::Data& data) const {
    constexpr int32_t SHADOW_ROWS = 2;
    GraphicsFontPicture keys = *this;
    int32_t top = -1, bottom = -1;  // of the letters
    for (int32_t y = 0; y < height_; ++y) {
        for (int32_t x = 0; x < width_; ++x) {
            Colour& key = keys.At(x, y);
            // Black fading into blue becomes black with less alpha: a blue of 0.25 gives an alpha
            // of 0.75, and pure blue gives 0.
            if (key.r == 0 && key.g == 0 && key.b > 0 && key.a != 0) key = {0, 0, 0, 1 - key.b};
            if (!IsPureRed(key)) continue;
            if (top < 0) top = y;
            bottom = y;
        }
    }
    // Without any pure red both bounds stay -1, which makes a height of 1.
    const LetterColours letters(data, top, bottom - top + 1);
    const Outlines outlines{GetOr(data.OutlineColors, 0, CLEAR), GetOr(data.OutlineColors, 1, CLEAR)};
    const bool has_shadow = data.ShadowColor.a > 0;

    GraphicsFontPicture picture(width_, height_);
    // The shadow lies two rows below the text, so the picture needs two free rows at the bottom or
    // the shadow is cut off.
    for (int32_t y = 0; has_shadow && y + SHADOW_ROWS < height_; ++y) {
        for (int32_t x = 0; x < width_; ++x) {
            const Colour& key = keys.At(x, y);
            if (key.a <= 0) continue;
            // An opaque key beside at most one outline may still hold blue, and that much of it is
            // background.
            const float alpha = key.a == 1 && outlines.IsSingle() ? 1 - key.b : key.a;
            // The shadow's own alpha only decides whether there is a shadow; its strength comes
            // from the text pixel above.
            picture.At(x, y + SHADOW_ROWS) = WithAlpha(data.ShadowColor, alpha);
        }
    }
    for (int32_t y = 0; y < height_; ++y) {
        for (int32_t x = 0; x < width_; ++x) {
            const Colour below = picture.At(x, y);
            Colour colour = Translate(keys.At(x, y), outlines, letters.Get(y)).value_or(below);
            if (colour.a < 1 && has_shadow && below.a > 0) {
                // Lays the text over its shadow: alpha 0.5 over 0.8 mixes the two half and half,
                // and the sum of 1.3 is capped at 1.
                colour = Mix(colour, below, colour.a, std::min(colour.a + below.a, 1.0f));
            }
            picture.At(x, y) = colour;
        }
    }
    return picture.Trim();
}

}  // namespace library
