#include "library/media/seb.h"

#include <gtest/gtest.h>

#include "engine/testing/test_host.h"
#include "library/graphics/graphics.h"
#include "library/graphics/mesh_manager.h"
#include "library/media/resource_manager.h"
#include "tests/library/graphics/drawn.h"
#include "tests/swallowed.h"

namespace library {
namespace {

constexpr int32_t ALL = -1;

Sprite Piece(int32_t frame, int32_t texture, int32_t x, int32_t y, int32_t w = 10, int32_t h = 20) {
    return {.FrameNo = frame, .TexId = texture, .W = w, .H = h, .X = x, .Y = y};
}

class SebTest : public testing::Test {
protected:
    SebTest() {
        Graphics::SetImageExpand(0);
        for (int i = 0; i < 2; ++i) {
            package_->img.push_back(Image::CreateImage(64, 64, Image::Format::ARGB32, Image::Filter::Point));
            package_->img.back()->SetAlphaType(Image::ALPHATYPE_OPAQUE);
        }
    }
    ~SebTest() override {
        Seb::DepthMethod = nullptr;
        Seb::SetAutoAnimation(false);
        Seb::ResetThisFrameRender();
    }

    Seb Make(int32_t frames, std::vector<std::vector<Sprite>> layers) const {
        Seb seb(SebData::Read(SebData::Write({frames, std::move(layers), {}})));
        seb.Resource = package_;
        return seb;
    }

    template <class Draw>
    std::vector<DrawnFigure> Batch(Draw draw) {
        return FiguresOfBatch(host_.gpu, g_, draw);
    }

    static bool IsAt(const DrawnFigure& figure, float x, float y, float w = 10, float h = 20) {
        return IsNear(figure.area, {x, y, x + w, y + h}, 0.02f);
    }

