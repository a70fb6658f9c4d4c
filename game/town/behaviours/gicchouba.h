// The field on which a ball is struck at a flag with a mallet. The player's stay decides the shot; the ball flies here.
// Places are pixels from the picture of the anchor cell.
#pragma once

#include "game/town/behaviours/behaviour.h"

namespace game {

class Gicchouba : public Behaviour {
public:
    static constexpr int32_t BALLSTATE_HIDE = 0, BALLSTATE_READY = 1, BALLSTATE_FLY = 2, BALLSTATE_STOP = 3;
    static constexpr int32_t RESULT_MISS = 0, RESULT_HIT = 1;
    static constexpr float GRAVITY = 1.0f;
    static constexpr library::Point BALL_POSITION{24, 15, 0}, FLAG_POSITION{54, -4, 12}, WALL_POSITION{72, -7, 0};

    Definition GetDefinition() const override;
    void Update() override;
    void Render(library::Graphics& g, framework::VfMapChip& mc, library::Point pos, int32_t frame) override;
    void OnResetObjects() override;
    void Serialize(library::OutputStream& stream) override;
    void Deserialize(library::InputStream& stream) override;

    library::PointF ballPos_, ballSpeed_;
    int32_t ballFrame_ = 0;
    int32_t ballState_ = BALLSTATE_HIDE;
    int32_t ballBound_ = 0;  // it flies straight until it first hits something
    int32_t result_ = RESULT_MISS;
    int32_t hitFrame_ = 0;  // from 1 on the flag falls
    bool justHit_ = false;  // the ball has come to the flag or the wall

private:
    void MoveBall();
    void ReboundAtTarget(const library::PointF& before);
};

}  // namespace game
