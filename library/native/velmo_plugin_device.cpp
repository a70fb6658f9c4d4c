// What the device is, its clock and its user.
#include <algorithm>

#include "library/io/system/jsystem.h"
#include "library/io/nexa_util.h"
#include "library/native/plugin_call.h"
#include "library/native/velmo_plugin.h"
#include "library/types/text.h"

namespace library {

namespace {

// Answers questions about the device, its clock and its user, mostly with a fixed value where
// there is no Android to ask. SDK level, release and package name are kept in one shared set of
// cached answers, which ForgetDeviceAnswers empties and Init thereby renews. The two clock calls
// go to the device's side directly instead of through PluginBase.
constexpr JavaClassRef BUILD_VERSION{"android.os.Build$VERSION"};

struct DeviceAnswers {
    CachedAnswer<int32_t> sdk;
    CachedAnswer<std::string> release, package_name;
};

// The set is made on the first call, so it is ready even if another file asks while its own
// statics are being set up.
DeviceAnswers& Answers() {
    static DeviceAnswers answers;
    return answers;
}

bool ContainsIgnoringCase(std::string_view text, std::string_view what) {
    // Folds just A to Z, by adding 32: 'G' is 71 and becomes 103, 'g'. The result therefore does
    // not depend on the locale.
    const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
    const auto is_same = [&](char a, char b) { return lower(a) == lower(b); };
    return std::search(text.begin(), text.end(), what.begin(), what.end(), is_same) != text.end();
}

}  // namespace

int32_t VelmoPlugin::GetSDK() {
    return Answers().sdk.Get(
        [] { return IsAndroidRun() ? PluginBase::GetStatic<int32_t>(BUILD_VERSION, "SDK_INT") : 21; });
}

std::string VelmoPlugin::GetRelease() {
    return Answers().release.Get([] {
        return IsAndroidRun() ? PluginBase::GetStatic<std::string>(BUILD_VERSION, "RELEASE") : std::string("5.0");
    });
}

std::string VelmoPlugin::GetReleaseNumber() {
    std::string release = GetRelease();
    // "Android 12" would leave "12"; a release named by a letter alone, such as "Q", leaves
    // nothing and is answered with "7.0".
    std::erase_if(release, [](char c) { return !IsAsciiDigit(c) && c != '.'; });
    return release.empty() ? "7.0" : release;
}

int32_t VelmoPlugin::GetNexaVarsion() {
    int32_t version = 0;
    for (const char c : NexaUtil::NexaVersion) {
        if (c == '.') continue;
        if (!IsAsciiDigit(c)) break;
        // A digit moves the earlier ones up a place: "5.6.0f3" gives 5, 56, 560 and ends at the f,
        // so the 3 behind it does not count.
        version = version * 10 + (c - '0');
    }
    return version;
}

std::string VelmoPlugin::GetModel() {
    if (Config::NEXA_EDITOR) return "Editor";
    if (!IsAndroidRun()) return "Android";
    return PluginBase::GetStatic<std::string>({"android.os.Build"}, "MODEL");
}

std::string VelmoPlugin::GetPackageName() {
    return Answers().package_name.Get([] { return AskUtility<std::string>("getPackageName", {}, ""); });
}

bool VelmoPlugin::IsOwner() { return GetSerialNumberForUser() == 0; }

int64_t VelmoPlugin::GetSerialNumberForUser() {
    // UserManager has this call from API level 17 on. Otherwise the answer is 0, which IsOwner
    // takes for the first user.
    if (!IsAndroidRun() || GetSDK() < 17) return 0;
    return PluginBase::CallStatic<int64_t>({"android.os.UserManager"}, "getSerialNumberForUser", {});
}

bool VelmoPlugin::IsDeviceSoundStopOnResume() {
    const std::string platform = Config::GetPlatform();
    for (const std::string_view model : {"SC-56B", "SM-A226B", "SM-A225F", "SM-A225M", "SCV48", "SC-41A", "SM-A415x"}) {
        // The model may stand anywhere in the platform text, but upper and lower case must match.
        if (platform.find(model) != std::string::npos) return true;
    }
    return false;
}

bool VelmoPlugin::SupportsDepth24() {
    if (!IsAndroidRun()) return true;
    constexpr int32_t GL_EXTENSIONS = 0x1F03;
    // glGetString needs a current GL context on the thread that runs it.
    const auto extensions =
        PluginBase::CallStatic<std::string>({"android.opengl.GLES20"}, "glGetString", {GL_EXTENSIONS});
    return ContainsIgnoringCase(extensions, "GL_OES_depth24");
}

std::array<int32_t, 2> VelmoPlugin::GetBatteryInfo() {
    const auto info = AskUtility<std::vector<int64_t>>("getBatteryInfo", {}, {});
    // A list that is too short gives {0, 0}, so the first number is not the 2 that means charging.
    if (info.size() < 2) return {};
    return {static_cast<int32_t>(info[0]), static_cast<int32_t>(info[1])};
}

std::array<std::string, 2> VelmoPlugin::GetLanguageCode(bool /*reCheck*/) { return {"ja", "JP"}; }

int64_t VelmoPlugin::GetClockTime() {
    if (!IsAndroidRun()) return JSystem::CurrentTimeMillis();
    return JResult<int64_t>::Take(GetDeviceSide()->CallStatic(PLUGIN_UTILITY, "getClockTime", {}));
}

bool VelmoPlugin::SetClockTime(int64_t time, int32_t precision) {
    if (!IsAndroidRun()) return false;
    LogAndroidOnly("[VelmoPlugin.SetClockTime] 1");
    GetDeviceSide()->CallStatic(PLUGIN_UTILITY, "setClockTime", {time, precision});
    LogAndroidOnly("[VelmoPlugin.SetClockTime] 2");
    return true;
}

// A field added to DeviceAnswers must be emptied here too, or its old answer outlives the next
// Init.
void ForgetDeviceAnswers() {
    Answers().sdk.Set(std::nullopt);
    Answers().release.Set(std::nullopt);
    Answers().package_name.Set(std::nullopt);
}

}  // namespace library
