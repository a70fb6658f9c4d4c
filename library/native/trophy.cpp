/*
 * Keeps the game's trophies in memory: when each was unlocked, what its grade is worth and which
 * achievement id belongs to it. SetData has to make the list before trophies can be unlocked or
 * counted; until then these calls log an error and change nothing. A trophy's id is its index in
 * the list, and unlocking means that getDate_ is no longer -1. The platform sets how many trophies
 * there can be and whether unlocking works at all.
 */
#include "library/native/trophy.h"

#include <algorithm>

#include "library/io/config.h"
#include "library/io/system/jsystem.h"
#include "library/io/log.h"
#include "library/io/string_util.h"
#include "library/types/errors.h"
#include "library/types/jnumbers.h"
#include "library/types/numbers.h"

namespace library {

TrophyData TrophyData::FromText(std::string_view text) {
    const std::vector<std::string> parts = StringUtil::Split(text, "\t");
    TrophyData data;
    if (!parts.empty()) data.id_ = JInteger::ParseInt(parts[0]);
    // An id alone is a valid text; the other fields then keep their defaults. Later fields may be
    // missing too, from the end on.
    if (parts.size() < 2) return data;
    data.grade_ = JInteger::ParseInt(parts[1]);
    if (parts.size() > 2) data.hide_ = parts[2] == "1";
    if (parts.size() > 3) data.title_ = parts[3];
    if (parts.size() > 4) data.explain_ = parts[4];
    return data;
}

int32_t Trophy::LimitNum() { return Config::IsPS4() ? 128 : Config::IsXbox() ? 10 : 100; }

bool Trophy::IsEnable() {
    return Config::Platform() == Config::Platforms::PS4 || Config::Platform() == Config::Platforms::x86;
}

bool Trophy::HasData(std::string_view operation, int32_t trophyId) {
    if (!trophyDatas_.empty()) return true;
    Log::Info("Trophy." + std::string(operation) + "(" + std::to_string(trophyId) + ")    [ERROR]Not Set Data");
    return false;
}

void Trophy::SetData(int32_t trophyMax) {
    // A count below 1 leaves the present list as it is. Any other replaces each entry, dates of
    // unlocking included, and is cut to the platform's limit: 150 gives 128 on PS4.
    if (trophyMax < 1) return;
    trophyDatas_.assign(static_cast<std::size_t>(std::min(trophyMax, LimitNum())), {});
    for (std::size_t i = 0; i < trophyDatas_.size(); ++i) trophyDatas_[i].id_ = static_cast<int32_t>(i);
}

void Trophy::SetPoints(const std::vector<int32_t>& points) {
    // The points are taken all together or not at all; with another count the old ones stay.
    if (points.size() == trophyPoints_.size()) std::ranges::copy(points, trophyPoints_.begin());
    else Log::Info("Trophy.SetPoints[ERROR]    points.Length = " + std::to_string(points.size()) + "(MISMATCH)");
}

void Trophy::Unlock(int32_t trophyId, bool checkOnetime) {
    // HasData stands last because it logs: an id past the limit or a platform without trophies is
    // passed over silently.
    if (trophyId >= LimitNum() || !IsEnable() || !HasData("Unlock", trophyId)) return;
    TrophyData& data = At(trophyDatas_, trophyId);
    // checkOnetime only changes what is logged. The first date is kept in either case, so
    // unlocking again is harmless.
    const bool is_done = checkOnetime && data.getDate_ != -1;
    Log::Info("Trophy.Unlock(" + std::to_string(trophyId) + ")" + (is_done ? "    ALREADY" : ""));
    if (data.getDate_ == -1) data.getDate_ = JSystem::CurrentTimeMillis();
}

bool Trophy::IsUnlock(int32_t trophyId) {
    // An id past the limit counts as unlocked, on every platform and without data. With a limit of
    // 100, id 100 gives true and id 99 is looked up.
    if (trophyId >= LimitNum()) return true;
    return IsEnable() && HasData("IsUnlock", trophyId) && At(trophyDatas_, trophyId).getDate_ != -1;
}

// The grade wraps round at TROPHY_GRADE_MAX, so a grade equal to it earns the points of grade 0.
int32_t Trophy::GetGradePoint(int32_t grade) { return At(trophyPoints_, Mod(grade, TROPHY_GRADE_MAX)); }

int32_t Trophy::GetUnlockPoint() {
    if (!HasData("_getUnlockPoint", -1)) return 0;
    int32_t points = 0;
    for (const TrophyData& data : trophyDatas_) points += data.getDate_ != -1 ? GetGradePoint(data.grade_) : 0;
    return points;
}

int32_t Trophy::GetUnlockPoint(int32_t trophyId) {
    // -1 asks for the sum over all unlocked trophies, and is also the id that the sum gives to
    // HasData for its log.
    if (trophyId == -1) return GetUnlockPoint();
    if (trophyId >= LimitNum() || !HasData("_getUnlockPoint", trophyId)) return 0;
    const TrophyData& data = At(trophyDatas_, trophyId);
    return data.getDate_ != -1 ? GetGradePoint(data.grade_) : 0;
}

void Trophy::StartAchievementSystem(const std::vector<std::string>& achievementIds) {
    // The shortest of the three bounds the copy. Ids beyond it are dropped, and places that the
    // new list does not reach keep what they had.
    const std::size_t count =
        std::min({achievementIds.size(), achievementIds_.size(), static_cast<std::size_t>(LimitNum())});
    std::copy_n(achievementIds.begin(), count, achievementIds_.begin());
}

std::optional<std::string> Trophy::GetAchievementId(int32_t trophyId) {
    const auto index = static_cast<std::size_t>(trophyId);
    // An empty place counts as no id, the same as a number outside the array.
    if (trophyId < 0 || index >= achievementIds_.size() || achievementIds_[index].empty()) return std::nullopt;
    return achievementIds_[index];
}

int32_t Trophy::GetAchievementIndex(std::string_view id) {
    // If an id stands in several places, the first one is the answer.
    const auto found = std::ranges::find(achievementIds_, id);
    return found == achievementIds_.end() ? -1 : static_cast<int32_t>(found - achievementIds_.begin());
}

}  // namespace library
