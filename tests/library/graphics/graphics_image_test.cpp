/*
 * Checks what the drawing calls of Graphics hand to the GPU: places, texture parts, colours, state
 * and the number of calls. A test GPU records the calls, FiguresOf turns them into figures, and
 * the tests compare those with numbers worked out by hand. Most tests draw through Batch, which
 * empties the record, draws between BeginGLRender and EndGLRender and returns the figures; others
 * draw at once and read the record themselves. Expiry is tested by moving Config::checkCount_ on
 * by hand.
 */
#include <gmock/gmock.h>

#include "engine/testing/test_host.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/graphics/image_atlas_manager.h"
#include "library/graphics/mesh_manager.h"
#include "library/io/config.h"
#include "tests/library/graphics/drawn.h"

namespace library {
namespace {

using testing::ElementsAre;

class GraphicsImageTest : public testing::Test {
protected:
    // The widening of pictures is switched off after ResetRender, so that a picture of 10 x 10
    // covers exactly 10 x 10. Tests about overlaps switch it on for themselves.
    GraphicsImageTest() {
        host.host.gui.Begin(320, 240);
        g.ResetRender();
        Graphics::SetImageExpand(0);
    }

    // Opaque unless asked otherwise, because in a batch an opaque picture gives one figure, while
    // one of ALPHATYPE_OPATRANS gives two and would upset the counts.
    static std::shared_ptr<Image> MakeImage(int width, int height, int alpha_type = Image::ALPHATYPE_OPAQUE) {
        const auto image = Image::CreateImage(width, height, Image::Format::ARGB32, Image::Filter::Point);
        image->SetAlphaType(alpha_type);
        return image;
    }

    // Draws in a batch.
    template <class Draw>
    std::vector<DrawnFigure> Batch(Draw draw) {
        // Only figures of this batch may be returned, so the record is emptied first. It is read
        // after EndGLRender, since what happens before the end can still change how a picture
        // comes out.
        host.gpu.calls.clear();
        g.BeginGLRender();
        draw();
        g.EndGLRender();
        return FiguresOf(host.gpu);
    }

    // The part of the texture that a figure shows, in pixels from the upper left; mirrored when turned round.
    static RectangleF Source(const DrawnFigure& figure, const Image& image) {
        // Corners go round the picture from its own upper left: 0 and 1 along the top, 2 opposite
        // 0, 3 below 0. On the GPU y grows upwards and v = 1 is the top row, hence 1 - v. An
        // upright picture has corner 0 above corner 3.
        const auto& v = figure.vertices;
        const auto width = static_cast<float>(image.width_), height = static_cast<float>(image.height_);
        const bool mirrored = v[0].x > v[1].x, upside_down = v[0].y < v[3].y;
        RectangleF source(v[0].u * width, (1 - v[0].v) * height, v[2].u * width, (1 - v[2].v) * height);
        // Corner 0 is the upper left of the picture, not of the screen, so a turned picture needs
        // its sides exchanged to tell what shows on the left and at the top.
        if (mirrored) std::swap(source.left, source.right);
        if (upside_down) std::swap(source.top, source.bottom);
        return source;
    }

