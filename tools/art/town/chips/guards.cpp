// What stands against the night: lamps, the bow tower, charms and statues.
#include <cmath>

#include "tools/art/town/chips/defences.h"
#include "tools/art/town/extras.h"
#include "tools/art/town/parts.h"

namespace art::chip {
using namespace finish;
namespace {

// The fire point is shared: BowTower and TowerBrazier both set the brazier 9 below it, so the
// flame frames fit the tower.
constexpr V3 TOWER_FLOOR{10, 10, 20}, TOWER_FIRE{18, 2, 33};

// Adds three frames from `first` on, which the game lays over the darkened lamp: its panes alight, and a halo.
ChipSet WithLight(const Plot& lamp, Season season, V3 light, int radius, std::size_t first) {
    ChipSet set{lamp.Frame(season)};
    // Index 0 holds the lamp, and empty frames fill the gap up to the light: a first of 10 for the
    // street lamp leaves 1 to 9 empty, 1 for the stone lantern leaves none.
    set.resize(first);
    for (int flicker = 0; flicker < 3; ++flicker) {
        // Finds the panes by colour alone: the gold shades are kept and brightened, everything
        // else is cleared, so gold used elsewhere on a lamp would light up too. Flicker 1 is the
        // strongest, with Gold raised to GoldPale and the halo's radius one larger.
        const Picture panes = lamp.Frame().strata[0].picture.Mapped([&](Colour c) {
            return c == GoldLight || c == GoldPale ? GoldPale : c != Gold ? Clear : flicker == 1 ? GoldPale : GoldLight;
        });
        set.push_back({{{panes}, {Moved(Halo(radius + flicker % 2), lamp.InChip(light)), Stratum::Kind::Light}}});
    }
    return set;
}

// A paper charm on a post, and its circle on a piece of road. The post leaves room for fighters, but must stand before
// the fire that burns at the back corner when a house is there.
ChipSet CharmPost(const Ramp& colour, std::string_view emblem) {
    constexpr double FOOT = 6;
    ChipSet set;
    for (int charge = 0; charge < 3; ++charge) {
        Plot p(1, 1);
        p.walked_over = true;
        p.Lay([&](double x, double y) {
            // Polar coordinates around the middle of the plot. The ring spans radii 7.6 to 9.2;
            // the star is a wavy line with five points, its centre between 2.4 and 6.4, turned by
            // 2.1 / 5 = .42 radians with each charge.
            const double out = std::hypot(x - 10, y - 10), angle = std::atan2(y - 10, x - 10);
            const bool ring = std::fabs(out - 8.4) < .8;
            const bool star = std::fabs(out - 4.4 - 2 * std::cos(5 * angle + charge * 2.1)) < .9;
            return ring || star ? colour[2 + charge + (star && !charge)] : Clear;
        });
        p.Post(FOOT, FOOT, 0, 2, 5, slab);
        p.Post(FOOT, FOOT, 2, 17, 2, timber);
        p.Put({FOOT + 1.5, FOOT + 1.5, 5}, Sign("WWWW\nW33W\nWW3W\nW3WW\nW33W\nWWWW\nW33W\nSSSS"));
        Picture top = Sign(emblem);
        for (int i = 0; i < charge; ++i) top = top.Mapped(Lighter);
        p.Put({FOOT + 1, FOOT + 1, 16. + charge}, top);
        set.push_back(p.Frame());
        // Depths are written by index, so post and circle must stay strata 0 and 1. The post sorts
        // by its own foot, the circle by the top corner.
        set.back().strata[0].depth = p.InChip({FOOT, FOOT, 0});
        set.back().strata[1].depth = p.InChip({}) + Point{0, 1};  // the circle lies on the marks of the raiders' way
    }
    return set;
}

// The order carries meaning: from STAND on, CarveNio frees one arm for throwing, and SleepingNio
// stores its frames in this order. PATTERNS is the count, so it stays last.
enum Pattern { SIT, RISE, STAND, AIM, THROW, PATTERNS };
constexpr V3 NIO_SEAT{20, 20, 7};

struct Nio {
    Picture picture;  // from the top corner of his plot
    V3 hand, eyes[2];
};

// Builds the statue from balls on an empty plot, in a frame of his own: side, front and up from
// the seat, which at() turns into plot axes. One description thus serves all four facings. Hand
// and eyes come back in plot coordinates for the caller to convert.
Nio CarveNio(Pattern pattern, Facing facing) {
    const V3 ahead = facing == Facing::Down    ? V3{0, 1, 0}
                     : facing == Facing::Right ? V3{1, 0, 0}
                     : facing == Facing::Left  ? V3{-1, 0, 0}
                                               : V3{0, -1, 0};
    // Opposite facings share one sideways axis, so the throwing arm, at positive side, lies
    // towards -x or -y whichever way he looks.
    const V3 aside = ahead.x == 0 ? V3{-1, 0, 0} : V3{0, -1, 0};
    const auto at = [&](double side, double front, double up) {
        return NIO_SEAT + aside * side + ahead * front + V3{0, 0, up};
    };
    Plot p(2, 2);
    const Finish flesh = Plain(ramp::red), cloth = Plain(ramp::jade);
    const auto ball = [&](V3 middle, double wide, double thick, double high, const Finish& f) {
        p.Ball(middle, ahead.x == 0 ? V3{wide, thick, high} : V3{thick, wide, high}, f);
    };
    const auto limb = [&](V3 from, V3 to, double radius, const Finish& f) {
        p.Part();
        for (int i = 0; i <= 6; ++i) p.AddPuff(from + (to - from) * (i / 6.), {radius, radius, radius}, f);
    };
    const double hip = pattern == SIT ? 4 : pattern == RISE ? 9 : 14, chest = hip + 10;
    const double lean = pattern == THROW ? 3 : pattern == AIM ? -2 : 0;
    V3 hand;
    for (double side : {-1., 1.}) {
        const V3 knee = pattern == SIT ? at(9 * side, 5, 3) : at(6.5 * side, 2, hip * .55);
        limb(at(3 * side, 0, hip), knee, 3.8, cloth);
        limb(knee, pattern == SIT ? at(side, 8, 2) : at(7 * side, 2, 2.4), 2.7, flesh);
        const bool throws = side > 0 && pattern >= STAND;
        const V3 shoulder = at(8 * side, lean, chest + 2);
        // Both arms start with fists near the hips; the throwing arm is then overruled. Its fist
        // goes from 6 behind the seat's middle in AIM to 15 in front of it in THROW.
        V3 elbow = at(12 * side, lean, chest - 4), fist = at(8.5 * side, 5, hip + 3);
        if (throws && pattern != THROW) {
            elbow = at(13, lean - 1, chest + 4);
            fist = at(11, pattern == AIM ? -6 : 1, chest + 12);
        } else if (throws) {
            elbow = at(9, 8, chest + 2);
            fist = at(7, 15, chest + 1);
        }
        limb(shoulder, elbow, 3.2, flesh);
        limb(elbow, fist, 2.6, flesh);
        ball(elbow + (fist - elbow) * .65, 3, 3, 2.4, gold);
        ball(fist, 3, 3, 3, flesh);
        // The side at 1 must come last, because hand keeps the fist of the final pass and that is
        // the arm that throws.
        hand = fist;
    }
    ball(at(0, 0, hip + 1), 7, 5.5, 4.5, gold);
    ball(at(0, lean * .6, chest - 2), 7.5, 5.5, 7.5, flesh);
    for (int bead = 0; bead < 9; ++bead) {
        const double angle = (bead - 4) * .38;
        ball(at(6 * std::sin(angle), lean * .6 + 1 + 5 * std::cos(angle), chest + 4 - 6 * std::cos(angle)), 1.5, 1.5,
             1.5, Plain(ramp::purple));
    }
    for (int knot = 0; knot < 14; ++knot) {  // the scarf that floats behind his head
        const auto point = [&](int i) {
            return at(12 * std::cos(i * .2244), lean - 4, chest + 3 + 18 * std::sin(i * .2244));
        };
        if (pattern != SIT) limb(point(knot), point(knot + 1), 1.2, cloth.Up(1));
    }
    const V3 head = at(0, lean + (pattern == SIT ? 2 : 1), chest + (pattern == SIT ? 8 : 10));
    ball(head, 5.8, 5.8, 6.2, flesh.Up(1));
    ball(head + V3{0, 0, 8}, 2.4, 2.4, 2.8, Plain(ramp::soot, 1));
    ball(head + V3{0, 0, 5.6}, 3, 3, 1.2, gold);
    Picture picture = PictureOf(p);
    if (IsFront(facing)) {
        Picture face = Picture::Typed(pattern == SIT ? "11.....11\n..1...1..\n.........\n1..1.1..1\n.11...11.\n"
                                                       "....2....\n.........\n...111..."
                                                     : "11.....11\n.111.111.\nWWW1.1WWW\nWWkW.WkWW\n.WW.2.WW.\n"
                                                       ".........\n.1WWWWW1.\n.1111111.\n..WWWWW..");
        // The face is 9 wide, so -4 would centre it; -7 and -2 push it towards the side he looks
        // to.
        picture.Draw(face, Seen(head) + Point{facing == Facing::Down ? -7 : -2, -3});
    }
    return {picture, hand, {head + ahead * 4 + aside * 2.5, head + ahead * 4 - aside * 2.5}};
}

}  // namespace

// Three discs, each smaller and laid over the last, brighten towards the middle. The origin at
// radius + 1 keeps the widest inside the picture.
Picture Halo(int radius) {
    Picture halo(2 * radius + 2, 2 * radius + 2, {radius + 1, radius + 1});
    halo.Disc(0, 0, radius, radius * .9, WoodDeep);
    halo.Disc(0, 0, radius * .68, radius * .62, GoldDeep);
    halo.Disc(0, 0, radius * .38, radius * .36, Gold);
    return halo;
}

// The two lowest rows are the same in all three pictures, so the fire stays rooted while its tips
// move. The origin lies one row below them.
std::vector<Picture> Flames() {
    std::vector<Picture> flames;
    for (std::string_view rows : {"...4...\n...44..\n..454..\n.45854.\n.58985.\n4590954\n.59095.",
                                  ".4.....\n..4..4.\n..544..\n.45854.\n4589854\n4590954\n.59095.",
                                  ".....4.\n....4..\n.4.454.\n.45854.\n.589854\n4590954\n.59095."})
        flames.push_back(Picture::Typed(rows).WithOrigin({3, 7}));
    return flames;
}

ChipSet StreetLamp() {
    Plot p(1, 1);
    p.Post(10, 10, 0, 3, 5, slab);
    p.Post(10, 10, 3, 17, 2, red_dark);
    const Box b = p.Block({7, 7, 16, 13, 13, 27}, flame);
    for (Facade side : {Left(p, b), Right(p, b)}) {
        side.Panel(0, 0, 6, 1, dark);
        for (double u : {0., 5.}) side.Panel(u, 0, 1, 11, dark);
    }
    RoofShape roof = Hipped({.cover = Plain(ramp::slate), .edge = Plain(ramp::slate)});
    roof.thick = 1;
    roof.ridge_height = roof.lift = 0;
    p.Roof({5, 5, 15, 15}, 27, roof);
    p.Post(10, 10, 29, 33, 1.5, red_dark);
    return WithLight(p, Season::Summer, {10, 10, 19}, 14, 10);
}

ChipSet StoneLantern(Season season) {
    Plot p(1, 1);
    p.Block({5, 5, 0, 15, 15, 2}, slab.Up(-1), slab);
    p.Turn({10, 10, 2}, {{0, 3.5}, {2, 2.2}, {7, 2.2}, {9, 4.5}}, slab);
    p.Block({6, 6, 11, 14, 14, 13}, slab);
    const Box b = p.Block({7, 7, 13, 13, 13, 23}, slab);
    for (Facade side : {Left(p, b), Right(p, b)}) side.Panel(1, 1, 4, 5, flame);
    RoofShape roof = Hipped({.cover = slab, .edge = slab});
    roof.ridge_height = 0;
    roof.reach = 5;
    roof.lift = 2;
    p.Roof({4.5, 4.5, 15.5, 15.5}, 23, roof);
    p.Ball({10, 10, 29}, {1.8, 1.8, 2.4}, slab.Up(1));
    return WithLight(p, season, {10, 10, 15}, 18, 1);
}

Plot BowTower() {
    Plot p(1, 1, ground::Yard());
    p.turns = false;
    for (double x : {3., 17.})
        for (double y : {3., 17.}) p.Bar({x, y, 0}, {10 + (x - 10) * .8, 10 + (y - 10) * .8, 19}, 2.2, beam);
    p.Bar({17, 16, 3}, {16, 4, 14}, 1.4, timber);
    p.Bar({17, 4, 3}, {16, 16, 14}, 1.4, timber);
    for (double x : {7., 13.}) p.Bar({x, 19, 0}, {x, 16, 19}, 1, raw);
    for (double z = 3; z < 18; z += 4) p.Bar({7, 19 - z * .16, z}, {13, 19 - z * .16, z}, 1, raw);
    p.Block({2, 2, 18, 18, 18, 20}, timber, floorboards);
    for (double along : {2., 7.5, 13.})  // shields all around
        for (double side : {2., 17.})
            for (Box b : {Box{along, side, 19, along + 5, side + 1, 26}, {side, along, 19, side + 1, along + 5, 26}}) {
                p.Block(b, plaster, raw);
                for (Facade face : {Left(p, b), Right(p, b)}) face.Panel(0, 3, face.width, 2, Plain(ramp::blue));
            }
    Brazier(p, TOWER_FIRE - V3{0, 0, 9});
    // The brazier leaves its fire in p.fires; it is dropped here because TowerBrazier draws this
    // flame in frames of its own.
    p.fires.clear();
    // 40 is Bowman's eight aims of five frames each, and has to follow any change there.
    p.objects.push_back({"bowman", 0, 40, {.rest = 10}, 42});
    p.Put({2, 17, 24}, Streamer(ramp::red, 22, "W.W\n.W.")[0].Mirrored());
    return p;
}

ChipSet Bowman() {
    struct Aim {
        Facing facing;
        Point way;
    };
    // The aims go clockwise on the screen from the upper right, with y pointing down. Eight of
    // them share four facings, so the bow has to show the rest of the angle.
    constexpr Aim aims[] = {{Facing::Up, {8, -4}},    {Facing::Right, {9, 0}}, {Facing::Right, {8, 4}},
                            {Facing::Down, {-2, 6}},  {Facing::Down, {-8, 4}}, {Facing::Down, {-9, 0}},
                            {Facing::Left, {-8, -4}}, {Facing::Up, {3, -8}}};
    std::vector<Picture> frames;
    for (const Aim& aim : aims) {
        const Extra archer = Extra("archer", aim.facing).BareHanded();
        // The bow is held out towards the aim; `drawn` is how far its string is pulled back, in pixels.
        const auto holding = [&](const Picture& man, int drawn) {
            const Point grip{aim.way.x < 0 ? -10 : 10, aim.way.y / 2 - 10},
                nock = grip - Point{aim.way.x < 0 ? -drawn : drawn, 0};
            const int bent = aim.way.x < 0 ? 1 : -1;
            Picture bow(40, 36, {20, 28});
            for (int y = -8; y <= 8; ++y)
                bow.Put(grip.x + bent * y * y / 20, grip.y + y, std::abs(y) < 2 ? Gold : Vermilion);
            // An arrow shows only at the full draw of 8; ready, at 3, and loosed, at 2, have none.
            // The string is added after the outline so that it stays a thin line.
            if (drawn > 3) bow.Line(nock, nock + aim.way + Point{-bent * 2, 0}, WoodPale);
            bow = bow.Outlined();
            for (int end : {-8, 8}) bow.Line(grip + Point{bent * 3, end}, nock, Silk);
            return IsFront(aim.facing) ? Over(man, bow) : Over(bow, man);
        };
        const Picture ready = holding(archer.Offers(), 3);
        // The third frame of each aim is drawn and the fourth loosed, so aim 2, counted from 0, is
        // at full draw in frame 2 * 5 + 2 = 12.
        frames.insert(frames.end(), {ready, ready, holding(archer.Offers(), 8), holding(archer.Offers(), 2), ready});
    }
    Plot p = BowTower();
    p.AddObject("bowman", TOWER_FLOOR, frames, {.first = 0});
    return p.Develop();
}

ChipSet TowerBrazier() {
    Plot p(1, 1);
    Brazier(p, TOWER_FIRE - V3{0, 0, 9});
    // Only the first stratum of the brazier is kept for frame 0. Frames 1 to 3 are flames, with
    // halos growing from 11 to 13.
    ChipSet set{{{p.Frame().strata[0]}}};
    const Point at = p.InChip(TOWER_FIRE);
    for (int radius = 11; const Picture& flame : Flames())
        set.push_back({{{Moved(flame, at)}, {Moved(Halo(radius++), at - Point{0, 3}), Stratum::Kind::Light}}});
    return set;
}

Plot RoadGod() {
    Plot p(1, 1);
    p.turns = false;
    p.Block({3, 4, 0, 17, 16, 2}, slab.Up(-1), slab);
    p.Put({11, 11, 2}, Sign(R"(
......%%%%%Z......
....%%%%%%%ZZZ....
...%%%%%%%%ZZZX...
..99899899899877..
..%W%%%%W%%ZZWXX..
.%%WW%%%WW%ZZWWXX.
.%%XXXXZZXXXXZZXX.
.%X%%%%XX%%%%XZXX.
%%%V%%V%%V%%V%XXXX
%%%%%%%%%%%%%%XXXX
%%X%BB%XX%BB%XZXXX
%%Z4444ZZ4444ZZXXX
%%X4443XX4443XZXXX
%ZX%43%%%%43%XZXXV
%ZX%%%%ZZ%%%%XXXXV
ZZX%ZZZXXZZZZXXXVV
hZZXXXXXXXXXXXXVVn
hhhnXXXXXXXXVVVnnn
)"));
    p.Put({6, 18, 0}, Sign(".W.\nWWS\ncbb"));
    p.Put({18, 9, 0}, Sign("9.C\n.h.\n.t.\n.s."));
    return p;
}

Plot LionDog() {
    Plot p(1, 1);
    p.Block({4, 4, 0, 16, 16, 7}, stone, slab);
    p.Put({11, 11, 7}, Sign(R"(
..Z%..%Z.......
.Z%%%%%%ZX.....
Z%%%%%%%ZZX....
Z%V%%V%%ZXX..%.
%%%%%%%%ZZX.%%Z
Z%VVVV%%ZXX.%ZX
.ZWVVWZZXX.%%ZX
..444444XXX.ZX.
..%4443%ZZZXX..
..%%43%%ZZZXX..
..%%X%%ZZXZZX..
..%ZX%ZX%%ZXX..
.%%Z%%ZX%ZZXX..
)"));
    return p;
}

// Gives three frames, one for each charge, as do the two posts below; the emblem is passed at its
// dimmest, since CharmPost lightens it once or twice.
ChipSet FirePost() {
    return CharmPost(
        ramp::red, "....4....\n...44..4.\n..454.44.\n.4455454.\n445885544\n458998554\n458909854\n.4599954.\n..44444..");
}

ChipSet HealingPost() {
    return CharmPost(ramp::jade,
                     "....J....\n...JJI...\nJ..JlI..I\nJJ.JlI.II\nJlJJlIIJI\n.JlJlIJI.\n..JJIII..\nHHHIHHHHH");
}

ChipSet NumbingPost() {
    return CharmPost(ramp::gold,
                     "....0998\n...0998.\n..0998..\n.0999998\n0999998.\n...998..\n..998...\n.98.....\n.8......");
}

ChipSet SleepingNio() {
    constexpr std::size_t FIRST = 10, FACING_STEP = 10;
    Plot p(2, 2, ground::Flagstones());
    p.Block({4, 4, 0, 36, 36, 4}, stone, slab);
    p.Tub({20, 20, 4}, 3, 14, {Grain::Boards, ramp::stone}, slab);
    p.Block({16, 36, 0, 24, 39, 4}, boards.Up(1), lattice);
    // The empty seat is taken as frame 1 before the sleeper is put on the same plot; frame 0 is
    // held open for him and filled afterwards.
    ChipSet set{{}, p.Frame()};
    const V3 front{40, 40, 40};  // seen in the top corner of the plot, and before all of the seat
    p.Put(front, Over(CarveNio(SIT, Facing::Down).picture, Sign(".vv.\nvWvv\nvvvO\n.vO."), {-9, -7}));
    set[0] = p.Frame();
    for (Facing facing : {Facing::Up, Facing::Right, Facing::Down, Facing::Left}) {
        // Leaves gaps so that each facing starts at a round index: size 2 grows to 10, five
        // patterns make 15, and 15 + 10 - 5 = 20 starts the next. Up, Right, Down and Left begin
        // at 10, 20, 30 and 40.
        set.resize(set.size() < FIRST ? FIRST : set.size() + FACING_STEP - PATTERNS);
        for (int pattern = SIT; pattern < PATTERNS; ++pattern) {
            const Nio nio = CarveNio(Pattern(pattern), facing);
            // The seated figure gives both eyes as its points, the others a hand and one eye, so
            // the meaning of the first point depends on the pattern.
            set.push_back({.strata = {{Moved(nio.picture, p.InChip({}))}},
                           .points = {p.InChip(pattern == SIT ? nio.eyes[0] : nio.hand), p.InChip(nio.eyes[1])}});
        }
    }
    return set;
}

}  // namespace art::chip
