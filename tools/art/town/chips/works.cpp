#include "tools/art/town/chips/works.h"

#include <cmath>

#include "tools/art/base/chance.h"
#include "tools/art/town/extras.h"
#include "tools/art/town/parts.h"
#include "tools/art/town/plants.h"

namespace art::chip {
using namespace finish;
namespace {

Picture Scarecrow(Season season) {
    const Picture scarecrow = Sign(R"(
......99.....
....999988...
..9999998887.
.....WWWS....
.....kWkS....
.....WWSS....
ccttt$tttsscc
..ttt$tttss..
.....$tts....
.....8787....
......c......
......c......
......c......
)");
    return season == Season::Winter ? Over(scarecrow, Picture::Typed("....WW...\n..WWWWvv.\nWWW....vv"), {-4, -14}) : scarecrow;
}

// The same field with the crop of each stage in rows, and the farmer's place between them.
ChipSet Crops(const Plot& field, const std::vector<Picture>& stages, double gap, Season season) {
    ChipSet set;
    for (const Picture& crop : stages) {
        Plot p = field;
        for (double y = 8; y < 38; y += 9)
            for (double x = 7; x < 38; x += gap) p.Put({x, y, .01}, season == Season::Winter && crop.Height() > 5 ? crop.Recoloured("j0", "WW") : crop, y > 22);
        set.push_back(p.Frame());
    }
    return set;
}

void AddTimber(Plot& p, V3 at, double length) {
    for (V3 log : {V3{0, 0, 0}, {1, 3, 0}, {0, 1.5, 2.5}})
        p.Block({at.x + log.x, at.y + log.y, log.z, at.x + log.x + length, at.y + log.y + 2.6, log.z + 2.5}, raw);
}

}  // namespace

ChipSet DryField(Season season) {
    const bool snowy = season == Season::Winter;
    Plot p(2, 2, ground::Of(snowy ? White : Sand));
    p.Lay({2, 2, 38, 38}, [=](double, double y) {
        constexpr Colour furrow[] = {Bark, BarkDark, BarkDark, Bark, BarkLight, BarkLight, BarkLight, BarkLight, Bark};
        constexpr Colour drift[] = {Bark, BarkDark, TilePale, Frost, White, White, White, White, Frost};
        return (snowy ? drift : furrow)[int(y) % 9];
    });
    p.Put({3, 3, 0}, Scarecrow(season));
    std::vector<Picture> stages = Signs(R"(
.......|.......|.......|...j...
.......|.......|..j.i..|j.jih.i
.......|.......|.jijih.|.jijihh
.......|..j.j..|.ijiih.|..iihh.
.......|...i...|..ihh..|..lWS..
...j...|...h...|...W...|..WWS..
)");
    stages.insert(stages.begin(), Picture::Typed(snowy ? "M.M" : "P.P"));
    return Crops(p, stages, 7, season);
}

// Shallow water over mud, between grassy banks. The mud shows along the rows in which the rice stands.
ChipSet RicePaddy(Season season) {
    const bool snowy = season == Season::Winter;
    Plot p(2, 2, ground::Lawn(season));
    p.Lay({1.5, 1.5, 39.5, 39.5}, ground::Of(snowy ? Frost : GrassLight));
    p.Lay({2, 2, 38, 38}, [=](double x, double y) {
        if (x < 4 || y < 4) return snowy ? TileLight : BarkDark;
        const double from_row = std::abs(Wrap(int(y) - 3, 9) - 4.5) + Scatter(int(x) / 4, int(y) / 9) % 3 * .4;
        if (from_row < 1.6 || x < 5.5 || y < 5.5) return snowy ? White : Bark;
        if (from_row < 2.6) return snowy ? TilePale : BarkLight;
        const bool glint = int(x + y) % 14 < 2 && Wrap(int(x - y), 16) < 4;
        return glint ? (snowy ? White : Frost) : snowy ? Frost : TilePale;
    });
    p.Put({37, 2, 0}, Scarecrow(season));
    std::vector<Picture> stages;
    for (std::string_view rows : {"j.i\nih.\n.n.", "l..j\nj.ii\n.ih.\n.hn.", "j..j.\n.ji.i\n.iih.\n.ihh.\n..nn.",
                                  "j..j..i\nij.ji.h\n.ijiih.\n.iiihh.\n.hihhn.\n..hhn..\n..nnn..",
                                  ".09.09.\n0980998\n9.99878\n.99887.\n.88877.\n.78776.\n..776..\n..666.."}) {
        const Picture crop = Picture::Typed(rows);
        stages.push_back(crop.WithOrigin({crop.Width() / 2, crop.Height()}));
    }
    return Crops(p, stages, 5.8, season);
}

Plot RiceStore() {
    Plot p(2, 2, ground::Yard());
    p.Block({3, 2, 0, 37, 28, 2}, stone, slab);
    const Box b = p.Block({5, 4, 2, 35, 26, 33}, plaster);
    Facade f = Left(p, b), r = Right(p, b);
    for (Facade* wall : {&f, &r}) wall->Panel(0, 0, wall->width, 10, {Grain::Lozenge, ramp::slate, -1});
    f.Block(6, 0, 14, 18, 1.5, plaster.Up(1));
    Facade door = f.Bay(6, 0, 14, 1.5);
    door.Panel(2, 0, 10, 16, ink);
    for (double u : {3., 8.})
        for (double v : {2., 9.}) door.Panel(u, v, 3, 5, Plain(ramp::slate, -1));
    door.Art(6, 7, "88\n88");
    f.Art(22, 14, "r..r..r\n.r.r.r.\n...r...\nrrrrrrr\n..rrr..\n.r.r.r.\nr..r..r");
    r.Block(7, 17, 8, 8, 1, plaster.Up(1));
    r.Bay(7, 17, 8, 1).Panel(2, 2, 4, 4, ink);
    RoofShape roof = Gabled(roofing::Tiles(ramp::slate, -1));
    roof.thick = roof.ridge_height = 3;
    roof.skin.board = plaster.Up(1);
    p.Roof({2, 1, 38, 29}, 34, roof);
    for (V3 at : {V3{33, 31, 0}, {33, 37, 0}, {33, 34, 4.6}, {5, 36, 0}}) Bale(p, at);
    p.AddPlace(0, {18, 33, 0}, Facing::Up);
    return p;
}

Plot Granary() {
    Plot p(2, 2, ground::Yard());
    for (double x : {8., 20., 32.})
        for (double y : {8., 26.}) p.Post(x, y, 0, 10, 3, timber);
    p.Block({4, 4, 10, 36, 30, 12}, beam, floorboards);
    Left(p, p.Block({7, 7, 12, 33, 27, 31}, planks)).Panel(9, 0, 8, 13, dark);
    Stairs(p, 16, 24, 30, 11, 3, 2.5, raw);
    p.Roof({2, 2, 38, 32}, 31, Thatched(8));
    Bale(p, {33, 36, 0});
    return p;
}

Plot HallOfState() {
    Plot p(3, 3, ground::Gravel());
    p.Lay({22, 34, 38, 60}, ground::Flagstones());
    p.Block({2, 1, 0, 58, 31, 6}, stone, paving);
    Stairs(p, 20, 40, 31, 6, 2, 2, slab);
    const Box b = p.Block({7, 4, 6, 53, 25, 33}, plaster);
    Facade f = Left(p, b), r = Right(p, b);
    for (double u : {3., 10., 32., 39.}) f.Panel(u, 4, 4, 13, green_lattice);
    for (double u : {4., 13.}) r.Panel(u, 4, 4, 13, green_lattice);
    f.Panel(16, 0, 14, 19, red);
    f.Panel(22, 0, 2, 19, red.Up(-2));
    for (double v : {3., 8., 13.}) f.Art(18, v, "8.8....8.8");
    for (Facade* wall : {&f, &r})
        for (double v : {0., 19.}) wall->Panel(0, v, wall->width, 2, red);
    for (double u : {0., 7., 14., 30., 37., 44.}) f.Block(u, 0, 2, 27, 1, red);
    for (double u : {0., 9., 19.}) r.Block(u, 0, 2, 27, 1, red);
    const RoofSkin jade = roofing::Glazed();
    p.Roof({0, -3, 60, 32}, 34, {.hip = 99, .bend = .7, .lift = 5, .skin = jade});
    const Box up = p.Block({13, 6, 38, 47, 23, 60}, plaster);
    for (Facade wall : {Left(p, up), Right(p, up)}) {
        const int bays = int(wall.width / 8);
        wall.Panel(0, 4, wall.width, 3, red);
        wall.Panel(0, 7, wall.width, 8, slats);
        for (int i = 0; i <= bays; ++i) wall.Panel((wall.width - 2) * i / bays, 0, 2, 22, red);
    }
    RoofShape porch = Swung(jade, 0, 'y');
    porch.skin.gable = plaster;
    const V3 peak = p.Roof({16, 18, 44, 36}, 33, porch).b;
    p.Post(peak.x, peak.y - 1, peak.z - 1, peak.z + 3, 3, gold);
    Facade(p, {16, 33, 33}, Aspect::Left, 28).Art(9, 1, ".88.\n8338\n8338\n.88.");
    const Ridge top = p.Roof({5, -1, 55, 30}, 60, {.hip = 9, .high = 1.2, .lift = 5, .ridge_height = 4, .skin = jade});
    const Picture fish = Sign("..09.9\n..0998\n.0998.\n.998..\n0998..\n99988.\n999888\n.98877");
    p.Put(top.a + V3{2, 2, 0}, fish);
    p.Put(top.b + V3{1, 1, -1}, fish.Mirrored());
    for (double x : {19., 41.}) {
        p.Post(x, 32, 0, 32, 2, red);
        Lantern(p, {x, 35, 29}, ramp::gold);
    }
    Brazier(p, {14, 35, 0});
    Brazier(p, {47, 35, 0});
    p.Before(true);
    Brazier(p, {17, 57, 0});
    Brazier(p, {43, 57, 0});

    p.AddPlace(0, {44, 46, 0}, Facing::Down);
    p.AddLoop("banner", {59, 34, 0}, Streamer(ramp::purple, 36), 5);
    return p;
}

Plot CraftManor() {
    Plot p(3, 3, ground::Yard());
    p.Lay({26, 26, 38, 60}, ground::Flagstones());
    p.Block({2, 2, 0, 58, 27, 3}, timber, floorboards);
    const Box hall = Walls(p, {4, 3, 3, 56, 22, 27}, plaster, beam, 6);
    Facade f = Left(p, hall);
    f.Panel(22, 0, 14, 17, dark);
    f.Curtain(22, 9, 14, 9, .6, ramp::blue, ".WW.\nW..W\nW..W\n.WW.");
    f.Panel(39, 7, 10, 9, paper);
    Right(p, hall).Panel(4, 7, 11, 9, paper);
    RoofShape roof = Swung(roofing::Bark(), 8);
    roof.skin.rafters = {Grain::Rafters, ramp::wood};
    p.Roof({0, -1, 60, 27}, 28, roof);
    const Box vent = p.Block({23, 9, 37, 37, 17, 47}, slats);
    Left(p, vent).Frame(10, {0, 12}, {});
    p.Roof({20, 6, 40, 20}, 47, Gabled(roofing::Tiles()));
    const Box wing = Walls(p, {3, 22, 0, 19, 46, 20}, clay.Up(1), timber, 6);
    Right(p, wing).Panel(3, 6, 17, 9, dark);
    Right(p, wing).Art(4, 6, "W$...45...I...9.\n$$W.4443.IIH.998\n$W$.4433.IHH.987\neeeeeeeeeeeeeeee");
    Left(p, wing).Panel(4, 7, 8, 7, slats);
    p.Roof({0, 19, 22, 48}, 20, Gabled(roofing::Tiles(), 'y'));
    // A kiln, dyed cloths and timber: something of every craft.
    p.Turn({51, 35, 0}, {{0, 6}, {5, 6}, {8, 4.8}, {10, 2.5}, {11, 0}}, {Grain::Blocks, ramp::earth, 1});
    p.Tub({52, 33, 8}, 9, 1.8, clay, ink);
    p.Part();
    Facade(p, {48, 41.2, 0}, Aspect::Left, 6).Art(0, 0, ".aaaa.\na!**!a\na*00*a\na*00*a");
    AddTimber(p, {3, 52, 0}, 17);
    p.Before(true);
    for (V3 at : {V3{45, 55, 2.4}, {51, 55, 3}, {56, 49, 2.4}})
        Jar(p, {at.x, at.y, 0}, at.z, at.z > 2.5 ? ramp::jade : ramp::orange);
    p.AddPlace(0, {32, 42, 0}, Facing::Down);
    p.AddLoop("smoke", {53, 34, 19}, Steam(16, Silk, Mist), 4);
    return p;
}

Plot NobleManor() {
    Plot p(3, 2, ground::Gravel());
    p.Block({3, 3, 0, 57, 31, 5}, boards.Up(-1), floorboards);
    const Box b = Walls(p, {8, 6, 5, 52, 25, 29}, plaster, beam);
    for (double u : {2., 13., 23., 34.})
        Left(p, b).Panel(u, 0, 8, 17, {Grain::Planks, u < 9 || u > 30 ? ramp::gold : ramp::purple});
    Right(p, b).Panel(2, 0, 15, 17, paper);
    Railing(p, {4, 4, 0, 56, 30, 0}, 5, 5, red, 7);
    Stairs(p, 24, 36, 31, 5, 2, 3, raw);
    p.Roof({1, -1, 59, 32}, 30, Swung(roofing::Bark(), 9));
    return p;
}

ChipSet BuildingSite() {
    ChipSet set;
    for (int stage = 0; stage < 3; ++stage) {
        Plot p(1, 1);
        for (double x : {3., 17.})
            for (double y : {3., 17.}) p.Post(x, y, 0, 1.5, 4, slab);
        if (stage == 0) {
            AddTimber(p, {3, 9, 0}, 12);
            p.Post(3, 3, 0, 12, 2, raw);
            p.Post(17, 3, 0, 7, 2, raw);
        } else {
            const double top = stage == 1 ? 12 : 18;
            p.Posts({3, 3, 17, 17}, 1, top + 1, 2, raw);
            p.Post(3, 3, top, top + 10, 2, raw);
            if (stage == 1) AddTimber(p, {5, 8, 0}, 9);
            else Right(p, p.Block({4, 4, 1, 16, 16, 12}, clay.Up(1))).Panel(0, 5, 8, 6, {Grain::Paper, ramp::wood, 1});
            for (double side : {3., 17.}) {
                p.Bar({1, side, top - 2}, {19, side, top - 2}, 2, raw);
                p.Bar({side, 1, top - 2}, {side, 19, top - 2}, 2, raw);
            }
            p.Block({2, 6, top, 18, 14, top + 1}, beam, floorboards);
            p.Bar({4, 18, 1}, {16, 18, top - 3}, 1.2, gold.Up(-1));
            if (stage == 2) p.Put({3, 3, top + 9}, Sign(".4W4.\n4W4W4\n.W4W.\n..c.."));  // the ridge is up
        }
        set.push_back({{p.Frame().strata[0]}});
    }
    return set;
}

ChipSet Ruins() {
    Plot p(1, 1);
    p.Lay(ground::Round(10, 10, 8,
                        [](double x, double y) { return Scatter(int(x / 2), int(y / 2)) % 3 ? Bark : BarkDark; }));
    p.Block({3, 3, 0, 13, 5, 6}, clay);
    p.Block({3, 3, 6, 8, 5, 10}, clay);
    p.Post(3, 4, 0, 14, 2, dark);
    p.Post(17, 4, 0, 7, 2, dark);
    p.Post(4, 16, 0, 5, 2, dark);
    p.Bar({15, 7, 0}, {5, 10, 7}, 2, timber);
    p.Bar({7, 17, 0}, {17, 12, 1}, 2, beam);
    for (V3 at : {V3{12, 12, 0}, {15, 16, 0}, {7, 12, 0}})
        p.Block({at.x - 2, at.y - 1.5, 0, at.x + 2, at.y + 1.5, 2}, Plain(ramp::slate, -1));
    return {{{p.Frame().strata[0]}}};
}

}  // namespace art::chip
