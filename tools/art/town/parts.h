// What many plots are made of: roofs, floors, fences and the small gear of a yard.
#pragma once
#include "tools/art/interface/shapes.h"
#include "tools/art/town/plot.h"

namespace art {

constexpr Finish Plain(const Ramp& ramp, int lift = 0) { return {Grain::Flat, ramp, lift}; }

namespace finish {
inline constexpr Finish clay = Plain(ramp::earth), raw = Plain(ramp::wood, 1), floorboards{Grain::Planks, ramp::wood},
                        reed{Grain::Lattice, ramp::straw}, thatch{Grain::Thatch, ramp::gold}, cane = Plain(ramp::grass),
                        tatami{Grain::Flags, ramp::grass, 0}, rope{Grain::Rope, ramp::gold, 1},
                        flame{Grain::Flat, ramp::gold, 1, Glow::Lamp}, pool = Plain(ramp::water, -2);
}

// The roof tells the rank: boards and thatch, grey tiles, bark, glazed tiles with gold.
namespace roofing {
RoofSkin Tiles(const Ramp& = ramp::slate, int lift = 0);
RoofSkin Glazed(const Ramp& = ramp::jade);
RoofSkin Bark();
RoofSkin Boards();
RoofSkin Thatch();
}  // namespace roofing

RoofShape Gabled(const RoofSkin&, char ridge = 'x', double pitch = .9);
// `hip` is how far the end slopes reach in: half the depth of the roof or more leaves no gable.
RoofShape Hipped(const RoofSkin&, double hip = 99, char ridge = 'x', double pitch = .9);
RoofShape Swung(const RoofSkin&, double hip = 99, char ridge = 'x');  // of halls: rafters, corners that swing up
RoofShape Thatched(double hip, char ridge = 'x');
// A roof of one slope that falls towards the front; `height` is that of its lower edge.
void LeanTo(Plot&, Footprint, double height, double rise, const Finish& cover, const Finish& edge);

// Plastered walls between posts, with a skirt of boards.
Box Walls(Plot&, Box, const Finish& wall = finish::plaster, const Finish& posts = finish::timber, double skirt = 0);
// A striped curtain between two points that lie along x or along y.
void Screen(Plot&, V3 from, V3 to, double height, const Ramp& cloth);
void Fence(Plot&, std::initializer_list<V3> way, double height, const Finish& = finish::beam, double gap = 8);
void Lantern(Plot&, V3 top, const Ramp& paper = ramp::red);
void Jar(Plot&, V3 foot, double size, const Ramp& glaze);
void Cask(Plot&, V3 foot);
void Bale(Plot&, V3 foot);
void Rock(Plot&, V3 foot, double size);
void Sunshade(Plot&, V3 foot, double height, double radius, const Ramp& paper);
void Brazier(Plot&, V3 foot);  // with a point for the game's fire
void GardenLantern(Plot&, V3 foot);
void Torii(Plot&, V3 middle, double width, double height);

namespace ground {
Paving Of(Colour);
Paving Yard();  // trodden earth
Paving Lawn(Season);
Paving Gravel();
Paving Flagstones();
Paving Round(double x, double y, double radius, const Paving&);
struct Pool {
    double x, y, rx, ry;
};
// Water in a rim of stones, in the shape of all these ovals together.
Paving Pond(const std::vector<Pool>&, Colour deep = WaterDark, Colour water = Water, Colour ripple = WaterLight);
}  // namespace ground

// A typed picture with its outline, standing on its origin.
Picture Sign(std::string_view rows, int frame = 0);
std::vector<Picture> Signs(std::string_view rows);  // all the frames that stand side by side

// Loops.
std::vector<Picture> Steam(int height, Colour light = White, Colour shade = Frost);
std::vector<Picture> Streamer(const Ramp& cloth, int height, std::string_view crest = {});  // a tall flag on its pole

}  // namespace art
