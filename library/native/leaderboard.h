// Score boards of a phone's game service. Main thread only, but for the two questions while ranks are loaded.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace library {

struct LeaderboardData {
    int32_t id_ = 0;
    std::string key_;  // what the service calls it
    std::string title_;
    int32_t score_ = 0, ranking_ = 0;
    int64_t date_ = -1;
    bool enable_ = true;
};

class Leaderboard {
public:
    Leaderboard() = delete;

    // How the loading of ranks stands. More than 0: there are some.
    static constexpr int32_t RESULT_CONNECTING = -1;
    static constexpr int32_t RESULT_ERROR = -2;
    static constexpr int32_t RESULT_ERROR_OS = -3;      // the device is too old
    static constexpr int32_t RESULT_ERROR_NODATA = -4;  // the player has sent no score
    static constexpr int32_t RESULT_ERROR_CLOSE = -5;   // the board is not open now

    static void SetData(const std::vector<std::string>& leaderboards);            // number, key, 0 if it is off, title
    static std::vector<LeaderboardData>& GetData() { return leaderboardDatas_; }  // empty: there are none
    static std::string GetKey(int32_t leaderboardId);  // "": not known or off, which is logged
    static std::string GetAllKey();                    // of those that are on, with "|" between them

    static bool IsLogin();
    static void Show();
    static bool StartRankingLoad();  // false: there is no board
    static int32_t IsEndRankingLoad();
    static std::string GetResultRankingLoad();  // for the player
    static void Send(int32_t leaderboardId, int64_t score);

private:
    static inline std::vector<LeaderboardData> leaderboardDatas_;
};

}  // namespace library
