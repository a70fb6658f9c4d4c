/*
 * Draws pieces of a picture through Seb's tiling calls on a test host and checks which part of the
 * texture lands on which area of the screen. Make turns plain boxes into a Seb; Batch runs a
 * drawing lambda and reads the recorded figures back as whole-pixel Parts. Each piece has its own
 * u, so the source x in an expectation tells which piece was drawn. ElementsAre also fixes the
 * order of drawing.
 */
#include <gmock/gmock.h>

#include "engine/testing/test_host.h"
#include "library/graphics/graphics.h"
#include "library/media/resource_manager.h"
#include "library/media/seb.h"
#include "tests/library/graphics/drawn.h"

namespace library {
namespace {

using testing::IsEmpty;
using Wrap = Seb::WrapModes;

// A part of the picture and where it went: x, y, width, height each.
struct Part {
    std::array<int, 4> to, from;
    bool operator==(const Part&) const = default;
};

void PrintTo(const Part& part, std::ostream* out) {
    for (const auto& area : {part.to, part.from}) {
        *out << "(" << area[0] << ", " << area[1] << ", " << area[2] << ", " << area[3] << ") ";
    }
}

class SebTilesTest : public testing::Test {
protected:
    SebTilesTest() {
        // Batch multiplies u and v by 256, so the size here and the factor there must change
        // together.
        package_->img.push_back(Image::CreateImage(256, 256, Image::Format::ARGB32, Image::Filter::Point));
        package_->img[0]->SetAlphaType(Image::ALPHATYPE_OPAQUE);
    }

    // Each piece has its own place in the picture: u is 20 times its number.
    Seb Make(std::vector<std::vector<Rect>> frames) const {
        SebData::Source source{static_cast<int32_t>(frames.size()), {}, {}};
        int32_t number = 0;
        for (std::size_t frame = 0; frame < frames.size(); ++frame) {
            // The outer list holds frames, the inner one layers: {{a}, {b}, {c}} gives one layer
            // with three frames, {{a, b, c}} three layers in one frame.
            source.layers.resize(std::max(source.layers.size(), frames[frame].size()));
            for (std::size_t layer = 0; layer < frames[frame].size(); ++layer) {
                const Rect& box = frames[frame][layer];
                // The number runs on across frames and layers, so the ninth box starts at u 160.
                source.layers[layer].push_back({.FrameNo = static_cast<int32_t>(frame),
                                                .TexId = 0,
                                                .U = 20 * number++,
                                                .W = box.Width,
                                                .H = box.Height,
                                                .X = box.X,
                                                .Y = box.Y});
            }
        }
        Seb seb(SebData::Read(SebData::Write(source)));
        seb.Resource = package_;
        return seb;
    }

    // Corner 0 is taken as the upper left and corner 2 as the lower right. v runs upwards, hence 1
    // - v; rounding drops small float errors, so Parts can be compared exactly.
    template <class Draw>
    std::vector<Part> Batch(Draw draw) {
        std::vector<Part> parts;
        for (const DrawnFigure& figure : FiguresOfBatch(host_.gpu, g_, draw)) {
            const auto round = [](float value) { return static_cast<int>(std::lround(value)); };
            const float left = figure.vertices[0].u * 256, top = (1 - figure.vertices[0].v) * 256;
            const float right = figure.vertices[2].u * 256, bottom = (1 - figure.vertices[2].v) * 256;
            parts.push_back({{round(figure.area.left), round(figure.area.top), round(figure.area.Width()),
                              round(figure.area.Height())},
                             {round(left), round(top), round(right - left), round(bottom - top)}});
        }
        return parts;
    }

