// A horse with its rider. It finds its own pace; a rival also chooses its lane.
#pragma once

#include "game/competition/c_object.h"

namespace game {

class KeibaForm;

class KeibaObject : public CObject {
public:
    static constexpr int32_t HIT_WIDTH = 24, HIT_HEIGHT = 10;
    static constexpr int32_t MOVELINE_TIME = 10, EVADE_TIME = 8, DASH_TIME = 20;  // steps
    static constexpr int32_t UP = -1, DOWN = 1;                                   // changes of lane

    // Steps for a frame of the gallop.
    enum Gallop : int32_t { FLAT_OUT = 1, BRISK, STEADY, SLOW };

    KeibaObject(KeibaForm& form, const Entrant& entrant, int32_t line);

    bool IsGoal() const { return goalTime_ != -1; }
    bool IsDashing() const { return dashFrame_ > 0; }
    bool IsChangingLine() const { return moveLine_ != 0; }
    bool HasLine(int32_t move) const;
    bool CheckMoveLine(int32_t move) const;  // it is there, and nobody is in the way
    void MoveLine(int32_t move);
    void Dash();
    float GetBaseSpeed() const;  // pixels a step
    library::PointF GetDrawPosition() const;

    int32_t costume_;  // its stable
    int32_t line_;
    float runRapid_ = 0;      // its speed
    int32_t runPattern_ = 0;  // the frame of its gallop
    int32_t runAnimSpeed_ = SLOW;
    int32_t goalTime_ = -1;  // hundredths of a step
    int32_t rank_ = -1;
    int32_t rankShowFrame_ = 0;
    int32_t slipstream_ = 0;  // 0 to 100
    int32_t slipstreamFrame_ = 0;
    int32_t blockedFrame_ = 0;  // somebody has cut in before it

protected:
    void OnControl() override;
    void OnUpdate() override;

private:
    enum class Breath { Spent, Even, Rested };  // after a fast spell, and after a slow one

    int32_t GetTargetLine() const { return line_ + moveLine_; }
    void ChoosePace(float base);
    bool FollowHorseAhead(float base);  // true: it would like to get past
    int32_t WeighLine(int32_t move) const;
    void UpdateCounters();
    void UpdateSlipstream();
    void UpdateLineChange();
    void UpdateGallop();

    KeibaForm& form_;
    float runRapidMax_ = 0;  // the speed that it strives for
    int32_t runFrame_ = 0;
    int32_t runWait_ = 0;  // steps until it chooses another
    Breath runStamina_ = Breath::Even;
    int32_t moveLine_ = 0, moveLineFrame_ = 0;
    bool moveLineFailed_ = false;  // it has bumped into somebody and turns back
    int32_t evadeFrame_ = 0, evadeSide_ = 0;
    int32_t dashFrame_ = 0;
    int32_t blockFrame_ = 0;  // it has just cut in
};

}  // namespace game
