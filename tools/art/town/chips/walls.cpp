// The ring around the town, and the ways through it and over the river.
#include <cmath>

#include "tools/art/town/chips/defences.h"
#include "tools/art/town/parts.h"

namespace art::chip {
using namespace finish;
namespace {

constexpr double WALL_HEIGHTS[] = {13, 16, 19};

RoofSkin CopingOf(int grade) {
    RoofSkin boards = roofing::Boards();
    boards.cover = {Grain::Boards, ramp::bark};
    return grade == 0 ? boards : grade == 1 ? roofing::Tiles() : roofing::Glazed();
}

// A stretch of wall along x, in the middle of its row.
Model Stretch(int grade, double from, double to) {
    Plot p(1, 1);
    const double height = WALL_HEIGHTS[grade], foot = 2 + 2.5 * grade;
    p.Block({from, 6, 0, to, 14, foot}, grade ? stone : slab);
    const Box b = p.Block({from, 7, foot, to, 13, height}, grade ? plaster : Finish{Grain::Planks, ramp::earth, 2});
    Facade side = Left(p, b);
    if (grade == 1) side.Panel(0, 2, side.width, 1, Plain(ramp::slate, 1));
    if (grade == 2) side.Panel(0, 0, side.width, 1, red);
    for (double x = -16; x < to; x += grade == 2 ? 10 : 20)
        if (x > from) side.Panel(x - from, 0, 2, height - foot, grade ? red : beam);
    RoofShape coping = Gabled(CopingOf(grade), 'x', .55);
    coping.lift = coping.inset = 0;
    coping.ridge_height = 0;
    p.Roof({from, 5, to, 15}, height, coping);
    p.Block({from, 9, height + 2, to, 11, height + 4}, Plain(coping.skin.crest.ramp, coping.skin.crest.lift));
    return p;
}

enum Arm { LEFT = 1, RIGHT = 2, UP = 4, DOWN = 8 };

// Towards the back a piece is cut out of a longer wall, so that no outline parts it from its neighbour. Towards the
// front it ends with a face, which shows where the wall is broken.
ChipFrame WallPiece(Season season, int grade, int arms) {
    Plot p(1, 1, ground::Lawn(season));
    p.walked_over = true;
    if (arms & (LEFT | RIGHT)) p.Add(Stretch(grade, arms & LEFT ? -CELL : 12, arms & RIGHT ? CELL : 8));
    if (arms & (UP | DOWN)) p.Add(Stretch(grade, arms & UP ? -CELL : 12, arms & DOWN ? CELL : 8).Turned());
    if (arms & DOWN) p.neighbours = Stretch(grade, CELL, 2 * CELL).Turned();
    if (arms != (LEFT | RIGHT) && arms != (UP | DOWN)) {
        const double height = WALL_HEIGHTS[grade] + 9;
        p.Block({4, 4, 0, 16, 16, 3 + 3. * grade}, stone, slab);
        const Box b = Walls(p, {5, 5, 3, 15, 15, height}, grade ? plaster : clay.Up(2), grade ? red : beam);
        if (grade)
            for (Facade side : {Left(p, b), Right(p, b)}) side.Panel(3, height - 12, 4, 4, slats);
        const Ridge top = p.Roof({2.5, 2.5, 17.5, 17.5}, height, Hipped(CopingOf(grade)));
        p.Post(10, 10, top.a.z - 2, top.a.z + 1 + grade, 2, grade ? gold : timber);
    }
    // The shadow of the lowest wall would reach out of its cell as a mere line.
    const double widest = grade == 0 && arms == (UP | DOWN) ? CELL : 1e9;
    return p.Frame(season, {arms & LEFT ? 0 : -1e9, arms & UP ? 0 : -1e9, arms & RIGHT ? CELL + .5 : widest,
                            arms & DOWN ? CELL + .5 : 1e9});
}

// The street passes between x = 20 and 40. The doors are object 0: open and shut in frames 1 and 2, and again in 4
// and 5 for the turned gate.
Plot Gateway(double door_height, const Finish& wood, const Paving& street) {
    Plot p(3, 1, ground::Yard());
    p.walked_over = true;
    p.turned_frame = 3;
    p.Lay({20, 0, 40, 20}, street);
    Model open, shut;
    const auto studded = [&](Facade leaf) {
        leaf.Panel(0, 0, 1, door_height, wood.Up(-2));
        for (double v : {3., 10., 17.}) leaf.Art(2, v, "9.9.9.9");
    };
    for (double x : {20., 30.}) studded(Left(shut, shut.AddBox({x, 9, 0, x + 10, 11, door_height}, wood)));
    for (double x : {20., 39.}) studded(Right(open, open.AddBox({x, 1, 0, x + 1, 10, door_height}, wood)));
    const V3 hinge{30, 10, 0};
    const auto hung = [&](const Model& doors) { return Moved(PictureOf(doors), Point{} - Seen(hinge)); };
    p.AddObject("doors", hinge, {hung(open), hung(shut), {}, hung(open), hung(shut)}, {.rigid = true});
    return p;
}

ChipSet Bridge(const Finish& rail, const Finish& caps, Season season) {
    constexpr Finish snow = Plain({{TileLight, TilePale, Frost, White, White, White}});
    ChipSet set;
    for (int piece = 0; piece < 4; ++piece) {
        const bool first = piece == 1 || piece == 3, last = piece == 1 || piece == 2;
        const auto height = [&](double x) {
            const double to_end = std::min(first ? x : CELL, last ? CELL - x : CELL);
            return 5 * std::sin(std::min(1., to_end / 7) * 1.5708);
        };
        Plot p(1, 1);
        const auto side = [&](double y) {
            std::vector<V3> way;
            for (double x = first ? 0 : -CELL; x <= CELL; ++x) way.push_back({x, y, height(x) - 1.5});
            p.Part();
            p.Beam(way, 1.5, 2.5, rail.Up(-1));
            for (V3& at : way) at.z += 6.5;
            p.Beam(way, 1.2, 1.4, rail);
            for (V3& at : way) at.z += 1.2;
            if (season == Season::Winter) p.Beam(way, 1.6, 1, snow);
            for (double x : {first ? 1. : 3., 10., last ? 19. : 17.}) {
                const bool end = x == 1 || x == 19;
                p.Pole(x, y, x == 10 ? -2 : height(x), height(x) + (end ? 8 : 6), end ? 2 : 1.4, rail);
                if (end) p.Ball({x, y, height(x) + 9}, {1.5, 1.5, 1.8}, caps);
            }
        };
        for (double x = first ? 0 : -CELL; x < CELL; ++x)
            p.Quad({x, 2, height(x)}, {x + 1, 2, height(x + 1)}, {x + 1, 18, height(x + 1)}, {x, 18, height(x)},
                   Aspect::Top, {Grain::Boards, ramp::wood}, {x, 0, x + 1, 16});
        for (double x = first ? 0 : -CELL; x < CELL && season == Season::Winter; ++x)  // feet clear the middle
            for (double y : {2., 13.})
                p.Quad({x, y, height(x) + .3}, {x + 1, y, height(x + 1) + .3}, {x + 1, y + 5, height(x + 1) + .3},
                       {x, y + 5, height(x) + .3}, Aspect::Top, snow, {x, 0, x + 1, 5});
        side(2);
        p.Before(true);
        side(18);
        ChipFrame frame = p.Frame(Season::Summer, {first ? -1e9 : 0, -1e9, last ? 1e9 : CELL + .5, 1e9});
        // Whoever is on the bridge is before its floor.
        frame.strata[0].depth = Point{CHIP_WIDTH / 2, -1};
        set.push_back(frame);
    }
    return set;
}

}  // namespace

ChipSet TownWall(Season season) {
    constexpr int ALONG_X = LEFT | RIGHT, ALONG_Y = UP | DOWN, GRADE_STEP = 20;
    constexpr int shapes[] = {ALONG_X, ALONG_Y, LEFT | UP, RIGHT | DOWN, LEFT | DOWN, RIGHT | UP};
    constexpr int shape_of_frame[] = {0, 1, 0, 1, 2, 3, 4, 5, 2, 3, 4, 5};
    ChipSet set;
    for (int grade = 0; grade < 3; ++grade) {
        ChipSet pieces;
        for (int arms : shapes) pieces.push_back(WallPiece(season, grade, arms));
        set.resize(std::size_t(grade * GRADE_STEP));
        for (int shape : shape_of_frame) set.push_back(pieces[std::size_t(shape)]);
    }
    return set;
}

Plot WoodenGate() {
    Plot p = Gateway(24, boards, ground::Yard());
    p.Add(Stretch(0, 0, 18));
    p.Post(18.5, 10, 0, 31, 4, beam);
    p.Bar({18.5, 18, 0}, {18.5, 11, 18}, 2, timber);
    p.Before(true);
    p.Add(Stretch(0, 42, 60));
    p.Post(41.5, 10, 0, 31, 4, beam);
    p.Bar({41.5, 18, 0}, {41.5, 11, 18}, 2, timber);
    p.Block({13, 9, 25, 47, 12.5, 28}, raw);
    RoofShape roof = Thatched(0);
    roof.ridge_height = 2;
    p.Roof({10, 2, 50, 17}, 35, roof);
    Facade(p, {21, 13, 21}, Aspect::Left, 18).Curtain(0, 0, 18, 8, 0, ramp::blue, ".WW.\nWWWW\n.WW.");

    for (double x : {10., 52.}) Brazier(p, {x, 17.5, 0});
    return p;
}

Plot VermilionGate() {
    Plot p = Gateway(25, {Grain::Boards, ramp::red}, ground::Flagstones());
    for (double x : {0., 40.}) {
        p.Before(x > 0);
        p.Block({x, 3, 0, x + 20, 16, 4}, stone, slab);
        const Box b = Walls(p, {x + 1, 5, 4, x + 19, 14, 35}, plaster, red);
        Left(p, b).Panel(4, 8, 10, 11, green_lattice);
        for (double u : {0., 16.}) Left(p, b).Block(u, 0, 2, 31, 1, red);
    }
    p.Block({1, 5, 28, 59, 15, 31}, red);
    p.Block({19, 6, 31, 41, 14, 35}, plaster);
    const Ridge top = p.Roof({-3, -1, 63, 20}, 38, Swung(roofing::Glazed(ramp::slate), 7));
    for (V3 end : {top.a, top.b}) p.Post(end.x, end.y, end.z, end.z + 4, 3, gold);
    for (double x : {17., 43.}) Lantern(p, {x, 18, 28}, ramp::gold);
    for (double x : {8., 53.}) Brazier(p, {x, 18, 0});
    return p;
}

Plot PhoenixGate() {
    Plot p = Gateway(25, {Grain::Boards, ramp::red}, ground::Flagstones());
    for (double x : {0., 40.}) {
        p.Before(x > 0);
        p.Block({x, 2, 0, x + 20, 16, 11}, stone, slab);
        const Box b = Walls(p, {x + 1, 4, 11, x + 19, 15, 35}, plaster, red);
        Left(p, b).Art(6, 5, ".8888.\n893398\n839938\n839938\n893398\n.8888.");
        for (double u : {0., 16.}) Left(p, b).Block(u, 0, 2, 24, 1, red);
    }
    p.Block({1, 4, 28, 59, 16, 31}, red);
    p.Block({19, 5, 31, 41, 15, 35}, gold);
    RoofShape skirt = Swung(roofing::Glazed());
    skirt.high = .5;
    p.Roof({-3, -2, 63, 20}, 37, skirt);
    const Box hall = p.Block({9, 4, 40, 51, 14, 58}, slats);
    for (Facade side : {Left(p, hall), Right(p, hall)})
        for (double u = 0; u < side.width; u += 8) side.Panel(u, 0, 2, 18, red);
    Railing(p, {7, 2, 0, 53, 16, 0}, 40, 5, red);
    const Ridge top = p.Roof({3, -2, 57, 20}, 59, Swung(roofing::Glazed(), 7));
    for (V3 end : {top.a, top.b}) p.Post(end.x, end.y, end.z, end.z + 3, 3, gold);
    p.Put({30, 10, top.a.z - 1}, Sign(R"(
....44..........9..9.
...909.........98.98.
.77998....09..98.98.9
...998...0998.9898.98
...998..09988988.898.
...9998099887888987..
...09999988778877....
....9999887788.......
.....998887..........
......8.7............
......8.7............
)"),
          true);
    for (double x : {17., 43.}) Lantern(p, {x, 18, 27});
    for (double x : {8., 53.}) Brazier(p, {x, 18, 0});
    return p;
}

ChipSet WardGate() {
    ChipSet set;
    for (bool shut : {false, true}) {
        Plot p(1, 1);
        const auto leaf = [&](V3 from, V3 to) { Fence(p, {from, to}, 17, raw, 3); };
        p.Post(1, 10, 0, 28, 2.5, timber);
        if (!shut) leaf({1, 1, 0}, {1, 8, 0});
        p.Before(true);
        if (shut) {
            leaf({3, 10, 0}, {17, 10, 0});
            p.Block({2, 11, 8, 18, 12, 10}, red);
        } else {
            leaf({19, 1, 0}, {19, 8, 0});
        }
        p.Post(19, 10, 0, 28, 2.5, timber);
        p.Roof({-2, 6.5, 22, 13.5}, 28, Gabled(roofing::Tiles(), 'x', .7));
        Lantern(p, {19, 13, 24}, ramp::gold);
        set.push_back(p.Frame());
    }
    return set;
}

ChipSet RedBridge(Season season) { return Bridge(red, gold.Up(1), season); }
ChipSet PlankBridge() { return Bridge(beam, raw, Season::Summer); }

ChipSet ClearingFence() {
    constexpr V3 corners[] = {{0, 0, 0}, {20, 0, 0}, {20, 20, 0}, {0, 20, 0}};
    ChipSet set;
    for (int side = 0; side < 4; ++side) {
        const V3 from = corners[side], to = corners[(side + 1) % 4], up{0, 0, 7};
        Plot p(1, 1);
        for (V3 at : {from, to}) p.Post(at.x, at.y, 0, 10, 1.5, raw);
        p.Part();
        p.Beam({from + up, (from + to) * .5 + up * .75, to + up}, .8, 1.2, red);
        for (double along : {.3, .7})
            p.Put(from + (to - from) * along + V3{1, 1, 2}, Picture::Typed("W.\nWW\n.W\nWS").WithOrigin({1, 4}));
        set.push_back({{p.Frame().strata[0]}});
    }
    return set;
}

}  // namespace art::chip
