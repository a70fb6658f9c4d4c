/*
 * Lays sprite frames side by side as numbers, fills gradients and runs a band of light over a
 * frame. A number is measured first, because its anchor shifts the whole row before the first
 * frame is drawn; Pen then puts the parts down from left to right. Pen and DrawShine change the
 * coordinates of the Graphics and restore them when their scope ends, so an early return is
 * harmless. Shines without a step of their own share one counter.
 */
#include "framework/ui/graphics_util.h"

#include <algorithm>
#include <array>
#include <charconv>

#include "library/app/application.h"
#include "library/graphics/graphics.h"
#include "library/io/system/jsystem.h"
#include "library/media/seb.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Graphics;
using library::Matrix;
using library::Seb;

// --- Numbers ------------------------------------------------------------------------------------------------

namespace {

constexpr int32_t MINUS_FRAME = 45;
constexpr float BLANK = 1;  // in a header or footer

// '7' gives 7, 'a' gives 10 and 'z' gives 35. Other characters count on from '0', so ':' gives 10
// as well.
int32_t FrameOf(char letter) { return 'a' <= letter && letter <= 'z' ? letter - 'a' + 10 : letter - '0'; }

// Takes the right edge of the frame's bounds, not their width, so that empty space at the left of
// a picture counts too.
float Advance(const Seb& seb, int32_t frame, float padding) {
    return static_cast<float>(seb.GetBRect(frame).Right()) + padding;
}

// Each frame has added its padding, so the one after the last is taken off here. Three frames of 8
// with a padding of 1 sum up to 27 and give 26.1; an empty row stays 0.
float CloseWidth(float sum, float padding) { return sum > 0 ? sum - padding + 0.1f : sum; }

// Those of a number, without its sign.
class Digits {
public:
    // The sign is written with the digits and skipped in Text(), so the value is never negated,
    // which would overflow for the smallest int64_t.
    explicit Digits(int64_t value)
        : end_(std::to_chars(text_.begin(), text_.end(), value).ptr), is_negative_(value < 0) {}
    // The view points into this object and must not outlive it.
    std::string_view Text() const { return {text_.data() + (is_negative_ ? 1 : 0), end_}; }

private:
    // Just enough for the longest value, a minus and 19 digits. No terminating zero is written,
    // hence end_.
    std::array<char, 20> text_;
    const char* end_;
    bool is_negative_;
};

// Puts frames side by side. They are moved by a matrix, so that one which the caller has pushed acts about (x, y)
// for all of them together.
class [[nodiscard]] Pen {
public:
    Pen(Graphics& g, Seb& seb, float x, float y, float padding) : g_(g), seb_(seb), x_(x), y_(y), padding_(padding) {
        g_.PushMatrix();
    }
    ~Pen() { g_.PopMatrix(); }
    Pen(const Pen&) = delete;
    Pen& operator=(const Pen&) = delete;

