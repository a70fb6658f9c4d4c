// An inn, with its guests and the room that is kept for somebody invited.
#pragma once

#include <vector>

#include "framework/world/live_ref.h"
#include "game/town/behaviours/behaviour.h"

namespace game {

class Human;

class Inn : public Behaviour {
public:
    std::vector<Human*> GetGuests() const;  // in the order in which they came
    void AddGuest(Human& guest);
    void RemoveGuest(const Human& guest);
    int32_t GetStayNum() const;  // rooms taken or kept
    int32_t GetStayMax() const;
    void Reset();

    Definition GetDefinition() const override;
    void Render(library::Graphics& g, framework::VfMapChip& mc, library::Point pos, int32_t frame) override;
    void Serialize(library::OutputStream& stream) override;
    void Deserialize(library::InputStream& stream) override;

    int32_t inviteQuestId_ = -1;  // the request whose guest is expected
    int32_t reserveFrame_ = 0;    // from 1 on the mark of that reservation hops and blinks

private:
    std::vector<framework::LiveRef<Human>> humans_;
};

}  // namespace game
