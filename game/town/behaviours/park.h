// The park, where two residents meet and teach each other something.
#pragma once

#include <array>
#include <vector>

#include "game/town/behaviours/behaviour.h"

namespace game {

class Park : public Behaviour {
public:
    struct Lesson {
        int32_t learner = 0;  // index into humanIds_
        int32_t status = 0, gain = 0;
    };

    void ResetWait();

    Definition GetDefinition() const override;
    void Update() override;
    void OnResetObjects() override { humanIds_.fill(NOBODY); }
    void Serialize(library::OutputStream& stream) override;
    void Deserialize(library::InputStream& stream) override;

    std::array<int64_t, 2> humanIds_{NOBODY, NOBODY};
    std::vector<Lesson> statusUp_;  // still to be held
    int32_t wait_ = 0;              // ticks until the next meeting
};

}  // namespace game