    // Must come before the first Put. Without a flag the row starts at (x, y); a width of 40 moves
    // it by -20 for the centre and by -40 for the right. The centre wins if both flags are set.
    void Align(float width, int32_t bottom, int32_t anchor) {
        if (anchor & (Graphics::ANCHOR_CENTER | Graphics::ANCHOR_RIGHT)) {
            dx_ = anchor & Graphics::ANCHOR_CENTER ? -width / 2 : -width;
        }
        if (anchor & (Graphics::ANCHOR_MIDDLE | Graphics::ANCHOR_BOTTOM)) {
            dy_ = static_cast<float>(anchor & Graphics::ANCHOR_MIDDLE ? -bottom / 2 : -bottom);
        }
    }
    // dx_ is the whole distance from the start, not from the last frame. A frame that the set
    // lacks is not drawn, but the pen still moves on.
    void Put(int32_t frame) {
        g_.SetMatrix(Matrix::Translate(dx_, dy_));
        if (0 <= frame && frame < seb_.Length()) seb_.Draw(g_, x_, y_, frame, -1);
        dx_ += Advance(seb_, frame, padding_);
    }
    void Put(std::string_view letters, float blank) {
        for (const char letter : letters) {
            if (letter == ' ') {
                dx_ += blank;
            } else {
                Put(FrameOf(letter));
            }
        }
    }
    // Without a minus frame, a white copy is written first and a black one over it, up and to the
    // left. Just the black one moves the pen, and the colour stays black afterwards.
    void PutMinus() {
        if (seb_.Length() > MINUS_FRAME) return Put(MINUS_FRAME);
        g_.SetMatrix(Matrix::Translate(dx_ + 1, dy_ + 1));
        g_.SetColor(Graphics::WHITE);
        g_.DrawString("-", x_ + 1, y_ + 1);
        g_.SetMatrix(Matrix::Translate(dx_, dy_));
        g_.SetColor(Graphics::BLACK);
        g_.DrawString("-", x_, y_);
        dx_ += static_cast<float>(g_.StringWidth("-")) + padding_;
    }

private:
    Graphics& g_;
    Seb& seb_;
    const float x_, y_, padding_;
    float dx_ = 0, dy_ = 0;
};

float AddLetters(float sum, const Seb& seb, std::string_view letters, float padding, float blank) {
    for (const char letter : letters) sum += letter == ' ' ? blank : Advance(seb, FrameOf(letter), padding);
    return sum;
}

}  // namespace

// The choice between the minus frame and a written minus must match PutMinus, or an anchored
// number would be drawn off its place.
float GraphicsUtil::GetNumWidth(Graphics& g, const Seb& seb, const Number& number) {
    const auto& [header, value, footer, padding, commaFrame] = number;
    float sum = 0;
    if (value < 0) {
        sum = seb.Length() > MINUS_FRAME ? Advance(seb, MINUS_FRAME, padding)
                                         : static_cast<float>(g.StringWidth("-")) + padding;
    }
    const Digits digits(value);
    for (const std::string_view letters : {header, footer, digits.Text()}) {
        sum = AddLetters(sum, seb, letters, padding, BLANK);
    }
    if (commaFrame != NO_COMMA) {
        // One comma for each full group of three behind the first digit: 999 has none, 1000 has
        // one, 1234567 has two.
        const std::size_t commas = (digits.Text().size() - 1) / 3;
        sum += (static_cast<float>(seb.GetBRect(commaFrame).Width) + padding) * static_cast<float>(commas);
    }
    return CloseWidth(sum, padding);
}

void GraphicsUtil::DrawNumImage(Graphics& g, Seb& seb, const Number& number, float x, float y, int32_t anchor) {
    const auto& [header, value, footer, padding, commaFrame] = number;
    const float width = GetNumWidth(g, seb, number);
    Pen pen(g, seb, x, y, padding);
    pen.Align(width, seb.GetBRect().Bottom(), anchor);
    pen.Put(header, BLANK);
    if (value < 0) pen.PutMinus();
    const Digits digits(value);
    std::size_t left = digits.Text().size();
    for (const char digit : digits.Text()) {
        pen.Put(FrameOf(digit));
        // `left` counts the digits still to come. In 1234567 a comma follows the 1 (6 left) and
        // the 4 (3 left), but not the 7 (0 left).
        if (--left > 0 && left % 3 == 0 && commaFrame != NO_COMMA) pen.Put(commaFrame);
    }
    pen.Put(footer, BLANK);
}

int32_t GraphicsUtil::DrawNumImage(Graphics& g, Seb& seb, std::string_view value, float x, float y, float padding,
                                   int32_t anchor) {
    const float blank = Advance(seb, 0, padding);
    const float width = CloseWidth(AddLetters(0, seb, value, padding, blank), padding);
    Pen pen(g, seb, x, y, padding);
    pen.Align(width, seb.GetBRect(0).Bottom(), anchor);
    pen.Put(value, blank);
    return library::ToInt(width);
}

// --- Gradients and shine ------------------------------------------------------------------------------------

