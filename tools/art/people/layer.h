// People are made of layers: small typed pictures whose letters are materials, not colours. The
// dyes decide what they look like, so one robe dresses two hundred people.
//
//   letters        shade body light      letters       shade body light
//   skin             z    s    S         wood            v    w    W
//   hair             g    h    H         iron            n    m    M
//   cloth a (robe)   1    a    A         paper, silk     q    p    P
//   cloth b (lower)  2    b    B         straw           k    y    Y
//   cloth c (collar) 3    c    C         red lacquer     j    r    R
//   cloth d (sash)   4    d    D         leaf            i    l    L
//                                        gold            f    t    T
//   # ink   x blush   o mouth   ! a line on the skin   @ where a hand grips   . nothing
#pragma once
#include "tools/art/base/picture.h"

namespace art {

struct Art {  // x, y: place of the first letter, seen from the feet (0, 0)
    int x = 0, y = 0;
    std::string_view rows;
    explicit operator bool() const { return !rows.empty(); }
};

struct Part {  // one layer in both views; an empty view draws nothing
    Art front, back;
};
constexpr Part AllRound(Art art) { return {art, art}; }  // the same from both sides

enum class Pattern : uint8_t { Plain, Dots, Stripes, Bands, Check, Waves };

struct Dyes {
    Ramp skin = ramp::skin, hair = ramp::soot;
    Ramp a = ramp::blue, b = ramp::hemp, c = ramp::white, d = ramp::straw;
    Pattern pattern = Pattern::Plain;  // woven into cloth a, in the colour of cloth c
};

struct Placing {
    Point at{};             // moves the layer
    bool mirrored = false;  // flips the shape around x = 0; the light stays upper left
    int quarter_turns = 0;  // clockwise around the grip
    bool casts = true;      // leaves a contact shade on what lies below, lower right
    int frame = 0;          // which of the frames that stand side by side
};

void Stamp(Picture&, const Art&, const Dyes&, const Placing& = {});
Colour Dyed(char letter, const Dyes&);  // Clear for '@' and '.'
Ramp MaterialOf(char letter, const Dyes&);
Point GripOf(const Art&);            // its '@', seen from the feet
void Shade(Picture&, int x, int y);  // one tone darker, but never as dark as a line

}  // namespace art
