// An advertisement that fills the screen. Load and Show wait for it, so they belong on a worker; meanwhile the main
// thread tells the player what he is waiting for.
#pragma once

#include <atomic>
#include <cstdint>
#include <optional>
#include <string>

#include "library/native/device_side.h"

namespace library {

class Graphics;

class InterstitialAd {
public:
    enum class State : int32_t { None = -1, Load, Loaded, Show, Close, Error = 10 };
    static constexpr int64_t COUNTDOWN_MILISECOND = 3000;

    InterstitialAd() { isEnabledCountDown_ = true; }
    ~InterstitialAd() { Dispose(); }

    void SetAdUnitId(const std::string& adUnitId);
    bool Load();  // false: the device has none
    void Show();
    State GetState() const;
    bool IsLoaded() const { return GetState() == State::Loaded || GetState() == State::Show; }
    void Dispose();

    static void SetEnabledCountDown(bool enabled) { isEnabledCountDown_ = enabled; }
    static void DisableShowLoading() { showLoading_ = false; }
    static void DrawLoading(Graphics& g);  // above everything, in each frame

private:
    void WaitUntilLoaded() const;

    static inline std::atomic<bool> showLoading_ = false, showCountDown_ = false, isEnabledCountDown_ = false;
    static inline std::atomic<int64_t> showCountBegin_ = 0;
    std::optional<std::string> adUnitId_;
    JavaObjectRef object_;
};

}  // namespace library
