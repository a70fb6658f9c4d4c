// A copy of the player's saves on the backup server. What is due and when it was done is kept in the settings, in seconds.
#include <algorithm>
#include <utility>

#include "library/io/codecs/compressor.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/system/clock_time.h"
#include "library/io/system/jthread.h"
#include "library/online/client/velmo_base.h"
#include "library/online/service_settings.h"
#include "library/types/jrandom.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

// Decides when the player's saves are due, gathers them through a callback and sends them from a
// thread of their own. UpdateBackupReserve turns a passed interval into a saved reservation and
// starts RunBackup for it; BackupUpload clears the reservation once the upload has gone through.
// The flag isBackingUp_ keeps a second thread from starting, also during the pause after an
// attempt. Nothing begins before SetBackupMethod has been given a callback. Compress and Expand
// share the mark that tells packed data from plain.
constexpr std::string_view BACKUP_AUTO = "BACKUP_AUTO", BACKUP_RESERVE = "BACKUP_RESERVE",
                           BACKUP_LASTTIME = "BACKUP_LASTTIME", BACKUP_INTERVAL = "BACKUP_INTERVAL",
                           BACKUP_LASTDATE = "BACKUP_LASTDATE";
constexpr std::array<uint8_t, 3> ZIP_MARK = {'Z', 'I', 'P'};
constexpr int64_t BACKUP_MINUTE = 60'000;

int32_t NowInSeconds() { return static_cast<int32_t>(ClockTime::GetTime() / 1000); }

void StoreSetting(std::string_view key, int32_t value) {
    PlayerPrefs::SetInt(key, value);
    PlayerPrefs::Save();
}

// The mark alone, three bytes with nothing behind it, counts as plain data. The size is tested
// first, as first() needs that many bytes.
bool IsZipped(std::span<const uint8_t> data) {
    return data.size() > ZIP_MARK.size() && std::ranges::equal(data.first(ZIP_MARK.size()), ZIP_MARK);
}

void ReserveBackupWhenDue(int32_t usual_interval) {
    const int32_t now = NowInSeconds();
    const int32_t passed = now - PlayerPrefs::GetInt(BACKUP_LASTTIME);
    // Without a start, or with one that lies in the future because the clock was set back, the
    // interval begins anew and nothing is reserved.
    if (!PlayerPrefs::HasKey(BACKUP_LASTTIME) || passed < 0) return StoreSetting(BACKUP_LASTTIME, now);
    if (passed <= PlayerPrefs::GetInt(BACKUP_INTERVAL, usual_interval)) return;
    PlayerPrefs::SetInt(BACKUP_LASTTIME, now);
    // The stored interval serves once; after it the usual one applies unless SetBackupMethod
    // stores another. Both changes are written out by the Save behind BackupUploadReserve.
    PlayerPrefs::DeleteKey(BACKUP_INTERVAL);
    VelmoBase::BackupUploadReserve();
}

}  // namespace

// By chance, so that not all players come at once.
void VelmoBase::SetBackupMethod(BackupDelegate method) {
    constexpr int32_t DAY = 86'400'000;
    SetBackupMethod(std::move(method), 3 * DAY + JRandom().NextInt(4 * DAY));
}

void VelmoBase::SetBackupMethod(BackupDelegate method, int64_t autoBackupInterval) {
    backupMethod_ = std::move(method);
    autoBackupInterval_ = autoBackupInterval;
    // An interval stored in an earlier run stays, or a new draw at each start could put the backup
    // off again and again.
    if (autoBackupInterval > 0 && !PlayerPrefs::HasKey(BACKUP_INTERVAL)) {
        StoreSetting(BACKUP_INTERVAL, static_cast<int32_t>(autoBackupInterval / 1000));
    }
}

bool VelmoBase::IsAutoBackup() { return PlayerPrefs::GetInt(BACKUP_AUTO, 1) == 1; }
void VelmoBase::SetAutoBackup(bool on) { StoreSetting(BACKUP_AUTO, on ? 1 : 0); }
void VelmoBase::BackupUploadReserve() { StoreSetting(BACKUP_RESERVE, 1); }
// Widened before it is multiplied, as present-day seconds times 1000 overflow 32 bits.
int64_t VelmoBase::GetLastBackupTime() { return int64_t{PlayerPrefs::GetInt(BACKUP_LASTDATE)} * 1000; }

