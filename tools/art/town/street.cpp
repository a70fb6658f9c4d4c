// Small things that fill the streets.
#include <cmath>
#include <numbers>

#include "tools/art/town/models.h"

namespace art {
using namespace finish;

Model PaperLantern(bool is_red) {
    Model m;
    const Finish skin{Grain::Rope, is_red ? ramp::red : ramp::gold, is_red ? 0 : 1, Glow::Lamp};
    m.Drum(0, 0, -2, 0, 1.5, ink, ink);
    m.Cone(0, 0, -4, -2, 3, 2, skin);
    m.Cone(0, 0, -7, -4, 3, 3, skin);
    m.Cone(0, 0, -9, -7, 2, 3, skin);
    m.Drum(0, 0, -10, -9, 1.5, ink, ink);
    m.AddLamp({0, 0, -6}, 34);
    return m;
}

Model StreetLantern() {
    Model m;
    m.Pole(10, 10, 0, 3, 4, slab);
    m.Pole(10, 10, 3, 20, 2, red_dark);
    m.Part();
    const Box b = m.AddBox({7, 7, 18, 13, 13, 26}, {Grain::Flat, ramp::gold, 1, Glow::Lamp});
    for (Facade f : {Left(m, b), Right(m, b)}) {
        f.Panel(0, 0, 6, 1, dark);
        f.Panel(0, 0, 1, 8, dark);
        f.Panel(5, 0, 1, 8, dark);
    }
    m.Part();
    AddRoof(m, {5, 5, 15, 15}, 27,
            {.hip = 5,
             .lift = 0,
             .thick = 1,
             .ridgeHeight = 0,
             .showRafters = false,
             .skin = {.cover = {Grain::Flat, ramp::slate}, .edge = {Grain::Flat, ramp::slate}}});
    m.AddLamp({10, 10, 18}, 52);
    return m;
}

Model StoneLantern() {
    Model m;
    m.AddBox({6, 6, 0, 14, 14, 2}, slab);
    m.Pole(10, 10, 2, 9, 3, slab);
    m.Part();
    m.AddBox({6.5, 6.5, 9, 13.5, 13.5, 11}, slab);
    const Box b = m.AddBox({7.5, 7.5, 11, 12.5, 12.5, 16}, slab.Up(-1));
    for (Facade f : {Left(m, b), Right(m, b)}) f.Panel(1, 1, 3, 3, {Grain::Flat, ramp::gold, 1, Glow::Lamp});
    m.Part();
    AddRoof(m, {4, 4, 16, 16}, 17,
            {.hip = 6,
             .lift = 1,
             .thick = 2,
             .ridgeHeight = 0,
             .showRafters = false,
             .skin = {.cover = slab, .edge = slab}});
    m.Pole(10, 10, 19, 24, 2, slab.Up(1));
    m.AddLamp({10, 10, 13}, 40);
    return m;
}

Model LanternLine(double length) {
    Model m;
    for (double x : {0., length}) {
        m.Pole(x, 10, 0, 33, 1.6, timber);
        m.Pole(x, 10, 33, 35, 2.5, gold);
    }
    m.Part();
    const int n = int(length / 9);
    const auto sag = [](double f) { return 32 - 16 * f * (1 - f); };
    std::vector<V3> rope;
    for (int i = 0; i <= n * 2; ++i) rope.push_back({length * i / (n * 2), 10, sag(double(i) / (n * 2))});
    m.Beam(rope, .8, 1, timber);
    for (int i = 1; i < n; ++i) {
        const double x = length * i / n, z = sag(double(i) / n);
        m.Part();
        m.Cone(x, 10, z - 5, z, 2.3, 2.3, {Grain::Flat, i % 2 ? ramp::red : ramp::gold, i % 2 ? 0 : 1, Glow::Lamp});
        m.Cone(x, 10, z - 6, z - 5, 1.4, 2, ink);
    }
    for (double f : {.25, .75}) m.AddLamp({length * f, 10, 24}, 40);
    return m;
}

Model LanternRack() {
    Model m;
    for (double x : {2., 40.}) m.Pole(x, 10, 0, 34, 2.4, red);
    for (double z : {8., 19., 30.}) m.Beam({{1, 10, z}, {41, 10, z}}, 1.6, 2, red);
    for (double z : {10., 21.}) {
        m.Part();
        Facade(m, {4, 11.5, z}, Aspect::Left, 34).Art(0, 0, R"(
.aa....aa....aa....aa....aa..
****..****..****..****..****.
**S*..**S*..**S*..**S*..**S*.
*4*S..*4*S..*4*S..*4*S..*4*S.
*4*S..*4*S..*4*S..*4*S..*4*S.
***S..***S..***S..***S..***S.
****..****..****..****..****.
.aa....aa....aa....aa....aa..
)");
    }
    m.Part();
    AddRoof(m, {-2, 5, 44, 15}, 34,
            {.low = .6, .high = .6, .lift = 1, .thick = 2, .ridgeHeight = 1, .ridgeWidth = 2, .showRafters = false});
    m.AddLamp({21, 18, 20}, 44);
    return m;
}

namespace goods {
const std::string_view fruit = R"(
..5.....9j......yz....5..
.454...j99i...yzyyx..454.
45443..99988..yyxyy.45443
34343..89887..xxyxx.34343
)";
const std::string_view fish = R"(
.vO.....55.....vO....5...
vOONO.554443..vONNO.55443
ONNLN.443434..ONNLN.44343
7777777777777777777777777
)";
const std::string_view dumplings = R"(
CD.WW.jl.CD.WW.jl.CD.WW..
CBCWSWjijCBCWSWjijCBCWSW.
BBBSSSiiiBBBSSSiiiBBBSSS.
7777777777777777777777777
)";
const std::string_view toys = R"(
.44..9..WWW...$..44..99..
4W44.99WWWWW.$$t.4W4.998.
4443998W4W4W$tst.444998.7
.33.987.WWW..ss...3..77..
)";
}  // namespace goods

