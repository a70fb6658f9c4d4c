#include <cmath>

#include "tools/art/town/chips/shops.h"
#include "tools/art/town/extras.h"
#include "tools/art/town/parts.h"

namespace art::chip {
using namespace finish;
namespace {

// A mat for one guest, and somebody who comes to serve.
void AddMat(Plot& p, V3 seat, const Finish& cloth, std::string_view trade, V3 server) {
    p.Block({seat.x - 7, seat.y - 5, 0, seat.x + 4, seat.y + 3, 1.5}, timber, cloth);
    p.AddPlace(0, seat + V3{0, 0, 1}, Facing::Down);
    const Extra waiter(trade, Facing::Down);
    p.AddObject("waiter: comes, serves", server, {waiter.Stands(), waiter.BareHanded().Offers()}, {.shown = false});
}

// The house of a counter shop. Its front is open, and so high that the eaves leave the seller's face free.
Box AddShopRoom(Plot& p, const Finish& wall, const Finish& posts, const Finish& skirt, const Finish& inside) {
    constexpr Box ROOM{1, 0, 0, 25, 12, 28};
    p.Block({2, 0, 0, 24, 8, 28}, inside);
    const Box pier = p.Block({1, 0, 0, 6, 12, 28}, wall);
    p.Block({23, 0, 0, 25, 12, 28}, wall);
    p.Block({6, 10, 27, 23, 12, 28}, posts);
    for (Facade side : {Left(p, pier), Right(p, ROOM)}) {
        side.Panel(0, 0, side.width, 8, skirt);
        for (double v : {8., 23.}) side.Panel(0, v, side.width, 1, posts);
        for (double u : {0., side.width - 1}) side.Panel(u, 0, 1, 28, posts);
    }
    Left(p, ROOM).Panel(22, 0, 2, 28, posts);
    return ROOM;
}

// On a plot of 2 x 1: a counter before the shop room on the left, two seats on a mat on the right.
void AddCounterAndSeats(Plot& p, std::string_view trade, const Finish& cloth, const Picture& dish) {
    const Extra seller = Extra(trade, Facing::Down).BareHanded();
    p.AddObject("seller: waits, hands over", {15, 10, 1}, {seller.Stands(), Over(seller.Offers(), dish, {-4, -8})});
    const Box counter = p.Block({5, 12, 0, 24, 15, 6}, boards, raw);
    Left(p, counter).Panel(1, 1, 17, 4, {Grain::Curtain, cloth.ramp});
    for (double x : {8., 23.}) p.Put({x, 15, 6}, dish);
    p.AddPlace(0, {10, 18, 0}, Facing::Up);
    p.Block({26, 4, 0, 39, 19, 1.5}, timber, cloth);
    for (double y : {7., 16.}) p.AddPlace(1, {32, y, 1}, Facing::Right);
}

void AddStove(Plot& p, V3 foot) {
    const auto [x, y, z] = foot;
    const Box stove = p.Block({x - 3.5, y - 3, z, x + 3.5, y + 3, z + 6}, clay);
    Left(p, stove).Art(2, 0, ".!.\n!*!\n!*!");
    p.Turn(foot, {{6, 2.6}, {8, 3.2}, {9.5, 2.6}}, ink.Up(1));
    p.Tub(foot + V3{0, 0, 9.5}, 1, 2.6, raw, raw);
}

}  // namespace

void AddSeller(Plot& p, std::string_view trade, V3 foot) {
    const Extra seller = Extra(trade, Facing::Down).BareHanded();
    p.AddObject("seller: waits, greets, hands over", foot, {seller.Stands(), seller.Waves(0), seller.Offers()});
    p.AddPlace(0, {10, 18, 0}, Facing::Up);
}

Plot TeaStall() {
    Plot p(1, 1, ground::Yard());
    const Box b = Walls(p, {0, -1, 0, 20, 9, 26}, plaster, timber, 7);
    Left(p, b).Panel(1, 0, 11, 19, dark);
    Left(p, b).Panel(13, 8, 6, 8, paper);
    Left(p, b).Curtain(0, 14, 20, 8, .6, ramp::green, ".W.\nWWW");
    Right(p, b).Art(1, 9, "..####..\n.##bb##.\n###bb###\nbbbbbbbb\n###bb###\n.##bb##.\n..####..");
    AddStove(p, {16, 10, 0});
    p.Roof({-3, -4, 23, 12}, 26, Hipped(roofing::Tiles(ramp::red, -1), 4, 'x', .8));
    p.Put({13, 8, 33}, Sign(R"(
......................DDC..
.....................DDCCB.
.....................DCCCB.
..WWWWWWWWWWWW.......CCCBB.
.WWjjjjjjjjiiSS.....WWBBB..
WWjllljjjjiiiiSS...WWWWS...
WWWjjjjjiiiihSSS...WWWWS...
WWWWWWWWWWSSSSSU...WWSSU...
WWWWWWWWWWWSSSSU..ljSSU....
WWtWWWtWWWtSSsSU.ljjih.....
WtWtWtWtWtWtsSsU.jjiih.....
.WWWWWWWWWSSSSU..jiihh.....
.WWWWWWWWWSSSSU...ihh......
..WWWWWWWSSSSU....d........
....SSSSSUUU.....d.........
.3333333332222222d22222....
)"));
    Lantern(p, {22, 12, 23});
    AddMat(p, {9, 16, 0}, red, "tea_girl", {18, 15, 0});
    p.AddLoop("steam", {9, 9.5, 46}, Steam(10));
    return p;
}

Plot Greengrocer() {
    Plot p(1, 1, ground::Yard());
    AddSeller(p, "farmer", {15, 9, 1});
    const Box shed = Walls(p, {1, 0, 0, 19, 7, 29}, Plain(ramp::straw, 1), timber, 8);
    Right(p, shed).Panel(2, 12, 3, 8, lattice);
    Left(p, shed)  // persimmons dry on strings
        .Art(
            1, 13,
            ".b...b...b...b\n55..55..55..55\no4..o4..o4..o4\n.b...b...b...b\n55..55..55..55\no4..o4..o4..o4\n.b...b...b...b\n55..55..55..55\no4..o4..o4..o4");
    p.Block({1, 11, 0, 19, 15, 5}, boards, raw);
    p.Put({4, 15, 5}, Sign(".jij.\njiiih\nijhih\n.hhh."));
    p.Put({11, 15, 5}, Sign(".h..h.\nzy.zy.\nyx.yxx"));
    p.Put({18, 15, 5}, Sign("..h..\n.5o4.\n5oo44\n.o44."));
    RoofShape roof = Hipped({.cover = {Grain::Boards, ramp::green}, .edge = {Grain::Scallops, ramp::green}});
    roof.ridge_height = 0;
    p.Roof({-1, -3, 21, 10}, 29, roof);
    p.Tub({19, 11, 0}, 3, 2, reed, Plain(ramp::orange, -2));
    p.Put({12, 5, 35}, Sign(R"(
..................ji.j.
.................jiijii
.........WWWWWWl.iihih.
.....WWWWWWWWWWljihjij.
..WWWWWWWWWWWWWljhiiihi
WWWWWWUWWWUWWWSlih.hh..
..SSSWWWWWWWSSSji......
......SSSSSSSUU........
)"));
    return p;
}

Plot Fishmonger() {
    Plot p(1, 1, ground::Flagstones());
    AddSeller(p, "fisher", {15, 9, 1});
    const Box shed = Walls(p, {1, 0, 0, 19, 7, 28}, planks.Up(1), timber);
    Left(p, shed).Panel(2, 0, 14, 20, dark);
    Left(p, shed).Curtain(0, 16, 18, 8, .5, ramp::blue);
    Right(p, shed).Panel(2, 12, 3, 8, paper);
    p.Block({1, 11, 0, 19, 15, 5}, Finish{Grain::Boards, ramp::slate}, Plain(ramp::water));
    for (double x : {4., 13.})
        p.Put({x, 15, 5}, Sign(x < 9 ? ".NNNQ..N\nvkvONNN.\n.WWvv..N" : ".5544..4\n5k55444.\n.FF55..4"));
    p.Roof({-1, -3, 21, 10}, 28, Gabled(roofing::Tiles(ramp::water, -1), 'y', .8));
    p.Put({12, 6, 37}, Sign(R"(
.......3.3.3...........
.....33333333..........
...55544444443......44.
..5555545454443....443.
.55WW5455545444443443..
555Wk545545444444443...
.5555545555544444333...
FFFFF4FF4455544..3433..
.FFFFFFFFF5554.....333.
...GGGGGFFF............
.......44..............
)"));
    p.Put({21, 10, 0}, animal::Cat());
    return p;
}

Plot RiceKitchen() {
    Plot p(1, 1, ground::Yard());
    const Box b = Walls(p, {1, 1, 0, 19, 8, 24}, clay.Up(1), timber, 7);
    Left(p, b).Panel(1, 0, 8, 17, dark);
    Left(p, b).Curtain(1, 11, 16, 8, .6, ramp::red, "WWW\nWWW\n.W.");
    AddStove(p, {15, 9, 0});
    p.Roof({-1, -1, 21, 10}, 24, Thatched(0));
    p.Put({11, 6, 31}, Sign(R"(
...............4.4
......WWWW....4.4.
....WWWWWWWW.4.4..
..WWWWSWWWWWS.4...
.WWWWWWWWSWWSSS...
.WWSWWWWWWWSSSU...
$$$$$$$$$$$ttttt..
$$W$$W$$W$tvttss..
.$$$$$$$$ttttts...
..$$$$$$ttttss....
....ttttttss......
.....ssssss.......
)"));
    AddMat(p, {9, 16, 0}, Plain(ramp::straw), "cook", {18, 14, 0});
    p.AddLoop("steam", {15, 9, 11}, Steam(9));
    return p;
}

Plot BunShop() {
    Plot p(2, 1, ground::Yard());
    const Box room = AddShopRoom(p, plaster, timber, boards, dark);
    Right(p, room).Panel(3, 12, 6, 8, slats);
    Left(p, room).Curtain(0, 19, 8, 8, .6, ramp::pink);
    AddCounterAndSeats(p, "cook", Plain(ramp::pink, -1), Sign(".WW.\nWWWS\ncccb"));
    p.Roof({-2, -3, 28, 14}, 28, Hipped(roofing::Tiles(), 99, 'x', .6));
    // The upper floor is a steamer with one great bun in it.
    for (double z : {31., 35.}) {
        p.Tub({13, 5.5, z}, 3, 7, reed.Up(1), raw);
        p.Tub({13, 5.5, z + 3}, 1, 7.4, beam, raw);
    }
    p.Put({17, 9.5, 39}, Sign(R"(
.......WW.......
.....WW43WS.....
...WWWW33WSSS...
..WWWSWWWSWSST..
.WWWSWWSWWSSSTT.
.WWWWWWSWWSSSST.
WWWWWWWWWSSSSSTT
WWWWWWWWSSSSSSTT
SWWWWWSSSSSSSTTT
.SSSSSSSSSSTTTT.
...STTTTTTTTT...
)"));
    const Box kitchen = Walls(p, {25, -1, 0, 38, 4, 19}, plaster, timber, 8);
    Left(p, kitchen).Curtain(1, 9, 11, 8, .6, ramp::pink, ".W.\nWWW");
    p.Roof({25, -3, 40, 6}, 19, Gabled(roofing::Tiles(), 'x', .7));
    p.Block({32, 0, 21, 36, 3, 27}, clay, dark);
    p.AddLoop("steam", {35, 2.5, 28}, Steam(18));
    return p;
}

Plot SobaShop() {
    Plot p(2, 1, ground::Yard());
    const Box room = AddShopRoom(p, clay.Up(1), timber, stone, dark);
    Right(p, room).Panel(3, 12, 6, 8, paper);
    Left(p, room).Curtain(0, 17, 8, 9, .6, ramp::blue, "W.W\nW.W\nW.W");
    AddCounterAndSeats(p, "sweeper", Plain(ramp::blue, -1), Sign(".XUX.\nUXUXU\n33332"));
    RoofShape roof = Thatched(4);
    roof.low = 1.3;
    roof.high = 1.9;
    p.Roof({-2, -4, 28, 14}, 29, roof);
    p.Put({13, 14, 30}, Sign(R"(
.....ZZ%Z..n....
...Z%XZZX%nhn...
..%XZ%XZ%XZnX...
.ZZ%XZ%XZ%XZXX..
4444444444443333
.22222222222221.
.33333333333222.
..11........11..
)"));
    p.Block({25, 0, 0, 40, 4, 3}, stone, pool);
    p.Block({25, 0, 26, 35, 3, 28}, beam, pool.Up(1));
    std::vector<Picture> wheel;  // it grinds the buckwheat
    for (int frame = 0; frame < 4; ++frame) {
        Picture turning(30, 44, {15, 36});
        turning.Fill(turning.Area(), [&](int x, int y) {
            const double u = (x + .5) * 1.25, v = y + 14 - x / 2., out = std::hypot(u, v);
            const double spoke = std::fabs(std::sin(4 * std::atan2(v, u) - frame * .785));
            if (out < 2.2) return WoodDeep;
            if (out < 8.5) return spoke * out < 3.2 ? Wood : Clear;
            if (out < 11) return out < 9.6 ? WoodDark : WoodLight;
            return out < 13.2 && spoke < .45 ? (u > 2 && v < 4 ? WaterLight : WoodPale) : Clear;
        });
        wheel.push_back(turning.Outlined());
    }
    p.AddLoop("water wheel", {34, 2, 2}, wheel);
    return p;
}

Plot UdonShop() {
    Plot p(2, 1, ground::Yard());
    const Box b = Walls(p, {1, 1, 0, 39, 9, 23}, plaster, timber, 6);
    Facade f = Left(p, b);
    f.Panel(2, 6, 22, 10, dark);
    f.Art(4, 7, "WSW.WSW.WSW.WSW.WS\nWSW.WSW.WSW.WSW.WS\nWSW.WSW.WSW.WSW.WS\nWS..WSW.W.W.WSW.WS\nW....S....W.W....S");
    f.Panel(27, 0, 8, 16, paper);
    f.Curtain(1, 13, 24, 7, .6, ramp::gold);
    p.Roof({-1, -1, 41, 11}, 23, Hipped(roofing::Tiles(ramp::slate, -1), 99, 'x', .6));
    p.Put({22, 8, 28}, Sign(R"(
.........ddddddddddddddd
........WSWSccccccccccc.
........WSWS............
........WSWS............
........WSWS............
....4444WSWS444433......
..448888WSWS88877733....
.488WWW8WSWS8hi8CW7733..
.4888WWWWSWWW88hCC7732..
.444888WWWSW888877332...
.44444444444443333322...
..4444994499433883221...
...44444444443333221....
.....4444443333221......
........2222211.........
)"));
    Lantern(p, {39, 11, 20});
    AddMat(p, {14, 16, 0}, Plain(ramp::straw), "cook", {24, 15, 0});
    Jar(p, {34, 16, 0}, 2.8, ramp::bark);
    p.AddLoop("steam", {15, 12, 38}, Steam(12));
    return p;
}

Plot SakeStall() {
    Plot p(1, 1, ground::Flagstones());
    const Box b = Walls(p, {0, -1, 0, 20, 9, 26}, plaster, dark, 9);
    Left(p, b).Panel(1, 0, 12, 19, slats);
    Left(p, b).Curtain(0, 14, 20, 8, .6, ramp::blue, ".W.\nWWW\nWWW");
    Right(p, b).Panel(0, 0, 10, 9, {Grain::Lozenge, ramp::slate, -1});
    Right(p, b).Panel(3, 13, 5, 6, slats);
    p.Roof({-3, -4, 23, 12}, 26, Gabled(roofing::Tiles(ramp::slate, -1), 'x', .8));
    p.Ball({23, 12, 20}, {3, 3, 3}, leaves);  // fresh cedar twigs: the new sake is ready
    for (V3 at : {V3{17, 11, 0}, {17, 11, 7}}) Cask(p, at);
    Lantern(p, {-2, 12, 23});
    p.Put({13, 8, 33}, Sign(R"(
....WWWWWS...............
.....WWWS................
.....ttts................
.....WWWS................
....WWWWSS...............
...WWWWWWSS..............
..WWWWWWWWSS.............
.WWWW4444WSSS............
WWWW44WW43WSSU...........
WWWW4WWWW3WSSU...........
WWWW44WW33WSSU.555555544.
WWWWW4333WSSSU50000999944
WWWWWWWWWWSSSU.544444433.
$$t$$t$$tttsss..4443333..
.$ttttttttsss.....9887...
..WWWWWSSSSU.....333222..
)"));
    AddMat(p, {9, 16, 0}, Plain(ramp::blue, -1), "tea_girl", {18, 16, 0});
    return p;
}

Plot IceShop() {
    Plot p(1, 1, ground::Flagstones());
    const Finish ice = Plain(ramp::water, 1);
    p.Block({1, 1, 0, 13, 9, 7}, stone);
    p.Block({2, 2, 7, 12, 8, 20}, {Grain::Blocks, ramp::water, 1}, ice);
    for (double x : {1., 13.}) p.Post(x, 9, 0, 23, 1.4, cane);
    RoofShape roof =
        Hipped({.cover = {Grain::Stripes, ramp::water}, .edge = {Grain::Scallops, ramp::water, -1}}, 99, 'x', .5);
    roof.ridge_height = 0;
    p.Roof({-1, -1, 15, 11}, 23, roof);
    p.Put({9, 7, 26}, Sign(R"(
......44......
....455444....
...45544443...
..W45W44W43v..
.WWWWWW4WWWvv.
.WWWWWWWWWvvO.
vvvuuuuuuuuYYY
.vuuuuuuuuYYY.
..uuuuuuYYYY..
.....uYYY.....
....uuYYYY....
)"));
    p.Block({14, 5, 0, 19, 10, 5}, ice);
    AddMat(p, {9, 16, 0}, Plain(ramp::water, -1), "tea_girl", {17, 14, 0});
    p.AddLoop("flag", {17, 2, 0}, Streamer(ramp::white, 33, "..4..\n4.4.4\n.444.\n4.4.4\n.44..\n.....\nt.t.t\n.t.t."),
              5);
    return p;
}

Plot HoneyShop() {
    Plot p(1, 1, ground::Yard());
    const double radii[] = {8.2, 8.8, 8.8, 8.3, 7.3, 5.8, 3.6};
    for (double z = 2; double radius : radii) {  // a beehive of coiled straw
        p.Ball({10, 9, z}, {radius, radius, 3.4}, gold);
        z += 4;
    }
    p.Part();
    Facade(p, {5, 18, 0}, Aspect::Left, 9)
        .Art(
            0, 0,
            "..bbbb..\n.baaaab.\nba++++ab\nba++++ab\nbaaaaaab\nbaaaaaab\nbaaaaaab\nbaaaaaab\nbaaaaaab\nbaaaaaab\nbaaaaaab");
    Jar(p, {17.5, 16, 0}, 2.5, ramp::orange);
    p.Put({11, 10, 31}, Sign(R"(
....vWv.vW...
....WWWvWW...
.....WWvW....
k..99k99k98..
.k999k99k988.
.9k99k99k888k
.9C99k88k887.
..888k88k77..
)"));
    const Picture bee = Picture::Typed(".W.\n9k9");
    std::vector<Picture> swarm;
    for (int frame = 0; frame < 8; ++frame) {
        Picture air(40, 30, {20, 15});
        for (int i = 0; i < 3; ++i) {
            const double turn = frame * .785 + i * 2.1;
            air.Draw(bee, {int(std::cos(turn) * (12 + i * 2)), int(std::sin(turn * 2) * 3) + i * 6 - 8});
        }
        swarm.push_back(air);
    }
    p.AddLoop("bees", {20, 19, 32}, swarm);
    return p;
}

Plot CourtSweets() {
    Plot p(2, 1, ground::Flagstones());
    const Box room = AddShopRoom(p, plaster, red, stone, {Grain::Paper, ramp::jade});
    Right(p, room).Panel(3, 12, 6, 8, green_lattice);
    AddCounterAndSeats(p, "court_lady", Plain(ramp::purple, -1), Sign(".9.C.\n987CB\n33332"));
    RoofShape skirt = Hipped(roofing::Glazed(ramp::purple), 99, 'x', .5);
    skirt.lift = 3.5;
    p.Roof({-2, -3, 28, 14}, 28, skirt);
    const Box loft = Walls(p, {6, 1, 30, 20, 9, 41}, plaster, red);
    Left(p, loft).Panel(2, 3, 10, 5, slats);
    Right(p, loft).Panel(2, 3, 4, 5, slats);
    RoofShape crown = Hipped(roofing::Glazed(ramp::purple));
    crown.lift = 3;
    p.Roof({3, -2, 23, 12}, 41, crown);
    p.Put({15, 7, 48}, Sign(R"(
..0999...0998..
.09..98.09..87.
098...999...887
098...998...887
.098.98.98.887.
..0998...8887..
..998.....877..
.98.9988887.77.
.....88777.....
)"));
    // A gallery with a gilded screen shelters the seats.
    const Box gallery = Walls(p, {25, -1, 0, 39, 4, 19}, gold, red);
    p.Roof({24, -3, 41, 6}, 19, Hipped(roofing::Glazed(ramp::purple), 99, 'x', .6));
    Left(p, gallery).Art(1, 4, "..CD....CD..\n.CBCb..CBC..\n..Cbbb..b.CD\n.....bbbbCBC\nCD..bb....C.\nBCbbb.......");
    Lantern(p, {1, 14, 26});
    return p;
}

}  // namespace art::chip
