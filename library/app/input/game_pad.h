// The controller in this frame. Its buttons have the numbers of Canvas::JOYSTICK_INDEX_…; a stick that is pushed
// far enough is a button, too.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

namespace library {

class GamePad {
public:
    GamePad() = delete;

    static constexpr int32_t BUTTONS = 24;

    static void Update();  // once a frame
    static bool IsConnected() { return is_connected_; }
    static bool IsUsed();

    static bool IsHeld(int32_t index) { return GetFrames(index) > 0; }
    static bool WentDown(int32_t index) { return GetFrames(index) == 1; }
    static bool WentUp(int32_t index);
    static void UseUp(int32_t index);                          // nobody else in this frame sees it go up
    static int32_t GetFrames(int32_t index);                   // for which it has been held
    static float GetAnalog(int32_t index);                     // 0 to 1
    static std::array<float, 2> GetStick() { return stick_; }  // the left one, −1 to 1, y downwards

private:
    struct Button {
        int32_t frames;  // for which it has been held
        bool went_up;
        float value;
    };
    static const Button* Find(int32_t index);

    static inline std::array<Button, BUTTONS> buttons_{};
    static inline std::array<float, 2> stick_{};
    static inline bool is_connected_ = false;
};

}  // namespace library
