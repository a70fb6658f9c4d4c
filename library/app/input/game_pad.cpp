/*
 * Turns the host's pad into 24 numbered values and keeps for each how long it has been held.
 * Update compares the new values with the entries of the frame before, and the questions only read
 * the result. So it has to run once in each frame: a second call would count a held button twice
 * and wipe out went_up.
 */
#include "library/app/input/game_pad.h"

#include <algorithm>

#include "engine/host.h"
#include "library/app/canvas_keys.h"

namespace library {

namespace {

constexpr float PUSHED = 0.5f;  // from here on a stick or a trigger is a button

// What each button is worth now, 0 to 1.
std::array<float, GamePad::BUTTONS> ReadButtons(const engine::PadState& pad) {
    using Pad = engine::PadButton;
    using Keys = CanvasKeys;
    std::array<float, GamePad::BUTTONS> values{};
    // The clamp splits an axis into two buttons: a left_x of -0.7 makes StickLLeft 0.7 and
    // StickLRight 0.
    const auto set = [&](int32_t index, float value) {
        values[static_cast<std::size_t>(index)] = std::clamp(value, 0.0f, 1.0f);
    };
    const auto press = [&](int32_t index, Pad button) {
        set(index, pad.buttons[static_cast<std::size_t>(button)] ? 1.0f : 0.0f);
    };
    press(Keys::JOYSTICK_INDEX_A, Pad::A);
    press(Keys::JOYSTICK_INDEX_B, Pad::B);
    press(Keys::JOYSTICK_INDEX_X, Pad::X);
    press(Keys::JOYSTICK_INDEX_Y, Pad::Y);
    press(Keys::JOYSTICK_INDEX_StickL, Pad::LeftStick);
    press(Keys::JOYSTICK_INDEX_StickR, Pad::RightStick);
    press(Keys::JOYSTICK_INDEX_L, Pad::LeftShoulder);
    press(Keys::JOYSTICK_INDEX_R, Pad::RightShoulder);
    press(Keys::JOYSTICK_INDEX_Plus, Pad::Start);
    press(Keys::JOYSTICK_INDEX_Minus, Pad::Back);
    press(Keys::JOYSTICK_INDEX_Left, Pad::Left);
    press(Keys::JOYSTICK_INDEX_Up, Pad::Up);
    press(Keys::JOYSTICK_INDEX_Right, Pad::Right);
    press(Keys::JOYSTICK_INDEX_Down, Pad::Down);
    set(Keys::JOYSTICK_INDEX_ZL, pad.left_trigger);
    set(Keys::JOYSTICK_INDEX_ZR, pad.right_trigger);
    set(Keys::JOYSTICK_INDEX_StickLLeft, -pad.left_x);
    set(Keys::JOYSTICK_INDEX_StickLUp, pad.left_y);
    set(Keys::JOYSTICK_INDEX_StickLRight, pad.left_x);
    set(Keys::JOYSTICK_INDEX_StickLDown, -pad.left_y);
    set(Keys::JOYSTICK_INDEX_StickRLeft, -pad.right_x);
    set(Keys::JOYSTICK_INDEX_StickRUp, pad.right_y);
    set(Keys::JOYSTICK_INDEX_StickRRight, pad.right_x);
    set(Keys::JOYSTICK_INDEX_StickRDown, -pad.right_y);
    return values;
}

}  // namespace

void GamePad::Update() {
    const engine::PadState& pad = engine::GetHost().input.State().pad;
    is_connected_ = pad.connected;
    stick_ = {pad.left_x, -pad.left_y};
    const std::array<float, BUTTONS> values = ReadButtons(pad);
    for (std::size_t i = 0; i < values.size(); ++i) {
        const bool was_held = buttons_[i].frames > 0, is_held = values[i] >= PUSHED;
        // Values of 0.6, 0.7 and 0.2 in three frames give 1, 2 and 0 for frames, with went_up in
        // the third alone. The old count is read before the entry is replaced.
        buttons_[i] = {is_held ? buttons_[i].frames + 1 : 0, was_held && !is_held, values[i]};
    }
}

bool GamePad::IsUsed() {
    return std::ranges::any_of(buttons_, [](const Button& button) { return button.frames > 0; });
}

const GamePad::Button* GamePad::Find(int32_t index) {
    // Null for a number outside 0 to 23, which the questions answer with false or 0.
    return index >= 0 && index < BUTTONS ? &buttons_[static_cast<std::size_t>(index)] : nullptr;
}

bool GamePad::WentUp(int32_t index) {
    const Button* const button = Find(index);
    return button && button->went_up;
}

void GamePad::UseUp(int32_t index) {
    // Lasts until the next Update, which sets the flag anew.
    if (Find(index)) buttons_[static_cast<std::size_t>(index)].went_up = false;
}

int32_t GamePad::GetFrames(int32_t index) {
    const Button* const button = Find(index);
    return button ? button->frames : 0;
}

float GamePad::GetAnalog(int32_t index) {
    const Button* const button = Find(index);
    return button ? button->value : 0;
}

}  // namespace library
