/*
 * Asks the player for a text in the platform's input panel and returns it checked, or nothing if
 * he cancels. One Show reports through a callback, the other loops until there is an answer, and
 * waits_ tells the shared code which is running. OnButton cleans the text and passes it to
 * FindFault: a fault brings a warning and the panel again, a good text goes through Accept. Both
 * accepting and cancelling end in Finish.
 */
#include "framework/service/main_panel.h"

#include <algorithm>

#include "engine/host.h"
#include "library/app/dialog.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/language/language.h"
#include "library/types/numbers.h"
#include "library/types/text.h"

namespace framework {

namespace {

using library::Canvas;
using library::Config;
using library::Language;

// Stands behind every name that a player has typed. It is never shown, and marks the name as one that is not
// to be translated.
constexpr char END_MARK = '\b';

std::string WithoutEndMarks(std::string text) {
    std::erase(text, END_MARK);
    return text;
}

// Ignores marks at both ends before trimming, so a text of nothing but marks and white space
// counts as blank too.
bool IsBlank(std::string_view text) {
    const std::size_t begin = text.find_first_not_of(END_MARK);
    if (begin == std::string_view::npos) return true;
    return library::TrimWhiteSpace(text.substr(begin, text.find_last_not_of(END_MARK) - begin + 1)).empty();
}

std::string JoinByBlanks(std::u32string_view characters) {
    std::string text;
    for (const char32_t c : characters) {
        if (!text.empty()) text += ' ';
        library::AppendCharacter(text, c);
    }
    return text;
}

}  // namespace

// The width limit is that of maxLength letters "w" plus 30 percent: if they measure 80, it is 104.
// A negative length counts as 0, as it would otherwise become a huge string size. FitDefaultText
// reads maxWidth_, so that member must be declared before defaultText_.
MainPanel::MainPanel(const std::string& label, const std::string& defaultText, int32_t maxLength, InputMode inputMode,
                     const std::string& itemName)
    : maxLength_(maxLength),
      maxWidth_(
          library::ToInt(GetStringWidth(std::string(static_cast<std::size_t>(std::max(maxLength, 0)), 'w')) * 1.3)),
      itemName_(itemName),
      endMark_(inputMode == InputMode::Kana),
      trim_(inputMode != InputMode::Kana),
      originalText_(defaultText),
      defaultText_(WithoutEndMarks(FitDefaultText(defaultText))) {
    labels = {Language::LT(IsSupportsLanguage() ? label : "Change Name"),
              Language::TranslateSoftLabel(Language::LT("決定")), Language::TranslateSoftLabel(Language::LT("戻る"))};
    textBox = {defaultText_, inputMode, maxLength};
}

// Translated names may be too long to begin with.
std::string MainPanel::FitDefaultText(const std::string& text) const {
    if (Language::Japanese()) return text;
    std::string fitting;
    // Goes by whole characters, so the cut never splits a UTF-8 sequence.
    for (const char32_t c : library::ToUtf32(text)) {
        std::string longer = fitting;
        library::AppendCharacter(longer, c);
        if (GetStringWidth(longer) > maxWidth_) break;
        fitting = std::move(longer);
    }
    return fitting;
}

void MainPanel::Show(OnFinishMethod onFinishMethod) {
    Canvas& canvas = Canvas::GetInstance();
    // The present labels are remembered here for Finish to put back.
    for (std::size_t i = 0; i < softLabels_.size(); ++i) softLabels_[i] = canvas.GetSoftLabel(static_cast<int32_t>(i));
    canvas.SetSoftLabels({"", "", std::nullopt, std::nullopt});
    end_ = waits_ = false;
    // Must be in place before Start, since Finish calls it when the panel closes.
    onFinishMethod_ = std::move(onFinishMethod);
    Start();
}

MainPanel::Result MainPanel::Show() {
    // Cleared first, so that a request to quit, which ends the loop without an answer, returns
    // nothing instead of an earlier result.
    result_.reset();
    end_ = false;
    // Tells OnButton to leave reopening to the loop below, and Finish not to restore labels that
    // this way never saved.
    waits_ = true;
    while (!end_ && !engine::GetHost().quit_requested) FepPanel::Show();
    return result_;
}

void MainPanel::OnButton(PanelButton button) {
    if (button == PanelButton::Second) {
        Canvas::GetInstance().SetInputGuard(100);  // the tap that closed the panel does not reach what is below
        Finish(std::nullopt);
        return;
    }
    std::string text = textBox.text;
    // Compared as unsigned char: where char is signed, the bytes of Japanese text would be
    // negative and turn into blanks.
    std::ranges::replace_if(
        text, [](unsigned char c) { return c < ' '; }, ' ');  // a tab would part an event's words
    if (trim_) text = std::string(library::TrimWhiteSpace(text));
    if (const auto fault = FindFault(text)) {
        library::Dialog dialog(library::Dialog::DIALOG_WARNING, "ﾒｯｾｰｼﾞ");
        dialog.SetText(*fault);
        // The shared pointer keeps the panel alive until the dialog is closed.
        dialog.Show([panel = shared_from_this(), waits = waits_](int32_t) {
            if (!waits) panel->Start();
        });
    } else {
        Accept(text);
    }
}

bool MainPanel::IsTooLong(const std::string& text) const {
    // Limits up to 3 count characters. Larger ones use GetStringLength in Japanese and the drawn
    // width in other languages.
    const bool is_too_long = maxLength_ <= 3        ? library::Length(text) > maxLength_
                             : Language::Japanese() ? GetStringLength(text) > maxLength_
                                                    : GetStringWidth(text) > maxWidth_;
    if (is_too_long && Config::DEBUG && textBox.mode == InputMode::Number) {
        library::Log::Info("文字数を超えましたが無視します　※デバッグ版");
        return false;
    }
    return is_too_long;
}

// The first fault found is the one reported, and length comes last, so a blank text is called
// blank whatever the limit.
std::optional<std::string> MainPanel::FindFault(const std::string& text) const {
    constexpr std::string_view NOT_USABLE = "システムの都合上 <0> は使えません";
    if (text.find("';") != std::string::npos) return Language::LT(NOT_USABLE, "';");
    if (IsBlank(text)) return Language::LT("<0>を入力して下さい", itemName_);
    // Searched in UTF-32 so that whole characters are compared, not single bytes. An empty
    // prohibition_ matches nothing.
    if (library::ToUtf32(text).find_first_of(prohibition_) != std::u32string::npos) {
        return Language::LT(NOT_USABLE, JoinByBlanks(prohibition_));
    }
    if (!IsTooLong(text)) return std::nullopt;
    if (!Language::Japanese()) return Language::LT("内容を短くして下さい");
    if (textBox.mode != InputMode::Kana || maxLength_ < 4) {
        return Language::LT("<0>文字以内にして下さい", int64_t{maxLength_});
    }
    // Here the limit is given in full-width characters, which count as two: 12 is announced as 6.
    return Language::LT("全角<0>文字以内にして下さい", int64_t{maxLength_ / 2});
}

// A text that the player has left as it was comes back as the caller gave it.
void MainPanel::Accept(const std::string& text) {
    // Compared with the shortened default, so a name cut to fit comes back whole if untouched. In
    // kana mode a typed "Bob" returns with the mark behind it; in other modes the marks are
    // removed.
    std::string accepted = text == defaultText_ ? originalText_ : text + END_MARK;
    while (!endMark_ && accepted.ends_with(END_MARK)) accepted.pop_back();
    Finish(accepted);
}

void MainPanel::Finish(const Result& result) {
    result_ = result;
    end_ = true;
    // Taken out of the member before the call, so it runs at most once for each Show and its
    // captures are released afterwards.
    const OnFinishMethod on_finish = std::exchange(onFinishMethod_, nullptr);
    if (on_finish) on_finish(result_);
    if (!waits_) Canvas::GetInstance().SetSoftLabels(softLabels_);
}

// False only for Thai on NSwitch, where the constructor uses a fixed English label.
bool MainPanel::IsSupportsLanguage() {
    return Config::Platform() != Config::Platforms::NSwitch || Language::GetLanguage() != Language::Languages::Thai;
}

// Always measured in one font and size, so results are comparable with maxWidth_ but say nothing
// about the width on screen.
int32_t MainPanel::GetStringWidth(const std::string& text) {
    constexpr int SIZE = 12;
    engine::Fonts& fonts = *engine::GetHost().fonts;
    return library::ToInt(fonts.Measure(fonts.Find("Fonts/default-ja"), text, SIZE, engine::FONT_NORMAL));
}

}  // namespace framework
