// A charm laid on the ground for one raid. It burns or paralyses the raiders who step on it, or heals the shikigami
// who stand there, until its power is spent.
#pragma once

#include <cstdint>
#include <vector>

#include "framework/world/live_ref.h"
#include "game/town/behaviours/behaviour.h"

namespace game {

class Human;

class Amulet : public Behaviour {
public:
    std::vector<Human*> GetTargetList() const;  // on whom it could act now
    void UpdateTargets();

    Definition GetDefinition() const override;
    void Init(framework::VfBuilding& b) override;
    void Update() override;
    void Render(library::Graphics& g, framework::VfMapChip& mc, library::Point pos, int32_t frame) override;
    void Serialize(library::OutputStream&) override {}
    void Deserialize(library::InputStream&) override {}

    std::vector<framework::LiveRef<Human>> targets_;  // whom it has once caught, it strikes every time
    int32_t wait_ = 0;                                // ticks until it may charge again
    int32_t frame_ = 0;                               // of its charging; 0: at rest
    int32_t num_ = 0;                                 // strikes left, or points of life

private:
    bool Affects(const Human& human) const;
    void Strike();
    void Heal(Human& ally);
};

}  // namespace game
