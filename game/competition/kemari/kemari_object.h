// One of the six who keep the ball in the air. He runs to meet it and kicks it on by himself; the player only gives the
// beat.
#pragma once

#include "game/competition/c_object.h"

namespace game {

class KemariForm;

class KemariObject : public CObject {
public:
    enum class KickTimings : int32_t { None, Bad, Good, Great };

    // A place in the circle.
    struct Spot {
        int32_t x, y;
        int32_t column;  // 0 on the left
        int32_t row;     // 0 at the back
        int32_t dir;
    };
    static constexpr int32_t KICKERS = 6;

    KemariObject(KemariForm& form, const Entrant& entrant, int32_t index);

    // Of a press so many steps before the ball comes down, or after it was kicked.
    static KickTimings GetKickTiming(int32_t frame, bool before);

    bool HasJustKicked() const;

    const Spot& spot_;
    bool hasFailed_ = false;     // the ball that was meant for him has fallen
    int32_t kickIdleCount_ = 0;  // kicks since his last one
    int32_t kickAfterFrame_ = 0;
    bool kickAfterPoints_ = false;  // a late press may still count for his last kick
    KickTimings kickAfterTiming_ = KickTimings::None;
    KickTimings reservedKickTiming_ = KickTimings::None;  // of a press for the ball that is coming

protected:
    void OnUpdate() override;
    bool DoTask(library::Task& task) override;

private:
    bool RunToBall(const library::Task& task);
    bool MeetBall(library::Task& task);
    bool Misses();
    void Kick();
    KemariObject& ChooseReceiver() const;
    library::Point Launch(const KemariObject& receiver);
    void WalkBack();

    KemariForm& form_;
};

}  // namespace game
