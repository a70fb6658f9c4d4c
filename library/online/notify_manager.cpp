#include "library/online/notify_manager.h"

#include <sstream>

#include "library/io/storage/player_prefs.h"

namespace library {

namespace {
constexpr std::string_view PREF_DATA = "_notification_data";  // a line each
}

NotifyManager::NotifyManager() {
    std::istringstream lines(PlayerPrefs::GetString(PREF_DATA));
    for (std::string line; std::getline(lines, line);) {
        if (!line.empty()) values_.push_back(line);
    }
}

std::optional<std::string> NotifyManager::GetValue(int32_t index) const {
    if (index < 0 || index >= GetValuesNum()) return std::nullopt;
    return values_[static_cast<std::size_t>(index)];
}

void NotifyManager::RemoveValue(int32_t index) {
    if (index < 0 || index >= GetValuesNum()) return;
    values_.erase(values_.begin() + index);
    std::string text;
    for (const std::string& value : values_) text += (text.empty() ? "" : "\n") + value;
    PlayerPrefs::SetString(PREF_DATA, text);
    PlayerPrefs::Save();
}

}  // namespace library
