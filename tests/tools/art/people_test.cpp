// The game's people, put together from the packed archives, against the same people drawn whole by the kit.
#include <gtest/gtest.h>

#include <cmath>
#include <set>

#include "engine/testing/test_host.h"
#include "game/people/figure_draw.h"
#include "library/media/resource_manager.h"
#include "tests/library/graphics/drawn.h"
#include "tests/tools/art/packed.h"
#include "tools/art/people/beasts.h"
#include "tools/art/people/folk.h"
#include "tools/art/people/layout.h"
#include "tools/packer/bitmap.h"

namespace art {
namespace {

using game::FaceFlag;
using game::Figure;
using library::DrawnFigure;
using library::ResourceManager;
using library::Seb;

// Puts people together from the packed archives with FigureDraw and compares them, pixel by pixel,
// with pictures that the art kit draws whole. Quads renders one frame and returns what reached the
// recording GPU; Assembled paints those quads into a bitmap by depth, and Same compares it with
// the expected one. Some tests look at the quads themselves instead, for their number, depth,
// width or alpha. The sets named here are first numbers: a direction from 0 to 3 is added where a
// set exists for each.
enum Sets { BUSTUP = 0, STAND = 2, WALK = 6, SUMOU = 35, KEIBA = 37, SIT = 43, HORSE_STAND = 49, BOAT = 74 };
constexpr int RIGHT = 1, DOWN = 2;
// Places the figure's origin at pixel (64, 80) of the host's screen; x runs from -64 to 63 and y
// from -80 to 31.
constexpr Rect VIEW{-64, -80, 128, 112};

// Of all that is opaque: a figure drawn whole has no shadow.
testing::AssertionResult Same(const pack::Bitmap& a, const pack::Bitmap& b) {
    for (int y = VIEW.y; y < VIEW.Bottom(); ++y)
        for (int x = VIEW.x; x < VIEW.Right(); ++x)
            if (a.At(x, y) != b.At(x, y)) return testing::AssertionFailure() << "they differ at " << x << ", " << y;
    return testing::AssertionSuccess();
}

Look Loaded(Look look, const Look& luggage) {
    // Only the pack and its straps are taken over, so a back piece is passed in the same way as a
    // bag. The person's look is a copy, and the caller's stays as it was.
    look.pack = luggage.pack;
    look.straps = luggage.straps;
    return look;
}

class PeopleTest : public testing::Test {
protected:
    // DepthMethod is static, and one test sets it to a lambda that refers to its own locals. Left
    // in place, it would be called by later tests after those locals are gone.
    ~PeopleTest() override { Seb::DepthMethod = nullptr; }

    std::vector<DrawnFigure> Quads(int set, int frame, const Figure* figure, library::Point ride = {0, 0}) {
        return FiguresOfBatch(host_.gpu, g_, [&] {
            // The position is (64, 83) at height 3. The height takes the 3 off again on the
            // screen, so the origin lands at (64, 80), while depth is still asked for the ground
            // at 83.
            draw_.Render(g_, {-VIEW.x, 3 - VIEW.y, 3}, 50, set, frame, figure, ride);
        });
    }

    // What the GPU would show: the opaque texels of the quads, from the farthest to the nearest.
    pack::Bitmap Assembled(int set, int frame, const Figure* figure, library::Point ride = {0, 0}) {
        std::vector<DrawnFigure> quads = Quads(set, frame, figure, ride);
        // The sort must be stable: quads of equal depth keep the order in which they were drawn,
        // so the later one still covers the earlier.
        std::ranges::stable_sort(quads, std::greater<>(), &DrawnFigure::depth);
        pack::Bitmap shown(VIEW);
        for (const DrawnFigure& quad : quads) {
            const engine::RecordingGpu::Texture& texture = host_.gpu.textures.at(quad.state.texture);
            // Vertex y points up, so x - y is least at the upper left corner and greatest at the
            // lower right. Taking the corners by position keeps a mirrored quad mirrored, as its u
            // then runs backwards.
            const auto corners =
                std::ranges::minmax(quad.vertices, {}, [](const engine::Vertex& v) { return v.x - v.y; });
            const engine::Vertex &first = corners.min, &last = corners.max;
            const int w = int(std::lround(quad.area.right - quad.area.left)),
                      h = int(std::lround(quad.area.bottom - quad.area.top));
            // Moves the quad from screen pixels back to coordinates around the figure's origin.
            const Point corner{int(std::lround(quad.area.left)) + VIEW.x, int(std::lround(quad.area.top)) + VIEW.y};
            EachPixel({0, 0, w, h}, [&](int x, int y) {
                // Samples at the middle of each pixel, so rounding down picks the right texel: for
                // 8 pixels over u from 0 to 0.5 of a texture 16 wide, x = 0 gives 0.5 and x = 7
                // gives 7.5, hence texels 0 and 7.
                const int u = int(std::lerp(first.u, last.u, (float(x) + 0.5f) / float(w)) * float(texture.width));
                const int v = int(std::lerp(first.v, last.v, (float(y) + 0.5f) / float(h)) * float(texture.height));
                const uint8_t* const rgba = &texture.rgba.at(4 * std::size_t(v * texture.width + u));
                if (rgba[3] == 255)
                    shown.Set(corner.x + x, corner.y + y, 0xFF000000 | rgba[0] << 16 | rgba[1] << 8 | rgba[2]);
            });
        }
        return shown;
    }

