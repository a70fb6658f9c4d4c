/*
 * Draws the dwellings as Plots on a single cell, whose x and y run from 0 to 20 while z goes up.
 * The ground comes first, then the boxes of the walls, with roofs set on their tops and ornaments
 * placed around. Doors, windows and curtains are measured from the corner and foot of the box
 * given to Left or Right, so they follow that box when it moves. Roofs, stairs and signs have
 * coordinates of their own and must be moved by hand.
 */
#include "tools/art/town/chips/homes.h"

#include "tools/art/town/parts.h"
#include "tools/art/town/plants.h"

namespace art::chip {
using namespace finish;
namespace {

// A lawn with a trodden place before the door.
Plot Garden(Season season, double door) {
    Plot p(1, 1, ground::Lawn(season));
    // `door` is the x of the patch and goes with the door panel of the house. In ThatchedHut the
    // wall starts at x 3 and the panel covers 2 to 8 of it, thus x 5 to 11, and its middle is the
    // 8 that is passed.
    p.Lay(ground::Round(door, 17, 5, ground::Of(season == Season::Winter ? StoneLight : Earth)));
    return p;
}

}  // namespace

// Roped off but for the side where the house will have its door.
Plot SettlersPlot() {
    Plot p(1, 1, ground::Yard());
    p.Lay({3, 3, 17, 17}, ground::Of(Sand));
    // This strip takes the sand out through the open side to the edge of the cell at y 20.
    p.Lay({5, 17, 15, 20}, ground::Of(Sand));
    p.Posts({2, 2, 18, 18}, 0, 7, 1.5, raw);
    p.Part();
    // The rope starts at the corner (18, 18), goes round three sides and ends at (2, 18), which
    // leaves the side at y 18 open. It is 5 high at the corners and 3.5 halfway, so it sags.
    p.Beam({{18, 18, 5}, {18, 10, 3.5}, {18, 2, 5}, {10, 2, 3.5}, {2, 2, 5}, {2, 10, 3.5}, {2, 18, 5}}, .8, 1, red);
    p.Put({9, 9, 0}, Sign(R"(
.......bb.......
....bbbccbbb....
.bbbccccccccbbb.
bccccccccccccccb
.PPPPPP44PPPPPq.
.PPPPP4444PPPPq.
.PPPP444444PPPq.
.PPP44444444PPq.
.PPPPcPPPPcPPPq.
.PPPPcPbbPcPPPq.
.PPPPcPbbPcPPPq.
.qqqqqqqqqqqqqq.
.......cb.......
.......cb.......
.......cb.......
.......cb.......
.......cb.......
.......cb.......
)"));
    return p;
}

Plot ThatchedHut(Season season) {
    Plot p = Garden(season, 8);
    const Box b = Walls(p, {3, 3, 0, 16, 15, 17}, clay.Up(1));
    Left(p, b).Panel(2, 0, 6, 12, dark);
    Left(p, b).Bay(2, 6, 6, .3).Panel(0, 0, 6, 6, reed.Up(1));
    Right(p, b).Panel(3, 6, 6, 4, slats);
    // The roof sits at 17, where the walls end, and overhangs their 3 to 16 by 2.5 at both ends in
    // x.
    p.Roof({.5, 1, 18.5, 17}, 17, Thatched(5));
    Jar(p, {15, 17.5, 0}, 2.2, ramp::bark);
    return p;
}

Plot PlankHouse(Season season) {
    Plot p = Garden(season, 7);
    const Box b = p.Block({3, 2, 0, 16, 15, 19}, planks.Up(1));
    Facade f = Left(p, b), r = Right(p, b);
    f.Panel(1, 0, 7, 14, dark);
    f.Panel(9, 7, 3, 5, slats);
    f.Curtain(1, 8, 7, 6, .6, ramp::blue);
    r.Panel(3, 7, 7, 5, slats);
    RoofShape roof = Gabled(roofing::Boards(), 'y', 1);
    // The skin of the board roof is replaced in parts before the roof is laid: shingles above,
    // plaster in the gable.
    roof.skin.cover = {Grain::Shingles, ramp::bark};
    roof.skin.gable = plaster;
    p.Roof({0, 1, 19, 17}, 19, roof);
    for (double y : {4., 9., 14.}) p.Ball({15.5, y, 22.5}, {1.6, 1.6, 1.3}, slab);  // stones hold the boards down
    // Three logs lie on the ground 3 apart and 2.4 thick, and two more lie across the gaps between
    // them. The log at y 6.5 covers 5.3 to 7.7 and so rests on those at 5 and 8. Its foot at 2.5
    // just clears their tops at 2.4.
    for (V3 log : {V3{17.5, 5, 0}, {17.5, 8, 0}, {17.5, 11, 0}, {17.5, 6.5, 2.5}, {17.5, 9.5, 2.5}})
        p.Block({16, log.y - 1.2, log.z, 19, log.y + 1.2, log.z + 2.4}, raw);
    return p;
}

Plot TiledHouse(Season season) {
    Plot p = Garden(season, 7);
    p.Block({2, 2, 0, 18, 16, 1}, slab);
    // The walls start at 1, on top of the slab, and stay within its outline.
    const Box b = Walls(p, {2, 3, 1, 17, 14, 27}, plaster, timber, 6);
    Facade f = Left(p, b);
    f.Panel(1, 0, 7, 12, paper);
    f.Panel(9, 3, 5, 8, lattice.Up(1));
    f.Awning(-1, 17, 17, 4, 2, {Grain::Tiles, ramp::slate}, {Grain::TileEnds, ramp::slate});
    f.Panel(4, 18, 7, 3, slats);
    Right(p, b).Panel(3, 11, 5, 6, paper);
    p.Roof({0, 1, 19, 16}, 27, Gabled(roofing::Tiles()));
    p.Put({18, 18, 0}, Shrub(season, 4));
    return p;
}

Plot StorehouseHome(Season season) {
    Plot p = Garden(season, 6);
    const Box store = p.Block({7, 1, 0, 19, 12, 33}, plaster.Up(1));
    for (Facade side : {Left(p, store), Right(p, store)}) {
        // Taking the width from the side lets one loop serve both faces, though the store is 12
        // long in x and 11 in y.
        side.Panel(0, 0, side.width, 9, {Grain::Lozenge, ramp::slate, -1});
        side.Panel(4, 23, 4, 5, ink);
        side.Panel(5, 23, 1, 5, slats);
    }
    RoofShape roof = Gabled(roofing::Tiles(ramp::slate, -1), 'y');
    roof.skin.board = plaster.Up(1);
    p.Roof({5, 0, 21, 13.5}, 33, roof);
    // The wing reaches into the store from x 7 to 13 and y 7 to 12, so the two read as one
    // building. Its front at y 17 stands well before the store's at 12.
    const Box wing = Walls(p, {1, 7, 0, 13, 17, 16}, plaster, timber);
    Left(p, wing).Panel(2, 0, 8, 12, paper);
    Right(p, wing).Panel(0, 0, 5, 6, boards);
    p.Roof({-1, 5, 15, 19}, 16, Hipped(roofing::Tiles(), 4));
    Bale(p, {15, 17, 0});
    return p;
}

Plot LittlePalace(Season season) {
    Plot p(1, 1, ground::Lawn(season));
    const Box floor = p.Block({0, 0, 0, 20, 17, 4}, stone, floorboards);
    // The stairs begin at y 17, the front edge of the floor, and climb its height of 4.
    Stairs(p, 6, 14, 17, 4, 1, 2.5, slab);
    const Box b = Walls(p, {2, 1, 4, 18, 13, 26}, plaster, red);
    Left(p, b).Panel(3, 0, 10, 16, slats);
    Left(p, b).Curtain(2, 12, 12, 6, .6, ramp::purple, "9");
    Right(p, b).Panel(3, 6, 6, 9, green_lattice);
    Railing(p, {15, floor.y0, 0, floor.x1, floor.y1, 0}, floor.z1, 4, red, 4);
    // One steep roof, whose gilded gable looks at the street.
    RoofShape roof = Swung(roofing::Glazed(), 4, 'y');
    roof.high = 1.5;
    roof.lift = 3;
    roof.inset = 1;
    roof.skin.board = gold.Up(1);
    roof.skin.gable = red;
    // Roof returns the ridge that it has built, so the ornaments follow its ends when the height
    // or swing changes.
    const Ridge top = p.Roof({-3, -3, 23, 18}, 26, roof);
    for (V3 end : {top.a, top.b}) p.Put(end + V3{1, 1, 0}, Sign("90..\n.98.\n.998\n9987"));
    p.Put({1, 19, 0}, DwarfPine(season));
    return p;
}

Plot MoonCottage(Season season) {
    Plot p = Garden(season, 9);
    p.Tub({10, 9, 0}, 2, 8.5, slab, slab);
    p.Tub({10, 9, 2}, 18, 7.5, plaster.Up(1), plaster);
    p.Part();
    // The round wall has its middle at y 9 and a radius of 7.5, so its front is at 16.5. The
    // picture hangs at 16.6, just clear of it, and spans x 5 to 15 around the middle at 10.
    Facade(p, {5, 16.6, 2}, Aspect::Left, 10).Art(0, 0, R"(
...xxxx...
.xx++++xx.
.x++++++x.
x++++++++x
x++++++++x
x++++++++x
x++++++++x
.x++++++x.
.xx++++xx.
..xxxxxx..
)");
    p.Turn({10, 9, 0}, {{17, 10}, {18.5, 10}}, gold);
    // Each pair is a height and a radius. The cone starts with the pair that ends the gold rim, so
    // no gap opens between them, and tapers to .8 at 34, where the moon sits.
    p.Turn({10, 9, 0}, {{18.5, 10}, {22, 6.5}, {27, 3.5}, {34, .8}}, {Grain::Planks, ramp::purple});
    p.Put({10, 9, 33}, Sign(R"(
...0099..
..009....
.009.....
0098.....
0098.....
0098....9
.0998..99
..999998.
...8888..
)"));
    p.Put({18, 15, 0}, Sign(".W.W.\n.WCW.\nWWWWW\nW3W3W\n.WWW.\nWWWWS\nSWSSS"));
    return p;
}

Plot TravellersInn() {
    Plot p(1, 1, ground::Yard());
    const Box low = Walls(p, {2, 2, 0, 18, 15, 19}, clay.Up(1), timber, 5);
    Left(p, low).Panel(2, 0, 11, 14, timber);
    Left(p, low).Curtain(2, 7, 11, 7, 1, ramp::red, "WWW\nW.W\nWWW");
    Right(p, low).Panel(3, 7, 7, 6, paper);
    p.Roof({0, 0, 20, 18}, 19, Hipped(roofing::Boards(), 99, 'x', .5));
    // The upper storey starts at 20, just above the foot of the lower roof at 19, and is narrower
    // than the walls below, so that roof shows around it as a skirt.
    const Box up = Walls(p, {3, 3, 20, 17, 14, 34}, clay.Up(1));
    // Starting at 2 and taking 4 off the width leaves 2 free at both ends of either face.
    for (Facade side : {Left(p, up), Right(p, up)}) side.Panel(2, 3, side.width - 4, 6, paper);
    p.Roof({0, 1, 20, 16}, 34, Gabled(roofing::Tiles(ramp::lake, 1)));
    Lantern(p, {18, 18, 16}, ramp::gold);
    p.Put({11, 10, 39}, Sign(R"(
........99........
......990998......
....9909998988....
..99099989988987..
990999899988898877
.7777777777777776.
......3....3......
.......3..3.......
........33........
)"));
    return p;
}

Plot GreatInn() {
    Plot p(1, 1, ground::Flagstones());
    const Box b = Walls(p, {0, 0, 0, 20, 14, 41}, plaster, timber, 6);
    Facade f = Left(p, b), r = Right(p, b);
    f.Panel(3, 0, 14, 17, slats);
    f.Curtain(2, 10, 16, 8, 1, ramp::purple, ".W.\nW.W\n.W.");
    for (double u : {2., 11.}) f.Panel(u, 24, 7, 12, paper);
    for (double v : {9., 26.}) r.Panel(3, v, 8, 8, paper);
    // Quilts air on the balcony.
    const Box balcony = p.Block({0, 14, 20, 20, 18, 21.5}, timber, floorboards);
    Railing(p, balcony, balcony.z1, 5, red, 4);
    // `u` steps by 9 in the body, so the quilts hang at 2 and 11, in line with the two paper
    // windows above. They start 1 below the foot of the balcony.
    for (double u = 2; const Ramp& dye : {ramp::pink, ramp::sky}) {
        Left(p, balcony).Curtain(u, -1, 7, 8, .8, dye, "W");
        u += 9;
    }
    p.Roof({-3, -2, 23, 16.5}, 41, Gabled(roofing::Tiles(), 'x', .8));
    for (V3 at : {V3{-1, 19, 18}, {20, 19, 17}}) Lantern(p, at, ramp::gold);
    // Somebody asleep under the moon.
    p.Put({14, 11, 48}, Sign(R"(
.................099....
................09......
................09......
................098...9.
..kkkk...........98888..
.kkwkkk.................
.kGGGGk.44444444443.....
.GkGGkFW4494449444433...
.GGGGFFW49994999449433..
WWGFFFWW444944494443333.
WWWWWWWW444444444333332.
tttttttttttttttsssssssss
)"));
    return p;
}

}  // namespace art::chip
