// The sumo hut.
#pragma once

#include "game/town/behaviours/match.h"

namespace game {

class Sumogoya : public Match {
public:
    void SetPhase(int32_t phase);

    Definition GetDefinition() const override;
    void Update() override;
    void OnResetObjects() override;

    int32_t phase_ = 0, phaseFrame_ = 0;
    int32_t hariteFrame_ = 0;  // 1 starts the flash of a slap

protected:
    void SerializeCourse(library::OutputStream& stream) const override;
    void DeserializeCourse(library::InputStream& stream) override;
};

}  // namespace game
