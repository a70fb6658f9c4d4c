/*
 * Takes one snapshot of the host's input a frame: Update fills the static fields that the header's
 * getters return, while the three key queries go past them and ask the host at the moment of the
 * call.
 */
#include "library/app/input/vm_input.h"

#include <algorithm>

#include "engine/host.h"
#include "library/app/canvas.h"
#include "library/app/input/finger_reader.h"
#include "library/app/input/game_pad.h"

namespace library {

namespace {

// The range test comes first because a bitset does not check its index; a code outside 0 to
// KEY_COUNT - 1 counts as not held.
bool Test(const std::bitset<engine::KEY_COUNT>& keys, int32_t keyCode) {
    return keyCode >= 0 && keyCode < engine::KEY_COUNT && keys[static_cast<std::size_t>(keyCode)];
}

}  // namespace

void VmInput::Update() {
    const engine::InputState& input = engine::GetHost().input.State();
    anyKey_ = input.held.any() || std::ranges::find(input.mouse_held, true) != input.mouse_held.end();
    anyKeyboard_ = false;
    wheel_ = input.wheel;
    // Counted down before the test: a wait of 2 keeps the flag through one Update and ends it in
    // the second.
    if (mouseWheelMoveWait_ > 0 && --mouseWheelMoveWait_ == 0) mouseWheelMove_ = false;
    GamePad::Update();
    anyJoystick_ = GamePad::IsUsed();

    Canvas& canvas = Canvas::GetInstance();
    if (!FingerReader::IsAnyDown()) return;
    const engine::Touch touch = FingerReader::GetFirst();
    const auto height = static_cast<float>(engine::GetHost().screen->Height());
    // y is mirrored on the height: on a screen 720 high, 700 becomes 20.
    canvas.NotePointer(touch.x, height - touch.y, Canvas::InputDevices::Touch);
}

bool VmInput::GetKey(int32_t keyCode) { return Test(engine::GetHost().input.State().held, keyCode); }

bool VmInput::GetKeyDown(int32_t keyCode) { return Test(engine::GetHost().input.State().pressed, keyCode); }

bool VmInput::GetKeyUp(int32_t keyCode) { return Test(engine::GetHost().input.State().released, keyCode); }

}  // namespace library
