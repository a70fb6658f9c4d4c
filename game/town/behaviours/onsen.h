// The hot spring, where men and women take turns.
#pragma once

#include "game/town/behaviours/behaviour.h"

namespace game {

class Onsen : public Behaviour {
public:
    static constexpr int32_t ANYBODY = -1;

    Definition GetDefinition() const override;
    void OnResetObjects() override;
    void Serialize(library::OutputStream& stream) override;
    void Deserialize(library::InputStream& stream) override;

    int32_t gender_ = ANYBODY;  // of those who bathe now
};

}  // namespace game