Model Stall(const Ramp& cloth, std::string_view wares) {
    Model m;
    const Finish striped{Grain::Stripes, cloth}, plain{Grain::Flat, cloth};
    for (double x : {2., 25.}) m.Pole(x, 1, 0, 35, 1.6, timber);
    m.Before(true);  // the seller stands behind the counter
    const Box b = m.AddBox({1, 9, 0, 27, 19, 9}, boards, beam.Up(1));
    Facade front = Left(m, b);
    front.Panel(0, 1, 26, 6, plain);
    for (double u : {6., 13., 20.}) front.Panel(u, 1, 1, 6, plain.Up(-1));
    for (double y : {12., 16.}) {
        m.Part();
        Facade(m, {1, y + 1, 9}, Aspect::Left, 26).Art(0, 0, wares);
    }
    for (double x : {2., 26.}) m.Pole(x, 12, 9, 30, 1, beam);
    m.Part();
    // The awning has a slope that gives clean diagonals.
    const V3 a{-1, 14, 30}, c{29, 14, 30}, d{29, -4, 39}, e{-1, -4, 39}, low{0, 0, -3};
    m.Quad(a, c, d, e, Aspect::Top, striped.Up(-1), 0, 0, 30, 19);
    m.Quad(a + low, c + low, c, a, Aspect::Left, {Grain::Scallops, cloth}, 0, 0, 30, 3);
    m.Quad(c + low, d + low, d, c, Aspect::Right, plain, 0, 0, 18, 3);
    m.Part();
    m.Add(PaperLantern(), {1, 15, 27});
    m.AddLamp({14, 18, 20}, 38);
    return m;
}

Model Barrels(int count) {
    Model m;
    const double at[][3] = {{6, 12, 0}, {14, 12, 0}, {10, 12, 9}};
    const Finish straw{Grain::Flat, ramp::gold}, rope = straw.Up(-1);
    for (int i = 0; i < count; ++i) {
        const auto [x, y, z] = at[i];
        m.Part();
        m.Drum(x, y, z, z + 9, 4, straw, straw);
        m.Cone(x, y, z + 1, z + 2, 4.1, 4.1, rope);
        m.Cone(x, y, z + 7, z + 8, 4.1, 4.1, rope);
        m.Cone(x, y, z + 3, z + 6, 4.1, 4.1, plaster);
        m.Cone(x, y, z + 4, z + 5, 4.2, 4.2, red);
    }
    return m;
}

