// Single requests: gifts, push messages, the account, language packs and the maker's other apps.
#include <algorithm>

#include "library/app/canvas.h"
#include "library/io/codecs/encrypter.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/storage/storage.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/io/string_util.h"
#include "library/online/client/velmo_base.h"
#include "library/online/notify_manager.h"
#include "library/online/service_settings.h"
#include "library/types/jnumbers.h"
#include "library/types/text.h"
#include "library/types/text/jlocale.h"

namespace library {

namespace {

constexpr std::string_view APPLIST_FILE = "app/list.bin", PACKAGED_APPLIST = "applist.txt";
constexpr const char* LANGPACK_CGI = "com/cgi/langpack.php";
constexpr const char* LINEUP_CGI = "com/cgi/lineup.php";

std::string LangPackQuery(const char* mode, const std::string& file, int32_t ver, int32_t hash) {
    return LANGPACK_CGI + VelmoBase::MakeQuery("mode", mode) + VelmoBase::MakeQuery("file", file) +
           VelmoBase::MakeQuery("ver", ver) + VelmoBase::MakeQuery("hash", hash);
}

std::string WithoutBlanks(const std::string& name) { return ReplaceAll(ReplaceAll(name, " ", ""), "　", ""); }

}  // namespace

std::vector<std::string> VelmoBase::ConnectGift(const std::string& pw) {
    if (OfflineMode) return {};
    return StringUtil::Split(ReplyText(Connect("gift.php" + MakeQuery("pw", pw))), "\n", true);
}

// Not through Connect, which is what calls this.
void VelmoBase::ConnectNotificationRegist(const std::string& gcmId) {
    if (OfflineMode) return;
    const std::string cgi = "notification.php" + MakeQuery("friendid", GetFriendId()) + MakeQuery("mode", "regist") +
                            MakeQuery("gcmid", gcmId);
    HttpConnect(MakeUrl(cgi), std::nullopt, Reply::Checked);
}

void VelmoBase::ConnectNotificationSend(const std::string& friendId, const std::string& text, const std::string& key) {
    if (OfflineMode) return;
    if (const NotifyManager* const notices = NotifyManager::GetInstance(); notices && !notices->IsPushEnable()) {
        Log::Info("プッシュ通知が無効になっています。VelmoBase.SetPushNotification で有効にしてください。");
        return;
    }
    Connect("notification.php" + MakeQuery("friendid", GetFriendId()) + MakeQuery("mode", "send") +
                MakeQuery("to_friendid", friendId) + MakeQuery("key", key),
            ToBytes(text));
}

bool VelmoBase::ConnectUser(const std::string& operation_mode, const std::string& other) {
    if (OfflineMode) return true;
    if (GetUserIdInt() == -1) return false;
    ByteArrayOutputStream body;
    StreamUtil::WriteInt(body, GetUserIdInt());
    if (!other.empty()) StreamUtil::Write(body, ToBytes(other), true);
    Connect("user_operation.php" + MakeQuery("pkg", PackageName()) + MakeQuery("c", Country()) +
                MakeQuery("mode", operation_mode),
            std::move(body).ToByteArray());
    return true;
}

// --- Language packs -----------------------------------------------------------------------------------------

std::string VelmoBase::GetCommonServer() const {
    const ServiceSettings::Hosts& hosts = ServiceSettings::Get().common;
    return IsDevelopmentAccount() ? hosts.development : hosts.production;
}

bool VelmoBase::ConnectLangPackCheck(const std::string& file, int32_t ver, int32_t hash) {
    return JInteger::ParseInt(Trim(ReplyText(Connect(GetCommonServer() + LangPackQuery("check", file, ver, hash))))) ==
           1;
}

void VelmoBase::ConnectLangPackSet(const std::string& file, int32_t ver, int32_t hash, const std::string& data) {
    Connect(GetCommonServer() + LangPackQuery("set", file, ver, hash), ToBytes(data));
}

Blocks VelmoBase::ConnectLangPackLib() { return ConnectLangPackLib("", JLocale::GetDefault().ToString()); }

Blocks VelmoBase::ConnectLangPackLib(const std::string& fromLang, const std::string& toLang) {
    return Connect(GetCommonServer() + LANGPACK_CGI + MakeQuery("mode", "lib") + MakeQuery("from", fromLang) +
                       MakeQuery("lang", toLang),
                   std::nullopt, Reply::Split);
}

void VelmoBase::ConnectLangPackWeb(const std::string& file, const std::string& copyFile) {
    Canvas::OpenBrowser(GetCommonServer() + LANGPACK_CGI + "?file=" + WithoutBlanks(file) +
                        (copyFile.empty() ? "" : "&file2=" + WithoutBlanks(copyFile)));
}

// --- Other apps ---------------------------------------------------------------------------------------------

// The newer of the list that came with the game and the one that was last received.
void VelmoBase::LoadAppList() {
    for (const bool is_received : {false, true}) {
        try {
            Body data = is_received ? Storage::Read(Storage::MEDIA_DATAFOLDER, false, APPLIST_FILE)
                                    : Storage::Read(Storage::MEDIA_RESOURCE, false, PACKAGED_APPLIST);
            if (!data) continue;
            if (is_received) Encrypter::Decode(*data);
            AppList list = AppList::Parse(*data);
            const std::lock_guard lock(mutex_);
            if (list.date > appList_.date) appList_ = std::move(list);
        } catch (const Error& error) { Log::Info("The list of apps", error); }
    }
}

// The game does without it.
void VelmoBase::UpdateAppList() {
    try {
        std::unique_lock lock(mutex_);
        const int32_t date = appList_.date;
        lock.unlock();
        Body data = ConnectAppList(date);
        if (!data) return;
        AppList list = AppList::Parse(*data);
        Encrypter::Encode(*data);
        Storage::Write(Storage::MEDIA_DATAFOLDER, false, APPLIST_FILE, *data);
        lock.lock();
        appList_ = std::move(list);
    } catch (const std::exception& error) { Log::Info("The list of apps", error); }
}

std::vector<GameAppli> VelmoBase::GetAppList(bool languageOnly, bool releaseOnly) {
    const auto known = [this] {
        const std::lock_guard lock(mutex_);
        return appList_.apps;
    };
    if (known().empty()) LoadAppList();
    std::vector<GameAppli> apps = known();
    std::erase_if(apps, [=](const GameAppli& app) {
        return (languageOnly && !app.IsInThisLanguage()) || (releaseOnly && !app.IsReleasedHere());
    });
    return apps;
}

Body VelmoBase::ConnectAppList(int32_t localFileDate) {
    if (!IsUpdateAppList || OfflineMode) return std::nullopt;
    Bytes reply = Connect(GetCommonServer() + "com/cgi/appli.php?mode=update&date=" + std::to_string(localFileDate));
    return reply.empty() ? std::nullopt : Body(std::move(reply));
}

Blocks VelmoBase::ConnectLineupList(const std::string& time) {
    if (!IsUpdateLineup || OfflineMode) return {};
    return Connect(GetCommonServer() + LINEUP_CGI + MakeQuery("mode", "list") + MakeQuery("time", time), std::nullopt,
                   Reply::Split, false);
}

Blocks VelmoBase::ConnectLineupImage(const std::string& files) {
    if (OfflineMode) return {};
    return Connect(GetCommonServer() + LINEUP_CGI + MakeQuery("mode", "img") + MakeQuery("files", files), std::nullopt,
                   Reply::Split, false);
}

}  // namespace library
