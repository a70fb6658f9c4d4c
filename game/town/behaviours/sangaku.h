// The hall of the jugglers and acrobats, who are its chip objects.
#pragma once

#include "game/town/behaviours/performance.h"

namespace game {

class Sangaku : public Performance {
public:
    Sangaku();

    Definition GetDefinition() const override;
    void Update() override;

protected:
    void Perform(int32_t frame) override;
};

}  // namespace game
