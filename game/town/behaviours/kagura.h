// The kagura stage, on which two shrine maidens dance.
#pragma once

#include "game/town/behaviours/performance.h"

namespace game {

class Kagura : public Performance {
public:
    Kagura();

    std::array<library::Point, 2> GetDancerPositions() const;
    int32_t GetDancerPose() const;

    Definition GetDefinition() const override;
    void Render(library::Graphics& g, framework::VfMapChip& mc, library::Point pos, int32_t frame) override;
    bool IsSeenAt(const library::Point& place) const override;

private:
    int32_t GetPicture() const;  // of each dancer
};

}  // namespace game
