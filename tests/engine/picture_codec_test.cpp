/*
 * Checks the PNG and JPEG decoders with pictures made here, so no files are needed. PNGs go
 * through EncodePng and must come back exactly; JPEGs are written with libjpeg and come back only
 * nearly the same. DecodePicture gives bytes from the top row down, DecodeTexture whole pixels
 * from the bottom row up. Damaged input must give an empty result.
 */
#include "engine/gpu/picture_codec.h"

#include <gtest/gtest.h>

#include <cstddef>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <stdexcept>

#include <jpeglib.h>

namespace engine {
namespace {

Pixels MakeGradient(int width, int height, bool with_alpha) {
    Pixels pixels = {width, height, {}};
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // Since i < count, the result stays below 255. For the alpha, x + y must stay below 2
            // * width, so a picture should not be much taller than wide, or the shade would wrap
            // around.
            const auto shade = [](int i, int count) { return static_cast<uint8_t>(i * 255 / count); };
            pixels.rgba.insert(pixels.rgba.end(), {shade(x, width), shade(y, height), 90,
                                                   with_alpha ? shade(x + y, 2 * width) : uint8_t{255}});
        }
    }
    return pixels;
}

std::vector<uint8_t> EncodeJpeg(const Pixels& pixels) {
    jpeg_compress_struct info = {};
    jpeg_error_mgr errors;
    info.err = jpeg_std_error(&errors);
    jpeg_create_compress(&info);
    unsigned char* bytes = nullptr;
    // jpeg_mem_dest allocates the buffer itself, and may replace it as it grows. Pointer and size
    // are final only after jpeg_finish_compress, and the buffer is ours to free.
    unsigned long size = 0;
    jpeg_mem_dest(&info, &bytes, &size);
    info.image_width = static_cast<JDIMENSION>(pixels.width);
    info.image_height = static_cast<JDIMENSION>(pixels.height);
    info.input_components = 4;
    info.in_color_space = JCS_EXT_RGBA;
    // The defaults depend on the input colour space, so that has to be set before.
    jpeg_set_defaults(&info);
    jpeg_start_compress(&info, TRUE);
    while (info.next_scanline < info.image_height) {
        JSAMPROW row = const_cast<uint8_t*>(&pixels.rgba[std::size_t{info.next_scanline} * info.image_width * 4]);
        jpeg_write_scanlines(&info, &row, 1);
    }
    jpeg_finish_compress(&info);
    jpeg_destroy_compress(&info);
    std::vector<uint8_t> file(bytes, bytes + size);
    std::free(bytes);
    return file;
}

TEST(PictureCodec, APngComesBackExactly) {
    const Pixels pixels = MakeGradient(37, 21, true);
    const auto decoded = DecodePicture(EncodePng(pixels));
    ASSERT_TRUE(decoded);
    EXPECT_EQ(decoded->width, 37);
    EXPECT_EQ(decoded->height, 21);
    EXPECT_EQ(decoded->rgba, pixels.rgba);
}

TEST(PictureCodec, APngOfFewColoursHasAPaletteAndComesBackExactly) {
    constexpr int SIDE = 64;
    for (const std::size_t colours : {1, 2, 255, 256, 257}) {
        Pixels pixels{SIDE, SIDE, {}};
        for (std::size_t i = 0; i < SIDE * SIDE; ++i) {  // some of them clear, and still of a colour
            // 7 shares no factor with any of the counts, so the 4096 pixels go through all the
            // colours. The number is spread over red and green: 256 gives red 0 and green 1, which
            // keeps it apart from colour 0.
            const std::size_t colour = i * 7 % colours;
            pixels.rgba.insert(pixels.rgba.end(), {static_cast<uint8_t>(colour), static_cast<uint8_t>(colour >> 8), 9,
                                                   static_cast<uint8_t>(colour % 3 * 127)});
        }
        const std::vector<uint8_t> file = EncodePng(pixels);
        EXPECT_EQ(DecodePicture(file).value().rgba, pixels.rgba) << colours;
        // The signature takes 8 bytes, the head's length and type 8, width and height 8, and the
        // bit depth 1, which makes 25. A palette holds at most 256 entries, so 257 colours must do
        // without.
        constexpr std::size_t COLOUR_TYPE = 25, PALETTE = 3;
        EXPECT_EQ(file[COLOUR_TYPE] == PALETTE, colours <= 256) << colours;
    }
}

