// A wrestler. The town's stands on the left.
#pragma once

#include "game/competition/c_object.h"
#include "library/types/geometry/dir.h"

namespace game {

class SumoObject : public CObject {
public:
    enum class States : int32_t { Normal, Attack, Defense, Down };  // within one exchange of pushes
    enum class Actions : int32_t { Idle, Atack, Guard };            // what he has decided on, for a while

    using CObject::CObject;

    void ChangeState(States state) {
        state_ = state;
        frame_ = 0;
    }
    int32_t GetOutward() const { return dir_ == library::Dir::RIGHT ? -1 : 1; }  // where he is pushed
    float GetRetreat() const { return pos_.X * GetOutward(); }                   // behind the middle of the ring

    States state_ = States::Normal;
    Actions action_ = Actions::Idle;
    int32_t actionFrame_ = 0;
    float stamina_ = 0;      // up to 100
    bool isShaken_ = false;  // by a push, for a step
};

}  // namespace game
