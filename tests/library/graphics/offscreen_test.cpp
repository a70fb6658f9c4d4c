#include "library/graphics/offscreen.h"

#include <gtest/gtest.h>

#include "engine/testing/test_host.h"
#include "library/graphics/graphics.h"
#include "library/types/errors.h"
#include "tests/library/graphics/drawn.h"
#include "tests/swallowed.h"

namespace library {
namespace {

constexpr uint32_t OFFSCREEN_RED = 0xFFFF0000, OFFSCREEN_GREEN = 0xFF00FF00, OFFSCREEN_BLUE = 0xFF0000FF;

uint32_t ToArgb(const DrawnFigure& figure) {
    return (figure.rgba & 0xFF00FF00) | (figure.rgba & 0xFF) << 16 | (figure.rgba >> 16 & 0xFF);
}

class OffscreenTest : public testing::Test {
protected:
    ~OffscreenTest() override { Offscreen::DisposeAll(); }

    // With a red rectangle on its static layer and a green one on the dynamic one.
    std::shared_ptr<Offscreen> Make(int width, int height, int density = 1, int order = 0) {
        return Offscreen::CreateOffscreen(
            [this](Graphics& g, Offscreen&) {
                if (is_changed_) g.FillRect(10, 10, 5, 5, OFFSCREEN_GREEN);
                return is_changed_;
            },
            [this](Graphics& g, Offscreen&) {
                ++statics_;
                g.FillRect(0, 0, 20, 20, OFFSCREEN_RED);
                return true;
            },
            [=] {
                return Offscreen::Layout{width, height};
            },
            order, density);
    }

    std::vector<DrawnFigure> RunFrame() {
        host_.gpu.calls.clear();
        Offscreen::RenderAll();
        return FiguresOf(host_.gpu);
    }

