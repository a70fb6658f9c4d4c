#include "game/forms/title/menu_form.h"

#include "game/forms/parts/menu_component.h"

namespace game {

MenuForm::MenuForm() : MyFormBase(framework::FormStyles::Popup) { type_ = TYPE_SAVE_MENU; }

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
    menu_->CancelDecide();
    switch (decided->Id) {
    case MenuComponent::ID_CONTINUE: Pop(RESULT_CONTINUE); break;
    case MenuComponent::ID_NEWGAME: Confirm("今のセーブデータに\n上書きされます", RESULT_NEW_GAME); break;
    case MenuComponent::ID_DELETE: Confirm("今のセーブデータは\n消えてしまいます", RESULT_DELETE); break;
    }
    return true;
}

void MenuForm::Confirm(std::string_view question, int32_t result) {
    Push(LT(question), YES_NO, NO, [this, result](VfFormBase& answer) {
        if (answer.result_ == YES) Pop(result);
    });
}

void MenuForm::Draw(library::Graphics& g) {
    if (IsTop()) menu_->Draw(g);
}

void MenuForm::SetMenuPosition(const library::PointF& pos) {
    if (menu_) menu_->Offset = library::Point(pos);
}

}  // namespace game
