// What the game needs of one thing: its picture and the layers that go with it. All have their
// origin at the upper corner of the ground it stands on.
#pragma once
#include "tools/art/base/light.h"
#include "tools/art/town/solid.h"

namespace art {

struct Sprite {
    Picture day;
    Picture before;        // the part that hides people who stand in the thing
    Picture shadow;        // on the ground: one tone darker there
    Picture floor;         // what lies on the ground, under everybody: petals, a pond
    Picture snow;          // lies on it in winter
    Light windows, lamps;  // added by night
    Footprint ground;
};

// Walls and hedges run on from cell to cell: their pieces are cut out of a longer one, so that no
// outline parts them. A piece has its origin at its own cell.
struct Slice {
    double from = -1e9, to = 1e9;
    bool alongY = false;
};

Sprite SpriteOf(const Model&, Slice = {});

// A painted thing: only its picture is drawn, the rest is made up. `reach` is the half width of its
// round shadow, 0 for none.
Sprite PaintedSprite(const Picture&, Footprint, int reach = 0);

// The colour of a thing under lamplight, without what the moon gives it. Steps: 0 dark to 3 beside the lamp.
Rgb UnderLamp(Colour, int step);
constexpr Colour LIT_GROUND = BarkLight;  // pools of light do not know what they fall on

}  // namespace art
