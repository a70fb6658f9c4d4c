// How the program was started, other applications and sharing.
#include "library/media/bundle.h"
#include "library/native/async_thread.h"
#include "library/native/native_string_util.h"
#include "library/native/plugin_call.h"
#include "library/native/velmo_plugin.h"
#include "library/types/text.h"

namespace library {

namespace {

// Tells how the program was started, hands back a result, and opens other applications or the
// share chooser. Questions about the intent's action, package, scheme and extras share one helper,
// which asks HasIntent first and answers none without an intent. Extras travel as one text:
// WriteExtras makes it for SetResult, and GetIntentExtras turns such a text into a Bundle.
std::optional<std::string> AskIntent(std::string_view method) {
    if (!VelmoPlugin::HasIntent()) return std::nullopt;
    return AskUtility<std::optional<std::string>>(method, {}, std::nullopt);
}

// `name = "value" , name = "value" `, as a Bundle reads it.
std::string WriteExtras(const VelmoPlugin::Extras& extras) {
    std::string text;
    for (const auto& [name, value] : extras) {
        if (!text.empty()) text += " , ";
        // A quote within a value gets a backslash, so that it does not end the value early: x"y is
        // written as "x\"y".
        text += name + " = \"" + ReplaceAll(value, "\"", "\\\"") + "\" ";
    }
    return text;
}

}  // namespace

bool VelmoPlugin::HasIntent() { return AskUtility("hasIntent", {}, false); }

std::optional<std::string> VelmoPlugin::GetIntentAction() { return AskIntent("getIntentAction"); }

std::optional<std::string> VelmoPlugin::GetIntentPackage() { return AskIntent("getIntentPackage"); }

std::optional<std::string> VelmoPlugin::GetIntentScheme() { return AskIntent("getIntentScheme"); }

// A bundle accepts neither an empty text nor the blank that stands behind the last value.
std::shared_ptr<Bundle> VelmoPlugin::GetIntentExtras() {
    const auto extras = AskIntent("getIntentExtras");
    // A null pointer means that there is no intent or that it gave no extras; extras that are
    // there but blank give an empty Bundle.
    if (!extras) return nullptr;
    const std::string_view text = Trim(*extras);
    return text.empty() ? std::make_shared<Bundle>() : std::make_shared<Bundle>(text);
}

void VelmoPlugin::setEmptyIntent() { TellUtility("setEmptyIntent", {}); }

void VelmoPlugin::SetResult(int32_t resultCode, const Extras& extras) {
    TellUtility("setResult", {resultCode, WriteExtras(extras)});
}

std::string VelmoPlugin::GetLaunchArguments() { return AskUtility<std::string>("getLaunchArguments", {}, ""); }

bool VelmoPlugin::LaunchApplication(const std::string& pkg, const std::string& args, bool notInstalledMarket) {
    const bool is_launched = AskUtility("launchApplication", {pkg, args}, false);
    // The shop's page is a substitute, so the answer stays false even when it opens: the
    // application itself was not started.
    if (!is_launched && notInstalledMarket && IsAndroidRun()) {
        GetBridgeApplication().OpenBrowser("market://details?id=" + pkg);
    }
    return is_launched;
}

bool VelmoPlugin::IsInstalledApplication(const std::string& packageName) {
    return AskUtility("isInstalledApplication", {packageName}, false);
}

std::optional<std::string> VelmoPlugin::InstalledApplicationList() {
    return AskUtility<std::optional<std::string>>("installedApplicationList", {}, std::nullopt);
}

VelmoPlugin::OptionalTexts VelmoPlugin::LaunchBonusFlow(const std::string& data, int32_t requestCode) {
    // Three entries here too, so a caller that reads the third finds its place off Android as
    // well.
    if (!IsAndroidRun()) return {"-2", "", std::nullopt};
    OptionalTexts result = NativeStringUtil::GetStrArray(
        AsyncThread::CallStatic(PLUGIN_UTILITY, "launchBonusFlowAsync", {data, requestCode}));
    // An empty third entry becomes none, so callers have one case to test. A shorter answer is
    // left as it is.
    if (result.size() > 2 && result[2] == "") result[2] = std::nullopt;
    return result;
}

void VelmoPlugin::ShowShareChooser(const std::string& text, const std::string& url, const std::string& imagePath) {
    if (!IsAndroidRun()) return;
    // The path alone decides the type; with a picture, the text and the address still go along.
    const std::string type = imagePath.empty() ? "text/plain" : "image/png";
    // A tab parts text and address. Without an address it is left out, and the text goes as given.
    const std::string shared = url.empty() ? text : text + '\t' + url;
    PluginBase::CallStatic({"android.content.Intent"}, "createChooser", {type, shared, imagePath});
}

}  // namespace library