    // Declared before the Graphics, so it is destroyed after it.
    engine::TestHost host{320, 240};
    Graphics g;
};

MATCHER_P4(Covers, left, top, right, bottom, "") {
    // The casts let a test mix whole numbers and doubles such as 9.88.
    return IsNear(arg, RectangleF(float(left), float(top), float(right), float(bottom)), 0.02f);
}

TEST_F(GraphicsImageTest, PartsGoWhereTheyShould) {
    const auto image = MakeImage(64, 32);
    const auto large = MakeImage(64, 32);
    // Places and sizes are then given in units of 32 x 16, each two pixels wide and high. The part
    // at 3, 4 of 5 x 6 reads pixels 6, 8 to 16, 20 and covers 5 x 6 on the screen.
    large->SetStandardResolution(32, 16);  // twice as fine
    struct Case {
        const char* name;
        std::function<void()> draw;
        RectangleF to, from;
    };
    // The last case asks for 60 to 68 across and -4 to 4 down. The source is cut at the border of
    // the picture, to 4 x 4 pixels, but the target keeps its 8 x 8.
    const Case cases[] = {
        {"whole", [&] { g.DrawImage(image.get(), 10, 20); }, {10, 20, 74, 52}, {0, 0, 64, 32}},
        {"a part", [&] { g.DrawImage(image.get(), 10, 20, 5, 6, 7, 8); }, {10, 20, 17, 28}, {5, 6, 12, 14}},
        {"scaled",
         [&] {
             g.DrawScaledImage(image.get(), {10, 20, 70, 4}, {5, 6, 7, 8});
         },
         {10, 20, 80, 24},
         {5, 6, 12, 14}},
        {"fine, whole", [&] { g.DrawImage(large.get(), 1, 2); }, {1, 2, 33, 18}, {0, 0, 64, 32}},
        {"fine, a part", [&] { g.DrawImage(large.get(), 1, 2, 3, 4, 5, 6); }, {1, 2, 6, 8}, {6, 8, 16, 20}},
        {"beyond the picture", [&] { g.DrawImage(image.get(), 0, 0, 60, -4, 8, 8); }, {0, 0, 8, 8}, {60, 0, 64, 4}},
    };
    for (const Case& c : cases) {
        const std::vector<DrawnFigure> drawn = Batch(c.draw);
        ASSERT_EQ(drawn.size(), 1u) << c.name;
        EXPECT_TRUE(IsNear(drawn[0].area, c.to)) << c.name << drawn[0].area;
        // Both pictures have 64 x 32 pixels, so one of them serves to work out the source of
        // either.
        EXPECT_TRUE(IsNear(Source(drawn[0], *image), c.from, 0.02f)) << c.name << Source(drawn[0], *image);
    }
    // Three ways to show nothing: no picture, a part that starts at the right border where no
    // pixel is left, and a picture that was given no size.
    EXPECT_TRUE(Batch([&] {
                    g.DrawImage(nullptr, 0, 0);
                    g.DrawImage(image.get(), 0, 0, 64, 0, 8, 8);
                    g.DrawImage(Image::Create().get(), 0, 0);
                }).empty());
}

TEST_F(GraphicsImageTest, FlipsTurnAboutTheMiddle) {
    const auto image = MakeImage(40, 20);
    const auto draw = [&](int flip) {
        const auto drawn = Batch([&] {
            g.SetFlipMode(flip);
            g.DrawImage(image.get(), 100, 50);
            // The flip mode stays set until it is changed, so it is put back within the batch.
            g.SetFlipMode(Graphics::FLIP_NONE);
        });
        const auto& corners = drawn.at(0).vertices;  // where the upper left pixel goes
        return std::pair{drawn[0].area, std::pair{std::round(corners[0].x), std::round(240 - corners[0].y)}};
    };
    // The middle of 40 x 20 at 100, 50 is 120, 60. A quarter turn about it gives 20 x 40, from
    // 110, 40 to 130, 80.
    const RectangleF plain(100, 50, 140, 70), turned(110, 40, 130, 80);
    const std::array<std::pair<RectangleF, std::pair<float, float>>, 6> expected = {{{plain, {100, 50}},
                                                                                     {plain, {140, 50}},
                                                                                     {plain, {100, 70}},
                                                                                     {plain, {140, 70}},
                                                                                     {turned, {110, 80}},
                                                                                     {turned, {110, 80}}}};
    // The mode is also the index into the expected values. The area alone would not tell modes 0
    // to 3 apart, so the place of the upper left corner is compared too.
    for (int flip = 0; flip < 6; ++flip) {
        const auto [area, corner] = draw(flip);
        EXPECT_TRUE(IsNear(area, expected[static_cast<std::size_t>(flip)].first)) << flip << area;
        EXPECT_EQ(corner, expected[static_cast<std::size_t>(flip)].second) << flip;
    }
}

TEST_F(GraphicsImageTest, TheImageClipCutsPictures) {
    const auto image = MakeImage(100, 20);
    constexpr float NONE = Graphics::NOT_SET;
    const auto draw = [&](int flip, Graphics::Area clip) {
        return Batch([&] {
            // A side that is NOT_SET does not cut: with 10, NONE, 500, NONE the picture loses its
            // first 10 columns but keeps all 20 rows.
            g.PushImageClip(clip.x, clip.y, clip.width, clip.height);
            g.SetFlipMode(flip);
            g.DrawImage(image.get(), 0, 0);
            g.SetFlipMode(0);
            g.PopImageClip();
        });
    };
    auto drawn = draw(0, {10, NONE, 500, NONE});
    EXPECT_THAT(drawn.at(0).area, Covers(10, 0, 100, 20));
    EXPECT_THAT(Source(drawn[0], *image), Covers(10, 0, 100, 20));
    // The clip acts on the screen, after the flip. Screen column 10 shows source column 90 and
    // screen column 100 shows source column 0, so the cut takes away the last ten source columns.
    drawn = draw(Graphics::FLIP_HORIZONTAL, {10, 5, 500, 10});
    EXPECT_THAT(drawn.at(0).area, Covers(10, 5, 100, 15));
    EXPECT_THAT(Source(drawn[0], *image), Covers(90, 5, 0, 15));  // its right end shows on the left
    // The clip begins where the picture ends, and a shared border shows nothing.
    EXPECT_TRUE(draw(0, {100, 0, 50, 50}).empty());
}

TEST_F(GraphicsImageTest, CullingSkipsWhatIsOutside) {
    const auto image = MakeImage(10, 10);
    const auto count = [&](bool matrix) {
        return Batch([&] {
                   g.PushCulling(0, 0, 50, 50);
                   if (matrix) g.PushMatrix();
                   // The pictures end at -1 and 0 or begin at 50 and 51. Those that just touch the
                   // area count as inside, which leaves two. Under a pushed matrix the plain
                   // coordinates do not tell where a picture lands, so nothing is skipped and all
                   // four are drawn.
                   for (const float x : {-11.0f, -10.0f, 50.0f, 51.0f}) g.DrawImage(image.get(), x, 0);
                   if (matrix) g.PopMatrix();
                   g.PopCulling();
               })
            .size();
    };
    EXPECT_EQ(count(false), 2u);
    EXPECT_EQ(count(true), 4u);
}

TEST_F(GraphicsImageTest, NeighboursOverlapButNeverByAPixel) {
    const auto image = MakeImage(10, 10);
    // The amount is shared by two sides: 0.12 each, so 10 to 20 becomes 9.88 to 20.12.
    g.PushImageExpand(0.24f);
    EXPECT_THAT(Batch([&] { g.DrawImage(image.get(), 10, 10); }).at(0).area, Covers(9.88, 9.88, 20.12, 20.12));
    // Scales are percentages, and a new one replaces the last: 650 gives 6.5, not 39. At 600 a
    // margin of 0.12 would grow to 0.72 pixels and cover the centre of the next pixel. The margins
    // of 0.07 here and 0.4575 at 650 stay below half a pixel, so they do not reach it.
    g.Scale(600);
    EXPECT_THAT(Batch([&] { g.DrawImage(image.get(), 10, 10); }).at(0).area, Covers(59.93, 59.93, 120.07, 120.07));
    g.Scale(650);
    EXPECT_THAT(Batch([&] { g.DrawImage(image.get(), 10, 10); }).at(0).area,
                Covers(64.5425, 64.5425, 130.4575, 130.4575));
    g.PopImageExpand();
}

TEST_F(GraphicsImageTest, FilledTilesShareTheirCorners) {
    const auto image = MakeImage(10, 10);
    Graphics::SetImageExpand(0.24f);
    const auto draw = [&] {
        g.DrawImage(image.get(), 0, 0);
        g.DrawImage(image.get(), 10, 0);
    };
    // Fills can be nested: the inner EndFill must leave the outer fill open, or the tiles below
    // would be drawn as ordinary pictures.
    g.BeginFill();
    g.BeginFill();
    g.EndFill();
    draw();
    g.EndFill();
    auto drawn = FiguresOf(host.gpu);
    // Compared exactly, since the slightest difference could leave a gap or a double edge. Outside
    // a fill the first tile ends at 10.12 and the second begins at 9.88.
    EXPECT_EQ(drawn.at(0).vertices[1].x, drawn.at(1).vertices[0].x);
    drawn = Batch(draw);
    EXPECT_NE(drawn.at(0).vertices[1].x, drawn.at(1).vertices[0].x);
}

TEST_F(GraphicsImageTest, AlphaDecidesHowPicturesAreDrawn) {
    using engine::AlphaTest;
    // Such a picture has opaque and translucent pixels. The batch draws it twice: the opaque ones
    // write depth, the translucent ones do not, so that they cannot hide what is drawn behind them
    // later.
    const auto image = MakeImage(10, 10, Image::ALPHATYPE_OPATRANS);
    auto drawn = Batch([&] { g.DrawImage(image.get(), 0, 0); });
    ASSERT_EQ(drawn.size(), 2u);  // first what is opaque
    EXPECT_EQ(drawn[0].state.alpha_test, AlphaTest::Opaque);
    EXPECT_TRUE(drawn[0].state.depth_write);
    EXPECT_EQ(drawn[1].state.alpha_test, AlphaTest::Translucent);
    EXPECT_FALSE(drawn[1].state.depth_write);

    host.gpu.calls.clear();
    // Outside a batch nothing is put off or sorted, so one call does for the whole picture.
    g.DrawImage(image.get(), 0, 0);  // at once
    EXPECT_EQ(host.gpu.calls.size(), 1u);
}

TEST_F(GraphicsImageTest, RunsOfOneTextureStillFollowTheState) {
    const auto a = MakeImage(10, 10), b = MakeImage(10, 10);
    const auto drawn = Batch([&] {
        g.DrawImage(a.get(), 0, 0);
        g.DrawImage(a.get(), 1, 0);
        // The 128 becomes the alpha of the figures, 0x80 in 0x80FFFFFF. Both pictures in this mode
        // share one call.
        g.PushRenderMode(1, 128, 127);
        g.DrawImage(a.get(), 2, 0);
        g.DrawImage(a.get(), 3, 0);
        g.PopRenderMode();
        g.PushRenderQueue(10);
        g.DrawImage(a.get(), 4, 0);
        g.PopRenderQueue();
        g.DrawImage(b.get(), 5, 0);
        g.SetClipEnable(false);
        g.DrawImage(b.get(), 6, 0);
        // The type changes in the middle of the batch. Pictures of a drawn before keep their
        // calls, and the one after it needs a call of its own.
        a->SetAlphaType(Image::ALPHATYPE_TRANSPARENT);
        g.DrawImage(a.get(), 7, 0);
    });
    std::map<long, uint32_t> colours;
    // Each picture stands at an x of its own, from 0 to 7, so its left edge names it whatever
    // order the batch chose. Eight entries mean that none was lost.
    for (const DrawnFigure& figure : drawn) colours[std::lround(figure.area.left)] = figure.rgba;
    EXPECT_EQ(colours.size(), 8u);
    EXPECT_EQ(colours[1], 0xFFFFFFFF);
    EXPECT_EQ(colours[3], 0x80FFFFFF);
    EXPECT_EQ(host.gpu.calls.size(), 6u + 1u);  // a and b plain, a faded, a later, b unclipped, a translucent; a clear
}

TEST_F(GraphicsImageTest, BlendsActOnPictures) {
    const auto image = MakeImage(10, 10);
    const auto blend = [&](int mode, uint32_t argb) {
        return Batch([&] {
                   g.PushBlendMode(mode, argb);
                   g.DrawImage(image.get(), 0, 0);
                   g.PopBlendMode();
               })
            .at(0);
    };
    // This blend travels in the state as a tint, the next one in the colour of the vertices. There
    // red is the lowest byte, so ARGB 0xFF0080FF is read back as 0xFFFF8000.
    EXPECT_EQ(blend(Graphics::BLEND_COLOR, 0xFF00FF00).state.tint, (engine::Colour{0, 1, 0, 1}));
    EXPECT_EQ(blend(Graphics::BLEND_LIGHT, 0xFF0080FF).rgba, 0xFFFF8000);
}

TEST_F(GraphicsImageTest, GrayCopiesAreKeptWhileTheyAreUsed) {
    const auto image = MakeImage(4, 4);
    image->Clear(0xFF3060F0);
    image->SetName("town.png");
    const auto draw = [&] {
        // Counts as one step of the expiry clock, so each draw is followed by a check in which the
        // copy might be thrown away.
        ++Config::checkCount_;
        const auto drawn = Batch([&] {
            g.PushBlendMode(Graphics::BLEND_GRAYSCALE, 0);
            g.DrawImage(image.get(), 0, 0, 1, 1, 2, 2);
            g.PopBlendMode();
        });
        Image::UnuseExpirationImages();
        return drawn.at(0).state.texture;
    };
    const engine::TextureId first = draw();
    const auto& pixels = host.gpu.textures.at(first).rgba;
    // Four pixels of four bytes: the copy holds just the 2 x 2 part that was drawn, not the whole
    // 4 x 4.
    EXPECT_EQ(pixels.size(), 16u);
    // Gray is the plain mean of the channels: (0x30 + 0x60 + 0xF0) / 3 = (48 + 96 + 240) / 3 = 128
    // = 0x80.
    EXPECT_THAT(std::vector(pixels.begin(), pixels.begin() + 4), ElementsAre(0x80, 0x80, 0x80, 0xFF));
    // Thirty steps are more than the 21 that end an unused copy, so it lasts only because each
    // draw renews it.
    for (int i = 0; i < 30; ++i) EXPECT_EQ(draw(), first);
    Config::checkCount_ += 21;
    Image::UnuseExpirationImages();
    EXPECT_FALSE(host.gpu.textures.contains(first));
    // With the copy gone, drawing must still produce a figure; without one, the at(0) in the
    // lambda would throw.
    draw();
}

TEST_F(GraphicsImageTest, StretchedAreasSqueezeTheirContent) {
    int x = 10, width = 80;
    // The variables are changed for the caller, who then draws as if there were 100 units from 0.
    // On the screen these are squeezed by 0.8 and moved by 10: 0 goes to 10, 50 to 50 and 100 to
    // 90.
    g.BeginStretchArea(x, width, 100);
    EXPECT_THAT((std::array{x, width}), ElementsAre(0, 100));
    g.FillRect(0, 0, 100, 10);
    g.FillRect(50, 0, 50, 10);
    g.EndStretchArea();
    EXPECT_FALSE(g.IsStretchArea());
    // The variables still say 0 and 100 from the first call. The width is already the one wanted,
    // so no area is opened and no EndStretchArea has to follow.
    g.BeginStretchArea(x, width, 100);
    EXPECT_FALSE(g.IsStretchArea());
    const auto drawn = FiguresOf(host.gpu);
    EXPECT_THAT(drawn.at(0).area, Covers(10, 0, 90, 10));
    EXPECT_THAT(drawn.at(1).area, Covers(50, 0, 90, 10));
}

TEST_F(GraphicsImageTest, AFormThatFailedLeavesNoStretchedAreaOpen) {
    int x = 10, width = 80;
    g.BeginStretchArea(x, width, 100);
    // Stands for the next paint after one that never reached its EndStretchArea. Were the area
    // still open, everything drawn later would be squeezed.
    g.ResetRender();
    EXPECT_FALSE(g.IsStretchArea());
}

// Numbers of an option file: sizes are bytes, cut-outs seven shorts each.
std::vector<uint8_t> LayoutFile(std::vector<int> head, const std::vector<std::vector<std::array<int, 7>>>& parts,
                                const std::vector<std::array<int, 4>>& regions = {}) {
    std::vector<uint8_t> file(head.begin(), head.end());
    for (std::size_t part = 0; part < parts.size(); ++part) {
        file.push_back(static_cast<uint8_t>(parts[part].size()));
        // The rectangle of a part stands between its count and its cut-outs, and only in layouts
        // that have rectangles.
        if (!regions.empty()) file.insert(file.end(), regions[part].begin(), regions[part].end());
        for (const auto& cut : parts[part]) {
            for (const int value : cut) {
                // The high byte comes first. A value of -1 becomes the bytes 255 and 255.
                file.push_back(static_cast<uint8_t>(value >> 8));
                file.push_back(static_cast<uint8_t>(value));
            }
        }
    }
    return file;
}

TEST_F(GraphicsImageTest, PicturesCanBeMadeOfCutOuts) {
    const auto image = MakeImage(64, 64);
    const auto expect = [&](const char* name, std::vector<DrawnFigure> drawn,
                            std::vector<std::pair<RectangleF, RectangleF>> places) {
        // The order counts as well: figures are compared one by one, so a lower layer must come
        // before the one on top of it. The check leaves only this lambda, and the later cases
        // still run.
        ASSERT_EQ(drawn.size(), places.size()) << name;
        for (std::size_t i = 0; i < places.size(); ++i) {
            EXPECT_TRUE(IsNear(drawn[i].area, places[i].first)) << name << drawn[i].area;
            EXPECT_TRUE(IsNear(Source(drawn[i], *image), places[i].second, 0.02f)) << name << Source(drawn[i], *image);
        }
    };

    // Two blocks of 8 x 8; the second has two layers, one of them smaller.
    image->LoadOptimize(
        LayoutFile({8, 8, 2, 1}, {{{-1, 0, 0, 32, 0, 8, 8}}, {{-1, 0, 0, 40, 8, 8, 8}, {-1, 2, 3, 0, 0, 4, 4}}}));
    expect("blocks", Batch([&] { g.DrawImage(image.get(), 100, 50); }),
           {{{100, 50, 108, 58}, {32, 0, 40, 8}},
            {{108, 50, 116, 58}, {40, 8, 48, 16}},
            {{110, 53, 114, 57}, {0, 0, 4, 4}}});
    // The part covers 3 to 7 across and 4 to 8 down in the second block. The large layer gives
    // source 43, 12 to 47, 16. The small one, at 2 to 6 and 3 to 7, shares only 3 x 3 with it:
    // source 1, 1 to 4, 4, drawn as 6 x 6.
    const auto part = [&] { g.DrawScaledImage(image.get(), {100, 50, 8, 8}, {11, 4, 4, 4}); };  // twice as large
    expect("a part of a block", Batch(part),
           {{{100, 50, 108, 58}, {43, 12, 47, 16}}, {{100, 50, 106, 56}, {1, 1, 4, 4}}});
    // The matrix scales about the place of the picture, so 100, 50 stays where it is. The offset
    // of the small layer doubles from 2, 3 to 4, 6.
    expect("under a matrix", Batch([&] {
               g.PushMatrix(Matrix::Scale(2, 2));
               g.DrawImage(image.get(), 100, 50, 8, 0, 8, 8);
               g.PopMatrix();
           }),
           {{{100, 50, 116, 66}, {40, 8, 48, 16}}, {{104, 56, 112, 64}, {0, 0, 4, 4}}});
    // Two blocks make the picture 16 wide, so a part that starts at 16 meets no block.
    expect("outside", Batch([&] { g.DrawImage(image.get(), 0, 0, 16, 0, 8, 8); }), {});

    // Here the part has a rectangle of its own instead of a place in a grid. The request must
    // match it in place and size: 5 x 5 at 10, 20 is found, 5 x 4 is not.
    image->LoadOptimize(LayoutFile({255, 1}, {{{-1, 1, 1, 20, 20, 3, 3}}}, {{10, 20, 5, 5}}));
    expect("a free rectangle", Batch([&] { g.DrawImage(image.get(), 100, 50, 10, 20, 5, 5); }),
           {{{101, 51, 104, 54}, {20, 20, 23, 23}}});
    expect("an unknown one", Batch([&] { g.DrawImage(image.get(), 100, 50, 10, 20, 5, 4); }), {});
}

TEST_F(GraphicsImageTest, APictureThatOnlyBorrowsPixelsDoesNotExpireWhileItIsDrawn) {
    const auto image = MakeImage(8, 8);
    // The first value is 5 rather than -1, so the cut-out does not take its pixels from this
    // picture. Drawing it must count as a use all the same.
    image->LoadOptimize(LayoutFile({8, 8, 1, 1}, {{{5, 0, 0, 0, 0, 8, 8}}}));
    image->SetExpiration(true, 2);
    // Five steps of the clock, more than the limit of 2, so only the drawing keeps the pixels.
    for (int frame = 0; frame < 5; ++frame) {
        ++Config::checkCount_;
        Batch([&] { g.DrawImage(image.get(), 0, 0); });
        Image::UnuseExpirationImages();
    }
    EXPECT_TRUE(image->GetImage());
}

TEST_F(GraphicsImageTest, PicturesLostBeforeTheEndOfABatchShowNothing) {
    auto image = MakeImage(10, 10);
    const auto drawn = Batch([&] {
        g.DrawImage(image.get(), 0, 0);
        // The batch gets a bare pointer and does not keep the picture alive. Its figure is still
        // sent at the end, but writes no colour.
        image.reset();
    });
    ASSERT_EQ(drawn.size(), 1u);
    EXPECT_FALSE(drawn[0].state.colour_write);
}

TEST_F(GraphicsImageTest, DrawnAtOnceInGroupsOfTheClip) {
    const auto image = MakeImage(10, 10);
    g.SetClip(20, 30, 50, 50);
    g.DrawImage(image.get(), 25, 35);
    g.ResetRender();  // another paint begins within the frame
    Graphics::SetImageExpand(0);
    g.SetClip(5, 5, 50, 50);
    g.DrawImage(image.get(), 25, 35);
    const auto drawn = FiguresOf(host.gpu);
    // The scissor is measured from the bottom of a screen 240 high: 240 - 30 - 50 = 160, and 240 -
    // 5 - 50 = 185 for the second clip.
    EXPECT_EQ(drawn.at(0).scissor, (engine::PixelArea{20, 160, 50, 50}));
    EXPECT_EQ(drawn.at(1).scissor, (engine::PixelArea{5, 185, 50, 50}));
    // The clip only cuts. It does not move the origin, so both pictures stay at 25, 35.
    for (const DrawnFigure& figure : drawn) EXPECT_THAT(figure.area, Covers(25, 35, 35, 45));
    // The last clip still has its group open, and it must be closed for the depth to come back to
    // 0.
    Graphics::EndGUIGroup();
    EXPECT_EQ(host.host.gui.GroupDepth(), 0);
}

// --- Triangles -----------------------------------------------------------------------------------------

TEST_F(GraphicsImageTest, Triangles) {
    // Three numbers for each corner: x, y and z.
    const std::array vertices = {10.0f, 10.0f, 0.0f, 20.0f, 10.0f, 0.0f, 10.0f, 20.0f, 0.0f};
    const std::array<uint32_t, 3> colors = {Graphics::RED, Graphics::GREEN, 0x00000000};
    const std::array<int32_t, 3> indices = {0, 1, 2};
    const auto image = MakeImage(10, 10);
    g.SetColor(Graphics::BLUE);
    // Without colours of their own, the corners take the current colour. Blue is read back as
    // 0xFFFF0000, because red is the lowest byte.
    g.DrawPolygons(nullptr, vertices, {}, {}, indices);
    g.DrawPolygons(nullptr, vertices, {}, colors, indices);
    // Texture places are in pixels: 5 of 10 gives u = 0.5, and 10 of 10 is the bottom row, v = 0.
    // A picture stays white whatever the current colour is.
    g.DrawPolygons(image.get(), vertices, std::array{0.0f, 0.0f, 5.0f, 0.0f, 0.0f, 10.0f}, {}, indices);
    g.PushMatrix(Matrix::Scale(2, 2));
    // Scaled about their first corner, 10, 10, the triangles reach 30, 30. The second must not be
    // scaled on top of the first.
    for (int i = 0; i < 2; ++i) g.DrawPolygons(nullptr, vertices, {}, {}, indices);
    g.PopMatrix();
    const auto drawn = FiguresOf(host.gpu, 3);
    EXPECT_EQ(drawn.at(0).rgba, 0xFFFF0000);
    EXPECT_EQ(drawn.at(1).vertices[1].rgba, 0xFF008000);
    EXPECT_EQ(drawn.at(2).rgba, 0xFFFFFFFF);
    EXPECT_EQ(drawn.at(2).vertices[1].u, 0.5f);
    EXPECT_EQ(drawn.at(2).vertices[2].v, 0.0f);
    EXPECT_THAT(drawn.at(3).area, Covers(10, 10, 30, 30));
    EXPECT_THAT(drawn.at(4).area, Covers(10, 10, 30, 30));
    // Index 3 lies past the three corners, and two colours are too few for three. Both must throw
    // instead of reading beyond the arrays.
    EXPECT_THROW(g.DrawPolygons(nullptr, vertices, {}, {}, std::array<int32_t, 3>{0, 1, 3}), RangeError);
    EXPECT_THROW(g.DrawPolygons(nullptr, vertices, {}, std::span(colors).first(2), indices), RangeError);
}

TEST_F(GraphicsImageTest, SlicesOfPictures) {
    const auto image = MakeImage(20, 10);
    struct Case {
        float start, sweep, area;
    };
    // The whole picture has an area of 200. From 45 to 135 degrees the slice is a triangle 10 wide
    // and 5 high, 25. Twenty degrees about the horizontal give 10 * 10 * tan(10) = 17.6. A slice
    // of 0.05 degrees shows next to nothing, and two full turns show the picture once.
    for (const Case& c : {Case{0, 360, 200},
                          {0, -90, 50},
                          {90, 180, 100},
                          {45, 90, 25},
                          {10, 0.05f, 0},
                          {-90, -720, 200},
                          {350, 20, 200 - 182.4f}}) {
        host.gpu.calls.clear();
        g.DrawImageArc(image.get(), 100, 100, c.start, c.sweep);
        float area = 0;
        for (const auto& call : host.gpu.calls) {
            for (std::size_t i = 0; i < call.indices.size(); i += 3) {
                const auto &p = call.vertices[call.indices[i]], &q = call.vertices[call.indices[i + 1]],
                           &r = call.vertices[call.indices[i + 2]];
                // Half the cross product of two sides is the area of a triangle. Taken without
                // sign, triangles that overlap add up to too much and are noticed.
                area += std::abs((q.x - p.x) * (r.y - p.y) - (q.y - p.y) * (r.x - p.x)) / 2;
            }
        }
        EXPECT_NEAR(area, c.area, 0.1f) << c.start << " " << c.sweep;
    }
    // An area of 40 over a picture 20 wide needs u to run to 2, which repeats the picture only
    // when its texture wraps.
    g.DrawImageRepeat(image.get(), 0, 0, 0, 0, 40, 10);
    EXPECT_EQ(host.gpu.calls.back().vertices[1].u, 2);
    EXPECT_EQ(host.gpu.textures.at(host.gpu.calls.back().state.texture).wrap, engine::TextureWrap::Repeat);
}

}  // namespace
}  // namespace library
