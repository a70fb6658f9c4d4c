#include "library/graphics/image.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/system/log.h"
#include "engine/system/main_thread.h"
#include "engine/testing/test_host.h"
#include "library/graphics/image_transform.h"
#include "library/io/config.h"
#include "library/types/errors.h"
#include "test_pictures.h"
#include "tests/swallowed.h"

namespace library {
namespace {

constexpr uint32_t IMAGE_RED = 0xFFFF0000, IMAGE_GREEN = 0xFF00FF00, IMAGE_BLUE = 0xFF0000FF, CLEAR = 0,
                   HAZE = 0x80FFFFFF;

class ImageTest : public testing::Test {
protected:
    void PaintFrames(int frames) {
        for (int i = 0; i < frames; ++i) {
            ++Config::checkCount_;
            Image::UnuseExpirationImages();
        }
    }
    static void Draw(Image& image) {  // as far as the picture notices
        image.CheckUse();
        image.checkCount_ = Config::checkCount_;
    }

    engine::TestHost host_;
};

TEST_F(ImageTest, TextureIsMadeWhenItIsDrawnGivenUpAndMadeAgain) {
    const std::shared_ptr<Image> image = Image::Create(MakePng(3, 2, IMAGE_RED));
    EXPECT_EQ(image->GetWidth(), 3);
    EXPECT_EQ(image->GetImage(), nullptr);
    image->SetExpiration(true, 5);

    Draw(*image);
    ASSERT_NE(image->GetImage(), nullptr);
    image->GetImage()->Id();
    EXPECT_EQ(host_.gpu.textures.size(), 1u);
    PaintFrames(5);
    EXPECT_NE(image->GetImage(), nullptr);
    PaintFrames(1);
    EXPECT_EQ(image->GetImage(), nullptr);
    EXPECT_TRUE(host_.gpu.textures.empty());

    Draw(*image);
    EXPECT_EQ(image->GetARGBPixel(2, 1), IMAGE_RED);
}

TEST_F(ImageTest, TexturesAreMadeInThePausesOneByOne) {
    std::shared_ptr<Image> gone = Image::Create(MakePng(1, 1, IMAGE_RED));
    const std::shared_ptr<Image> drawn = Image::Create(MakePng(1, 1, IMAGE_RED));
    const std::shared_ptr<Image> first = Image::Create(MakePng(1, 1, IMAGE_GREEN));
    const std::shared_ptr<Image> second = Image::Create(MakePng(1, 1, IMAGE_BLUE));
    Image::UseInPauses({gone, drawn, first, second});
    Draw(*drawn);
    gone.reset();
    EXPECT_TRUE(engine::MainThread::RunIdleStep());
    EXPECT_EQ(host_.gpu.textures.size(), 1u);
    EXPECT_NE(first->GetImage(), nullptr);
    EXPECT_EQ(second->GetImage(), nullptr);
    EXPECT_TRUE(engine::MainThread::RunIdleStep());
    EXPECT_EQ(host_.gpu.textures.size(), 2u);
    EXPECT_FALSE(engine::MainThread::RunIdleStep());

    const std::shared_ptr<Image> unwanted = Image::Create(MakePng(1, 1, IMAGE_RED));
    const std::shared_ptr<Image> wanted = Image::Create(MakePng(1, 1, IMAGE_RED));
    Image::UseInPauses({unwanted});
    Image::UseInPauses({wanted});
    while (engine::MainThread::RunIdleStep()) continue;
    EXPECT_EQ(unwanted->GetImage(), nullptr) << "the next play needs others";
    EXPECT_NE(wanted->GetImage(), nullptr);
}

TEST_F(ImageTest, WhatWasDecodedAtOnceComesBackToo) {
    const std::shared_ptr<Image> image =
        Image::Load(MakePng(1, 1, IMAGE_GREEN), Image::Format::Default, Image::Filter::Bilinear);
    image->SetExpiration(true, 40);
    PaintFrames(41);
    EXPECT_EQ(image->GetImage(), nullptr);
    Draw(*image);
    EXPECT_EQ(image->GetARGBPixel(0, 0), IMAGE_GREEN);
    EXPECT_EQ(image->GetImage()->Filter(), engine::TextureFilter::Bilinear);
}

TEST_F(ImageTest, BlankPicturesEndWhenTheyExpire) {
    const std::shared_ptr<Image> locked = Image::CreateImage(2, 2, Image::Format::ARGB32, Image::Filter::Default);
    const std::shared_ptr<Image> image = Image::CreateImage(2, 2, Image::Format::ARGB32, Image::Filter::Default);
    image->SetExpiration(true, 20);
    PaintFrames(21);
    EXPECT_TRUE(image->IsDisposed());
    EXPECT_FALSE(locked->IsDisposed());
}

TEST_F(ImageTest, AContextKeepsItsPictureAlive) {
    std::shared_ptr<Image> image = Image::CreateImage(2, 2, Image::Format::ARGB32, Image::Filter::Default);
    const std::weak_ptr<Image> watched = image;
    auto context = std::exchange(image, nullptr)->GetGraphics();
    EXPECT_FALSE(watched.expired());
    context = nullptr;
    EXPECT_TRUE(watched.expired());
}

TEST_F(ImageTest, OldPicturesMakeRoomForNewOnes) {
    const std::shared_ptr<Image> old = Image::Create(MakePng(10, 10, IMAGE_RED));
    const std::shared_ptr<Image> older = Image::Create(MakePng(10, 10, IMAGE_RED));
    const std::shared_ptr<Image> newest = Image::Create(MakePng(10, 10, IMAGE_RED));
    Draw(*older);
    PaintFrames(1);
    Draw(*old);
    Image::SetSourceImageMaxCount(2);
    PaintFrames(1);
    Draw(*newest);
    Image::SetSourceImageMaxCount(0);
    EXPECT_EQ(older->GetImage(), nullptr);
    EXPECT_NE(old->GetImage(), nullptr);
    EXPECT_NE(newest->GetImage(), nullptr);
}

TEST_F(ImageTest, BrokenPictureIsLoggedOnceAndDrawsNothing) {
    int lines = 0;
    const engine::LogSink before = engine::SetLogSink([&](std::string_view) { ++lines; });
    std::vector<uint8_t> broken = MakePng(4, 4, IMAGE_RED);
    broken.resize(40);
    const std::shared_ptr<Image> image = Image::Create(std::move(broken));
    for (int i = 0; i < 3; ++i) image->CheckUse();
    engine::SetLogSink(before);
    EXPECT_EQ(lines, 1);
    EXPECT_EQ(image->GetImage(), nullptr);
    EXPECT_THROW(Image::Load(std::vector<uint8_t>{1, 2, 3}, Image::Format::Default, Image::Filter::Default),
                 FormatError);
    EXPECT_SWALLOWED("Image.use()");
}

TEST_F(ImageTest, FilesOfThePackagedDataAreReadWhenNeeded) {
    host_.assets.files["ui/button.png"] = MakePng(5, 6, IMAGE_BLUE);
    const std::shared_ptr<Image> image = Image::Create("ui/button.png");
    EXPECT_EQ(image->GetWidth(), 240);
    image->Use();
    EXPECT_EQ(image->GetWidth(), 5);
    EXPECT_EQ(image->GetHeight(), 6);
}

TEST_F(ImageTest, DiesOnTheMainThread) {
    std::shared_ptr<Image> image = Image::Create(MakePng(1, 1, IMAGE_RED));
    image->Use();
    image->GetImage()->Id();
    std::thread([last = std::move(image)]() mutable { last.reset(); }).join();
    EXPECT_EQ(host_.gpu.textures.size(), 1u);
    engine::MainThread::RunPending();
    EXPECT_TRUE(host_.gpu.textures.empty());
}

TEST_F(ImageTest, AlphaTypeComesFromThePixels) {
    const struct {
        std::vector<uint32_t> pixels;
        int32_t type;
    } cases[] = {{{IMAGE_RED, IMAGE_GREEN}, Image::ALPHATYPE_OPAQUE},
                 {{IMAGE_RED, CLEAR}, Image::ALPHATYPE_ALPHATEST},
                 {{HAZE, CLEAR}, Image::ALPHATYPE_TRANSPARENT},
                 {{HAZE, IMAGE_RED}, Image::ALPHATYPE_OPATRANS}};
    for (const auto& [pixels, type] : cases) {
        const std::shared_ptr<Image> image = Image::Create(MakePng(2, 1, pixels));
        EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_OPAQUE) << "nobody can know";
        image->Use();
        EXPECT_EQ(image->GetAlphaType(), type);
    }
}

// However much of the area lies outside the picture.
TEST_F(ImageTest, AHoleIsKnownUntilItIsFilled) {
    constexpr int32_t SIZE = 3;
    const auto image = Image::CreateImage(SIZE, SIZE, Image::Format::ARGB32, Image::Filter::Point);
    for (int32_t hole = 0; hole < SIZE * SIZE; ++hole) {
        for (int32_t area = 0; area < 6 * 6 * 6 * 6; ++area) {
            const int32_t x = area % 6 - 2, y = area / 6 % 6 - 2, width = area / 36 % 6, height = area / 216;
            image->Clear(IMAGE_RED);
            image->SetARGBPixel(hole % SIZE, hole / SIZE, CLEAR);
            image->Clear(x, y, width, height, IMAGE_GREEN);
            if (image->GetARGBPixel(hole % SIZE, hole / SIZE) != CLEAR) continue;
            ASSERT_EQ(image->GetAlphaType(), Image::ALPHATYPE_ALPHATEST)
                << "hole " << hole << ", area " << x << " " << y << " " << width << " " << height;
        }
    }
}

TEST_F(ImageTest, AlphaOfTheWholePictureOutlivesItsTexture) {
    const std::shared_ptr<Image> image = Image::Create(MakePng(1, 1, IMAGE_RED));
    image->Use();
    image->SetAlpha(128);
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_TRANSPARENT);
    image->Unuse();
    image->Use();
    EXPECT_EQ(image->GetARGBPixel(0, 0), 0x80FF0000);
    image->SetAlpha(255);
    EXPECT_EQ(image->GetAlphaType(), Image::ALPHATYPE_OPAQUE);
}

