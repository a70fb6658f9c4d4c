#include "library/online/analytics_tracker.h"

#include <array>
#include <cctype>
#include <cstdio>
#include <deque>
#include <mutex>
#include <utility>

#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/string_util.h"
#include "library/io/system/clock_time.h"
#include "library/io/system/jthread.h"
#include "library/native/velmo_plugin.h"
#include "library/online/random_id.h"
#include "library/online/service_settings.h"
#include "library/online/transport/http_object.h"
#include "library/types/jnumbers.h"
#include "library/types/jrandom.h"
#include "library/types/scope_exit.h"
#include "library/types/text/jlocale.h"

namespace library {

namespace {

constexpr std::string_view ANALYTICS_KEY = "_AnalyticsTracker";

struct AnalyticsData {
    std::string Url;
    int32_t Retry = 0;
    int64_t Date = 0;
};

struct Tracker {
    std::mutex mutex;
    std::deque<AnalyticsData> hits;  // the oldest first
    bool is_set_up = false, is_sending = false;

    // Under the lock. A hit that cannot be kept is of little worth.
    void Save() const {
        std::string text = "1";
        for (const AnalyticsData& hit : hits)
            text += (text.size() > 1 ? "\n" : "") + StringUtil::Join("\t", hit.Url, hit.Retry, hit.Date);
        try {
            PlayerPrefs::SetString(ANALYTICS_KEY, text);
            PlayerPrefs::Save();
        } catch (const std::exception& error) { Log::Info("Saving page views", error); }
    }
};

Tracker& TheTracker() {
    static Tracker* const tracker = new Tracker;  // its thread may outlive the statics
    return *tracker;
}

std::string EscapeForAnalytics(std::string_view text) {
    std::string escaped;
    for (const unsigned char c : text) {
        std::array<char, 4> code{static_cast<char>(c)};
        const bool is_plain = (c < 0x80 && std::isalnum(c)) || c == '-' || c == '.' || c == '_' || c == '~';
        if (!is_plain) std::snprintf(code.data(), code.size(), "%%%02X", c);
        escaped += code.data();
    }
    return escaped;
}

std::string MakeClientId() {
    std::string id = MakeRandomId(32);
    for (const std::size_t at : {20, 16, 12, 8}) id.insert(at, "-");
    return id;
}

std::deque<AnalyticsData> ReadHits(std::string_view stored) {
    std::deque<AnalyticsData> hits;
    try {
        for (const std::string& line : StringUtil::Split(stored.substr(1), "\n", true)) {
            const std::vector<std::string> cells = StringUtil::Split(line, "\t");
            hits.push_back({At(cells, 0), JInteger::ParseInt(At(cells, 1)), JLong::ParseLong(At(cells, 2))});
        }
    } catch (const Error& error) { Log::Info(ANALYTICS_KEY, error); }
    return hits;
}

void TrackInstallation() {
    const std::string& id = ServiceSettings::Get().install_tracking_id;
    if (const std::string referrer = VelmoPlugin::GetInstallReferrer(std::nullopt).value_or(""); !referrer.empty()) {
        AnalyticsTracker::TrackPageView(true, id, std::array<std::string, 2>{"referrer", referrer});
    } else if (!Config::NEXA_EDITOR && !Config::DEBUG && Config::APPLI_TYPE == Config::APPLITYPE_ANDROID) {
        AnalyticsTracker::TrackPageView(true, id,
                                        std::array<std::string, 2>{"noreferrer", JLocale::GetDefault().ToString()});
    }
}

// False: there is none, or it failed.
bool SendFirstHit(Tracker& tracker) {
    std::unique_lock lock(tracker.mutex);
    if (tracker.hits.empty()) return false;
    const std::string url = tracker.hits.front().Url;
    lock.unlock();
    bool is_sent = true;
    try {
        HttpObject(false).Connect(url, std::nullopt, Reply::Raw);
    } catch (const std::exception& error) {
        Log::Info("A page view", error);
        is_sent = false;
    }
    lock.lock();
    if (tracker.hits.empty()) return false;
    is_sent ? tracker.hits.pop_front() : void(++tracker.hits.front().Retry);
    tracker.Save();
    return is_sent;
}

}  // namespace

void AnalyticsTracker::Setup() {
    Tracker& tracker = TheTracker();
    const bool has_service = !ServiceSettings::Get().analytics.empty();
    const std::string stored = has_service ? PlayerPrefs::GetString(ANALYTICS_KEY) : "";
    {
        const std::lock_guard lock(tracker.mutex);
        tracker.is_set_up = has_service;
        if (!has_service) return;
        tracker.hits = ReadHits(stored.empty() ? "1" : stored);
        tracker.Save();
    }
    if (stored.empty()) TrackInstallation();
    DispatchPageView();
}

void AnalyticsTracker::TrackPageView(bool packageName, std::string_view id, std::span<const std::string> path) {
    Tracker& tracker = TheTracker();
    if (const std::lock_guard lock(tracker.mutex); !tracker.is_set_up) return;
    const ServiceSettings& settings = ServiceSettings::Get();
    const std::string package = VelmoPlugin::GetPackageName();
    std::string page = StringUtil::Join("/", std::vector(path.begin(), path.end()));
    if (!page.starts_with('/')) page.insert(0, "/");
    if (packageName) page.insert(0, "/" + package);
    std::string url = settings.analytics + "collect?&v=1&tid=" + std::string(id) + "&cid=" + MakeClientId() +
                      "&t=pageview&dl=" + EscapeForAnalytics(settings.portal) +
                      "&an=" + package.substr(package.rfind('.') + 1) + "&dp=" + EscapeForAnalytics(page);
    url += "&z=" + std::to_string(JRandom().NextInt() & INT32_MAX);
    const int64_t now = ClockTime::GetTime();
    const std::lock_guard lock(tracker.mutex);
    tracker.hits.push_back({std::move(url), 0, now});
    tracker.Save();
}

void AnalyticsTracker::DispatchPageView() {
    Tracker& tracker = TheTracker();
    {
        const std::lock_guard lock(tracker.mutex);
        if (!tracker.is_set_up || tracker.hits.empty() || Config::NEXA_EDITOR ||
            std::exchange(tracker.is_sending, true))
            return;
    }
    JThread([&tracker] {
        const ScopeExit end([&] {
            const std::lock_guard lock(tracker.mutex);
            tracker.is_sending = false;
        });
        while (SendFirstHit(tracker)) {}
    }).Start();
}

}  // namespace library
