// The framework's screens for requests and languages, which here tell of a failure in the game's own window; and the
// restoring of purchases.
#pragma once

#include <memory>
#include <string>

#include "framework/service/http_form.h"
#include "framework/service/language_form.h"

namespace game {

void ShowMessage(const std::string& text);  // on top of all screens

struct HttpForm : framework::HttpForm {
    HttpForm(HttpMethod connectMethod, HttpMethod resultMethod, int32_t id = FORMID_HTTP);
};

struct LanguageForm : framework::LanguageForm {
    LanguageForm() : framework::LanguageForm(ShowMessage) {}
    static bool OnTouchButton(const library::TouchEvent& event) {
        return framework::LanguageForm::OnTouchButton(event, ShowMessage);
    }
};

struct RestoreForm : HttpForm {
    static constexpr int32_t FORMID_RESTORE = 906;

    explicit RestoreForm(std::shared_ptr<library::FormBase> next);  // which opens afterwards, unless it is null
    const char* ClassName() const override { return "RestoreForm"; }
};

}  // namespace game
