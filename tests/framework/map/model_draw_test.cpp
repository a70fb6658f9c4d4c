// How models are cut into strips and drawn. A cell is 40 × 20 pixels.
#include <gmock/gmock.h>

#include "framework/map/vf_map_chip.h"
#include "library/graphics/mesh_builder.h"
#include "tests/fixtures/drawn_pieces.h"

namespace framework {
namespace {

using fixture::Box;
using fixture::ChipModel;
using fixture::DECK;
using fixture::DrawnPiece;
using fixture::DrawnPieces;
using fixture::FOLDER;
using fixture::GROUND;
using fixture::LAMP;
using fixture::MANOR;
using fixture::Marker;
using fixture::PiecesOf;
using fixture::POST;
using fixture::SHOP;
using fixture::TEA_HOUSE;
using fixture::Village;
using library::Graphics;
using testing::ElementsAre;
using Flags = ModelCore::Flags;
using Strips = std::vector<std::array<int32_t, 3>>;  // left, right, depth

// Draws models on a 4 by 4 map and reads back the pieces, each as x, y, width, height and depth.
// The depth mode is chosen through the constructor, so PlainModelDrawTest has the same tools in
// the other mode.
class ModelDrawTest : public testing::Test {
protected:
    explicit ModelDrawTest(DepthModes depth = DepthModes::Delux) : village_(depth) {}

    template <class Draw>
    DrawnPieces Drawn(Draw draw) {
        return PiecesOf(host_, g_, draw);
    }

    Strips GetStrips(int32_t model, int32_t frame, bool front) {
        Strips strips;
        for (const auto& element : Village::Core(model).GetRenderContents(*map_, frame, front)->Elements) {
            strips.push_back({element.ClipX, element.ClipX + element.ClipW, element.Depth});
        }
        return strips;
    }

