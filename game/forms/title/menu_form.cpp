/*
 * Shows the entries for a used slot and turns the player's choice into a result. Continuing closes
 * the menu at once, while starting anew and deleting first go through Confirm, which closes it
 * only on a yes. Update drives the menu component by hand, and Draw shows it only while no
 * question lies on top.
 */
#include "game/forms/title/menu_form.h"

#include <utility>

#include "game/forms/parts/menu_component.h"

namespace game {

MenuForm::MenuForm(std::string newGameQuestion)
    : MyFormBase(framework::FormStyles::Popup), newGameQuestion_(std::move(newGameQuestion)) {
    type_ = TYPE_SAVE_MENU;
}

bool MenuForm::Init() {
    MyFormBase::Init();
    menu_ = AddComponent(std::make_shared<MenuComponent>("menu", MenuComponent::Styles::Sub),
                         library::DisplayModes::Manual);
    for (const library::Id entry : {MenuComponent::ID_CONTINUE, MenuComponent::ID_NEWGAME, MenuComponent::ID_DELETE}) {
        menu_->AddMenu(entry);
    }
    return true;
}

bool MenuForm::Update() {
    menu_->Update();
    const MenuComponent::MenuItem* const decided = menu_->DecidedItem();
    if (!decided) {
        if (framework::VfSoftLabel::MODORU) Pop(-1);
        return true;
    }
    // The decision is taken back, so that the menu does not act on it again in the next update
    // after a no.
    menu_->CancelDecide();
    switch (decided->Id) {
    case MenuComponent::ID_CONTINUE: Pop(RESULT_CONTINUE); break;
    case MenuComponent::ID_NEWGAME: Confirm(newGameQuestion_, RESULT_NEW_GAME); break;
    case MenuComponent::ID_DELETE: Confirm(LT("今のセーブデータは\n消えてしまいます"), RESULT_DELETE); break;
    }
    return true;
}

void MenuForm::Confirm(const std::string& question, int32_t result) {
    // The question starts on NO. Any answer but YES leaves the menu open for another choice.
    Push(question, YES_NO, NO, [this, result](VfFormBase& answer) {
        if (answer.result_ == YES) Pop(result);
    });
}

void MenuForm::Draw(library::Graphics& g) {
    if (IsTop()) menu_->Draw(g);
}

void MenuForm::SetMenuPosition(const library::PointF& pos) {
    // Before Init there is no menu yet, and a position given then is dropped.
    if (menu_) menu_->Offset = library::Point(pos);
}

}  // namespace game