TEST_F(ImageTest, PixelsAreCountedFromTheUpperLeftBeforeAndAfterTheUpload) {
    const std::vector<uint32_t> pixels = {IMAGE_RED, IMAGE_GREEN, IMAGE_BLUE, CLEAR, HAZE, IMAGE_RED};
    const std::shared_ptr<Image> image = Image::Create(MakePng(3, 2, pixels));
    image->Use();
    EXPECT_EQ(image->GetARGBPixels(0, 0, 3, 2), pixels);
    image->GetImage()->Id();
    EXPECT_EQ(image->GetARGBPixels(1, 0, 3, 3),
              (std::vector<uint32_t>{IMAGE_GREEN, IMAGE_BLUE, 0, HAZE, IMAGE_RED, 0, 0, 0, 0}));
    EXPECT_EQ(image->GetRGBPixel(1, 1), 0xFFFFFFFF);

    image->SetARGBPixels(2, 1, 1, 1, std::vector<uint32_t>{IMAGE_GREEN});
    const std::vector<uint8_t>& on_gpu = host_.gpu.textures.begin()->second.rgba;  // from the bottom up
    EXPECT_EQ(std::vector<uint8_t>(on_gpu.begin() + 8, on_gpu.begin() + 12), (std::vector<uint8_t>{0, 255, 0, 255}));

    EXPECT_EQ(image->GetARGBPixelBilinear(0.5f, 0), 0xFF808000);
    EXPECT_EQ(image->GetARGBPixelBilinear(9, 9), IMAGE_GREEN) << "the last pixel goes on";
}

