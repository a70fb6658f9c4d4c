/*
 * Carries the asker's number, title, starting text and length limit into a form whose single
 * Update shows the panel, stores the answer and pops the form, so the asker reads the result
 * fields afterwards.
 */
#include "game/online/keyboard_form.h"

#include "game/online/main_panel.h"

namespace game {

std::shared_ptr<KeyboardForm> KeyboardForm::MakeKeyboardForm(int32_t inputID, const std::string& title,
                                                             const std::string& text, int32_t maxLength) {
    auto form = std::make_shared<KeyboardForm>();
    form->inputID = inputID;
    form->title = title;
    form->text = text;
    form->maxLength = maxLength;
    return form;
}

bool KeyboardForm::Init() {
    SetSoftLabel({}, {}, {}, {});
    return MyFormBase::Init();
}

bool KeyboardForm::Update() {
    const auto panel = std::make_shared<MainPanel>(title, text, maxLength);
    const MainPanel::Result result = panel->Show();
    isChange = result.has_value();
    // A cancelled panel leaves the starting text here, so isChange alone tells a cancel from an
    // answer that was accepted unaltered.
    resultText = result.value_or(text);
    Pop();
    return true;
}

}  // namespace game
