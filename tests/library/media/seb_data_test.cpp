#include "library/media/seb_data.h"

#include <gtest/gtest.h>

#include "library/types/errors.h"

namespace library {
namespace {

using Bytes = std::vector<uint8_t>;

Sprite DataPiece(int32_t frame, int32_t texture, int32_t x, int32_t y, int32_t w = 10, int32_t h = 10) {
    return {.FrameNo = frame, .TexId = texture, .W = w, .H = h, .X = x, .Y = y};
}

std::shared_ptr<const SebData> Make(int32_t frames, std::vector<std::vector<Sprite>> layers) {
    return SebData::Read(SebData::Write({.frames = frames, .layers = std::move(layers), .pixel_rects = {}}));
}

TEST(SebData, KeepsWhatItIsGiven) {
    const Sprite still{.FrameNo = 0,
                       .TexId = 700,
                       .U = -1,
                       .V = 300,
                       .W = 3,
                       .H = 4,
                       .X = -200,
                       .Y = 5,
                       .ReverseU = true,
                       .ReverseV = false,
                       .Blend = 0,
                       .Color = 0xFFFFFFFF};
    const Sprite glow{.FrameNo = 1,
                      .TexId = 2,
                      .U = 1,
                      .V = 2,
                      .W = 3,
                      .H = 4,
                      .X = 5,
                      .Y = 6,
                      .ReverseU = false,
                      .ReverseV = true,
                      .Blend = 2,
                      .Color = 0x40102030};
    const Sprite shape{.FrameNo = 2,
                       .TexId = TEXID_FRECT,
                       .U = 0,
                       .V = 0,
                       .W = 300,
                       .H = 1,
                       .X = 0,
                       .Y = 0,
                       .ReverseU = false,
                       .ReverseV = false,
                       .Blend = 0,
                       .Color = 0xFF010203};
    const Sprite line{.FrameNo = 3, .TexId = TEXID_HIDELINE, .U = 1, .V = 2, .W = 3, .H = 4, .X = 5, .Y = 6};
    const auto data = Make(4, {{still, glow, shape, line}, {}});
    EXPECT_EQ(data->Frames(), 4);
    EXPECT_EQ(data->Layers(), 2);
    for (const Sprite& sprite : {still, glow, shape, line}) {
        EXPECT_EQ(data->GetSprite(sprite.FrameNo, 0, false, false), sprite) << sprite.FrameNo;
    }
    EXPECT_TRUE(data->GetSprite(0, 1, false, false).IsEmpty());
    EXPECT_TRUE(data->GetSprite(0, 2, false, false).IsEmpty());
}

TEST(SebData, PiecesMoveEvenlyBetweenTheirKeys) {
    const auto data = Make(20, {{DataPiece(2, 1, 0, 0), DataPiece(12, 3, 100, -100)}});
    EXPECT_TRUE(data->GetSprite(1, 0, false, false).IsEmpty());
    EXPECT_TRUE(data->GetSprite(13, 0, false, false).IsEmpty());
    const Sprite between = data->GetSprite(5, 0, false, false);
    EXPECT_EQ(between, DataPiece(5, 1, 30, -30));
    EXPECT_EQ(data->GetSprite(12, 0, false, false), DataPiece(12, 3, 100, -100));
}

TEST(SebData, MirrorsAboutTheOrigin) {
    const Sprite marker{.FrameNo = 1, .TexId = TEXID_HIDELINE, .U = 4, .V = 5, .W = 6, .H = 7, .X = 2, .Y = 3};
    const auto data = Make(2, {{DataPiece(0, 1, 3, 4, 10, 7), marker}});
    const Sprite mirrored = data->GetSprite(0, 0, true, true);
    EXPECT_EQ(mirrored.X, -13);
    EXPECT_EQ(mirrored.Y, -10) << "an odd size comes one pixel late";
    EXPECT_TRUE(mirrored.ReverseU && mirrored.ReverseV);
    const Sprite line = data->GetSprite(1, 0, true, false);
    EXPECT_EQ(line.X, -2);
    EXPECT_EQ(line.U, -4);
    EXPECT_EQ(line.W, -6);
}

TEST(SebData, BoxesHoldWhatIsSeen) {
    const auto data = Make(4, {{DataPiece(0, 1, 10, 20), DataPiece(0 + 1, 1, 30, 20)},
                               {DataPiece(0, TEXID_FRECT, -5, 25, 2, 40)},
                               {DataPiece(0, TEXID_HIDERECT, -500, 0), DataPiece(2, TEXID_HIDERECT, -500, 0)}});
    EXPECT_EQ(data->Box(0), (SebRect{-5, 20, 25, 45}));
    EXPECT_EQ(data->Box(1), (SebRect{30, 20, 10, 10}));
    EXPECT_EQ(data->Box(2), SebRect{}) << "only a marker";
    EXPECT_EQ(data->Box(), (SebRect{-5, 0, 45, 65})) << "an empty frame stands at the origin";
    EXPECT_TRUE(data->PixelBoxes().empty());

    const auto exact =
        SebData::Read(SebData::Write({2, {{DataPiece(0, 1, 0, 0), DataPiece(1, 1, 0, 0)}}, {{1, 2, 3, 4}}}));
    ASSERT_EQ(exact->PixelBoxes().size(), 2u);
    EXPECT_EQ(exact->PixelBoxes()[0], (SebRect{1, 2, 3, 4}));
    EXPECT_EQ(exact->PixelBoxes()[1], (SebRect{0, 0, 10, 10}));
    EXPECT_EQ(exact->PixelBox(), (SebRect{0, 0, 10, 10}));
}

TEST(SebData, ReadsTheOldVersion) {
    const Bytes file = {0, 1, 0,    3,    0, 2, 9, 9,  // 1 layer, 3 frames, 2 lines
                        0, 0, 0,    7,    0, 1, 0, 2, 0, 3, 0, 4, 0, 5, 0, 6, 0,    1, 0, 0,   // a picture, mirrored
                        0, 2, 0xFF, 0xFE, 0, 0, 0, 0, 0, 3, 0, 4, 0, 5, 0, 6, 0x40, 1, 2, 3};  // a rectangle of light
    const auto data = SebData::Read(file);
    EXPECT_EQ(data->Frames(), 3);
    const Sprite picture = data->GetSprite(0, 0, false, false);
    EXPECT_EQ(picture, (Sprite{0, 7, 1, 2, 3, 4, 5, 6, true, false, 0, 0xFFFFFFFF}));
    const Sprite light = data->GetSprite(2, 0, false, false);
    EXPECT_EQ(light.Blend, 2);
    EXPECT_EQ(light.Color, 0x80010203);
}

TEST(SebData, OpaqueTranslucencyIsNone) {
    Sprite sprite = DataPiece(0, 1, 0, 0);
    sprite.Blend = 1;
    sprite.Color = 0xFF123456;
    EXPECT_EQ(Make(1, {{sprite}})->GetSprite(0, 0, false, false).Blend, 0);
}

TEST(SebData, RefusesWhatItCannotHold) {
    EXPECT_THROW(SebData::Read(Bytes{0xFE, 0, 0, 0, 0}), FormatError);
    EXPECT_THROW(SebData::Read(Bytes{0xFF, 0, 1, 0, 1, 0, 9}), EOFException);
    Bytes file = SebData::Write({1, {{DataPiece(0, 1, 0, 0)}}, {}});
    file.insert(file.end(), {0x7F, 0, 0, 0, 1});  // a block longer than the file
    EXPECT_THROW(SebData::Read(file), EOFException);
    EXPECT_THROW(Make(1, {{DataPiece(0, 1, 40000, 0)}}), FormatError);
    EXPECT_THROW(Make(1, {{DataPiece(3, 1, 0, 0), DataPiece(3, 1, 0, 0)}}), FormatError);
}

}  // namespace
}  // namespace library
