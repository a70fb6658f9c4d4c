/*
 * Keeps the awards in a list and reports progress on them to VelmoPlugin. SetData comes first: an
 * award's number is its position in that list, and without the list GetKey and Unlock find
 * nothing. Unlock checks the number through GetKey and notes the time of the unlocking, which
 * later calls can use to skip an award already won.
 */
#include "library/native/achievement.h"

#include <algorithm>

#include "library/io/system/jsystem.h"
#include "library/io/log.h"
#include "library/io/string_util.h"
#include "library/native/velmo_plugin.h"
#include "library/types/jnumbers.h"

namespace library {

void Achievement::SetData(const std::vector<std::string>& achievements) {
    achievementDatas_.clear();
    for (const std::string& text : achievements) {
        const std::vector<std::string> parts = StringUtil::Split(text, "\t");
        AchievementData data;
        if (!parts.empty()) data.id_ = JInteger::ParseInt(parts[0]);
        if (parts.size() > 1) data.key_ = parts[1];
        // A line without a key gets an entry too, so that the positions of those after it do not
        // shift.
        achievementDatas_.push_back(std::move(data));
    }
}

std::string Achievement::GetKey(int32_t achievementId) {
    const std::size_t count = achievementDatas_.size();
    if (achievementId >= 0 && static_cast<std::size_t>(achievementId) < count) {
        return achievementDatas_[static_cast<std::size_t>(achievementId)].key_;
    }
    const std::string id = std::to_string(achievementId);
    Log::Info("Achievement.GetKey( " + id + " )    [ERROR]" +
              (count == 0 ? "Not Set Data" : "Array Over(" + id + "/" + std::to_string(count) + ")"));
    return "";
}

int32_t Achievement::GetUnlockPoint(int32_t achievementId) {
    if (achievementDatas_.empty())
        Log::Info("Achievement._getUnlockPoint(" + std::to_string(achievementId) + ")    [ERROR]Not Set Data");
    return 0;
}

bool Achievement::IsLogin() { return VelmoPlugin::IsAuthenticateNativeUser(); }

void Achievement::Show() { VelmoPlugin::AchievementShow(); }

void Achievement::LoadAll() { VelmoPlugin::AchievementLoad(); }

void Achievement::ResetAll() {
    // With -1 back in place, Unlock with checkOnetime sends again.
    for (AchievementData& data : achievementDatas_) data.getDate_ = -1;
    VelmoPlugin::AchievementResetAll();
}

void Achievement::Unlock(int32_t achievementId, int32_t progress, bool checkOnetime) {
    const std::string key = GetKey(achievementId);
    // A key that is not empty also proves that the number is a valid index for the next line.
    if (key.empty()) return;
    AchievementData& data = achievementDatas_[static_cast<std::size_t>(achievementId)];
    if (checkOnetime && data.getDate_ != -1) {
        Log::Info("Achievement.Unlock( " + key + " )    ALREADY");
        return;
    }
    progress = std::clamp(progress, 0, 100);
    // Noted once: sending 100 again keeps the first time. A progress of 150 was cut to 100 above
    // and counts as well.
    if (progress == 100 && data.getDate_ == -1) data.getDate_ = JSystem::CurrentTimeMillis();
    Log::Info("Achievement.Unlock( " + key + " / " + std::to_string(progress) + " )");
    VelmoPlugin::AchievementSend(key, progress);
}

}  // namespace library
