// A home. Its resident builds it with his own hands, and keeps a bonfire before it in a raid.
#pragma once

#include "game/town/behaviours/behaviour.h"

namespace game {

class Human;

class House : public Behaviour {
public:
    static constexpr int32_t BONFIRE_NONE = -1, BONFIRE_OUT = 0, BONFIRE_LIT = 1;

    Human* GetResidents() const;  // null: it is vacant

    Definition GetDefinition() const override;
    void Update() override;
    void Serialize(library::OutputStream& stream) override;
    void Deserialize(library::InputStream& stream) override;

    int32_t charaId_ = -1;  // the resident's row of Character
    int32_t bonfire_ = BONFIRE_NONE;
    bool protect_ = false;  // a road god keeps the bonfire alight

private:
    void FindResident();
};

}  // namespace game