    engine::TestHost host_{320, 240};
    Graphics g_;
    std::shared_ptr<ResourceManager> package_ = ResourceManager::Create();
};

TEST_F(SebTest, DrawsFramesWrappedAndMirrored) {
    Seb seb = Make(10, {{Piece(0, 0, 5, 6), Piece(9, 0, 5 + 9 * 10, 6)}, {Piece(3, 1, -30, 0), Piece(4, 1, -30, 0)}});
    const auto plain = Batch([&] { seb.Draw(g_, 100, 100, 23, ALL); });  // frame 3
    ASSERT_EQ(plain.size(), 2u);
    EXPECT_TRUE(IsAt(plain[0], 135, 106) || IsAt(plain[1], 135, 106));
    const auto one = Batch([&] { seb.Draw(g_, 100, 100, 3, 1); });
    ASSERT_EQ(one.size(), 1u);
    EXPECT_TRUE(IsAt(one[0], 70, 100)) << one[0].area;
    EXPECT_LT(one[0].vertices[0].u, one[0].vertices[1].u);

    const auto mirrored = Batch([&] { seb.Draw(g_, 100, 100, 10023, 1); });
    ASSERT_EQ(mirrored.size(), 1u);
    EXPECT_TRUE(IsAt(mirrored[0], 120, 100)) << mirrored[0].area;
    EXPECT_GT(mirrored[0].vertices[0].x, mirrored[0].vertices[1].x) << "the picture is turned round";
    EXPECT_TRUE(Batch([&] { seb.DrawFrame(g_, 0, 0, package_->img, 23, ALL); }).empty());

    seb.Reverse(true, false);
    EXPECT_EQ(seb.GetSprite(10003, 1).X, -30) << "twice mirrored is not";
}

TEST_F(SebTest, LaterLayersCoverEarlierOnes) {
    Seb seb = Make(1, {{Piece(0, 0, 0, 0)}, {Piece(0, 1, 0, 0)}, {Piece(0, 0, 0, 0)}});
    auto drawn = Batch([&] { seb.Draw(g_, 0, 0, 0, ALL); });
    ASSERT_EQ(drawn.size(), 3u);
    std::sort(drawn.begin(), drawn.end(), [](const auto& a, const auto& b) { return a.depth > b.depth; });
    EXPECT_NE(drawn[1].state.texture, drawn[0].state.texture);
    EXPECT_EQ(drawn[2].state.texture, drawn[0].state.texture);
}

TEST_F(SebTest, BlendsAsThePieceSays) {
    Sprite glow = Piece(0, 0, 0, 0);
    glow.Blend = 2;
    glow.Color = 0x80FFFFFF;
    Sprite haze = glow;
    haze.Blend = 1;
    Sprite box = Piece(0, TEXID_FRECT, 0, 0);
    box.Color = 0xFF102030;
    Seb seb = Make(1, {{glow}, {haze}, {box}});
    const auto light = Batch([&] { seb.Draw(g_, 0, 0, 0, 0); });
    ASSERT_EQ(light.size(), 1u);
    EXPECT_EQ(light[0].state.blend, engine::Blend::Add);
    EXPECT_EQ(light[0].rgba >> 24, 0x80u);
    const auto over = Batch([&] {
        g_.SetRenderMode(Graphics::OP_REPL, 128, 0);
        seb.Draw(g_, 0, 0, 0, 1);
        EXPECT_EQ(g_.GetRenderModeSrcRatio(), 128);
    });
    ASSERT_EQ(over.size(), 1u);
    EXPECT_EQ(over[0].state.blend, engine::Blend::Over);
    EXPECT_EQ(over[0].rgba >> 24, 64u) << "half of a half";
    Batch([&] { seb.Draw(g_, 0, 0, 0, 2); });
    EXPECT_EQ(g_.GetColor(), 0xFF102030);
}

TEST_F(SebTest, PicturesCanBeExchanged) {
    Seb seb = Make(1, {{Piece(0, 0, 0, 0)}, {Piece(0, 9, 0, 0)}});
    package_->CustomImages.Set(0, package_->img[1]);
    const auto drawn = Batch([&] { seb.Draw(g_, 0, 0, 0, ALL); });
    ASSERT_EQ(drawn.size(), 1u) << "there is no picture 9";
    EXPECT_EQ(drawn[0].state.texture, package_->img[1]->GetImage()->Id());
    package_->CustomImages.Clear();
    EXPECT_SWALLOWED("9/2");
}

TEST_F(SebTest, AnchorsPlaceTheBox) {
    Seb seb = Make(1, {{Piece(0, 0, -20, -40, 40, 50)}});
    const struct {
        int32_t anchor;
        float x, y;
    } cases[] = {{17, 100, 100}, {2 | 64, 80, 50}, {4 | 32, 60, 75}, {0, 80, 60}, {1, 100, 60}};
    for (const auto& [anchor, x, y] : cases) {
        const auto drawn = Batch([&, anchor = anchor] { seb.DrawAnchor(g_, 100, 100, 0, anchor); });
        ASSERT_EQ(drawn.size(), 1u);
        EXPECT_TRUE(IsAt(drawn[0], x, y, 40, 50)) << anchor << ": " << drawn[0].area;
    }
}

TEST_F(SebTest, StaysWholeUnderAMatrix) {
    Seb seb = Make(1, {{Piece(0, 0, 10, 0)}});
    const auto drawn = Batch([&] {
        g_.PushMatrix(Matrix::Scale(2, 2));
        seb.Draw(g_, 100, 100, 0, ALL);
        g_.PopMatrix();
    });
    ASSERT_EQ(drawn.size(), 1u);
    EXPECT_TRUE(IsAt(drawn[0], 120, 100, 20, 40)) << drawn[0].area;
}

TEST_F(SebTest, DepthRunsBeginAtMarkers) {
    const Sprite marker{.FrameNo = 0, .TexId = TEXID_HIDERECT, .W = 9, .H = 30, .X = 4, .Y = 5};
    Sprite flat = marker;
    flat.H = 1;
    Seb seb = Make(1, {{}, {Piece(0, 0, 0, 0)}, {Piece(0, 0, 50, 0)}, {marker}, {flat}, {Piece(0, 0, 0, 0)}, {marker}});
    const std::span<const DepthInfo> runs = seb.GetDepthInfo(0, 2, 7);
    ASSERT_EQ(runs.size(), 2u);
    EXPECT_EQ(runs[0].start, 1);
    EXPECT_EQ(runs[0].length, 2);
    EXPECT_EQ(runs[0].depth, 14);
    EXPECT_TRUE(runs[0].isDefaultDepth);
    EXPECT_EQ(runs[0].GetBoundingRect(1, 2), Rect(1, 2, 61, 21));
    EXPECT_EQ(runs[1].start, 5);
    EXPECT_EQ(runs[1].depth, 10) << "the y of a flat marker, twice";
    EXPECT_EQ(runs[1].x, 8);
    EXPECT_EQ(runs[1].y, 5);
    EXPECT_EQ(seb.GetDepthInfo(0, 1)[1].depth, 5) << "another scale";
    EXPECT_TRUE(seb.GetDepthInfo(1, 1).empty());

    Seb ignored = Make(1, {{marker}, {Piece(0, 0, 0, 0)}});
    EXPECT_TRUE(ignored.GetDepthInfo(0, 1, 0, 30)[0].isDefaultDepth);
}

TEST_F(SebTest, RendersRunsAtTheirDepths) {
    const Sprite marker{.FrameNo = 0, .TexId = TEXID_HIDERECT, .W = 8, .H = 30, .X = 0, .Y = 0};
    Seb seb = Make(1, {{Piece(0, 0, 0, 0)}, {marker}, {Piece(0, 1, 0, 0)}});
    std::vector<float> depths;
    const auto render = [&](auto draw) {
        depths.clear();
        Batch([&] {
            draw();
            depths.push_back(g_.GetDepth());
        });
        return depths.back();
    };
    EXPECT_EQ(render([&] { seb.Render(g_, 10, 20, 100, 0); }), 130);
    EXPECT_EQ(render([&] { seb.Render(g_, 10, 20, 0); }), 50) << "the depth of the place";
    EXPECT_EQ(render([&] { seb.RenderLayer(g_, 10, 20, 100, 0, 2); }), 100);
    Seb::DepthMethod = [](float x, float y) { return 1000 * x + y; };
    EXPECT_EQ(render([&] { seb.Render(g_, 10, 20, 5, 0); }), 5 + 4000 + 29);
    const auto lifted = Batch([&] { seb.Render(g_, PointF(10, 20, 7), 5, 0); });
    EXPECT_TRUE(IsAt(lifted[0], 10, 13)) << lifted[0].area;
}

TEST_F(SebTest, MovesOnOncePerFrameAndBeginsAnewAfterAGap) {
    Seb::SetAutoAnimation(true);
    Seb seb = Make(10, {{Piece(0, 0, 0, 0)}});
    std::vector<int32_t> shown;
    for (const int frame : {1, 2, 4, 5}) {
        host_.host.frame = frame;
        Seb::ThisFrameRenderAnimation();
        Seb::ResetThisFrameRender();
        Batch([&] {
            seb.Draw(g_, 0, 0);
            shown.push_back(seb.GetCurFrame());
            seb.Draw(g_, 50, 0);
        });
    }
    EXPECT_EQ(shown, (std::vector<int32_t>{0, 1, 0, 1}));
    seb.Frame();
    EXPECT_EQ(seb.GetCurFrame(), 1) << "it moves by itself";
}

TEST_F(SebTest, EmptySetStandsForAMissingOne) {
    Seb& seb = *package_->GetSeb(12345);
    EXPECT_EQ(seb.Length(), 0);
    EXPECT_TRUE(Batch([&] {
                    seb.Draw(g_, 0, 0);
                    seb.Draw(g_, 0, 0, 7, ALL);
                    seb.DrawAnchor(g_, 0, 0, 17);
                    seb.Render(g_, 0, 0, 0);
                    seb.DrawRect(g_, 0, 0, 50, 50, 0);
                    seb.Frame();
                }).empty());
    EXPECT_TRUE(seb.CheckEmpty(0));
    EXPECT_EQ(seb.GetBRect(), Rect(0, 0, 0, 0));
    EXPECT_SWALLOWED("12345");
}

TEST_F(SebTest, CoversThePlacesOfItsOpaquePixels) {
    package_->img[0]->Clear(0, 0, 64, 64, 0);
    package_->img[0]->Clear(3, 4, 1, 1, 0xFF123456);
    Sprite sprite = Piece(0, 0, -10, 5, 8, 6);
    sprite.U = 2;
    sprite.V = 4;
    const Seb seb = Make(1, {{sprite}});
    for (int32_t x = -12; x < 12; ++x) {
        EXPECT_EQ(seb.Covers(0, {x, 5}), x == -9) << x;
        EXPECT_EQ(seb.Covers(Seb::GetFlipFrame(0, true), {x, 5}), x == 8) << x;
        EXPECT_FALSE(seb.Covers(0, {x, 6}));
    }
}

TEST_F(SebTest, ColoursOfItsPictures) {
    package_->img[0]->Clear(3, 4, 1, 1, 0xFF123456);
    Sprite sprite = Piece(0, 0, 0, 0);
    sprite.U = 3;
    sprite.V = 4;
    Seb seb = Make(1, {{sprite}, {Piece(0, TEXID_FRECT, 0, 0)}});
    EXPECT_EQ(seb.GetTextureColor(0, 0), 0xFF123456);
    EXPECT_EQ(seb.GetPixel(0, 0, 1, 0), 0u);
    EXPECT_EQ(seb.GetTextureColor(0, 1), Graphics::BLACK);
}

}  // namespace
}  // namespace library