TEST_F(ImageTest, TransparentColourAndFormats) {
    const std::shared_ptr<Image> image = Image::CreateImage(std::vector<uint32_t>{IMAGE_RED, IMAGE_GREEN}, 2, 1,
                                                            Image::Format::Default, Image::Filter::Default);
    EXPECT_EQ(image->GetImage()->Format(), engine::PixelFormat::Rgb24);
    image->SetTransparentColor(IMAGE_GREEN);
    image->SetTransparentEnabled(true);
    EXPECT_EQ(image->GetARGBPixels(0, 0, 2, 1), (std::vector<uint32_t>{IMAGE_RED, 0x0000FF00}));
    image->SetTransparentEnabled(false);
    EXPECT_EQ(image->GetARGBPixels(0, 0, 2, 1), (std::vector<uint32_t>{IMAGE_RED, IMAGE_GREEN}));
}

TEST_F(ImageTest, Resizes) {
    const std::shared_ptr<Image> image =
        Image::Create(MakePng(4, 2,
                              std::vector<uint32_t>{IMAGE_RED, IMAGE_RED, IMAGE_BLUE, IMAGE_BLUE,  //
                                                    IMAGE_RED, IMAGE_RED, IMAGE_BLUE, IMAGE_BLUE}));
    image->Use();
    const std::shared_ptr<Texture> large = Image::Resize(*image->GetImage(), 8, 6, Image::Filter::Bilinear);
    EXPECT_EQ(large->GetPixel(0, 0), IMAGE_RED);
    EXPECT_EQ(large->GetPixel(3, 5), 0xFFDF0020) << "between the two colours";
    EXPECT_EQ(Image::Resize(*image->GetImage(), 8, 6, Image::Filter::Point)->GetPixel(4, 0), IMAGE_BLUE);
    image->Resize(50.0f);
    EXPECT_EQ(image->GetARGBPixels(0, 0, 2, 1), (std::vector<uint32_t>{IMAGE_RED, IMAGE_BLUE}));

    const std::shared_ptr<Image> dot = Image::Create(MakePng(1, 1, IMAGE_GREEN));
    dot->Use();
    EXPECT_EQ(Image::Resize(*dot->GetImage(), 3, 3, Image::Filter::Bilinear)->GetPixel(2, 2), IMAGE_GREEN);
}

