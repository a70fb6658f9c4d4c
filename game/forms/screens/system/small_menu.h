// A few entries in a frame, over the screen that they belong to.
#pragma once

#include "game/forms/parts/menu_component.h"
#include "game/forms/screens/shared/screen.h"

namespace game {

class SmallMenu : public Screen {
protected:
    SmallMenu(ScreenType type, MenuComponent::Styles style);

    virtual void OnDecide(library::Id /*entry*/) {}
    void OnDraw(Graphics& g) override;

    const std::shared_ptr<MenuComponent> menu_;  // the screen adds the entries

private:
    void OnUpdate() final;
};

}  // namespace game
