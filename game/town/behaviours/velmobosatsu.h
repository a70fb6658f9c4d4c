// The guardian statue. When raiders come near it stands up and throws four bombs, and then sits down to rest.
#pragma once

#include <cstdint>
#include <vector>

#include "game/town/behaviours/behaviour.h"

namespace game {

class Human;

class Velmobosatsu : public Behaviour {
public:
    enum : int32_t { STATE_INIT, STATE_BOOT, STATE_READY, STATE_ATTACK, STATE_SIT, STATE_CHARGE };
    enum : int32_t { PATTERN_SIT, PATTERN_BOOT, PATTERN_STAND, PATTERN_THROW_READY, PATTERN_THROW };

    using Behaviour::Init;
    void Init();       // it sits, fully rested: a raid begins, or it was placed during one
    void Fight();      // a tick of the raid
    void StandDown();  // a wave is over
    void ChangeState(int32_t state);
    std::vector<Human*> GetTargetList() const;  // the living raiders within its reach

    int32_t GetSebFrame() const;
    void Draw(library::Graphics& g) const;  // in a raid, when its building shows only the pedestal

    Definition GetDefinition() const override;
    void Serialize(library::OutputStream&) override {}
    void Deserialize(library::InputStream&) override {}

    int32_t dir_ = 0;
    int32_t state_ = STATE_INIT;
    int32_t frame_ = 0;  // ticks in that state
    int32_t pattern_ = PATTERN_SIT;
    int32_t wait_ = 0;
    int32_t energy_ = 0;            // percent
    int32_t attackAfterFrame_ = 0;  // ticks since its bomb burst; 0: that is over
    int32_t flashfFrame_ = 0;       // of its eyes, from 1 on

private:
    void Rise();
    void Aim();
    void Attack();
    void SitDown();
    void Throw(std::vector<Human*> targets);
    int32_t GetDirectionTo(const Human& target) const;
};

}  // namespace game
