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

// On a plot of 2 x 1: a counter on the left, two seats at a table on the right.
void AddCounterAndSeats(Plot& p, std::string_view trade, const Finish& cloth, const Picture& dish) {
    const Extra seller = Extra(trade, Facing::Down).BareHanded();
    p.AddObject("seller: waits, hands over", {12, 7, 0}, {seller.Stands(), Over(seller.Offers(), dish, {-4, -8})});
    // The kitchen's far wall, and a post that leaves the seller in sight.
    Right(p, p.Block({1, 4, 0, 3, 10, 28}, plaster)).Panel(0, 0, 6, 8, boards);
    for (double x : {2., 22.}) p.Post(x, 9, 0, 28, 2, beam);
    const Box counter = p.Block({2, 10, 0, 22, 14, 6}, boards, raw);
    Left(p, counter).Panel(1, 1, 18, 4, {Grain::Curtain, cloth.ramp});
    for (double x : {4., 21.}) p.Put({x, 13, 6}, dish);
    p.AddPlace(0, {10, 18, 0}, Facing::Up);
    p.Block({26, 3, 0, 39, 19, 1.5}, timber, cloth);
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

void AddSeller(Plot& p, std::string_view trade) {
    const Extra seller = Extra(trade, Facing::Down).BareHanded();
    p.AddObject("seller: waits, greets, hands over", {12, 6, 0}, {seller.Stands(), seller.Waves(0), seller.Offers()});
    p.AddPlace(0, {9, 18, 0}, Facing::Up);
}

Plot TeaStall() {
    Plot p(1, 1, ground::Yard());
    const Box screen = p.Block({1, 1, 0, 19, 2, 16}, reed.Up(1), beam);
    Left(p, screen).Frame(16, {0, 16}, {12}, cane);
    AddStove(p, {13, 6, 0});
    Sunshade(p, {5, 7, 0}, 29, 12, ramp::red);
    p.Put({19, 2, 12}, Sign(R"(
..DC..
.DCCB.
.CCBB.
..BB..
..WW..
.WWWS.
.WWSS.
..SS..
..ji..
.jiih.
.iihh.
..hh..
..d...
..d...
..d...
..d...
)"));
    AddMat(p, {9, 16, 0}, red.Up(-1), "tea_girl", {17, 12, 0});
    p.AddLoop("steam", {13, 6, 11}, Steam(10));
    return p;
}

Plot Greengrocer() {
    Plot p(1, 1, ground::Yard());
    AddSeller(p, "farmer");
    for (double x : {1.5, 18.5}) p.Post(x, 2, 0, 33, 1.6, beam);
    // Persimmons dry on strings before a reed screen.
    Left(p, p.Block({2, 1, 0, 18, 2, 31}, Plain(ramp::straw, 1)))
        .Art(
            1, 13,
            ".b...b...b...b\n55..55..55..55\no4..o4..o4..o4\n.b...b...b...b\n55..55..55..55\no4..o4..o4..o4\n.b...b...b...b\n55..55..55..55\no4..o4..o4..o4");
    p.Block({1, 9, 0, 19, 14, 5}, boards, raw);
    p.Put({4, 13, 5}, Sign(".jij.\njiiih\nijhih\n.hhh."));
    p.Put({11, 13, 5}, Sign(".h..h.\nzy.zy.\nyx.yxx"));
    p.Put({18, 13, 5}, Sign("..h..\n.5o4.\n5oo44\n.o44."));
    LeanTo(p, {0, 0, 20, 9}, 30, 4, {Grain::Boards, ramp::green}, {Grain::Scallops, ramp::green});
    p.Tub({17, 17, 0}, 3, 2.8, reed, Plain(ramp::orange, -2));
    p.Put({11, 4, 34}, Sign(R"(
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
    AddSeller(p, "fisher");
    const Box back = p.Block({1, 1, 0, 19, 3, 27}, planks.Up(1));
    Left(p, back).Curtain(0, 17, 18, 8, .5, ramp::blue);
    p.Block({1, 9, 0, 19, 14, 5}, Finish{Grain::Boards, ramp::slate}, Plain(ramp::water));
    for (double x : {4., 13.})
        p.Put({x, 13, 5}, Sign(x < 9 ? ".NNNQ..N\nvkvONNN.\n.WWvv..N" : ".5544..4\n5k55444.\n.FF55..4"));
    p.Tub({17, 17, 0}, 4, 2.8, boards, pool.Up(1));
    p.Roof({-.5, -2, 20.5, 8}, 28, Gabled(roofing::Tiles(ramp::water, -1), 'x', .6));
    p.Put({11, 4, 32}, Sign(R"(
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
    p.Put({20, 10, 0}, animal::Cat());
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
    const Box back = Walls(p, {1, 1, 0, 23, 4, 28}, plaster, beam, 8);
    Left(p, back).Curtain(1, 18, 20, 8, .6, ramp::pink);
    AddCounterAndSeats(p, "cook", Plain(ramp::pink, -1), Sign(".WW.\nWWWS\ncccb"));
    p.Roof({-1, -3, 25, 9}, 29, Gabled(roofing::Tiles(), 'x', .7));
    for (int tier = 0; tier < 2; ++tier) p.Tub({12, 3, 33. + tier * 3}, 3, 7, reed, raw);
    p.Ball({12, 3, 41}, {6, 6, 5.5}, plaster);
    p.Put({17, 8, 46}, Sign("44\n43"));
    p.Block({25, 0, 0, 32, 4, 5}, clay);
    for (int tier = 0; tier < 4; ++tier) p.Tub({28.5, 2, 5. + tier * 3}, 2.6, 3.2, reed.Up(tier % 2), raw);
    p.AddLoop("steam", {29, 3, 18}, Steam(22));
    return p;
}

Plot SobaShop() {
    Plot p(2, 1, ground::Yard());
    const Box back = p.Block({1, 1, 0, 23, 4, 28}, plaster);
    Left(p, back).Curtain(1, 18, 20, 8, .6, ramp::indigo);
    AddCounterAndSeats(p, "sweeper", Plain(ramp::blue, -1), Sign(".XUX.\nUXUXU\n33332"));
    p.Roof({-1, -4, 25, 9}, 29, Thatched(4));
    p.Block({25, 0, 0, 40, 3, 3}, stone, pool);
    p.Block({24, 0, 29, 33, 2, 31}, beam, pool.Up(1));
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
    const Box b = p.Block({2, 1, 0, 18, 9, 25}, planks.Up(1));
    Left(p, b).Panel(1, 5, 9, 10, slats);
    Left(p, b).Curtain(0, 13, 16, 8, .6, ramp::indigo, ".W.\nWWW\nWWW");
    RoofShape roof = Gabled(roofing::Bark(), 'y');
    roof.skin.board = raw;
    p.Roof({-.5, -1, 20.5, 11}, 25, roof);
    p.Ball({10, 12, 25}, {2.8, 2.8, 2.8}, Plain(ramp::green));  // fresh cedar twigs: the new sake is ready
    for (V3 at : {V3{17, 11, 0}, {17, 11, 7}}) Cask(p, at);
    Lantern(p, {0, 11, 22});
    p.Put({10, 6, 32}, Sign(R"(
....bb.....
....99.....
...0998....
..099988...
..998877...
...9887....
..34432.4..
.09999884..
099999887..
099999887..
099988877..
.9988877...
..98777....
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
    const Box back = Walls(p, {1, 1, 0, 23, 4, 29}, plaster, red);
    for (double u : {2., 12.}) Left(p, back).Panel(u, 8, 8, 14, {Grain::Paper, ramp::jade, 1});
    AddCounterAndSeats(p, "court_lady", Plain(ramp::purple, -1), Sign(".9.C.\n987CB\n33332"));
    p.Roof({-2, -4, 26, 9}, 31, Swung(roofing::Glazed(ramp::red), 4));
    p.Put({13, 4, 38}, Sign(R"(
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
    p.Block({25, 1, 0, 39, 2, 15}, gold);
    Facade(p, {25, 2, 0}, Aspect::Left, 14)
        .Art(1, 4, "..CD....CD..\n.CBCb..CBC..\n..Cbbb..b.CD\n.....bbbbCBC\nCD..bb....C.\nBCbbb.......");
    for (V3 at : {V3{0, 9, 29}, {25, 9, 29}}) Lantern(p, at);
    return p;
}

}  // namespace art::chip
