// Walls and what hangs on them. A facade is one side of a box: u runs from its left end on the
// screen, v upwards from its foot. It takes its slope and its light by itself.
#pragma once
#include <initializer_list>

#include "tools/art/town/solid.h"

namespace art {

namespace finish {  // materials by name; .up(n) makes them lighter or darker
inline constexpr Finish plaster{Grain::Flat, ramp::plaster, 1}, timber{Grain::Flat, ramp::wood, -1},
    beam{Grain::Flat, ramp::wood}, planks{Grain::Planks, ramp::wood}, boards{Grain::Boards, ramp::wood},
    lattice{Grain::Lattice, ramp::wood}, dark{Grain::Flat, ramp::wood, -2}, red{Grain::Flat, ramp::red},
    red_dark{Grain::Flat, ramp::red, -1}, green_lattice{Grain::Lattice, ramp::grass}, stone{Grain::Blocks, ramp::stone},
    slab{Grain::Flat, ramp::stone}, paving{Grain::Flags, ramp::stone}, gold{Grain::Flat, ramp::gold},
    ink{Grain::Flat, ramp::slate, -2}, leaves{Grain::Leaves, ramp::green},
    paper{Grain::Paper, ramp::plaster, 2, Glow::Window},  // white by day, gold by night
    slats{Grain::Boards, ramp::gold, 2, Glow::Window};    // a window behind slats
}

class Facade {
public:
    Facade(Model& m, V3 corner, Aspect face, double width) : width(width), m_(&m), corner_(corner), face_(face) {}
    double width;

    V3 Point(double u, double v, double off = 0) const;
    void Panel(double u, double v, double w, double h, const Finish&);                // flat, painted on
    void Art(double u, double v, std::string_view rows);                              // typed picture, painted on
    void Block(double u, double v, double w, double h, double depth, const Finish&);  // stands out from the wall
    void Awning(double u, double v, double w, double depth, double drop, const Finish& cover, const Finish& edge);
    void Frame(double height, std::initializer_list<double> posts, std::initializer_list<double> rails,
               const Finish& = finish::timber);
    Facade Bay(double u, double v, double w, double off) const;  // the same side, moved out

    // A shop curtain in a dyed cloth, hanging free before the wall, with a white crest.
    void Curtain(double u, double v, double w, double h, double off, const Ramp& cloth, std::string_view crest = {});

private:
    Model* m_;
    V3 corner_;
    Aspect face_;

    V3 NextLayer();
};

Facade Left(Model&, const Box&);   // the lit side
Facade Right(Model&, const Box&);  // the shaded side

// A typed picture that stands upright and looks at the viewer, its lowest row at `foot`.
void Standee(Model&, V3 foot, std::string_view rows);

// Along both visible sides of a floor; `gap` lies between the posts.
void Railing(Model&, const Box& floor, double z, double height, const Finish&, double gap = 6);
void Stairs(Model&, double x0, double x1, double y, double z, int steps, double tread, const Finish&);

}  // namespace art
