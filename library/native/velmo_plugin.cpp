// Start, end and parameters of the bridge.
#include "library/native/velmo_plugin.h"

#include <atomic>

#include "library/io/log.h"
#include "library/io/nexa_util.h"
#include "library/native/plugin_call.h"

namespace library {

namespace {

// Holds the application that bridge calls reach, without owning it, and brackets its use between
// Init and Finish. Init stores the pointer, drops answers cached earlier, starts the device's side
// on Android and then hands over the engine version. Finish ends that side before it lets go of
// the pointer.
std::atomic<BridgeApplication*> application = nullptr;

}  // namespace

BridgeApplication& GetBridgeApplication() {
    static BridgeApplication nobody;
    BridgeApplication* const given = application;
    // Before Init and after Finish the default-made object answers, so callers need no null check.
    // The pointer was read once, so a Finish on another thread cannot make it null after this
    // test.
    return given ? *given : nobody;
}

void VelmoPlugin::Init(BridgeApplication* new_application, int32_t language, bool log) {
    application = new_application;
    ForgetDeviceAnswers();
    ForgetScreenAnswers();
    if (IsAndroidRun()) PluginBase::CallStatic(PLUGIN_CONFIG, "init", {language, log});
    SetParam("NEXA_VERSION", NexaUtil::NexaVersion);
}

void VelmoPlugin::Finish() {
    if (IsAndroidRun()) PluginBase::CallStatic(PLUGIN_CONFIG, "finish", {});
    application = nullptr;
}

void VelmoPlugin::SetParam(const std::string& key, const std::string& value) { TellUtility("setParam", {key, value}); }

std::string VelmoPlugin::GetParam(const std::string& key) { return AskUtility<std::string>("getParam", {key}, ""); }

void VelmoPlugin::LogAndroidOnly(std::string_view text) {
    if (IsAndroidRun()) Log::Info(text);
}

void VelmoPlugin::AchievementResetAll() {
    Log::Info("AchievementResetAll failed");  // there is no game centre to ask
    Log::Info("[AchievementResetAll]End");
}

}  // namespace library