    engine::TestHost host_{640, 640};
    Graphics g_;
    Village village_;
    const std::shared_ptr<VfMap> map_ = village_.Load(Village::Plain(4, 4));
    VfMapChip& cell_ = *map_->GetMapchip(2, 1);  // at (20, 30); its Normal depth is 44
};

class PlainModelDrawTest : public ModelDrawTest {
protected:
    PlainModelDrawTest() : ModelDrawTest(DepthModes::Plain) {}
};

TEST_F(ModelDrawTest, StripsFollowTheFrontOrTheBackEdges) {
    // The manor covers 3 by 2 cells, from -40 to 60. The outer strips reach 1000 pixels further,
    // so parts of the picture that stick out get a depth too. 10000 added to the frame turns the
    // model, which then runs from -20 to 80.
    EXPECT_EQ(GetStrips(MANOR, 0, true), (Strips{{-1040, -20, -28}, {-20, 0, -14}, {0, 40, 0}, {40, 1060, -14}}));
    EXPECT_EQ(GetStrips(MANOR, 0, false), (Strips{{-1040, -20, -28}, {-20, 20, -42}, {20, 40, -28}, {40, 1060, -14}}));
    EXPECT_EQ(GetStrips(MANOR, 10000, false), (Strips{{-1020, 0, -14}, {0, 20, -28}, {20, 60, -42}, {60, 1080, -28}}));

    const RenderDepth& depth = *Village::Core(MANOR).GetRenderDepth(*map_, 0, false);
    // Indexed by row and column, with the depths of the left and the right half of a cell. This
    // cell runs from -40 to 0, and its halves lie in the strips of -28 and -42 that meet at -20.
    EXPECT_EQ(depth[1][0], (std::array{-28, -42}));
    EXPECT_EQ(depth[1][2], (std::array{-42, -28}));
    EXPECT_EQ(depth[0][2], (std::array{-28, -14}));
    EXPECT_THROW(GetStrips(MANOR, 1, false), library::RangeError);
}

TEST_F(PlainModelDrawTest, FlagsGiveTheDepthAlsoToModelsThatShareASet) {
    Village::Core(LAMP).SetFlag(Flags::Closed, true);
    for (const int32_t model : {LAMP, DECK, GROUND}) Village::Core(model).seb_ = POST;
    // POST is drawn first and has the depth 10; the others use its set and still have to give the
    // depth of their own flags. A strip from 0 to 0 means that nothing is cut.
    Drawn([&] { Village::Core(POST).Draw(g_, {0, 0}, 0, *map_, 0, nullptr, false); });
    EXPECT_EQ(GetStrips(POST, 0, false), (Strips{{0, 0, 10}}));
    EXPECT_EQ(GetStrips(LAMP, 0, false), (Strips{{0, 0, 19}}));
    EXPECT_EQ(GetStrips(DECK, 0, false), (Strips{{0, 0, 0}}));
    EXPECT_EQ(GetStrips(GROUND, 0, false), (Strips{{0, 0, -90}}));
    EXPECT_EQ(GetStrips(SHOP, 0, false), (Strips{{-1020, 20, -5}, {20, 1040, 5}}));
}

TEST_F(ModelDrawTest, EachStripAndEachMarkedRunHasItsDepth) {
    SetFrames(village_, SHOP, {{Box(-20, -30, 60, 50), Marker(0), Box(0, 0, 6, 6), Marker(9), Box(10, 5, 8, 8)}});
    const ModelCore& shop = Village::Core(SHOP);
    // The cell is at (20, 30) and the 3 lifts the picture. The big box is cut at 40, with 44-14 =
    // 30 on the left and 44 on the right. The run after Marker(0) takes the depth of its strip,
    // the one after Marker(9) is 4.5 above the cell's 44.
    EXPECT_EQ(Drawn([&] { shop.Render(g_, cell_, 3, 0, {}, false); }),
              (DrawnPieces{{0, -3, 40, 50, 30}, {20, 27, 6, 6, 30}, {40, -3, 20, 50, 44}, {30, 32, 8, 8, 48.5f}}));
    // Turned, x becomes 40-x: the box from 10 to 18 lies from 22 to 30, and with the cell's 20 and
    // the offset 1 it starts at 43.
    EXPECT_EQ(Drawn([&] {
                  shop.Render(g_, cell_, 0, 10000, {1, 0}, false);
              }),
              (DrawnPieces{{21, 0, 20, 50, 44}, {41, 0, 40, 50, 30}, {55, 30, 6, 6, 30}, {43, 35, 8, 8, 48.5f}}));
    EXPECT_FALSE(g_.GetImageClip());
}

TEST_F(PlainModelDrawTest, DepthsCountFromThePosition) {
    // The y of the cell is 30. POST adds its 10, and behind Marker(7) the 7 stands in its place,
    // which gives 37.
    SetFrames(village_, POST, {{Box(0, 0, 40, 20), Marker(7), Box(1, 1, 2, 2)}});
    EXPECT_EQ(Drawn([&] { Village::Core(POST).Render(g_, cell_, 0, 0, {}, false); }),
              (DrawnPieces{{20, 30, 40, 20, 40}, {21, 31, 2, 2, 37}}));
}

TEST_F(ModelDrawTest, BelowABuildingEachHalfGoesWithItsStrip) {
    SetFrames(village_, DECK, {{Box(0, 0, 40, 20), Marker(-1000), Box(0, 0, 4, 4)}});
    const auto draw = [&] { Village::Core(DECK).Render(g_, cell_, 0, 0, {}, false); };
    // With equal halves the box stays whole. In the second case it is cut at 40, and 16 and 30 end
    // up 2 lower, as 14 and 28; the small box lies in the left half and goes with that.
    cell_.Depth = {30, 30, 5};
    EXPECT_EQ(Drawn(draw), (DrawnPieces{{20, 30, 40, 20, 28.5f}, {20, 30, 4, 4, -71.5f}}));
    cell_.Depth = {16, 30, 0};
    EXPECT_EQ(Drawn(draw), (DrawnPieces{{20, 30, 20, 20, 14}, {20, 30, 4, 4, -86}, {40, 30, 20, 20, 28}}));
}

TEST_F(ModelDrawTest, IsAnchoredByItsCellsAndStandsOnItsGround) {
    SetFrames(village_, SHOP, {{Box(0, 0, 10, 10)}});
    SetFrames(village_, DECK, {{Box(0, 0, 40, 20)}});
    const auto draw = [&](int32_t frame, int32_t anchor, const ModelCore* ground = nullptr) {
        return Drawn([&] { Village::Core(SHOP).Draw(g_, {0, 0}, frame, *map_, anchor, ground, false); });
    };
    // The shop's two cells reach from -20 to 40 and from -10 to 20. Their middle is (10, 5), so
    // the box at 0 moves to (-10, -5).
    EXPECT_EQ(draw(0, Graphics::ANCHOR_CENTER | Graphics::ANCHOR_MIDDLE), (DrawnPieces{{-10, -5, 10, 10, 0}}));
    EXPECT_EQ(draw(0, Graphics::ANCHOR_LEFT | Graphics::ANCHOR_BOTTOM), (DrawnPieces{{20, -20, 10, 10, 0}}));
    EXPECT_EQ(draw(10000, Graphics::ANCHOR_RIGHT | Graphics::ANCHOR_TOP), (DrawnPieces{{-30, 10, 10, 10, 0}}));
    // A deck comes under each cell, the back one first, and the shop stands 5 pixels higher on it.
    EXPECT_EQ(draw(10000, 0, &Village::Core(DECK)),
              (DrawnPieces{{20, -10, 40, 20, 0}, {0, 0, 40, 20, 0}, {30, -5, 10, 10, 0}}));

    EXPECT_EQ(Drawn([&] {
                  // The scale applies to the model and not to its place: the back deck is at
                  // 20*2+7 = 47.
                  g_.PushMatrix(library::Matrix::Scale(2, 2));
                  Village::Core(SHOP).Draw(g_, {7, 0}, 10000, *map_, Graphics::ANCHOR_TOP, &Village::Core(DECK), false);
                  g_.PopMatrix();
                  EXPECT_FALSE(g_.CheckLocalMatrix());
              }),
              (DrawnPieces{{47, 0, 80, 40, 0}, {7, 20, 80, 40, 0}, {67, 10, 20, 20, 0}}));
}

TEST_F(ModelDrawTest, APreviewSortsItsObjectsAmongItsLayers) {
    SetFrames(village_, TEA_HOUSE,
              {{Box(0, 0, 2, 1), Marker(5), Box(0, 0, 4, 1)}, {Box(0, 0, 3, 1)}, {}, {Box(0, 0, 1, 1)}});
    const auto widths = [&] {
        std::vector<int> found;
        for (const DrawnPiece& piece :
             Drawn([&] { ChipModel::data()[TEA_HOUSE]->Draw(g_, 0, 0, 0, 0, map_.get(), 0, nullptr); })) {
            found.push_back(piece.width);
        }
        return found;
    };
    EXPECT_THAT(widths(), ElementsAre(2, 3, 4));
    ChipObject& lantern = ChipStructure::Data(FOLDER)[TEA_HOUSE]->Frames[0].Objects[1];
    lantern.Show = true;
    // The lantern, the box of width 1, is hidden at first. In the back layer it goes before the
    // others, and Render gives it 43.9, just under the 44 of the first box.
    lantern.Layer = ChipObject::Layers::Back;
    EXPECT_THAT(widths(), ElementsAre(1, 2, 3, 4));
    EXPECT_EQ(Drawn([&] { Village::Core(TEA_HOUSE).Render(g_, cell_, 0, 0, {}, true); }),
              (DrawnPieces{{20, 30, 2, 1, 44}, {20, 30, 4, 1, 46.5f}, {20, 30, 3, 1, 54.1f}, {20, 30, 1, 1, 43.9f}}));
}

TEST_F(ModelDrawTest, TheSurfaceStyleTintsAndPutsTheModeBack) {
    const auto color = [&](int32_t emissive) {
        return library::FiguresOfBatch(host_.gpu, g_,
                                       [&] {
                                           Village::Core(GROUND).DrawShading(g_, cell_, 0, 0, ShadeStyles::Surface,
                                                                             emissive);
                                           EXPECT_EQ(g_.GetBlendMode(), Graphics::BLEND_NONE);
                                       })
            .at(0)
            .rgba;
    };
    // The surface is still white, so the added red changes nothing. Below, 0x20 and 0x10 make
    // 0x30.
    EXPECT_EQ(color(0x100000), 0xFFFFFFFFu);
    cell_.SurfaceColor = 0xFF204060u;
    EXPECT_EQ(color(0x100000), engine::PackRgba(Graphics::ArgbToColor(0xFF304060)));
}

TEST_F(ModelDrawTest, AShadedChipHasTheLightOfItsCornersUpToItsTop) {
    SetFrames(village_, DECK, {{Box(0, -6, 40, 26)}});
    const std::array<uint32_t, 4> light = {0xFF100000, 0xFF002000, 0xFF000030, 0xFF404040};  // clockwise from the top
    // A cell keeps the light of its top corner, so the other three corners come from the
    // neighbouring cells.
    cell_.PointColor = light[0];
    map_->GetMapchip(3, 1)->PointColor = light[1];
    map_->GetMapchip(3, 2)->PointColor = light[2];
    map_->GetMapchip(2, 2)->PointColor = light[3];
    const auto draw = [&](bool right, framework::ShadeStyles style) {
        return library::FiguresOfBatch(host_.gpu, g_, [&] {
            Village::Core(DECK).DrawShadeChip(g_, 100, 100, 0, -1, {.chip = &cell_, .style = style, .right = right});
        });
    };
    const auto figures = draw(true, ShadeStyles::Point2);
    ASSERT_EQ(figures.size(), 3u);
    // The first figure is the floor, the other two are the left and right halves of what rises
    // above it: the picture starts 6 pixels higher, so 99.7 becomes 93.7.
    EXPECT_TRUE(IsNear(figures[0].area, {99.7f, 99.7f, 140.3f, 119.3f}, 0.02f)) << figures[0].area;
    EXPECT_TRUE(IsNear(figures[1].area, {99.7f, 93.7f, 120, 109.5f}, 0.02f)) << figures[1].area;
    EXPECT_TRUE(IsNear(figures[2].area, {120, 93.7f, 140.3f, 109.5f}, 0.02f)) << figures[2].area;
    for (std::size_t i = 0; i < 4; ++i) {
        EXPECT_EQ(figures[0].vertices[i].rgba, engine::PackRgba(Graphics::ArgbToColor(light[i])));
    }
    EXPECT_EQ(figures[1].vertices[0].rgba, figures[0].vertices[3].rgba);
    EXPECT_TRUE(library::MeshBuilder::DepthStepEnable);

    EXPECT_EQ(draw(true, ShadeStyles::Point).size(), 1u);
    draw(false, ShadeStyles::Point);
    EXPECT_TRUE(IsNear(library::FiguresOf(host_.gpu, 3).at(0).area, {99.7f, 99.7f, 120, 119.3f}, 0.02f));
}

}  // namespace
}  // namespace framework
