// The client of the maker's game service: who the player is there, and every request to it. There is one in a program.
//
// What is named Connect… or Cgi… waits for a server and belongs on a worker; its failures are thrown. Offline, each gives
// its empty answer at once. All else may be called from any thread: the client's own lock is never held during a
// request, a save or a call to the main thread.
#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <exception>
#include <functional>
#include <limits>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "library/online/apps/game_appli.h"
#include "library/online/client/connect_batching.h"
#include "library/online/client/connect_queue.h"
#include "library/online/records/game_data_record.h"
#include "library/online/records/payment_data_record.h"
#include "library/online/transport/http_object.h"
#include "library/types/masked/x_string.h"

namespace library {

class Progress;

// While it lives, its thread's requests go through it, and the player is never asked to try again.
class ConnectObject : public HttpObject {
public:
    ConnectObject();
    ~ConnectObject() override;
    static ConnectObject* OfThisThread();  // null: there is none

private:
    ConnectObject* const outer_;
};

class ITapjoy {
public:
    virtual ~ITapjoy() = default;
    virtual void CallBalance() = 0;  // the offer wall looks what the player has earned
};

class VelmoBase {
public:
    static constexpr int32_t NETLEVEL_LOW = 0;     // goes on without a network
    static constexpr int32_t NETLEVEL_MIDDLE = 1;  // needs a network, but no answer
    static constexpr int32_t NETLEVEL_HIGH = 2;    // needs the service
    static constexpr int32_t ACCESSCOUNT_COMMON = 0, ACCESSCOUNT_USER = 1;

    VelmoBase() = default;
    virtual ~VelmoBase();
    VelmoBase(const VelmoBase&) = delete;
    VelmoBase& operator=(const VelmoBase&) = delete;

    static VelmoBase& GetInstance();  // while there is none, one that saves nothing

    // --- Life (velmo_base.cpp) ---------------------------------------------------------------------------------

    // Once, until Reboot. `data` is what Write returned in an earlier run.
    void Init(int32_t ver, const std::string& devHost, const std::string& pubHost, std::span<const uint8_t> data,
              int32_t networkLevel);
    void Reboot() { init_ = false; }
    void Start();                                     // on a worker; after a failure it goes on where it stopped
    void Reset();                                     // the next Init ignores what was stored
    virtual void Update() { UpdateBackupReserve(); }  // once a frame
    virtual void Finish() { start_ = false; }
    bool IsInit() const { return init_; }
    bool IsStart() const { return start_; }
    bool IsLogin() const { return login_; }

    void AddStartProcess(std::string name, int32_t taskCount = 1) {
        AddStartProcess(std::move(name), taskCount, taskCount);
    }
    void AddStartProcess(std::string name, int32_t taskCount, int32_t weight);
    int32_t GetStartProgress() const;  // per cent
    void SetSystemStartProgress(int32_t progress) { RaiseProgress(0, progress); }
    void SetOnStartProgress(int32_t progress) { RaiseProgress(1, progress); }

    static bool CheckNetwork();
    static void SetOfflineMode(bool offline);
    static inline bool OfflineMode = true;
    static inline bool IsUpdateAppList = true, IsUpdateLineup = true;

    void SetGameState(bool playing);
    bool IsGamePlaying() const { return isPlaying_; }

    // --- Who the player is, and what is saved of it (velmo_base_state.cpp) -------------------------------------

    static std::string PackageName();
    std::string GetUserId() const;  // empty: none
    std::string GetFriendId() const;
    std::string GetNetUserId() const;
    int32_t GetUserIdInt() const;  // −1: none
    int32_t GetFriendIdInt() const;
    bool CheckUserId() const { return !GetUserId().empty(); }
    int32_t GetAppliVersion() const { return appliVersion_; }
    int32_t GetLatestVersion() const { return latestVersion_ != 0 ? latestVersion_.load() : appliVersion_; }
    std::string GetArgument(int32_t index) const;

    // The low 16 bits are kept in the system save, the high ones with a game.
    bool Check(int32_t bits) const { return (flag_ & bits) != 0; }
    void On(int32_t bits) { flag_ |= bits; }