Model RiceBales() {
    Model m;
    const double at[][2] = {{4, 0}, {11, 0}, {18, 0}, {7.5, 5.5}, {14.5, 5.5}, {11, 11}};  // y and z
    for (auto [y, z] : at) {
        m.Part();
        m.AddPuff({9, y, z + 3.5}, {8, 3.8, 3.6}, {Grain::Bales, ramp::gold});
    }
    return m;
}

Model Bench() {
    Model m;
    for (double x : {3., 17.})
        for (double y : {7., 13.}) m.Pole(x, y, 0, 5, 1.5, timber);
    m.Part();
    m.AddBox({1, 5, 4, 19, 15, 6}, red);
    return m;
}

Model Parasol(const Ramp& cloth) {
    Model m;
    m.Pole(10, 10, 0, 26, 1.5, timber);
    m.Part();
    constexpr int n = 12;
    for (int i = 0; i < n; ++i) {  // a wide flat cone of paper in two tones
        const double a = 2 * std::numbers::pi * i / n, b = 2 * std::numbers::pi * (i + 1) / n, middle = (a + b) / 2,
                     r = 14;
        const V3 p{10 + r * std::cos(a), 10 + r * std::sin(a), 23}, q{10 + r * std::cos(b), 10 + r * std::sin(b), 23},
            top{10, 10, 30}, low{0, 0, -1.5};
        const double side = std::cos(middle) - std::sin(middle);
        m.Quad(p, q, top, top, Aspect::Top, {Grain::Flat, cloth, (side < -.4 ? 0 : -1) + (i & 1)}, 0, 0, 4, 14);
        if (std::sin(middle) + std::cos(middle) > -.3)
            m.Quad(p + low, q + low, q, p, side < 0 ? Aspect::Left : Aspect::Right, {Grain::Flat, cloth, -1}, 0, 0, 4,
                   1);
    }
    m.Pole(10, 10, 30, 32, 2, gold);
    return m;
}

Model Well() {
    Model m;
    m.AddBox({3, 3, 0, 17, 17, 8}, stone, slab);
    m.Part();
    m.Quad({5, 5, 8.02}, {15, 5, 8.02}, {15, 15, 8.02}, {5, 15, 8.02}, Aspect::Top, {Grain::Flat, ramp::water, -3}, 0,
           0, 10, 10);
    m.Part();
    for (double x : {3., 17.}) m.Pole(x, 10, 0, 25, 2, timber);
    m.Beam({{3, 10, 19}, {17, 10, 19}}, 1.5, 1.5, beam);
    m.Pole(10, 10, 12, 19, .8, gold);
    m.Drum(10, 10, 9, 13, 2.2, beam.Up(1), dark);
    m.Part();
    AddRoof(m, {-1, 3, 21, 17}, 24,
            {.low = .8,
             .high = .8,
             .lift = 1,
             .thick = 2,
             .ridgeHeight = 1,
             .ridgeWidth = 2,
             .skin = {.cover = {Grain::Shingles, ramp::bark}, .edge = beam, .gable = beam, .crest = beam}});
    return m;
}

Model Boat(bool loaded) {
    Model m;
    constexpr int n = 16;
    constexpr double length = 44, middle = 10;
    const Finish hull = beam, deck{Grain::Boards, ramp::wood, -1};
    const auto half = [](double f) {
        const double s = 2 * f - 1;
        return 7 * std::sqrt(std::max(0., 1 - s * s * s * s));
    };
    const auto rim = [](double f) {
        const double s = 2 * f - 1;
        return 5 + 4 * s * s * s * s;
    };
    for (int i = 0; i < n; ++i) {
        const double f0 = double(i) / n, f1 = double(i + 1) / n, x0 = length * f0, x1 = length * f1, h0 = half(f0),
                     h1 = half(f1), z0 = rim(f0), z1 = rim(f1);
        m.Quad({x0, middle - h0, 2}, {x1, middle - h1, 2}, {x1, middle + h1, 2}, {x0, middle + h0, 2}, Aspect::Top,
               deck, x0, 0, x1, 4);
        m.Quad({x0, middle - h0, 0}, {x1, middle - h1, 0}, {x1, middle - h1, z1}, {x0, middle - h0, z0}, Aspect::Left,
               hull.Up(-1), x0, 0, x1, 4);
        m.Quad({x0, middle + h0, 0}, {x1, middle + h1, 0}, {x1, middle + h1, z1}, {x0, middle + h0, z0}, Aspect::Left,
               hull, x0, 0, x1, 4);
        for (double side : {-1., 1.})
            m.Beam({{x0, middle + side * h0, z0}, {x1, middle + side * h1, z1}}, 1.4, 1, hull.Up(1));
    }
    if (loaded)
        for (double x : {14., 22., 30.}) {
            m.Part();
            m.AddPuff({x, middle, 6}, {4, 5.5, 3.6}, {Grain::Bales, ramp::gold});
        }
    return m;
}

