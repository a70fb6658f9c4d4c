// Dialogs, notes, pictures for the player's album and the language panel.
#include "engine/host.h"
#include "library/io/system/jsystem.h"
#include "library/io/log.h"
#include "library/language/language.h"
#include "library/native/native_string_util.h"
#include "library/native/plugin_call.h"
#include "library/native/velmo_plugin.h"
#include "library/types/jcalendar.h"
#include "library/types/text.h"

namespace library {

namespace {

// Opens the device's boxes and panels, shows toasts, vibrates and saves pictures. What takes the
// screen from the game calls Deactivate first, in the same main-thread step as the opening, so no
// other main-thread work comes between. The language panel takes three calls: start it, poll until
// it is finished, fetch the result. Config::FORM_LANGUAGESELECT turns these to the application's
// own form.
constexpr const char* CAPTURE_FOLDER = "tmp/capture";

// "png" becomes "20240131-235959.png".
std::string FillInDate(const std::string& file) {
    const std::string date = JCalendar().GetString("[YYYY][MM][DD]-[HH][mm][ss]");
    // A name with a point keeps its form and just has the mark replaced: "shot_{date}.jpg" becomes
    // "shot_20240131-235959.jpg".
    const std::string name = file.find('.') == std::string::npos ? date + '.' + file : file;
    return ReplaceAll(name, "{date}", date);
}

void WriteInEditor(const std::string& name, const VelmoPlugin::Bytes& data) {
    engine::Files& files = *engine::GetHost().files;
    files.Write(name, data);
    Log::Info(files.Folder() + '/' + name);
}

}  // namespace

// Every run has the same boxes: those of the device's side.
int32_t VelmoPlugin::ShowDialog(int32_t type, const std::string& title, const std::string& msg,
                                const std::string& buttons, int32_t focus) {
    if (Config::GUI_DIALOG) return -1;
    // The arguments are captured by reference, which holds because the caller waits until the
    // lambda has run.
    return OnMainThread([&] {
        GetBridgeApplication().Deactivate();
        return PluginBase::CallStatic<int32_t>(PLUGIN_UTILITY, "showDialog", {type, title, msg, buttons, focus});
    });
}

std::string VelmoPlugin::ImeOnBlock(const std::string& text, int32_t displayMode, int32_t inputMode) {
    // An iPhone build outside the editor opens no entry box; the text comes back as it was given.
    if (Config::APPLI_TYPE == Config::APPLITYPE_IPHONE && !Config::NEXA_EDITOR) return text;
    return OnMainThread([&] {
        GetBridgeApplication().Deactivate();
        return PluginBase::CallStatic<std::string>(PLUGIN_UTILITY, "imeOnBlock", {text, displayMode, inputMode});
    });
}

void VelmoPlugin::ShowToast(const std::string& text, int32_t duration) {
    if (IsAndroidRun()) {
        PluginBase::CallStatic(PLUGIN_UTILITY, "showToast", {text, duration});
    } else {
        Log::DebugLog(text);
    }
}

void VelmoPlugin::Vibrator(const std::vector<int64_t>& pattern) { TellUtility("vibrator", {pattern}); }

bool VelmoPlugin::SaveToSd(const std::string& file, const Bytes& data, std::string* save) {
    const std::string name = FillInDate(file);
    if (Config::NEXA_EDITOR) {
        // Japanese pictures lie directly in "sd/", others in a folder named by the language code:
        // with the code "en", in "sd/en/".
        WriteInEditor((Language::Japanese() ? "sd/" : "sd/" + Language::GetLanguageCode() + "/") + name, data);
    }
    const bool is_saved = AskUtility("saveToSd", {name, data}, false);
    // Name and answer follow the device's side, not the copy written for the editor. After a
    // failure the name is empty, so no old one is left in `save`.
    if (save) *save = is_saved ? name : "";
    return is_saved;
}

bool VelmoPlugin::SaveToTmpCaptureDirectory(const std::string& file, const Bytes& data, std::string* save) {
    if (Config::NEXA_EDITOR) WriteInEditor(std::string(CAPTURE_FOLDER) + '/' + FillInDate(file), data);
    // The picture counts as not saved in any run, also in the editor, which has just written its
    // copy.
    if (save) save->clear();
    return false;
}

void VelmoPlugin::DeleteTmpCaptureDirectory() {
    if (Config::NEXA_EDITOR) engine::GetHost().files->Delete(CAPTURE_FOLDER);
}

void VelmoPlugin::StartLanguagePanel(const Texts& languages, int32_t index, const std::string& customPackLocation,
                                     int32_t mode) {
    OnMainThread([&] {
        GetBridgeApplication().Deactivate();
        if (Config::FORM_LANGUAGESELECT) {
            // The form is not given `mode`; that goes to the device's panel alone.
            GetBridgeApplication().StartLanguageSelectForm(languages, index, customPackLocation);
        } else {
            PluginBase::CallStatic(PLUGIN_UTILITY, "startLanguagePanel", {languages, index, customPackLocation, mode});
        }
    });
    Language::SaveNewLanguage();
}

bool VelmoPlugin::IsLanguagePanelFinish() {
    constexpr int32_t BUILDTYPE_WITHOUT_PANEL = 4;
    // With no device panel to wait for, true lets a caller that polls for the end go on at once.
    if (Config::FORM_LANGUAGESELECT || Config::BUILD_TYPE == BUILDTYPE_WITHOUT_PANEL) return true;
    return AskUtility("isLanguagePanelFinish", {}, true);
}

VelmoPlugin::OptionalTexts VelmoPlugin::GetLanguagePanelResult() {
    if (Config::FORM_LANGUAGESELECT) {
        // Taken on the main thread, where StartLanguagePanel also opened the form, so the two
        // cannot overlap.
        return OnMainThread([] { return GetBridgeApplication().TakeLanguageSelectResults(); });
    }
    return NativeStringUtil::GetStrArray(
        PluginBase::CallStatic<std::optional<std::string>>(PLUGIN_UTILITY, "getLanguagePanelResult", {}));
}

}  // namespace library
