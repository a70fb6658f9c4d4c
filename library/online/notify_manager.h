// Notifications: those that the game plans for later, push messages to friends, and what came with the ones that the
// player has opened, until somebody has dealt with it. Main thread, unless it says otherwise.
#pragma once

#include <atomic>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace library {

class NotifyManager {
public:
    enum class FilterLevel : int32_t { None, Important, Middle, All };
    static constexpr int32_t LOCAL_ID = 0, PUSH_ID = 100;

    NotifyManager();
    virtual ~NotifyManager();
    static NotifyManager* GetInstance() { return instance_; }  // the newest; null: there is none

    // `delay` is in milliseconds. `customField` holds options: "@level 2 ". A text has several lines, a string one.
    void SendString(int32_t id, int64_t delay, const std::string& text, const std::string& customField);
    // On a worker.
    void SendPushString(int32_t id, const std::string& friendId, const std::string& text,
                        const std::string& customField);

    void DoNotify();  // the player leaves a game: its notifications are planned
    void DoCancel();  // he is back

    void UpdateValues();  // once a frame: takes over what has come
    int32_t GetValuesNum() const { return static_cast<int32_t>(values_.size()); }
    std::optional<std::string> GetValue(int32_t index) const;
    void ClearValues();

    bool IsPushEnable() const { return pushEnable_; }

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    void SendText(int32_t id, int64_t delay, const std::string& text, const std::string& customField);
    void SendPushText(int32_t id, const std::string& friendId, const std::string& text, const std::string& customField);
    void RemoveValues(std::span<const int32_t> indices);
    FilterLevel GetFilterLevel() const { return filterLevel_; }
    void SetFilterLevel(FilterLevel level);
    void SetPushEnable(bool enable) { pushEnable_ = enable; }
    static void RegistFcmToken();  // with the notification server, on a thread of its own

protected:
    virtual void OnNotify() {}
    virtual void OnReceiveValue() {}

private:
    void SaveValues() const;

    static inline std::atomic<NotifyManager*> instance_ = nullptr;
    std::vector<std::string> values_;  // the oldest first
    std::atomic<bool> pushEnable_ = false;
    FilterLevel filterLevel_;
};

}  // namespace library
