// Texts as pictures, in the host's own face.
#include <algorithm>
#include <cmath>

#include "engine/host.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/native/desktop_device.h"
#include "library/types/scope_exit.h"
#include "library/types/text.h"

namespace library {

namespace {

// Splits and measures a text once, so that the reported size and the drawn pictures rest on the
// same numbers. The width is that of the longest line.
struct TextBlock {
    engine::FaceId face = engine::GetHost().fonts->Find("Fonts/default-ja");
    std::vector<std::string> lines;
    int size = 0;
    float width = 0;

    // The size is held between 1 and 512, so a size of 0 or less still gives lines one pixel high.
    TextBlock(const std::string& text, int32_t font_size)
        : lines(SplitAll(text, "\n")), size(std::clamp(font_size, 1, 512)) {
        for (const std::string& line : lines) {
            width = std::max(width, engine::GetHost().fonts->Measure(face, line, size, engine::FONT_NORMAL));
        }
    }
    // Each line takes exactly the font size, with no extra space between: three lines at size 20
    // are 60 high. An empty line counts too.
    int Height() const { return static_cast<int>(lines.size()) * size; }

    void Draw(float x, float y, uint32_t argb) const {
        for (const std::string& line : lines) {
            engine::GetHost().fonts->Draw(face, line, size, engine::FONT_NORMAL, x, y, argb);
            y += static_cast<float>(size);
        }
    }
};

// Whoever draws the picture makes it as faint as the text is by then.
uint32_t Opaque(int32_t color) { return static_cast<uint32_t>(color) | 0xFF000000; }

// Splits the four bytes into parts from 0 to 1. For 0xFF804000 red is 128/255, green 64/255, blue
// 0 and alpha 1.
engine::Colour ToColour(uint32_t argb) {
    const auto channel = [argb](int shift) { return static_cast<float>(argb >> shift & 0xFF) / 255; };
    return {channel(16), channel(8), channel(0), channel(24)};
}

// `margin` pixels lie free on each side of the text.
template <class DrawTexts>
std::vector<uint8_t> MakePicture(const TextBlock& text, int margin, uint32_t argb, const DrawTexts& draw_texts) {
    engine::Gpu& gpu = *engine::GetHost().gpu;
    // A fraction of a pixel is rounded up so that the last letter is not cut: a width of 100.2
    // with a margin of 4 gives 101 + 8 = 109. A text beyond the largest texture is cut off there,
    // not made smaller.
    const int width = std::min(static_cast<int>(std::ceil(text.width)) + 2 * margin, gpu.MaxTextureSize());
    const int height = std::min(text.Height() + 2 * margin, gpu.MaxTextureSize());
    // The caller then gets an empty array without even the two sizes, so it must check the length
    // before reading them.
    if (width <= 0 || height <= 0) return {};

    const engine::TextureId target = gpu.CreateTarget(width, height, engine::PixelFormat::Argb32);
    // Runs on every way out, also when drawing throws. The target is detached before it is
    // deleted.
    const ScopeExit clean_up([&] {
        gpu.SetTarget(0);
        gpu.DeleteTexture(target);
    });
    const engine::PixelArea area = {0, 0, width, height};
    gpu.SetTarget(target);
    gpu.SetScissor(std::nullopt);
    // Puts the origin in the upper left corner with y growing downwards, which is how
    // TextBlock::Draw steps from line to line.
    gpu.SetView(engine::Matrix4::Orthographic(0, static_cast<float>(width), static_cast<float>(height), 0, -1, 1),
                area);
    // Clear pixels have the text's colour already, so that the edges of the letters keep it.
    engine::Colour background = ToColour(argb);
    background.a = 0;
    gpu.Clear({background, true, true});
    draw_texts();

    const std::vector<uint8_t> rgba = gpu.ReadPixels(target, area);
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, width);
    StreamUtil::WriteInt(stream, height);
    // Rows are written from the last to the first, which reverses the order in which ReadPixels
    // gave them.
    for (int y = height - 1; y >= 0; --y) {
        for (int x = 0; x < width; ++x) {
            // Four bytes to a pixel: in a picture 10 wide, x = 3 and y = 2 start at (2 * 10 + 3) *
            // 4 = 92. The casts come before the multiplication so that it is not done in int.
            const uint8_t* pixel =
                &rgba[(static_cast<std::size_t>(y) * static_cast<std::size_t>(width) + static_cast<std::size_t>(x)) *
                      4];
            // Alpha moves from the last place to the first. Single bytes are written, so the order
            // does not depend on the machine.
            const uint8_t bytes[] = {pixel[3], pixel[0], pixel[1], pixel[2]};
            stream.Write(bytes);
        }
    }
    return std::move(stream).ToByteArray();
}

}  // namespace

DesktopDevice::Bytes DesktopDevice::MakeFontTexture(const std::string& text, int32_t color, int32_t size) {
    const TextBlock block(text, size);
    const uint32_t argb = Opaque(color);
    return MakePicture(block, 0, argb, [&] { block.Draw(0, 0, argb); });
}

// The letters grow by `outline` pixels on each side. More quality sets them in more places around.
DesktopDevice::Bytes DesktopDevice::MakeFontTextureBold(const std::string& text, int32_t color, int32_t size,
                                                        int32_t outline, int32_t quality) {
    const TextBlock block(text, size);
    const uint32_t argb = Opaque(color);
    // The outline is held to 0 to 64 pixels and the places to 8 to 64. Quality 2 gives 16 places,
    // one every 22.5 degrees.
    const int radius = std::clamp(outline, 0, 64), places = 8 * std::clamp(quality, 1, 8);
    const auto middle = static_cast<float>(radius);
    return MakePicture(block, radius, argb, [&] {
        for (int i = 0; i < places && radius > 0; ++i) {
            const float angle = 6.2831853f * static_cast<float>(i) / static_cast<float>(places);
            // The copies lie on a circle around the middle, with offsets from 0 to twice the
            // radius, so the margin just holds them. With 8 places, i = 2 is a quarter turn and
            // draws at (middle, 2 * middle).
            block.Draw(middle + middle * std::cos(angle), middle + middle * std::sin(angle), argb);
        }
        // Fills the centre that the circle of copies can leave open. Without an outline this is
        // the only drawing.
        block.Draw(middle, middle, argb);
    });
}

// Measures without drawing. The width is not rounded up and no outline is counted, so a picture of
// the same text can be larger.
DesktopDevice::Bytes DesktopDevice::GetFontTextureSize(const std::string& text, int32_t size) {
    const TextBlock block(text, size);
    ByteArrayOutputStream stream;
    StreamUtil::WriteFloat(stream, block.width);
    StreamUtil::WriteFloat(stream, static_cast<float>(block.Height()));
    return std::move(stream).ToByteArray();
}

}  // namespace library
