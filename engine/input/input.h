// What the player's hands did since the last frame, as one snapshot a frame.
#pragma once

#include <array>
#include <bitset>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class TouchPhase : uint8_t { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
    int finger = 0;
    float x = 0, y = 0;  // pixels from the lower left corner
    float dx = 0, dy = 0;
    float seconds = 0;  // since its last change
    TouchPhase phase = TouchPhase::Began;
};

// Keys by number: the character for those that have one, others as named.
enum Key : int {
    KEY_BACKSPACE = 8,
    KEY_TAB = 9,
    KEY_RETURN = 13,
    KEY_ESCAPE = 27,
    KEY_SPACE = 32,
    KEY_HASH = 35,
    KEY_ASTERISK = 42,
    KEY_0 = 48,
    KEY_A = 97,
    KEY_Z = 122,
    KEY_DELETE = 127,
    KEY_PAD_0 = 256,
    KEY_PAD_DIVIDE = 267,
    KEY_PAD_MULTIPLY = 268,
    KEY_PAD_ENTER = 271,
    KEY_UP = 273,
    KEY_DOWN = 274,
    KEY_RIGHT = 275,
    KEY_LEFT = 276,
    KEY_HOME = 278,
    KEY_END = 279,
    KEY_F1 = 282,
    KEY_F6 = 287,
    KEY_F11 = 292,
    KEY_F12 = 293,
    KEY_RIGHT_SHIFT = 303,
    KEY_LEFT_SHIFT = 304,
    KEY_RIGHT_CONTROL = 305,
    KEY_LEFT_CONTROL = 306,
    KEY_LEFT_META = 311,
    KEY_COUNT = 512,
};

enum class PadButton : uint8_t {
    A,
    B,
    X,
    Y,
    Back,
    Guide,
    Start,
    LeftStick,
    RightStick,
    LeftShoulder,
    RightShoulder,
    Up,
    Down,
    Left,
    Right,
    Count
};

struct PadState {
    bool connected = false;
    std::bitset<static_cast<std::size_t>(PadButton::Count)> buttons;
    float left_x = 0, left_y = 0, right_x = 0, right_y = 0;  // −1 to 1, y upwards
    float left_trigger = 0, right_trigger = 0;               // 0 to 1
};

// Something typed: characters, or a key that went down with the modifiers of that moment.
struct Stroke {
    std::string text;  // UTF-8; empty for a key
    int key = 0;
    bool shift = false, control = false;
};

struct InputState {
    std::vector<Touch> touches;      // an ended touch is listed once more
    float mouse_x = 0, mouse_y = 0;  // pixels from the lower left corner
    std::array<bool, 3> mouse_held{}, mouse_pressed{}, mouse_released{};
    float wheel = 0;  // upwards positive, a tenth for a notch
    std::bitset<KEY_COUNT> held, pressed, released;
    std::string text;             // typed since the last frame, UTF-8
    std::vector<Stroke> strokes;  // the same with the keys between, in their order
    PadState pad;
};

// Collects events and hands out the snapshots. A button or key that went down and up between two
// snapshots reads as held in one and is released in the next, so that no click is lost at 20 frames a
// second. The host feeds it from the window or from an input file, tests feed it themselves.
class Input {
public:
    void OnMouseMove(float x, float y);
    void OnMouseButton(int button, bool down);
    void OnWheel(float notches);
    void OnKey(int key, bool down);
    void OnText(std::string_view text);
    void OnTouch(int finger, TouchPhase phase, float x, float y);
    void OnPad(const PadState& pad);
    void OnFocusLost();  // lets go of everything that is held

    // Once a frame: makes the next snapshot. `seconds` have passed since the last.
    void Update(float seconds);
    const InputState& State() const { return state_; }

private:
    struct Position {
        float x = 0, y = 0;
    };
    struct Finger {
        Touch touch;  // as the last snapshot had it
        Position newest;
        bool listed = false;  // in a snapshot already
        std::optional<TouchPhase> end;
        float unchanged = 0;  // seconds
    };
    template <std::size_t N>
    struct Latch {
        std::bitset<N> down, went_down, went_up;
        void Set(std::size_t index, bool is_down);
        void SetAll(std::bitset<N> now_down);
        std::bitset<N> Next(std::bitset<N> held);  // what is held now, after `held`
    };

    Finger* FindOpenFinger(int finger);
    void UpdateMouse();
    void UpdateTouches(float seconds);

    InputState state_;
    std::vector<Finger> fingers_;
    Latch<KEY_COUNT> keys_;
    Latch<3> buttons_;
    Latch<static_cast<std::size_t>(PadButton::Count)> pad_buttons_;
    PadState pad_;
    Position mouse_;
    std::optional<Position> click_;    // where a button went down that no snapshot has shown yet
    std::optional<Position> release_;  // the same for one that came up
    float wheel_ = 0;
    std::vector<Stroke> strokes_;
};

}  // namespace engine
