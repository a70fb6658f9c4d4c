// The faces of the ten who speak to the player most, in the dyes of their figures.
#include "content/pictures/resident/portraits.h"

#include "tools/art/interface/frames.h"
#include "tools/art/people/easel.h"

namespace art::content {
namespace {

// ---- backdrops: two close colours, one quiet pattern, one hue for each person -----------------------
Picture Waves(Colour ground, Colour pattern) {
    // Overlapping scales, 12 apart in a row. Rows are 5 apart and a scale is 7 high, so each row
    // covers the last two lines of the one above; that is why the ground colour is painted too.
    // Odd rows are shifted by 6, and column -1 fills the gap this leaves at the left edge.
    Picture p(Easel::WIDTH, Easel::HEIGHT, {}, ground);
    for (int row = 0; row < 13; ++row)
        for (int column = -1; column < 5; ++column)
            EachPixel({-6, 0, 13, 7}, [&](int x, int y) {
                // The squared distance from the middle of the scale's foot. Straight up from
                // there, y 0 gives 36, the outer arc; y 3 gives 9, the inner arc; y 6 gives 0,
                // plain ground. Beyond 40 the pixel keeps what the row above put there.
                const int d = x * x + (6 - y) * (6 - y);
                if (d <= 40)
                    p.Put(column * 12 + (row & 1) * 6 + x + 6, row * 5 + y - 4,
                          d > 29 || (d < 14 && d > 6) ? pattern : ground);
            });
    return p;
}

// The bands are 3 high and mostly in pairs 3 rows apart, as at y 6 and 9, so that the two touch
// and form one stepped cloud. Negative x lets a band come in from beyond the edge.
Picture Haze(Colour ground, Colour pattern) {
    Picture p(Easel::WIDTH, Easel::HEIGHT, {}, ground);
    constexpr struct {
        int x, y, w;
    } BANDS[] = {{-4, 6, 24}, {2, 9, 30}, {30, 18, 24}, {22, 21, 30}, {-6, 30, 20}, {-4, 33, 26}, {34, 40, 20}};
    for (auto b : BANDS) {
        p.Fill({b.x, b.y, b.w, 3}, pattern);
        p.Fill({b.x + 1, b.y + 1, b.w - 2, 1}, pattern);
    }
    return p;
}

// Bars every 12 pixels, from x 5 and y 7, so that none lies on the left or top edge.
Picture PaperWindow(Colour ground, Colour pattern) {
    Picture p(Easel::WIDTH, Easel::HEIGHT, {}, ground);
    for (int x = 5; x < p.Width(); x += 12) p.Vline(x, 0, p.Height(), pattern);
    for (int y = 7; y < p.Height(); y += 12) p.Hline(0, y, p.Width(), pattern);
    return p;
}

// ---- sitters; d is the colour of the eyes ----------------------------------------------------------
// clang-format off
constexpr Art BRIGHT_EYES{17, 25, R"(
..#####......####.
.#######....######
##PP44##...##PP44#
.PPP#44P...PPP#44P
.P44#44P...P44#44.
.PdddddP...Pddddd.
..dDDDd.....dDDd..
...!!!.......!!...
)"};

// The numbers are the place of the drawing. These eyes are shorter than the bright ones and start
// two rows lower, which leaves the heavy lids nearer the cheeks.
constexpr Art SLEEPY_EYES{17, 27, R"(
.######.....######
#######....#######
.P4#44P....P4#44P.
..dDDd......dDDd..
...!!........!!...
)"};
// Closed, without the letter d, so a sitter with these eyes need not give that dye.
constexpr Art SMILING_EYES{16, 26, R"(
..####......####.
.######....######
##....##..##....#
)"};
// Cheeks, nose and mouth in one drawing. It starts at 33, just where the eight rows of BRIGHT_EYES
// from 25 end.
constexpr Art SMALL_SMILE{16, 33, R"(
.xx...............x.
xxx......zz.......xx
....................
.......!......!.....
........!!!!!!......
.........rrr........
)"};

// Its petals take the sitter's c dye: pink for Umegae, white for Koyuki.
constexpr std::string_view BLOSSOM = "..CC..\nCCCCCC\nCCTTCc\n.CTtc.\nCCccCc\n.c..c.";

// Shoulders, neck and crossed collar; `broad` widens them by so many dots on each side.
void PaintRobe(Easel& e, float broad) {
    // Only the outer points move: with 5, the shoulder at {4, 51} goes to {-1, 48.5}, while the
    // neck stays where the face expects it. Call it before the face is painted, since the chin
    // must cover the top of the neck.
    e.Shape('a', {{2 - broad, 62}, {4 - broad, 51 - broad / 2}, {13, 46 - broad / 2}, {20, 44}, {30, 44},
                  {37, 46 - broad / 2}, {44 + broad, 51 - broad / 2}, {46 + broad, 62}}, {2, 5});
    e.Shape('s', {{21, 37}, {30, 37}, {30, 45}, {26, 52}, {21, 45}}, {0, 4});
    e.Shape('b', {{18, 43}, {21, 42}, {27, 52}, {30, 60}, {25, 60}, {22, 53}}, {1, 1});
    // The second half of the collar goes over the first where they cross.
    e.Shape('b', {{33, 43}, {30, 42}, {25, 52}, {20, 60}, {25, 60}, {30, 52}}, {1, 1});
}

// With its ear; `jaw` fills the cheeks.
void PaintFace(Easel& e, float jaw) {
    // The top of the forehead is fixed and the lower points spread: with 2.5 the left cheek goes
    // from x 14 to 11.5 and the chin from y 41 to 42.25. Hair that frames the face must come
    // before this call, and a fringe after it.
    e.Shape('s', {{14 - jaw / 2, 22}, {14 - jaw, 31}, {17 - jaw, 37 + jaw / 2}, {22, 40.5f + jaw / 2}, {27, 41 + jaw / 2},
                  {32 + jaw, 37 + jaw / 2}, {35.5f + jaw, 31}, {36 + jaw / 2, 22}, {31, 14}, {19, 14}},
            {12, 1.5f, true, 3});
    // The ear moves by the whole of `jaw`, as the cheek does, so the two keep touching.
    e.Shape('s', {{12 - jaw, 28}, {14 - jaw, 27}, {15 - jaw, 31}, {14 - jaw, 34}, {12 - jaw, 32}}, {0, 1});
}

// The order of painting is the order of depth, as for the other sitters: back hair, robe, face,
// features, fringe, then what is worn or held. The backdrop is given last, to Before, which sets
// the finished figure in front of it.
Picture Umegae() {
    Easel e({.skin = ramp::skin, .hair = ramp::soot, .a = ramp::purple,
             .b = ramp::white, .c = ramp::pink, .d = ramp::lake});
    e.Shape('h', {{33, 12}, {40, 5}, {47, 8}, {47.5f, 16}, {43.5f, 23}, {43, 17}, {38, 15}}, {2, 2});  // ponytail
    // The mass of hair behind the head; the face covers its middle and leaves a rim.
    e.Shape('h', {{12, 34}, {10, 22}, {14, 11}, {24, 7}, {35, 10}, {39, 21}, {37, 34}, {33, 38}, {17, 38}}, {0, 4});
    PaintRobe(e, 0);
    PaintFace(e, 0);
    e.Typed(BRIGHT_EYES);
    e.Line('g', {{17, 22.5f}, {20, 21}, {24, 22}}).Line('g', {{29, 21}, {32, 19.5f}, {35, 21}});
    e.Typed(SMALL_SMILE);
    // The fringe comes after the brows, so that its points hang over them.
    e.Shape('h',
            {{13, 30}, {11, 22}, {14, 12}, {24, 7}, {34, 10}, {38, 18}, {37.5f, 27}, {35.5f, 20}, {32, 18},
             {28.5f, 21.5f}, {26, 17}, {20.5f, 22.5f}, {18, 19}, {15, 24}},
            {2, 2, true, 2});
    e.Line('H', {{15, 17}, {19, 13}, {25, 12}, {31, 13}}).Line('H', {{15, 18}, {19, 14}, {25, 13}});
    e.Shape('r', {{33, 10}, {36, 8}, {39, 12}, {37, 15}}, {1, 1});
    e.Typed({9, 12, BLOSSOM}, true);
    // The typed piece has 15 rows from y 26 and so reaches about 40; the hand painted next starts
    // at 38 and closes round its lower end.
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
    // Short dark lines part the fingers; without them the hand is one plain shape.
    e.Line('!', {{38, 42.5f}, {41, 42}})
        .Line('!', {{38, 45.5f}, {41, 45}})
        .Line('!', {{41.5f, 40}, {42.5f, 43}, {42, 47}});
    // The sleeve starts at y 48.5 and the hand ends at 50, so the sleeve has to follow the hand to
    // hide the wrist.
    e.Shape('a', {{33, 62}, {34, 52}, {38, 48.5f}, {45, 48.5f}, {49, 53}, {50, 62}}, {2, 3, true, 2});
    e.Line('B', {{35, 50.5f}, {39, 48.5f}, {46, 49}});
    return e.Before(Waves(Paper, GoldPale));
}

// His face is too wide for PaintFace, from x 9 to 40 instead of 14 to 36, so robe, neck and head
// have shapes of their own here. A change to the shared helpers does not reach him.
Picture Gonroku() {
    Easel e({.skin = ramp::skin, .hair = ramp::brown, .a = ramp::maroon,
             .b = ramp::white, .c = ramp::straw, .d = ramp::brown});
    e.Shape('h', {{20, 6}, {23, 2}, {29, 2}, {31, 6}, {28, 10}, {23, 10}}, {2, 2});
    e.Shape('a', {{-2, 62}, {1, 49}, {10, 45}, {18, 43}, {32, 43}, {40, 45}, {48, 49}, {51, 62}}, {2, 5});
    e.Shape('s', {{17, 38}, {33, 38}, {32, 45}, {25, 51}, {18, 45}}, {0, 4});
    e.Shape('b', {{15, 43}, {18, 42}, {25, 52}, {27, 60}, {21, 60}, {19, 52}}, {1, 1});
    e.Shape('b', {{35, 43}, {32, 42}, {25, 52}, {23, 60}, {29, 60}, {31, 52}}, {1, 1});
    // Follows the neck and collar, so that the heavy chin, down to y 43.5, lies over both.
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
    // The same brows again one row higher, which makes them two rows thick.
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
    // The panel is 38 wide, x 5 to 42, and lies over the robe and collar.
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
    // The hands must follow the panel: this one covers x 2 to 8 and the next 40 to 46, so each
    // overlaps an end and seems to hold it.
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
    return e.Before(PaperWindow(GrassPale, Paper));
}

// Robe and face are his own shapes here too. Much of the head is built up in front of the face:
// brows, beard, mouth, moustache, cap, and at last the cords.
Picture Marutake() {
    Easel e({.skin = ramp::skin, .hair = ramp::grey, .a = ramp::indigo,
             .b = ramp::white, .c = ramp::soot, .d = ramp::soot});
    e.Shape('c', {{32, -4}, {37, -6}, {39, 6}, {36, 12}, {32, 10}}, {1.5f, 1});  // the upright tail of the cap
    e.Shape('a', {{-4, 62}, {-2, 47}, {8, 43}, {18, 42}, {32, 42}, {42, 43}, {51, 47}, {53, 62}}, {2, 5});
    e.Shape('s', {{19, 37}, {31, 37}, {31, 44}, {25, 50}, {19, 44}}, {0, 4});
    e.Shape('b', {{16, 42}, {19, 41}, {25, 50}, {27, 60}, {21, 60}, {19, 51}}, {1, 1});
    e.Shape('b', {{34, 42}, {31, 41}, {25, 50}, {23, 60}, {29, 60}, {31, 51}}, {1, 1});
    // Shows at the temples only, since the face and the cap cover the rest.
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
    // The mouth goes over the top of the beard, which would hide it if painted later; the
    // moustache then hangs down on either side.
    e.Typed({22, 36, R"(
.!!!!!!!.
..rrrrr..
)"});
    e.Shape(
        'h',
        {{26, 33.5f}, {31, 34}, {36, 39}, {35, 41}, {30, 37.5f}, {26, 36}, {22, 37.5f}, {16, 41}, {15, 39}, {21, 34}},
        {1, 1});
    // Covers the foot of the tail that was painted first, so that the tail seems to rise from
    // behind.
    e.Shape('c', {{10, 19}, {11, 8}, {17, 1}, {28, 0}, {36, 5}, {40, 19}, {33, 17}, {25, 16.5f}, {17, 17}},
            {2.5f, 3, true, 2});  // cap
    e.Line('4', {{12, 15}, {18, 12.5f}, {25, 12}, {32, 12.5f}, {38, 15}});
    // One crest typed twice, at x 4 and 39, so that both shoulders match.
    constexpr std::string_view CREST = ".PPP.\nPPaPP\nPaPaP\nPPaPP\n.PPP.";
    e.Typed({4, 48, CREST}).Typed({39, 48, CREST});
    // The cords of the cap, from its rim at y 20 down both cheeks to the chin; they come last to
    // lie over face and beard.
    e.Line('b', {{12, 20}, {13, 30}, {17, 38}, {21, 42}}).Line('b', {{37, 20}, {37, 30}, {34, 37}, {31, 42}});
    return e.Before(Haze(StoneLight, Silk));
}

Picture Hayata() {
    Easel e({.skin = ramp::skin, .hair = ramp::brown.Paler(), .a = ramp::blue,
             .b = ramp::white, .c = ramp::red, .d = ramp::umber});
    e.Shape('c', {{37, 16}, {43, 14}, {50, 15}, {47, 17.5f}, {50, 20}, {43, 20}, {38, 20}},
            {1, 1, true, 0, true});  // the ends of the headband
    e.Shape('c', {{37, 18}, {42, 20}, {47, 27}, {44, 27}, {43, 30}, {38, 23}}, {1, 1, true, 0, true});
    // The ragged outline is the back hair; its points stick out past the face on both sides and at
    // the top.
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
    e.Typed(BRIGHT_EYES);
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
    // Its points reach down to y 25, over the brows, and its top is then crossed by the headband.
    e.Shape('h',
            {{11, 27}, {9, 19}, {14, 14}, {24, 12}, {35, 14}, {40, 19}, {38, 28}, {36, 22}, {33, 24}, {31, 20},
             {27, 24}, {24, 20}, {20, 25}, {18, 20}, {14, 25}},
            {1, 1, true, 2});
    // The band lies over the fringe and shares the dye of the two loose ends painted first, behind
    // the hair.
    e.Shape('c',
            {{9, 19}, {16, 14.5f}, {25, 13}, {34, 14.5f}, {40, 19}, {39.5f, 15}, {33, 10.5f}, {25, 9}, {16, 10.5f},
             {9, 15}},
            {1, 1, true, 1});
    e.Shape('b', {{30, 44}, {45, 39}, {49, 50}, {34, 55}}, {1, 1.5f, true, 2, true});  // a sealed letter
    // Two lines that meet at {40, 46.5} make the flap of the letter; the seal is set on that
    // point.
    e.Line('q', {{31, 45}, {40, 46.5f}}).Line('q', {{40, 46.5f}, {45, 40}});
    e.Shape('c', {{39, 45}, {42.5f, 44.5f}, {43, 48}, {39.5f, 48.5f}}, {1, 1});
    // The hand covers the lower left of the letter, so it has to come after it.
    e.Shape('s', {{29, 50}, {34, 48}, {38, 50.5f}, {37, 54}, {38, 60}, {28, 60}}, {2, 1.5f, true, 1});
    e.Line('!', {{33, 51.5f}, {37, 52}}).Line('!', {{33, 54.5f}, {37, 55}});
    return e.Before(Haze(Frost, White));
}

// The widest use of both helpers: shoulders 5 broader and a jaw of 2.5. No skin is given, so the
// easel's own default stands.
Picture Jingo() {
    Easel e({.hair = ramp::grey.Deeper(), .a = ramp::indigo, .b = ramp::yellow, .c = ramp::red, .d = ramp::white});
    // Handle and head come before the robe, so that the shoulder hides the lower end of the
    // handle.
    e.Shape('w', {{39, 56}, {41, 30}, {44, 30}, {43, 56}}, {1, 1, true, 0, true});  // a mallet on his shoulder
    e.Shape('w', {{36, 22}, {50, 23}, {50, 35}, {36, 34}}, {2, 2, true, 0, true});
    PaintRobe(e, 5);
    e.Shape('h', {{10, 29}, {9, 17}, {14, 8}, {25, 5}, {35, 8}, {40, 17}, {38, 29}}, {2, 3});
    PaintFace(e, 2.5f);
    // Brows, eyes and nose are one drawing; the brows use the letter of the hair and so change
    // with its dye.
    e.Typed({16, 24, R"(
hhh...........hhh.
hhhhhh.....hhhhhh.
..hhhh.....hhhh...
.#####.....#####..
.PP##P.....PP##P..
..!!!...ss..!!!...
........s.z.......
.......ssszz......
........!!!.......
)"});
    e.Line('!', {{22, 39}, {25, 40}, {29, 39}});
    e.Shape('h', {{25.5f, 33.5f}, {31, 33.5f}, {35, 38}, {30, 38}, {25.5f, 36.5f}, {21, 38}, {16, 38}, {20, 33.5f}}, {1, 1});
    for (int twist = 0; twist < 7; ++twist) {  // his headband
        // The seven pieces are 4.3 apart but 7 wide, so they overlap like a twisted cloth. The
        // square bends the row: y is 13 in the middle, twist 3, and about 16.8 at both ends,
        // twists 0 and 6. Even pieces are red and odd ones white.
        const float x = 9 + 4.3f * float(twist), y = 13 + 0.42f * float((twist - 3) * (twist - 3));
        e.Shape(twist % 2 ? 'd' : 'c', {{x - 1, y + 5}, {x + 1, y}, {x + 6, y}, {x + 4, y + 5}}, {1, 1, true, 1});
    }
    // The loose end on the left, in the red of the end pieces.
    e.Shape('c', {{9, 18}, {3, 11}, {7, 9}, {11, 15}}, {1, 1});
    return e.Before(PaperWindow(WoodPale, Paper));
}

Picture Ushimatsu() {
    Easel e({.hair = ramp::brown, .a = ramp::yellow, .b = ramp::white, .c = ramp::red, .d = ramp::umber});
    // The tuft comes first; the hair covers its root, and the tie goes across where the two meet.
    e.Shape('h', {{22, 9}, {18, 1}, {24, 2}, {27, -1}, {30, 2}, {34, 2}, {29, 9}}, {1, 2});
    e.Shape('h', {{9, 36}, {7, 24}, {11, 12}, {24, 7}, {37, 11}, {42, 24}, {41, 36}, {35, 33}, {15, 33}}, {2, 4});
    e.Shape('d', {{22, 6}, {29, 6}, {29, 8.5f}, {22, 8.5f}}, {1, 0, true, 0, true});
    PaintRobe(e, 4);
    PaintFace(e, 2);
    e.Typed(SLEEPY_EYES);
    e.Typed({16, 33, R"(
.........ss........
........sszz.......
.z.z............z.z
..z....!.....!...z.
...z.z..!!!!!..z...
......z.....z......
........z.z........
)"});
    e.Shape('h', {{11, 30}, {10, 19}, {16, 11}, {25, 9}, {35, 12}, {40, 20}, {39, 29}, {35, 22}, {32, 24}, {29, 20},
                  {25, 24}, {22, 20}, {18, 24}, {15, 22}}, {2, 2, true, 2});
    e.Line('l', {{30, 37}, {37, 38}, {43, 35}});  // the stalk that he chews
    // The leaf has four rows from y 31, so its lowest one meets the end of the stalk at {43, 35}.
    e.Typed({42, 31, "..LL\n.LLl\nLLl.\nll.."}, true);
    // The same small figure on both sides of the robe, in the c dye.
    e.Typed({7, 50, "CCc\nCcc\n.c.\nc.c"}, true).Typed({39, 50, "CCc\nCcc\n.c.\nc.c"}, true);
    return e.Before(Haze(JadePale, GrassPale));
}

// Black hair with a cool shine. The two darkest steps are equal, so shadows in it stay flat.
constexpr Ramp RAVEN{{Ink, Ink, TileDeep, TileDark, Tile, TileLight}};

Picture Koyuki() {
    Easel e({.hair = RAVEN, .a = ramp::sky, .b = ramp::white, .c = ramp::white, .d = ramp::blue});
    // Long hair behind the shoulders, down to y 52; the robe and face then cover its middle.
    e.Shape('h', {{9, 52}, {9, 24}, {13, 11}, {24, 7}, {36, 11}, {40, 24}, {41, 52}, {25, 50}}, {0, 4});
    PaintRobe(e, 0);
    PaintFace(e, 0);
    e.Typed(BRIGHT_EYES);
    e.Typed({16, 33, R"(
.xx..............x.
.xx......z.......xx
...................
...................
.........rr........
)"});
    // Fringe and side locks are one shape, open below like a doorway: the straight hem is at y 23,
    // and the locks run down to 39 on either side of a gap from x 15 to 35.5.
    e.Shape('h', {{11, 39}, {11, 17}, {16, 10}, {24, 8}, {33, 10}, {38, 17}, {39, 39}, {35.5f, 39}, {35.5f, 23},
                  {15, 23}, {15, 39}}, {2, 1.5f, true, 2, true});
    e.Line('H', {{15, 17}, {19, 14}, {25, 13}, {32, 14}}).Line('g', {{21, 19}, {21, 22}}).Line('g', {{29, 19}, {29, 22}});
    e.Typed({31, 9, BLOSSOM}, true);
    e.Shape('l', {{34, 46}, {43, 46}, {42, 53}, {35, 53}}, {1, 2, true, 1, true});  // a cup on her tray
    // The tray starts at y 53, where the cup ends, so the cup stands on it; move the two together.
    e.Shape('r', {{26, 53}, {50, 53}, {50, 58}, {27, 58}}, {1, 0, true, 0, true});
    e.Line('P', {{35, 46}, {42, 46}});
    return e.Before(Waves(Silk, White));
}

Picture Momiji() {
    Easel e({.skin = ramp::powdered, .hair = ramp::soot, .a = ramp::red, .b = ramp::yellow, .c = ramp::green,
             .d = ramp::umber});
    e.Shape('h', {{3, 58}, {6, 30}, {11, 12}, {24, 6}, {38, 11}, {43, 30}, {47, 58}, {25, 56}}, {2, 4});
    PaintRobe(e, 2);
    // A second collar in green beside the one from PaintRobe, and therefore after it. The face
    // follows, to cover the tops of the collars.
    e.Shape('c', {{14, 45}, {17.5f, 43}, {22, 54}, {21, 60}, {17, 54}}, {1, 1});
    e.Shape('c', {{37, 45}, {33.5f, 43}, {30, 53}, {27, 60}, {33, 55}}, {1, 1});
    PaintFace(e, 0.5f);
    // The brows are typed high on the forehead, six rows above the eyes, so the hair that follows
    // must leave the middle of it free.
    e.Typed({16, 20, R"(
....hh.......hh....
...hhhh.....hhhh...
....hh.......hh....
...................
...................
...................
#.######....######.
.###44##....#4#4###
..PP4#4P....P4#4P..
...Pddd......ddd...
...................
...................
.xxx............xx.
.xx......z......xx.
...................
.......r.....r.....
........rrrrr......
.........RRr.......
)"});
    // The two halves of the front hair mirror each other about x 25, where they meet in a parting:
    // 14 faces 36 and 9 faces 41. Change a point in both.
    e.Shape('h', {{25, 8}, {14, 11}, {10, 24}, {9, 44}, {14, 40}, {15, 25}, {19, 18}, {25, 14}}, {2, 1, true, 1});
    e.Shape('h', {{25, 8}, {36, 11}, {40, 24}, {41, 44}, {36, 40}, {35, 25}, {31, 18}, {25, 14}}, {1, 2, true, 1});
    e.Typed({7, 10, "...R...\nR.RRR.r\nRRRRRrr\n.RRRrr.\nRRRrrrr\n...T...\n...T...\n..TTt..\n..T.t.."}, true);
    e.Shape('t', {{37, 58}, {24, 45}, {29, 41}, {37, 39}, {45, 41}, {50, 45}}, {2, 2, true, 2, true});  // her fan
    // Three ribs spread from the handle at {37, 57}; they go over the fan and under the diamond at
    // its middle.
    for (const float x : {30.f, 37.f, 44.f}) e.Line('f', {{37, 57}, {x, 43}});
    e.Shape('r', {{34, 45}, {37.5f, 42}, {41, 45}, {37.5f, 48.5f}}, {1, 1, false});
    return e.Before(Waves(RosePale, White));
}

// He wears no hair: the head is a shape of its own that reaches up to y 6, where PaintFace stops
// at 14. The hair dye serves his brows.
Picture Genami() {
    Easel e({.hair = ramp::white, .a = ramp::grape, .b = ramp::white, .c = ramp::orange});
    PaintRobe(e, 3);
    // A broad band from the left shoulder across the robe, painted over the collar.
    e.Shape('c', {{6, 48}, {13, 44}, {28, 60}, {15, 60}}, {1, 2, true, 1, true});
    // The ear comes before the head here, so the edge of the head covers its inner side.
    e.Shape('s', {{8, 26}, {11, 24}, {13, 31}, {11, 37}, {8, 34}}, {0, 1});
    e.Shape('s', {{12, 20}, {12, 31}, {15, 38}, {22, 42}, {28, 42}, {35, 38}, {38, 31}, {38, 19}, {33, 9}, {25, 6},
                  {16, 10}}, {12, 2, true, 3});
    e.Line('P', {{17, 14}, {20, 11}, {24, 10}}).Line('z', {{20, 17}, {25, 16}, {31, 17}});
    e.Typed(SMILING_EYES);
    e.Shape('h', {{12, 27}, {15, 21}, {20, 20}, {23, 23}, {17, 24}}, {1, 0});
    e.Shape('h', {{38, 27}, {35, 21}, {30, 20}, {27, 23}, {33, 24}}, {1, 0});
    e.Typed({15, 31, R"(
.xx......ss......xx.
xxx.....sszz.....xxx
.....!........!.....
.....!!!!!!!!!!.....
......!PP!PPP!......
......!rrrrrr!......
.......!RRRR!.......
........!!!!........
)"});
    e.Shape('w', {{27, 62}, {31, 50}, {38, 44}, {41, 30}, {44, 30}, {44, 45}, {49, 53}, {48, 62}}, {2, 2, true, 2});  // his lute
    e.Shape('w', {{40, 30}, {41, 24}, {48, 22}, {48, 26}, {45, 30}}, {1, 1, true, 0, true});
    // The strings come last, since they run over both the neck and the body of the lute.
    e.Line('P', {{42, 31}, {37, 56}}).Line('P', {{43, 40}, {41, 56}});
    return e.Before(Haze(GoldLight, GoldPale));
}

Picture Asagi() {
    Easel e({.hair = ramp::lake, .a = ramp::white, .b = ramp::jade.Paler(), .c = ramp::soot, .d = ramp::purple});
    e.Shape('h', {{11, 36}, {9, 23}, {14, 13}, {24, 10}, {35, 12}, {40, 22}, {38, 35}, {33, 38}, {17, 38}}, {0, 4});
    PaintRobe(e, 2);
    // Painted from the lowest link up, so that each link overlaps the one below: y runs 47.5, 43,
    // 38.5, 34, and a link is 7 high. The links swing between x 10 and 11. The plait lies over the
    // robe but under the face.
    for (int plait = 3; plait >= 0; --plait) {
        const float x = 11 - float(plait % 2), y = 34 + 4.5f * float(plait);
        e.Shape('h', {{x, y}, {x + 4, y + 2}, {x + 2, y + 7}, {x - 3, y + 5}}, {1, 1});
    }
    PaintFace(e, 0);
    e.Typed(SLEEPY_EYES);
    e.Typed({16, 33, R"(
.xx..............x.
xxx......z.......xx
...................
.........!!!.......
........!rrr!......
........!RRr!......
.........!!!.......
)"});
    e.Shape('h', {{13, 32}, {11, 21}, {15, 13}, {25, 11}, {35, 13}, {39, 21}, {37.5f, 30}, {35, 21}, {31, 19}, {27, 23},
                  {21, 25}, {16, 25}}, {2, 2, true, 2});
    // The hat covers the top of the fringe. Its crown goes up to y -5, beyond the picture, and is
    // cut off there.
    e.Shape('c', {{13, 15}, {15, 3}, {21, -5}, {32, -5}, {35, 4}, {37, 15}, {31, 13}, {24, 12.5f}}, {2.5f, 3, true, 2});
    e.Shape('p', {{37, 35}, {45, 34}, {46, 50}, {38, 51}}, {1, 1, true, 1, true});  // a charm
    // The sign is 5 wide and 8 high from {39, 37} and so fits within the charm; move both
    // together.
    e.Typed({39, 37, "..r..\nrrrrr\n.r.r.\nr...r\n.....\n..#..\n.###.\n..#.."});
    // Follows the charm, so that the fingers cover its lower end.
    e.Shape('s', {{35, 51}, {39, 47}, {44, 48}, {46, 53}, {44, 58}, {36, 58}}, {2, 1.5f, true, 1});
    return e.Before(Waves(PurpleLight, RosePale));
}
// clang-format on

Picture Mounted(const Picture& portrait) {
    // The border is 3 wide on each side, hence the 6. Each layer leaves one pixel of the last in
    // view: red, the gold bevel, then deep gold round the portrait at {3, 3}.
    Picture p(Easel::WIDTH + 6, Easel::HEIGHT + 6);
    Plate(p, p.Area(), RedDeep, 2);
    Bevel(p, p.Area().Inset(1), GoldPale, Gold, GoldDark, 1);
    p.Fill(p.Area().Inset(2), GoldDeep);
    p.Draw(portrait, {3, 3});
    // The origin is the middle of the top edge, so a caller places the picture by that point.
    return p.WithOrigin({p.Width() / 2, 0});
}

}  // namespace

std::vector<art::Picture> Portraits() {
    std::vector<Picture> all;
    // The place in this list is the place in the result, and it differs from the order of the
    // functions above. Add a new sitter at the end to keep the numbers of the others; the function
    // must take nothing and return a Picture, as the list needs one type.
    for (const auto paint : {Umegae, Gonroku, Jingo, Ushimatsu, Koyuki, Momiji, Genami, Asagi, Marutake, Hayata})
        all.push_back(Mounted(paint()));
    return all;
}

}  // namespace art::content
