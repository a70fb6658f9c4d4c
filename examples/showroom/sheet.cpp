/*
 * Turns positions in dots into screen pixels and passes the drawing on to the engine's GUI. Making
 * a Sheet picks the scale and begins the GUI, so it comes before any other drawing on it, and the
 * showroom makes a new one for each frame it draws. Enter and Leave nest boxes; the sheet keeps
 * its own list of them because UseGpu has to work out a place on the whole screen. Apart from
 * this, ReadPicture and MakePicture turn rows of letters into colours and then into a texture.
 */
#include "examples/showroom/sheet.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/host.h"
#include "examples/showroom/palette.h"

namespace showroom {

namespace {

constexpr int SMALLEST_WIDTH = 400, SMALLEST_HEIGHT = 225;  // dots

// Throws on a letter that is not in the table, so a slip in a typed picture is noticed when it is
// read.
uint32_t ColourOf(char letter) {
    constexpr std::pair<char, uint32_t> LETTERS[] = {
        {'.', 0},          {'k', NIGHT},     {'W', WHITE},      {'a', 0xFF5A3340}, {'b', WOOD_DARK},  {'c', WOOD},
        {'d', WOOD_LIGHT}, {'e', WOOD_PALE}, {'3', RED},        {'4', VERMILION},  {'9', GOLD_LIGHT}, {'r', TILE_DEEP},
        {'L', TILE_DARK},  {'B', ROSE},      {'C', 0xFFF6A9BE}, {'D', 0xFFFFD1D7}, {'8', GOLD},
    };
    const auto* found = std::ranges::find(LETTERS, letter, &std::pair<char, uint32_t>::first);
    if (found == std::end(LETTERS)) throw std::invalid_argument("No colour has this letter");
    return found->second;
}

}  // namespace

Sheet::Sheet() {
    const engine::Host& host = engine::GetHost();
    const int width = host.screen->Width(), height = host.screen->Height();
    // The largest whole scale that still leaves 400 by 225 dots, and at least 1, since a smaller
    // screen would give 0 and the next lines divide by it. 1280 by 720 gives 3.
    scale_ = std::max(1, std::min(width / SMALLEST_WIDTH, height / SMALLEST_HEIGHT));
    // Rounded up, so that a dot only partly on the screen is still covered: 1280 pixels at scale 3
    // make 427 dots.
    width_ = (width + scale_ - 1) / scale_;
    height_ = (height + scale_ - 1) / scale_;
    screen_height_ = height;
    face_ = host.fonts->Find("Fonts/default-ja");
    engine::GetHost().gui.Begin(width, height);
}

Box Sheet::ToPixels(Box box) const {
    const float scale = static_cast<float>(scale_);
    return {box.x * scale, box.y * scale, box.width * scale, box.height * scale};
}

// The box counts from the one entered before it. Each Enter needs its Leave, which takes the last
// box off the list and must not find it empty.
void Sheet::Enter(Box box) {
    entered_.push_back(box);
    engine::GetHost().gui.BeginGroup(ToPixels(box));
}

void Sheet::Leave() {
    engine::GetHost().gui.EndGroup();
    entered_.pop_back();
}

void Sheet::Fill(Box box, uint32_t argb) { engine::GetHost().gui.FillRect(ToPixels(box), argb); }

void Sheet::Frame(Box box, uint32_t argb) {
    Fill({box.x, box.y, box.width, 1}, argb);
    Fill({box.x, box.y + box.height - 1, box.width, 1}, argb);
    // The sides leave out the first and last dot, which the upper and lower edges have painted; a
    // translucent colour would otherwise be darker in the corners.
    Fill({box.x, box.y + 1, 1, box.height - 2}, argb);
    Fill({box.x + box.width - 1, box.y + 1, 1, box.height - 2}, argb);
}

void Sheet::Card(Box box, uint32_t fill, uint32_t light, uint32_t shade) {
    const float right = box.x + box.width, bottom = box.y + box.height;
    // Two bars of ink, one a dot narrower at each side and one a dot shorter at each end, leave
    // the four corner dots unpainted.
    Fill({box.x + 1, box.y, box.width - 2, box.height}, INK);
    Fill({box.x, box.y + 1, box.width, box.height - 2}, INK);
    Fill({box.x + 1, box.y + 1, box.width - 2, box.height - 2}, fill);
    Fill({box.x + 1, box.y + 1, box.width - 2, 1}, light);
    Fill({box.x + 1, bottom - 2, box.width - 2, 1}, shade);
    // Ink on the inner corners too, over the fill and its edges, makes the outline look round.
    for (const float x : {box.x + 1, right - 2}) {
        for (const float y : {box.y + 1, bottom - 2}) Fill({x, y, 1, 1}, INK);
    }
}

void Sheet::Label(std::string_view text, float x, float y, uint32_t argb, int size, int style) {
    const float scale = static_cast<float>(scale_);
    engine::GetHost().gui.DrawLabel(face_, text, size * scale_, style, x * scale, y * scale, argb);
}

float Sheet::LabelWidth(std::string_view text, int size) const {
    // Measured at the size in pixels that Label draws with, then brought back to dots, so the two
    // agree at every scale.
    return engine::GetHost().fonts->Measure(face_, text, size * scale_, 0) / static_cast<float>(scale_);
}

void Sheet::LabelCentred(std::string_view text, Box box, uint32_t argb, int size) {
    // The size stands for the height of the text. Rounding down keeps the label on whole dots: 13
    // dots of text in a box of 20 start at 3, not 3.5.
    const float x = box.x + (box.width - LabelWidth(text, size)) / 2;
    const float y = box.y + (box.height - static_cast<float>(size)) / 2;
    Label(text, std::floor(x), std::floor(y), argb, size);
}

void Sheet::Picture(engine::TextureId texture, Box box, Box source, uint32_t argb) {
    // The source is not scaled, as it counts in parts of the texture: 1 is its whole width or
    // height.
    engine::GetHost().gui.DrawTexture(texture, ToPixels(box), source, true, argb);
}

engine::PixelArea Sheet::UseGpu(Box box) const {
    Box on_screen = box;
    // Each entered box counts from the one around it, so the sum of their corners gives the place
    // on the screen.
    for (const Box& outer : entered_) {
        on_screen.x += outer.x;
        on_screen.y += outer.y;
    }
    const Box pixels = ToPixels(on_screen);
    const int width = static_cast<int>(pixels.width), height = static_cast<int>(pixels.height);
    // The GPU counts from the lower left corner, hence the turn: on a screen 720 high, a box 300
    // from the top and 150 high starts at 270.
    const engine::PixelArea area = {static_cast<int>(pixels.x), screen_height_ - static_cast<int>(pixels.y) - height,
                                    width, height};
    engine::Gpu& gpu = *engine::GetHost().gpu;
    gpu.SetTarget(0);
    gpu.SetView(engine::Matrix4::Orthographic(0, box.width, box.height, 0, 0, 100), area);
    gpu.SetScissor(area);
    return area;
}

TypedPicture ReadPicture(std::string_view rows) {
    while (rows.starts_with('\n')) rows.remove_prefix(1);
    TypedPicture picture;
    // The first row sets the width for all. Rows are not padded, so each must be as long as the
    // first.
    picture.width = static_cast<int>(rows.find('\n'));
    for (const char letter : rows) {
        if (letter == '\n') {
            // A row counts once its line ends, so the last one needs its line break too.
            ++picture.height;
        } else {
            picture.argb.push_back(ColourOf(letter));
        }
    }
    return picture;
}

engine::TextureId MakePicture(std::string_view rows) {
    const TypedPicture picture = ReadPicture(rows);
    std::vector<uint8_t> upwards;
    // The texture wants its bottom row first, so rows go in from the last to the first.
    for (int y = picture.height; y-- > 0;) {
        for (int x = 0; x < picture.width; ++x) {
            const uint32_t argb = picture.argb[static_cast<std::size_t>(y * picture.width + x)];
            // Bytes go in as red, green, blue, alpha: 0xFFF0B840 gives F0, B8, 40, FF.
            for (const int shift : {16, 8, 0, 24}) upwards.push_back(static_cast<uint8_t>(argb >> shift));
        }
    }
    return engine::GetHost().gpu->CreateTexture(picture.width, picture.height, engine::PixelFormat::Argb32, upwards);
}

}  // namespace showroom