Model Carriage() {
    Model m;
    constexpr std::string_view wheel = R"(
.....kkkkkkk.....
....kkkkkkkkk....
..kkk8888888kkk..
..kk88aa3aa88kk..
.kk88aaa3aaa88kk.
kk88a3aa3aa3a88kk
kk8aaa38883aaa8kk
kk8aaa88888aaa8kk
kk8333887773337kk
kk8aaa88777aaa7kk
kk8aaa38773aaa7kk
kk88a3aa3aa3a77kk
.kk88aaa3aaa77kk.
..kk88aa3aa77kk..
..kkk8887777kkk..
....kkkkkkkkk....
.....kkkkkkk.....
)";
    Facade(m, {5, 2, 0}, Aspect::Left, 17).Art(0, 0, wheel);
    m.Part();
    const Box b = m.AddBox({2, 3, 8, 25, 15, 26}, {Grain::Flat, ramp::jade, -1});
    Facade f = Left(m, b), r = Right(m, b);
    for (int v = 0; v < 18; v += 3) f.Panel(0, v, 23, 1, {Grain::Lattice, ramp::jade});  // woven reed
    f.Panel(5, 7, 13, 8, timber);
    f.Panel(6, 8, 11, 6, paper);
    f.Panel(0, 0, 23, 2, gold);
    r.Panel(0, 0, 12, 2, gold);
    r.Art(1, 2, R"(
3333333333
yzzyzzyzzy
yzzyzzyzzy
yzzyzzyzzy
yzzyzzyzzy
yzzyzzyzzy
xyyxyyxyyx
yzzyzzyzzy
yzzyzzyzzy
yzzyzzyzzy
yzzyzzyzzy
yzzyzzyzzy
x.yx.yx.yx
x..x..x..x
)");
    m.Part();
    AddRoof(m, {-2, 0, 29, 18}, 26,
            {.low = .35,
             .high = .7,
             .lift = 1,
             .thick = 2,
             .ridgeHeight = 1,
             .ridgeWidth = 2,
             .showRafters = false,
             .skin = {.cover = {Grain::Boards, ramp::bark}, .edge = gold, .board = gold, .crest = gold}});
    m.Part();
    Facade(m, {5, 17, 0}, Aspect::Left, 17).Art(0, 0, wheel);
    m.Part();
    m.Beam({{25, 14, 9}, {46, 13, 9}}, 1.2, 1.2, beam.Up(1));
    m.Beam({{25, 4, 9}, {46, 6, 9}}, 1.2, 1.2, beam.Up(1));
    return m;
}

Model Field(int seed) {
    Model m;
    const Ramp crops[] = {ramp::grass, ramp::green, ramp::jade};
    for (int row = 0; row < 4; ++row) {
        const double y = 3 + row * 9.5;
        m.Part();
        m.AddBox({2, y, 0, 38, y + 6, 1.5}, {Grain::Flat, ramp::bark}, {Grain::Flat, ramp::bark, -1});
        for (int i = 0; i < 6; ++i) {
            m.Part();
            m.AddPuff({5 + i * 6., y + 3, 3}, {2.3, 2.3, 2.6}, {Grain::Flat, crops[(row + seed) % 3]});
        }
    }
    return m;
}

Model Hedge(double length) {
    Model m;
    m.AddBox({0, 6, 0, length, 14, 9}, leaves, leaves);
    return m;
}

}  // namespace art
