// What the desktop shows to the player instead of the phone's own boxes and panels.
#include <algorithm>

#include "engine/host.h"
#include "library/io/log.h"
#include "library/language/language.h"
#include "library/native/desktop_device.h"
#include "library/native/native_string_util.h"
#include "library/types/text.h"

namespace library {

namespace {

// These codes, not positions, are what ShowDialog takes as its focus and gives back as its answer
// for types 0 to 4.
constexpr int32_t BUTTON_OK = 1, BUTTON_CANCEL = 2, BUTTON_YES = 4, BUTTON_NO = 8;
constexpr int32_t DIALOG_YESNO = 3, DIALOG_YESNOCANCEL = 4;

// The label is shown to the player, and the code goes back to the caller when that button is
// chosen.
struct Button {
    std::string label;
    int32_t code;
};

// An information, a warning or an error (types 0 to 2) has one button whatever the labels.
std::vector<Button> GetButtons(int32_t type, const std::string& labels) {
    std::vector<Button> buttons;
    if (type == DIALOG_YESNO || type == DIALOG_YESNOCANCEL) {
        buttons = {{Language::LT("はい"), BUTTON_YES}, {Language::LT("いいえ"), BUTTON_NO}};
        if (type == DIALOG_YESNOCANCEL) buttons.push_back({Language::LT("中止"), BUTTON_CANCEL});
    } else {
        buttons = {{Language::LT("了解"), BUTTON_OK}};
    }
    // Without labels the defaults above stand. That includes a type outside 0 to 4, which then has
    // the single button with code 1.
    if (labels.empty()) return buttons;
    const std::vector<std::string> given = SplitAll(labels, ",");
    if (type < 0 || type > DIALOG_YESNOCANCEL) {  // answered by position
        buttons.clear();
        // The size is read before the button is added, so the labels "a,b,c" get the codes 0, 1
        // and 2.
        for (const std::string& label : given) buttons.push_back({label, static_cast<int32_t>(buttons.size())});
    }
    // Labels replace the defaults by position and never change a code. For type 3, "A" renames
    // only the yes button, and the third label of "A,B,C" is dropped because there are two
    // buttons.
    for (std::size_t i = 0; i < std::min(given.size(), buttons.size()); ++i) buttons[i].label = given[i];
    return buttons;
}

// Asked of the host at each use, so no reference is kept here to a host that may have been
// replaced.
engine::Dialogs& Dialogs() { return *engine::GetHost().dialogs; }

// When the program ends meanwhile, nothing was entered.
engine::TextEntryResult WaitForText() {
    while (Dialogs().IsTextEntryOpen() && !engine::GetHost().quit_requested) engine::PumpFrame();
    // The loop above also ends on a request to quit, so there may be no result yet. A default one
    // takes its place, and callers need no separate case for it.
    return Dialogs().TakeTextEntryResult().value_or(engine::TextEntryResult());
}

// Packs two texts into one, in the order that FepPanel::TakeResult reads them. Only the presence
// of the first matters there: "1" means the positive button and null the negative one. The text is
// passed on in both cases.
std::string WritePanelResult(const engine::TextEntryResult& result) {
    return NativeStringUtil::GetString({result.accepted ? std::optional<std::string>("1") : std::nullopt, result.text});
}

}  // namespace

int32_t DesktopDevice::ShowDialog(int32_t type, const std::string& title, const std::string& text,
                                  const std::string& labels, int32_t focus) {
    const std::vector<Button> buttons = GetButtons(type, labels);
    // The focus is a code, so it has to be turned into a position first. For type 3, focus 8 is
    // the no button at position 1. A code that no button has selects the first button.
    const auto focused = std::ranges::find(buttons, focus, &Button::code);
    const auto first = focused == buttons.end() ? 0 : static_cast<int>(focused - buttons.begin());
    std::vector<std::string> shown;
    for (const Button& button : buttons) shown.push_back(button.label);
    // The labels were shown in the order of the buttons, so the chosen position leads back to the
    // code. The second button of type 3 gives 8.
    return At(buttons, Dialogs().Ask(title, text, shown, first)).code;
}

// Runs frames until the entry is closed, and only then returns. After a cancel the caller gets its
// own text back, so it cannot tell that from an unchanged text that was accepted.
std::string DesktopDevice::ImeOnBlock(const std::string& text, int32_t /*display_mode*/, int32_t /*input_mode*/) {
    engine::TextEntry entry;
    entry.text = text;
    entry.positive = Language::LT("決定");
    entry.negative = Language::LT("戻る");
    Dialogs().StartTextEntry(entry);
    const engine::TextEntryResult result = WaitForText();
    return result.accepted ? result.text : text;
}

void DesktopDevice::ShowToast(const std::string& text, int32_t duration) {
    Log::Info(text);
    // The duration is a choice between two lengths and not a time: 0 gives 2000, any other value
    // 3500.
    Dialogs().ShowToast(text, duration == 0 ? 2000 : 3500);
}

bool DesktopDevice::SaveToSd(const std::string& name, const Bytes& data) {
    // Only a FileError becomes false. Any other exception passes on to the caller.
    try {
        engine::GetHost().files->Write("pictures/" + name, data);
        return true;
    } catch (const engine::FileError& error) {
        Log::Info("A picture was not saved", error);
        return false;
    }
}

// A desktop has no list of applications to share with. The text can be pasted anywhere, and the picture
// lies in its folder.
void DesktopDevice::Share(const std::string& /*type*/, const std::string& text, const std::string& /*picture*/) {
    engine::GetHost().screen->SetClipboard(text);
}

void DesktopDevice::StartLanguagePanel(const Texts& languages, int32_t /*index*/, const std::string& pack,
                                       int32_t /*mode*/) {
    const int chosen = Dialogs().Ask("Language", "", languages);
    // The answer is two packed texts, the chosen position as digits and the pack just as it was
    // given. Choosing the third language stores "2" and the pack.
    language_result_ = NativeStringUtil::GetString({std::to_string(chosen), pack});
}

// The length is not limited here: whoever asked judges the text and tells the player what is wrong.
void DesktopDevice::StartInputPanel(const std::string& title, const std::string& text, int32_t /*mode*/,
                                    const std::string& positive, const std::string& negative, int32_t /*max_length*/) {
    // Returns as soon as the entry is open. The mode is not used on a desktop.
    engine::TextEntry entry;
    entry.title = title;
    entry.text = text;
    entry.positive = positive;
    entry.negative = negative;
    Dialogs().StartTextEntry(entry);
}

std::string DesktopDevice::ShowInputPanel(const std::string& title, const std::string& text, int32_t mode,
                                          const std::string& positive, const std::string& negative,
                                          int32_t max_length) {
    StartInputPanel(title, text, mode, positive, negative, max_length);
    // The result is taken right here, so GetInputPanelResult is not to be called after this.
    return WritePanelResult(WaitForText());
}

// Also true when no entry was ever started, so the caller has to remember whether it is waiting
// for one.
bool DesktopDevice::IsInputPanelFinish() { return !Dialogs().IsTextEntryOpen(); }

// Meant to be asked once IsInputPanelFinish is true. If there is no result, a default one is
// packed instead.
std::string DesktopDevice::GetInputPanelResult() {
    return WritePanelResult(Dialogs().TakeTextEntryResult().value_or(engine::TextEntryResult()));
}

}  // namespace library