void VelmoBase::UpdateBackupReserve() {
    if (isBackingUp_ || !start_ || !backupMethod_) return;
    if (IsAutoBackup() && autoBackupInterval_ > 0)
        ReserveBackupWhenDue(static_cast<int32_t>(autoBackupInterval_ / 1000));
    if (PlayerPrefs::GetInt(BACKUP_RESERVE) != 1) return;
    // Set before the thread starts, so that the next call does not start a second one.
    isBackingUp_ = true;
    JThread([this] { RunBackup(); }).Start();
}

// The backup stays due until it has been made. No other begins while this thread sleeps: that is the pause between two.
void VelmoBase::RunBackup() {
    constexpr std::array PAUSES_AFTER_ERRORS = {5, 10, 30, 60};  // minutes
    const ScopeExit end([this] { isBackingUp_ = false; });
    int64_t pause = BACKUP_MINUTE / 2;
    try {
        if (BackupUpload()) {
            failedBackupCount_ = 0;
            pause = 3 * BACKUP_MINUTE;
        }
    } catch (const std::exception& error) {
        Log::Info("Backup", error);
        // Failures in a row wait 5, 10, 30 and then 60 minutes; the limit of 3 keeps the index
        // inside the table from the fifth on.
        pause = At(PAUSES_AFTER_ERRORS, std::min(failedBackupCount_++, 3)) * BACKUP_MINUTE;
    }
    JThread::Sleep(pause);
}

bool VelmoBase::BackupUpload() {
    Body data;
    try {
        if (backupMethod_) data = backupMethod_();
    } catch (const std::exception& error) { Log::Info("Gathering a backup", error); }
    // A callback that threw ends here too and costs the short pause, while an error from
    // ConnectSaveSet goes up to RunBackup and brings a longer one.
    if (!data) return false;
    ConnectSaveSet(*data);
    PlayerPrefs::DeleteKey(BACKUP_RESERVE);
    PlayerPrefs::SetInt(BACKUP_LASTDATE, NowInSeconds());
    // Restarts the interval after a backup reserved by hand as well, and its Save writes the two
    // changes above.
    StoreSetting(BACKUP_LASTTIME, NowInSeconds());
    Save();
    return true;
}

std::string VelmoBase::ConnectSaveServer() {
    return ReplyText(Connect(ServiceSettings::Get().backup.Current() + "cgi/server.php" +
                             MakeQuery("pid", Config::PID) + MakeQuery("userid", GetUserId())));
}

void VelmoBase::ConnectSaveSet(std::span<const uint8_t> data) {
    const ServiceSettings& settings = ServiceSettings::Get();
    const std::string server = ConnectSaveServer();
    const bool by_second_id = std::ranges::count(settings.second_id_products, Config::PID) > 0;
    Connect((server.empty() ? settings.backup.Current() : "https://" + server + "/") + "cgi/savedata.php" +
                MakeQuery("mode", "set") + MakeQuery("pkg", PackageName()) +
                MakeQuery("userid", by_second_id ? GetNetUserId() : GetUserId()),
            Compress(data, true));
}

// Data that looks compressed is, even where that makes it longer.
Bytes VelmoBase::Compress(std::span<const uint8_t> data, bool verify) {
    Bytes packed = Compressor::Compress(data);
    // Plain data that begins with the mark has to be packed, or Expand would take those bytes for
    // its own mark and try to unpack the rest.
    const bool is_worth_it = packed.size() < data.size() || IsZipped(data);
    if (!is_worth_it || (verify && !std::ranges::equal(Compressor::Expand(packed), data)))
        return {data.begin(), data.end()};
    packed.insert(packed.begin(), ZIP_MARK.begin(), ZIP_MARK.end());
    return packed;
}

Bytes VelmoBase::Expand(std::span<const uint8_t> data) {
    return IsZipped(data) ? Compressor::Expand(data.subspan(ZIP_MARK.size())) : Bytes(data.begin(), data.end());
}

}  // namespace library
