// The game's awards as consoles and PC shops want them: numbered, with a grade that gives points. On a phone
// nothing is ever unlocked. Main thread only.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace library {

struct TrophyData {
    int32_t id_ = 0;
    int32_t grade_ = 0;
    bool hide_ = false;
    std::string title_, explain_;
    int64_t getDate_ = -1;  // when it was unlocked; −1: it is not

    static TrophyData FromText(std::string_view text);  // its fields, with tabs between them
};

class Trophy {
public:
    Trophy() = delete;

    static constexpr int32_t TROPHY_GRADE_BRONZE = 0;
    static constexpr int32_t TROPHY_GRADE_SILVER = 1;
    static constexpr int32_t TROPHY_GRADE_GOLD = 2;
    static constexpr int32_t TROPHY_GRADE_PLATINUM = 3;
    static constexpr int32_t TROPHY_GRADE_MAX = 4;

    static int32_t LimitNum();
    static bool IsEnable();

    static void Initialise() {}
    static void Clear() {}
    static void Lock(int32_t /*trophyId*/) {}

    static void SetData(int32_t trophyMax);  // so many, all locked
    static std::vector<TrophyData>& GetData() { return trophyDatas_; }

    static void Unlock(int32_t trophyId, bool checkOnetime);
    static bool IsUnlock(int32_t trophyId);
    static int32_t GetGradePoint(int32_t grade);

    // What the shop calls them.
    static void StartAchievementSystem(const std::vector<std::string>& achievementIds);
    static std::optional<std::string> GetAchievementId(int32_t trophyId);
    static int32_t GetAchievementIndex(std::string_view id);  // −1: none is called so

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    static void Terminate() {}
    static void Update() {}
    static void SetPoints(const std::vector<int32_t>& points);  // of the four grades
    static bool shouldUnlock(int32_t trophyId) { return IsEnable() && !IsUnlock(trophyId); }
    static int32_t GetUnlockPoint();
    static int32_t GetUnlockPoint(int32_t trophyId);

private:
    static bool HasData(std::string_view operation, int32_t trophyId);

    static inline std::array<int32_t, TROPHY_GRADE_MAX> trophyPoints_ = {3, 6, 18, 36};
    static inline std::vector<TrophyData> trophyDatas_;
    static inline std::array<std::string, 100> achievementIds_;
};

}  // namespace library
