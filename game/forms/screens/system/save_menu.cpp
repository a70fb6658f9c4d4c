// What can be done with a saved play. Its result is the entry that was chosen.
#include "game/forms/parts/menu_component.h"
#include "game/forms/screens/system/small_menu.h"

namespace game {

namespace {

class SaveMenu final : public SmallMenu {
public:
    SaveMenu() : SmallMenu(TYPE_SAVE_MENU, MenuComponent::Styles::Sub) {
        menu_->AddMenu(MenuComponent::ID_CONTINUE);
        menu_->AddMenu(MenuComponent::ID_NEWGAME);
        menu_->AddMenu(MenuComponent::ID_DELETE);
    }

private:
    void OnDecide(library::Id entry) override { Pop(entry); }
};

}  // namespace

screens::ScreenPtr screens::MakeSaveMenu() { return std::make_shared<SaveMenu>(); }

}  // namespace game