    Bytes Write();  // for the system save; empty before Init
    Bytes WriteGame();
    void LoadGame(std::span<const uint8_t> data);
    void NewGame(bool take);
    virtual void Save() = 0;     // the system save
    virtual void SaveAll() = 0;  // and the game
    virtual void OnSaveGameBegin() {}
    virtual void OnSaveGameEnd() {}
    // Only noted: whoever asks saves by itself in the end.
    void SetReserveSave(bool all) { reserveSave = std::max(reserveSave.load(), all ? 2 : 1); }
    void SetReserveSaveEnable(bool enable) { reserveSaveEnable = enable; }
    std::atomic<int32_t> reserveSave = 0;
    std::atomic<bool> reserveSaveEnable = true;

    // --- Requests (velmo_base_requests.cpp) --------------------------------------------------------------------

    // "&key=value"; empty when the value is.
    static std::string MakeQuery(std::string_view key, std::string value);
    static std::string MakeQuery(std::string_view key, int64_t value) { return MakeQuery(key, std::to_string(value)); }
    // `cgi` is a script with its parameters: "gift.php" + MakeQuery("pw", code).
    std::string MakeUrl(const std::string& cgi, const Body& send = std::nullopt);
    static std::string MakeUrl(VelmoBase* client, int32_t appliVersion, const std::string& userId,
                               const std::string& host, std::string cgi, const Body& send);
    static std::string DecodeUrl(std::string url);

    // Signs in first if need be, and afterwards sends what has been waiting.
    static Bytes Connect(const std::string& cgi, const Body& send = std::nullopt);
    static Blocks Connect(const std::string& cgi, const Body& send, Reply form, bool autoLogin = true);
    Blocks HttpConnect(const std::string& url, const Body& send, Reply form);
    static Bytes SConnect(const std::string& host, const std::string& cgi, const Body& send);
    [[nodiscard]] static ConnectObject ReadyConnection() { return {}; }

    static void ConnectAsync(const std::string& cgi, const Body& send, int32_t count = 2, int32_t day = 1);
    void ExecuteConnectTask();
    int32_t GetAsyncConnectNum() const { return connectTasks_.Count(); }

    // --- Signing in and counting (velmo_base_login.cpp) --------------------------------------------------------

    virtual bool ConnectLogin(bool enforce, bool retry);  // false: it failed, and the network level allows that
    std::vector<std::string> CgiLogin(const std::string& userid, const std::string& c, const std::string& pkg);
    void AccessCounter(int32_t type, const std::string& name, int64_t up = 1, bool save = true);
    virtual void ConnectAccessCounter();
    std::string CgiTime();
    void ConnectTime();
    std::string CgiVersion();

    // --- The players' records on the server (velmo_base_game_data.cpp) -----------------------------------------

    using Records = std::vector<GameDataRecord>;
    static constexpr int64_t NO_VALUE = std::numeric_limits<int64_t>::min();
    struct Search {  // an empty text leaves the choice to the server
        std::string tbname, get, where, order, column;
        int64_t value = NO_VALUE, low = 0, high = 0;
        std::string count;
        int32_t logic = 0;
    };
    struct Ranking {
        std::string tbname, friendId, get, where, column, top = "0";
        bool self = false;
        std::string order = "DESC";
    };
    GameDataRecord ConnectGameData(const GameDataRecord& record, const std::string& tbname = "");
    Records ConnectGameData(const Records& records, const std::string& tbname = "");
    static std::string CorrectGetGameData(std::string_view get);
    static std::string CorrectWhereGameData(std::string_view where);

    // --- Backups (velmo_base_backup.cpp) -----------------------------------------------------------------------

    using BackupDelegate = std::function<Body()>;  // called on a worker; none: there is nothing to back up
    void SetBackupMethod(BackupDelegate method);   // every three to seven days
    void SetBackupMethod(BackupDelegate method, int64_t autoBackupInterval);
    static bool IsAutoBackup();
    static void BackupUploadReserve();
    bool BackupUpload();
    std::string ConnectSaveServer();
    void ConnectSaveSet(std::span<const uint8_t> data);
    static Bytes Compress(std::span<const uint8_t> data, bool verify);
    static Bytes Expand(std::span<const uint8_t> data);

    // --- Paid coins (velmo_base_payment.cpp) -------------------------------------------------------------------

