/*
 * Plans local notifications, sends push messages and keeps the data of received notifications
 * until it is removed. Outgoing messages carry their settings as "@" options in front of the
 * caller's own, and the multi-line variants go through the single-line ones. Received data moves
 * from the plugin into values_ and from there into the preferences, one value to a line, and the
 * constructor reads it back. Subclasses join in through OnNotify and OnReceiveValue.
 */
#include "library/online/notify_manager.h"

#include <algorithm>

#include "library/app/application.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/string_util.h"
#include "library/io/system/jthread.h"
#include "library/language/language.h"
#include "library/native/velmo_plugin.h"
#include "library/online/client/velmo_base.h"
#include "library/online/service_settings.h"
#include "library/types/text.h"
#include "library/types/text/jlocale.h"
#include "library/types/text/url_encoder.h"

namespace library {

namespace {

constexpr std::string_view NOTIFY_DATA_PREFS = "_notification_data";  // a line each

std::string WithLevel(const std::string& options, int32_t level) {
    // The first "@level" counts only if white space follows it directly, at offset 6. "@level 2 "
    // is kept as it is, while "@levels 2" gets the default level put in front.
    const std::size_t at = options.find("@level");
    const bool has_one = at != std::string::npos && options.find_first_of(" \t\n", at) == at + 6;
    return has_one ? options : "@level " + std::to_string(level) + " " + options;
}

std::string AsMultiline(int32_t id, const std::string& options) {
    return "@id " + std::to_string(id) + " @multiline on " + options;
}

std::string DescribeDevice(const std::string& token) {
    const JLocale locale = JLocale::GetDefault();
    const auto value = [](const std::string& text) { return URLEncoder::Encode(text); };
    // A locale may lack a country or a language; the language code of the application then fills
    // the gap.
    const auto or_language = [](const std::string& code) { return code.empty() ? Language::GetLanguageCode() : code; };
    return "fcm=" + value(token) + "&adid=" + value(IApplication::GetCurrentApp().GetAdvertisingId()) +
           "&country=" + value(or_language(locale.GetCountry())) + "&pkg=" + value(VelmoPlugin::GetPackageName()) +
           "&pid=" + value(std::to_string(Config::PID)) + "&lang=" + value(or_language(locale.GetLanguage()));
}

}  // namespace

NotifyManager::NotifyManager()
    : values_(StringUtil::Split(PlayerPrefs::GetString(NOTIFY_DATA_PREFS), "\n", true)),
      filterLevel_(static_cast<FilterLevel>(VelmoPlugin::GetNotificationFilter())) {
    // The newest manager replaces an earlier one as the instance.
    instance_ = this;
}

NotifyManager::~NotifyManager() {
    // An older manager that is destroyed after a newer one was built must not clear the newer
    // one's registration.
    if (instance_ == this) instance_ = nullptr;
}

// --- Sending ------------------------------------------------------------------------------------------------

void NotifyManager::SendString(int32_t id, int64_t delay, const std::string& text, const std::string& customField) {
    VelmoPlugin::SendNotification(delay, text, "@id " + std::to_string(id) + " " + WithLevel(customField, 0));
}

void NotifyManager::SendText(int32_t id, int64_t delay, const std::string& text, const std::string& customField) {
    // The outer id is fixed, and the caller's id travels in the options. SendText with id 5 and no
    // options ends as "@id 0 @level 0 @id 5 @multiline on ".
    SendString(LOCAL_ID, delay, text, AsMultiline(id, customField));
}

void NotifyManager::SendPushString(int32_t id, const std::string& friendId, const std::string& text,
                                   const std::string& customField) {
    const std::string key = std::to_string(id);
    // Push messages default to level 1, local ones to level 0. An id of -1 passes an empty key as
    // the last argument, though the text still names the id.
    VelmoBase::GetInstance().ConnectNotificationSend(
        friendId, "@id " + key + "@text " + text + " " + WithLevel(customField, 1), id == -1 ? "" : key);
}

void NotifyManager::SendPushText(int32_t id, const std::string& friendId, const std::string& text,
                                 const std::string& customField) {
    SendPushString(PUSH_ID, friendId, text, AsMultiline(id, customField));
}

void NotifyManager::DoNotify() {
    if (!VelmoBase::GetInstance().IsGamePlaying()) return;
    // Cancelling comes before the hook, so that it does not follow whatever an override of
    // OnNotify has just planned.
    VelmoPlugin::CancelNotifications(false, true);
    OnNotify();
}

void NotifyManager::DoCancel() { VelmoPlugin::CancelNotifications(true, VelmoBase::GetInstance().IsGamePlaying()); }

void NotifyManager::SetFilterLevel(FilterLevel level) {
    filterLevel_ = level;
    VelmoPlugin::SetNotificationFilter(static_cast<int32_t>(level));
}

void NotifyManager::RegistFcmToken() {
    JThread([] {
        try {
            const std::string token = VelmoPlugin::GetGCMRegistrationId().value_or("");
            if (token.empty()) return;
            HttpObject http(false);
            http.UseMark = false;
            // The device description is built on the UI thread while this worker waits for the
            // result, which is why the lambda may refer to the local token.
            const std::string form = IApplication::RunOnUiThread([&] { return DescribeDevice(token); });
            http.Connect(ServiceSettings::Get().notification + "notification.php", ToBytes(form), Reply::Raw);
            // Reached only if Connect did not throw, so a failed request leaves the stored token
            // as it was.
            PlayerPrefs::SetString("@GCM_ID", token);
            PlayerPrefs::Save();
        } catch (const std::exception& error) { Log::Info("Registering for push messages", error); }
    }).Start();
}

// --- Receiving ----------------------------------------------------------------------------------------------

void NotifyManager::UpdateValues() {
    try {
        const std::vector<std::string> received = VelmoPlugin::GetNotificationData();
        if (received.empty()) return;
        // Line breaks become spaces because the preferences use them as separators: "a\nb" would
        // otherwise come back as two values.
        for (const std::string& value : received) values_.push_back(ReplaceAll(value, "\n", " "));
        // Saving comes before the plugin's copy is removed, so that the process ending between the
        // two steps does not lose the data. The hook runs last and finds the new values already in
        // the list.
        SaveValues();
        VelmoPlugin::RemoveNotificationData();
        OnReceiveValue();
    } catch (const std::exception& error) { Log::Info("Receiving notifications", error); }
}

std::optional<std::string> NotifyManager::GetValue(int32_t index) const {
    if (index < 0 || index >= GetValuesNum()) return std::nullopt;
    return At(values_, index);
}

void NotifyManager::RemoveValues(std::span<const int32_t> indices) {
    // Runs from the end because erasing shifts the later elements. With the values a, b, c and the
    // indices 0 and 2, c goes first, then a, and b remains. Repeated or out-of-range indices have
    // no effect.
    for (int32_t i = GetValuesNum() - 1; i >= 0; --i) {
        if (std::ranges::count(indices, i) > 0) values_.erase(values_.begin() + i);
    }
    SaveValues();
}

void NotifyManager::ClearValues() {
    values_.clear();
    SaveValues();
}

void NotifyManager::SaveValues() const {
    // A failure is logged and goes no further; the values in memory stay as they are.
    try {
        PlayerPrefs::SetString(NOTIFY_DATA_PREFS, StringUtil::Join("\n", values_));
        PlayerPrefs::Save();
    } catch (const std::exception& error) { Log::Info("Saving notifications", error); }
}

}  // namespace library