    engine::TestHost host_{320, 240};
    Graphics g_;
    std::shared_ptr<ResourceManager> package_ = ResourceManager::Create();
};

// The lengths are per cent of the piece: 50 of 40 gives 20 pixels, 250 gives two whole tiles and a
// half one. The box's offset counts once for the row: 10 + 2 = 12.
TEST_F(SebTilesTest, RatioShowsThatPartOfThePiece) {
    Seb seb = Make({{{2, 3, 40, 10}}});
    EXPECT_THAT(Batch([&] { seb.DrawRatioLayer(g_, 10, 10, 50, 100, 0, 0); }),
                testing::ElementsAre(Part{{12, 13, 20, 10}, {0, 0, 20, 10}}));
    EXPECT_THAT(Batch([&] { seb.DrawRatio(g_, 10, 10, 250, 100, 0); }),
                testing::ElementsAre(Part{{12, 13, 40, 10}, {0, 0, 40, 10}}, Part{{52, 13, 40, 10}, {0, 0, 40, 10}},
                                     Part{{92, 13, 20, 10}, {0, 0, 20, 10}}));
    EXPECT_THAT(Batch([&] { seb.DrawRatio(g_, 10, 10, 0, 100, 0); }), IsEmpty());
}

TEST_F(SebTilesTest, WrapModesCoverALength) {
    Seb seb = Make({{{0, 0, 10, 10}}});
    const auto draw = [&](float width, float height, Wrap horizontal, Wrap vertical) {
        return Batch([&] { seb.DrawRect(g_, 50, 50, width, height, 0, horizontal, vertical); });
    };
    // A height of -1 keeps the piece's own 10; the width 25 becomes 10, 10 and a tile cut to 5.
    EXPECT_THAT(draw(25, -1, Wrap::Repeat, Wrap::Repeat),
                testing::ElementsAre(Part{{50, 50, 10, 10}, {0, 0, 10, 10}}, Part{{60, 50, 10, 10}, {0, 0, 10, 10}},
                                     Part{{70, 50, 5, 10}, {0, 0, 5, 10}}));
    // Magnify stretches a length beyond the piece but cuts a shorter one: 5 of the 10 rows are
    // shown, where Scale squeezes all 10 into 5.
    EXPECT_THAT(draw(25, 5, Wrap::Magnify, Wrap::Magnify), testing::ElementsAre(Part{{50, 50, 25, 5}, {0, 0, 10, 5}}));
    EXPECT_THAT(draw(25, 5, Wrap::Scale, Wrap::Scale), testing::ElementsAre(Part{{50, 50, 25, 5}, {0, 0, 10, 10}}));
    // Ratio reads the lengths as per cent: 50 shows half the piece, 150 stretches its whole height
    // to 15.
    EXPECT_THAT(draw(50, 150, Wrap::Ratio, Wrap::Ratio), testing::ElementsAre(Part{{50, 50, 5, 15}, {0, 0, 5, 10}}));
    // Clamp draws the piece once at its own size and fills the rest from its last column and row,
    // hence the sources at 9 that are 1 wide or high.
    EXPECT_THAT(draw(30, 20, Wrap::Clamp, Wrap::Clamp),
                testing::ElementsAre(Part{{50, 50, 10, 10}, {0, 0, 10, 10}}, Part{{60, 50, 20, 10}, {9, 0, 1, 10}},
                                     Part{{50, 60, 10, 10}, {0, 9, 10, 1}}, Part{{60, 60, 20, 10}, {9, 9, 1, 1}}));
}

TEST_F(SebTilesTest, BarsHaveTheirCapsInsideOrOutside) {
    Seb inside = Make({{{0, 0, 8, 10}}, {{0, 0, 4, 10}}, {{0, 0, 10, 10}}});
    // The length includes both caps: 24 - 8 - 10 leaves 6 for the middle, a tile of 4 and one cut
    // to 2.
    EXPECT_THAT(Batch([&] { inside.DrawHorizontal(g_, 10, 0, 24, 0); }),
                testing::ElementsAre(Part{{18, 0, 4, 10}, {20, 0, 4, 10}}, Part{{22, 0, 2, 10}, {20, 0, 2, 10}},
                                     Part{{10, 0, 8, 10}, {0, 0, 8, 10}}, Part{{24, 0, 10, 10}, {40, 0, 10, 10}}));
    // The caps need 18, more than the 12 given: the middle is left out and the bar runs on to 28.
    EXPECT_THAT(Batch([&] { inside.DrawHorizontal(g_, 10, 0, 12, 0); }),
                testing::ElementsAre(Part{{10, 0, 8, 10}, {0, 0, 8, 10}}, Part{{18, 0, 10, 10}, {40, 0, 10, 10}}));
    EXPECT_THAT(Batch([&] { inside.DrawHorizontalRect(g_, 10, 0, 20, 30, 0); }),
                testing::ElementsAre(Part{{18, 0, 2, 30}, {20, 0, 2, 10}}, Part{{10, 0, 8, 30}, {0, 0, 8, 10}},
                                     Part{{20, 0, 10, 30}, {40, 0, 10, 10}}));

    // The first cap lies at Y -8, ahead of the origin, so the length 15 is the middle's alone; the
    // caps go to 50 - 8 = 42 and 50 + 15 = 65.
    Seb outside = Make({{{0, -8, 10, 8}}, {{0, 0, 10, 20}}, {{0, 0, 10, 6}}});
    EXPECT_THAT(Batch([&] { outside.DrawVertical(g_, 5, 50, 15, 0); }),
                testing::ElementsAre(Part{{5, 50, 10, 15}, {20, 0, 10, 15}}, Part{{5, 42, 10, 8}, {0, 0, 10, 8}},
                                     Part{{5, 65, 10, 6}, {40, 0, 10, 6}}));

    // Layers lie beside each other in the frame; the bar puts them together.
    Seb layers = Make({{{0, 7, 8, 10}, {8, 7, 4, 10}, {12, 7, 10, 10}}});
    EXPECT_THAT(Batch([&] { layers.DrawHorizontalLayer(g_, 10, 0, 20, 0, 0); }),
                testing::ElementsAre(Part{{18, 0, 2, 10}, {20, 0, 2, 10}}, Part{{10, 0, 8, 10}, {0, 0, 8, 10}},
                                     Part{{20, 0, 10, 10}, {40, 0, 10, 10}}));
}

TEST_F(SebTilesTest, AStretchedBarReachesCapsThatLieOutside) {
    Seb layers = Make({{{0, -8, 10, 8}, {0, 0, 10, 20}, {0, 0, 10, 6}}});
    EXPECT_THAT(Batch([&] { layers.DrawVerticalRectLayer(g_, 5, 50, 30, 20, 0, 0); }),
                testing::IsSupersetOf({Part{{5, 50, 30, 20}, {20, 0, 10, 20}}, Part{{5, 70, 30, 6}, {40, 0, 10, 6}}}));
}

TEST_F(SebTilesTest, WindowsOfNinePieces) {
    // The frames run row by row from 0 at the upper left to 8 at the lower right, so the centre is
    // frame 4 with u 80.
    std::vector<std::vector<Rect>> frames(9, {{0, 0, 10, 10}});
    Seb inside = Make(frames);
    const std::vector<Part> window = Batch([&] { inside.DrawRect(g_, 0, 0, 30, 40, 0); });
    EXPECT_THAT(window, testing::IsSupersetOf({Part{{0, 0, 10, 10}, {0, 0, 10, 10}},         // upper left
                                               Part{{20, 30, 10, 10}, {160, 0, 10, 10}},     // lower right
                                               Part{{0, 20, 10, 10}, {60, 0, 10, 10}},       // left
                                               Part{{10, 10, 10, 10}, {80, 0, 10, 10}},      // centre
                                               Part{{20, 10, 10, 10}, {100, 0, 10, 10}}}));  // right
    // Four corners, one tile each for top and bottom, and two each for left, right and centre, as
    // 40 leaves 20 between the corners.
    EXPECT_EQ(window.size(), 12u) << "no place is drawn twice";
    EXPECT_EQ(Batch([&] { inside.DrawRect(g_, 0, 0, 5, 5, 0); }).size(), 4u) << "the corners alone";

    // The same as layers of one frame, drawn where they lie.
    std::vector<Rect> layers;
    for (int i = 0; i < 9; ++i) layers.push_back({i % 3 * 10, i / 3 * 10, 10, 10});
    Seb framed = Make({layers});
    EXPECT_THAT(Batch([&] { framed.DrawRectLayer(g_, 0, 0, 30, 40, 0, 0); }),
                testing::UnorderedElementsAreArray(window));
}

TEST_F(SebTilesTest, PiecesWithoutSizeDrawNothing) {
    // A tile of width 0 adds nothing to the covered length, so repeating it would never reach 50.
    Seb seb = Make({{{0, 0, 0, 10}}});
    EXPECT_THAT(Batch([&] {
                    seb.DrawRepeat(g_, 0, 0, 50, 50, 0);
                    seb.DrawRatio(g_, 0, 0, 100, 100, 0);
                    seb.DrawRect(g_, 0, 0, 50, 50, 0, Wrap::Repeat, Wrap::Clamp);
                }),
                IsEmpty());
}

TEST_F(SebTilesTest, TurnAsAWhole) {
    Seb seb = Make({{{0, 0, 10, 10}}});
    EXPECT_THAT(Batch([&] {
                    // The scale works on the row about its start at 50, 50, which moves the second
                    // tile to 70. Scaled one by one, the tiles would overlap, with the second at
                    // 60.
                    g_.PushMatrix(Matrix::Scale(2, 2));
                    seb.DrawRepeat(g_, 50, 50, 20, 10, 0);
                    g_.PopMatrix();
                }),
                testing::ElementsAre(Part{{50, 50, 20, 20}, {0, 0, 10, 10}}, Part{{70, 50, 20, 20}, {0, 0, 10, 10}}));
}

}  // namespace
}  // namespace library
