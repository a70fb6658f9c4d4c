// The kemari ground, where up to four keep a ball in the air. Their stays say when to kick; the ball flies here.
#pragma once

#include <array>
#include <optional>

#include "game/town/behaviours/behaviour.h"

namespace game {

class Human;

class Kemari : public Behaviour {
public:
    static constexpr int32_t MODE_ALONE = 0, MODE_GROUP = 1;
    static constexpr int32_t PHASE_WAIT = 0, PHASE_PLAY = 1, PHASE_DOWN = 2;
    static constexpr int32_t GROUP_NODES = 1;  // the node group of a game of several; a player's slot is his node

    struct Ball {
        static constexpr float GRAVITY = 0.5f;

        library::PointF pos_;
        library::PointF speed_;  // a tick
        int32_t frame_ = 0;
    };

    void Kick(const Human& kicker);
    void SetPhase(int32_t phase);
    void Check() { DropAbsent(humanIds_); }
    static int32_t GetDropKemariTime(float h, float vh);  // ticks until a ball is down

    Definition GetDefinition() const override;
    void Update() override;
    void Render(library::Graphics& g, framework::VfMapChip& mc, library::Point pos, int32_t frame) override;
    void OnResetObjects() override;
    void Serialize(library::OutputStream& stream) override;
    void Deserialize(library::InputStream& stream) override;

    std::array<int64_t, 4> humanIds_{NOBODY, NOBODY, NOBODY, NOBODY};
    std::array<int32_t, 4> humanKicks_{};
    int32_t mode_ = MODE_ALONE;
    int32_t phase_ = PHASE_WAIT, phaseFrame_ = 0;
    int32_t kickCount_ = 0;
    int32_t kickFrame_ = 0;        // ticks since the last kick
    int32_t from_ = -1, to_ = -1;  // the slots between which the ball flies
    int32_t depthOffset_ = 0;      // keeps the ball on the right side of the kicker for a moment
    std::optional<Ball> ball_;

private:
    int32_t ChooseReceiver(const Human& kicker) const;
    void PassTo(int32_t slot);
    void MoveBall(Ball& ball);
};

}  // namespace game
