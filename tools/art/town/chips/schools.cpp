/*
 * Draws the schools as Plots of several cells, each 20 wide, together with the people and moving
 * things that belong to them. A building grows from the ground up: base, walls, panels on their
 * faces, roof, then signs and furniture, with each part starting at the height where the one below
 * ends. Places for visitors and objects with frames of their own are added last. The sphere of the
 * star terrace is the one animation computed here, as a series of pictures handed to AddLoop.
 */
#include <cmath>

#include "tools/art/town/chips/learning.h"
#include "tools/art/town/chips/pastimes.h"
#include "tools/art/town/extras.h"
#include "tools/art/town/parts.h"
#include "tools/art/town/plants.h"

namespace art::chip {
using namespace finish;
namespace {

// The rings of the sky around a small sun, which turn from frame to frame.
std::vector<Picture> ArmillarySphere() {
    // Six frames make half a turn of the pale ring, and that is enough for a smooth loop: a
    // seventh would have the width -13, which traces the same ellipse as the 13 of the first.
    std::vector<Picture> frames;
    for (int frame = 0; frame < 6; ++frame) {
        Picture p(40, 44, {20, 40});
        // Walks once round an ellipse with a half-length of 14 and a half-width of `wide`, turned
        // by `tilt` and centred 20 above the origin. A negative `wide` runs round the other way.
        const auto ring = [&](double wide, double tilt, Colour colour, Colour shade) {
            // Steps of .03 at a radius of 14 move less than half a pixel, so the line has no
            // holes.
            for (double turn = 0; turn < 6.283; turn += .03) {
                const double u = std::cos(turn) * 14, v = std::sin(turn) * wide;
                const int x = int(std::floor(u * std::cos(tilt) - v * std::sin(tilt)));
                const int y = int(std::floor(u * std::sin(tilt) + v * std::cos(tilt))) - 20;
                p.Put(x, y, colour);
                // The shade goes just below the line and only into empty pixels, so it does not
                // darken rings that are already drawn.
                if (!p.At(x, y + 1)) p.Put(x, y + 1, shade);
            }
        };
        p.Polygon({{-6, 0}, {6, 0}, {1, -7}, {-1, -7}}, GoldDark);
        ring(14, 0, Gold, GoldDark);
        // .5236 is a twelfth of a full turn, so the width goes 13, 11.3, 6.5, 0, -6.5, -11.3. At 0
        // the ring is seen edge on, as a straight line.
        ring(13 * std::cos(frame * .5236), 1.2, JadePale, JadeLight);
        // The sun is drawn between the rings: it covers the two before it, and the small ring
        // after it passes in front.
        p.Disc(0, -20, 3.5, 3.5, Vermilion);
        p.Disc(-1, -21, 1.5, 1.5, Coral);
        ring(5, -.3, GoldPale, Gold);
        frames.push_back(p.Outlined());
    }
    return frames;
}

}  // namespace

Plot WritingSchool() {
    Plot p(2, 1, ground::Yard());
    const Box b = Walls(p, {2, 2, 0, 31, 14, 21}, plaster, timber, 4);
    Facade f = Left(p, b);
    f.Panel(2, 0, 9, 15, paper);
    f.Panel(13, 5, 15, 10, timber);
    // The writing is 13 wide and starts at 14, so it ends at 27 and leaves a rim of 1 on the
    // board, which covers 13 to 28.
    f.Art(14, 6, "WWWW.WWWW.WWW\nWkkW.W4WW.WkW\nWWkW.4k4W.kkk\nWkWW.W4WW.WkW\nWkkW.WWkW.kWk\nWWWW.WWWW.WWW");
    Right(p, b).Panel(3, 7, 6, 6, paper);
    p.Roof({0, 0, 33, 16}, 21, Gabled(roofing::Tiles()));
    p.Block({32, 9, 0, 39, 18, 3}, ink.Up(1), ink);  // the inkstone, with a brush as tall as the house
    p.Put({37, 15, 2}, Sign(R"(
..44..
.4..4.
..44..
.jiih.
.jiih.
.jiih.
.jiih.
.hhhn.
.jiih.
.jiih.
.jiih.
.jiih.
.jiih.
.jiih.
.jiih.
.hhhn.
.jiih.
.jiih.
.jiih.
.jiih.
.jiih.
.jiih.
.jiih.
999887
999887
WWWWSU
WWWWSU
WWWSSU
WWWSSU
WwWwSw
wwwkkk
.wkkk.
.wkkk.
..kk..
..k...
)"));
    p.Put(
        {16, 9, 28},
        Sign(
            "bWWWWWWWWWWWb\nbWkkWWkWWkkWb\nbWWkWkkkWWkWb\nbWkWWWkWWkWWb\nbWkkWkWkWkkWb\nbSSSSSSSSSSSb\nb...........b"));
    // Before the door, which spans x 4 to 13, and beyond the eaves, which end at y 16.
    p.AddPlace(0, {9, 17, 0}, Facing::Up);
    return p;
}

Plot Library() {
    Plot p(2, 2, ground::Flagstones());
    p.Block({3, 3, 0, 37, 33, 3}, stone, slab);
    const Box b = Walls(p, {5, 5, 3, 35, 30, 27}, plaster, dark);
    constexpr std::string_view SHELF =
        "t4j8Wyt3\nt4j8Wyt3\nt4j8Wyt3\ndddddddd\nWaWaWaWa\naWaWaWaW\ndddddddd\n8yaIt4aj\n8yaIt4Wj\n8yaIt4Wj\ndddddddd";
    // Each shelf is 8 wide, so these fill 2 to 10 and 20 to 28 and leave 11 to 19 free for the
    // door.
    for (double u : {2., 20.}) Left(p, b).Art(u, 3, SHELF);
    for (double u : {3., 14.}) Right(p, b).Art(u, 3, SHELF);
    Left(p, b).Panel(11, 0, 8, 16, paper);
    p.Roof({1, 1, 39, 34}, 27, Hipped(roofing::Tiles(), 99, 'x', .5));
    // The upper storey starts 3 above the lower walls, where the hipped roof has already risen,
    // and is set well in from its edges.
    const Box up = Walls(p, {11, 10, 30, 29, 25, 46}, plaster, dark);
    for (Facade side : {Left(p, up), Right(p, up)}) side.Panel(3, 4, side.width - 6, 6, slats);
    p.Roof({7, 6, 33, 29}, 46, Hipped(roofing::Tiles(), 5));
    p.Put({21, 19, 56}, Sign(R"(
.WWWWWWW...SSSSSSS.
tWkWkWkWWUSSkSkSkSt
tWkWkWkWWUSSkSkSkSt
tWkWWWkWWUSSkSSSkSt
tWkWkWWWWUSSSSkSkSt
tWWWkWkWWUSSkSkSSSt
tWWWWWWWWUSSSSSSSSt
tttttttWW4SSsssssss
.......tt4ss.......
.........4.........
)"));
    p.AddPlace(0, {20, 35, 0}, Facing::Up);
    return p;
}

Plot PoetryPavilion(Season season) {
    Plot p(2, 2, ground::Lawn(season));
    p.Lay({2, 30, 16, 40}, ground::Gravel());
    // The posts end at 5, inside the floor that reaches from 4 to 6, so no gap shows between them.
    // All that stands on the floor starts at 6.
    p.Posts({3, 3, 31, 30}, 0, 5, 2, timber);
    p.Block({2, 2, 4, 32, 31, 6}, beam, Plain(ramp::grass));
    Stairs(p, 5, 13, 31, 6, 2, 2, raw);
    const Box back = Walls(p, {3, 3, 6, 31, 5, 35}, clay.Up(1), timber);
    Left(p, back).Art(
        3, 9,
        "...bbbb...\n.bb####bb.\n.b######b.\nb########b\nb########b\nb########b\n.b######b.\n.bb####bb.\n...bbbb...");
    Right(p, p.Block({3, 5, 6, 4, 16, 35}, plaster)).Panel(1, 1, 10, 20, paper);
    // Holds up the corner of the roof that has no wall beneath it. The roof ends at y 13, and the
    // floor before it lies open.
    p.Post(31, 11, 6, 35, 1.6, timber);
    p.Roof({0, -3, 35, 13}, 35, Thatched(5));
    // The strips hang at x 5, 9 and 13, right at the front edge of the roof at y 13, and reach
    // from 25 to 33, just under its foot at 35.
    for (double x = 5; const Ramp& dye : {ramp::pink, ramp::sky, ramp::yellow}) {  // poems flutter from the eaves
        p.Part();
        Facade(p, {x, 13, 25}, Aspect::Left, 2).Panel(0, 0, 2, 8, Plain(dye));
        x += 4;
    }
    p.Block({19, 21, 6, 29, 24, 9}, red_dark, red_dark);
    p.Put({24, 23, 9}, Picture::Typed("WW...\n.WWWk").WithOrigin({2, 2}));
    p.Put({38, 3, 0}, Camellia(season));
    p.Put({26, 37, 0}, Reeds(season));
    Rock(p, {36, 30, 0}, 3);
    p.AddPlace(0, {10, 24, 0}, Facing::Down);
    const Extra poet("poet", Facing::Down);
    p.AddObject("master: listens, is delighted in two frames", {26, 15, 6},
                {poet.Sits(), poet.Laughs(0), poet.Laughs(1)});
    return p;
}

Plot MusicHall(Season season) {
    Plot p(3, 2, ground::Lawn(season));
    p.Block({2, 2, 0, 56, 36, 4}, {Grain::Boards, ramp::wood, -2}, floorboards);
    // Only .2 thick, so it lies on the stage like a carpet and leaves the height of the floor
    // nearly unchanged.
    p.Block({14, 12, 4, 46, 34, 4.2}, gold, Plain(ramp::jade, -1));
    const Box back = Walls(p, {4, 3, 4, 54, 6, 35}, plaster, red);
    // Panels 10 wide at steps of 12 leave 2 between them and 2 at both ends of the wall, which is
    // 50 long.
    for (double u : {2., 14., 26., 38.})
        Left(p, back).Panel(u, 2, 10, 21, {Grain::Planks, ramp::gold, 0, Glow::Window});
    for (double x : {4., 54.}) p.Post(x, 10, 4, 36, 2.2, red);
    p.Part();
    Facade(p, {5, 11, 28}, Aspect::Left, 48).Curtain(0, 0, 48, 6, 0, ramp::purple);
    RoofShape roof = Swung(roofing::Glazed(ramp::purple), 5);
    const Ridge top = p.Roof({0, -3, 58, 14}, 37, roof);
    // Halfway between the ends of the ridge, so the ornament stays in the middle if the roof
    // changes.
    p.Put((top.a + top.b) * .5 + V3{1, 1, -1}, Sign(R"(
...........66.
..........6996
.........cb.6.
........cb....
.....ddcb.....
...ddeWcb.....
..deeWdcc.....
.deaWddac.....
.deWdddcb.....
.d33ddcc......
.dd33ccb......
..cccbb.......
)"));
    // The great drum in its frame of flames.
    Picture drum(26, 36, {13, 34});
    drum.Fill({-5, -5, 10, 5}, RedDark);
    drum.Polygon({{-9, -17}, {-6, -25}, {-3, -24}, {0, -32}, {3, -24}, {6, -25}, {9, -17}}, Vermilion);
    // The discs share one centre and shrink from 10 to 7.5 to 6.4, so each leaves a rim of the one
    // before. Drawn in another order, the large one would hide the rest.
    drum.Disc(0, -14, 10, 10, Vermilion);
    drum.Disc(0, -14, 7.5, 7.5, GoldDark);
    drum.Disc(0, -14, 6.4, 6.4, GoldLight);
    drum.Draw(Picture::Typed("..kk..\n.kk..k\n.k..kk\n.k..k.\n..k...\nkkkk..\n.kk..."), {-3, -18});
    p.Put({8, 27, 4}, drum.Outlined());
    p.Before(true);
    Fence(p, {{55, 12, 4}, {55, 35, 4}, {44, 35, 4}}, 5, red, 5.5);
    // The two fences leave x 16 to 44 open at the front, and the place below stands at x 30, the
    // middle of that gap.
    Fence(p, {{3, 35, 4}, {16, 35, 4}}, 5, red, 6);
    p.AddPlace(0, {30, 26, 0}, Facing::Down);
    const Extra teacher("lute_player", Facing::Down), lady("court_lady", Facing::Down);
    const Picture plays = teacher.Sits(), sings = lady.Sits();
    // Three pictures for the teacher, an empty one, then three for the lady. The empty one holds
    // the fourth position, so taking it out would shift the lady's pictures.
    p.AddObject(
        "teacher: waits, plays in two frames; from frame 5 the same for a lady's lesson", {46, 16, 4},
        {plays, Moved(plays, {-1, 0}), Moved(plays, {1, -1}), {}, sings, Moved(sings, {-1, 0}), Moved(sings, {1, -1})});
    p.AddObject("notes", {44, 30, 32}, Notes(), {.first = 10, .shown = false, .before = true});
    p.AddObject("music stand", {24, 31, 4}, {Sign("WWWSSS\nWkWSkS\nWkWSkS\n333222\n..32..\n..32..\n.3322.")},
                {.shown = false});
    return p;
}

Plot Academy() {
    Plot p(3, 2, ground::Gravel());
    p.Lay({23, 24, 37, 40}, ground::Flagstones());
    p.Block({1, 1, 0, 59, 27, 4}, stone, paving);
    // The stairs share x 23 to 37 with the flagstones before them and climb 4, the height of the
    // base.
    Stairs(p, 23, 37, 27, 4, 1, 3, slab);
    const Box wings = Walls(p, {3, 5, 4, 57, 21, 25}, plaster, red);
    // These windows cover x 6 to 14 and 46 to 54, clear of the hall, which takes 18 to 42 and is
    // 20 taller than the wings.
    for (double u : {3., 43.}) Left(p, wings).Panel(u, 5, 8, 9, green_lattice);
    Right(p, wings).Panel(4, 5, 8, 9, green_lattice);
    p.Roof({-1, 1, 61, 25}, 26, Swung(roofing::Glazed(ramp::slate), 6));
    // The hall cuts through the wings and stands out 4 before them, at y 25 against 21.
    const Box hall = Walls(p, {18, 4, 4, 42, 25, 45}, plaster, red);
    Facade f = Left(p, hall);
    f.Panel(6, 0, 12, 17, slats);
    f.Frame(41, {4, 18}, {17}, red);
    f.Art(7, 25, "8888888888\n8ssssssss8\n8s0s00s0s8\n8s00ss00s8\n8s0s00s0s8\n8ssssssss8\n8888888888");
    f.Awning(-2, 24, 28, 5, 3, {Grain::Tiles, ramp::slate}, {Grain::TileEnds, ramp::slate});
    const Ridge top = p.Roof({13, 0, 47, 29}, 46, Swung(roofing::Glazed(ramp::slate), 6, 'y'));
    p.Put(top.b + V3{0, 0, -1}, Sign(R"(
c.......c
cccccccbb
cWWWcWWWb
cWkWcWkWb
cWWW8WWWb
cddd7ddcb
cdeddedcb
.cdeddcb.
..8...8..
)"));
    p.Before(true);
    p.Block({7, 33, 0, 15, 37, 2}, slab);
    // The signs are 2 wide and 9 high on a stone face of 6 by 13, so starting at 2 and 2 centres
    // them.
    Left(p, p.Block({8, 34, 2, 14, 36, 15}, slab)).Art(2, 2, "VV\n.V\nV.\nVV\n..\nVV\nV.\n.V\nVV");
    p.Put({56, 32, 0}, Shrub(Season::Summer, 4), true);
    p.AddPlace(0, {30, 32, 0}, Facing::Up);
    return p;
}

Plot StarTerrace() {
    Plot p(2, 2, ground::Flagstones());
    // Every tier is 10 high and 1 smaller on each side: the first spans x 3 to 37, the next 4 to
    // 36, the last 5 to 35. The blue top goes back to the full 3 to 37 and juts out over them.
    for (int tier = 0; tier < 3; ++tier)
        p.Block({3. + tier, 3. + tier, tier * 10., 37. - tier, 33. - tier, tier * 10. + 10}, stone, slab);
    const Box top = p.Block({3, 3, 30, 37, 33, 33}, Plain(ramp::blue, -1), Plain(ramp::blue, -2));
    // Stars stand 5 apart from 2 on, as far as the face is long: seven on the side of 34 and six
    // on that of 30.
    for (Facade side : {Left(p, top), Right(p, top)})
        for (double u = 2; u < side.width; u += 5) side.Art(u, 1, "9");
    p.Part();
    // The lowest tier ends at y 33, and the door is set .1 before it. The chart on the other side
    // keeps .2 from x 37 in the same way.
    Facade(p, {15, 33.1, 0}, Aspect::Left, 10).Art(0, 0, R"(
...%%%%...
.%%rrrr%%.
.%rrrrrr%.
%rrr++rrr%
%rr++++rr%
%rrr++rrr%
%rrrrrrrr%
%rrrrrrrr%
%rrrrrrrr%
%rrrrrrrr%
%rrrrrrrr%
%rrrrrrrr%
%rrrrrrrr%
%rrrrrrrr%
)");
    p.Part();
    Facade chart(p, {37.2, 27, 10}, Aspect::Right, 18);
    chart.Panel(0, 0, 18, 20, Plain(ramp::blue));
    chart.Art(
        1, 5,
        "00..............\n00$$00..........\n....00$.........\n.......00.....00\n.......00$$$$$00\n.......$.......$\n........00$$$00.\n........00...00.");
    // The fence runs along the two far edges, x 4 and y 4. The flames stand on the other three
    // corners and leave out the far one at (4, 4).
    Fence(p, {{4, 32, 33}, {4, 4, 33}, {36, 4, 33}}, 6, red, 7);
    Railing(p, {4, 4, 0, 36, 32, 0}, 33, 5, red, 7);
    for (V3 at : {V3{4, 32, 40}, {36, 32, 40}, {36, 4, 40}}) p.Ball(at, {1.6, 1.6, 2}, flame);
    p.AddPlace(0, {20, 36, 0}, Facing::Up);
    // 33 is the top of the terrace, so the sphere stands on its floor.
    p.AddLoop("sphere", {21, 19, 33}, ArmillarySphere(), 7);
    return p;
}

}  // namespace art::chip
