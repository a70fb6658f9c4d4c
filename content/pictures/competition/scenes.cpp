// Where the contests are held. The ground of each is calm, since all that matters happens on it.
#include <cmath>

#include "content/pictures/competition/competition.h"
#include "tools/art/base/chance.h"
#include "tools/art/interface/extras.h"
#include "tools/art/interface/marks.h"
#include "tools/art/interface/scenery.h"
#include "tools/art/interface/widgets.h"
#include "tools/art/people/cast.h"
#include "tools/art/town/plants.h"

namespace art::content {

namespace {

// The common ground layer of the scenes, in their full size. The bands end at row 60, and below
// them the plain Frost remains until a scene paints over it.
Picture FairSky() {
    Picture p(WIDTH, HEIGHT, {}, Frost);
    p.Draw(BandedSky(WIDTH, 60, {{0, WaterLight}, {24, Frost}}));
    for (Rect cloud : {Rect{8, 17, 34, 4}, {18, 14, 16, 4}, {98, 9, 40, 4}, {112, 12, 34, 4}}) Plate(p, cloud, White, 2);
    return p;
}

// Hung from a rope in broad stripes, as at every festival.
void PaintCurtain(Picture& p, Rect r, const Ramp& dye) {
    p.Fill(r, [&](int x, int y) {
        // Stripes count from the edge of the scene, not of the curtain. One that begins at x = 0
        // starts with dye, one at x = 8 with white.
        const Ramp& cloth = Wrap(x, 16) < 8 ? dye : ramp::white;
        return cloth[y < r.y + 3 || y == r.Bottom() - 1 ? 2 : 3];
    });
    // Covers the first row of the cloth, so two of the three shaded rows stay visible as the
    // shadow under the rope.
    p.Hline(r.x, r.y, r.w, WoodDeep);
}

// The foot is the first row below the posts: with 80 they fill rows 70 to 79.
void PaintRail(Picture& p, int left, int right, int foot, const Ramp& wood) {
    for (int y : {foot - 8, foot - 4}) {
        p.Hline(left, y, right - left, wood[4]);
        p.Hline(left, y + 1, right - left, wood[2]);
    }
    // Posts come after the bars, to stand in front of them. They are 16 apart from left + 7, so
    // over the full width of 160 the pattern runs on unbroken into a second scene beside it.
    for (int x = left + 7; x < right; x += 16) {
        p.Fill({x, foot - 10, 2, 10}, [&](int px, int py) { return py == foot - 10 ? Gold : wood[px == x ? 3 : 1]; });
    }
}

// The same seed strews the same strokes at each run. Taking the length off the width keeps a
// stroke from running out at the right, so the area has to be wider than one stroke.
void Strew(Picture& p, Rect r, int count, Colour colour, int length, int seed) {
    Dice dice(seed);
    for (int i = 0; i < count; ++i) {
        // Rolled before the row, in a statement of its own; swapping the two rolls would change
        // the whole pattern.
        const int x = r.x + dice.Roll(r.w - length);
        p.Hline(x, r.y + dice.Roll(r.h), length, colour);
    }
}

Picture Tassel(const Ramp& silk) {
    Picture p(7, 15, {3, 0});
    p.Vline(0, 0, 3, silk[2]);
    p.Disc(0.5, 4.5, 2, 2, silk[4]);
    // In C++ the remainder of -1 by 2 is -1, which still counts as true, so the threads alternate
    // on both sides of the middle.
    p.Fill({-2, 7, 5, 7}, [&](int x, int y) { return y == 7 ? Gold : silk[x % 2 ? 2 : 3]; });
    return p.Padded(1).Outlined();
}

Picture Streamer(const Ramp& cloth) {
    // The origin lies just below the last row, so the pole stands on the row where the streamer is
    // drawn.
    Picture p(9, 42, {0, 42});
    p.Vline(0, -42, 42, WoodDark);
    p.Hline(0, -40, 8, WoodDark);
    p.Fill({1, -39, 7, 24}, [&](int x, int y) {
        // Points at a distance of two steps from (4, -33), which form a small hollow diamond.
        const bool is_crest = std::abs(x - 4) + std::abs(y + 33) == 2;
        return is_crest || y == -19 ? White : cloth[x == 7 ? 2 : 3];
    });
    return p;
}

// A blind of split bamboo, rolled up under the beam.
void PaintBlind(Picture& p, Rect r) {
    p.Fill(r, [&](int x, int y) {
        // Woven bands, two columns wide and 13 apart, counted from the left edge of the blind so
        // that all blinds look alike.
        if ((x - r.x) % 13 < 2) return y % 4 == 1 ? GoldLight : LeafDark;
        // The last three rows take shades 3, 2 and 1 going down, which rounds the roll.
        return y >= r.Bottom() - 3 ? ramp::straw[r.Bottom() - y] : y % 2 ? Sand : Earth;
    });
    p.Draw(Tassel(ramp::red), {r.x + r.w / 2, r.Bottom() - 4});
}

// People stand 15 columns apart, beginning at left. Those with odd numbers wave and are one row
// higher, which breaks up the line.
void PaintOnlookers(Picture& p, int left, int foot, std::initializer_list<std::string_view> trades) {
    int i = 0;
    for (const std::string_view trade : trades) {
        const Pose pose = i % 2 ? Pose::Wave : Pose::Laugh;
        p.Draw(DrawFigure(LookOfTrade(trade), {pose, 0, Facing::Down}), {left + 15 * i, foot - i % 2});
        ++i;
    }
}

}  // namespace

// --- Sumo: the wrestlers meet at (80, 118), the audience sits at 75 -----------------------------------------------

Picture SumoRing() {
    constexpr int GROUND = 76, MOUND = 88, EDGE = 135;
    Picture p = FairSky();
    PaintHill(p, {30, 30}, 50, 60, {JadeLight, JadePale}, 3);
    PaintHill(p, {132, 33}, 46, 60, {JadeLight, JadePale}, 2);
    p.Draw(FarHall(30, 2, ramp::jade), {80, 53});
    // Comes after the hills and the hall, because it hides where they end.
    PaintCurtain(p, {0, 52, WIDTH, GROUND - 52}, ramp::red);
    p.Fill({0, GROUND, WIDTH, HEIGHT - GROUND}, [](int, int y) { return y < GROUND + 2 ? Bark : BarkLight; });

    // The lower corners lie outside the scene on purpose, so the mound fills its whole width at
    // the bottom.
    p.Polygon({{18, MOUND}, {142, MOUND}, {166, EDGE}, {-6, EDGE}}, Sand);
    p.Hline(18, MOUND, 124, Earth);
    p.Fill({0, EDGE, WIDTH, HEIGHT - EDGE}, [](int x, int y) { return y == EDGE || Wrap(x + y, 23) == 0 ? WoodDark : Bark; });
    const Rect ring{13, 96, 134, 37};  // of straw bales
    // One row lower than the bales, it shows beneath them as their shadow.
    p.Ellipse({ring.x, ring.y + 1, ring.w, ring.h}, GoldDeep);
    p.Ellipse(ring, [](int x, int y) {
        const double angle = std::atan2((y - 114) * 2.4, x - 80);
        // Floor, not a plain cast: a cast rounds toward zero and would make the step at angle 0
        // twice as wide. A full turn has about 163 steps, and each fifth is a dark tie, 33 in all.
        return Wrap(int(std::floor(angle * 26)), 5) == 0 ? GoldDark : GoldLight;
    });
    p.Ellipse(ring.Inset(4, 2), BarkLight);
    // Begins one row below the lighter ellipse but ends on the same row, so a thin light edge
    // remains at the top.
    p.Ellipse({ring.x + 4, ring.y + 3, ring.w - 8, ring.h - 5}, Earth);
    Strew(p, {36, 104, 88, 22}, 9, Paper, 5, 3);
    for (int x : {52, 106}) p.Fill({x, 104, 2, 21}, White);  // in a long bout, who is pushed behind his line loses
    return p;
}

// What is not painted stays transparent, since this lies over the ring and the wrestlers.
Picture SumoRoof() {
    Picture p(WIDTH, HEIGHT);
    p.Fill({0, 0, WIDTH, 10}, [](int x, int y) { return y == 9 ? WoodDeep : y == 8 ? Gold : ramp::bark[y % 3 == 2 || Wrap(x + y / 3 * 5, 11) == 0 ? 2 : 3]; });
    p.Fill({0, 10, WIDTH, 10}, [](int x, int y) {  // a purple drape, gathered up in swags
        // Half a sine wave for each 40 columns: the hem is at row 15 where x is 0, and at 19 where
        // x is 20. The drape is thus caught up at multiples of 40 and deepest halfway between.
        const int hem = 15 + int(4.5 * std::sin(Wrap(x, 40) * M_PI / 40));
        return y > hem ? Clear : y == hem ? Night : y == hem - 2 || y == 10 ? PurpleDark : Purple;
    });
    // At 20, 60, 100 and 140, the middle of each swag.
    for (int x = 20; x < WIDTH; x += 40) p.DrawFlat(BlossomShape(5), {x, 14}, White);
    p.Draw(Tassel(ramp::green), {4, 12});
    p.Draw(Tassel(ramp::white), {40, 12});
    p.Draw(Tassel(ramp::soot.Paler()), {120, 12});
    p.Draw(Tassel(ramp::red), {155, 12});
    // The two rails leave columns 49 to 111 open.
    PaintRail(p, 0, 49, 80, ramp::wood);
    PaintRail(p, WIDTH - 48, WIDTH, 80, ramp::wood);
    return p;
}

// --- Kemari: a tree stands at each corner of the court. The kickers stand from 73 to 127 --------------------------

Picture KemariCourt() {
    constexpr int WALL = 32, GROUND = 54;
    Picture p = FairSky();
    PaintHill(p, {120, 14}, 54, 40, {JadeLight, JadePale}, 2);
    p.Draw(FarHall(11, 3, ramp::slate), {40, 38});
    p.Fill({0, WALL, WIDTH, 6}, [](int x, int y) { return y == WALL ? TilePale : y == WALL + 5 ? TileDark : x % 4 ? TileLight : Tile; });
    p.Fill({0, WALL + 6, WIDTH, GROUND - WALL - 6}, [](int x, int y) {
        if (y >= GROUND - 4) return y == GROUND - 1 || (x + y / 2 * 5) % 10 == 0 ? StoneDark : Stone;
        // Pillars two columns wide stand at 17, 49, 81, 113 and 145, vermilion on the left and red
        // on the right.
        return (x + 15) % 32 < 2 ? ((x + 15) % 32 ? Red : Vermilion) : y < WALL + 8 ? Plaster : Silk;
    });
    p.Fill({0, GROUND, WIDTH, HEIGHT - GROUND}, Grass);
    Strew(p, {0, GROUND + 1, WIDTH, HEIGHT - GROUND - 1}, 90, GrassLight, 2, 5);
    p.Polygon({{23, 57}, {137, 57}, {164, 137}, {-4, 137}}, BarkLight);
    // Drawn slightly smaller over the lighter shape, which leaves a border around the court.
    p.Polygon({{24, 58}, {136, 58}, {162, 136}, {-2, 136}}, Earth);
    p.Ellipse({26, 72, 108, 54}, Sand);
    p.Ellipse({27, 73, 106, 52}, Earth);
    p.Vline(80, 66, 66, Sand);  // between left and right
    Strew(p, {20, 62, 120, 70}, 12, RoseLight, 2, 8);
    // The two far trees; the near two are in KemariBoughs, to be laid over the kickers.
    p.Draw(CherryTree(Season::Spring).day, {10, 62});
    p.Draw(Willow(Season::Summer).day, {150, 62});
    return p;
}

Picture KemariBoughs() {
    Picture p(WIDTH, HEIGHT);
    // The trunks are rooted below the last row, 139, and beside the scene, so just the upper parts
    // reach into it.
    p.Draw(MapleTree(Season::Autumn).day, {-2, 158});
    p.Draw(PineTree(Season::Summer).day, {162, 160});
    return p;
}

// --- Poetry: the judge sits at (80, 90), the poets from 100 to 127. Poems hang before the upper half --------------

Picture PoetryHall() {
    constexpr int SCREEN = 40, FLOOR = 84;
    Picture p = FairSky();
    PaintHill(p, {84, 22}, 70, 50, {JadeLight, JadePale}, 5);
    for (int x : {26, 136}) p.Draw(CherryTree(Season::Spring, x > 80).day, {x, 58});
    // Made tall enough to reach the bottom of the scene; the floor then covers it from row 84.
    p.Draw(GoldScreen(WIDTH - 8, HEIGHT - SCREEN, HEIGHT - FLOOR), {4, SCREEN});
    p.Hline(4, SCREEN - 1, WIDTH - 8, RedDeep);
    p.Hline(4, SCREEN, WIDTH - 8, PurpleDark);
    p.Fill({0, FLOOR, WIDTH, HEIGHT - FLOOR}, [](int x, int y) {
        const int row = (y - FLOOR) % 14;
        // Mats lie in rows of 14, the last row of each being a seam. Joints are 53 columns apart
        // and shift by 26 from row to row: at 0, 53 and 106 in the first, at 27, 80 and 133 in the
        // second.
        return row == 13 ? Leaf : y == FLOOR || Wrap(x + (y - FLOOR) / 14 * 26, 53) == 0 ? Grass : GrassLight;
    });
    // Three blinds, at 3, 55 and 107, with two open columns between neighbours.
    for (int x = 3; x < WIDTH - 4; x += 52) PaintBlind(p, {x, 5, 50, 13});
    p.Fill({0, 0, WIDTH, 5}, [](int x, int y) { return y == 2 && x % 26 == 2 ? Gold : ramp::red[y == 4 ? 1 : y == 0 ? 3 : 2]; });
    // The shades run 3, 2, 2, 1 from left to right, which makes the pillar look round. It comes
    // after the blinds and the screen and ends two rows down on the floor.
    for (int x : {0, WIDTH - 4}) p.Fill({x, 0, 4, FLOOR + 2}, [&](int px, int) { return ramp::red[3 - (px - x + 1) / 2]; });

    Bevel(p, {64, 83, 32, 11}, GrassPale, GrassPale, Leaf, 1);  // the judge's mat, with its brocade edge
    p.Fill({64, 92, 32, 3}, [](int x, int) { return x % 3 ? White : Ink; });
    p.Polygon({{44, 104}, {116, 104}, {120, 120}, {40, 120}}, RedDark);  // felt for the two who recite
    // One column narrower at each side and one row shorter, so the dark felt shows as a rim
    // everywhere but at the top.
    p.Polygon({{45, 104}, {115, 104}, {119, 119}, {41, 119}}, Red);
    return p;
}

// --- The race: hooves fall at 79, 96, 113 and 129 -----------------------------------------------------------------

Picture RaceCourse(Stretch stretch) {
    // Sky, hills, meadow, rail and track are the same for all stretches, and the repeating
    // patterns of rail and track have periods that divide 160. Keep to both, or a break will show
    // where one stretch meets the next.
    constexpr int MEADOW = 50, TRACK = 72, NEAR_SIDE = 135;
    Picture p = FairSky();
    PaintHill(p, {40, 24}, 56, 56, {JadeLight, JadePale}, 3);
    PaintHill(p, {122, 31}, 44, 56, {JadeLight, JadePale}, 2);
    p.Fill({0, MEADOW, WIDTH, TRACK - MEADOW}, [](int, int y) { return y < MEADOW + 5 ? (y == MEADOW ? Frost : WaterLight) : Grass; });
    Strew(p, {0, MEADOW + 2, WIDTH, 2}, 7, White, 4, 1);
    Strew(p, {0, MEADOW + 7, WIDTH, 14}, 26, GrassLight, 2, 2);

    if (stretch == Stretch::Middle) {
        p.Draw(CherryTree(Season::Spring).day, {34, 58});
        p.Draw(PineTree(Season::Summer).day, {118, 57});
        PaintOnlookers(p, 68, 66, {"farmer", "child_with_a_top"});
    } else {
        const bool is_goal = stretch == Stretch::Goal;
        PaintCurtain(p, {8, 40, 144, 19}, is_goal ? ramp::red : ramp::blue);
        // The poles cover both ends of the curtain, so they are drawn after it.
        for (int x : {7, 151}) p.Fill({x, 37, 2, 23}, WoodDark);
        if (is_goal) PaintOnlookers(p, 18, 66, {"court_lady", "courtier", "monk", "tea_girl", "old_man", "priestess"});
        else PaintOnlookers(p, 106, 66, {"guard", "dancer", "carpenter"});
        // Both choices must be arrays of the same length to have a common type. The streamers
        // stand clear of the onlookers: at the goal these end at 93, and at the start they begin
        // at 106.
        for (int x : is_goal ? std::array{108, 143} : std::array{20, 52}) p.Draw(Streamer(is_goal ? ramp::purple : ramp::red), {x, 66});
    }
    // After the onlookers, who stand behind it.
    PaintRail(p, 0, WIDTH, 69, ramp::plaster);

    p.Fill({0, TRACK - 2, WIDTH, HEIGHT - TRACK + 2}, [](int x, int y) {
        // The near edge of the grass is ragged: in three columns out of eight it begins at row
        // 136, in the others at 135. Rows up to 136 are the darker Leaf and those below are Grass.
        if (y < TRACK - 1 || y >= NEAR_SIDE + (Wrap(x, 8) < 3)) return y < TRACK || y <= NEAR_SIDE + 1 ? Leaf : Grass;
        // The lanes are 17 rows apart, and each line lies six rows below the hooves of its lane.
        const bool is_line = y == 85 || y == 102 || y == 119;
        return is_line && Wrap(x, 16) < 10 ? Paper : Sand;
    });
    Strew(p, {0, TRACK + 1, WIDTH, NEAR_SIDE - TRACK - 3}, 22, BarkLight, 3, 4);
    // Last, to cross the dashes of the lanes. It stands in the same column as the pole of the
    // second streamer.
    if (stretch == Stretch::Start) p.Fill({52, TRACK - 1, 2, NEAR_SIDE - TRACK + 1}, White);
    return p;
}

}  // namespace art::content