    static constexpr int32_t PAY_MODE_GET = 1, PAY_MODE_ADD = 2, PAY_MODE_USE = 3;
    static constexpr int32_t PAY_FAILED = -1, PAY_QUEUED = 0, PAY_CONFIRMED = 1;
    using Payments = std::vector<PaymentDataRecord>;
    struct CoinChange {
        int64_t time, change;
    };
    int32_t ConnectPaymemtMoney(int32_t mode, const Payments& records, bool async);
    // What cannot be booked now is queued and saved. True: it was booked, or `async` asked for no more.
    bool AddPaymentMoney(const std::string& product_id, const std::string& order_code, const std::string& purchaseToken,
                         int32_t amount, int32_t action, bool async);
    bool UsePaymentMoney(int32_t use_amount, int32_t action, bool async = false);
    bool UsePaymentMoney(const Payments& payList, bool async);
    int32_t GetPaymentMoney();  // the balance, or PAY_FAILED
    std::string GetPaymentHost() const;
    bool ConnectCoinLog(const Bytes& body, bool async);

    // --- Moving a save to the support or to another device (velmo_base_transfer.cpp) ---------------------------

    static constexpr int32_t MIGRATION_NONE = -1, MIGRATION_START = 0, MIGRATION_COMPLETE = 1;
    struct SpTask {
        std::string File;
        Bytes Data;
        int32_t Position;
    };
    virtual bool HasSupport() const;  // somebody to send them to
    virtual void SpOut(Progress& progress, std::span<const uint8_t> data, const std::string& name,
                       const std::string& information, const std::exception_ptr& error);
    virtual Bytes SpIn(Progress& progress, const std::string& code);  // empty: nothing is stored under it
    // When what was stored is safe on this device: until then the server may have the only one.
    virtual void SpDelete(const std::string& code);
    std::vector<SpTask> MakeSendDataTask(std::span<const uint8_t> data, const std::string& information,
                                         const std::exception_ptr& error) const;
    static std::string URL_SP();

    // --- Gifts, messages, language packs, other apps (velmo_base_services.cpp) ---------------------------------

    virtual std::vector<std::string> ConnectGift(const std::string& pw);
    void ConnectNotificationRegist(const std::string& gcmId);
    void ConnectNotificationSend(const std::string& friendId, const std::string& text, const std::string& key);
    bool ConnectUser(const std::string& operation_mode, const std::string& other);
    bool ConnectLangPackCheck(const std::string& file, int32_t ver, int32_t hash);  // true: the server wants it
    void ConnectLangPackSet(const std::string& file, int32_t ver, int32_t hash, const std::string& data);
    Blocks ConnectLangPackLib();
    Blocks ConnectLangPackLib(const std::string& fromLang, const std::string& toLang);
    void ConnectLangPackWeb(const std::string& file, const std::string& copyFile);
    std::string GetCommonServer() const;
    static ITapjoy* GetTapjoy() { return tapjoy_; }  // null: there is no offer wall

    std::vector<GameAppli> GetAppList(bool languageOnly, bool releaseOnly);
    Body ConnectAppList(int32_t localFileDate);
    Blocks ConnectLineupList(const std::string& time);  // none: it has not changed
    Blocks ConnectLineupImage(const std::string& files);

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    void Restart(const std::string& userId = "");
    int32_t GetNetUserIdInt() const;
    bool CheckFriendId() const { return !GetFriendId().empty(); }
    bool CheckNetUserId() const { return !GetNetUserId().empty(); }
    int32_t GetPackageId() const { return pkgId_; }
    int32_t GetStartCount() const { return startCount_; }
    int32_t GetArgumentsNum() const;  // what the server tells all players
    void Off(int32_t bits) { flag_ &= ~bits; }
    static std::string Encode(std::string_view text);  // for developers, who hide a text in the source so
    static std::string Decode(std::span<const uint8_t> values);
    void ConnectVersion();
    std::vector<int32_t> ConnectGameDataNumbers(const std::string& tbname = "");
    Records ConnectGameDataSearch(Search search);
    Body ConnectRegistScore(const std::string& m, const std::string& s, const std::string& r, const std::string& all);
    Body ConnectGetScore(const std::string& m);
    Body ConnectRanking(const std::string& m, const std::string& r, const std::string& p);
    std::vector<std::string> GetPaymentResponses() const;
    void SendCoinLog(std::span<const CoinChange> log, bool async);
    std::optional<std::string> ConnectMigrationStart(const Bytes& data);
    int64_t ConnectMigrationCheck(const std::string& pw, int64_t backUserid);
    int32_t ConnectMigrationComplete(const std::string& pw);
    int32_t ConnectMigrationCancel(const std::string& pw);
    int32_t ConnectMigrationState(const std::string& pw);
    void SetNetUserId(const std::string& id);
    int32_t GetArgumentInt(int32_t index) const;
    void SetLogLevel(const std::string& cgi, int32_t send, int32_t recv, int32_t query);  // −1: as usual
    void StartConnectBatching(const std::vector<std::string>& extCgiList);
    void EndConnectBatching() { batching_.End(); }
    std::array<Records, 2> ConnectGameDataRanking(const Ranking& ranking);  // the best, and those around the player
    static void SetAutoBackup(bool on);
    static int64_t GetLastBackupTime();
    Body ConnectMigrationRead(const std::string& pw);
    static void SetTapjoy(ITapjoy* tapjoy) { tapjoy_ = tapjoy; }

protected:
    static inline std::atomic<VelmoBase*> instance_ = nullptr;

