#include "game/forms/screens/system/small_menu.h"

#include "framework/core/forms/form_styles.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/parts/menu_component.h"
#include "game/forms/screens/shared/screen.h"
#include "library/app/forms/ui_component.h"
#include "library/app/touch/touch_option.h"

namespace game {

using framework::FormStyles;
using library::DisplayModes;
using library::TouchOption;

SmallMenu::SmallMenu(ScreenType type, MenuComponent::Styles style)
    : Screen(type), menu_(AddComponent(std::make_shared<MenuComponent>("menu", style), DisplayModes::Manual)) {
    SetFormStyle(FormStyles::Popup);
}

void SmallMenu::OnUpdate() {
    const MenuComponent::MenuItem* const decided = menu_->DecidedItem();
    if (!decided) return;
    menu_->CancelDecide();
    OnDecide(decided->Id);
}

void SmallMenu::OnDraw(Graphics& g) {
    GameView::AddTouch(GameView::ID_BACK, TouchOption::Create(TouchOption::FLAG_MIN_PRIORITY));
    menu_->Draw(g);
}

}  // namespace game
