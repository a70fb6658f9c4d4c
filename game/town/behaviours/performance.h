// A stage that plays for as long as somebody is still owed a show.
#pragma once

#include <array>

#include "game/town/behaviours/behaviour.h"

namespace game {

class Performance : public Behaviour {
public:
    static constexpr int32_t STATE_IDLE = 0, STATE_RUN = 1;

    int32_t AddAudience();  // books a show for a newcomer; returns the ticks until he has seen a whole one

    void Update() override;
    void OnResetObjects() override;
    void Serialize(library::OutputStream& stream) override;
    void Deserialize(library::InputStream& stream) override;

    const int32_t FRAME_LENGTH;  // ticks of one show
    int32_t dancerState_ = STATE_IDLE;
    int32_t dancerFrame_ = 0;
    int32_t danceCount_ = 0;                 // shows still owed, the running one among them
    std::array<int32_t, 2> audienceTime_{};  // by seat: how long its spectator stays

protected:
    explicit Performance(int32_t length) : FRAME_LENGTH(length) {}

    virtual void Perform(int32_t /*frame*/) {}  // in each tick of a show, from 0
};

}  // namespace game