TEST_F(ImageTest, AsyncPicturesAreFilledLaterWithinTheirTime) {
    std::vector<std::shared_ptr<Image>> images;
    for (int i = 0; i < 3; ++i) {
        images.push_back(Image::CreateAsyncImage([this] {
            host_.clock.Advance(6);
            return Image::Create(MakePng(7, 7, IMAGE_RED));
        }));
    }
    EXPECT_EQ(images[0]->GetWidth(), 0);
    Image::RunAsyncImages();
    EXPECT_EQ(images[1]->GetWidth(), 7);
    EXPECT_EQ(images[2]->GetWidth(), 0);
    Image::RunAsyncImages();
    images[2]->Use();
    EXPECT_EQ(images[2]->GetARGBPixel(6, 6), IMAGE_RED);
}

TEST(ImageFiles, AreKnownByTheirFirstBytes) {
    EXPECT_EQ(Image::GetFileFormat(std::vector<uint8_t>{0xFF, 0xD8}), "jpg");
    EXPECT_EQ(Image::GetFileFormat(std::vector<uint8_t>{0xFF}), "");
    EXPECT_EQ(Image::GetAreaSize(MakePng(300, 7, IMAGE_RED)), (std::array<int32_t, 2>{300, 7}));
    EXPECT_EQ(Image::GetAreaSize(std::vector<uint8_t>{1, 2, 3}), (std::array<int32_t, 2>{0, 0}));

    std::vector<uint8_t> jpeg = {0xFF, 0xD8, 0xFF, 0xE0, 0, 4, 9, 9, 0xFF, 0xC0, 0, 17, 8, 1, 2, 3, 4};
    EXPECT_EQ(Image::GetAreaSize(jpeg), (std::array<int32_t, 2>{0x304, 0x102}));
    jpeg.resize(8);
    EXPECT_THROW(Image::GetAreaSize(jpeg), RangeError);
    EXPECT_EQ(Image::GetOptionFile("a/chara.png,bin"), "a/chara.opt");
}

