#include <cmath>

#include "tools/art/town/chips/pastimes.h"
#include "tools/art/town/extras.h"
#include "tools/art/town/parts.h"
#include "tools/art/town/plants.h"

namespace art::chip {
using namespace finish;
namespace {

Paving Ring(double cx, double cy, double radius, Colour inside, Colour rim) {
    return [=](double x, double y) {
        const double out = std::hypot(x - cx, y - cy);
        return out < radius - 1.6 ? inside : out < radius ? rim : Clear;
    };
}

Picture Drop() { return Sign(".v\nuu\nuY"); }

// A judge's fan held out to one side.
Picture WithFan(const Picture& judge, int side, int height) {
    return Over(judge, Sign(".999.\n99498\n.988.\n..b.."), {side * 8, -height});
}

Picture Target() {
    Picture target(20, 28, {10, 26});
    target.Fill({-1, -8, 2, 8}, WoodDark);
    for (double radius = 8; Colour ring : {White, Night, White, Vermilion}) {
        target.Disc(0, -14, radius * .8, radius, ring);
        radius -= 1.9;
    }
    return target.Outlined();
}

}  // namespace

Picture KemariBall() { return Sign(".WWS.\nWWdWS\nWdWdS\nWWdSU\n.SSU."); }

std::vector<Picture> Notes() {
    const Picture note = Sign(".99\n.9.\n.9.\n99.\n98."), other = note.Recoloured("98", "CB");
    return {Over(note, other, {7, -4}), Over(Moved(note, {-1, -4}), other, {8, -1})};
}

Plot GoParlour(Season season) {
    Plot p(2, 1, ground::Lawn(season));
    p.Block({1, 1, 0, 39, 19, 2}, timber, Plain(ramp::grass));
    const Box back = Walls(p, {1, 1, 2, 39, 3, 29}, clay.Up(1), timber);
    Left(p, back).Panel(2, 3, 9, 17, paper);
    Left(p, back).Panel(27, 3, 9, 17, paper);
    Left(p, back).Art(16, 8, "bbbbbb\n.WWWS.\n.WkWS.\n.WWkS.\n.WkWS.\n.WkkS.\n.WWWS.\n.WkWS.\n.WWWS.\nbbbbbb");
    p.Roof({-1, -3, 41, 8}, 29, Hipped(roofing::Bark()));
    p.Put({21, 4, 34}, Sign(R"(
...wwk.....WWW...
.wVwkkkk.WWWWWWS.
wwwkkkkkWWWWWWWSS
kkkkkkkKWWWWWWSSU
.kkkkKKK.SSSSSUU.
...KKK.....UUU...
)"));
    p.Block({16, 9, 2, 24, 17, 6}, beam, gold);
    for (V3 at : {V3{18, 11, 0}, {22, 14, 0}, {19, 15, 1}, {22, 11, 1}})
        p.Put({at.x, at.y, 6}, Picture::Typed(at.z > 0 ? "WW" : "kk").WithOrigin({1, 1}));
    p.AddPlace(0, {11, 15, 2}, Facing::Right);
    const Extra master = Extra("old_man", Facing::Down).BareHanded();
    const Picture sits = master.Sits(), hand = Sign("FG\nkk");
    p.AddObject("opponent: thinks, lifts a stone, sets it, has won, has lost", {29, 11, 2},
                {sits, Over(sits, hand, {-6, -10}), Over(sits, hand, {-8, -3}), master.Laughs(0),
                 Over(sits, Drop(), {6, -14})});
    return p;
}

Plot LittleArchery() {
    constexpr V3 TARGET{6, 13, 0};
    Plot p(2, 1, ground::Yard());
    p.Lay({3, 7, 24, 18}, ground::Gravel());
    Screen(p, {1, 1, 0}, {1, 19, 0}, 21, ramp::red);
    Screen(p, {1, 1, 0}, {23, 1, 0}, 15, ramp::red);
    p.Put(TARGET, Target());
    p.Put({1, 10, 22},
          Sign("...99999...\n.999444998.\n99994449988\n.999444988.\n...99988...\n....bbb....\n.....b....."));
    p.Block({25, 1, 0, 39, 19, 1}, timber, floorboards);
    for (double x : {26., 38.}) p.Post(x, 2, 1, 30, 1.8, timber);
    p.Bar({26, 2, 9}, {38, 2, 9}, 1.2, beam);
    p.Roof({23, -2, 41, 7}, 30, Gabled(roofing::Boards()));
    p.AddPlace(0, {33, 14, 0}, Facing::Left);
    p.AddObject("bow on its rack", {36, 4, 3}, {Sign("..3\n.3W\n3.W\n3.W\n8.W\n3.W\n3.W\n3.W\n.3W\n..3")});
    const Extra marker = Extra("tea_girl", Facing::Down).BareHanded();
    p.AddObject("marker: waits, looks, cheers in two frames", {15, 4, 0},
                {marker.Stands(), marker.Facing(Facing::Left).Stands(), marker.Waves(0), marker.Waves(1)});
    std::vector<Picture> arrows;
    const Picture arrow = Picture::Typed("bb.....\n..dd...\n....dW.\n.....4W");
    for (Point at : {Point{0, 0},
                     {-2, -2},
                     {2, -2},
                     {-2, 2},
                     {2, 3},
                     {-4, -4},
                     {3, -5},
                     {-5, 2},
                     {3, 5},
                     {-10, -2},
                     {8, -8},
                     {-8, 9},
                     {5, 13}})
        arrows.push_back(Moved(arrow, at + Point{0, -14}));
    p.AddObject("arrow: in the middle, then four each near it, on the rim, and wide", TARGET, arrows,
                {.first = 10, .shown = false});
    return p;
}

Plot RoosterPageant(Season season) {
    Plot p(2, 2, ground::Lawn(season));
    p.Lay(ground::Round(20, 24, 19, ground::Yard()));
    p.Lay(Ring(20, 25, 13, Paper, Vermilion));
    Screen(p, {1, 1, 0}, {39, 1, 0}, 17, ramp::gold);
    Screen(p, {1, 1, 0}, {1, 16, 0}, 17, ramp::gold);
    for (V3 at : {V3{35, 6, 0}, {7, 6, 0}})
        p.Turn(at, {{0, 4}, {4, 3.8}, {7, 2.5}, {8, 0}}, {Grain::Paper, ramp::straw, 2});  // baskets for the birds
    p.Post(2, 2, 0, 25, 2, red);
    p.Put({3, 3, 24}, Sign(R"(
..4.4...........
..444......HI...
.99998....HIIH..
89k998...HIgIIH.
..4998...HIg.gI.
..49998.8HIg..H.
..999999887g....
..9999o9887.....
...99ooo87......
....98887.......
.....7.7........
)"));
    p.AddPlace(0, {36, 25, 0}, Facing::Left);
    p.AddPlace(1, {4, 25, 0}, Facing::Right);
    const Extra judge = Extra("courtier", Facing::Down).BareHanded();
    p.AddObject("judge: waits, watches in two frames, names the left bird, the right bird", {24, 7, 0},
                {judge.Stands(), WithFan(judge.Offers(), 0, 4), WithFan(judge.Offers(), 0, 6),
                 WithFan(judge.Stands(), -1, 11), WithFan(judge.Stands(), 1, 11)});
    return p;
}

ChipSet Roosters() {
    const std::vector<Picture> poses = Signs(R"(
...........|...........|.44........|.44...W..H.|..4........|4.4.....HH.
...........|.44.....HH.|.444....HH.|.444.WW.HgH|8444....HH.|444.W..HgH.
........HH.|.444...HgH.|8kW....HgHH|8kW.WWW.Hg.|.WkW...HgHH|WkW.WW.Hg..
.44....HgH.|8kW....Hg.H|.4WW...Hg.H|.4WWWWSWHg.|84WW...Hg.H|8WWWWWWHg..
.444WWWHg.H|.4WWWWWWg..|.4WWWWWWg..|.4WWWSWWg..|.4WWWWWWg..|.4WWWSWWg..
8kWWWSSWg..|..WWSSWW...|..WWSSWW...|..WWWWWW...|..WWSSWW...|..WWWWWS...
.4.WWWWS...|...WWWS....|...WWWS....|...WWWS....|...WWWS....|...WWWS....
....8.8....|...........|....8.8....|...8...8...|....8.8....|..8....8...
...88.8....|...........|...88.8....|...........|...88.8....|...........
)");
    const std::vector<Picture> patterns{poses[0],
                                        poses[1],
                                        poses[2],
                                        Moved(poses[3], {0, -3}),
                                        Over(poses[4], Notes()[0], {-6, -10}),
                                        Over(poses[5], Drop(), {-5, -10}),
                                        Over(poses[0], Drop(), {-3, -8}),
                                        Moved(poses[5].Mirrored(), {0, -1}),
                                        Over(poses[3], Sign("9.9.9\n99999\n88888"), {-3, -10})};
    ChipSet set;
    for (const Picture& cock : patterns) set.push_back({{{cock}}});
    set.resize(10);
    for (const Picture& cock : patterns) set.push_back({{{cock.Recoloured("WS", "o6").Mirrored()}}});
    return set;
}

Plot SugorokuRoom() {
    Plot p(2, 1, ground::Yard());
    const Box b = Walls(p, {2, 2, 0, 38, 15, 22}, Plain(ramp::jade, 1), timber, 6);
    Facade f = Left(p, b);
    f.Panel(13, 0, 10, 16, dark);
    f.Curtain(13, 8, 10, 8, .6, ramp::red, "W.W\n.W.\nW.W");
    for (double u : {3., 26.}) f.Panel(u, 7, 8, 8, paper);
    Right(p, b).Panel(3, 7, 7, 8, paper);
    p.Roof({-1, 0, 41, 17}, 22, Hipped(roofing::Boards(), 99, 'x', .5));
    const Box large = p.Block({8, 3, 25, 20, 15, 37}, plaster.Up(1), plaster);
    Left(p, large).Art(4, 4, ".33.\n3333\n3333\n.33.");
    for (double at : {2., 5., 8.}) Right(p, large).Art(at, at, "kk\nkk");
    for (V3 pip : {V3{11, 6, 37}, {17, 12, 37}}) p.Tub(pip, .05, 1.4, ink, ink.Up(-1));
    const Box small = p.Block({24, 5, 25, 32, 13, 33}, red, red);
    for (double u : {1., 5.})
        for (double v : {1., 5.}) Left(p, small).Art(u, v, "WW\nWW");
    Right(p, small).Art(3, 3, "WW\nWW");
    for (double x : {1., 39.}) Lantern(p, {x, 17, 20}, ramp::gold);
    p.AddPlace(0, {20, 18, 0}, Facing::Up);
    return p;
}

Plot KemariGround(Season season) {
    Plot p(2, 2, ground::Lawn(season));
    p.Lay({3, 3, 37, 37}, ground::Of(Stone));
    p.Lay({4, 4, 36, 36}, ground::Gravel());
    Fence(p, {{1, 39, 0}, {1, 1, 0}, {39, 1, 0}}, 11, red, 9.5);
    // By custom a tree stands at each corner.
    p.Put({3, 3, 0}, Upright(CherryTree(season, 2)));
    p.Put({38, 3, 0}, DwarfPine(season));
    p.Put({3, 38, 0}, WildTree(season, 24, 3));
    p.Put({38, 38, 0}, Shrub(season, 3), true);
    p.AddPlace(0, {27, 22, 0}, Facing::Left);
    p.AddPlace(1, {35, 22, 0}, Facing::Left);
    p.AddPlace(1, {9, 24, 0}, Facing::Right);
    p.AddPlace(1, {23, 9, 0}, Facing::Down);
    p.AddPlace(1, {20, 35, 0}, Facing::Up);
    p.AddObject("ball", {21, 21, 0}, {KemariBall()});
    return p;
}

Plot MalletBallField() {
    Plot p(1, 3, ground::Yard());
    p.Lay({2, 7, 20, 46}, [](double, double y) { return int(y) / 6 % 2 ? Grass : GrassLight; });
    p.Lay({2, 46, 20, 47}, ground::Of(White));
    const Box wall = p.Block({1, 3, 0, 21, 6, 22}, boards.Up(1));
    Left(p, wall).Frame(22, {0, 18}, {0}, red);
    Left(p, wall).Art(6, 8, "..4444..\n.4WWWW4.\n4WWkkWW4\n4WkkkkW4\n4WkkkkW4\n4WWkkWW4\n.4WWWW4.\n..4444..");
    p.Roof({-1, 0, 23, 9}, 22, Gabled(roofing::Glazed(ramp::red)));
    Screen(p, {1, 9, 0}, {1, 44, 0}, 11, ramp::blue);
    Fence(p, {{1, 48, 0}, {1, 58, 0}}, 11, timber, 10);
    p.AddPlace(0, {11, 55, 0}, Facing::Right);
    p.AddObject("mallet on its rack", {3, 54, 0}, {Sign("..4\n..c\n..c\n..c\n..c\n..c\n..c\n..c\n..c\n..c\ndde\nccd")});
    p.AddObject("basket of balls: full, one taken", {6, 47, 0},
                Signs("..WS...|.......\n.4WSWS.|.43.WS.\n8787876|8787876\n.78776.|.78776."));
    p.AddObject("flag: still, then struck in three frames", {13, 19, 0}, Signs(R"(
94444..|...94444|9......|.9444.4
c44W443|...c4W43|c444...|.c4W443
c4WWW43|..c.WW43|c4W443.|.c4WW3.
c44W443|..c4443.|.cWW443|.c443..
c4433..|..c.....|.c4433.|c......
c......|.c......|.c.....|c......
c......|.c......|.c.....|c......
c......|.c......|c......|c......
c......|c.......|c......|c......
c......|c.......|c......|c......
c......|c.......|c......|c......
c......|c.......|c......|c......
c......|c.......|c......|c......
c......|c.......|c......|c......
)"));
    return p;
}

Plot SumoHut(Season season) {
    Plot p(2, 2, ground::Lawn(season));
    p.Block({3, 6, 0, 38, 38, 2}, clay.Up(-1), clay.Up(-1));
    p.Tub({21, 23, 2}, .6, 14, rope.Up(-1), gold.Up(-1));
    p.Tub({21, 23, 2.6}, .1, 12.4, clay, clay);
    for (double x : {3., 37.}) p.Post(x, 3, 0, 34, 2.4, x < 9 ? Plain(ramp::jade) : red);
    Left(p, p.Block({3, 1, 0, 37, 2, 32}, plaster)).Panel(0, 0, 34, 9, boards);
    p.Part();
    Facade(p, {1, 8, 27}, Aspect::Left, 38).Curtain(0, 0, 38, 7, 0, ramp::purple, ".WW.\nWWWW\n.WW.");
    RoofShape roof = Thatched(0);
    roof.high = 1.1;
    const Ridge top = p.Roof({-1, -4, 41, 9}, 35, roof);
    for (double x : {8., 16., 24., 32.}) p.Block({x - 1, top.a.y - 3, top.a.z, x + 1, top.a.y + 3, top.a.z + 2}, gold);
    for (V3 end : {top.a, top.b})
        for (double side : {-1., 1.}) p.Bar(end + V3{0, side * 2, -3}, end + V3{0, side * -4, 6}, 1.6, raw);
    p.AddPlace(0, {26, 25, 2}, Facing::Left);
    p.AddPlace(1, {28, 25, 2}, Facing::Left);
    p.AddPlace(1, {14, 25, 2}, Facing::Right);
    const Extra referee = Extra("diviner", Facing::Down).BareHanded(), partner("wrestler", Facing::Right);
    p.AddObject("referee: is ready, calls in two frames (the second also names the left), names the right, waits",
                {29, 10, 2},
                {WithFan(referee.Offers(), 0, 3), WithFan(referee.Stands(), -1, 6), WithFan(referee.Stands(), -1, 11),
                 WithFan(referee.Stands(), 1, 11), referee.Stands()},
                {.rest = 4});
    p.AddObject("sparring partner: stands, is slapped, reels, recovers", {15, 25, 2},
                {partner.Offers(), Over(partner.Laughs(0), Sign("0.0\n.9.\n0.0"), {6, -9}), partner.Laughs(1),
                 partner.Stands()},
                {.shown = false});
    p.AddLoop("banner", {2, 37, 0}, Streamer(ramp::orange, 34), 5);
    return p;
}

Plot AcrobatHall() {
    constexpr double STAGE = 4;
    Plot p(3, 2, ground::Yard());
    const Box stage = p.Block({2, 2, 0, 58, 27, STAGE}, red_dark, floorboards);
    Left(p, stage).Panel(0, 0, 56, 3, {Grain::Stripes, ramp::red});
    const Box back = p.Block({3, 2, STAGE, 57, 4, 35}, timber);
    for (int stripe = 0; stripe < 9; ++stripe)
        Left(p, back).Panel(stripe * 6, 0, 6, 31,
                            Plain(stripe % 3 == 0   ? ramp::green
                                  : stripe % 3 == 1 ? ramp::orange
                                                    : ramp::indigo));
    for (double x : {3., 57.}) p.Post(x, 6, STAGE, 36, 2, red);
    LeanTo(p, {0, -2, 60, 9}, 36, 6, {Grain::Stripes, ramp::red, 1}, {Grain::Scallops, ramp::red});
    const Box tower = p.Block({24, -2, 40, 36, 5, 49}, {Grain::Stripes, ramp::blue}, floorboards);
    p.Ball({30, 2, tower.z1 + 4}, {4.5, 3.5, 4.5}, Plain(ramp::wood));
    p.Put({31, 7, tower.z1 + 1}, Sign(".PPP.\nPP3PP\nP333P\nPP3Pp\n.Ppp."));
    for (double x : {10., 23., 37., 50.}) Lantern(p, {x, 9, 34}, x < 15 || x > 45 ? ramp::red : ramp::gold);
    for (double x : {1., 57.}) p.Put({x, 1, 40}, Streamer(x < 9 ? ramp::gold : ramp::jade, 18, "W.W\n.W.")[0]);
    for (double x : {18., 38.}) p.AddPlace(0, {x, 35, 0}, Facing::Up);

    const Extra drummer("drummer", Facing::Down), piper("flute_monk", Facing::Down), lute("lute_player", Facing::Down);
    const V3 band[] = {{15, 10, STAGE}, {6, 24, STAGE}, {54, 10, STAGE}};
    for (const V3* at = band; const Extra& player : {piper, drummer, lute})
        p.AddObject("musician: waits, plays in two frames", *at++, {player.Stands(), player.Steps(1), player.Steps(3)});
    const Extra child = Extra("child_with_a_top", Facing::Down).BareHanded();
    const Picture ball = Sign("..4444..\n.44WW43.\n44WWWW33\n49944883\n49944883\n.444333.\n..3333..");
    p.AddObject("acrobat on a ball: waits, balances in two frames", {27, 18, STAGE},
                {Over(ball, child.Stands(), {0, -7}), Over(ball, child.Waves(0), {0, -7}),
                 Over(ball.Mirrored(), child.Waves(1), {0, -8})});
    std::vector<Picture> thrown;
    for (int frame = 0; frame < 4; ++frame) {
        Picture air(40, 40, {20, 36});
        for (int i = 0; std::string_view colours : {"54", "09", "$t"}) {
            const double turn = (i++ + frame % 2 * .5) * 1.05 + .3, high = frame < 2 ? 10 : 17;
            air.Draw(Sign("WW\nWS").Recoloured("WS", colours),
                     {int(std::cos(turn) * 9), -15 - int(std::sin(turn) * high)});
        }
        thrown.push_back(air);
    }
    p.AddObject("the juggler's balls: low in two frames, high in two", {44, 22, STAGE}, thrown,
                {.shown = false, .loop = 2});
    const Extra juggler = Extra("dancer", Facing::Down).BareHanded();
    p.AddObject("juggler: stands, throws in two frames", {43, 21, STAGE},
                {juggler.Offers(), juggler.Waves(0), juggler.Waves(1)}, {.shown = false});
    for (V3 at : band) p.AddObject("notes", at + V3{10, 8, 32}, Notes(), {.shown = false});
    return p;
}

}  // namespace art::chip