void GraphicsUtil::FillGradientRect(Graphics& g, const library::Rect& area, const std::array<uint32_t, 4>& corners) {
    // Two triangles that share the diagonal from the upper left to the lower right, so the other
    // two corners each colour just their own half.
    constexpr std::array<int32_t, 6> TRIANGLES = {0, 1, 2, 0, 2, 3};
    const library::RectF box = area;
    const std::array<float, 12> places = {box.X,       box.Y,        0, box.Right(), box.Y,        0,
                                          box.Right(), box.Bottom(), 0, box.X,       box.Bottom(), 0};
    g.DrawPolygons(nullptr, places, {}, corners, TRIANGLES);
}

namespace {

// One for all that shine by themselves. It begins anew when none has been drawn for a second.
int32_t CountShine() {
    static int32_t step = 0, last_frame = 0;
    static int64_t last_time = 0;
    const int64_t now = library::JSystem::CurrentTimeMillis();
    const int32_t frame = library::IApplication::TotalFrames();
    // Several shines in one frame see the same step, since it grows only when the frame number has
    // changed.
    if (now - last_time > 1000) {
        step = 0;
    } else if (frame != last_frame) {
        ++step;
    }
    last_time = now;
    last_frame = frame;
    return step;
}

// Three strips upon each other, so that the light is brightest in the middle.
void DrawBand(Graphics& g, float x, float y, library::Image* image, const library::Sprite& sprite, int32_t start,
              int32_t width) {
    const auto strip = [&](int32_t light, int32_t from, int32_t length) {
        g.SetRenderMode(Graphics::OP_ADD, light, 255);
        g.DrawImage(image, x + static_cast<float>(sprite.X + from), y + static_cast<float>(sprite.Y), sprite.U + from,
                    sprite.V, length, sprite.H);
    };
    // With a width of 80, the middle 40 pixels gather 64 + 64 + 128, the 10 at either end just 64.
    strip(64, start, width);
    strip(64, start + width / 8, width * 6 / 8);
    strip(128, start + width / 4, width * 2 / 4);
    g.SetRenderMode();
}

}  // namespace

void GraphicsUtil::DrawShine(Graphics& g, float x, float y, Seb& seb, int32_t frame, const Shine& shine) {
    const int32_t step = shine.step == -1 ? CountShine() : shine.step;
    g.BeginLocalCoordination(x, y);
    const library::ScopeExit end([&] { g.EndLocalCoordination(); });
    seb.Draw(g, x, y, frame, -1);
    // A step below -1 shows the frame without light.
    if (step < 0) return;
    // The distance per step, at least 2 before the speed is applied. A frame 200 wide at speed 1
    // gives 10, so at step 3 the light reaches from 20 to 30. With an interval of 40 the lead runs
    // to 390, which leaves about half of the time dark.
    const int32_t band = library::ToInt(static_cast<float>(std::max(2, seb.GetBRect(frame).Width / 20)) * shine.speed);
    const int32_t lead = band * library::Mod(step, shine.interval);
    const int32_t trail = lead - library::ToInt(static_cast<float>(band) * shine.width), start = std::max(trail, 0);
    for (int32_t layer = 0; layer < seb.GetLayersNum(); ++layer) {
        const library::Sprite sprite = seb.GetSprite(frame, layer);
        // Cuts the band at the right end of the layer: from 190 to 200 on a sprite 200 wide leaves
        // 9.
        const int32_t width = std::min(trail, 0) + std::min(lead, sprite.W - 1) - start;
        // Layers from 32 on use the bits again from the lowest.
        if (sprite.TexId < 0 || (shine.layerBits >> (layer & 31) & 1) == 0 || width <= 0) continue;
        DrawBand(g, x, y, seb.GetImage(sprite.TexId).get(), sprite, start, width);
    }
}

uint32_t VfMacro::RGB(int32_t r, int32_t g, int32_t b, int32_t a) { return Graphics::GetColorOfRGB(r, g, b, a); }

}  // namespace framework
