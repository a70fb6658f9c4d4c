// The people and animals that belong to buildings: sellers, players, pets. They stand on their origin.
#pragma once
#include <vector>

#include "tools/art/people/figure.h"

namespace art {

// Somebody of one of the Trades(), in the poses that buildings need.
class Extra {
public:
    Extra(std::string_view trade, Facing);

    Extra BareHanded() const;
    Extra Facing(art::Facing) const;
    Picture Stands() const { return In(Pose::Stand, 0); }
    Picture Sits() const { return In(Pose::Sit, 0); }
    Picture Offers() const;  // holds both hands out
    Picture Works(int frame) const { return In(Pose::Work, frame); }
    Picture Waves(int frame) const { return In(Pose::Wave, frame); }
    Picture Laughs(int frame) const { return In(Pose::Laugh, frame); }
    Picture Steps(int frame) const { return In(Pose::Walk, frame); }

private:
    Picture In(Pose, int frame) const;

    Look look_;
    art::Facing facing_;
};

namespace animal {
Picture Cat();
Picture Duck();
Picture Crane();
Picture Carp();
std::vector<Picture> Pony();    // looks up, grazes
std::vector<Picture> Calf();    // the same
std::vector<Picture> Goat();    // waits, is stroked
std::vector<Picture> Rabbit();  // the same
}  // namespace animal

}  // namespace art
