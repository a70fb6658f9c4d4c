/*
 * Checks where speech balloons are drawn, how large they become and how they give way to borders
 * and masks. The fixture builds a frame of ten pieces with known sizes, and Draw turns what
 * reached the recorded GPU calls into one rounded box, so that tests can compare plain numbers.
 * Balloons drawn into a picture take another path: they wait in the image and appear when the
 * image itself is drawn. The clipping arithmetic is tested last, without any drawing.
 */
#include "library/media/balloon.h"

#include <gmock/gmock.h>

#include <cmath>

#include "engine/testing/test_host.h"
#include "library/graphics/graphics.h"
#include "library/graphics/offscreen.h"
#include "library/media/balloon_region.h"
#include "library/media/resource_manager.h"
#include "tests/library/graphics/drawn.h"

namespace library {
namespace {

// Passed to SetBorder for a side without a border. NaN equals nothing, not even itself, so it
// cannot be looked for with ==.
constexpr float NONE = std::numeric_limits<float>::quiet_NaN();

class BalloonTest : public testing::Test {
protected:
    BalloonTest() {
        package_->img.push_back(Image::CreateImage(64, 64, Image::Format::ARGB32, Image::Filter::Point));
        package_->img.back()->SetAlphaType(Image::ALPHATYPE_OPAQUE);
        // Corners 4 wide, the upper ones 8 high, the lower ones 9; the tail is 11 x 6.
        std::vector<Sprite> pieces;
        // Pieces 0 to 8 are the frame in three rows of three, and piece 9 is the tail. Only the
        // tail is 11 wide, by which Draw knows it again.
        for (int i = 0; i < 10; ++i) {
            pieces.push_back({.FrameNo = i, .TexId = 0, .U = i, .W = i == 9 ? 11 : 4, .H = i < 3 ? 8 : i == 9 ? 6 : 9});
        }
        frame_ = std::make_shared<Seb>(SebData::Read(SebData::Write({10, {pieces}, {}})));
        frame_->Resource = package_;
        host.host.gui.Begin(320, 240);
        g.ResetRender();
        // Drops whatever was recorded during the setup, so that tests see only their own drawing.
        host.gpu.calls.clear();
    }
    // The borders are static and would push the balloons of later tests aside.
    ~BalloonTest() override { Balloon::SetBorder(NONE, NONE, NONE, NONE); }

    Balloon Make(std::string_view text) const {
        Balloon balloon(text, Balloon::Blue);
        balloon.SetSeb(frame_);
        return balloon;
    }

    // The frame and, as its last piece, the tail; each about a pixel larger than it says.
    RectangleF Draw(Balloon& balloon, float x, float y, const engine::Matrix4& matrix = engine::Matrix4::Identity()) {
        // Each call is measured alone, so both records are emptied first.
        host.gpu.calls.clear();
        host.fonts.texts.clear();
        balloon.Draw(g, x, y, matrix);
        // Starts inside out, so that the first piece sets all four sides. If nothing is drawn, the
        // box stays that way.
        RectangleF box(1000, 1000, -1000, -1000);
        has_tail = false;
        for (const DrawnFigure& figure : FiguresOf(host.gpu)) {
            // Works only at the normal scale: a doubled tail would be 22 wide and be counted as
            // part of the frame.
            if (std::abs(figure.area.Width() - 11) < 0.5f) {
                has_tail = true;
                continue;
            }
            box = {std::min(box.left, figure.area.left), std::min(box.top, figure.area.top),
                   std::max(box.right, figure.area.right), std::max(box.bottom, figure.area.bottom)};
        }
        return {std::round(box.left), std::round(box.top), std::round(box.right), std::round(box.bottom)};
    }

