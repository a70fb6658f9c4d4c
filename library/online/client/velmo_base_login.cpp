// Signing in, the counters that tell the maker how the game is used, and the server's time.
#include <algorithm>
#include <utility>

#include "library/io/log.h"
#include "library/io/string_util.h"
#include "library/io/system/clock_time.h"
#include "library/io/system/jsystem.h"
#include "library/online/client/velmo_base.h"
#include "library/online/service_settings.h"
#include "library/online/transport/http.h"
#include "library/types/jdate.h"
#include "library/types/jnumbers.h"
#include "library/types/scope_exit.h"
#include "library/types/text.h"

namespace library {

namespace {

// Signs the player in, takes over what the server says about him, and passes usage counts and the
// time between game and server. ConnectLogin asks through CgiLogin, hands the lines to
// TakeLoginReply, saves, and then sets login_, without which ConnectAccessCounter sends nothing.
// Ids, arguments, counters and the process list are changed here under mutex_, and SendCounters
// lets go of it before its request.
constexpr int32_t CLOCK_PRECISION = 10;     // milliseconds
constexpr std::size_t MOST_COUNTERS = 127;  // their number is saved in a signed byte

// The game's clock runs on from it, and what that shows is in every save: at the calendar's ends none could be read.
int64_t ReadTime(std::string_view text) {
    constexpr int64_t CENTURY = int64_t{36'525} * 24 * 60 * 60 * 1000;
    const int64_t time = JLong::ParseLong(Trim(text));
    if (time < 0) throw FormatError("no time: " + std::string(text));
    // The date itself is not kept; it is made to have both the time and the time a century on
    // tried before the clock takes it.
    JDate(time).SetTime(time + CENTURY);
    return time;
}

// The gap before LINE_ARGUMENTS is a line that is not read here. The arguments may be missing; the
// lines up to the package must be there.
enum LoginLine { LINE_VERSION, LINE_TIME, LINE_USER, LINE_FRIEND, LINE_PACKAGE, LINE_ARGUMENTS = 6 };

}  // namespace

bool VelmoBase::ConnectLogin(bool enforce, bool retry) {
    if (!OfflineMode) {
        std::vector<std::string> lines;
        try {
            const ScopeExit restore([before = Http::IsRetryEnable] { Http::IsRetryEnable = before; });
            // Or-ed in, so that retries already switched on stay on; the old value returns even
            // when the request throws.
            Http::IsRetryEnable |= retry;
            lines = CgiLogin(GetUserId(), Country(), PackageName());
        } catch (const std::exception& error) {
            // At the high level a failure goes to the caller, at the middle one when the network
            // check fails too; otherwise it is logged and gives false. A reply that cannot be read
            // throws in TakeLoginReply, whatever enforce says.
            if (enforce || networkLevel_ == NETLEVEL_HIGH || (networkLevel_ == NETLEVEL_MIDDLE && !CheckNetwork()))
                throw;
            Log::Info("Signing in", error);
            return false;
        }
        SetLoginStep(1);
        TakeLoginReply(lines);
    }
    if (accountType_ == ACCOUNT_UNKNOWN) {
        accountType_ = ServiceSettings::IsDevelopmentRun() ? ACCOUNT_DEVELOPMENT : ACCOUNT_PRODUCTION;
    }
    Save();
    login_ = true;
    if (!OfflineMode) Connected();
    SetLoginStep(2);
    return true;
}

std::vector<std::string> VelmoBase::CgiLogin(const std::string& userid, const std::string& c, const std::string& pkg) {
    if (OfflineMode) return {};
    std::string cgi = "login.php" + MakeQuery("userid", userid) + MakeQuery("c", c) + MakeQuery("pkg", pkg);
    Body body;
    OnPreConnection(cgi, body);
    const Bytes reply = HttpConnect(MakeUrl(cgi, body), body, Reply::Checked).front();
    OnPostConnection(cgi, body, reply);
    return StringUtil::Split(ReplyText(reply), "\n");
}

// All is read before anything is taken: a reply that was cut off must not cost the player his id.
void VelmoBase::TakeLoginReply(const std::vector<std::string>& lines) {
    const auto line = [&](int index) -> const std::string& { return At(lines, index); };
    const int32_t version = JInteger::ParseInt(line(LINE_VERSION)), package = JInteger::ParseInt(line(LINE_PACKAGE));
    const int64_t time = ReadTime(line(LINE_TIME));
    const std::string &user = line(LINE_USER), &friend_id = line(LINE_FRIEND);
    latestVersion_ = version;
    pkgId_ = package;
    {
        const std::lock_guard lock(mutex_);
        // An empty id in the reply leaves the known one in place.
        if (!user.empty()) userId_ = user;
        if (!friend_id.empty()) friendId_ = friend_id;
        if (lines.size() > LINE_ARGUMENTS) arguments_ = StringUtil::Split(line(LINE_ARGUMENTS), ",");
    }
    ClockTime::SetTime(time, CLOCK_PRECISION);
}

void VelmoBase::SetLoginStep(int32_t step) {
    SetSystemStartProgress(step * 25);
    const std::lock_guard lock(mutex_);
    if (processNow_ < processList_.size() && processList_[processNow_].Name == "login")
        processList_[processNow_].TaskIndex = step;
}

// --- Counters -----------------------------------------------------------------------------------------------

void VelmoBase::AccessCounter(int32_t type, const std::string& name, int64_t up, bool save) {
    {
        const std::lock_guard lock(mutex_);
        // A type other than common counts as user.
        Counters& counters = counters_[type == ACCESSCOUNT_COMMON ? ACCESSCOUNT_COMMON : ACCESSCOUNT_USER];
        if (const auto found = std::ranges::find(counters, name, &AccessCount::name_); found != counters.end()) {
            found->value_ += up;
        } else if (counters.size() < MOST_COUNTERS) {
            // Reached while there is room: with 127 names in the list a new one is dropped, though
            // known ones go on counting.
            counters.push_back({name, up});
        }
    }
    if (save) TrySave();
}

void VelmoBase::ConnectAccessCounter() {
    if (!login_ || OfflineMode) return;
    SendCounters(ACCESSCOUNT_COMMON, "counter.php", MakeQuery("pkg", PackageName()));
    SendCounters(ACCESSCOUNT_USER, "user_counter.php", "");
}

void VelmoBase::SendCounters(int32_t type, const std::string& cgi, const std::string& more) {
    Counters sent;
    {
        const std::lock_guard lock(mutex_);
        // Taken out under the lock, so that what is counted during the request goes into a fresh
        // list.
        sent = std::exchange(At(counters_, type), {});
    }
    if (sent.empty()) return;
    std::string values;
    // The sign parts name and amount: 3 and -1 give start+3,quit-1, as to_string brings the minus
    // itself.
    for (const auto& [name, value] : sent)
        values += (values.empty() ? "" : ",") + name + (value >= 0 ? "+" : "") + std::to_string(value);
    try {
        HttpConnect(MakeUrl(cgi + MakeQuery("values", values) + more), std::nullopt, Reply::Checked);
    } catch (...) {  // on top of what was counted meanwhile
        for (const auto& [name, value] : sent) AccessCounter(type, name, value, false);
        throw;
    }
    // Written now, or the counts just sent could be loaded and sent again after a restart.
    Save();
}

// --- Time and version ---------------------------------------------------------------------------------------

std::string VelmoBase::CgiTime() {
    if (OfflineMode) return std::to_string(JSystem::CurrentTimeMillis());
    return ReplyText(HttpConnect(MakeUrl("time.php"), std::nullopt, Reply::Checked).front());
}

// Goes through the same check as the time in the login reply; offline it is the time of the
// device.
void VelmoBase::ConnectTime() { ClockTime::SetTime(ReadTime(CgiTime()), CLOCK_PRECISION); }

std::string VelmoBase::CgiVersion() {
    return OfflineMode ? "100" : ReplyText(HttpConnect(MakeUrl("version.php"), std::nullopt, Reply::Checked).front());
}

void VelmoBase::ConnectVersion() { latestVersion_ = JInteger::ParseInt(Trim(CgiVersion())); }

}  // namespace library
