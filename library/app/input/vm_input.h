// The host's keyboard, mouse wheel and controller in this frame.
#pragma once

#include <cstdint>

namespace library {

class VmInput {
public:
    VmInput() = delete;

    static void Update();  // once a frame

    // By engine::Key: held, went down, was let go.
    static bool GetKey(int32_t keyCode);
    static bool GetKeyDown(int32_t keyCode);
    static bool GetKeyUp(int32_t keyCode);

    static bool AnyKey() { return anyKey_; }
    static bool AnyKeyboard() { return anyKeyboard_; }
    static bool AnyJoystick() { return anyJoystick_; }
    static float GetMouseWheel() { return wheel_; }  // upwards positive, a tenth for a notch
    static void UseWheel() { wheel_ = 0; }           // nobody else in this frame turns something by it
    static bool IsMouseWheelMove() { return mouseWheelMove_; }

private:
    friend class KeyboardReader;

    static inline bool anyKey_ = false, anyKeyboard_ = false, anyJoystick_ = false;
    static inline float wheel_ = 0;
    static inline bool mouseWheelMove_ = false;
    static inline int32_t mouseWheelMoveWait_ = 0;  // frames until the flag ends
};

}  // namespace library
