/*
 * Builds garden plots, each by a function that lays the ground, adds solid parts and sprites,
 * marks the places where people stand and returns the finished Plot. Coordinates are plot units
 * with z up, so whatever stands on a deck or roof repeats the height of what carries it. Ground
 * layers cover the ones laid before them. AviaryGarden and BirdFeed belong together: the garden
 * only declares the feed by its frame count, and BirdFeed draws those frames along a path between
 * two shared constants.
 */
#include <cmath>

#include "tools/art/base/chance.h"
#include "tools/art/town/chips/pastimes.h"
#include "tools/art/town/extras.h"
#include "tools/art/town/parts.h"
#include "tools/art/town/plants.h"

namespace art::chip {
using namespace finish;
namespace {

// FEEDER is a place in the garden and the start of the throw, FEED the spot it is thrown towards.
// AviaryGarden and BirdFeed both read them, so person, doves and grain move together.
constexpr V3 FEEDER{20, 40, 0}, FEED{38, 40, 0};  // in the aviary garden

Paving Trodden(Season season) { return season == Season::Winter ? ground::Of(StoneLight) : ground::Yard(); }

// The dark disc goes down first, .8 further along x and y, so the light one leaves only a sliver
// of it as an edge. Swapped, the dark disc would cover the stone.
void AddSteppingStones(Plot& p, std::initializer_list<V3> stones) {
    for (V3 at : stones) {
        p.Lay(ground::Round(at.x + .8, at.y + .8, 3, ground::Of(StoneDark)));
        p.Lay(ground::Round(at.x, at.y, 3, ground::Of(StoneLight)));
    }
}

// A clipped hedge along the two far sides.
void AddHedge(Plot& p) {
    p.Block({0, 0, 0, p.wide * CELL - 1, 3, 7}, leaves);
    p.AddBox({0, 3, 0, 3, p.deep * CELL - 1, 7}, leaves);
}

void AddLilies(Plot& p, std::initializer_list<V3> places) {
    for (V3 at : places) p.Put(at, Picture::Typed("...D..\n.iCDC.\nijiiih\n.hh.h.").WithOrigin({3, 3}));
}

// The fan is two full ellipses whose colour functions give Clear below row -3, which leaves just
// their upper parts. The outline comes last so that it follows the joined shape of fan, eyes and
// body.
Picture Peacock() {
    Picture tail(26, 22, {13, 20});
    tail.Ellipse({-11, -18, 22, 22}, [](int, int y) { return y > -3 ? Clear : Jade; });
    tail.Ellipse({-7, -14, 14, 14}, [](int, int y) { return y > -3 ? Clear : JadeLight; });
    for (Point eye : {Point{-10, -7}, {-8, -13}, {-4, -16}, {2, -16}, {6, -13}, {8, -7}})
        tail.Draw(Picture::Typed("99\nt9"), eye);
    tail.Draw(Picture::Typed("..9..\n..$t.\n.8Wt.\n..$t.\n..$t.\n.$$tt\n.$tts\n..ts.\n..7.7"), {-3, -9});
    return tail.Outlined();
}

}  // namespace

Plot TalkingGreen(Season season) {
    Plot p(2, 2, ground::Lawn(season));
    p.Lay(ground::Round(22, 24, 13, Trodden(season)));
    AddSteppingStones(p, {{22, 37, 0}, {36, 24, 0}});
    p.Put({8, 8, 0}, Upright(MapleTree(season, 1)));
    AddHedge(p);
    p.Posts({21, 7, 33, 11}, 0, 4, 1.5, timber);
    p.Block({19, 6, 4, 35, 12, 5.5}, red);
    p.Put({31, 10, 6}, Sign(".I.\nIIH"));
    GardenLantern(p, {8, 33, 0});
    p.Put({37, 36, 0}, Reeds(season), true);
    p.AddPlace(0, {30, 24, 0}, Facing::Left);
    p.AddPlace(1, {15, 24, 0}, Facing::Right);
    return p;
}

Plot PettingYard(Season season) {
    Plot p(2, 2, ground::Lawn(season));
    p.Lay(ground::Round(24, 26, 13, Trodden(season)));
    Fence(p, {{1, 39, 0}, {1, 1, 0}, {39, 1, 0}}, 8, raw, 9.5);
    const Box hutch = p.Block({3, 3, 0, 17, 13, 14}, {Grain::Boards, ramp::red});
    Left(p, hutch).Art(3, 0, "..WWWW..\n.WaaaaW.\nWaaaaaaW\nWaaaaaaW\nWaaaaaaW\nWaaaaaaW\nWa9a8aaW\nW989889W");
    p.Roof({.5, 1, 19.5, 15}, 14, Thatched(0, 'y'));
    p.Put({10, 12, 23}, Sign("......ji\n.....jih\n...55oh.\n..55o4..\n.5oo4...\n5o4.....\n4......."));
    p.Ball({36, 4, 1}, {3, 3, 5}, gold);
    p.Put({23, 5, 0}, Sign(".99..\n8k9..\n.9999\n.998."));
    p.Before(true);
    // The far sides are fenced before Before(true) and the near ones after it, so keep each on its
    // side of that call. Along y 39 the pieces stop at x 28 and x 13, leaving an opening 15 wide.
    Fence(p, {{39, 1, 0}, {39, 39, 0}, {28, 39, 0}}, 6, raw, 9.5);
    Fence(p, {{1, 39, 0}, {13, 39, 0}}, 6, raw, 12);
    p.AddPlace(0, {21, 31, 0}, Facing::Left);
    p.AddPlace(0, {31, 24, 0}, Facing::Up);
    p.AddObject("goat: waits, is stroked", {8, 29, 0}, animal::Goat());
    p.AddObject("rabbit: waits, is stroked", {29, 13, 0}, animal::Rabbit());
    return p;
}

Plot FishingPavilion() {
    Plot p(2, 2, ground::Gravel());
    p.Lay(ground::Pond({{20, 25, 17, 12}, {29, 16, 8, 12}}));
    p.Posts({4, 4, 23, 20}, 0, 3, 2, red_dark);
    p.Block({2, 2, 2, 25, 21, 4}, red_dark, floorboards);
    p.Posts({4, 3, 21, 11}, 4, 31, 1.8, red);
    Left(p, p.Block({4, 3, 4, 21, 4, 30}, plaster)).Panel(2, 6, 13, 16, {Grain::Planks, ramp::gold});
    Railing(p, {3, 3, 0, 24, 3.1, 0}, 4, 5, red);
    Fence(p, {{24, 3, 4}, {24, 12, 4}}, 5, red, 4.5);
    const Ridge top = p.Roof({0, -2, 25, 15}, 32, Swung(roofing::Bark()));
    p.Put((top.a + top.b) * .5 + V3{1, 1, 0}, Sign(".9998..9\n9k999898\n.9988..8\n...7....\n...7...."));
    p.Put({26, 31, 0}, animal::Carp());
    p.Put({31, 19, 0}, animal::Carp().Recoloured("4", "8").Mirrored());
    AddLilies(p, {{33, 28, 0}, {10, 28, 0}});
    p.Put({37, 4, 0}, Reeds(Season::Summer));
    Rock(p, {4, 36, 0}, 3);
    p.AddPlace(0, {17, 19, 4}, Facing::Down);
    p.AddObject("rod", {6, 19, 4},
                {Sign("....d\n....d\n...d.\n...d.\n...d.\n..d..\n..d..\n..d..\n.c...\n.c...\n.c...\nb....")});
    return p;
}

Plot Ranch(Season season) {
    Plot p(3, 2, ground::Lawn(season));
    p.Lay({2, 2, 30, 18}, Trodden(season));
    Fence(p, {{1, 39, 0}, {1, 1, 0}, {59, 1, 0}}, 10, beam, 9.6);
    const Box stable = p.Block({2, 2, 0, 28, 10, 23}, boards);
    // Each doorway is a dark panel 17 high with planks laid over its lowest 6, which reads as a
    // half door. The planks must come second.
    for (double u : {2., 14.}) {
        Left(p, stable).Panel(u, 0, 10, 17, dark);
        Left(p, stable).Panel(u, 0, 10, 6, planks.Up(1));
    }
    p.Roof({0, -1, 31, 13}, 23, Thatched(0));
    p.Put({17, 7, 31}, Sign(".99...99.\n998...988\n96.....67\n98.....87\n96.....67\n998...887\n.9988877.\n..88777.."));
    p.Ball({53, 6, 2}, {5, 5, 9}, gold);
    p.Block({33, 3, 0, 45, 7, 4}, beam, pool.Up(1));
    p.Before(true);
    Fence(p, {{59, 1, 0}, {59, 39, 0}, {48, 39, 0}}, 8, beam, 9.5);
    Fence(p, {{1, 39, 0}, {34, 39, 0}}, 8, beam, 8);
    p.AddPlace(0, {50, 33, 0}, Facing::Up);
    p.AddPlace(0, {38, 32, 0}, Facing::Left);
    // The frames come in by value, so a copy is recoloured. Coat letters replace W, S, U and w by
    // position: "dcbk" turns W into d and w into k, while "WSUV" changes only w, to V.
    const auto graze = [&](V3 at, std::vector<Picture> animal, std::string_view coat, bool looks_right) {
        for (Picture& frame : animal) frame = (looks_right ? frame : frame.Mirrored()).Recoloured("WSUw", coat);
        p.AddObject("animal: looks up, grazes", at, animal);
    };
    graze({12, 19, 0}, animal::Pony(), "dcbk", true);
    graze({48, 16, 0}, animal::Pony(), "WSUV", false);
    graze({17, 33, 0}, animal::Calf(), "VwkS", true);
    return p;
}

Plot BoatingPond(Season season) {
    Plot p(3, 3, ground::Lawn(season));
    p.Lay(ground::Pond({{32, 38, 24, 18}, {39, 24, 17, 20}}));

    p.Block({2, 2, 0, 21, 20, 3}, stone, paving);
    p.Posts({4, 4, 19, 18}, 3, 24, 1.8, red);
    Railing(p, {4, 4, 0, 19, 18, 0}, 3, 5, red, 5);
    const Ridge top = p.Roof({0, 0, 23, 22}, 25, Swung(roofing::Glazed()));
    p.Ball((top.a + top.b) * .5, {2, 2, 3}, gold.Up(1));
    Lantern(p, {21, 21, 24});
    p.Posts({3, 28, 13, 35}, 0, 5, 1.5, timber);
    p.Block({1, 28, 1, 14, 35, 2}, timber, floorboards);
    p.Put({55, 5, 0}, Upright(Willow(season)));
    p.Put({4, 54, 0}, DwarfPine(season));
    Rock(p, {55, 55, 0}, 3.5);
    p.Put({46, 58, 0}, Reeds(season));
    p.Put({29, 5, 0}, Reeds(season));
    AddLilies(p, {{28, 52, 0}, {52, 27, 0}, {34, 13, 0}});
    p.AddPlace(0, {9, 32, 2}, Facing::Down);
    const Picture duck = animal::Duck(), ring = Picture::Typed("uu........uu\n..uuuuuuuu..");
    // Two frames: the bare duck, then the duck one pixel lower over a ring. The ring is twelve
    // pixels wide, so moving it by -6 centres it.
    p.AddLoop("duck", {49, 47, 0}, {duck, Over(Moved(ring, {-6, -1}), duck, {0, 1})}, 14);
    return p;
}

Plot FireflyPond(Season season) {
    Plot p(2, 2, ground::Lawn(season));
    p.Lay(ground::Pond({{20, 22, 16, 14}, {26, 26, 11, 11}}, TileDeep, WaterDeep, WaterDark));
    p.Put({5, 5, 0}, Upright(Willow(season)));
    GardenLantern(p, {35, 6, 0});
    p.Block({10, 28, 1, 16, 40, 2.5}, timber, floorboards);
    for (V3 at : {V3{3, 36, 0}, {24, 5, 0}}) p.Put(at, Reeds(season));
    AddLilies(p, {{17, 17, 0}, {30, 28, 0}});
    p.AddPlace(0, {13, 32, 2}, Facing::Up);
    std::vector<Picture> swarm;
    for (int frame = 0; frame < 8; ++frame) {
        Picture air(70, 50, {35, 40});
        for (int i = 0; i < 12; ++i) {
            // A fly runs through eight phases, and .785 is about an eighth of a full turn, so its
            // path closes as frame 7 passes to frame 0. The step of 3 sets neighbours out of time:
            // in frame 0, flies 0 to 3 have phases 0, 3, 6 and 1.
            const int phase = (frame + i * 3) % 8;
            const Point at{int(Scatter(i, 1) % 52) - 26 + int(std::cos(phase * .785) * 2.5),
                           -int(Scatter(i, 2) % 20) + int(std::sin(phase * .785) * 2)};
            // Phases 0, 1 and 6 give a dot, 2 to 5 the wide glow and 7 nothing, so every fly goes
            // dark for one frame in eight.
            if (phase < 7) air.Draw(Picture::Typed(phase % 6 < 2 ? "...\n.9." : ".9.\n909\n.9."), at);
        }
        swarm.push_back(air);
    }
    p.AddLoop("fireflies", {40, 40, 12}, swarm, 4);
    return p;
}

Plot AviaryGarden(Season season) {
    Plot p(3, 3, ground::Lawn(season));
    p.Lay({12, 34, 48, 47}, Trodden(season));
    p.Lay({22, 40, 34, 60}, Trodden(season));
    p.Lay(ground::Pond({{49, 17, 8, 12}}));
    AddHedge(p);
    // A golden cage as large as a house.
    constexpr V3 CAGE{19, 16, 0};
    p.Tub(CAGE, 3, 14, red, Plain(ramp::grass, -1));
    p.Put(CAGE + V3{0, 0, 3}, Plum(season));
    p.Put(CAGE + V3{12, 2, 19}, Sign(".44...\n8k43..\n.4499t\n..4.tt"));
    p.Put(CAGE + V3{2, 11, 14}, Sign("...$$.\n..t$k8\ntt$WW.\n..t..."));
    p.Part();
    for (int bar = 0; bar < 14; ++bar) {
        // Fourteen steps of .449 make about one full turn, so another number of bars needs another
        // step.
        const V3 out{std::cos(bar * .449 + .1), std::sin(bar * .449 + .1), 0};
        p.Pole(CAGE.x + out.x * 13, CAGE.y + out.y * 13, 3, 34, .7, gold);
    }
    p.Turn(CAGE, {{33, 14}, {35, 14}}, red);
    p.Turn(CAGE, {{35, 14}, {40, 11.5}, {44, 7}, {46, 1.5}}, {Grain::Tiles, ramp::gold});
    p.Ball(CAGE + V3{0, 0, 48}, {2, 2, 2.6}, red);
    p.Put({49, 18, 0}, animal::Crane());
    p.Put({56, 35, 0}, Peacock());
    p.Put({56, 57, 0}, Shrub(season, 4), true);
    p.Put({39, 3, 0}, Camellia(season));
    if (season != Season::Winter)
        for (V3 at : {V3{38, 56, 0}, {44, 57, 0}, {50, 57, 0}, {57, 50, 0}, {57, 44, 0}, {7, 33, 0}, {7, 39, 0}})
            p.Put(at, Sign(".C.\nC9C\n.C.\nihi").Recoloured("C", int(at.x + at.y) % 2 ? "4" : "W"));
    p.Block({4, 47, 0, 15, 58, 1.5}, timber, red.Up(-1));
    Sunshade(p, {5, 48, 0}, 27, 9, ramp::pink);
    p.AddPlace(0, FEEDER, Facing::Right);
    p.AddPlace(0, {11, 54, 1}, Facing::Right);
    const std::vector<Picture> bird = Signs(R"(
.......|.......|..W..W.
.WW....|.......|..WWWW.
8kW....|....WWU|.WWWW..
.WWWWWU|.WWWWS.|8kWWWWU
..WWSS.|8kWSS..|..SS...
...8...|...8...|.......
)");
    std::vector<Picture> doves;
    // The first dove changes every frame and the second every other frame, so the pair passes
    // through all four combinations in four frames, twice over. The picture added after these,
    // with both birds in the air, lies past the loop of 8.
    for (int frame = 0; frame < 8; ++frame)
        doves.push_back(
            Over(bird[std::size_t(frame % 2)], bird[std::size_t(frame / 2 % 2)].Recoloured("WSU", "CBA"), {7, -4}));
    doves.push_back(Over(Moved(bird[2], {0, -9}), bird[2].Recoloured("WSU", "CBA"), {8, -15}));
    p.AddObject("doves: peck in eight frames, fly off", FEED + V3{3, 0, 0}, doves, {.shown = false, .loop = 8});
    // Declared without pictures; the 10 must match the number of frames BirdFeed returns.
    p.objects.push_back({"feed", 0, 10, {.shown = false}, 60});
    return p;
}

ChipSet BirdFeed() {
    // An empty plot, needed only to turn plot coordinates into chip pixels. Its size has to equal
    // that of AviaryGarden.
    const Plot garden(3, 3);
    ChipSet set;
    for (int frame = 0; frame < 10; ++frame) {
        // Frame 0 is the grain at rest, with t at 1; frames 1 to 9 are the flight, from .1 to .9.
        const double t = frame ? frame / 10. : 1;
        // The grain covers 36 to 90 per cent of the way to FEED. At t .5 it is at x 30.8 and z 4.5
        // + 4 = 8.5; at t 1 both height terms vanish and it lies on the ground.
        const V3 at = FEEDER + (FEED - FEEDER) * (.3 + .6 * t) + V3{0, 0, 9 * (1 - t) + 16 * t * (1 - t)};
        Picture grain(16, 12, {8, 6});
        for (Point seed : {Point{-4, 0}, {0, -2}, {3, 1}, {-1, 2}, {5, -1}})
            grain.Hline(int(seed.x * t), int(seed.y * t), 2, seed.x % 2 ? GoldDark : GoldDeep);
        set.push_back({{{Moved(grain, garden.InChip(at))}}});
    }
    return set;
}

}  // namespace art::chip
