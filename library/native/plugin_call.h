// What the parts of VelmoPlugin share.
#pragma once

#include <mutex>
#include <optional>
#include <string_view>

#include "library/io/config.h"
#include "library/native/bridge_application.h"
#include "library/native/plugin_base.h"

namespace library {

inline constexpr JavaClassRef PLUGIN_CONFIG{"velmo.android.plugin.Config"};
inline constexpr JavaClassRef PLUGIN_UTILITY{"velmo.android.plugin.Utility"};

// Outside an Android run each operation of the bridge has a fixed answer.
inline bool IsAndroidRun() { return Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && !Config::NEXA_EDITOR; }

// One call to the device, or the answer for other runs.
template <class T>
T AskUtility(std::string_view method, const JValues& arguments, T elsewhere) {
    return IsAndroidRun() ? PluginBase::CallStatic<T>(PLUGIN_UTILITY, method, arguments) : elsewhere;
}
inline void TellUtility(std::string_view method, const JValues& arguments) {
    if (IsAndroidRun()) PluginBase::CallStatic(PLUGIN_UTILITY, method, arguments);
}

// The application that VelmoPlugin::Init was given.
BridgeApplication& GetBridgeApplication();

// The next question for a device's fact goes to the device again.
void ForgetDeviceAnswers();
void ForgetScreenAnswers();

// From the display's pixels to those that the program renders.
int32_t ScaleToRendering(float pixels);

// An answer that is read once. Threads that miss it together all read it. No lock is held meanwhile, since
// the main thread does the reading.
template <class T>
class CachedAnswer {
public:
    template <class Read>
    T Get(const Read& read) {
        if (const std::optional<T> known = Peek()) return *known;
        T answer = read();
        Set(answer);
        return answer;
    }
    std::optional<T> Peek() const {
        const std::lock_guard lock(mutex_);
        return answer_;
    }
    void Set(std::optional<T> answer) {
        const std::lock_guard lock(mutex_);
        answer_ = std::move(answer);
    }

private:
    mutable std::mutex mutex_;
    std::optional<T> answer_;
};

}  // namespace library