TEST(ImageFiles, PaletteReplacesTheColoursOfAGif) {
    std::vector<uint8_t> gif = {'G', 'I',  'F', '8', '9', 'a', 1, 0, 1, 0,    0, 0, 0,  // no global colours
                                '!', 0xF9, 4,   0,   0,   0,   0, 0,                    // an extension
                                ',', 0,    0,   0,   0,   1,   0, 1, 0, 0x80, 1, 2, 3, 4, 5, 6};
    const std::optional<Image::PaletteInfo> info = Image::GetPaletteInfo(gif);
    ASSERT_TRUE(info);
    EXPECT_EQ(info->offset, 31);
    EXPECT_EQ(info->colors, 2);
    Image::OverwritePaletteData(gif, std::vector<uint8_t>{9, 8, 7});
    EXPECT_EQ(std::vector<uint8_t>(gif.end() - 6, gif.end()), (std::vector<uint8_t>{9, 8, 7, 4, 5, 6}));
    gif.resize(34);  // cut short within its colours
    Image::OverwritePaletteData(gif, std::vector<uint8_t>(300, 1));
    EXPECT_EQ(Image::GetPaletteInfo(MakePng(1, 1, IMAGE_RED)).has_value(), false);
}

TEST(ImageLayout, ReadsBlocksAndFreeRectangles) {
    const std::vector<uint8_t> blocks = {16, 8,    2,    1,                                    // 2 x 1 of 16 x 8
                                         1,  0xFF, 0xFF, 0, 1, 0, 2, 1, 44, 0, 4, 0, 5, 0, 6,  // itself, x 300
                                         0};                                                   // an empty one
    const std::shared_ptr<const ImageLayout> layout = ImageLayout::Read(blocks);
    ASSERT_EQ(layout->GetLayers(0, 0).size(), 1u);
    EXPECT_EQ(layout->GetLayers(0, 0)[0], (CutOut{-1, 1, 2, 300, 4, 5, 6}));
    EXPECT_TRUE(layout->GetLayers(1, 0).empty());
    EXPECT_TRUE(layout->GetLayers(2, 0).empty());

    const std::vector<uint8_t> regions = {0xFF, 1, 1, 200, 2, 30, 4, 0, 7, 0, 0, 0, 0, 0, 0, 0, 0, 0, 30, 0, 4};
    const std::shared_ptr<const ImageLayout> free = ImageLayout::Read(regions);
    EXPECT_EQ(free->FindRegion({200, 2, 30, 5}), -1);
    ASSERT_EQ(free->FindRegion({200, 2, 30, 4}), 0);
    EXPECT_EQ(free->GetLayers(0)[0].image, 7);
    EXPECT_THROW(ImageLayout::Read(std::span(regions).first(15)), EOFException);
}

TEST(ImageTransform, PlacesInSteps) {
    using Matrix = std::array<int32_t, 6>;
    ImageTransform transform{.x = 10, .y = 20};
    EXPECT_EQ(transform.GetTransform(), (Matrix{4096, 0, 40960, 0, 4096, 81920}));
    EXPECT_EQ(transform.GetPoint(), (std::array<int32_t, 2>{10, 20}));
    transform = {.scaleX = 2, .scaleY = 2, .localX = 5, .imageScaleX = 2};
    EXPECT_EQ(transform.GetTransform(), (Matrix{16384, 0, 40960, 0, 8192, 0}));
    transform = {.rotate = 90, .localX = 5};
    EXPECT_EQ(transform.GetPoint(), (std::array<int32_t, 2>{0, 5}));
}

}  // namespace
}  // namespace library
