// Keys as bits of a number, and what one owner sees of them: the canvas, a form or a modal component.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>

namespace library {

class FormBase;
class UIComponent;

// Several keys together test any of them. The numbers are also constants of the canvas (KEY_SELECT).
enum class Keys : int32_t {
    None = -1,
    Num0 = 1 << 0,
    Num1 = 1 << 1,
    Num2 = 1 << 2,
    Num3 = 1 << 3,
    Num4 = 1 << 4,
    Num5 = 1 << 5,
    Num6 = 1 << 6,
    Num7 = 1 << 7,
    Num8 = 1 << 8,
    Num9 = 1 << 9,
    Asterisk = 1 << 10,
    Pound = 1 << 11,
    Left = 1 << 16,
    Up = 1 << 17,
    Right = 1 << 18,
    Down = 1 << 19,
    Select = 1 << 20,
    Soft1 = 1 << 21,
    Soft2 = 1 << 22,
    Soft3 = 1 << 23,
    Soft4 = 1 << 24,
    User1 = 1 << 25,
    User2 = 1 << 26,
    User3 = 1 << 27,
    User4 = 1 << 28,
    User5 = 1 << 29,
    User6 = 1 << 30,
    BBack = INT32_MIN,
    Back = 0x8001,  // no set of keys: the device's back key
    // Buttons and sticks of a controller.
    A = 0x1001,
    B = 0x1002,
    X = 0x1004,
    Y = 0x1008,
    L = 0x1010,
    R = 0x1020,
    ZL = 0x1040,
    ZR = 0x1080,
    Plus = 0x1100,
    Minus = 0x1200,
    LStickLeft = 0x2001,
    LStickRight = 0x2002,
    LStickUp = 0x2004,
    LStickDown = 0x2008,
    RStickLeft = 0x2010,
    RStickRight = 0x2020,
    RStickUp = 0x2040,
    RStickDown = 0x2080,
};

// One key of the keyboard went down or up.
struct KeyEvent {
    static constexpr int32_t ACTION_DOWN = 0;
    static constexpr int32_t ACTION_UP = 1;
    static constexpr int32_t KEYCODE_BACK = 27;  // Escape
    static constexpr int32_t KEYCODE_HOME = 278;
    static constexpr int32_t KEYCODE_FOCUS = 311;  // the left Windows key

    int32_t action_ = ACTION_DOWN;
    int32_t keyCode_ = 0;  // engine::Key

    int32_t GetAction() const { return action_; }
    int32_t GetKeyCode() const { return keyCode_; }
    int32_t GetRepeatCount() const { return 0; }
};

class Keypad {
public:
    static constexpr int32_t KEYBUFFER_SIZE = 60;  // frames

    Keypad() = default;  // the canvas's own
    explicit Keypad(FormBase& form);
    explicit Keypad(UIComponent& component);

    void DecideKeyState();  // once a frame: what its keys are until the next
    void ClearKeyBuffer();

    int32_t GetKeyState() const { return keyState_; }         // held in this frame
    int32_t GetKeypadState() const { return keyStateWork_; }  // held right now
    bool CheckKeyState(int32_t key) const;
    bool CheckKeyPulse(int32_t key);  // newly pressed; true only once for each press
    bool GetKeyPulse(int32_t key);    // the same, for everybody who asks in this frame
    bool CheckKeyRepeat(int32_t key, int32_t interval) const;
    bool CheckKeyDouble(int32_t key, int32_t interval) const;
    bool CheckPhysicalKey() const { return physicalInput_; }
    bool GetJoystickPress(int32_t /*index*/) const { return false; }
    bool GetJoystickDown(int32_t /*index*/) const { return false; }
    std::string ToString() const;

    static inline bool InvalidKeyRepeat = false;  // until the next frame repeats answer whether the key is held

private:
    friend class Canvas;

    int32_t GetPast(int32_t frames) const;

    FormBase* form_ = nullptr;  // the owner, which holds this
    UIComponent* component_ = nullptr;
    std::array<int32_t, KEYBUFFER_SIZE> keyBuffer_{};  // the last frames, a ring
    int32_t keyBufIndex_ = 0;
    int32_t keyStateWork_ = 0, keyEventState_ = 0;
    int32_t keyState_ = 0, keyPulse_ = 0, keyPulseInvalid_ = 0;
    bool keyBackWork_ = false, keyBack_ = false;
    bool physicalInputWork_ = false, physicalInput_ = false;
};

}  // namespace library
