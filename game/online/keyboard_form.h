// A dialog that asks for one line of text on the device's panel and closes with the answer.
#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "game/forms/parts/my_form_base.h"

namespace game {

class KeyboardForm : public MyFormBase {
public:
    static constexpr int32_t FORMID_KEYBOARD = 910;

    KeyboardForm() : MyFormBase(FORMID_KEYBOARD, framework::FormStyles::Dialog) {}

    // `maxLength` counts half-width characters as 1 and others as 2.
    static std::shared_ptr<KeyboardForm> MakeKeyboardForm(int32_t inputID, const std::string& title,
                                                          const std::string& text, int32_t maxLength);

    const char* ClassName() const override { return "KeyboardForm"; }
    bool Init() override;
    bool Update() override;

    int32_t inputID = -1;  // tells the asker which of its texts this is
    std::string title;
    std::string text;  // to begin with
    int32_t maxLength = 0;
    std::string resultText;
    bool isChange = false;  // the player accepted a text
};

}  // namespace game
