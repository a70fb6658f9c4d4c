// The cock pit. Each side's pattern is the pose of its bird.
#pragma once

#include "game/town/behaviours/match.h"

namespace game {

class Toukei : public Match {
public:
    Definition GetDefinition() const override;
    void Render(library::Graphics& g, framework::VfMapChip& mc, library::Point pos, int32_t frame) override;
};

}  // namespace game
