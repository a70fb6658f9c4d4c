#include "library/graphics/image.h"
#include "library/types/geometry/size.h"
#include "tests/library/native/native_test.h"

namespace library {
namespace {

using TextPicturesTest = NativeTest;

TEST_F(TextPicturesTest, KeepTheirRows) {
    SetDeviceSide(nullptr);
    using Bytes = VelmoPlugin::Bytes;
    EXPECT_EQ(VelmoPlugin::MakeFontTexture(Bytes{}), nullptr);
    const auto image = VelmoPlugin::MakeFontTexture(Bytes{0, 0, 0, 1, 0, 0, 0, 2, 0xFF, 0xFF, 0, 0, 0x80, 0, 0, 0xFF});
    EXPECT_EQ(image->GetARGBPixel(0, 0), 0xFFFF0000);
    EXPECT_EQ(image->GetARGBPixel(0, 1), 0x800000FF);
    for (const Bytes& damaged :
         {Bytes{0x7F, 0xFF, 0xFF, 0xFF, 0x7F, 0xFF, 0xFF, 0xFF, 1, 2, 3, 4},
          Bytes{0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF}, Bytes{0, 0, 0, 1, 0, 0, 0, 1}}) {
        EXPECT_THROW(VelmoPlugin::MakeFontTexture(damaged), FormatError);
    }
    const SizeF size = VelmoPlugin::GetFontTextureSize("都a\n都", 16);
    EXPECT_EQ(size, SizeF(24, 32));
    const auto drawn = VelmoPlugin::MakeFontTexture("都a", -1, 16);
    EXPECT_EQ(drawn->GetWidth(), 24);
    EXPECT_EQ(drawn->GetHeight(), 16);
}

}  // namespace
}  // namespace library
