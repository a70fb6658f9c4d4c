// A tower whose archer shoots at raiders.
#pragma once

#include <array>
#include <cstdint>

#include "game/town/behaviours/behaviour.h"

namespace game {

class Archer : public Behaviour {
public:
    // Where an arrow leaves the tower and where it points, for each of his eight facings.
    struct Shot {
        int32_t x, y, dx, dy;
    };
    static constexpr std::array<Shot, 8> SHOT_OFFSET = {{{14, -7, 2, -1},
                                                         {16, 0, 2, 0},
                                                         {14, 7, 2, 1},
                                                         {-4, 14, 0, 1},
                                                         {-14, 7, -2, 1},
                                                         {-16, 0, -2, 0},
                                                         {-14, -7, -2, -1},
                                                         {6, -14, 0, -1}}};

    int32_t GetArcherFrame() const;  // the first of his facing
    void TakePost();                 // a raid begins
    void Fight();                    // a tick of it
    void StandDown();                // a wave is over

    Definition GetDefinition() const override;
    void Serialize(library::OutputStream&) override {}
    void Deserialize(library::InputStream&) override {}

    int32_t rot_ = 0;    // his facing
    int32_t frame_ = 0;  // ticks of aiming; 0: he looks for a target
    int32_t wait_ = 0;   // ticks

private:
    void ShowPose(int32_t pose);
    void ChooseTarget();
    void Shoot();
};

}  // namespace game
