#include "library/online/apps/velmo_club.h"

#include <algorithm>

#include "library/app/canvas.h"
#include "library/io/log.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/language/language.h"
#include "library/native/key_records.h"
#include "library/native/plugin_call.h"
#include "library/native/velmo_plugin.h"
#include "library/online/apps/intent_util.h"
#include "library/online/client/velmo_base.h"
#include "library/online/service_settings.h"
#include "library/types/text/jlocale.h"

namespace library {

namespace {

constexpr const char* CLUB_TABLE = "club_user";

Bytes AskClubCloud(const char* mode, const std::string& account, const Body& send) {
    return VelmoBase::SConnect(
        ServiceSettings::Get().game.development,
        "/android/gm500/cgi/user.php?mode=" + std::string(mode) + VelmoBase::MakeQuery("userid", account), send);
}

}  // namespace

std::string VelmoClub::SITE_URL() {
    return ServiceSettings::Get().portal + "android/velmoclub/" +
           (Language::Japanese() ? "guide.html" : "guide_en.html");
}

bool VelmoClub::IsInstalledVelmoClub() { return VelmoPlugin::IsInstalledApplication(PACKAGE_NAME); }

std::optional<std::string> VelmoClub::GetAccount() {
    if (!IsInstalledVelmoClub()) return std::nullopt;
    const auto rows = KeyRecords::SelectSQL(CLUB_TABLE, std::nullopt, std::nullopt);
    if (!rows || rows->empty()) return std::nullopt;
    const auto entry = std::ranges::find(rows->front(), "account", &KeyRecords::Row::value_type::first);
    const std::string* const account =
        entry == rows->front().end() ? nullptr : std::get_if<std::string>(&entry->second);
    return account ? std::optional(*account) : std::nullopt;
}

std::optional<Bytes> VelmoClub::GetCloudData() {
    const std::optional<std::string> account = GetAccount();
    Bytes data = account ? AskClubCloud("get_data", *account, std::nullopt) : Bytes();
    return data.empty() ? std::nullopt : std::optional(std::move(data));
}

void VelmoClub::SetCloudData(const Bytes& data) {
    if (const std::optional<std::string> account = GetAccount()) AskClubCloud("set_data", *account, data);
}

bool VelmoClub::FinishActivity() { return AskUtility<bool>("closeVelmoClub", {}, Config::NEXA_EDITOR); }

// The device starts the activity with the action and the extras, in a task of its own, if there is one that answers.
void VelmoClub::LaunchRuro(const std::string& data, int32_t type) {
    const std::string action = type == RuroManager::TYPE_CHAT      ? "net.velmoworks.android.RURO_CHAT"
                               : type == RuroManager::TYPE_RANKING ? "net.velmoworks.android.RURO_RANKING"
                                                                   : "android.intent.action.MAIN";
    const JValues intent = {action,
                            std::string(PACKAGE_NAME),
                            std::string(RURO_CLASS_NAME),
                            std::string("net.velmoworks.android.RuroDataVersion"),
                            100,
                            std::string("net.velmoworks.android.RuroData"),
                            data};
    if (!AskUtility<bool>("startActivity", intent, false)) Canvas::OpenBrowser(SITE_URL());
}

RuroManager::RuroManager() : country_(JLocale::GetDefault().GetCountry()) { instance_ = this; }

RuroManager::~RuroManager() {
    if (instance_ == this) instance_ = nullptr;
}

void RuroManager::Open(int32_t type, int32_t number) const {
    if (!IsEnabled()) return;
    VelmoBase::GetInstance().SaveAll();  // another app comes to the front, and this one may be ended
    const std::string data = IntentUtil::PackSendData(WriteSendData(type, number));
    try {
        VelmoClub::LaunchRuro(data, type);
    } catch (const std::exception& error) { Log::Swallowed("RuroManager: Open Ruro failed.", error); }
}

Bytes RuroManager::WriteSendData(int32_t type, int32_t number) const {
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, Config::PID);
    StreamUtil::WriteLong(stream, number);
    if (type == TYPE_RANKING) StreamUtil::WriteArray(stream, GetScoreList(), 4);
    return std::move(stream).ToByteArray();
}

}  // namespace library
