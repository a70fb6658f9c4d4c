// Mounts. The game draws the part behind the rider, the rider at the seat, then the part before him.
#pragma once
#include <span>

#include "tools/art/people/figure.h"

namespace art {

enum class Mount : uint8_t { Horse, Ox, Turtle };
struct Tack {
    Ramp coat, mane, cloth, trim, muzzle;
};
struct NamedMount {
    std::string_view name;
    Mount mount;
    Tack tack;
};
std::span<const NamedMount> Mounts();

constexpr int MOUNT_FRAMES = 4;  // steps; the first is also the stand

struct MountPicture {
    Picture behind, before;  // feet at (0, 0)
    Point seat;              // where the rider's foot point goes
    Pose pose;               // in which he sits there
};
MountPicture DrawMount(const NamedMount&, int frame, Facing);
Picture DrawRider(const NamedMount&, const Look* rider, int frame, Facing);  // without a rider if null

}  // namespace art
