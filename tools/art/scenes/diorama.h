// A piece of the town put together from sprites, exactly as the game does it: the ground, what lies
// on it, the shadows, then everything from the back to the front; by night a tint and the lights.
#pragma once
#include "tools/art/town/ground.h"
#include "tools/art/town/sprite.h"

namespace art {

class Diorama {
public:
    // `corner` is the point of the picture where the upper corner of cell (0, 0) lies.
    Diorama(int width, int height, Point corner, Season);

    Ground ground;
    const Season season;

    // Puts a thing on the cell (x, y); parts of cells are allowed. Returns its number.
    int Put(const Sprite&, double x, double y, double z = 0);
    // Puts a figure with its feet on (x, y), if wanted inside a thing: on a bridge, behind a counter.
    void Stand(const Picture& figure, double x, double y, double z = 0, int inside = -1);

    Picture Day() const;
    Light At(Hour) const;
    Point Project(double x, double y, double z = 0) const;  // where a place of the map lies in the picture

private:
    struct Placed {
        Sprite sprite;
        Point at;
        Footprint ground;
        bool figure = false, guest = false;  // a guest stands inside a thing
        std::vector<int> guests = {};
    };
    int width_, height_;
    Point corner_;
    std::vector<Placed> placed_;

    std::vector<int> BackToFront() const;
    Light GroundLight() const;
    Light Lamplight() const;
    template <class Visit>
    void EachPart(Visit) const;  // visit(placed, picture) in the order of drawing
};

}  // namespace art
