/*
 * Answers on a desktop the calls that a phone's Java side would get, told apart by method name.
 * CallStatic looks first in Methods, where Binding unpacks the JValues into typed arguments for a
 * member function, then in FixedAnswers, whose values do not change; a name in neither throws.
 * Screen, clock, locale and files come from engine::GetHost(), which must have its clock before a
 * DesktopDevice is made. The object itself holds the parameters, the clock's offset and the
 * preferences.
 */
#include "library/native/desktop_device.h"

#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <tuple>
#include <utility>

#include "engine/host.h"
#include "library/io/log.h"
#include "library/native/data_path.h"
#include "library/native/native_string_util.h"
#include "library/native/plugin_call.h"
#include "library/types/numbers.h"

namespace library {

namespace {

constexpr int64_t NANOSECONDS = 1000000;  // in a millisecond

// A phone tells its sizes in the display's own pixels, however few the program draws. Here the window shrinks
// with them.
int32_t ToDisplay(int32_t pixels) {
    // At 50 percent, 640 drawn pixels are told as 1280. The 0.01 is taken off before rounding up,
    // so that a float error just above a whole number does not add a pixel.
    return ToInt(
        std::ceil(static_cast<float>(pixels) * 100 / GetBridgeApplication().GetResolutionScaleRatio() - 0.01f));
}

// What is the same on every desktop.
const std::map<std::string_view, JValue>& FixedAnswers() {
    static const JValue nothing, no = false, yes = true, zero = 0, empty = std::string();
    // The keys are views of string literals, which last as long as the program; a key built at run
    // time would dangle. CallStatic hands out copies of the values.
    static const std::map<std::string_view, JValue> answers = {
        {"init", nothing},
        {"isTablet", no},
        {"getSystemBarHeight", zero},
        {"getStatusBarHeight", zero},
        {"getStatusBarPosition", zero},
        {"fullscreen", nothing},
        {"getPackageName", std::string("local.miyako.ja")},
        {"getBatteryInfo", std::vector<int64_t>{0, 100}},
        // No companion application.
        {"InsertSQL", nothing},
        {"UpdateSQL", nothing},
        {"DeleteSQL", nothing},
        {"SelectSQL", nothing},
        {"closeVelmoClub", no},
        {"startActivity", no},
        // No advertisements, and no web view of its own.
        {"createAdMobView", nothing},
        {"startInterstitialAd", nothing},
        {"create", no},
        // Notifications would come while the program does not run. Nothing is there then to show them.
        {"sendNotification", nothing},
        {"cancelNotifications", nothing},
        {"getGCMRegistrationId", nothing},
        {"setGCMRegistrationId", nothing},
        {"checkPlayServices", no},
        {"getNotificationData", nothing},
        {"removeNotificationData", nothing},
        {"setNotificationBackground", nothing},
        // Everything that the program does is permitted.
        {"requestPermission", nothing},
        {"hasPermission", yes},
        {"checkPermissionConfirmAfter", no},
        {"launchSetting", nothing},
        {"showDetailsSettings", nothing},
        {"startAdvertisingId", nothing},
        {"checkAdvertisingId", zero},
        {"getAdvertisingId", empty},
        {"getInstallReferrer", nothing},
        // The program is started by hand, and it starts no others.
        {"hasIntent", no},
        {"getIntentAction", nothing},
        {"getIntentPackage", nothing},
        {"getIntentScheme", nothing},
        {"getIntentExtras", nothing},
        {"setEmptyIntent", nothing},
        {"setResult", nothing},
        {"getLaunchArguments", empty},
        {"launchApplication", no},
        {"isInstalledApplication", no},
        {"installedApplicationList", nothing},
        {"vibrator", nothing},
        {"isLanguagePanelFinish", yes},
        {"getSerialNumberForUser", int64_t{0}},
        {"getMetrics", nothing},
        {"glGetString", std::string("GL_OES_depth24")},  // a part of OpenGL ES 3, which every window here has
    };
    return answers;
}

// Work that has ended before it is first asked.
class EndedWork final : public JavaObject {
public:
    explicit EndedWork(std::string result) : result_(std::move(result)) {}
    JValue Call(std::string_view method, const JValues&) override {
        // AsyncThread::CallStatic asks these two methods of the object it gets. The no given here
        // ends its loop before it sleeps.
        if (method == "isRunning") return false;
        if (method == "getResult") return result_;
        throw ArgumentError("no method " + std::string(method));
    }
    JValue Get(std::string_view field) override { throw ArgumentError("no field " + std::string(field)); }

private:
    std::string result_;
};

JValue LaunchBonusFlow(DesktopDevice&, const JValues&) {
    return std::make_shared<EndedWork>(NativeStringUtil::GetString({"-2", "", std::nullopt}));
}

JValue GetLocale(DesktopDevice&, const JValues&) {
    const engine::Locale& locale = engine::GetHost().locale;
    return std::vector<std::string>{locale.language, locale.country};
}

// sysconf counts pages, so the size of one is multiplied in. The product is made in 64 bits:
// 2000000 pages of 4096 bytes are 8192000000, too much for 32.
int64_t GetMemory(int pages) { return int64_t{::sysconf(pages)} * ::sysconf(_SC_PAGESIZE); }

template <class T>
const T& Argument(const JValues& arguments, std::size_t index) {
    // The type must match exactly, as std::get_if converts nothing: an int64_t where an int32_t is
    // expected throws. The reference points into the arguments and holds as long as they do.
    const T* argument = std::get_if<T>(&At(arguments, index));
    if (!argument) throw ArgumentError("argument " + std::to_string(index) + " has another type");
    return *argument;
}

engine::Host& Host() { return engine::GetHost(); }

}  // namespace

// Hands the arguments of a call to an operation in the types that it takes.
struct DesktopDevice::Binding {
    // The operation is a template argument, so each one gets a static function of its own, and
    // those share one signature and fit into one table.
    template <auto Operation>
    static JValue Call(DesktopDevice& device, const JValues& arguments) {
        return Invoke(device, arguments, Operation);
    }

private:
    template <class Result, class... Parameters>
    static JValue Invoke(DesktopDevice& device, const JValues& arguments,
                         Result (DesktopDevice::*operation)(Parameters...)) {
        // Pairs the parameters with their positions: the four of GetScaleRatio are read from
        // arguments 0 to 3.
        return [&]<std::size_t... I>(std::index_sequence<I...>)->JValue {
            // decay_t turns const std::string& into std::string, the type that the JValue holds.
            const auto run = [&] { return (device.*operation)(Argument<std::decay_t<Parameters>>(arguments, I)...); };
            // A void result cannot become a JValue, so an empty one is returned in its place.
            if constexpr (std::is_void_v<Result>) {
                run();
                return {};
            } else {
                return run();
            }
        }
        (std::index_sequence_for<Parameters...>());
    }
};

const std::map<std::string_view, DesktopDevice::Method>& DesktopDevice::Methods() {
    // Searched before FixedAnswers, so a name in both would be answered from here.
    static const std::map<std::string_view, Method> methods = {
        {"finish", &Binding::Call<&DesktopDevice::Finish>},
        {"setParam", &Binding::Call<&DesktopDevice::SetParam>},
        {"getParam", &Binding::Call<&DesktopDevice::GetParam>},
        {"getAppWidth", &Binding::Call<&DesktopDevice::GetAppWidth>},
        {"getAppHeight", &Binding::Call<&DesktopDevice::GetAppHeight>},
        {"getScaleRatio", &Binding::Call<&DesktopDevice::GetScaleRatio>},
        {"getClockTime", &Binding::Call<&DesktopDevice::GetClockTime>},
        {"setClockTime", &Binding::Call<&DesktopDevice::SetClockTime>},
        {"putPreference", &Binding::Call<&DesktopDevice::PutPreference>},
        {"existPreference", &Binding::Call<&DesktopDevice::ExistPreference>},
        {"getPreference", &Binding::Call<&DesktopDevice::GetPreference>},
        {"removePreference", &Binding::Call<&DesktopDevice::RemovePreference>},
        {"getPreferenceKeys", &Binding::Call<&DesktopDevice::GetPreferenceKeys>},
        {"fileExists", &Binding::Call<&DesktopDevice::FileExists>},
        {"readFile", &Binding::Call<&DesktopDevice::ReadFile>},
        {"setNotificationFilter", &Binding::Call<&DesktopDevice::SetNotificationFilter>},
        {"getNotificationFilter", &Binding::Call<&DesktopDevice::GetNotificationFilter>},
        {"launchBonusFlowAsync", &LaunchBonusFlow},
        {"showDialog", &Binding::Call<&DesktopDevice::ShowDialog>},
        {"imeOnBlock", &Binding::Call<&DesktopDevice::ImeOnBlock>},
        {"showToast", &Binding::Call<&DesktopDevice::ShowToast>},
        {"saveToSd", &Binding::Call<&DesktopDevice::SaveToSd>},
        {"createChooser", &Binding::Call<&DesktopDevice::Share>},
        {"startLanguagePanel", &Binding::Call<&DesktopDevice::StartLanguagePanel>},
        {"getLanguagePanelResult", &Binding::Call<&DesktopDevice::GetLanguagePanelResult>},
        {"startInputPanel", &Binding::Call<&DesktopDevice::StartInputPanel>},
        {"showInputPanel", &Binding::Call<&DesktopDevice::ShowInputPanel>},
        {"isInputPanelFinish", &Binding::Call<&DesktopDevice::IsInputPanelFinish>},
        {"getInputPanelResult", &Binding::Call<&DesktopDevice::GetInputPanelResult>},
        {"makeFontTexture", &Binding::Call<&DesktopDevice::MakeFontTexture>},
        {"makeFontTextureBold", &Binding::Call<&DesktopDevice::MakeFontTextureBold>},
        {"getFontTextureSize", &Binding::Call<&DesktopDevice::GetFontTextureSize>},
        {"freeMemory", [](DesktopDevice&, const JValues&) -> JValue { return GetMemory(_SC_AVPHYS_PAGES); }},
        {"totalMemory", [](DesktopDevice&, const JValues&) -> JValue { return GetMemory(_SC_PHYS_PAGES); }},
    };
    return methods;
}

DesktopDevice::DesktopDevice() {
    const engine::Clock& clock = *Host().clock;
    // Ticks are nanoseconds, the offset is in milliseconds. With 5000000 on the wall clock and
    // 2000000000 ticks it is 4998000. The wall clock is read this once; afterwards the time moves
    // with the ticks.
    clock_offset_ = clock.UtcMilliseconds() - clock.Ticks() / NANOSECONDS;
}

DesktopDevice::~DesktopDevice() = default;

// The names of the methods tell them apart whatever their class, but for getDefault.
JValue DesktopDevice::CallStatic(JavaClassRef javaClass, std::string_view method, const JValues& arguments) {
    // Two kinds of class have a method of this name: the time zone's answers with the zone, any
    // other gets language and country.
    if (method == "getDefault") {
        if (javaClass.Name == "java.util.TimeZone") return Host().locale.time_zone;
        return GetLocale(*this, arguments);
    }
    if (const auto found = Methods().find(method); found != Methods().end()) return found->second(*this, arguments);
    if (const auto found = FixedAnswers().find(method); found != FixedAnswers().end()) return found->second;
    // A method that the program calls needs an entry in one of the two tables, or the call ends
    // here.
    throw ArgumentError("the device has no " + std::string(javaClass.Name) + "." + std::string(method));
}

JValue DesktopDevice::GetStatic(JavaClassRef javaClass, std::string_view field) {
    // SDK level 30 belongs to Android 11, so this and RELEASE must change together.
    if (field == "SDK_INT") return 30;
    if (field == "RELEASE") return std::string("11");
    if (field == "MODEL") return std::string("Linux");
    throw ArgumentError("the device has no " + std::string(javaClass.Name) + "." + std::string(field));
}

void DesktopDevice::Finish() { Host().quit_requested = true; }

// Kept in memory and not among the preferences, so they are gone with this object.
void DesktopDevice::SetParam(const std::string& key, const std::string& value) { params_[key] = value; }

std::string DesktopDevice::GetParam(const std::string& key) {
    const auto found = params_.find(key);
    return found == params_.end() ? "" : found->second;
}

int32_t DesktopDevice::GetAppWidth() { return ToDisplay(Host().screen->Width()); }

int32_t DesktopDevice::GetAppHeight() { return ToDisplay(Host().screen->Height()); }

float DesktopDevice::GetScaleRatio(int32_t width, int32_t height, int32_t /*left_out*/, int32_t ad_offset) {
    // The smaller of the two percentages, so that both sides fit: 640 by 480 in 1280 by 720 gives
    // 200 and 150, and so 150. ad_offset is added to the height first.
    return std::min(static_cast<float>(GetAppWidth()) * 100 / static_cast<float>(width),
                    static_cast<float>(GetAppHeight() + ad_offset) * 100 / static_cast<float>(height));
}

// Any thread.
int64_t DesktopDevice::GetClockTime() { return clock_offset_ + Host().clock->Ticks() / NANOSECONDS; }

void DesktopDevice::SetClockTime(int64_t time, int32_t /*precision*/) {
    // Moves the offset so that GetClockTime answers with this time now and runs on from it. The
    // host's clock is left alone.
    clock_offset_ = time - Host().clock->Ticks() / NANOSECONDS;
}

engine::Preferences& DesktopDevice::Store() {
    // Made when first needed; the methods below reach the preferences through here.
    if (!store_) store_ = std::make_unique<engine::Preferences>(*Host().files, "device-preferences");
    return *store_;
}

void DesktopDevice::PutPreference(const std::string& key, const Bytes& data) {
    Store().Set(key, data);
    // Saved with the change itself, so nothing waits for an orderly end of the program.
    Store().Save();
}

bool DesktopDevice::ExistPreference(const std::string& key) { return Store().Has(key); }

JValue DesktopDevice::GetPreference(const std::string& key) {
    auto bytes = Store().GetBytes(key);
    // A missing key gives an empty JValue, a stored empty array gives empty bytes; callers can
    // tell them apart.
    return bytes ? JValue(std::move(*bytes)) : JValue();
}

void DesktopDevice::RemovePreference(const std::string& key) {
    Store().Delete(key);
    Store().Save();
}

std::string DesktopDevice::GetPreferenceKeys() {
    const std::vector<std::string> keys = Store().Keys();
    return NativeStringUtil::GetString(NativeStringUtil::List(keys.begin(), keys.end()));
}

bool DesktopDevice::FileExists(const std::string& path) {
    const auto name = NameInDataFolder(path);
    // A path outside the data folder has no name and counts as missing. An empty file has size 0
    // and exists.
    return name && Host().files->Size(*name) >= 0;
}

JValue DesktopDevice::ReadFile(const std::string& path) {
    const auto name = NameInDataFolder(path);
    // Outside the data folder the host's files are not asked; the answer is the same empty one as
    // for a file that gives no bytes.
    auto bytes = name ? Host().files->Read(*name) : std::nullopt;
    return bytes ? JValue(std::move(*bytes)) : JValue();
}

}  // namespace library
