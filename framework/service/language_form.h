// Lets the player choose the language of the game, in the device's own panel.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "framework/core/forms/vf_form_base.h"
#include "library/language/language.h"

namespace framework {

class LanguageForm : public VfFormBase {
public:
    LanguageForm() : VfFormBase(FormStyles::Dialog) {}
    const char* ClassName() const override { return "LanguageForm"; }
    bool Update() override;

    // A button that opens the form, where the player may choose. `callback` runs in the new language.
    static void DrawButton(library::Graphics& g, int32_t x, int32_t y, std::function<void()> callback);
    static bool OnTouchButton(const library::TouchEvent& event);  // false: it was the button's

private:
    void StartPanel();
    void TakeResult() const;

    static inline std::function<void()> callback_;

    std::vector<library::Language::PackEntry> languages_;
    bool start_ = false;  // the panel is open
};

}  // namespace framework
