// The start on a game console. On this platform it only keeps what it was told.
#pragma once

#include <cstdint>
#include <string_view>

namespace library {

class Graphics;

class XboxManager {
public:
    XboxManager() = delete;

    static void Create() {}
    static void Update() {}
    static void Initialize() { initialized_ = true; }
    static void Finish();
    static bool IsInitialized() { return initialized_; }
    static bool IsStopped() { return stopExecution_; }
    static void DrawGamerTag(Graphics& /*g*/) {}
    static void DrawGamerTag(Graphics& /*g*/, int64_t /*offset_X*/, int64_t /*offset_H*/) {}

    // On a worker: tells the player that the start has failed, and returns when the message was answered.
    static void ShowErrorDialog(std::string_view title, int32_t code);

private:
    static inline bool initialized_ = false, stopExecution_ = false;
};

}  // namespace library
