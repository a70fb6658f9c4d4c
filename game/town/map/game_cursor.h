// The pointer over the town. Its focus is the play screen's, and only residents can have it.
#pragma once

#include "framework/map/cursor.h"

namespace game {

class GameCursor : public framework::Cursor {
public:
    using Cursor::Cursor;

    std::shared_ptr<framework::WorldObject> FocusObject() const override;
    void SetFocusObject(const std::shared_ptr<framework::WorldObject>& obj) override;
    std::shared_ptr<framework::VfBuilding> FocusBuilding() const override { return nullptr; }
    void SetFocusBuilding(const std::shared_ptr<framework::VfBuilding>& /*build*/) override {}

    using Cursor::CheckFocusable;
    bool CheckFocusable(const framework::WorldObject* obj) const override;
};

}  // namespace game
