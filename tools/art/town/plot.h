// A plot: the cells of one chip model with all that belongs on them. Its solids, its floor and its painted things are
// placed in the units of a model (solid.h), with the front towards +y. Develop() makes the frames that the game draws.
#pragma once
#include <map>

#include "tools/art/base/season.h"
#include "tools/art/people/figure.h"
#include "tools/art/town/chip_set.h"
#include "tools/art/town/facade.h"
#include "tools/art/town/roof.h"

namespace art {

using Paving = std::function<Colour(double x, double y)>;  // Clear leaves what was laid before

// The pixel in which a point of a model is seen.
Point Seen(V3);

// A painted thing that stands upright, its origin at `foot`. Solids that are nearer to the eye hide it.
struct Cutout {
    V3 foot;
    Picture picture;
    bool before = false;  // hides the people behind it
};

// How a moving part of a building (a chip object) is shown while no visitor sets it going.
struct Manner {
    int first = -1;  // the frame of its first picture; -1: the next free one
    int rest = 0;    // which of its pictures it shows
    bool shown = true;
    int loop = 0;  // so many pictures play in a loop
    int wait = 3;  // frames that each of them waits
    bool before = false;
    bool rigid = false;  // a solid thing, which nothing hides but what stands before people
};

class Plot : public Model {
public:
    struct Object {
        std::string_view what;
        int first, count;
        Manner manner;
        int set = -1;  // of `chip`, if its frames are not in the model's own
    };
    struct Place {  // where a visitor stands or sits
        int group;
        V3 at;
        Facing facing;
    };

    // Without a yard the ground of the map shows between the things.
    Plot(int wide, int deep, const Paving& yard = {});

    int wide, deep;            // cells
    bool turns = true;         // has a second frame that faces the street at the lower right
    int turned_frame = -1;     // -1: the one after the objects
    bool walked_over = false;  // people pass behind its solids, so its floor lies apart, under everybody
    Model neighbours;          // not seen, but their shadows fall here
    std::vector<V3> fires;
    std::vector<Object> objects;
    std::vector<Place> places;

    // Each of these is a part of its own, drawn apart from the others by a soft line.
    Box Block(Box b, const Finish& side) { return Block(b, side, side); }
    Box Block(Box, const Finish& side, const Finish& top);
    void Post(double x, double y, double z0, double z1, double width, const Finish&);
    void Posts(Footprint corners, double z0, double z1, double width, const Finish&);
    void Bar(V3 from, V3 to, double thick, const Finish&);
    void Tub(V3 foot, double height, double radius, const Finish& side, const Finish& top);
    void Ball(V3 middle, V3 radii, const Finish&);
    // A round thing whose outline goes through these pairs of height and radius.
    void Turn(V3 foot, std::initializer_list<std::array<double, 2>> outline, const Finish&);
    Ridge Roof(Footprint eaves, double height, const RoofShape&);

    void Lay(const Paving&);
    void Lay(Footprint, const Paving&);
    void Put(V3 foot, const Picture&, bool before = false);
    void AddObject(std::string_view what, V3 foot, const std::vector<Picture>&, Manner = {});
    void AddLoop(std::string_view what, V3 foot, const std::vector<Picture>&, int wait = 3);
    void AddPlace(int group, V3 at, Facing facing) { places.push_back({group, at, facing}); }

    int TurnedFrame() const;
    Point InChip(V3) const;  // counted from the corner of the anchor cell's box

    // Frame 0, the frames of the objects, and the turned frame.
    ChipSet Develop(Season = Season::Summer) const;
    // Frame 0 alone. Of a wall that runs on into the next cells only what lies within `keep` is taken.
    ChipFrame Frame(Season = Season::Summer, Footprint keep = {-1e9, -1e9, 1e9, 1e9}) const;

private:
    Plot Turned() const;

    std::vector<Paving> floors_;
    std::vector<Cutout> cutouts_;
    std::map<int, std::pair<Cutout, bool>> object_frames_;  // and whether it is rigid
};

// A model as a picture with its outline, to be put on a plot or moved as an object.
Picture PictureOf(const Model&);

}  // namespace art
