#include "tools/art/people/layout.h"

#include <stdexcept>

namespace art {
namespace {

constexpr int FALL_COLUMN = 5, BACK_COLUMN = 6;

Rect CellAt(Rect cell, int column, int row) { return {column * cell.w, row * cell.h, cell.w, cell.h}; }

void PutIn(Picture& sheet, Rect source, Rect cell, const Picture& picture) {
    const Picture trimmed = picture.Trimmed();
    const Rect used = trimmed.Area();
    if (used.w > 1 &&
        (used.x < cell.x || used.y < cell.y || used.Right() > cell.Right() || used.Bottom() > cell.Bottom()))
        throw std::logic_error("a layer is larger than its cell");
    sheet.Draw(trimmed, {source.x - cell.x, source.y - cell.y});
}

Picture LayerOf(const Look& look, Layer layer, Facing facing, Expression expression = {}) {
    return DrawLayer(look, layer, {.facing = facing}, expression);
}

// The pixels of `face` wherever one of the others differs from the plain face. So any eyes hide any others.
Picture Overlay(const Picture& face, const Picture& plain, const std::vector<Picture>& others) {
    Picture overlay = face;
    EachPixel(face.Area(), [&](int x, int y) {
        if (std::ranges::all_of(others, [&](const Picture& other) { return other.At(x, y) == plain.At(x, y); }))
            overlay.Erase(x, y);
    });
    return overlay;
}

// clang-format off
struct Serving {
    Art states, plates;
    Dyes dyes;
};
constexpr Serving SERVINGS[DISHES] = {
    {{-3, -6, R"(
..PPP..|.......|.......
.PPPPp.|.......|.......
PPPRPpp|.PPp...|.jjjjj.
RRrrrrj|RRrrrrj|RRrrrrj
.Rrrrj.|.Rrrrj.|.Rrrrj.
..jjj..|..jjj..|..jjj..
)"}, {}, {}},
    {{-4, -6, R"(
..aAAAa..|..aAAAa..|..aAAAa..
aPPLPPRPa|afPPfLffa|a1111111a
APPPTTPPa|AffPPfffa|A1111111a
AAAaaaaa1|AAAaaaaa1|AAAaaaaa1
.APaPaa1.|.APaPaa1.|.APaPaa1.
...111...|...111...|...111...
)"}, {}, {.a = ramp::blue}},
    {{-3, -8, R"(
...B...|.......|.......
..BBb..|.......|.......
.PBbbp.|.......|.......
PPPbPpp|..Bb...|.......
PPPPPpp|.PPbPp.|.11111.
AAaaaa1|AAaaaa1|AAaaaa1
.Aaaa1.|.Aaaa1.|.Aaaa1.
..a11..|..a11..|..a11..
)"}, {}, {.a = ramp::jade, .b = ramp::rose}},
    {{-2, -5, R"(
.....|.PP..|.....
PLLlp|PPPp.|Pqqqp
PPPpq|PPaap|PPPpq
Aaaa1|.Aa11|Aaaa1
.a11.|..11.|.a11.
)"}, {}, {.a = ramp::jade}},
    {{-3, -4, R"(
.......|RRr....|.......
RPPPPpj|.Rrrrj.|Rjjjjjj
.RrTrj.|..rTrjj|.RrTrj.
..jjj..|...jj..|..jjj..
)"}, {}, {}},
    {{-2, -4, R"(
.PRP.|...P.
PPPPp|..vPp
PPPpq|.vvpq
.ppq.|.ppq.
)"}, {-5, -7, R"(
....PRP....|...........|...........|...........
...PPPPq...|...........|...........|...........
.PRPqqqPRP.|.PRP...PRP.|.PRP.......|...........
PPPPqqPPPPq|PPPPq.PPPPq|PPPPq......|...........
LPPqLLLPpqi|LPPqLLLPpqi|LPPqLLLllli|LLLLLLLllli
WWwwwwwwwvv|WWwwwwwwwvv|WWwwwwwwwvv|WWwwwwwwwvv
.v.......v.|.v.......v.|.v.......v.|.v.......v.
)"}, {}},
    {{-4, -6, R"(
...bLb...|.........|.........
.BbBbB2b.|...Bb2...|.........
YbBb2bBbk|YYBb2bbyk|YYkYkykyk
RRrrrrrrj|RRrrrrrrj|RRrrrrrrj
#########|#########|#########
.#.....#.|.#.....#.|.#.....#.
)"}, {}, {.b = ramp::stone.Deeper()}},
    {{-2, -4, R"(
T.T.t|....t
.Ttf.|..Ttf
TTttf|.Tttf
.tff.|.tff.
)"}, {-5, -7, R"(
....T.t....|...........|...........|...........
....Ttf....|...........|...........|...........
.B.bttfL.l.|.B.b...L.l.|.B.b.......|...........
.BBb2.LLli.|.BBb2.LLli.|.BBb2......|...........
RRrrrrrrrjj|RRrrrrrrrjj|RRrrrrrrrjj|RRrrrrrrrjj
....rjj....|....rjj....|....rjj....|....rjj....
...Rrrjj...|...Rrrjj...|...Rrrjj...|...Rrrjj...
)"}, {.b = ramp::pink}},
};
// clang-format on

}  // namespace

Rect HeadSource(Facing f) { return CellAt(HEAD_CELL, IsFront(f) ? 0 : BACK_COLUMN, IsMirrored(f)); }
Rect FallSource(Facing f) { return CellAt(HEAD_CELL, FALL_COLUMN, IsMirrored(f)); }
Rect HatSource(Facing f) { return CellAt(HAT_CELL, int(f), 0); }
Rect BehindSource(Facing f) { return CellAt(PACK_CELL, IsMirrored(f), 0); }
Rect OverSource(Facing f) { return CellAt(PACK_CELL, IsMirrored(f), !IsFront(f)); }
Rect DishSource(int state) { return CellAt(DISH_CELL, state, 0); }
Rect PlateSource(int eaten) { return CellAt(DISH_CELL, eaten, 1); }

Picture HeadSheet(const Look& look) {
    Picture sheet((BACK_COLUMN + 1) * HEAD_CELL.w, 2 * HEAD_CELL.h);
    for (Facing facing : DIRECTIONS) {
        const Picture plain = LayerOf(look, Layer::Head, facing);
        PutIn(sheet, HeadSource(facing), HEAD_CELL, plain);
        if (!IsFront(facing)) continue;
        PutIn(sheet, FallSource(facing), HEAD_CELL, LayerOf(look, Layer::Fall, facing));
        const std::vector<Picture> mouths{LayerOf(look, Layer::Head, facing, {.mouth_open = true})};
        std::vector<Picture> eyes;
        for (Eyes e : {Eyes::Wide, Eyes::Smiling, Eyes::Closed})
            eyes.push_back(LayerOf(look, Layer::Head, facing, {e}));
        int column = 0;
        for (const std::vector<Picture>& faces : {mouths, eyes})
            for (const Picture& face : faces)
                PutIn(sheet, CellAt(HEAD_CELL, ++column, IsMirrored(facing)), HEAD_CELL, Overlay(face, plain, faces));
    }
    return sheet;
}

Picture HatSheet(const Look& look) {
    Picture sheet(4 * HAT_CELL.w, HAT_CELL.h);
    for (Facing facing : DIRECTIONS) PutIn(sheet, HatSource(facing), HAT_CELL, LayerOf(look, Layer::Hat, facing));
    return sheet;
}

Picture BehindSheet(const Look& look) {
    Picture sheet(2 * PACK_CELL.w, PACK_CELL.h);
    for (Facing facing : {Facing::Right, Facing::Down})
        PutIn(sheet, BehindSource(facing), PACK_CELL, LayerOf(look, Layer::Pack, facing));
    return sheet;
}

Picture OverSheet(const Look& first, const Look& second, const Look& third) {
    Picture sheet(2 * PACK_CELL.w, 4 * PACK_CELL.h);
    for (Facing facing : DIRECTIONS) {
        PutIn(sheet, OverSource(facing), PACK_CELL,
              LayerOf(first, IsFront(facing) ? Layer::Straps : Layer::Pack, facing));
        if (!IsFront(facing)) continue;
        PutIn(sheet, CellAt(PACK_CELL, IsMirrored(facing), 2), PACK_CELL, LayerOf(second, Layer::Straps, facing));
        PutIn(sheet, CellAt(PACK_CELL, IsMirrored(facing), 3), PACK_CELL, LayerOf(third, Layer::Straps, facing));
    }
    return sheet;
}

Picture DishSheet(Dish dish) {
    const Serving& serving = SERVINGS[int(dish)];
    Picture sheet(PLATES * DISH_CELL.w, 2 * DISH_CELL.h);
    const auto put = [&](Rect source, const Art& art, int frame) {
        Picture p(DISH_CELL.w, DISH_CELL.h, {-DISH_CELL.x, -DISH_CELL.y});
        Stamp(p, art, serving.dyes, {.frame = frame});
        PutIn(sheet, source, DISH_CELL, p.Outlined());
    };
    for (int state = 0; state < 3; ++state) put(DishSource(state), serving.states, state);
    for (int eaten = 0; eaten < PLATES; ++eaten)
        put(PlateSource(eaten), serving.plates ? serving.plates : serving.states, eaten);
    return sheet;
}

}  // namespace art
