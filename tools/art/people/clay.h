// Beasts are kneaded from balls: a lump is a row of balls between two ends. The kit turns the model
// to any direction of the map, lights it from the upper left and flattens the light to the three
// tones people have, so a horse needs no picture per direction and per step.
#pragma once
#include "tools/art/people/figure.h"

namespace art {

struct Ball {  // in pixels, seen from the beast
    float ahead, left, up, radius;
};

struct Lump {
    Ball from, to;
    Ramp ramp;
    bool fore = false;  // neck and head: before a rider who is seen from the front
    float cut = 0;      // nothing of the lump is left below this height
};

class Clay {
public:
    explicit Clay(Facing facing) : facing_(facing) {}
    void Add(const Lump& lump) { lumps_.push_back(lump); }
    void Draw(Picture&, bool fore) const;    // the fore lumps, or all the others
    Point Project(const Ball& place) const;  // seen from the foot point

private:
    Facing facing_;
    std::vector<Lump> lumps_;
};

}  // namespace art
