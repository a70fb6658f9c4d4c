// The client's life: setting it up, and the steps of a start.
#include "library/online/client/velmo_base.h"

#include <algorithm>
#include <utility>

#include "engine/host.h"
#include "library/app/application.h"
#include "library/app/dialog.h"
#include "library/io/config.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/system/jthread.h"
#include "library/native/velmo_plugin.h"
#include "library/online/analytics_tracker.h"
#include "library/online/notify_manager.h"
#include "library/online/service_settings.h"
#include "library/online/transport/http.h"
#include "library/types/numbers.h"
#include "library/types/text/jlocale.h"

namespace library {

namespace {

// Set to 1 by Reset and deleted by the Init that has honoured it, so the wish survives the end of
// the program.
constexpr std::string_view PREF_RESET = "_vw_reset";

// Serves those who ask before the program has made its own.
class VelmoDummy : public VelmoBase {
    void Save() override {}
    void SaveAll() override {}
};

int32_t AskDeveloper(int32_t type, std::string_view text) {
    Dialog dialog(type, "ﾒｯｾｰｼﾞ");
    dialog.SetText(text);
    return dialog.ShowSelection();
}

// Yes: the production server. No: the development server. Cancel: neither.
int32_t AskForServer() {
    // Each choice must be confirmed; anything but Yes there leads back to the first question.
    for (;;) {
        const int32_t choice =
            AskDeveloper(Dialog::DIALOG_YESNOCANCEL, "本番サーバーのユーザーIDです。\n本番サーバーへ接続しますか？");
        if (choice != Dialog::BUTTON_YES && choice != Dialog::BUTTON_NO) return Dialog::BUTTON_CANCEL;
        const char* const text =
            choice == Dialog::BUTTON_YES ? "本番サーバーへ接続します。" : "開発サーバーへ接続します。";
        if (AskDeveloper(Dialog::DIALOG_YESNO, text) == Dialog::BUTTON_YES) return choice;
    }
}

// Warns when the host is a bare numeric address or ends with the rental domain from the settings.
// The scheme is cut off in front, and a port or path behind.
void WarnOfBlockedHost(const std::string& address) {
    const std::size_t scheme = address.find("://");
    std::string host = address.substr(scheme == std::string::npos ? 0 : scheme + 3);
    host = host.substr(0, host.find_first_of("/:"));
    const std::string& rental = ServiceSettings::Get().rental_domain;
    const bool is_number = !host.empty() && host.find_first_not_of("0123456789.") == std::string::npos;
    // An empty rental domain must be ruled out, since every text ends with an empty one.
    if (!is_number && (rental.empty() || !host.ends_with(rental))) return;
    VelmoPlugin::ShowToast(
        "『" + host + "』は海外でブロックされる可能性があります。\n別の名前でドメインを登録しましょう。", 0);
}

}  // namespace

VelmoBase::~VelmoBase() {
    // Clears instance_ only if it still points here, so destroying an old client leaves a newer
    // one in place.
    VelmoBase* self = this;
    instance_.compare_exchange_strong(self, nullptr);
}

VelmoBase& VelmoBase::GetInstance() {
    // Loaded once, so the pointer that is tested is the one that is used. The dummy is never
    // deleted and can still be asked while the program shuts down.
    if (VelmoBase* const client = instance_) return *client;
    static VelmoBase* const dummy = new VelmoDummy;
    return *dummy;
}

std::string VelmoBase::PackageName() { return VelmoPlugin::GetPackageName(); }
std::string VelmoBase::Country() { return JLocale::GetDefault().GetCountry(); }
bool VelmoBase::CheckNetwork() { return engine::GetHost().network->IsReachable(); }

void VelmoBase::SetOfflineMode(bool offline) {
    OfflineMode = offline;
    IsUpdateAppList = IsUpdateLineup = !offline;
}

// --- Setting up ---------------------------------------------------------------------------------------------

void VelmoBase::Init(int32_t ver, const std::string& devHost, const std::string& pubHost, std::span<const uint8_t> data,
                     int32_t networkLevel) {
    if (init_) return;
    const bool is_reset = PlayerPrefs::GetInt(PREF_RESET) == 1;
    publicHost_ = pubHost;
    developHost_ = devHost;
    appliVersion_ = ver;
    networkLevel_ = networkLevel;
    // From here on the state of an earlier run is put back, because Init can come again after
    // Reboot or Restart.
    Finish();
    accountType_ = ACCOUNT_UNKNOWN;
    counters_ = {};
    prgStart_ = {};
    processNow_ = 0;
    processList_ = {{"login", 2, 0, 2}, {"applist", 1, 0, 1}, {"start", 1, 0, 1}};
    // Tells whether OnInit added steps of its own. It is compared before "end" is appended, which
    // would otherwise always count as one.
    const std::size_t own_processes = processList_.size();
    OnInit();
    processProgressOn_ = processList_.size() > own_processes;
    AddStartProcess("end");

    LoadAppList();
    if (!is_reset) Load(data);
    // Comes after Load, since the choice depends on an account type that only stored data can have
    // set.
    if (!ChooseServer()) {
        IApplication::GetCurrentApp().Terminate();
        // Set although the program is ending, so that a further Init does not ask again. The reset
        // mark stays for the next run.
        init_ = true;
        return;
    }
    // Must precede the increment below, which ends the first start. Neither counter saves by
    // itself, as TrySave follows.
    if (startCount_ == 0) AccessCounter(ACCESSCOUNT_COMMON, "first_boot", 1, false);
    AccessCounter(ACCESSCOUNT_COMMON, "boot", 1, false);
    if (startCount_ != INT32_MAX) ++startCount_;
    // Must be set before saving: until then Write returns nothing.
    init_ = true;
    TrySave();  // the loading saves again, and tells the player when it cannot
    if (!is_reset) return;
    // Deleted only after the save. If the program dies before this, the next Init resets once more
    // instead of loading the old data.
    PlayerPrefs::DeleteKey(PREF_RESET);
    PlayerPrefs::Save();
}

// An account belongs to the server that made it, whatever the build.
bool VelmoBase::ChooseServer() {
    const bool is_development_run = ServiceSettings::IsDevelopmentRun();
    // Only an account that does not fit the kind of run brings up a dialog. Offline, or with an
    // unknown account, the host is chosen silently.
    if (!OfflineMode && accountType_ == ACCOUNT_DEVELOPMENT && !is_development_run) {
        AskDeveloper(Dialog::DIALOG_INFO, "開発サーバーのユーザーIDです。\n開発サーバーへ接続します。");
    } else if (!OfflineMode && accountType_ == ACCOUNT_PRODUCTION && is_development_run && Config::GUI_DIALOG) {
        AskDeveloper(Dialog::DIALOG_INFO, "本番サーバーのユーザーIDです。\n本番サーバーへ接続します。");
    } else if (!OfflineMode && accountType_ == ACCOUNT_PRODUCTION && is_development_run) {
        const int32_t choice = AskForServer();
        if (choice == Dialog::BUTTON_CANCEL) return false;
        // Changes the account type itself, so that the line below picks the development host.
        if (choice == Dialog::BUTTON_NO) accountType_ = ACCOUNT_DEVELOPMENT;
    }
    host_ = AddressOf(IsDevelopmentAccount() ? developHost_ : publicHost_);
    return true;
}

// Without a host there is none, and a request fails at once.
std::string VelmoBase::AddressOf(std::string host) {
    if (host.empty()) return host;
    if (!host.starts_with("http")) host.insert(0, "http://");
    // IsOwnServer compares beginnings, and the slash closes the host name: without it, host abc
    // would also match abcd.
    if (!host.ends_with('/')) host += '/';
    return Http::GetHttpsUrl(host);
}

bool VelmoBase::IsOwnServer(const std::string& url) const {
    std::vector<std::string> hosts = ServiceSettings::Get().Addresses();
    hosts.insert(hosts.end(), {publicHost_, developHost_});
    const std::string address = Http::GetHttpsUrl(url);
    // Empty hosts are skipped because their address is empty too, and every text starts with an
    // empty one. Both sides go through GetHttpsUrl to be compared in the same form.
    return std::ranges::any_of(
        hosts, [&](const std::string& host) { return !host.empty() && address.starts_with(AddressOf(host)); });
}

bool VelmoBase::IsDevelopmentAccount() const {
    return accountType_ == ACCOUNT_UNKNOWN ? ServiceSettings::IsDevelopmentRun() : accountType_ == ACCOUNT_DEVELOPMENT;
}

void VelmoBase::Reset() {
    PlayerPrefs::SetInt(PREF_RESET, 1);
    PlayerPrefs::Save();
}

void VelmoBase::Restart(const std::string& userId) {
    // Goes first, while the old user ID is still in place.
    ExecuteConnectTask();
    // Done even before the first Init, which then starts afresh.
    Reset();
    if (!init_) return;
    // Init and Start return at once while their flags are set.
    init_ = start_ = login_ = false;
    flag_ = 0;
    {
        // The block releases the lock before Init, which takes it again through AddStartProcess
        // and would otherwise block.
        const std::lock_guard lock(mutex_);
        userId_ = userId;
        friendId_ = netUserId_ = XString();
    }
    IApplication::RunOnUiThread([this] { Init(appliVersion_, developHost_, publicHost_, {}, networkLevel_); }, true);
    if (IApplication::GetCurrentApp().IsTermination()) return;
    Start();
    Save();
}

void VelmoBase::SetGameState(bool playing) {
    NotifyManager* const notices = NotifyManager::GetInstance();
    // Acts only on a change, so repeated calls with the same value leave the notices alone. The
    // new state is stored even when there is no NotifyManager.
    if (isPlaying_.exchange(playing) == playing || !notices) return;
    playing ? notices->DoCancel() : notices->DoNotify();
}

// --- The start ----------------------------------------------------------------------------------------------

void VelmoBase::Start() {
    if (!init_) throw StateError("VelmoServiceが初期化されていません");
    if (start_) return;
    {
        // Only the progress goes back to zero. processNow_ stays, so a start that failed resumes
        // at the step that threw.
        const std::lock_guard lock(mutex_);
        prgStart_ = {};
    }
    if (!OfflineMode && networkLevel_ >= NETLEVEL_MIDDLE && !WaitForNetwork()) {
        return IApplication::GetCurrentApp().Terminate();
    }
    if (Config::DEBUG) WarnOfBlockedHost(publicHost_);
    while (processNow_ < processList_.size()) {  // only this thread changes them
        // Runs without the lock, as a step may wait for a server. If it throws, processNow_ is not
        // raised and the step is repeated next time.
        RunStartProcess(processList_[processNow_].Name);
        const std::lock_guard lock(mutex_);
        ++processNow_;
    }
}

bool VelmoBase::WaitForNetwork() const {
    constexpr int64_t PAUSE = 500;  // milliseconds
    // Looks before it waits: with a network there is neither question nor pause. After a retry it
    // sleeps half a second, then looks again.
    for (; !CheckNetwork(); JThread::Sleep(PAUSE)) {
        if (!HttpObject::AskRetry(HttpObject::Trouble::NoNetwork)) return false;
    }
    return true;
}

void VelmoBase::RunStartProcess(const std::string& name) {
    if (name == "login") {
        // Retries at the high level in any case, at the middle one only if the network is gone by
        // now, and at the low one never.
        ConnectLogin(false, networkLevel_ == NETLEVEL_HIGH || (networkLevel_ == NETLEVEL_MIDDLE && !CheckNetwork()));
        SetSystemStartProgress(50);
    } else if (name == "applist") {
        UpdateAppList();
        SetSystemStartProgress(100);
    } else if (name == "start") {
        OnStart();
    } else if (name == "end") {
        // Fills this half even if OnStart reported no progress.
        SetOnStartProgress(100);
        start_ = true;
        AnalyticsTracker::DispatchPageView();
    } else {
        // An added step must not bear one of the four names above, or it would never get here.
        OnStartProcess(name);
    }
}

void VelmoBase::AddStartProcess(std::string name, int32_t taskCount, int32_t weight) {
    const std::lock_guard lock(mutex_);
    // Weight comes before the task count in the struct, the other way round than in the
    // parameters.
    processList_.push_back({std::move(name), weight, 0, taskCount});
}

void VelmoBase::RaiseProgress(std::size_t which, int32_t progress) {
    const std::lock_guard lock(mutex_);
    // Progress only rises and stops at 100, so a late, lower report does not move the bar back.
    prgStart_[which] = std::max(prgStart_[which], std::min(progress, 100));
}

int32_t VelmoBase::GetStartProgress() const {
    const std::lock_guard lock(mutex_);
    // Without added steps the two halves are averaged: 100 and 0 give 50.
    if (!processProgressOn_) return (prgStart_[0] + prgStart_[1]) / 2;
    int32_t total = 0, done = 0;
    for (std::size_t i = 0; i < processList_.size(); ++i) {
        const StartProcess& process = processList_[i];
        total += process.Weight;
        if (i < processNow_) done += process.Weight;
        // The current step counts in part. With one added step of weight 5 and 5 tasks, the total
        // is 2+1+1+5+1 = 10; at its TaskIndex 2, done is 4+2 = 6, which gives 60.
        if (i == processNow_) done += Div(process.Weight * process.TaskIndex, process.TaskCount);
    }
    return Div(done * 100, total);
}

}  // namespace library