    virtual void OnInit() {}  // adds start processes
    virtual void OnStart() {}
    virtual void OnStartProcess(const std::string& /*processName*/) {}  // one of those that OnInit added
    virtual void OnLoad(InputStream& /*stream*/) {}
    virtual void OnWrite(OutputStream& /*stream*/) {}
    virtual void OnNewGame(bool /*take*/) {}
    virtual void OnLoadGame(InputStream& /*stream*/) {}
    virtual void OnWriteGame(OutputStream& /*stream*/) {}
    virtual void Connected();  // a request has got through: a good moment for those that wait
    virtual std::string Proc_changeUrl(std::string url, const std::string& /*cgi*/) { return url; }
    virtual void OnPreConnection(std::string& /*url*/, Body& /*send*/) {}  // of signing in
    virtual void OnPostConnection(const std::string& /*url*/, const Body& /*send*/, const Bytes& /*recv*/) {}

    static std::string Country();

private:
    enum AccountType : int32_t { ACCOUNT_UNKNOWN = -1, ACCOUNT_DEVELOPMENT = 0, ACCOUNT_PRODUCTION = 1 };
    struct StartProcess {
        std::string Name;
        int32_t Weight, TaskIndex, TaskCount;
    };
    struct AccessCount {
        std::string name_;
        int64_t value_;
    };
    using Counters = std::vector<AccessCount>;

    bool ChooseServer();  // false: the developer would rather end the program
    bool IsDevelopmentAccount() const;
    static std::string AddressOf(std::string host);
    bool IsOwnServer(const std::string& url) const;  // one that the settings name
    bool WaitForNetwork() const;
    void RunStartProcess(const std::string& name);
    void RaiseProgress(std::size_t which, int32_t progress);
    void SetLoginStep(int32_t step);
    void TakeLoginReply(const std::vector<std::string>& lines);
    void Load(std::span<const uint8_t> data);
    void TrySave();
    void SendCounters(int32_t type, const std::string& cgi, const std::string& more);
    int32_t GetLogLevel(const std::string& cgi) const;
    void UpdateBackupReserve();
    void RunBackup();
    int32_t SendPayment(int32_t mode, const Bytes& body);
    bool BookPayment(int32_t mode, const Payments& records, bool async);
    void LoadAppList();
    void UpdateAppList();

    static inline std::atomic<ITapjoy*> tapjoy_ = nullptr;

    std::atomic<bool> init_ = false, start_ = false, login_ = false, isPlaying_ = false;
    std::atomic<int32_t> flag_ = 0, pkgId_ = -1, latestVersion_ = 0, accountType_ = ACCOUNT_UNKNOWN;
    std::atomic<int64_t> lastCoinTime_ = 0;  // of the newest change that a coin log has told of

    // As Init left them.
    int32_t appliVersion_ = 0, networkLevel_ = NETLEVEL_LOW, startCount_ = 0;
    int64_t reserved_ = 0;
    std::string publicHost_, developHost_, host_;

    mutable std::mutex mutex_;  // of this group
    XString userId_, friendId_, netUserId_;
    std::string gcmId_;
    std::vector<std::string> arguments_, paymentResponses_;
    std::array<Counters, 2> counters_;  // by type
    std::map<std::string, int32_t> cgiLogLevel_;
    std::vector<StartProcess> processList_;
    std::size_t processNow_ = 0;
    bool processProgressOn_ = false;
    std::array<int32_t, 2> prgStart_{};
    AppList appList_;

    ConnectQueue connectTasks_;
    ConnectBatching batching_;

    BackupDelegate backupMethod_;
    int64_t autoBackupInterval_ = 0;  // milliseconds
    int32_t failedBackupCount_ = 0;
    std::atomic<bool> isBackingUp_ = false;
};

}  // namespace library