    engine::TestHost host_{320, 240};
    bool is_changed_ = true;
    int statics_ = 0;
};

TEST_F(OffscreenTest, PicturesHaveSidesOfPowersOfTwo) {
    EXPECT_EQ(Make(20, 20)->GetWidth(), 32);
    const auto fine = Make(100, 60, 2);
    EXPECT_EQ(fine->GetWidth(), 256);
    EXPECT_EQ(fine->GetHeight(), 128);
    EXPECT_EQ(fine->GetImage()->standardWidth_, 128);
    EXPECT_EQ(fine->GetImage()->standardHeight_, 64);

    host_.gpu.max_texture_size = 2048;
    EXPECT_EQ(Offscreen::AdjustDensity(800, 600, 3), 2);
    EXPECT_EQ(Offscreen::AdjustDensity(3000, 600, 3), 1);
    EXPECT_EQ(Offscreen::AdjustDensity(300, 300, 3), 3);
    EXPECT_EQ(Make(3000, 20)->GetWidth(), 2048) << "what the GPU can hold";
}

TEST_F(OffscreenTest, StaticLayerIsBuiltOnceAndMoved) {
    const auto offscreen = Make(64, 64);
    EXPECT_TRUE(offscreen->IsEmpty());
    auto drawn = RunFrame();
    EXPECT_FALSE(offscreen->IsEmpty());
    ASSERT_EQ(drawn.size(), 2u);
    const auto find = [&](uint32_t argb) {
        return *std::find_if(drawn.begin(), drawn.end(), [&](const auto& figure) { return ToArgb(figure) == argb; });
    };
    EXPECT_TRUE(IsNear(find(OFFSCREEN_RED).area, {0, 0, 20, 20})) << find(OFFSCREEN_RED).area;
    EXPECT_TRUE(IsNear(find(OFFSCREEN_GREEN).area, {10, 10, 15, 15})) << find(OFFSCREEN_GREEN).area;

    offscreen->SetStaticsTransform(7, 9, 0, 1, 1);
    drawn = RunFrame();
    EXPECT_TRUE(IsNear(find(OFFSCREEN_RED).area, {7, 9, 27, 29})) << find(OFFSCREEN_RED).area;
    EXPECT_TRUE(IsNear(find(OFFSCREEN_GREEN).area, {10, 10, 15, 15}));
    EXPECT_EQ(statics_, 1);
    offscreen->RenderStatics();
    EXPECT_EQ(statics_, 2);
    EXPECT_TRUE(offscreen->IsEmpty());
}

TEST_F(OffscreenTest, DensityDrawsFiner) {
    Make(64, 64, 2);
    const auto drawn = RunFrame();
    ASSERT_EQ(drawn.size(), 2u);
    EXPECT_TRUE(IsNear(drawn[0].area, {20, 20, 30, 30}) || IsNear(drawn[1].area, {20, 20, 30, 30})) << drawn[0].area;
}

TEST_F(OffscreenTest, UnchangedPictureStaysWithItsTexts) {
    const auto offscreen = Make(64, 64);
    RunFrame();
    offscreen->SetDynamicsTransform(5, 6, 0, 1, 1);
    offscreen->GetImage()->AddTextRenderTask({"a", 1, 2, 0, 0, {}});
    is_changed_ = false;
    for (int i = 0; i < 3; ++i) EXPECT_TRUE(RunFrame().empty());
    ASSERT_EQ(offscreen->GetImage()->textRenderTasks_.size(), 1u);
    EXPECT_EQ(offscreen->GetImage()->textRenderTasks_[0].X, 1) << "it moves only with a new picture";
    is_changed_ = true;
    RunFrame();
    EXPECT_TRUE(offscreen->GetImage()->textRenderTasks_.empty());
}

TEST_F(OffscreenTest, TextsFollowTheDynamicLayer) {
    const auto offscreen = Offscreen::CreateOffscreen(
        [](Graphics&, Offscreen& target) {
            target.SetDynamicsTransform(5, 6, 0, 1, 1);
            target.GetImage()->AddTextRenderTask({"a", 1, 2, 0, 0, {}});
            return true;
        },
        nullptr,
        [] {
            return Offscreen::Layout{32, 32};
        },
        0, 1);
    RunFrame();
    EXPECT_EQ(offscreen->GetImage()->textRenderTasks_[0].X, 6);
    EXPECT_EQ(offscreen->GetImage()->textRenderTasks_[0].Y, 8);
}

TEST_F(OffscreenTest, OnePassAFrameUnlessAsked) {
    const auto offscreen = Make(64, 64);
    host_.gpu.calls.clear();
    offscreen->Render();
    offscreen->Render();
    EXPECT_EQ(FiguresOf(host_.gpu).size(), 4u);
    Offscreen::IsFormChanging = true;
    EXPECT_TRUE(RunFrame().empty());
    Offscreen::IsFormChanging = false;
}

TEST_F(OffscreenTest, LowerOrdersAreDrawnFirst) {
    const auto late = Make(32, 32, 1, 5), early = Make(64, 64, 1, -5);
    RunFrame();
    engine::TextureId first = 0;
    for (const auto& call : host_.gpu.calls) {
        if (first == 0 && !call.clear) first = call.target;
    }
    EXPECT_EQ(first, early->GetImage()->GetImage()->Id());
}

TEST_F(OffscreenTest, ErrorsEndThePassAlone) {
    const auto broken =
        Offscreen::CreateOffscreen([](Graphics&, Offscreen&) -> bool { throw StateError("no"); }, nullptr,
                                   [] {
                                       return Offscreen::Layout{32, 32};
                                   },
                                   0, 1);
    const auto other = Make(32, 32, 1, 1);
    EXPECT_EQ(RunFrame().size(), 2u);
    EXPECT_FALSE(Offscreen::IsRendering());
    EXPECT_SWALLOWED("Drawing off screen");
}

TEST_F(OffscreenTest, CanEndWithinItsOwnPass) {
    std::shared_ptr<Offscreen> offscreen = Offscreen::CreateOffscreen(
        [](Graphics& g, Offscreen& target) {
            target.Dispose();
            g.FillRect(0, 0, 5, 5, OFFSCREEN_RED);
            return true;
        },
        nullptr,
        [] {
            return Offscreen::Layout{32, 32};
        },
        0, 1);
    RunFrame();
    EXPECT_EQ(offscreen->GetImage(), nullptr);
    EXPECT_TRUE(Offscreen::GetList().empty());
    offscreen->Render();
    offscreen->RenderStatics();
    offscreen->Clear(OFFSCREEN_RED);
    offscreen->Flush();
}

TEST_F(OffscreenTest, SnapshotGoesIntoThePicture) {
    const auto image = Image::CreateImage(20, 20, Image::Format::ARGB32, Image::Filter::Point);
    Offscreen::Render(*image, [](Graphics&, Offscreen& offscreen) {
        offscreen.Clear(255, 0, 0, 255);
        return true;
    });
    EXPECT_EQ(image->GetARGBPixel(0, 19), OFFSCREEN_RED);
    EXPECT_EQ(image->GetWidth(), 20);
    EXPECT_TRUE(Offscreen::GetList().empty());
}

TEST_F(OffscreenTest, BlurRestsAfterThreeUnchangedPasses) {
    const auto offscreen = Make(64, 64);
    RunFrame();
    offscreen->SetBlur(true);
    const std::size_t blurred = RunFrame().size();
    EXPECT_GT(blurred, 2u);
    is_changed_ = false;
    EXPECT_FALSE(RunFrame().empty());
    EXPECT_FALSE(RunFrame().empty());
    EXPECT_TRUE(RunFrame().empty());
    is_changed_ = true;
    EXPECT_EQ(RunFrame().size(), blurred);
    offscreen->SetBlur(false);
    EXPECT_EQ(RunFrame().size(), 2u);
}

TEST_F(OffscreenTest, StaticGroupsHaveTheirOwnPlaces) {
    const auto offscreen = Offscreen::CreateOffscreen(
        nullptr, nullptr,
        [] {
            return Offscreen::Layout{64, 64};
        },
        0, 1);
    const auto fill = [](uint32_t argb) {
        return [argb](Graphics& g, Offscreen&, int32_t) {
            g.FillRect(0, 0, 5, 5, argb);
            return true;
        };
    };
    offscreen->RenderMultiStatics(0, fill(OFFSCREEN_RED));
    offscreen->RenderMultiStatics(2, fill(OFFSCREEN_BLUE));
    offscreen->SetStaticsTransform(1, 0, 0, 1, 1);
    offscreen->SetMultiStaticsTransform(2, 30, 0, 0, 1, 1);
    std::vector<float> places;
    for (const DrawnFigure& figure : RunFrame()) places.push_back(figure.area.left);
    std::sort(places.begin(), places.end());
    EXPECT_EQ(places, (std::vector<float>{1, 30}));
}

}  // namespace
}  // namespace library
