// A tree or a building of the title: its picture and the layers that go with it. All have their
// origin at the upper corner of the ground it stands on.
#pragma once
#include "tools/art/base/light.h"
#include "tools/art/town/solid.h"

namespace art {

struct Sprite {
    Picture day;
    Picture shadow;        // on the ground: one tone darker there
    Picture floor;         // what lies on the ground, under everybody: petals, a pond
    Light windows, lamps;  // added by night
    Footprint ground;
};

Sprite SpriteOf(const Model&);

// A painted thing: only its picture is drawn, the rest is made up. `reach` is the half width of its
// round shadow, 0 for none.
Sprite PaintedSprite(const Picture&, Footprint, int reach = 0);

// The colour of a thing under lamplight, without what the moon gives it. Steps: 0 dark to 3 beside the lamp.
Rgb UnderLamp(Colour, int step);
constexpr Colour LIT_GROUND = BarkLight;  // pools of light do not know what they fall on

}  // namespace art
