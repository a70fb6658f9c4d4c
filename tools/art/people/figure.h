// The figure kit: a person is a Look, put together from layers in any pose, frame and direction.
//
// The game does the same with pictures of its own: it draws the layers one over the other, at the
// offsets of assemble(). Whatever is drawn here follows that list, so both always agree.
//
// Every layer is typed once for the front (facing the lower right) and once for the back (facing
// the upper left). The other two directions are their mirror pictures with the light put right.
#pragma once
#include "tools/art/people/layer.h"

namespace art {

enum class Facing : uint8_t { Right, Left, Down, Up };  // along the cell axes of the map
constexpr bool IsFront(Facing f) { return f == Facing::Right || f == Facing::Down; }
constexpr bool IsMirrored(Facing f) { return f == Facing::Down || f == Facing::Up; }

enum class Pose : uint8_t { Stand, Walk, Sit, Work, Wave, Laugh, Ride, Sleep };
int FrameCount(Pose);

// Which hands hold something while standing or walking; Up: both are at a load on the head.
enum class Hands : uint8_t { Free, Near, Far, Both, Up };

struct Moment {
    Pose pose = Pose::Stand;
    int frame = 0;
    Facing facing = Facing::Right;
    Hands hands = Hands::Free;
};

Moment Settled(Moment);  // sleepers are always seen from the front

struct Hair {
    Part cap;   // on the skull
    Part fall;  // hangs down the back: behind the body in front, over it behind
};

// The frames of a lower body stand side by side (a missing one is the last one again):
// stand | stride, near foot ahead | passing | stride, far foot ahead | passing | sitting
// Legs look the same from behind; only robes that trail need a back view.
struct Lower {
    Art frames, back;
};

enum Arm : uint8_t { Hang, Ahead, Behind, Grip, Reach, Raise, Touch, ArmPoses };
struct Sleeves {
    Art near[ArmPoses], far[ArmPoses];
};

struct Top {
    Part torso;
    const Sleeves* sleeves;
    int girth = 0;  // pixels by which the arms stand further out
};

enum class Build : uint8_t {  // women and the old are a row smaller, children three; wrestlers two taller
    Tall,
    Small,
    Child,
    Big
};

struct Look {
    Dyes dyes;
    Build build = Build::Tall;
    // the head
    const Part* skull = nullptr;  // a beast's own; without it a human one
    const Hair* hair = nullptr;
    const Part* brow = nullptr;   // beard, brows, paint: anything on the face
    const Part* glint = nullptr;  // light in the open eyes of a beast
    // the clothes
    const Top* top = nullptr;
    const Lower* lower = nullptr;
    const Part* over = nullptr;   // apron or cape, over torso and arms
    const Part* whole = nullptr;  // a thing come alive: drawn instead of head and clothes
    // what goes with them
    const Part* hat = nullptr;
    const Art* tool = nullptr;     // in the near hand
    const Art* other = nullptr;    // in the far hand
    bool workOnly = false;         // the tool comes out only for work
    const Part* chest = nullptr;   // held before the body with both hands
    const Part* pack = nullptr;    // on the back
    const Part* load = nullptr;    // on the head, instead of a hat
    const Part* around = nullptr;  // lies or floats beside the figure
};
Hands HandsOf(const Look&);

// ---- assembly -----------------------------------------------------------------------------------
enum class Layer : uint8_t { Fall, Pack, Clothes, Tool, Other, Chest, Head, Eyes, Mouth, Hat, Load, Around };
enum class Eyes : uint8_t { Open, Smiling, Closed };

struct Step {
    Layer layer;
    Point at;              // of the layer's foot point; for tools, of the gripping hand
    int quarterTurns = 0;  // tools swing
};
struct Assembly {
    std::vector<Step> steps;  // in the order of drawing
    Eyes eyes = Eyes::Open;
    bool mouthOpen = false;
};
Assembly Assemble(const Moment&, Build);

// One layer, its foot point at (0, 0) or, for tools, its grip. Its outline is left out where it lies
// on a plain person, so that no lines part the head from the neck or the hat from the hair.
Picture DrawLayer(const Look&, Layer, const Moment&, int quarter_turns = 0);

Picture DrawFigure(const Look&, Moment);  // feet at (0, 0)

}  // namespace art
