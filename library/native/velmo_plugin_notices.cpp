// Notifications, permissions, advertising id and install referrer.
#include <unistd.h>

#include <array>
#include <climits>

#include "library/io/system/jsystem.h"
#include "library/native/plugin_call.h"
#include "library/native/velmo_plugin.h"
#include "library/types/text.h"

namespace library {

namespace {

std::string NameOfThisComputer() {
    std::array<char, HOST_NAME_MAX + 1> name{};
    ::gethostname(name.data(), name.size() - 1);
    return name.data();
}

}  // namespace

void VelmoPlugin::SendNotification(int64_t delay, const std::string& text, const std::string& option) {
    TellUtility("sendNotification", {JSystem::CurrentTimeMillis() + delay, text, option});
}

void VelmoPlugin::ClearNotifications(bool notify, bool alarm) { CancelNotifications(notify, alarm); }

void VelmoPlugin::CancelNotifications(bool notify, bool alarm) {
    if (notify || alarm) TellUtility("cancelNotifications", {notify, alarm});
}

std::optional<std::string> VelmoPlugin::GetGCMRegistrationId() {
    return AskUtility<std::optional<std::string>>("getGCMRegistrationId", {}, std::nullopt);
}

void VelmoPlugin::SetGCMRegistrationId(const std::string& regId) { TellUtility("setGCMRegistrationId", {regId}); }

bool VelmoPlugin::CheckPlayServices() { return AskUtility("checkPlayServices", {}, false); }

VelmoPlugin::Texts VelmoPlugin::GetNotificationData() { return AskUtility<Texts>("getNotificationData", {}, {}); }

VelmoPlugin::Texts VelmoPlugin::GetNotificationDataDirect() { return GetNotificationData(); }

void VelmoPlugin::RemoveNotificationData() { TellUtility("removeNotificationData", {}); }

void VelmoPlugin::SetNotificationFilter(int32_t filterLevel) { TellUtility("setNotificationFilter", {filterLevel}); }

int32_t VelmoPlugin::GetNotificationFilter() { return AskUtility("getNotificationFilter", {}, 0); }

void VelmoPlugin::SetNotificationBackground(bool enable) { TellUtility("setNotificationBackground", {enable}); }

void VelmoPlugin::StartNotificationEnableDialog() {}  // the device has none

void VelmoPlugin::RequestPermission(const std::string& permissionName, bool changeReboot) {
    GetBridgeApplication().RequestPermission(permissionName, changeReboot);
}

void VelmoPlugin::RequestPermission2(const std::string& permissionName) {
    if (!permissionName.empty()) TellUtility("requestPermission", {permissionName});
}

bool VelmoPlugin::HasPermission(const std::string& permissionName) {
    return permissionName.empty() || AskUtility("hasPermission", {permissionName}, true);
}

bool VelmoPlugin::CheckPermissionConfirmAfter(const std::string& permissionName) {
    return !permissionName.empty() && AskUtility("checkPermissionConfirmAfter", {permissionName}, false);
}

void VelmoPlugin::LaunchSetting() { TellUtility("launchSetting", {}); }

void VelmoPlugin::ShowDetailsSettings() { TellUtility("showDetailsSettings", {}); }

void VelmoPlugin::StartAdvertisingId() { TellUtility("startAdvertisingId", {}); }

int32_t VelmoPlugin::CheckAdvertisingId() { return AskUtility("checkAdvertisingId", {}, 0); }

std::string VelmoPlugin::GetAdvertisingId() {
    return AskUtility<std::string>("getAdvertisingId", {}, Config::NEXA_EDITOR ? NameOfThisComputer() : "");
}

// "name=value&name=value"; without a key the whole text.
std::optional<std::string> VelmoPlugin::GetInstallReferrer(const std::optional<std::string>& key) {
    auto referrer = AskUtility<std::optional<std::string>>("getInstallReferrer", {}, std::nullopt);
    if (!referrer || !key) return referrer;
    const std::string_view text = *referrer;
    for (std::size_t begin = 0, equals; (equals = text.find('=', begin)) != std::string_view::npos;) {
        const std::string_view name = Trim(text.substr(begin, equals - begin));
        const std::size_t end = std::min(text.find('&', equals), text.size());
        if (name == *key) return std::string(text.substr(equals + 1, end - equals - 1));
        begin = std::min(end + 1, text.size());
    }
    return std::nullopt;
}

}  // namespace library
