/*
 * Runs a popup menu for the screens derived from it: OnUpdate polls the menu and passes the id of
 * a decided entry to OnDecide, which says what the entry does.
 */
#include "game/forms/screens/system/small_menu.h"

#include "framework/core/forms/form_styles.h"
#include "game/forms/parts/menu_component.h"
#include "game/forms/screens/shared/screen.h"
#include "library/app/forms/ui_component.h"

namespace game {

using framework::FormStyles;
using library::DisplayModes;

SmallMenu::SmallMenu(ScreenType type, MenuComponent::Styles style)
    : Screen(type), menu_(AddComponent(std::make_shared<MenuComponent>("menu", style), DisplayModes::Manual)) {
    SetFormStyle(FormStyles::Popup);
}

void SmallMenu::OnUpdate() {
    const MenuComponent::MenuItem* const decided = menu_->DecidedItem();
    if (!decided) return;
    // Cleared first, because OnDecide may pop this screen, as SaveMenu does.
    menu_->CancelDecide();
    OnDecide(decided->Id);
}

void SmallMenu::OnDraw(Graphics& g) { menu_->Draw(g); }

}  // namespace game
