// Beasts and carriages are kneaded: of lumps, which are rows of balls between two ends, and of thin walls. The kit
// turns the model to any direction, lights it from the upper left and flattens the light to the three tones people
// have, so a horse needs no picture per direction and per step.
#pragma once
#include "tools/art/people/figure.h"

namespace art {

struct Spot {  // in pixels, seen from the beast
    float ahead = 0, left = 0, up = 0;
};

struct Ball {
    float ahead, left, up, radius;
};

// One material all over, or the one of each spot.
struct Coat {
    Coat(Ramp ramp) : at([ramp](Spot) { return ramp; }) {}
    template <std::invocable<Spot> Painting>
    Coat(Painting painting) : at(painting) {}

    std::function<Ramp(Spot)> at;
};

struct Heading {  // where "ahead" leads on the ground: to the right of the picture, and towards the viewer
    float east, south;
    static Heading Of(Facing);
    // A beast shows more of its flank than the street does, or its head would hide in its body.
    static Heading Flank(Facing);
};

// How the whole model is held: enlarged, rolled to its left, reared up (radians), and then lifted.
struct Bearing {
    float scale = 1, roll = 0, pitch = 0, up = 0;
};

class Clay {
public:
    explicit Clay(Heading heading, Bearing bearing = {});

    // What is added while this is on hides a rider wherever it is nearer than he.
    void Covers(bool covers) { covers_ = covers; }
    void Lift(float up) { lift_ = up; }  // all that follows; its coat and spots stay as they were

    void Lump(Ball from, Ball to, const Coat&, std::optional<float> floor = {});  // nothing is left below the floor
    void Blob(Ball ball, const Coat& coat) { Lump(ball, ball, coat); }
    void Wall(const std::function<Spot(float u, float v)>& shape, const Coat&);  // u and v run from −1 to 1
    void Box(Spot low, Spot high, const Coat&);
    void Wheel(Spot hub, float radius, float turn, Ramp rim, Ramp spokes);  // turned by parts of a spoke's share
    void Mark(Spot, const Picture&);  // an eye or a crest: there if the spot can be seen

    Point Project(Spot) const;  // seen from the foot point
    Picture Whole() const;      // outlined
    Picture Before(Spot rider) const;

private:
    struct Sample {
        float depth = -1e9f, light = 0;
        int part = -1;
        bool covers = false;
        Spot spot;
        Ramp ramp = {};
    };
    struct Marked {
        Spot spot;
        Picture picture;
    };

    Spot Held(Spot) const;  // where a spot of the model comes to be
    Spot InModel(Spot) const;
    void Press(Point pixel, float depth, float light, const Coat&);
    const Sample& At(int x, int y) const;
    Picture Fill() const;

    Heading heading_;
    Bearing bearing_;
    std::vector<Sample> field_;
    std::vector<Marked> marks_;
    int parts_ = 0;
    bool covers_ = false;
    float lift_ = 0;
};

}  // namespace art
