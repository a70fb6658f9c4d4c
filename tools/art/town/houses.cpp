// Houses of two by two cells. A ground storey is about 24 high, so that a door fits the people.
// Every trade shows one big sign that reads as a black silhouette.
#include "tools/art/town/models.h"

namespace art {
using namespace finish;
namespace {

constexpr std::string_view CREST = R"(
.WWW.
WWWWW
WW.WW
WWWWW
.WWW.
)";
constexpr std::string_view DROP = R"(
..W..
.WWW.
WWWWW
WWWWW
.WWW.
)";

// Rolls of cloth on their shelves.
constexpr std::string_view SHELVES = R"(
aaaaaaaaaaaaaaaaaaa
ast$a34a89aBCahiaSW
ast$a34a89aBCahiaSW
ast$a34a89aBCahiaSW
ddddddddddddddddddd
axyast$a45ahiaSWa89
axyast$a45ahiaSWa89
eeeeeeeeeeeeeeeeeee
ccccccccccccccccccc
bbbbbbbbbbbbbbbbbbb
)";
constexpr std::string_view CUPS = R"(
aaaaaaaaaaaaaa
a+++++a+++++aa
a+#+#+a+#+#+aa
abbbbbbbbbbbba
aTaSaTaSaTaSaa
cccccccccccccc
bbbbbbbbbbbbbb
bbbbbbbbbbbbbb
)";

constexpr std::string_view GOURD = R"(
....bb.....
....99.....
...0998....
..099988...
..099887...
..998877...
...9887....
..34432....
..09988....
.0999988...
099999887..
099999887..
099998887..
099988877..
.9988877...
..98777....
)";

// The usual house of a craftsman. Returns its ridge, where his sign stands.
Ridge Townhouse(Model& m, const Ramp& cloth) {
    m.AddBox({2, 3, 0, 38, 36, 1}, slab);
    m.Part();
    const Box low = m.AddBox({3, 5, 1, 37, 31, 27}, plaster);
    Facade f = Left(m, low), r = Right(m, low);
    f.Panel(0, 0, 34, 26, timber);
    f.Panel(2, 0, 21, 16, dark);
    f.Art(3, 0, SHELVES);
    f.Panel(25, 0, 7, 16, lattice.Up(1));
    r.Panel(0, 0, 26, 12, boards);
    r.Frame(26, {0, 12, 24}, {0, 12});
    m.Part();
    const Box up = m.AddBox({3, 5, 27, 37, 30, 42}, plaster);
    Facade uf = Left(m, up), ur = Right(m, up);
    uf.Frame(15, {0, 16, 32}, {});
    for (double u : {4., 20.}) {
        uf.Panel(u, 3, 10, 2, timber);
        uf.Panel(u, 5, 10, 7, slats);
    }
    ur.Frame(15, {0, 12, 23}, {0});
    f.Awning(-1, 28, 36, 7, 4, {Grain::Tiles, ramp::slate}, {Grain::TileEnds, ramp::slate});
    f.Curtain(1, 13, 23, 10, 6, cloth, CREST);
    m.AddLamp(f.Point(12, 9, 9), 28, Glow::Window);  // light falls out of the shop
    m.Part();
    return AddRoof(m, {0, 1, 41, 35}, 42);
}

}  // namespace

Model ClothShop(const Ramp& cloth) {
    Model m;
    Townhouse(m, cloth);
    return m;
}

Model DyerHouse() {
    Model m;
    const V3 ridge = Townhouse(m, ramp::blue).a;
    m.Part();
    for (double x : {5., 36.}) m.Pole(x, ridge.y, ridge.z - 1, ridge.z + 24, 1.6, timber);
    m.Beam({{2, ridge.y, ridge.z + 21}, {39, ridge.y, ridge.z + 21}}, 1, 1, gold);
    struct Strip {
        double x, length;
        Ramp cloth;
    };
    for (const Strip& s :
         {Strip{8, 20, ramp::blue}, {15, 16, ramp::white}, {22, 21, ramp::red}, {29, 17, ramp::yellow}}) {
        m.Part();
        Facade strip(m, {s.x, ridge.y + 1, ridge.z + 21 - s.length}, Aspect::Left, 5);
        strip.Panel(0, 0, 5, s.length, {Grain::Flat, s.cloth});
        strip.Panel(0, 0, 1, s.length, {Grain::Flat, s.cloth, -1});
        strip.Panel(0, s.length - 2, 5, 1, {Grain::Flat, s.cloth, 1});
    }
    return m;
}

