/*
 * Keeps the list of score boards and passes their keys to VelmoPlugin, which does the work with
 * the game service. SetData has to fill the list first, since GetKey, GetAllKey and what builds on
 * them read it. A board is asked for by its place in that list, and one that is off yields no key,
 * so no score is sent for it.
 */
#include "library/native/leaderboard.h"

#include "library/io/log.h"
#include "library/io/string_util.h"
#include "library/native/velmo_plugin.h"
#include "library/types/jnumbers.h"

namespace library {

void Leaderboard::SetData(const std::vector<std::string>& leaderboards) {
    leaderboardDatas_.clear();
    for (const std::string& text : leaderboards) {
        // Fields missing at the end keep their defaults: "3", a tab and "abc" make a board that is
        // on and has no title.
        const std::vector<std::string> parts = StringUtil::Split(text, "\t");
        LeaderboardData data;
        if (!parts.empty()) data.id_ = JInteger::ParseInt(parts[0]);
        if (parts.size() > 1) data.key_ = parts[1];
        if (parts.size() > 2) data.enable_ = JInteger::ParseInt(parts[2]) != 0;
        if (parts.size() > 3) data.title_ = parts[3];
        leaderboardDatas_.push_back(std::move(data));
    }
}

std::string Leaderboard::GetKey(int32_t leaderboardId) {
    const std::size_t count = leaderboardDatas_.size();
    const std::string id = std::to_string(leaderboardId);
    // The reason for a number out of range is made ahead, and replaced below if the board exists
    // but is off. Number 7 among 5 boards logs "Array Over(7/5)".
    std::string reason = count == 0 ? "Not Set Data" : "Array Over(" + id + "/" + std::to_string(count) + ")";
    if (leaderboardId >= 0 && static_cast<std::size_t>(leaderboardId) < count) {
        // The number is an index here; the id_ that SetData read from the text is not compared.
        const LeaderboardData& data = leaderboardDatas_[static_cast<std::size_t>(leaderboardId)];
        if (data.enable_) return data.key_;
        reason = "Flag Disable";
    }
    Log::Info("Leaderboard.GetKey( " + id + " )    [ERROR]" + reason);
    return "";
}

// The first board alone has no line before it, also when a later one comes first.
std::string Leaderboard::GetAllKey() {
    std::string keys;
    for (const LeaderboardData& data : leaderboardDatas_) {
        if (data.key_.empty() || !data.enable_) continue;
        if (&data != &leaderboardDatas_.front()) keys += '|';
        keys += data.key_;
    }
    return keys;
}

bool Leaderboard::IsLogin() { return VelmoPlugin::IsAuthenticateNativeUser(); }

void Leaderboard::Show() { VelmoPlugin::ShowScores(); }

bool Leaderboard::StartRankingLoad() {
    const std::string keys = GetAllKey();
    Log::Info("StartRankingLoad(" + keys + ")");
    if (!keys.empty()) VelmoPlugin::StartRankingLoad(keys);
    return !keys.empty();
}

int32_t Leaderboard::IsEndRankingLoad() { return VelmoPlugin::IsEndRankingLoad(); }

std::string Leaderboard::GetResultRankingLoad() { return VelmoPlugin::GetResultRankingLoad(); }

void Leaderboard::Send(int32_t leaderboardId, int64_t score) {
    const std::string key = GetKey(leaderboardId);
    // GetKey has logged why by now, except for a board that is on but has an empty key, which ends
    // here silently.
    if (key.empty()) return;
    Log::Info("Leaderboard.SendS( " + key + " / " + std::to_string(score) + " )");
    VelmoPlugin::SendScore(key, score);
}

}  // namespace library
