/*
 * Builds the shrines, temples, stage and other sacred plots, one function per building, out of the
 * same kit of blocks, walls, roofs and flat pictures. Three helpers add what several of them share
 * or what needs sums: ridge ornaments, a paper-hung rope and a ringed spire. Roof returns the
 * ridge it made, and the ornaments take their place from that, so the roof has to come first.
 * Things nearer to the eye than the visitors are added after Before(true). Moving light and smoke
 * are loops at fixed points that must follow the thing they belong to.
 */
#include <cmath>

#include "tools/art/town/chips/learning.h"
#include "tools/art/town/extras.h"
#include "tools/art/town/parts.h"
#include "tools/art/town/plants.h"

namespace art::chip {
using namespace finish;
namespace {

// The crossed boards and the billets on the ridge of a shrine.
void AddFinials(Plot& p, const Ridge& top, double size) {
    // The ridge has to run exactly along x or y, since across is simply the other axis, with
    // length size.
    const bool along_x = top.a.y == top.b.y;
    const V3 across = along_x ? V3{0, size, 0} : V3{size, 0, 0};
    for (V3 end : {top.a, top.b})
        for (double side : {-1., 1.})
            p.Bar(end + across * (side * .4) - V3{0, 0, size * .5}, end - across * (side * .8) + V3{0, 0, size * 1.3},
                  1.6, gold.Up(side > 0));
    // The count leaves both ends free for the crossed boards. A ridge of 24 gives 3 and so billets
    // at one and two thirds; one shorter than 16 gets none.
    const int billets = int(std::hypot(top.b.x - top.a.x, top.b.y - top.a.y) / 8);
    for (int i = 1; i < billets; ++i) {
        const V3 at = top.a + (top.b - top.a) * (double(i) / billets);
        p.Bar(at - across * .7, at + across * .7, 2, gold);
    }
}

// A straw rope with paper zigzags, along x.
void AddHolyRope(Plot& p, V3 from, double length) {
    p.Part();
    // The two inner points are 2 lower than the ends, which makes the rope sag.
    p.Beam({from, from + V3{length / 3, 0, -2}, from + V3{length * 2 / 3, 0, -2}, from + V3{length, 0, 0}}, 1.5, 2,
           rope);
    Facade f(p, from + V3{0, 1, -6}, Aspect::Left, length);
    // The papers are 4 high and start 6 below the ends, so they meet the rope where it hangs 2
    // low. A length of 44 gives six of them, at 3, 10, 17, 24, 31 and 38.
    for (double u = 3; u < length - 3; u += 7) f.Art(u, 0, "W.\nWW\n.W\nWW");
}

// The foot is the point on the roof. The base starts 3 below it and sinks into the tiles, so that
// no gap shows on a slope. Rings follow in steps of 3 and shrink by .25; from a twelfth ring on
// the radius would be negative. With five rings the pole ends at 19, and the ball, centred at 20
// and 2.2 high either way, covers its tip.
void AddSpire(Plot& p, V3 foot, int rings) {
    p.Post(foot.x, foot.y, foot.z - 3, foot.z + 1, 5, gold.Up(-1));
    p.Post(foot.x, foot.y, foot.z, foot.z + rings * 3 + 4, 1.2, gold);
    for (int i = 0; i < rings; ++i) p.Tub(foot + V3{0, 0, 3. + i * 3}, 1, 2.6 - i * .25, gold, gold);
    p.Ball(foot + V3{0, 0, rings * 3. + 5}, {1.5, 1.5, 2.2}, gold.Up(1));
}

}  // namespace

Plot WaysideShrine() {
    Plot p(1, 1, ground::Gravel());
    p.Block({3, 1, 0, 17, 10, 5}, stone, slab);
    const Box b = Walls(p, {5, 2, 5, 15, 8, 21}, plaster, red);
    Left(p, b).Panel(2, 0, 6, 11, red.Up(-2));
    Left(p, b).Art(3, 4, ".**.\n****\n****\n.**.");
    // The ridge runs along y here, so the finials take the other branch. The roof is only 11.5
    // deep, too short for billets.
    AddFinials(p, p.Roof({1, -.5, 19, 11}, 21, Gabled(roofing::Bark(), 'y', 1.1)), 4);
    p.Block({7, 10, 0, 13, 13, 4}, boards.Up(1), lattice);
    p.Before(true);
    // The gate at y 18.5 is nearer to the eye than the visitor's place at y 16, so it comes after
    // Before(true).
    Torii(p, {10, 18.5, 0}, 16, 22);
    p.AddPlace(0, {10, 16, 0}, Facing::Up);
    return p;
}

Plot Temple() {
    Plot p(2, 2, ground::Gravel());
    p.Lay({18, 26, 30, 40}, ground::Flagstones());
    p.Block({6, 1, 0, 39, 26, 5}, stone, paving);
    Stairs(p, 18, 30, 26, 5, 2, 2, slab);
    const Box b = Walls(p, {9, 3, 5, 35, 21, 31}, plaster, dark);
    Left(p, b).Panel(9, 0, 10, 16, slats);
    for (Facade side : {Left(p, b).Bay(19, 0, 6, 0), Right(p, b).Bay(6, 0, 6, 0)})
        side.Art(0, 5, "..kk..\n.k++k.\nk++++k\nk++++k\nk++++k\nk++++k\nkkkkkk");
    // Five strips of 5.2 add up to 26, the width of the wall from x 9 to 35. Another number of
    // dyes needs another width in both lines.
    for (double u = 0; const Ramp& dye : {ramp::green, ramp::gold, ramp::red, ramp::white, ramp::purple}) {
        Left(p, b).Bay(u, 15, 5, 1).Panel(0, 0, 5.2, 6, Plain(dye));
        u += 5.2;
    }
    RoofShape roof = Swung(roofing::Tiles(ramp::slate, -1));
    roof.high = 1.3;
    const Ridge top = p.Roof({4, -2, 40, 25}, 32, roof);
    AddSpire(p, (top.a + top.b) * .5, 1);
    p.Before(true);
    p.Block({1, 30, 0, 13, 39, 2}, stone, slab);
    for (double x : {1.5, 12.5}) p.Post(x, 35, 2, 23, 1.4, timber);
    // The pairs are height and radius. The bell is widest at its lip at z 6, clear of the platform
    // at 2, and ends at 20, under the roof at 23.
    p.Turn({7, 35, 0}, {{6, 3.8}, {7.5, 3.2}, {13, 3}, {15, 1.5}, {20, .6}}, {Grain::Planks, ramp::gold});
    p.Roof({-.5, 31, 14.5, 38.5}, 23, Gabled(roofing::Tiles(ramp::slate, -1)));
    GardenLantern(p, {37, 31, 0});
    p.AddPlace(0, {24, 25, 0}, Facing::Up);
    return p;
}

Plot KaguraStage(Season season) {
    Plot p(3, 2, ground::Gravel());
    p.Block({6, 2, 0, 54, 30, 5}, {Grain::Boards, ramp::red, -1}, floorboards.Up(1));
    const Box back = Walls(p, {9, 3, 5, 51, 6, 38}, Plain(ramp::gold, 1), red);
    Left(p, back).Panel(2, 1, 38, 28, Plain(ramp::gold, 1));
    Left(p, back).Art(8, 9, R"(
..........hhhhh...........
........hhiiiihhh.........
.......nnnhhhhnnnn........
..hhhh......b.............
hhiiihhh...bb.....hhhh....
nnnhhnnnbbbb....hhiiihhh..
..........bbbbbbnnnhhnnnn.
...........bbb............
.....hhh..bbb.............
...hhiihhbbbb.............
...nnnnn.bbbb.............
........bbbbbb............
)");
    for (double x : {8., 52.}) p.Post(x, 12, 5, 39, 2.4, red);
    // The rope is as long as the gap between the posts, from x 8 to 52, and hangs below their tops
    // at 39.
    AddHolyRope(p, {8, 13.5, 34}, 44);
    AddFinials(p, p.Roof({2, -4, 58, 16}, 40, Swung(roofing::Bark(), 0)), 6);
    Fence(p, {{7, 12, 5}, {7, 29, 5}}, 5, red, 6);
    p.Put({2, 35, 0}, Shrub(season, 4));
    p.Before(true);
    // Depth grows with x and y, so the rail at x 53 is the near one and comes after Before(true),
    // while its twin at x 7 comes earlier.
    Fence(p, {{53, 12, 5}, {53, 29, 5}}, 5, red, 6);
    for (double x : {7., 53.}) p.Ball({x, 29, 11}, {1.5, 1.5, 1.8}, gold.Up(1));
    GardenLantern(p, {57, 35, 0});
    for (double x : {20., 38.}) p.AddPlace(0, {x, 37, 0}, Facing::Up);
    return p;
}

Plot TreasureHall() {
    Plot p(2, 2, ground::Gravel());
    p.Block({2, 2, 0, 38, 33, 2}, slab, paving);
    // Twelve stilts, 8 high from z 2, carry the floor at z 10.
    for (double x : {7., 16., 24., 33.})
        for (double y : {7., 17., 27.}) p.Tub({x, y, 2}, 8, 1.7, timber, timber);
    p.Block({3, 3, 10, 37, 31, 12}, beam, floorboards);
    const Box b = p.Block({6, 6, 12, 34, 27, 36}, {Grain::Logs, ramp::wood});
    // Only three corners get logs; the one at 6, 6 is out of sight. The step has to be odd: z 12,
    // 15, 18 change between even and odd, and so the long side of 2.5 changes between x and y. A
    // log is 2.4 high, which leaves a gap of .6.
    for (double z = 12; z < 34; z += 3)  // the logs cross at the corners
        for (V3 corner : {V3{6, 27, 0}, {34, 27, 0}, {34, 6, 0}}) {
            const double x = int(z) % 2 ? 2.5 : 1, y = 3.5 - x;
            p.Block({corner.x - x, corner.y - y, z, corner.x + x, corner.y + y, z + 2.4}, raw);
        }
    Facade f = Left(p, b);
    f.Panel(8, 0, 12, 16, gold.Up(-1));
    f.Panel(9, 0, 10, 15, gold);
    f.Art(11, 5, "..66..\n.6**6.\n666666\n.4..4.\n.4..4.");
    Stairs(p, 14, 26, 31, 12, 4, 2, raw);
    const Ridge top = p.Roof({0, 0, 40, 33}, 37, Swung(roofing::Glazed(ramp::gold), 9));
    // The same step along x and y brings the sign nearer to the eye without moving it sideways.
    p.Put((top.a + top.b) * .5 + V3{1, 1, 0}, Sign(R"(
.....9.....
..9.989.8..
..99uuu88..
.99uWvuY88.
.9uWvuuYY8.
99uuuuuYY88
.9uuuuYYR8.
..9YYYYR8..
.999988877.
...98877...
)"));
    p.AddPlace(0, {20, 34, 0}, Facing::Up);
    p.AddLoop("glitter", {32, 28, 66},
              {Picture::Typed("0"),
               Picture::Typed(".0.\n0W0\n.0.").WithOrigin({1, 1}),
               Picture::Typed("..0..\n..W..\n0WWW0\n..W..\n..0..").WithOrigin({2, 2}),
               {},
               {},
               {}});
    return p;
}

Plot Pagoda() {
    constexpr double STOREY = 16;
    Plot p(2, 2, ground::Gravel());
    p.Block({4, 4, 0, 36, 36, 4}, stone, paving);
    Stairs(p, 15, 25, 36, 4, 1, 3, slab);
    double peak = 0;
    for (int storey = 0; storey < 5; ++storey) {
        // Walls lose one unit on each side per storey and the eaves shrink with them. The first
        // storey fills z 4 to 25; the next begins at 25, where the last one ended, and so on up to
        // 89.
        const double half = 10 - storey, top = 25 + storey * STOREY, eaves = half + 6.5;
        const Box b =
            Walls(p, {20 - half, 20 - half, storey ? top - STOREY : 4, 20 + half, 20 + half, top}, plaster, red);
        for (Facade side : {Left(p, b), Right(p, b)}) {
            // Door or window is 6 wide in a wall of twice half, so it starts at half - 3. The red
            // posts stand right against it on both sides.
            side.Panel(half - 3, 0, 6, storey ? 9 : 13, storey ? slats : red_dark);
            for (double u : {half - 4, half + 3}) side.Panel(u, 0, 1, b.z1 - b.z0, red);
        }
        RoofShape roof = Swung(roofing::Glazed(ramp::slate));
        roof.low = .4;
        roof.high = storey < 4 ? .4 : .9;
        roof.lift = 3;
        roof.thick = 2;
        // The value is overwritten storey by storey, so after the loop it is the height of the
        // topmost ridge, on which the spire is set.
        peak = p.Roof({20 - eaves, 20 - eaves, 20 + eaves, 20 + eaves}, top, roof).a.z;
    }
    AddSpire(p, {20, 20, peak - 1}, 5);
    p.AddPlace(0, {20, 38, 0}, Facing::Up);
    return p;
}

Plot GreatBuddha() {
    Plot p(3, 3, ground::Gravel());
    p.Lay({22, 44, 38, 60}, ground::Flagstones());
    p.Block({5, 3, 0, 55, 45, 5}, stone, paving);
    // He looks at the viewer: `at` counts to the right of the picture, towards the eye, and up.
    const auto at = [](double right, double near, double up) {
        // From this, x minus y is 5 + right, and near changes only the sum. So right moves by
        // whole pixels across the picture and near only in depth: at(0, 0, z) is the point 28, 23.
        return V3{28 + (near + right) / 2, 23 + (near - right) / 2, up};
    };
    const auto limb = [&](V3 from, V3 to, double radius, const Finish& f) {
        p.Part();
        // Nine balls from end to end, both ends included. The radius has to exceed half the
        // distance between them, or the limb falls apart into beads.
        for (int i = 0; i <= 8; ++i) p.AddPuff(from + (to - from) * (i / 8.), {radius, radius, radius}, f);
    };
    Picture halo(56, 56, {28, 28});
    halo.Ellipse({-23, -23, 46, 46}, [](int x, int y) {
        // The half unit takes the middle of the pixel. From outside in come a gold rim, darker at
        // the lower right, a dark red ring, and 24 rays in two reds, as the sine changes its sign
        // 24 times in a turn.
        const double out = std::hypot(x + .5, y + .5);
        if (out > 20) return out > 21.5 && x + y > 0 ? GoldDark : Gold;
        return out > 18.5 ? RedDark : std::sin(std::atan2(y + .5, x + .5) * 12) > 0 ? Vermilion : Red;
    });
    p.Put(at(0, -22, 5), Moved(halo.Outlined(), {0, -47}));
    p.Tub(at(0, 2, 5), 5, 17, gold.Up(-1), gold);
    // Sixteen petals, since .3927 is a sixteenth of a full turn, on the edge of the seat with its
    // radius of 17.
    for (int petal = 0; petal < 16; ++petal)
        p.Ball(at(0, 2, 9) + V3{std::cos(petal * .3927), std::sin(petal * .3927), 0} * 17, {3.4, 3.4, 4.2},
               Plain(ramp::pink));
    const Finish gilt = gold.Up(1), robe = Plain(ramp::jade);
    for (double side : {-1., 1.}) limb(at(side * 18, 8, 16), at(side * -3, 18, 15), 5.5, robe);
    p.Ball(at(0, -2, 24), {12, 12, 13}, robe);
    p.Ball(at(0, 0, 38), {10.5, 10.5, 13}, gold);
    for (double side : {-1., 1.}) {
        limb(at(side * 4, -4, 44), at(side * 13, -2, 42), 5, robe);
        limb(at(side * 14, -2, 42), at(side * 18, 5, 28), 4.6, robe);
        limb(at(side * 11, 7, 46), at(side * 4, 15, 28), 2.6, robe);
    }
    limb(at(18, 6, 27), at(7, 19, 24), 3.4, robe);
    p.Ball(at(3, 21, 24), {4, 4, 2.4}, gilt);
    limb(at(-18, 6, 28), at(-15, 15, 34), 3.6, robe);
    p.Put(at(-15, 24, 37),
          Sign("..0.9..\n.00998.\n.09898.\n.09898.\n.09998.\n.099989\n.097989\n.099988\n.99987.\n..887.."));
    const V3 head = at(0, 3, 61);
    for (double side : {-1., 1.}) p.Ball(at(side * 12, 2, 57), {1.7, 1.7, 6}, gilt);
    p.Ball(head, {8.2, 8.2, 9}, gilt);
    for (int ring = 0; ring < 4; ++ring)  // curls
        for (int curl = 0; curl < 14 - ring * 3; ++curl) {
            const double turn = curl * 6.283 / (14 - ring * 3), radius = 7 - ring * 1.7;
            p.Ball(head + V3{std::cos(turn) * radius - 1, std::sin(turn) * radius - 1, 6.5 + ring * 2.2}, {2, 2, 2},
                   Plain(ramp::blue));
        }
    // The face is brought forward so that the curls and the head cannot cover it. The 12 along x
    // and y lower it by 12 pixels, and the 12 upwards makes up for that.
    p.Put(head + V3{12, 12, 12}, Picture::Typed(R"(
.......44.......
.6666..33..6666.
6....6....6....6
................
.6...6....6...6.
..666..7...666..
.......7........
.......77.......
................
.....6....6.....
......6666......
)")
                                     .WithOrigin({8, 2}));
    p.Tub({30, 48, 0}, 5, 3.5, ink.Up(1), Plain(ramp::stone));
    p.Before(true);
    for (double x : {12., 48.}) GardenLantern(p, {x, 53, 0});
    for (double x : {24., 37.}) p.AddPlace(0, {x, 55, 0}, Facing::Up);
    p.AddLoop("incense", {30, 48, 6}, Steam(12, Silk, Mist), 5);
    return p;
}

Plot MoonMirror() {
    Plot p(2, 2, ground::Gravel());
    p.Lay(ground::Pond({{20, 20, 17, 17}}, TileDeep, WaterDeep, BlueLight));
    p.Tub({18, 18, 0}, 4, 11, stone, slab);
    p.Tub({18, 18, 4}, 3, 8, Plain(ramp::purple, -1), Plain(ramp::purple));
    p.Block({15, 28, 0, 23, 40, 2}, slab, paving);
    Picture mirror(52, 56, {26, 52});
    // The discs are painted from large to small, and what stays uncovered is the frame. Those
    // shifted up and left leave a dark edge at the lower right and a bright spot on the glass.
    mirror.Disc(0, -27, 19, 19, GoldDark);
    mirror.Disc(-.6, -27.6, 18, 18, GoldLight);
    mirror.Disc(0, -27, 16, 16, GoldDeep);
    mirror.Disc(0, -27, 15, 15, TilePale);
    mirror.Disc(-1, -28, 14, 14, Frost);
    mirror.Disc(-3, -30, 11, 11, White);
    mirror.Draw(Picture::Typed(R"(
..O.O......
..O.O......
..OOO...OO.
.OOOOO..OO.
.OWOOO.O...
..OOOOO....
.OOOOO.....
OOOOOO.OOOO
OOOOOO..OO.
.OOO.OO.OO.
)"),
                {-6, -33});
    for (int stud = 0; stud < 12; ++stud)
        mirror.Put(int(std::floor(std::cos(stud * .5236) * 17.4)), int(std::floor(std::sin(stud * .5236) * 17.4)) - 27,
                   Red);
    for (Point cloud : {Point{-17, -12}, {17, -12}, {-11, -7}, {11, -7}, {-4, -4}, {4, -4}}) {  // it rests on clouds
        mirror.Disc(cloud.x + .5, cloud.y + 1, 5.5, 4, Purple);
        mirror.Disc(cloud.x, cloud.y, 5, 3.4, PurpleLight);
        mirror.Hline(cloud.x - 2, cloud.y - 2, 3, RosePale);
    }
    // The outline is drawn last, so that it runs round mirror and clouds as one shape.
    p.Put({20, 20, 7}, mirror.Outlined());
    p.Put({37, 4, 0}, Pampas(Season::Autumn));
    GardenLantern(p, {4, 36, 0});
    p.AddPlace(0, {19, 33, 2}, Facing::Up);
    // Six of the ten frames stay empty, a pause between two gleams. In the first four the stripe
    // is where x + y is -12, -4, 4 and 12, so it crosses from the upper left to the lower right.
    std::vector<Picture> gleam(10);
    for (int frame = 0; frame < 4; ++frame) {
        Picture& streak = gleam[std::size_t(frame)] = Picture(32, 32, {16, 16});
        streak.Ellipse({-14, -14, 28, 28},
                       [&](int x, int y) { return std::abs(x + y + 12 - frame * 8) < 2 ? GoldPale : Clear; });
    }
    // The height is that of the mirror's middle: its foot at 7 plus 27.
    p.AddLoop("gleam", {20, 20, 34}, gleam);
    return p;
}

}  // namespace art::chip
