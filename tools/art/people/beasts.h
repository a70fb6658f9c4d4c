// Mounts and carriages. The game draws the part behind the rider, the rider at the seat, then the part before him.
#pragma once
#include <span>

#include "tools/art/people/figure.h"

namespace art {

enum class Mount : uint8_t {
    Horse,
    Ox,
    Camel,
    Eagle,
    Turtle,
    Cloud,
    Clockwork
};  // in the order of the vehicles' table
struct Tack {
    Ramp coat, mane, cloth, trim, muzzle;
};
struct NamedMount {
    std::string_view name;
    Mount mount;
    Tack tack;
};
std::span<const NamedMount> Mounts();
const NamedMount& MountOf(Mount);  // the one that the people of the town ride

constexpr int MOUNT_FRAMES = 4;  // in the first all feet are on the ground
enum class Gait : uint8_t { Stand, Walk };

struct MountPicture {
    Picture behind, before;  // feet at (0, 0)
    Point seat;              // where the rider's foot point goes
    Posture rider;           // in which he sits there
    Picture reins;           // there only with a rider
};
MountPicture DrawMount(const NamedMount&, int frame, Facing, Gait = Gait::Walk);
Picture DrawRider(const NamedMount&, const Look* rider, int frame, Facing, Gait = Gait::Walk);  // without one if null

// A horse on the race course, seen from the side and running to the right. A gallop has three frames.
enum class Pace : uint8_t { Stand, Walk, Gallop };
MountPicture DrawRaceHorse(const Tack&, Pace, int frame);

MountPicture DrawBoat(Facing, bool dragon);  // floats at (0, 0)
Picture DrawOxCart(int frame, Facing);       // its middle at (0, 0)

}  // namespace art
