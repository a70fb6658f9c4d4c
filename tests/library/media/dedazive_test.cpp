#include "library/media/dedazive.h"

#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <vector>

#include "engine/testing/test_host.h"
#include "library/app/canvas.h"
#include "library/graphics/graphics.h"
#include "library/media/package_writer.h"
#include "tests/library/graphics/drawn.h"
#include "tests/library/graphics/test_pictures.h"

namespace library {
namespace {

// Each set shows its number by the width of its piece, each frame by the height.
class DedaziveTest : public testing::Test {
protected:
    DedaziveTest() {
        PackageWriter writer;
        writer.AddFile("a.png", MakePng(64, 64, 0xFFFFFFFF));
        for (int i = 0; i <= Dedazive::IMG_TOUCH_EFFECT; ++i) {
            ImageEntry image;
            image.file = "a.png";
            image.bin = true;
            writer.AddImage(i, image);
        }
        for (int set = 0; set <= Dedazive::REVIEW; ++set) {
            SebData::Source source{40, {{}}, {}};
            for (int frame = 0; frame < 40; ++frame) {
                source.layers[0].push_back({.FrameNo = frame, .TexId = 0, .W = 10 + set, .H = 10 + frame});
            }
            const SebEntry entry{.file = std::to_string(set)};
            writer.AddFile(entry.file, source);
            writer.AddSeb(set, entry);
        }
        Dedazive::resource = ResourceManager::Create();
        Dedazive::resource->Load(writer.ToByteArray());
    }
    ~DedaziveTest() override { Dedazive::resource = nullptr; }

    template <class Draw>
    std::vector<DrawnFigure> Batch(Draw draw) {
        return FiguresOfBatch(host_.gpu, g_, draw);
    }

    // How far the one piece is turned, in steps of 30 degrees.
    static int Turn(const DrawnFigure& figure) {
        const float x = figure.vertices[1].x - figure.vertices[0].x, y = figure.vertices[1].y - figure.vertices[0].y;
        return static_cast<int>(std::lround(std::atan2(-y, x) / 3.14159265f * 6 + 12)) % 12;
    }

    engine::TestHost host_{320, 240};
    Graphics g_;
};

TEST_F(DedaziveTest, SpinnerTurnsWithTheClock) {
    const auto turn = [&] { return Turn(Batch([&] { Dedazive::DrawConnectingAnim(g_, 100, 100, false); }).at(0)); };
    host_.clock.Advance(20'000);
    EXPECT_EQ(turn(), 0);
    host_.clock.Advance(250);
    EXPECT_EQ(turn(), 2);
    host_.clock.Advance(210);
    EXPECT_EQ(turn(), 4) << "what was left over counts";
    host_.clock.Advance(10'500);
    EXPECT_EQ(turn(), 0);
    EXPECT_EQ(Batch([&] { Dedazive::DrawConnectingAnim(g_, 100, 100, true); }).size(), 2u);
}

TEST_F(DedaziveTest, AutoSaveMarkTurnsWithEachDrawing) {
    const auto draw = [&] {
        std::vector<std::array<long, 2>> corners;
        for (const DrawnFigure& figure : Batch([&] { Dedazive::DrawAutoSaveAnim(g_, true, false); })) {
            for (const engine::Vertex& corner : figure.vertices) {
                corners.push_back({std::lround(corner.x * 10), std::lround(corner.y * 10)});
            }
        }
        return corners;
    };
    const auto first = draw();
    EXPECT_EQ(first.size(), 3u * 4);
    for (int i = 0; i < 11; ++i) EXPECT_NE(draw(), first) << i;
    EXPECT_EQ(draw(), first);
}

TEST_F(DedaziveTest, PrivacyButtonStandsAtItsAnchor) {
    const auto drawn = Batch([&] { Dedazive::DrawPrivacyPolicy(g_, 100, 100, 4 | 64); });
    ASSERT_EQ(drawn.size(), 1u);
    EXPECT_TRUE(IsNear(drawn[0].area, {75, 51, 100, 61}, 0.1f)) << drawn[0].area;
}

TEST_F(DedaziveTest, ControllerButtonsFollowTheKeys) {
    Canvas& canvas = Canvas::GetInstance();
    const auto frame = [&](int32_t button, int32_t layer, bool reverse) {
        const auto drawn = Batch([&] { Dedazive::DrawButtons(g_, 10, 10, button, layer, reverse); });
        EXPECT_NEAR(drawn.at(0).area.Width(), 10 + Dedazive::BUTTONS_SWITCH, 0.1);
        return static_cast<int32_t>(std::lround(drawn.at(0).area.Height())) - 10;
    };
    EXPECT_EQ(frame(0, 0, true), 0);
    canvas.SetJoystickKeyReverse(true);
    EXPECT_EQ(frame(0, 0, true), 1);
    EXPECT_EQ(frame(0, 0, false), 0);
    EXPECT_EQ(frame(17, 1, false), 33);
    canvas.SetJoystickKeyReverse(false);
}

TEST_F(DedaziveTest, TouchEffectGrowsAndFades) {
    const auto begin = Batch([&] { Dedazive::DrawTouchEffect(g_, 100, 100, 0, 10); });
    EXPECT_TRUE(IsNear(begin.at(0).area, {60, 60, 140, 140}, 0.1f)) << begin[0].area;
    const auto middle = Batch([&] { Dedazive::DrawTouchEffect(g_, 100, 100, 5, 10); });
    EXPECT_TRUE(IsNear(middle.at(0).area, {50, 50, 150, 150}, 0.1f)) << middle[0].area;
    EXPECT_TRUE(Batch([&] { Dedazive::DrawTouchEffect(g_, 100, 100, 10, 10); }).empty());
    EXPECT_TRUE(Batch([&] { Dedazive::DrawTouchEffect(g_, 100, 100, 1, 0); }).empty());
}

TEST_F(DedaziveTest, DrawsNothingBeforeItsPackageIsThere) {
    Dedazive::resource = nullptr;
    EXPECT_TRUE(Batch([&] {
                    Dedazive::DrawConnectingAnim(g_, true);
                    Dedazive::DrawNewText(g_, 0, 0, 3, 2);
                    Dedazive::DrawTouchEffect(g_, 0, 0, 0, 10);
                }).empty());
}

}  // namespace
}  // namespace library
