/*
 * Builds the town's shops, well, bath and hot spring, with one function per building that fills a
 * Plot and returns it. It picks the size in cells of 20 units and the ground, then adds walls,
 * roof, sign and goods. In a V3, x and y lie on the ground and z points up; x minus y runs across
 * the picture, and a unit of z lifts by one pixel. Walls and Block give back a Box, which Left and
 * Right turn into a Facade with u along the wall and v up from its foot. Later paint covers
 * earlier paint, so an opening comes before what shows in it.
 */
#include "tools/art/town/chips/shops.h"

#include "tools/art/interface/shapes.h"
#include "tools/art/town/extras.h"
#include "tools/art/town/parts.h"
#include "tools/art/town/plants.h"

namespace art::chip {
using namespace finish;
namespace {

// A cloth or a sheet that hangs along x.
Facade Hanging(Plot& p, V3 corner, double width, double height, const Finish& cloth) {
    // The corner is the lower end of the cloth, which reaches up from there. To hang it from a
    // bar, a caller subtracts the height: PaperMaker takes z 15 and height 11 to end at its bar at
    // z 26.
    p.Part();
    Facade f(p, corner, Aspect::Left, width);
    f.Panel(0, 0, width, height, cloth);
    return f;
}

// The face in the mirror of the make-up house, ever more festive.
std::vector<Picture> Reflections() {
    // Bars part the four frames. The lips come with the second, the blush on the cheeks with the
    // third and glints at the corners with the fourth, so their order tells the story.
    return Signs(R"(
..kkkk..|..kkkk..|..kkkk..|0.kkk8.0
.kkWWkk.|.kkWWkk.|.kwWWwk.|.kwWWw8.
.kWWWWk.|.kWWWWk.|.kWWWWk.|.kWWWWk.
.WkWWkW.|.WkWWkW.|.WkWWkW.|.kkWWkk.
.WWWWWW.|.WWWWWW.|.CWWWWC.|.CWWWWC.
..WWWW..|..W33W..|..W33W..|0.W33W..
)");
}

}  // namespace

Plot TownWell() {
    Plot p(1, 1, ground::Flagstones());
    p.Tub({9, 9, 0}, 7, 6.5, stone, slab);
    // The water is a disc .1 high that lies on the tub's top at z 7. Its radius of 4.6 against 6.5
    // leaves a rim of 1.9 in sight.
    p.Tub({9, 9, 7}, .1, 4.6, pool, pool.Up(-1));
    for (double x : {2., 16.}) p.Post(x, 9, 0, 26, 2, timber);
    p.Bar({2, 9, 19}, {16, 9, 19}, 1.5, raw);
    // The rope runs from the bar at z 19 down to 13. The bucket reaches from 10 to 13.5, so the
    // rope ends inside it and no gap shows.
    p.Post(9, 9, 13, 19, .8, gold);
    p.Tub({9, 9, 10}, 3.5, 2, raw, dark);
    RoofShape roof = Gabled(roofing::Bark());
    roof.skin.board = roof.skin.gable = beam;
    // The roof rests on the two posts alone: its height of 26 has to match their top, and its
    // middle is the well's, at 9, 9.
    p.Roof({-1, 3.5, 19, 14.5}, 26, roof);
    p.Tub({16.5, 16.5, 0}, 3.5, 2.6, boards.Up(1), pool.Up(1));
    p.AddPlace(0, {10, 18, 0}, Facing::Up);
    return p;
}

Plot FlowerShop() {
    Plot p(1, 1, ground::Yard());
    // This also adds the place of the buyer, so the function has no AddPlace of its own.
    AddSeller(p, "cook", {13, 9, 1});
    const Box b = Walls(p, {0, -1, 0, 20, 7, 29}, plaster, beam, 7);
    Left(p, b).Panel(2, 7, 16, 15, green_lattice);
    Left(p, b).Curtain(0, 19, 20, 6, .5, ramp::pink);
    Right(p, b).Art(1, 3, "..CD..\n.iBCh.\nhiih..\n.hWW..\n.iW9h.\n..hih.\n.zDi..\n.yzh..\n..hi..\n.CDh..\n.BCih.\n..hh..\n..hn..");
    p.Roof({-3, -4, 23, 10}, 29, Hipped(roofing::Tiles(ramp::jade), 4, 'x', .8));
    Picture flower = Embossed(BlossomShape(19), ramp::pink, 2);
    flower.Draw(Embossed(DiscShape(5), ramp::yellow));
    const Picture leaf = Sign("jjj.....\njiijji..\n.iihiii.\n.hiihiih\n..hhhhhh");
    // The leaf and its mirror image go 9 pixels to either side, and the flower is put on last, 10
    // pixels higher, to cover the point where they meet.
    p.Put({13, 7, 35}, Over(Over(Moved(leaf, {-9, 0}), leaf.Mirrored(), {9, 0}), flower, {0, -10}));
    p.Block({1, 10, 0, 19, 14, 3}, boards, raw);
    const Picture bunch = Sign(".C.DC.\nCBCCBC\n.CiBC.\n..hh..\n.dccb.\n.dccb.");
    // Recoloured swaps letter for letter, here D to 0, C to 9 and B to o. The letters of the
    // leaves and the pot are not in the list and keep their colours.
    p.Put({3, 14, 2}, bunch.Recoloured("DCB", "09o"));
    p.Put({11, 14, 2}, bunch.Recoloured("DCB", "W54"));
    p.Put({18, 14, 2}, bunch);
    p.Put({17, 19, 0}, bunch.Recoloured("DCB", "v$t"));
    p.Put({21, 8, 0}, bunch.Recoloured("DCB", "WW9"));
    return p;
}

Plot OilSeller() {
    Plot p(1, 1, ground::Yard());
    const Box b = Walls(p, {0, 0, 0, 20, 13, 23}, clay.Up(1), timber, 7);
    Left(p, b).Panel(3, 0, 13, 16, slats);
    Left(p, b).Curtain(1, 11, 18, 8, .8, ramp::orange, ".W.\nWWW\nWWW");
    Right(p, b).Panel(3, 10, 7, 7, paper);
    // The roof starts at the top of the walls, z 23, and its box is 3 wider than theirs on all
    // four sides, which makes the eaves.
    p.Roof({-3, -3, 23, 16}, 23, Hipped(roofing::Tiles(ramp::slate, -1), 99, 'x', .6));
    // A jug pours oil into a lamp.
    p.Put({14, 11, 29}, Sign(R"(
..dddddc..................
.deeddddcc.dc.............
deeddddddcccb0............
dedd4444cccb.09...........
dddd4994ccbb..9...........
cddd4443ccb...9...........
.ccccccbbb....98..........
..bbbbbbb.....98..........
.......WWWWWWW98WWWWWWSS..
......WW0000999998888877SS
......WWWW9999888887777SSU
.......WWWWWWWWWWSSSSSSSU.
.........WWtWWtWSsSSsSU...
............SSSSUUU.......
..........ttttttsssss.....
)"));
    Jar(p, {17, 17, 0}, 2.8, ramp::rust);
    Jar(p, {2.5, 17, 0}, 2.2, ramp::lake);
    p.AddPlace(0, {10, 17, 0}, Facing::Up);
    // The lower five rows are the same in the three frames, so the flame stays on the lamp while
    // its tip sways. Its foot is seven pixels right of the sign's: 19 - 9 = 10 against 14 - 11 =
    // 3. Move both together.
    p.AddLoop("flame", {19, 9, 37}, Signs(R"(
....4....|...4.....|.....4...
...44....|...44....|....44...
...454...|..454....|....454..
..4554...|..4554...|...4554..
..45854..|.455854..|..45854..
.458954..|.4589854.|..458954.
.4589854.|.4589854.|.4589854.
458909854|458909854|458909854
4590W0954|4590W0954|4590W0954
.590W095.|.590W095.|.590W095.
..59095..|..59095..|..59095..
)"));
    return p;
}

Plot PaperMaker() {
    Plot p(2, 1, ground::Yard());
    const Box b = Walls(p, {2, 2, 0, 20, 15, 21}, plaster, beam);
    Left(p, b).Panel(1, 0, 16, 15, paper);
    Right(p, b).Panel(2, 5, 9, 9, paper);
    p.Roof({-.5, 0, 22.5, 17}, 21, Gabled(roofing::Bark(), 'y'));
    p.Put({12, 10, 31}, Sign(R"(
..............W....
.W...........WWS...
WWW.........WWWS...
4.WW.......WWWSS..W
...WW..W..WWWSS..WS
....WWWWSWWWSSS.WS.
.....WWWSWWSSSSWS..
......WWSWSSSSWS...
.......SSSUUUUS....
)"));
    for (double x : {24., 39.}) p.Post(x, 3, 0, 28, 1.4, timber);
    p.Bar({24, 3, 26}, {39, 3, 26}, .8, timber);
    // The cloths start at 25.5, 30 and 34.5. Each is 4 wide, so half a unit stays free between
    // them and the last ends at 38.5, just short of the post at 39.
    for (double x = 25.5; const Ramp& dye : {ramp::white, ramp::pink, ramp::sky}) {
        Hanging(p, {x, 4, 15}, 4, 11, Plain(dye, 1));
        x += 4.5;
    }
    for (double x : {24., 32.}) {  // sheets dry on leaning boards
        p.Part();
        p.Quad({x, 17, 0}, {x + 7, 17, 0}, {x + 7, 11, 13}, {x, 11, 13}, Aspect::Left, beam, {0, 0, 7, 13});
        // The sheet has to lie a little before the board, or the two would share one plane. At z 2
        // the board is at y 17 - 6 * 2 / 13 = 16.08 and the sheet at 16.3; at z 12 they are at
        // 11.46 and 11.7.
        p.Quad({x + 1, 16.3, 2}, {x + 6, 16.3, 2}, {x + 6, 11.7, 12}, {x + 1, 11.7, 12}, Aspect::Left, plaster.Up(1),
               {0, 0, 5, 10});
    }
    p.AddPlace(0, {11, 17, 0}, Facing::Up);
    return p;
}

Plot Draper() {
    Plot p(2, 1, ground::Flagstones());
    const Box b = Walls(p, {2, 2, 0, 38, 14, 33}, plaster, timber, 8);
    Facade f = Left(p, b);
    f.Panel(2, 0, 23, 16, dark);
    // The rolls of cloth are 21 wide and start at 3, so the dark opening from 2 to 25 shows as a
    // frame of one unit on either side.
    f.Art(3, 0, R"(
st$a34a89aBCahiaSWayz
st$a34a89aBCahiaSWayz
st$a34a89aBCahiaSWayz
ddddddddddddddddddddd
xyast$a45ahiaSWa89aBC
xyast$a45ahiaSWa89aBC
eeeeeeeeeeeeeeeeeeeee
bbbbbbbbbbbbbbbbbbbbb
)");
    f.Panel(27, 0, 7, 16, lattice.Up(1));
    for (double u : {3., 14., 25.}) f.Panel(u, 23, 8, 4, slats);
    // The wall is 36 wide. The awning starts at -1 and is 38 wide, so it juts out by one at both
    // ends; the windows sit above it, from 23 up.
    f.Awning(-1, 22, 38, 4, 2, {Grain::Tiles, ramp::slate}, {Grain::TileEnds, ramp::slate});
    f.Curtain(1, 12, 24, 6, 3, ramp::purple, "WW\nWW");
    p.Roof({0, 0, 40, 16}, 33, Gabled(roofing::Tiles()));
    p.Put({21, 9, 40}, Sign(R"(
bbbbbbbbbbbbbbbbbbbbbbb
.44444444W9.9W44444433.
.4D4444444W9W44444D433.
.DWD4444444W44444DWD33.
.4D444344444W43444D433.
.444443999999883444433.
.44D443999998883444333.
.99999344444W433988888.
......34D444W433.......
......3DWD44W4D3.......
......34D444W433.......
......9999998888.......
......iiiiiihhhh.......
)"));
    p.AddPlace(0, {14, 18, 0}, Facing::Up);
    return p;
}

Plot Smithy() {
    Plot p(2, 1, ground::Of(Sand));
    const Box b = p.Block({1, 2, 0, 19, 14, 20}, clay.Up(1));
    Left(p, b).Panel(4, 0, 10, 14, dark);
    Left(p, b).Art(5, 2, ".v...v.\n.v...v.\n.v...v.\n.O...O.\n.O...O.\n888.888\n.3...t.\n.3...t.");
    p.Roof({-1, 0, 21, 16}, 20, Gabled(roofing::Tiles(ramp::slate, -1)));
    // Forge, hood, chimney and cap stand on each other: 0 to 14, 14 to 20, 20 to 38 and 38 to 40.
    // A change of one height moves the blocks above it, and the smoke, which starts at 41.
    const Box forge = p.Block({22, 1, 0, 34, 9, 14}, stone.Up(-1));
    Left(p, forge).Art(2, 2, "..!!!!..\n.!****!.\n!**00**!\n!*0000*!\n!*0000*!\n????????");
    p.Block({24, 2, 14, 32, 8, 20}, stone.Up(-1));
    p.Block({25, 2, 20, 31, 7, 38}, stone.Up(-1));
    p.Block({24, 1, 38, 32, 8, 40}, slab.Up(-1), ink);
    p.Tub({33, 16, 0}, 3, 2.6, timber, beam);
    // The anvil begins at z 3, the height of the stump, and is centred on it: 30 to 36 around 33,
    // and 14.5 to 17.5 around 16.
    p.Block({30, 14.5, 3, 36, 17.5, 6}, Plain(ramp::iron, -1), Plain(ramp::iron));
    p.AddPlace(0, {10, 17, 0}, Facing::Up);
    const Extra smith("smith", Facing::Right);
    const Picture sparks = Picture::Typed("9...0..\n..0...9\n.5.9.5.\n..454..");
    // The raised pose fills two frames of the four. The sparks are laid over the first frame of
    // the other pose only, so they flash once in a round.
    p.AddLoop("smith", {24, 17, 0},
              {smith.Works(0), smith.Works(0), Over(smith.Works(1), sparks, {6, -6}), smith.Works(1)});
    p.AddLoop("smoke", {28, 5, 41}, Steam(16, Mist, Heather), 4);
    return p;
}

Plot BathHouse() {
    // The middle of the tub. Water, hoops, steam and the bather's place are counted from it. The
    // place is at 10.5, 16.5, so across the picture it is at -6, and the game's 15 pixels bring
    // the bather to 9, which is 26 - 17, the tub's middle. A new offset has to keep that
    // difference of 15.
    constexpr V3 TUB{26, 17, 0};
    Plot p(2, 2, ground::Flagstones());
    // The colour hangs on y alone, so the boards run along x, with a darker seam in one unit out
    // of four: y 12, 16, 20 and so on.
    p.Lay({1, 12, 22, 39}, [](double, double y) { return int(y) % 4 ? WoodLight : Wood; });
    const Box b = Walls(p, {1, 1, 0, 17, 14, 25}, plaster, timber, 8);
    Left(p, b).Panel(2, 0, 12, 18, dark);
    // Two curtains of 6 fill the doorway of 12, from 2 to 8 and from 8 to 14. They reach up to 19
    // and so hide its upper edge at 18.
    Left(p, b).Curtain(2, 9, 6, 10, .6, ramp::blue);
    Left(p, b).Curtain(8, 9, 6, 10, .6, ramp::red);
    p.Roof({-2, -1, 20, 17}, 26, Swung(roofing::Tiles(), 0, 'y'));
    p.Put({10, 10, 38}, Sign(R"(
...WWWWWWW...
..WW4W4W4WW..
.WW4W4W4WWWS.
WWW4W4W4WWWSS
WWWW4W4W4WWSS
W4WW4W4W4W4SS
W4W4W4W4WW4SS
.W44WWWWW44S.
..WW44444SS..
...SSSSSSS...
)"));
    p.Block({17, 1, 0, 39, 2, 18}, Finish{Grain::Lattice, ramp::grass}, cane);
    p.Tub(TUB, 6, 9, boards.Up(1), raw);
    p.Tub(TUB + V3{0, 0, 6}, .1, 7.6, pool, Plain(ramp::water, -1));
    // The hoops are .15 wider than the tub's radius of 9; with the same radius they would not
    // stand out from its side.
    for (double z : {1., 4.}) p.Cone(TUB.x, TUB.y, z, z + 1, 9.15, 9.15, timber);
    const Box stove = p.Block({18, 25, 0, 26, 29, 5}, stone);
    Left(p, stove).Panel(2, 0, 4, 4, dark);
    // Two pails stand on the ground and the third on both: it starts at their height, 3, and at
    // 32.5, midway between 30 and 35. The logs below are stacked in the same way.
    for (V3 at : {V3{4, 30, 0}, {4, 35, 0}, {4, 32.5, 3}}) p.Tub(at, 3, 2.3, gold, gold.Up(-2));
    for (V3 log : {V3{37, 6, 0}, {37, 9, 0}, {37, 7.5, 2.5}})
        p.Block({33, log.y - 1.2, log.z, 39, log.y + 1.2, log.z + 2.4}, raw);
    // From here the game moves the bather by (15, 4) pixels, onto the water.
    p.AddPlace(0, TUB + V3{-15.5, -.5, 0}, Facing::Down);
    const Extra stoker = Extra("sweeper", Facing::Up).BareHanded();
    const Picture pipe = Picture::Typed("....ji\n..jih.\njih...");
    // The stove's opening spans x 20 to 24, so the fire is set at its middle, 22, and one unit
    // before the front at y 29.
    p.AddObject("fire", {22, 30, 0}, Signs(".5..|..5.\n5985|5895\n9009|9099"), {.shown = false, .loop = 2});
    // Between the two blowing frames the body moves one pixel and the pipe's offset goes from 4 to
    // 5, so that the pipe stays with the body.
    p.AddObject("stoker: waits, feeds the fire twice, blows twice", {19, 37, 0},
                {stoker.Stands(), stoker.Offers(), stoker.Waves(0), Over(stoker.Sits(), pipe, {4, -8}),
                 Over(Moved(stoker.Sits(), {1, 0}), pipe, {5, -8})},
                {.first = 10});
    p.AddObject("steam", TUB + V3{8, -2, 9}, Steam(20), {.shown = false, .loop = 6, .before = true});
    return p;
}

Plot Infirmary(Season season) {
    Plot p(2, 2, ground::Lawn(season));
    p.Lay({6, 20, 18, 40}, ground::Flagstones());
    p.Block({2, 2, 0, 38, 23, 2}, slab);
    const Box b = Walls(p, {3, 3, 2, 37, 20, 25}, plaster, beam, 5);
    Facade f = Left(p, b);
    f.Panel(3, 0, 12, 16, paper);
    f.Panel(18, 2, 14, 14, timber);
    // Nine drawers, each 3 by 3 in steps of 4, so a strip of the timber behind them shows between
    // neighbours.
    for (double u : {19., 23., 27.})  // the chest of a hundred drawers
        for (double v : {3., 7., 11.}) f.Art(u, v, "ddd\nd6d\nddd");
    Right(p, b).Panel(4, 7, 9, 7, paper);
    p.Roof({0, 0, 40, 24}, 25, Hipped(roofing::Tiles(ramp::green), 7));
    p.Put({21, 13, 35}, Sign(R"(
......bb......
.....WWWS.....
....WWWWSS....
....WWWWSU....
.....WWSU.....
....444433.4..
...WWWWWSS34..
..WWWWihWSS.4.
.WWWWiihhWSU..
.WWWiijhhWSU..
.WWWWihhWSSU..
..WWWWnWSSU...
...SSSSSUU....
)"));
    for (double y : {27., 34.}) {
        p.Block({21, y, 0, 38, y + 4, 1.5}, Plain(ramp::bark, -1));
        for (double x : {24., 30., 36.})
            p.Put({x, y + 3, 1}, season == Season::Winter
                                     ? Sign(".WW.\nWvWv\n.hh.")
                                     : Sign(y < 30 ? ".z.z.\nizjyi\n.ihi.\n..h.." : "j.9.j\nijiih\n.ihh."));
    }
    Jar(p, {3, 29, 0}, 2.5, ramp::white);
    p.AddPlace(0, {12, 25, 0}, Facing::Up);
    return p;
}

Plot IncenseHouse() {
    Plot p(1, 1, ground::Gravel());
    p.Block({0, 0, 0, 20, 17, 3}, timber, floorboards);
    const Box b = Walls(p, {1, 1, 3, 19, 14, 24}, plaster, dark);
    Left(p, b).Panel(3, 0, 12, 15, {Grain::Planks, ramp::gold, 1, Glow::Window});
    Left(p, b).Curtain(1, 11, 16, 7, .6, ramp::purple, ".W.\nW.W\n.W.");
    Right(p, b).Art(2, 6, "..####..\n.##bb##.\n###bb###\nbbbbbbbb\n###bb###\n.##bb##.\n..####..");
    RoofShape roof = Hipped(roofing::Glazed(ramp::grape), 99, 'x', .6);
    roof.lift = 3;
    p.Roof({-3, -3, 23, 17}, 24, roof);
    // A censer with three sticks, whose smoke curls.
    p.Put({14, 11, 30}, Sign(R"(
..DDD...........DDD..
.D..Dz...DD....D..Dz.
.Dz..z..D.Dz...Dz..z.
....Dz....Dz......Dz.
...Dz....Dz......Dz..
....5.....5.....5....
.....h....h....h.....
.....h....h....h.....
......h...h...h......
99.00000999999888.887
9.0ZZZZZZZZZZZXXX8..7
99.0099999998888877.7
..900994999488487777.
...099444944484477...
....9999999888877....
.....88888877777.....
....98...987...87....
...988...877...877...
)"));
    p.AddPlace(0, {10, 18, 0}, Facing::Up);
    // The smoke begins 18 above the foot of the censer's sign, which is 18 rows high, so it rises
    // from the top of the painted curls.
    p.AddLoop("scent", {14, 11, 48}, Steam(15, RosePale, PurpleLight), 5);
    return p;
}

Plot MakeUpHouse() {
    Plot p(1, 1, ground::Gravel());
    p.Block({1, 1, 0, 19, 19, 1}, timber, Plain(ramp::pink));
    const Box b = Walls(p, {0, -2, 1, 20, 4, 30}, Plain(ramp::pink, 2), red);
    Left(p, b).Panel(2, 0, 16, 21, {Grain::Paper, ramp::pink, 1, Glow::Window});
    Left(p, b).Curtain(0, 20, 20, 6, .5, ramp::red);
    const Box side = p.Block({0, 4, 1, 1, 15, 17}, gold.Up(1), red);
    Right(p, side).Art(1, 5, "..CD.....\n.CBCb.CD.\n..CbbbBC.\n....b.C..\n...bb....");
    p.Roof({-3, -5, 23, 8}, 30, Hipped(roofing::Glazed(ramp::rose), 4, 'x', .8));
    // A painted face, and the brush that painted it.
    p.Put({13, 5, 36}, Sign(R"(
......kkkkkk..9.........
....kkwwkkkkk989......d.
...kwwkkWWkkkk8......dc.
..kwkkWWWWWWkkk......dc.
..kkkWVWWWWVWkkk....dc..
.kkkWWWWWWWWWWkk....dc..
.kkWWkkWWWWkkWSkk..dc...
.kkWWWWWWWWWWWSkk..98...
.kWWCCWWWWWWCCSSk.WWS...
.kWCCCWW33WWCCCSk.WWS...
.kWWCWW3443WWCSSk.44....
.kkWWWWW33WWWSSkk.3.....
.kk.WWWWWWWSSS.kk.......
......SSSSSS............
)"));
    Picture mirror(16, 22, {8, 21});
    mirror.Fill({-1, -8, 2, 8}, RedDark);
    mirror.Hline(-3, -1, 6, RedDark);
    mirror.Disc(0, -12, 6, 6, Gold);
    // The glass of 4.8 leaves a gold ring of 1.2. Its middle is 12 above the foot, so the face,
    // put 8 above it and six rows high, falls inside the glass.
    mirror.Disc(0, -12, 4.8, 4.8, Frost);
    p.Put({23, 5, 1}, mirror.Outlined());
    p.AddPlace(0, {10, 16, 1}, Facing::Right);
    const Extra artist = Extra("tea_girl", Facing::Down).BareHanded();
    // Frames 0 and 1 are waiting and ready. The loops then append two frames for each of three
    // tools, eight in all, in the order that the object's name gives.
    std::vector<Picture> work{artist.Stands(), artist.Offers()};
    for (std::string_view tool : {"WW\nWD", "3.\n.c\n.c", "888\n8.8"})
        for (int stroke : {0, 1}) work.push_back(Over(artist.Offers(), Sign(tool), {-6 + stroke, -7 - 2 * stroke}));
    p.AddObject("artist: waits, is ready, powders, paints and combs in two frames each", {12, 7, 1}, work);
    p.AddObject("face in the mirror", {23, 5, 9}, Reflections(), {.first = 10, .shown = false});
    return p;
}

Plot CurioHouse() {
    Plot p(2, 2, ground::Flagstones());
    p.Block({3, 3, 0, 37, 31, 3}, stone, slab);
    const Box b = Walls(p, {5, 5, 3, 35, 28, 29}, Plain(ramp::red, -1), gold.Up(-1));
    Left(p, b).Art(7, 0, R"(
.....888888.....
...88aaaaaa88...
..8aaaaaaaaaa8..
.8aa++aaaa++aa8.
.8aa++aaaa++aa8.
8aaaaaaaaaaaaaa8
8aaIaaaW$aaa9aa8
8aIIHaa$Waa998a8
8adddddddddddda8
8aaaaaaaaaaaaaa8
8aazaaaCaaaa4aa8
.8zyyaCBBaa4438.
.8dddddddddddd8.
..8aaaaaaaaaa8..
..8aaaaaaaaaa8..
)");
    for (double u : {3., 13.}) Right(p, b).Panel(u, 7, 7, 10, {Grain::Paper, ramp::jade, 1, Glow::Window});
    RoofShape roof = Swung(roofing::Glazed(ramp::blue));
    roof.lift = 6;
    roof.high = .6;
    p.Roof({1, 1, 39, 32}, 30, roof);
    p.Put({22, 19, 41}, Sign(R"(
............9.........
...........494........
...WWWW...44444.......
..WWWWWWSS99999WWW....
.WWWWWDDWS44443WWWWS..
.WWkWWDDWS44943WWWWSS.
.WWWWWDDWS44443WWWWSSU
WWW9WWWWSW99998WWWSSSU
WW99.WWSWWWWWWWWWSSS.U
WW....WWWWWWWWWWSSSS..
WWS...WWWSSSSSSWWSSU..
.WWS..WWS.SU...WWS.U..
......WWS.SU...WWS.U..
......SSU......SSU....
)"));
    // Lanterns hang near three corners of the roof; the fourth, at 1, 1, is behind the house.
    for (V3 at : {V3{3, 32, 30}, {38, 32, 30}, {39, 3, 30}}) Lantern(p, at);
    Jar(p, {33, 35, 0}, 3.8, ramp::white);
    p.Cone(33, 35, 3.5, 5.5, 3.95, 3.95, Plain(ramp::blue));
    Jar(p, {6, 35, 0}, 3, ramp::jade);
    p.AddPlace(0, {20, 34, 0}, Facing::Up);
    return p;
}

Plot HotSpring(Season season) {
    Plot p(3, 3, ground::Lawn(season));
    p.Lay({14, 32, 30, 60}, ground::Flagstones());
    // The pond is laid after the path, because it reaches to y 34 and has to cover the path's end,
    // which starts at 32.
    p.Lay(ground::Pond({{25, 20, 17, 14}, {40, 25, 13, 11}}, JadeLight, JadePale, White));
    for (V3 rock :
         {V3{6, 7, 7}, {17, 4, 5}, {4, 19, 5}, {28, 3, 4}, {5, 30, 4}, {53, 33, 3.5}, {42, 38, 3}, {35, 37, 2.5}})
        Rock(p, {rock.x, rock.y, 0}, rock.z);
    Rock(p, {5, 5, 8}, 5);
    // The pipe slopes down from z 13, at the rock laid on top of the others, to 11. The falling
    // water is set one unit beyond its end, at 17, 13.
    p.Bar({8, 8, 13}, {16, 12, 11}, 1.6, cane);
    p.Block({30, 1, 0, 59, 2, 17}, Finish{Grain::Lattice, ramp::straw}, cane);
    p.Put({56, 7, 0}, WildTree(season, 32, 3));
    const Box hut = Walls(p, {1, 41, 0, 13, 57, 19}, clay.Up(1), timber, 6);
    Right(p, hut).Panel(3, 0, 10, 14, dark);
    Right(p, hut).Curtain(3, 7, 10, 8, .6, ramp::red, ".WW.\nWWWW\n.WW.");
    Left(p, hut).Panel(3, 8, 6, 5, slats);
    p.Roof({-1, 39, 15, 59}, 19, Thatched(4, 'y'));
    GardenLantern(p, {36, 47, 0});
    p.Put({52, 52, 0}, Shrub(season, 6));
    p.Put({55, 43, 0}, Shrub(season, 4));
    for (V3 at : {V3{33, 55, 0}, {38, 56, 0}}) p.Tub(at, 3, 2.2, gold, gold.Up(-2));
    p.Put({45, 26, 0}, Sign("..WWWW..\n.EEEEEM.\nEE5555MM\nE5k55kMM\nEE5555MM\n.EE44MM.\nvEEEMMMv"));  // a monkey
    // The three bathers' places lie in the larger pool; the monkey sits in the smaller one.
    p.AddPlace(0, {19, 22, 0}, Facing::Right);
    p.AddPlace(0, {28, 12, 0}, Facing::Down);
    p.AddPlace(0, {29, 23, 0}, Facing::Down);
    p.AddLoop("spout", {17, 13, 0}, Signs("W.|v.\nvW|Wv\nWv|vW\nvW|Wv\nWv|vW\nvW|Wv\nWv|vW\nvW|Wv\nWv|vW\nWW|WW"));
    p.AddLoop("steam", {38, 18, 1}, Steam(24), 5);
    return p;
}

}  // namespace art::chip
