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
             .ridge_height = 0,
             .show_rafters = false,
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
             .ridge_height = 0,
             .show_rafters = false,
             .skin = {.cover = slab, .edge = slab}});
    m.Pole(10, 10, 19, 24, 2, slab.Up(1));
    m.AddLamp({10, 10, 13}, 40);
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
    m.Quad(a, c, d, e, Aspect::Top, striped.Up(-1), {0, 0, 30, 19});
    m.Quad(a + low, c + low, c, a, Aspect::Left, {Grain::Scallops, cloth}, {0, 0, 30, 3});
    m.Quad(c + low, d + low, d, c, Aspect::Right, plain, {0, 0, 18, 3});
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
        m.Quad(p, q, top, top, Aspect::Top, {Grain::Flat, cloth, (side < -.4 ? 0 : -1) + (i & 1)}, {0, 0, 4, 14});
        if (std::sin(middle) + std::cos(middle) > -.3)
            m.Quad(p + low, q + low, q, p, side < 0 ? Aspect::Left : Aspect::Right, {Grain::Flat, cloth, -1},
                   {0, 0, 4, 1});
    }
    m.Pole(10, 10, 30, 32, 2, gold);
    return m;
}

}  // namespace art
