/*
 * Lets the player enter a text, either without blocking through Start and repeated calls of
 * Update, or in one waiting call of Show. Both ways end in TakeResult, which stores the text and
 * then reports the button through OnButton. The VelmoPlugin methods below choose by configuration
 * between the program's own input, no panel at all and the device's panel. At most one started
 * panel is current at a time.
 */
#include "library/native/fep_panel.h"

#include <mutex>

#include "library/io/log.h"
#include "library/native/native_string_util.h"
#include "library/native/plugin_call.h"
#include "library/types/text.h"

namespace library {

namespace {

// Other threads ask for the screen's size, which depends on whether a panel is up.
std::mutex current_mutex;
// Holds a share, so a started panel lives until its result is in, even if its creator lets go.
// Null when none is up.
std::shared_ptr<FepPanel> current_panel;

std::shared_ptr<FepPanel> SetCurrent(std::shared_ptr<FepPanel> panel) {
    const std::lock_guard lock(current_mutex);
    // The old panel is handed out, so if this was its last share, its destructor runs after the
    // lock is released.
    return std::exchange(current_panel, std::move(panel));
}

}  // namespace

std::shared_ptr<FepPanel> FepPanel::Current() {
    const std::lock_guard lock(current_mutex);
    return current_panel;
}

void FepPanel::Start() {
    // The panel must already be owned by a shared_ptr, or shared_from_this throws. A panel that
    // was still current is replaced and gets no OnButton from Update.
    SetCurrent(shared_from_this());
    VelmoPlugin::StartFepPanel(labels.title, textBox.text, static_cast<int32_t>(textBox.mode), labels.first,
                               labels.second, textBox.maxLength);
}

void FepPanel::Show() {
    Log::Info(
        "入力パネルはiPhone対応に向けて処理をブロックさせず、vfw.paenl.MainPanel.Show() の第二引数にイベントハンドラを"
        "指定する方式に書き換えてください。");
    // Waits for the answer and never makes this panel the current one, so Update has no part in
    // it.
    TakeResult(VelmoPlugin::ShowFepPanel(labels.title, textBox.text, static_cast<int32_t>(textBox.mode), labels.first,
                                         labels.second, textBox.maxLength));
}

bool FepPanel::Update() {
    // The current panel is checked first, because the finish test can also be true when nothing
    // was started.
    if (!Current() || !VelmoPlugin::IsFepPanelFinish()) return false;
    // Cleared before the result is handled, so that OnButton can start another panel without
    // losing it again. The local share keeps this one alive meanwhile.
    const std::shared_ptr<FepPanel> panel = SetCurrent(nullptr);
    panel->TakeResult(VelmoPlugin::GetFepPanelResult());
    return true;
}

// No result counts as the second button.
void FepPanel::TakeResult(const VelmoPlugin::OptionalTexts& result) {
    // With fewer than two entries the old text stays. A null second entry empties it.
    if (result.size() > 1) textBox.text = result[1].value_or("");
    OnButton(!result.empty() && result[0] ? PanelButton::First : PanelButton::Second);
}

int32_t FepPanel::GetStringLength(std::string_view text) {
    int32_t length = 0;
    // Counts characters and not bytes, with the wide ones as two: "Aあ" is 1 + 2 = 3.
    for (const char32_t c : ToUtf32(text)) length += IsSimpleChara(c) ? 1 : 2;
    return length;
}

// Printable ASCII and the halfwidth forms, mostly katakana. A line break is outside both ranges
// and so counts as two.
bool FepPanel::IsSimpleChara(char32_t c) { return (c >= 0x20 && c <= 0x7E) || (c >= 0xFF61 && c <= 0xFF9F); }

// The bridge's side of the panel.

namespace {

bool HasNoPanel() { return Config::APPLI_TYPE == Config::APPLITYPE_IPHONE && !Config::NEXA_EDITOR; }

// The device answers with one packed text, which is split here into the button and the entered
// text.
VelmoPlugin::OptionalTexts AskPanel(std::string_view method, const JValues& arguments) {
    return NativeStringUtil::GetStrArray(
        PluginBase::CallStatic<std::optional<std::string>>(PLUGIN_UTILITY, method, arguments));
}

}  // namespace

VelmoPlugin::OptionalTexts VelmoPlugin::ShowFepPanel(const std::string& title, const std::string& text, int32_t mode,
                                                     const std::string& positive, const std::string& negative,
                                                     int32_t maxLength) {
    return OnMainThread([&]() -> OptionalTexts {
        GetBridgeApplication().Deactivate();
        // The program's own input has no waiting form. It can only be used through StartFepPanel.
        if (Config::GUI_INPUTPANEL) throw StateError("\t\t<<< DA ME DEATH >>>\tCustom Keyboard Change! [A]\t\t");
        // The first entry is present, so TakeResult sees the first button with the text unchanged.
        if (HasNoPanel()) return {text, text};
        return AskPanel("showInputPanel", {title, text, mode, positive, negative, maxLength});
    });
}

void VelmoPlugin::StartFepPanel(const std::string& title, const std::string& text, int32_t mode,
                                const std::string& positive, const std::string& negative, int32_t maxLength) {
    // The program's own input is not told the maximum length.
    if (Config::GUI_INPUTPANEL) {
        OnMainThread([&] { GetBridgeApplication().StartGUI_Input(title, text, mode, positive, negative); });
    } else if (!HasNoPanel()) {
        PluginBase::CallStatic(PLUGIN_UTILITY, "startInputPanel", {title, text, mode, positive, negative, maxLength});
    }
}

bool VelmoPlugin::IsFepPanelFinish() {
    if (Config::GUI_INPUTPANEL) return OnMainThread([] { return GetBridgeApplication().IsEndGUI(); });
    // With no panel it is finished at once. The next Update then gets the empty result, keeps the
    // text and reports the second button.
    return HasNoPanel() || PluginBase::CallStatic<bool>(PLUGIN_UTILITY, "isInputPanelFinish", {});
}

VelmoPlugin::OptionalTexts VelmoPlugin::GetFepPanelResult() {
    if (Config::GUI_INPUTPANEL) {
        const auto text = OnMainThread([] { return GetBridgeApplication().GetGUIInput(); });
        // The text stands in both places, since TakeResult looks at the first for the button and
        // at the second for the text.
        return {text, text};
    }
    if (HasNoPanel()) return {};
    return AskPanel("getInputPanelResult", {});
}

}  // namespace library
