// What the cock pit and the sumo hut share: two sides, and who takes them. The stays of these two play the match.
#pragma once

#include <array>

#include "game/town/behaviours/behaviour.h"

namespace game {

class Match : public Behaviour {
public:
    static constexpr int32_t MODE_ALONE = 0, MODE_PAIR = 1;
    static constexpr int32_t NO_PATTERN = -1;

    void Update() override;
    void OnResetObjects() override;
    void Serialize(library::OutputStream& stream) override;
    void Deserialize(library::InputStream& stream) override;

    std::array<int64_t, 2> humanIds_{NOBODY, NOBODY};          // the challenger first
    std::array<int32_t, 2> patterns_{NO_PATTERN, NO_PATTERN};  // the pose of each side
    int32_t mode_ = MODE_ALONE;
    int32_t result_ = 0;

protected:
    // Between the result and the sides.
    virtual void SerializeCourse(library::OutputStream&) const {}
    virtual void DeserializeCourse(library::InputStream&) {}
};

}  // namespace game
