// Awards of a phone's game service, which gets how far the player has come with each. Main thread only.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace library {

struct AchievementData {
    int32_t id_ = 0;
    std::string key_;       // what the service calls it
    int64_t getDate_ = -1;  // when it was unlocked; −1: it is not
};

class Achievement {
public:
    Achievement() = delete;

    static void SetData(const std::vector<std::string>& achievements);            // number, tab, key
    static std::vector<AchievementData>& GetData() { return achievementDatas_; }  // empty: there are none
    static std::string GetKey(int32_t achievementId);                             // "": not known, which is logged
    static int32_t GetUnlockPoint(int32_t achievementId = -1);                    // always 0: that is for trophies

    static bool IsLogin();
    static void Show();
    static void LoadAll();
    static void ResetAll();
    // `progress` from 0 to 100, which unlocks it. With checkOnetime only while it is locked.
    static void Unlock(int32_t achievementId, int32_t progress, bool checkOnetime);

private:
    static inline std::vector<AchievementData> achievementDatas_;
};

}  // namespace library
