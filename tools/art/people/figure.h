// The figure kit: a person is a Look, put together from layers in any posture and direction.
//
// The game does the same with the pictures of its packages: it draws the layers one over the other, at the
// offsets of Assemble. Whatever is drawn here follows that list, so both always agree.
//
// Every layer is typed once for the front (facing the lower right) and once for the back (facing
// the upper left). The other two directions are their mirror pictures with the light put right.
#pragma once
#include <optional>

#include "tools/art/people/layer.h"

namespace art {

enum class Facing : uint8_t { Right, Left, Down, Up };  // along the cell axes of the map
constexpr bool IsFront(Facing f) { return f == Facing::Right || f == Facing::Down; }
constexpr bool IsMirrored(Facing f) { return f == Facing::Down || f == Facing::Up; }
inline constexpr Facing DIRECTIONS[] = {Facing::Up, Facing::Right, Facing::Down, Facing::Left};  // the game's 0 to 3

// ---- what a person looks like ----------------------------------------------------------------------

struct Hair {
    Part cap;   // on the skull
    Part fall;  // hangs down the back: behind the body in front, over it behind
};

// The frames of a lower body stand side by side, in the order of Legs (a missing one is the last one again).
// Legs look the same from behind; only robes that trail need a back view.
struct Lower {
    Art frames, back;
};

enum Arm : uint8_t { Hang, Ahead, Behind, Grip, Reach, Raise, Touch, ArmPoses };
struct Sleeves {
    Art near[ArmPoses], far[ArmPoses];
    // How an arm is drawn that none of these show.
    struct Cut {
        float cloth = 1;     // share of the arm that the sleeve covers
        float width = 1.3f;  // half of it, in pixels
        int drape = 0;       // rows that hang below the forearm
    } cut;
};

struct Top {
    Part torso;
    const Sleeves* sleeves;
    int girth = 0;  // pixels by which the arms stand further out
};

// Women and the old are a row smaller, children three; wrestlers two taller. The game's people are all Tall,
// since any head must fit any clothes.
enum class Build : uint8_t { Tall, Small, Child, Big };

struct Look {
    Dyes dyes = {};
    Build build = Build::Tall;
    // the head
    const Part* skull = nullptr;  // a beast's own; without it a human one
    const Hair* hair = nullptr;
    const Part* knot = nullptr;      // hair that is bound up
    const Part* ornament = nullptr;  // in the hair
    const Art* eyes = nullptr;       // a frame for each of Eyes; without it plain ones
    const Part* brow = nullptr;      // beard, brows, paint: anything on the face
    const Part* mark = nullptr;      // one more of those
    const Part* glint = nullptr;     // light in the open eyes of a beast
    // the clothes
    const Top* top = nullptr;
    const Lower* lower = nullptr;
    const Part* over = nullptr;   // apron or cape, over torso and arms
    const Part* whole = nullptr;  // a thing come alive: drawn instead of head and clothes
    // what goes with them
    const Part* hat = nullptr;
    const Art* tool = nullptr;     // in the near hand
    const Art* other = nullptr;    // in the far hand
    bool work_only = false;        // the tool comes out only for work
    const Part* chest = nullptr;   // held before the body with both hands
    const Part* pack = nullptr;    // on the back
    const Art* straps = nullptr;   // what holds the pack, seen from the front
    const Part* load = nullptr;    // on the head, instead of a hat
    const Part* around = nullptr;  // lies or floats beside the figure
    // for a head or a hat that was not dyed with the clothes
    const Dyes* head_dyes = nullptr;
    const Dyes* hat_dyes = nullptr;
};

// ---- how a person stands ---------------------------------------------------------------------------

enum class Legs : uint8_t { Standing, NearAhead, NearPassing, FarAhead, FarPassing, Sitting, Astride, Hidden };

// One of the typed arms, or one whose hand is anywhere: at a place in the typed view of somebody standing.
struct Limb {
    constexpr Limb(Arm typed = Hang) : arm(typed) {}
    constexpr Limb(int x, int y) : hand(Point{x, y}) {}
    bool operator==(const Limb&) const = default;

    Arm arm = Hang;
    std::optional<Point> hand;
};

enum class Tools : uint8_t {
    Away,
    Carried,  // hands that have something grip it, whatever the posture asks of them
    Lifted,
    Swung,
    Overhead  // no tools, but a load
};

struct Posture {
    Facing facing = Facing::Right;
    Legs legs = Legs::Standing;
    Point lean = {};  // of all above the legs, in the typed view
    Limb near = {}, far = {};
    Point nod = {};  // of the head alone
    Tools tools = Tools::Away;
    bool asleep = false;
    bool operator==(const Posture&) const = default;
};

enum class Eyes : uint8_t { Open, Wide, Smiling, Closed };
struct Expression {
    Eyes eyes = Eyes::Open;
    bool mouth_open = false;
};

// The common postures by name.
enum class Pose : uint8_t { Stand, Walk, Sit, Work, Wave, Laugh, Ride, Sleep };
int FrameCount(Pose);

// Which hands hold something while standing or walking; Up: both are at a load on the head.
enum class Hands : uint8_t { Free, Near, Far, Both, Up };
Hands HandsOf(const Look&);

struct Moment {
    Pose pose = Pose::Stand;
    int frame = 0;
    Facing facing = Facing::Right;
    Hands hands = Hands::Free;
};
Posture PostureOf(const Moment&);

// ---- assembly --------------------------------------------------------------------------------------

// Body is the clothes with whatever the hands hold.
enum class Layer : uint8_t { Fall, Pack, Body, Straps, Head, Hat, Load, Around };

struct Step {
    Layer layer;
    Point at;  // of the layer's foot point
};
std::vector<Step> Assemble(const Posture&, Build = Build::Tall);  // in the order of drawing

// A place in the typed view of somebody standing, such as a hand's, as it is seen in that posture.
Point PlaceIn(const Posture&, Point typed);

// One layer with its foot point at (0, 0). Its outline is left out where it lies on a plain person, so that no
// lines part the head from the neck or the hat from the hair.
Picture DrawLayer(const Look&, Layer, const Posture&, Expression = {});

// Feet at (0, 0).
Picture DrawFigure(const Look&, const Posture&, Expression);
Picture DrawFigure(const Look&, Moment);

}  // namespace art