    engine::TestHost host_{VIEW.w, VIEW.h};
    library::Graphics g_;
    // The packages come after the host and before draw_, which is built on them and is therefore
    // destroyed first. The last package is empty until the test of the red face fills it.
    std::shared_ptr<ResourceManager> body_ = LoadPacked("body"), head_ = LoadPacked("head"), cap_ = LoadPacked("cap"),
                                     bag_ = LoadPacked("bag"), gadget_ = LoadPacked("gadget"),
                                     game_ = ResourceManager::Create();
    game::FigureDraw draw_{{*body_, *head_, *cap_, *bag_, *gadget_, game_.get()}};
};

TEST_F(PeopleTest, EveryHeadOutfitAndHatStandsAndWalksAsIfDrawnWhole) {
    // Runs to the end of the longer list and wraps round in the shorter, so each head and each
    // outfit appears at least once without trying every pair.
    for (std::size_t i = 0; i < std::max(Heads().size(), Outfits().size()); ++i) {
        // Every third figure, from the first on, goes without a hat.
        const Figure figure{.head = Heads()[i % Heads().size()].number,
                            .clothes = Outfits()[i % Outfits().size()].number,
                            .hat = i % 3 ? Hats()[i % Hats().size()].number : -1};
        const Look look = Townsperson(figure.head, figure.clothes, figure.hat);
        for (int direction = 0; direction < 4; ++direction) {
            SCOPED_TRACE(testing::Message()
                         << "head " << figure.head << ", clothes " << figure.clothes << ", direction " << direction);
            // Varies the walking step with the figure. Frame numbers in the walking sets are one
            // ahead of the kit's steps: figure 6 has step 2 and frame 3.
            const int step = int(i) % 4;
            ASSERT_TRUE(Same(Assembled(STAND + direction, 0, &figure),
                             DrawFigure(look, {Pose::Stand, 0, DIRECTIONS[direction]})));
            ASSERT_TRUE(Same(Assembled(WALK + direction, step + 1, &figure),
                             DrawFigure(look, {Pose::Walk, step, DIRECTIONS[direction]})));
        }
    }
}

TEST_F(PeopleTest, EveryFaceOfEveryHeadIsAsIfDrawnWhole) {
    // The flags work in combination: SmileEye gives smiling eyes together with OpenEye, but closed
    // eyes together with LineEye.
    const std::pair<int32_t, Expression> faces[] = {{FaceFlag::OpenEye | FaceFlag::OpenMouth, {Eyes::Wide, true}},
                                                    {FaceFlag::OpenEye | FaceFlag::SmileEye, {Eyes::Smiling}},
                                                    {FaceFlag::SmileEye | FaceFlag::LineEye, {Eyes::Closed}}};
    for (const Numbered& head : Heads())
        for (const auto& [flags, expression] : faces) {
            // Spreads the heads over directions 1 to 3; direction 0 never occurs. Head 110 leaves
            // a remainder of 2 and so gets direction 3.
            const int direction = head.number % 3 + 1;
            const Figure figure{.head = head.number, .clothes = 102, .face = flags};
            ASSERT_TRUE(Same(
                Assembled(STAND + direction, 0, &figure),
                DrawFigure(Townsperson(head.number, 102), PostureOf({.facing = DIRECTIONS[direction]}), expression)))
                << head.name << " with " << flags;
        }
}

TEST_F(PeopleTest, LuggageStrapsAndBackPiecesAreAsIfDrawnWhole) {
    const Look plain = Townsperson(110, 107), quiver = BackPieces()[0].look;
    // The third case expects the bag alone, since luggage takes the place of the back piece that
    // the last case shows. In the fourth, with both luggage flags set, the box wins, and straps =
    // 0 leaves it without straps.
    const std::pair<Figure, Look> cases[] = {
        {{.face = FaceFlag::Bag}, LuggageOf(Luggage::Bag)},
        {{.straps = 2, .face = FaceFlag::Box}, LuggageOf(Luggage::Box, 2)},
        {{.back = 13, .straps = 3, .face = FaceFlag::Bag}, LuggageOf(Luggage::Bag, 3)},
        {{.straps = 0, .face = FaceFlag::Bag | FaceFlag::Box}, {.pack = LuggageOf(Luggage::Box).pack}},
        {{.back = 13}, quiver}};
    // Each case is copied, as the head and clothes are filled in below.
    for (auto [figure, luggage] : cases)
        for (int direction = 0; direction < 4; ++direction) {
            figure.head = 110;
            figure.clothes = 107;
            EXPECT_TRUE(Same(Assembled(WALK + direction, 2, &figure),
                             DrawFigure(Loaded(plain, luggage), {Pose::Walk, 1, DIRECTIONS[direction]})))
                << figure.face << " with straps " << figure.straps << " in direction " << direction;
        }
}

TEST_F(PeopleTest, RidersAreAsIfDrawnWholeAndCanBeLeftOut) {
    // The first set of each vehicle, in the order of Mount; the four directions follow it.
    constexpr int MOVING[] = {53, 61, 69, 82, 92, 102, 112};
    const Figure figure{.head = 6, .clothes = 124, .hat = 10};
    const Look look = Townsperson(6, 124, 10);
    for (int vehicle = 0; vehicle < 7; ++vehicle)
        for (int direction = 0; direction < 4; ++direction) {
            const NamedMount& mount = MountOf(Mount(vehicle));
            // Takes a different frame for neighbouring cases instead of trying each frame in each
            // direction.
            const int set = MOVING[vehicle] + direction, frame = (vehicle + direction) % MOUNT_FRAMES;
            EXPECT_TRUE(Same(Assembled(set, frame, &figure), DrawRider(mount, &look, frame, DIRECTIONS[direction])))
                << set;
            // A null ride leaves the rider out although a figure is passed, so only the mount
            // remains.
            EXPECT_TRUE(Same(Assembled(set, frame, &figure, library::Point::Null),
                             DrawRider(mount, nullptr, frame, DIRECTIONS[direction])))
                << set;
        }

    const MountPicture horse = DrawMount(MountOf(Mount::Horse), 0, Facing::Right, Gait::Stand);
    pack::Bitmap hopping(VIEW);
    hopping.Draw(horse.behind);
    // Stands for the ride (1, 1, 3) below: 1 to the right, and 1 down less 3 of height gives -2.
    // Rider and reins move by that much, while both parts of the horse stay where they are. The
    // drawing order puts him between them.
    hopping.Draw(DrawFigure(look, horse.rider, {}), horse.seat + Point{1, -2});
    hopping.Draw(horse.before);
    hopping.Draw(horse.reins, {1, -2});
    EXPECT_TRUE(Same(Assembled(HORSE_STAND + RIGHT, 0, &figure, {1, 1, 3}), hopping));
}

TEST_F(PeopleTest, WhichHatIsWorn) {
    // worn is the number of the hat that must show, or -1 for none. Minogasa puts hat 3 in place
    // of the figure's own unless HideHat is set as well; a resident's portrait shows the cap and
    // ignores the hat.
    const struct {
        Figure figure;
        int set, worn;
    } cases[] = {{{.hat = 4}, STAND, 4},
                 {{.hat = 4, .face = FaceFlag::HideHat | FaceFlag::Minogasa}, STAND, -1},
                 {{.hat = 4, .face = FaceFlag::Minogasa}, STAND, 3},
                 {{.cap = 21, .hat = 4, .is_resident = true, .face = FaceFlag::HideHat}, BUSTUP, 21},
                 {{.hat = 4, .is_resident = true}, BUSTUP, -1},
                 {{.hat = 4}, BUSTUP, 4}};
    for (const auto& [figure, set, worn] : cases) {
        const Figure expected{.cap = worn};
        // A worn hat adds exactly one quad to what an absent figure gives, and without one the
        // numbers are equal.
        EXPECT_EQ(Quads(set, 0, &figure).size(), Quads(set, 0, nullptr).size() + (worn >= 0));
        EXPECT_TRUE(Same(Assembled(set, 0, &figure), Assembled(set, 0, &expected))) << set << " " << worn;
    }
}

TEST_F(PeopleTest, CustomPicturesReplaceOrHideASlot) {
    const Figure bare{.head = 1}, capped{.head = 1, .cap = 0}, helmeted{.head = 1, .cap = 10};
    const pack::Bitmap without = Assembled(KEIBA, 0, &bare), with = Assembled(KEIBA, 0, &capped);
    // The cap has to be visible in this frame, or the comparisons below would prove nothing.
    ASSERT_FALSE(Same(with, without));
    // Custom pictures go by the cap's number: slot 10 now holds the picture of cap 0, so whoever
    // wears cap 10 looks like the wearer of cap 0. A null entry hides the cap instead of bringing
    // back its own picture.
    body_->CustomImages.Set(10, cap_->img[0]);
    EXPECT_TRUE(Same(Assembled(KEIBA, 0, &helmeted), with));
    body_->CustomImages.Set(10, nullptr);
    EXPECT_TRUE(Same(Assembled(KEIBA, 0, &helmeted), without));
}

TEST_F(PeopleTest, AMirroredFrameIsTheMirrorPictureWithItsSweat) {
    const Figure dry{.head = 19}, sweating{.head = 19, .face = FaceFlag::Sweat};
    const pack::Bitmap plain = Assembled(SUMOU, 10, &sweating);
    EXPECT_FALSE(Same(plain, Assembled(SUMOU, 10, &dry)));
    pack::Bitmap mirrored(VIEW);
    // Pixel columns mirror about the line between -1 and 0, so 0 goes to -1 and 63 to -64, and the
    // view maps onto itself.
    EachPixel(VIEW, [&](int x, int y) { mirrored.Set(-1 - x, y, plain.At(x, y)); });
    // The frame number is one whole length too high and must still come round to frame 10, with
    // the mirror flag kept apart from the count.
    EXPECT_TRUE(Same(Assembled(SUMOU, Seb::MIRRORED + 10 + body_->GetSeb(SUMOU)->Length(), &sweating), mirrored));
}

TEST_F(PeopleTest, AllPiecesStayTogetherWhenMirrored) {
    for (std::size_t set = 0; set < body_->seb.size(); ++set)
        for (int frame = 0; frame < body_->seb[set]->Length(); ++frame)
            for (const library::Sprite& sprite : body_->seb[set]->GetSprites(frame))
                ASSERT_EQ(sprite.W % 2, 0) << "set " << set << ", picture " << sprite.TexId;
}

TEST_F(PeopleTest, FoodAndPlatesShowTheirState) {
    // Without head and clothes little else is in the frame.
    const auto holds = [&](int frame, std::vector<int32_t> gadget, Rect source, Point bottom) {
        // The first number is the dish. The next is the state of the food, and a third, if there
        // is one, the state of the plate: {Buns, 0, 2} shows plate 2, and without the third
        // nothing is drawn at all.
        const Figure figure{.gadget = gadget};
        pack::Bitmap expected(VIEW);
        expected.Draw(DishSheet(Dish(gadget[0])).Cropped(source), bottom + Point{DISH_CELL.x, DISH_CELL.y});
        return Same(Assembled(SIT + RIGHT, frame, &figure), expected);
    };
    EXPECT_TRUE(holds(2, {int(Dish::Udon), 1}, DishSource(1), {5, -2}));
    EXPECT_TRUE(holds(6, {int(Dish::Buns), 0, 2}, PlateSource(2), {7, -1}));
    EXPECT_TRUE(holds(6, {int(Dish::Buns), 0}, {}, {}));
}

TEST_F(PeopleTest, WhatNeedsAPersonIsMissingFromTheEmptyBoat) {
    const Figure man{}, woman{.is_female = true};
    EXPECT_EQ(Quads(BOAT, 12, &man).size(), Quads(BOAT, 12, nullptr).size() + 1);  // his paddle
    EXPECT_FALSE(Same(Assembled(BOAT, 12, &man), Assembled(BOAT, 12, &woman)));
}

TEST_F(PeopleTest, TheRedFaceLiesOverTheLastHead) {
    const library::Sprite any{.FrameNo = 0, .TexId = 0, .W = 1, .H = 1};
    // Set 28 must exist before it can be replaced; those before it become empty sets.
    game_->seb.resize(29, Seb::Empty());
    game_->seb[28] = std::make_shared<Seb>(library::SebData::Write({1, {{any}}, {}}));
    game_->img = {head_->img[13]};  // a whole bald head stands in for it
    const Figure hot{.head = 110, .face = FaceFlag::Hot}, bald{.head = 13}, cool{.head = 110};
    pack::Bitmap expected = Assembled(STAND + RIGHT, 0, &cool);
    expected.Draw(Assembled(STAND + RIGHT, 0, &bald));
    EXPECT_TRUE(Same(Assembled(STAND + RIGHT, 0, &hot), expected));
    EXPECT_EQ(Quads(STAND + RIGHT, 0, &hot).size(), Quads(STAND + RIGHT, 0, &cool).size() + 1);
}

TEST_F(PeopleTest, ATrimmedHeadLosesItsEdgesOnlyUnderAHat) {
    // Finds the narrowest quad of the figure, since a trimmed edge shows as a narrower piece of
    // the head. Without HideHat it must be 8 wide; with the flag every piece has to be wider.
    const auto narrowest = [&](int32_t face) {
        const Figure figure{.head = 0, .trims_head = true, .face = face};
        float width = 99;
        for (const DrawnFigure& quad : Quads(STAND + DOWN, 0, &figure))
            width = std::min(width, quad.area.right - quad.area.left);
        return std::lround(width);
    };
    EXPECT_EQ(narrowest(0), 8);
    EXPECT_GT(narrowest(FaceFlag::HideHat), 8);
}

TEST_F(PeopleTest, AMarkerGivesTheDepthOfWhatFollowsAndPairsGoByGender) {
    const auto piece = [](int32_t slot, int32_t x) { return std::vector{library::Sprite{0, slot, 0, 0, 4, 4, x, 0}}; };
    // Three pieces of one frame: picture 5 at x = 0, a marker with a negative number at x = 20,
    // and picture 801 at x = 10. The marker draws nothing itself, which is why two quads are
    // expected.
    body_->seb[47] =
        std::make_shared<Seb>(library::SebData::Write({1, {piece(5, 0), piece(-9, 20), piece(801, 10)}, {}}));
    // Makes room up to slot 801 and fills only 800. The woman's piece 801 is drawn from 800, while
    // the man's stays at 801 and finds no picture.
    body_->img.resize(802);
    body_->img[800] = body_->img[5];
    std::vector<float> asked;
    Seb::DepthMethod = [&](float x, float y) { return asked = {x, y}, 20.f; };

    const Figure man{}, woman{.is_female = true};
    const std::vector<DrawnFigure> quads = Quads(47, 0, &woman);
    ASSERT_EQ(quads.size(), 2u);
    const auto [left, right] = std::ranges::minmax(quads, {}, [](const DrawnFigure& quad) { return quad.area.left; });
    EXPECT_GT(right.depth, left.depth);  // farther, though drawn later
    // The depth is asked at the middle of the marker: x = 20 plus half its width of 4 gives 22,
    // moved by 64 to 86, and y is the ground at 83.
    EXPECT_EQ(asked, (std::vector<float>{22 - VIEW.x, 3 - VIEW.y}));
    EXPECT_EQ(Quads(47, 0, &man).size(), 1u);  // his picture is missing
    // The marker changes the depth only while the figure is drawn; the caller's value must be back
    // afterwards.
    g_.SetDepth(7);
    draw_.Draw(g_, 0, 0, 47, 0, &woman);
    EXPECT_EQ(g_.GetDepth(), 7);
}

TEST_F(PeopleTest, LuggageOfSomebodyWhoFadesIsDenserAndNeverBehindHim) {
    const Figure figure{.clothes = 100, .face = FaceFlag::Box};
    const auto quads = FiguresOfBatch(host_.gpu, g_, [&] {
        g_.PushRenderMode(library::Graphics::OP_ADD, 60, 195);
        draw_.Draw(g_, 60, 60, STAND + RIGHT, 0, &figure);
        g_.PopRenderMode();
    });
    // A multiset ignores the drawing order but keeps equal values, so the two quads of alpha 60
    // are both counted. The alpha is the top byte of the colour.
    std::multiset<uint32_t> alphas;
    for (const DrawnFigure& quad : quads) alphas.insert(quad.rgba >> 24);
    EXPECT_EQ(alphas, (std::multiset<uint32_t>{60, 60, 188}));  // shadow, clothes, straps
}

}  // namespace
}  // namespace art
