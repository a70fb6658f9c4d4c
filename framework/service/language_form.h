// Lets the player choose the language of the game in the device's own panel, or fetch one that somebody has made. For
// translators it also sends the game's texts to the maker's page for language packs.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "framework/core/forms/vf_form_base.h"
#include "framework/service/http_form.h"
#include "library/language/language.h"

namespace library {
class Seb;
}

namespace framework {

class LanguageForm : public VfFormBase {
public:
    static constexpr int32_t FORMID_LANGUAGE = 908;
    using ErrorMethod = void (*)(const std::string& text);

    explicit LanguageForm(ErrorMethod showError = ShowErrorDialog)
        : VfFormBase(FORMID_LANGUAGE, FormStyles::Dialog), showError_(showError) {}
    const char* ClassName() const override { return "LanguageForm"; }
    bool Update() override;

    // A button that opens the form, where the player may choose. `callback` runs in the new language.
    static void DrawButton(library::Graphics& g, int32_t x, int32_t y, std::function<void()> callback);
    static void DrawButton(library::Graphics& g, std::function<void()> callback,
                           int32_t anchor);  // along the view's edge
    static bool OnTouchButton(const library::TouchEvent& event,
                              ErrorMethod showError = ShowErrorDialog);  // false: its own

private:
    enum Modes : int32_t { MODE_FULL, MODE_AFTER_FAILURE, MODE_CHOOSE };
    enum Answers : int32_t { ANSWER_HELP = -3, ANSWER_TEMPLATE, ANSWER_DOWNLOAD };  // from 0 on: a row

    void StartPanel();
    void TakeResult();
    void UploadTemplate(bool japanese);
    void Download();
    static void Apply(const std::string& file, const std::optional<library::Bytes>& data);

    static inline std::function<void()> callback_;
    static inline std::string langDownloadUrl_;
    const ErrorMethod showError_;
    std::vector<library::Language::PackEntry> languages_;
    Modes mode_ = MODE_FULL;
    bool start_ = false;  // the panel is open
};

// A small picture that lights up under the finger, with its touch area. Its sprite set is painted at twice the size.
void DrawHalfSizeButton(library::Graphics& g, library::Seb& picture, int32_t x, int32_t y, int32_t value);

}  // namespace framework