    engine::TestHost host{320, 240};
    Graphics g;
    std::shared_ptr<ResourceManager> package_ = ResourceManager::Create();
    std::shared_ptr<Seb> frame_;
    bool has_tail = false;
};

TEST_F(BalloonTest, SitsAboveItsPoint) {
    Balloon balloon = Make("都の名前");  // 36 wide
    // The box is 17 high, 8 for the upper corners and 9 for the lower ones, and ends 2 above the
    // point.
    EXPECT_EQ(Draw(balloon, 100, 100), RectangleF(79, 81, 119, 98));
    EXPECT_TRUE(has_tail);
    // The shadow is drawn first, so the text proper is the last of the three and lies on top.
    ASSERT_EQ(host.fonts.texts.size(), 3u);  // two for the shadow
    EXPECT_EQ(host.fonts.texts[2].size, 9);
    EXPECT_EQ(host.fonts.texts[2].argb, Balloon::COLOR_BLUE);
    EXPECT_EQ(host.fonts.texts[0].argb, Balloon::COLOR_SHADOW);
    balloon.SetTail(false);
    balloon.SetShadow(false, 0);
    Draw(balloon, 100, 100);
    EXPECT_FALSE(has_tail);
    EXPECT_EQ(host.fonts.texts.size(), 1u);
    // Counts the calls of Draw, two so far.
    EXPECT_EQ(balloon.Frame(), 2);
}

TEST_F(BalloonTest, HasRoomForPicturesAndContents) {
    Balloon balloon = Make("");
    RectangleF left, right;
    int frame = -1;
    balloon.SetFrame(7);
    balloon.SetSpace(20, 10, 5, 3, [&](Graphics&, float, const RectangleF& a, const RectangleF& b, int count) {
        left = a;
        right = b;
        frame = count;
    });
    // The two spaces and the corners make the width, 20 + 10 + 2 × 4 = 38. The other two numbers
    // add to the height: 17 + 5 + 3 = 25.
    EXPECT_EQ(Draw(balloon, 100, 100), RectangleF(80, 73, 118, 98));
    EXPECT_EQ(left.Width(), 20);
    EXPECT_EQ(right.Width(), 10);
    // The contents get the count from before this Draw has raised it.
    EXPECT_EQ(frame, 7);
    balloon.SetSpace(frame_, 9, nullptr, 0);
    EXPECT_EQ(Draw(balloon, 100, 100).Width(), 8 + 12);
}

TEST_F(BalloonTest, StaysWithinTheBorders) {
    Balloon balloon = Make("都の名前");
    Balloon::SetBorder(90, NONE, 90, NONE);
    // Without borders the box would start at 79, 81. It is moved to the left and upper border and
    // keeps its size.
    EXPECT_EQ(Draw(balloon, 100, 100), RectangleF(90, 90, 130, 107));
    Balloon::SetBorder(90, 120, NONE, NONE);
    // The box is 40 wide and there is room for 30 only, so one side has to give: the right border
    // is kept.
    EXPECT_EQ(Draw(balloon, 100, 100).right, 120);
    Balloon::SetBorder(0, 320, 0, 240);
    // At 5 the box would begin at -16, so it is moved to the border at 0 and drawn without a tail.
    Draw(balloon, 5, 100);
    EXPECT_FALSE(has_tail);
}

TEST_F(BalloonTest, LongTextsBecomeSmaller) {
    Balloon balloon = Make("都の名前です");
    balloon.SetWidthMax(42);
    Draw(balloon, 100, 100);
    // Six characters at size 9 are 54 wide. Size 7 is the first that fits, with 6 × 7 = 42.
    EXPECT_EQ(host.fonts.texts.back().size, 7);
    balloon.SetWidthMax(1);
    Draw(balloon, 100, 100);
    // Below 5 the text does not shrink, even if it is then wider than allowed.
    EXPECT_EQ(host.fonts.texts.back().size, 5);
    // A copy does not take over the limit of its original.
    EXPECT_EQ(Balloon(balloon).WidthMax(), 0);
}

TEST_F(BalloonTest, ScalesAsAWhole) {
    Balloon balloon = Make("都の名前");
    balloon.SetScale(2);
    // A tail twice as large would not be recognized by Draw and would spoil the box.
    balloon.SetTail(false);
    const RectangleF box = Draw(balloon, 100, 100);
    EXPECT_EQ(box.Width(), 80);
    // The gap to the point grows too, from 2 to 4.
    EXPECT_EQ(box.bottom, 96);
    EXPECT_EQ(host.fonts.texts.back().size, 18);
    balloon.SetScale(0);
    Draw(balloon, 100, 100);
    // At scale 0 nothing is drawn, not even an empty text.
    EXPECT_TRUE(host.fonts.texts.empty());
}

TEST_F(BalloonTest, APictureShowsItsBalloonsOnTheScreen) {
    const auto image = Image::CreateImage(128, 128, Image::Format::ARGB32, Image::Filter::Point);
    const std::shared_ptr<Graphics> picture = image->GetGraphics();
    picture->ResetRender();
    Balloon balloon = Make("都の名前");
    balloon.Draw(*picture, 60, 60);
    // Drawing into a picture only notes the balloon down; no text is drawn until the picture is.
    ASSERT_EQ(image->balloonRenderTasks_.size(), 1u);
    // This mask ends at 10, well above the balloon, which therefore stays visible.
    picture->MaskBalloon(0, 0, 200, 10);
    EXPECT_TRUE(host.fonts.texts.empty());

    g.DrawScaledImage(image.get(), {10, 10, 256, 256}, {0, 0, 128, 128});
    ASSERT_EQ(host.fonts.texts.size(), 3u);
    // The picture is shown at twice its size, so size 9 becomes 18: the text is drawn anew instead
    // of being enlarged with the pixels.
    EXPECT_EQ(host.fonts.texts[2].size, 18);
    // The enlargement is meant for one drawing and is taken back, so the waiting balloon can be
    // shown again at another size.
    EXPECT_EQ(image->balloonRenderTasks_[0].Balloon->scale2_, 1);
    image->IsRenderBalloon = false;
    g.DrawImage(image.get(), 10, 10);
    // The record was not emptied in between, so the count would rise if the balloon were drawn
    // again.
    EXPECT_EQ(host.fonts.texts.size(), 3u);
}

TEST(BalloonRegion, GivesWayToMasks) {
    const RectangleF box(0, 0, 40, 20);
    // Starts from a fresh region each time, as Avoid changes it.
    const auto avoid = [&box](const RectangleF& mask) {
        BalloonRegion region(box);
        region.Avoid(mask);
        return region;
    };
    // A mask across the whole width cuts the box from above. Covering only a corner leaves no
    // rectangle, so there the balloon is hidden altogether.
    EXPECT_EQ(avoid({-10, -10, 50, 10}).box, RectangleF(0, 10, 40, 20));  // over its upper half
    EXPECT_EQ(avoid({30, -10, 50, 30}).view.right, 30);
    EXPECT_TRUE(avoid({-10, -10, 20, 10}).is_hidden);  // over a corner
    EXPECT_TRUE(avoid({-10, -10, 50, 30}).is_hidden);
    // The box itself is untouched, but the view reaches beyond it and has to end at the mask. A
    // mask that is beside and above at once, as in the next line, limits nothing.
    EXPECT_EQ(avoid({-100, 0, -50, 20}).view.left, -50);  // beside it
    EXPECT_EQ(avoid({-100, -100, -50, -50}).view, BalloonRegion(box).view);
    BalloonRegion region(box);
    region.ClipTo({10, -5, 1000, 15});
    // Only the part common to both remains: the left side moves to 10 and the lower one to 15,
    // while the clip's larger sides change nothing.
    EXPECT_EQ(region.box, RectangleF(10, 0, 40, 15));
    region.ClipTo({500, 0, 600, 10});
    // Without anything in common the width is 0, not negative.
    EXPECT_EQ(region.view.Width(), 0);
}

}  // namespace
}  // namespace library