Model FanHouse() {
    Model m;
    const V3 ridge = Townhouse(m, ramp::rose).a;
    Standee(m, {20, ridge.y + 2, ridge.z - 1}, R"(
.............WWWWW.............
.........WWWWWWWWWWWWW.........
.......WWW89984448899WWW.......
.....WWW988944444339988WWW.....
....WW8999884444433998899WW....
...WW888998444444333889988WW...
..WW99888984444443338899889WW..
.WW8899889944444433389988999WW.
WW988899889844444338998899988WW
W99988899899444443389889998889W
.W8999888998989449989988899998.
..W88998898eebbebb989988998998.
...W889889beebbebbe9988999888..
......9889bbbebbebe88999888....
.........eebbeebbbeebb9........
............beeebbbbb..........
..............bbbbb............
...............bb..............
...............bb..............
)");
    return m;
}

Model SakeHouse(const Ramp& cloth) {
    Model m;
    m.AddBox({3, 3, 0, 37, 35, 1}, slab);
    m.Part();
    const Box low = m.AddBox({5, 4, 1, 35, 31, 26}, planks);
    Facade f = Left(m, low), r = Right(m, low);
    f.Panel(2, 0, 16, 17, dark);
    f.Art(3, 0, CUPS);
    f.Panel(20, 0, 8, 16, lattice.Up(1));
    f.Frame(25, {0, 18, 28}, {});
    r.Frame(25, {0, 12, 25}, {12});
    r.Panel(4, 4, 7, 6, paper);
    m.Part();
    const Box up = m.AddBox({5, 4, 26, 35, 30, 38}, plaster);
    Facade uf = Left(m, up), ur = Right(m, up);
    uf.Frame(12, {0, 28}, {0});
    ur.Frame(12, {0, 12, 24}, {0});
    uf.Panel(8, 2, 14, 2, timber);
    uf.Panel(8, 4, 14, 7, slats);
    f.Awning(-2, 27, 34, 7, 4, {Grain::Shingles, ramp::bark}, beam);
    f.Curtain(1, 14, 19, 8, 6, cloth, DROP);
    for (double u : {22., 29.}) m.Add(PaperLantern(), f.Point(u, 21, 8));
    m.Part();
    const Ridge top =
        AddRoof(m, {0, 1, 40, 35}, 38,
                {.ridge = 'y',
                 .inset = 5,
                 .skin = {.cover = {Grain::Shingles, ramp::bark}, .edge = beam, .board = beam.Up(1), .crest = beam}});
    for (int i = 0; i < 6; ++i)  // stones hold the roof boards down
        m.AddPuff({26.0 + i % 2 * 8, 8.0 + i / 2 * 9, top.a.z - 8 - i % 2 * 7}, {2, 2, 1.6}, slab);
    m.Part();
    m.AddPuff({20, 37, 42}, {4, 4, 4}, {Grain::Flat, ramp::green});  // green cedar twigs: the new sake is ready
    Standee(m, {20, 32, top.a.z - 3}, GOURD);
    return m;
}

Model TeaHouse() {
    Model m;
    m.AddBox({4, 4, 0, 36, 36, 3}, planks, planks);
    m.Part();
    const Box b = m.AddBox({7, 6, 3, 33, 30, 28}, {Grain::Flat, ramp::earth});
    Facade f = Left(m, b), r = Right(m, b);
    f.Frame(25, {0, 12, 24}, {0, 18});
    f.Panel(2, 2, 10, 15, paper);
    f.Panel(14, 2, 10, 15, dark);
    f.Art(15, 2, R"(
...CD...
..CDDC..
...aa...
........
..$vv$..
..$vv$..
bbbbbbbb
cccccccc
)");
    r.Frame(25, {0, 22}, {0, 18});
    r.Art(6, 4, R"(
...kkkkkk...
..k##cc##k..
.k###cc###k.
k####cc####k
k####cc####k
kcccccccccck
k####cc####k
k####cc####k
.k###cc###k.
..k##cc##k..
...kkkkkk...
)");
    m.Part();
    AddRoof(m, {1, 0, 39, 37}, 29,
            {.hip = 11,
             .low = .8,
             .high = 1.3,
             .lift = 1,
             .thick = 5,
             .ridge_width = 5,
             .skin = {.cover = {Grain::Thatch, ramp::straw, -1},
                      .edge = {Grain::Thatch, ramp::straw, -1},
                      .board = {Grain::Flat, ramp::straw, -1},
                      .gable = beam,
                      .crest = {Grain::Bales, ramp::wood, 1}}});
    m.Add(PaperLantern(), {34, 35, 22});
    m.Add(PaperLantern(false), {10, 35, 22});
    return m;
}

}  // namespace art
