/*
 * Pins a colour packed into one 32-bit number with alpha in the top byte, then red, green and
 * blue, and its forms as engine floats, text and bytes.
 */
#include "library/types/color.h"

#include <gtest/gtest.h>

#include "engine/gpu/gpu.h"
#include "library/io/streams/byte_array_stream.h"

namespace library {
namespace {

// The constructor clamps: 300 becomes 255 and -5 becomes 0.
static_assert(Color(300, -5, 128) == static_cast<int32_t>(0xFFFF0080));
static_assert(Color(0, 0, 0, 0) == 0 && Color(255, 255, 255, 255) == -1);

TEST(Color, SetsOneChannel) {
    Color color(0x10203040);
    // A setter keeps the low byte instead, so 256 gives 0.
    color.SetR(256);
    EXPECT_EQ(color, 0x10003040);
    color.SetA(-1);
    EXPECT_EQ(color, static_cast<int32_t>(0xFF003040));
    EXPECT_EQ(color.G(), 0x30);
}

TEST(Color, ConvertsToAndFromTheEngine) {
    const Color orange = engine::Colour{1, 0.5f, 0, 1};
    // Half of 255 is 127.5, cut to 127, or 0x7F.
    EXPECT_EQ(orange, static_cast<int32_t>(0xFFFF7F00));
    EXPECT_EQ(engine::Colour(orange).r, 1);
    EXPECT_EQ(Color(engine::Colour(orange)), orange);
}

TEST(Color, WritesAlphaFirst) {
    const Color color(16, 32, 48, 128);
    EXPECT_EQ(color.ToString(), "ARGB(128,16,32,48)");
    ByteArrayOutputStream out;
    color.Serialize(out);
    EXPECT_EQ(out.ToByteArray(), (Bytes{128, 16, 32, 48}));
    ByteArrayInputStream in(out.ToByteArray());
    Color read;
    read.Deserialize(in);
    EXPECT_EQ(read, color);
}

}  // namespace
}  // namespace library