TEST(PictureCodec, AJpegComesBackAlmost) {
    const Pixels pixels = MakeGradient(40, 24, false);
    const auto decoded = DecodePicture(EncodeJpeg(pixels));
    ASSERT_TRUE(decoded);
    ASSERT_EQ(decoded->rgba.size(), pixels.rgba.size());
    // The alpha is compared too: JPEG stores none, so the decoder has to fill in an opaque one.
    for (std::size_t i = 0; i < pixels.rgba.size(); ++i) ASSERT_NEAR(decoded->rgba[i], pixels.rgba[i], 24) << i;
}

TEST(PictureCodec, TheGpuGetsTheSamePixelsFromTheBottomUp) {
    const Pixels gradient = MakeGradient(6, 5, true);
    for (const std::vector<uint8_t>& file : {EncodePng(gradient), EncodeJpeg(gradient)}) {
        const Pixels picture = DecodePicture(file).value();
        const TexturePixels texture = DecodeTexture(file).value();
        ASSERT_EQ(texture.width, 6);
        ASSERT_EQ(texture.height, 5);
        for (std::size_t y = 0; y < 5; ++y) {
            // Row y of the texture is row 4 - y of the picture. The texture is indexed by pixel,
            // the picture by byte, hence the extra 4. Comparing two decoded results leaves the
            // losses of JPEG out of it.
            EXPECT_EQ(std::memcmp(&texture.rgba[y * 6], &picture.rgba[(4 - y) * 6 * 4], 6 * 4), 0) << "row " << y;
        }
    }
}

TEST(PictureCodec, DamagedFilesGiveNone) {
    const std::vector<uint8_t> png = EncodePng(MakeGradient(64, 64, true));
    const std::vector<uint8_t> jpeg = EncodeJpeg(MakeGradient(64, 64, false));
    for (const std::vector<uint8_t>& file : {png, jpeg}) {
        const std::size_t end = file.size() - 16;  // a PNG that lacks its closing mark still has all its pixels
        // The step grows with the file, so about 50 lengths are tried, from an empty file on.
        for (std::size_t length = 0; length < end; length += 1 + file.size() / 50) {
            EXPECT_FALSE(DecodePicture(std::span(file).first(length))) << length;
        }
    }
    std::vector<uint8_t> changed = png;
    // PNG keeps a checksum for each chunk, so even one changed byte must be noticed.
    changed[png.size() / 2] ^= 0xFF;
    EXPECT_FALSE(DecodePicture(changed));
    EXPECT_FALSE(DecodePicture(std::vector<uint8_t>(100, 'x')));
}

TEST(PictureCodec, AClaimBeyondTheFileGetsNoMemory) {
    // A small file that claims 16000 x 16000 pixels, with the checksum of its head put right.
    std::vector<uint8_t> png = EncodePng(MakeGradient(4, 4, true));
    // Width and height are big-endian at 16 and 20; their low two bytes become 0x3E80 = 16000. At
    // 4 bytes a pixel that claims 1,024,000,000 bytes.
    for (const std::size_t side : {std::size_t{16}, std::size_t{20}}) {
        png[side + 2] = 0x3E;
        png[side + 3] = 0x80;
    }
    uint32_t crc = 0xFFFFFFFF;
    // The checksum covers the chunk's type and its 13 bytes of data, 12 to 28, and stands right
    // behind them, inverted and with its highest byte first. Without it the file would be refused
    // for a wrong checksum, not for its size.
    for (std::size_t i = 12; i < 29; ++i) {
        crc ^= png[i];
        for (int bit = 0; bit < 8; ++bit) crc = crc >> 1 ^ (crc & 1 ? 0xEDB88320 : 0);
    }
    for (std::size_t i = 0; i < 4; ++i) png[29 + i] = static_cast<uint8_t>(~crc >> (24 - 8 * i));
    EXPECT_FALSE(DecodePicture(png));
    // 3 x 3 pixels need 36 bytes, one more than given.
    EXPECT_THROW(EncodePng({3, 3, std::vector<uint8_t>(35)}), std::invalid_argument);
}

}  // namespace
}  // namespace engine
