#include "tools/art/people/portraits.h"

#include "tools/art/people/easel.h"

namespace art {
namespace {

// ---- backdrops: two close colours, one quiet pattern, one hue for each person -----------------------
Picture Waves(Colour ground, Colour pattern) {
    Picture p(Easel::WIDTH, Easel::HEIGHT, {}, ground);
    for (int row = 0; row < 13; ++row)
        for (int column = -1; column < 5; ++column)
            EachPixel({-6, 0, 13, 7}, [&](int x, int y) {
                const int d = x * x + (6 - y) * (6 - y);
                if (d <= 40)
                    p.Put(column * 12 + (row & 1) * 6 + x + 6, row * 5 + y - 4,
                          d > 29 || (d < 14 && d > 6) ? pattern : ground);
            });
    return p;
}

Picture Mist(Colour ground, Colour pattern) {
    Picture p(Easel::WIDTH, Easel::HEIGHT, {}, ground);
    constexpr struct {
        int x, y, w;
    } bands[] = {{-4, 6, 24}, {2, 9, 30}, {30, 18, 24}, {22, 21, 30}, {-6, 30, 20}, {-4, 33, 26}, {34, 40, 20}};
    for (auto b : bands) {
        p.Fill({b.x, b.y, b.w, 3}, pattern);
        p.Fill({b.x + 1, b.y + 1, b.w - 2, 1}, pattern);
    }
    return p;
}

Picture PaperWindow(Colour ground, Colour pattern) {
    Picture p(Easel::WIDTH, Easel::HEIGHT, {}, ground);
    for (int x = 5; x < p.Width(); x += 12) p.Vline(x, 0, p.Height(), pattern);
    for (int y = 7; y < p.Height(); y += 12) p.Hline(0, y, p.Width(), pattern);
    return p;
}

// ---- sitters; d is the colour of the eyes ----------------------------------------------------------
// clang-format off
const Art bright_eyes{17, 25, R"(
..#####......####.
.#######....######
##PP44##...##PP44#
.PPP#44P...PPP#44P
.P44#44P...P44#44.
.PdddddP...Pddddd.
..dDDDd.....dDDd..
...!!!.......!!...
)"};

Picture Advisor() {
    Easel e({.skin = ramp::skin, .hair = ramp::soot, .a = ramp::purple,
             .b = ramp::white, .c = ramp::red, .d = ramp::lake});
    e.Shape('h', {{33, 12}, {40, 5}, {47, 8}, {47.5f, 16}, {43.5f, 23}, {43, 17}, {38, 15}}, {2, 2});  // ponytail
    e.Shape('h', {{12, 34}, {10, 22}, {14, 11}, {24, 7}, {35, 10}, {39, 21}, {37, 34}, {33, 38}, {17, 38}}, {0, 4});
    e.Shape('a', {{2, 60}, {4, 51}, {13, 46}, {20, 44}, {30, 44}, {37, 46}, {44, 51}, {46, 60}}, {2, 5});
    e.Shape('s', {{21, 37}, {30, 37}, {30, 45}, {26, 52}, {21, 45}}, {0, 4});
    e.Shape('b', {{18, 43}, {21, 42}, {27, 52}, {30, 60}, {25, 60}, {22, 53}}, {1, 1});
    e.Shape('b', {{33, 43}, {30, 42}, {25, 52}, {20, 60}, {25, 60}, {30, 52}}, {1, 1});
    e.Shape('s',
            {{14, 22}, {14, 31}, {17, 37}, {22, 40.5f}, {27, 41}, {32, 37}, {35.5f, 31}, {36, 22}, {31, 14}, {19, 14}},
            {12, 1.5f, true, 3});
    e.Shape('s', {{12, 28}, {14, 27}, {15, 31}, {14, 34}, {12, 32}}, {0, 1});
    e.Typed(bright_eyes);
    e.Line('g', {{17, 22.5f}, {20, 21}, {24, 22}}).Line('g', {{29, 21}, {32, 19.5f}, {35, 21}});
    e.Typed({16, 33, R"(
.xx...............x.
xxx......zz.......xx
....................
.......!......!.....
........!!!!!!......
.........rrr........
)"});
    e.Shape('h',
            {{13, 30}, {11, 22}, {14, 12}, {24, 7}, {34, 10}, {38, 18}, {37.5f, 27}, {35.5f, 20}, {32, 18},
             {28.5f, 21.5f}, {26, 17}, {20.5f, 22.5f}, {18, 19}, {15, 24}},
            {2, 2, true, 2});
    e.Line('H', {{15, 17}, {19, 13}, {25, 12}, {31, 13}}).Line('H', {{15, 18}, {19, 14}, {25, 13}});
    e.Shape('c', {{33, 10}, {36, 8}, {39, 12}, {37, 15}}, {1, 1});
    e.Typed({41, 26, R"(
..#...
.###..
.###..
.PPp..
.PPp..
.TTf..
..Ww..
..Ww..
..Ww..
..wv..
.Ww...
.Ww...
.Ww...
.wv...
.Ww...
)"}, true);
    e.Shape('s', {{36, 43}, {38, 39}, {43, 38}, {46.5f, 40}, {47, 45}, {44, 50}, {38, 50}}, {3, 2, true, 1});
    e.Line('!', {{38, 42.5f}, {41, 42}})
        .Line('!', {{38, 45.5f}, {41, 45}})
        .Line('!', {{41.5f, 40}, {42.5f, 43}, {42, 47}});
    e.Shape('a', {{33, 62}, {34, 52}, {38, 48.5f}, {45, 48.5f}, {49, 53}, {50, 62}}, {2, 3, true, 2});
    e.Line('B', {{35, 50.5f}, {39, 48.5f}, {46, 49}});
    return e.Before(Waves(Paper, GoldPale));
}

Picture Shopkeeper() {
    Easel e({.skin = ramp::skin, .hair = ramp::brown, .a = ramp::green,
             .b = ramp::white, .c = ramp::straw, .d = ramp::brown});
    e.Shape('h', {{20, 6}, {23, 2}, {29, 2}, {31, 6}, {28, 10}, {23, 10}}, {2, 2});
    e.Shape('a', {{-2, 62}, {1, 49}, {10, 45}, {18, 43}, {32, 43}, {40, 45}, {48, 49}, {51, 62}}, {2, 5});
    e.Shape('s', {{17, 38}, {33, 38}, {32, 45}, {25, 51}, {18, 45}}, {0, 4});
    e.Shape('b', {{15, 43}, {18, 42}, {25, 52}, {27, 60}, {21, 60}, {19, 52}}, {1, 1});
    e.Shape('b', {{35, 43}, {32, 42}, {25, 52}, {23, 60}, {29, 60}, {31, 52}}, {1, 1});
    e.Shape('s', {{10, 24}, {9, 32}, {12, 39}, {19, 43}, {29, 43.5f}, {36, 40}, {40, 33}, {39, 24}, {33, 14}, {16, 14}},
            {12, 2, true, 3});
    e.Shape('s', {{7, 28}, {10, 27}, {11, 32}, {9, 35}, {7, 32}}, {0, 1});
    e.Typed({15, 25, R"(
..####......####.
.######....######
##....##..##....#
#......#..#......
)"});
    e.Line('g', {{14, 22}, {18, 19.5f}, {22, 21}}).Line('g', {{28, 21}, {32, 19.5f}, {36, 22}});
    e.Line('g', {{14, 21}, {18, 18.5f}, {22, 20}}).Line('g', {{28, 20}, {32, 18.5f}, {36, 21}});
    e.Typed({12, 31, R"(
.xxx..................xxx
xxxxx......zz........xxxxx
xxxxx.....s..z.......xxxx
.xxx....!........!....xx.
........!!!!!!!!!!.......
.........PPPPPPPP........
.........!rrrrrr!........
..........!RRRR!.........
...........!!!!..........
)"});
    e.Shape('h',
            {{10, 28}, {9, 19}, {15, 10}, {25, 7}, {35, 10}, {40, 19}, {39, 28}, {37, 20}, {31, 14}, {24, 13},
             {17, 15}, {12, 21}},
            {2, 2, true, 2});
    e.Typed({5, 47, R"(
vvvvvvvvvvvvvvvvvvvvvvvvvvvvvvvvvvvvvv
vWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWv
vw##TT##############TT###########TT#wv
vw#TttfTTT##TTT#TTTTttfTTT##TTT#Tttfwv
vw##ffTttf#TttfTttf#ffTttf#Tttf##ff#wv
vw####Wff#W#ff##ff#W##Wff#W#ff#W####wv
vWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWWv
vw#TTT#TTT#TTT#TTT#TTT#TTT#TTT#TTT##wv
vwTttfTttfTttfTttfTttfTttfTttfTttf##wv
)"}, true);
    e.Typed({2, 49, R"(
..SSs..
SSSSss.
SSSSSSs
SSSSsz.
SSSSSSs
SSSSsz.
SSSSSSs
)"}, true);
    e.Typed({40, 48, R"(
.SSSs..
SSSSSSs
.sSSSSs
SSSSSSs
.sSSSSs
SSSSSSs
.sSSSss
.sSSSss
)"}, true);
    return e.Before(PaperWindow(RosePale, SkinLight));
}

Picture Judge() {
    Easel e({.skin = ramp::skin, .hair = ramp::grey, .a = ramp::indigo,
             .b = ramp::white, .c = ramp::soot, .d = ramp::soot});
    e.Shape('c', {{32, -4}, {37, -6}, {39, 6}, {36, 12}, {32, 10}}, {1.5f, 1});  // the upright tail of the cap
    e.Shape('a', {{-4, 62}, {-2, 47}, {8, 43}, {18, 42}, {32, 42}, {42, 43}, {51, 47}, {53, 62}}, {2, 5});
    e.Shape('s', {{19, 37}, {31, 37}, {31, 44}, {25, 50}, {19, 44}}, {0, 4});
    e.Shape('b', {{16, 42}, {19, 41}, {25, 50}, {27, 60}, {21, 60}, {19, 51}}, {1, 1});
    e.Shape('b', {{34, 42}, {31, 41}, {25, 50}, {23, 60}, {29, 60}, {31, 51}}, {1, 1});
    e.Shape('h', {{12, 14}, {37, 14}, {38, 26}, {36, 32}, {14, 32}, {12, 26}}, {0, 0});
    e.Shape('s',
            {{14, 20}, {13.5f, 30}, {15, 36}, {20, 41}, {27, 42}, {33, 38}, {36, 31}, {36, 20}, {31, 14}, {19, 14}},
            {12, 2, true, 3});
    e.Shape('s', {{11, 26}, {13, 25}, {14, 31}, {13, 33}, {11, 30}}, {0, 1});
    e.Typed({17, 26, R"(
.#####.....#####..
#PP##P#...#PP##P..
.PP##P.....PP##P..
..!!!.......!!!...
)"});
    e.Shape('h', {{14, 23}, {18, 20}, {24, 23}, {24, 25}, {18, 23.5f}, {14, 26}}, {1, 0});
    e.Shape('h', {{28, 23}, {33, 20}, {37, 23}, {37, 26}, {33, 23.5f}, {28, 25}}, {1, 0});
    e.Typed({23, 28, R"(
...ss..
...s.z.
...s.z.
..ssszz
...!!!.
)"});
    e.Shape('h', {{26, 37}, {31, 38}, {33, 43}, {30, 51}, {27, 56}, {23, 51}, {20, 43}, {21, 38}},
            {2, 2, true, 2});  // beard
    e.Typed({22, 36, R"(
.!!!!!!!.
..rrrrr..
)"});
    e.Shape(
        'h',
        {{26, 33.5f}, {31, 34}, {36, 39}, {35, 41}, {30, 37.5f}, {26, 36}, {22, 37.5f}, {16, 41}, {15, 39}, {21, 34}},
        {1, 1});
    e.Shape('c', {{10, 19}, {11, 8}, {17, 1}, {28, 0}, {36, 5}, {40, 19}, {33, 17}, {25, 16.5f}, {17, 17}},
            {2.5f, 3, true, 2});  // cap
    e.Line('4', {{12, 15}, {18, 12.5f}, {25, 12}, {32, 12.5f}, {38, 15}});
    constexpr std::string_view crest = ".PPP.\nPPaPP\nPaPaP\nPPaPP\n.PPP.";
    e.Typed({4, 48, crest}).Typed({39, 48, crest});
    e.Line('b', {{12, 20}, {13, 30}, {17, 38}, {21, 42}}).Line('b', {{37, 20}, {37, 30}, {34, 37}, {31, 42}});
    return e.Before(Mist(StoneLight, Silk));
}

Picture Messenger() {
    Easel e({.skin = ramp::skin, .hair = ramp::brown.Paler(), .a = ramp::blue,
             .b = ramp::white, .c = ramp::red, .d = ramp::umber});
    e.Shape('c', {{37, 16}, {43, 14}, {50, 15}, {47, 17.5f}, {50, 20}, {43, 20}, {38, 20}},
            {1, 1, true, 0, true});  // the ends of the headband
    e.Shape('c', {{37, 18}, {42, 20}, {47, 27}, {44, 27}, {43, 30}, {38, 23}}, {1, 1, true, 0, true});
    e.Shape('h',
            {{10, 33}, {6, 28}, {9, 25}, {4, 19}, {9, 17}, {7, 9}, {14, 10}, {16, 3}, {23, 6}, {29, 1}, {32, 6},
             {40, 5}, {38, 12}, {44, 17}, {40, 21}, {41, 29}, {36, 34}},
            {2, 4});
    e.Shape('a', {{0, 62}, {3, 50}, {12, 46}, {19, 44}, {31, 44}, {39, 46}, {46, 50}, {49, 62}}, {2, 5});
    e.Shape('s', {{20, 37}, {31, 37}, {31, 45}, {26, 54}, {20, 45}}, {0, 4});
    e.Shape('b', {{17, 43}, {20, 42}, {26, 54}, {27, 62}, {22, 62}, {20, 52}}, {1, 1});
    e.Shape('b', {{34, 43}, {31, 42}, {26, 54}, {24, 62}, {29, 62}, {32, 52}}, {1, 1});
    e.Shape('s',
            {{13, 22}, {13, 31}, {16, 37}, {22, 41.5f}, {27, 42}, {33, 38}, {36.5f, 31}, {37, 22}, {31, 14}, {19, 14}},
            {12, 1.5f, true, 3});
    e.Shape('s', {{11, 28}, {13, 27}, {14, 31}, {13, 34}, {11, 32}}, {0, 1});
    e.Typed(bright_eyes);
    e.Line('g', {{16, 23}, {20, 20.5f}, {24, 21.5f}}).Line('g', {{29, 21.5f}, {33, 20.5f}, {36, 23}});
    e.Typed({16, 32, R"(
.xx.............xx..
xxxx.....zz....xxxx.
....................
......!.........!...
......!!!!!!!!!!!...
.......PPPPPPPPP!...
.......!rrrrrrr!....
........!!!!!!!.....
)"});
    e.Shape('h',
            {{11, 27}, {9, 19}, {14, 14}, {24, 12}, {35, 14}, {40, 19}, {38, 28}, {36, 22}, {33, 24}, {31, 20},
             {27, 24}, {24, 20}, {20, 25}, {18, 20}, {14, 25}},
            {1, 1, true, 2});
    e.Shape('c',
            {{9, 19}, {16, 14.5f}, {25, 13}, {34, 14.5f}, {40, 19}, {39.5f, 15}, {33, 10.5f}, {25, 9}, {16, 10.5f},
             {9, 15}},
            {1, 1, true, 1});
    e.Shape('b', {{30, 44}, {45, 39}, {49, 50}, {34, 55}}, {1, 1.5f, true, 2, true});  // a sealed letter
    e.Line('q', {{31, 45}, {40, 46.5f}}).Line('q', {{40, 46.5f}, {45, 40}});
    e.Shape('c', {{39, 45}, {42.5f, 44.5f}, {43, 48}, {39.5f, 48.5f}}, {1, 1});
    e.Shape('s', {{29, 50}, {34, 48}, {38, 50.5f}, {37, 54}, {38, 60}, {28, 60}}, {2, 1.5f, true, 1});
    e.Line('!', {{33, 51.5f}, {37, 52}}).Line('!', {{33, 54.5f}, {37, 55}});
    return e.Before(Mist(Frost, White));
}
// clang-format on

}  // namespace

std::span<const Sitter> Sitters() {
    static constexpr Sitter all[] = {
        {"advisor", Advisor}, {"shopkeeper", Shopkeeper}, {"judge", Judge}, {"messenger", Messenger}};
    return all;
}

}  // namespace art
