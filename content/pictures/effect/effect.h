// What the painters of this package share. Effects on the map have their origin on the ground, all others in their middle.
#pragma once

#include <functional>
#include <vector>

#include "tools/art/base/chance.h"
#include "tools/art/interface/shapes.h"
#include "tools/packer/parts.h"

namespace art::content {

void PaintSmoke(pack::Package& package);
void PaintSparks(pack::Package& package);
void PaintSpells(pack::Package& package);
void PaintBlows(pack::Package& package);

using Film = std::vector<art::Picture>;

// The frames of an animation. `time` runs from just above 0 to 1 in the last of them.
struct Moment {
    int frame;
    double time;
    double Out() const { return time * (2 - time); }  // fast at first, as all that is thrown
};
Film Shoot(int frames, const std::function<void(art::Picture&, Moment)>& paint);

// So far from the origin, and so many turns clockwise from the right. On the ground circles are half as high as wide.
art::Point Polar(double far, double turns, double flatness = 1);
art::Picture GroundRing(double radius, double thickness, art::Colour);

struct Puff {
    art::Point at;
    double radius;
};
art::Picture Billow(const std::vector<Puff>& from_the_back, const art::Ramp&);  // one cloud with one outline
art::Picture Flame(int width, int height, double lean, const art::Ramp&);      // stands on the origin
art::Picture Spikes(int count, double inner, double outer, double turns, art::Colour);

void SetFaint(pack::Package& package, std::string_view set, std::string_view image, const Film& film, uint8_t alpha,
              const pack::Place& place = pack::Place::Here());

}  // namespace art::content
