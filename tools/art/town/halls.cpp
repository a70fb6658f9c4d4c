// The great buildings: rank shows in the number of roofs, their colour and the gold on them.
#include "tools/art/town/models.h"

namespace art {
using namespace finish;
namespace {

// Green glazed tiles with golden boards, for the palace.
constexpr RoofSkin JADE_TILES{.cover = {Grain::Tiles, ramp::jade},
                              .edge = {Grain::TileEnds, ramp::jade},
                              .board = gold.Up(1),
                              .gable = red,
                              .crest = {Grain::Ridge, ramp::jade},
                              .rafters = {Grain::Rafters, ramp::red}};

// Layers of cypress bark, for the noble and the holy.
constexpr Finish bark{Grain::Shingles, ramp::bark}, bark_edge{Grain::Planks, ramp::bark, 1};

void GoldenFish(Model& m, V3 ridge_end, double inwards) {  // its tail curls towards the other one
    const V3 e = ridge_end;
    m.Part();
    m.Pole(e.x, e.y, e.z, e.z + 4, 5, gold);
    m.Stake({e.x, e.y, e.z + 4}, {e.x + inwards * .5, e.y, e.z + 8}, 4, gold);
    m.Stake({e.x + inwards * .5, e.y, e.z + 8}, {e.x + inwards * 3, e.y, e.z + 12}, 3, gold.Up(1));
    m.Part();
    m.AddBox({e.x + inwards * 4 - 2, e.y - 1, e.z + 11, e.x + inwards * 4 + 2, e.y + 1, e.z + 13}, gold.Up(1));
}

void CrossedFinials(Model& m, const Ridge& top) {
    for (V3 e : {top.a, top.b}) {
        const double y = e.y + (e.y > 20 ? -1 : 1);
        m.Part();
        m.Stake({e.x + 4, y, e.z - 3}, {e.x - 6, y, e.z + 9}, 2.4, gold);
        m.Part();
        m.Stake({e.x - 4, y, e.z - 3}, {e.x + 6, y, e.z + 9}, 2.4, gold.Up(1));
    }
    for (double y = top.a.y + 8; y < top.b.y - 5; y += 8) {
        m.Part();
        m.AddBox({top.a.x - 5, y - 1.2, top.a.z, top.a.x + 5, y + 1.2, top.a.z + 3}, gold);
    }
}

}  // namespace

Model TownHall() {
    Model m;
    m.AddBox({1, 1, 0, 59, 54, 8}, stone, paving);
    Stairs(m, 18, 42, 54, 8, 3, 2, slab);
    m.Part();
    const Box b = m.AddBox({8, 6, 8, 52, 45, 35}, plaster);
    Facade f = Left(m, b), r = Right(m, b);
    for (double u : {3., 9., 31., 37.}) f.Panel(u, 4, 4, 13, green_lattice);
    for (double u : {4., 14., 23., 32.}) r.Panel(u, 4, 4, 13, green_lattice);
    f.Panel(15, 0, 14, 21, red_dark);
    f.Art(16, 0, R"(
111111111111
43333kk33333
43833kk33833
43333kk33333
43333kk33333
43833kk33833
43338kk83333
43338kk83333
43833kk33833
43333kk33333
43333kk33333
43833kk33833
43333kk33333
43333kk33333
43833kk33833
43333kk33333
111111111111
)");
    for (Facade* wall : {&f, &r}) {
        wall->Panel(0, 19, wall->width, 2, red);
        wall->Panel(0, 0, wall->width, 2, red);
    }
    for (double u : {0., 7., 13., 29., 35., 42.}) f.Block(u, 0, 2, 27, 1, red);
    for (double u : {0., 9., 19., 28., 37.}) r.Block(u, 0, 2, 27, 1, red);
    m.Part();
    AddRoof(m, {0, -2, 60, 53}, 35, {.hip = 27.5, .bend = .5, .lift = 5, .skin = JADE_TILES});
    m.Part();
    const Box up = m.AddBox({14, 11, 40, 46, 40, 64}, plaster);
    for (Facade wall : {Left(m, up), Right(m, up)}) {
        wall.Panel(0, 4, wall.width, 3, red);
        wall.Panel(0, 7, wall.width, 9, slats);
        for (int i = 0; i <= 4; ++i) wall.Panel((wall.width - 2) * i / 4, 0, 2, 24, red);
    }
    m.Part();
    RoofSkin over_stairs = JADE_TILES;
    over_stairs.gable = plaster;
    const Ridge gable =
        AddRoof(m, {13, 26, 47, 57}, 34,
                {.ridge = 'y', .reach = 12, .inset = 3, .ridge_height = 2, .ridge_width = 3, .skin = over_stairs});
    m.Pole(gable.b.x, gable.b.y - 1, gable.b.z - 1, gable.b.z + 4, 3, gold);
    Facade pediment(m, {13, 54, 34}, Aspect::Left, 34);
    pediment.Panel(4, 0, 26, 2, red);
    pediment.Art(11, 3, ".88.\n8338\n8338\n.88.");
    m.Part();
    const Ridge top =
        AddRoof(m, {5, 2, 55, 49}, 64, {.hip = 12, .high = 1.2, .lift = 5, .ridge_height = 4, .skin = JADE_TILES});
    GoldenFish(m, top.a, 1);
    GoldenFish(m, top.b, -1);
    for (double x : {16., 44.}) {
        m.Part();
        m.Pole(x, 53, 8, 34, 2, red);
        m.Add(PaperLantern(false), {x, 55, 30});
    }
    return m;
}

Model Shrine() {
    Model m;
    m.AddBox({5, 3, 0, 55, 52, 3}, stone, paving);
    m.Part();
    const Box deck = m.AddBox({11, 6, 3, 49, 40, 12}, {Grain::Boards, ramp::red, -1}, planks.Up(1));
    m.Part();
    const Box b = m.AddBox({16, 9, 12, 44, 33, 36}, plaster);
    Facade f = Left(m, b), r = Right(m, b);
    f.Panel(9, 0, 10, 17, dark);
    f.Art(10, 1, R"(
22222222
88888888
8k8kk8k8
kkk88kkk
kk8998kk
kk8998kk
kkk88kkk
k8k88k8k
88888888
66666666
22222222
11111111
)");
    for (double u : {3., 21.}) f.Panel(u, 3, 5, 11, green_lattice);
    for (double u : {3., 14.}) r.Panel(u, 3, 7, 11, green_lattice);
    f.Frame(24, {0, 8, 18, 26}, {0, 17}, red);
    r.Frame(24, {0, 11, 22}, {0, 17}, red);
    Railing(m, {12, 7, 0, 48, 39, 0}, deck.z1, 6, red);
    m.Part();
    Stairs(m, 22, 38, 40, 12, 4, 2.5, beam.Up(1));
    m.Part();
    for (double x : {19., 41.}) m.Pole(x, 50, 3, 30, 2.5, red);
    m.Beam({{17, 50, 26}, {43, 50, 26}}, 2, 3, red);
    m.Part();
    m.Beam({{19, 51.5, 25}, {24, 51.5, 23}, {30, 51.5, 22}, {36, 51.5, 23}, {41, 51.5, 25}}, 2, 2.5,
           {Grain::Rope, ramp::gold, 1});
    Facade(m, {19, 53, 17}, Aspect::Left, 22).Art(1, 0, R"(
..W....W.....W....W.
..WW...WW....WW...WW
...W....W.....W....W
..WW...WW....WW...WW
..W....W.....W....W.
)");
    m.Part();
    m.AddBox({25, 51, 3, 35, 55, 8}, boards.Up(1), lattice);  // the offering box
    m.Part();
    Facade(m, {12, 42, 0}, Aspect::Left, 36).Awning(0, 36, 36, 13, 6, bark, bark_edge);  // a roof over the stairs
    m.Part();
    CrossedFinials(m, AddRoof(m, {5, 3, 55, 44}, 36,
                              {.ridge = 'y',
                               .high = 1.2,
                               .bend = .45,
                               .lift = 4,
                               .thick = 4,
                               .skin = {.cover = bark,
                                        .edge = bark_edge,
                                        .board = gold.Up(1),
                                        .gable = plaster,
                                        .crest = {Grain::Ridge, ramp::bark},
                                        .rafters = {Grain::Rafters, ramp::red}}}));
    Facade pediment(m, {5, 40, 36}, Aspect::Left, 50);
    pediment.Panel(6, 2, 38, 2, red);
    // The ornament sits left of the middle: the boards hide part of the gable.
    pediment.Art(17, 5, "..88..\n.8998.\n893398\n893398\n.8998.\n..88..");
    m.AddLamp({30, 48, 16}, 34);
    return m;
}

Model NobleHall() {
    Model m;
    const Box deck = m.AddBox({6, 3, 0, 66, 34, 6}, boards.Up(-1), planks.Up(1));
    m.Part();
    const Box b = m.AddBox({12, 6, 6, 60, 27, 31}, plaster);
    Facade f = Left(m, b), r = Right(m, b);
    for (double u : {2., 25.}) f.Panel(u, 0, 10, 18, {Grain::Planks, ramp::gold});  // reed blinds
    for (double u : {13., 36.}) {
        f.Panel(u, 0, 10, 18, dark);
        f.Art(u, 5, R"(
yzzyzzyzzy
yzzyzzyzzy
yzzyzzyzzy
yzzyzzyzzy
yzzyzzyzzy
yzzyzzyzzy
yzzyzzyzzy
xyyxyyxyyx
yzzyzzyzzy
yzzyzzyzzy
yzzyzzyzzy
x.yx.yx.yx
x..x..x..x
)");
    }
    for (double u : {1., 11.}) r.Panel(u, 0, 9, 18, paper);
    f.Frame(25, {0, 11, 23, 35, 46}, {18}, beam);
    r.Frame(25, {0, 10, 19}, {18}, beam);
    Railing(m, {7, 4, 0, 65, 33, 0}, deck.z1, 5, red, 7);
    m.Part();
    Stairs(m, 38, 50, 34, 6, 2, 3, beam.Up(1));
    m.Part();
    AddRoof(m, {2, -2, 70, 36}, 32,
            {.hip = 11,
             .high = 1.1,
             .lift = 5,
             .thick = 4,
             .skin = {.cover = bark, .edge = bark_edge, .board = gold, .crest = {Grain::Ridge, ramp::purple}}});
    m.AddLamp({44, 40, 12}, 30, Glow::Window);
    return m;
}

}  // namespace art
