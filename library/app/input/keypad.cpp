/*
 * Turns the key bits collected since the last frame into what an owner sees in this one: held,
 * newly pressed, repeated or pressed twice. DecideKeyState must run before the checks, for it
 * fixes the state and writes the ring that the repeat and double checks look back through.
 */
#include "library/app/input/keypad.h"

#include <utility>

#include "library/app/forms/form_base.h"
#include "library/app/forms/ui_component.h"

namespace library {

namespace {

constexpr int32_t NO_PAD_KEY = static_cast<int32_t>(Keys::None);
constexpr int32_t BACK = static_cast<int32_t>(Keys::Back);
// The screen's soft keys are clicked: they are never held from one frame to the next.
constexpr int32_t CLICKED = static_cast<int32_t>(Keys::Soft1) | static_cast<int32_t>(Keys::Soft2);

// None is -1, which has all bits set and would match any key without this test.
bool Has(int32_t keys, int32_t key) { return key != NO_PAD_KEY && (keys & key) != 0; }
bool HasOnly(int32_t keys, int32_t key) { return (keys & key) != 0 && (keys & ~key) == 0; }

}  // namespace

Keypad::Keypad(FormBase& form) : form_(&form) {}

Keypad::Keypad(UIComponent& component) : component_(&component) {}

void Keypad::DecideKeyState() {
    keyBack_ = std::exchange(keyBackWork_, false);
    physicalInput_ = std::exchange(physicalInputWork_, false);
    // A bit in keyEventState_ counts for this one frame even if keyStateWork_ has lost it.
    const int32_t keys = std::exchange(keyEventState_, 0) | keyStateWork_;
    keyPulse_ = keys & ~keyState_ & ~std::exchange(keyPulseInvalid_, 0);
    keyState_ = keys;
    keyBuffer_[static_cast<std::size_t>(keyBufIndex_)] = keys;
    keyBufIndex_ = (keyBufIndex_ + 1) % KEYBUFFER_SIZE;
    keyStateWork_ &= ~CLICKED;
}

void Keypad::ClearKeyBuffer() {
    keyBuffer_ = {};
    keyBufIndex_ = 0;
    keyPulse_ = keyEventState_ = keyStateWork_ = keyState_ = 0;
}

// 1 is the present frame.
int32_t Keypad::GetPast(int32_t frames) const {
    // keyBufIndex_ is the slot written next: at 0, the present frame is (0 + 60 - 1) % 60 = 59.
    const int32_t index = (keyBufIndex_ + KEYBUFFER_SIZE - frames % KEYBUFFER_SIZE) % KEYBUFFER_SIZE;
    return keyBuffer_[static_cast<std::size_t>(index)];
}

bool Keypad::CheckKeyState(int32_t key) const { return Has(keyState_, key); }

bool Keypad::CheckKeyPulse(int32_t key) {
    const bool is_pressed = GetKeyPulse(key);
    // Keys::Back is 0x8001 and shares bit 0 with Num0, so it must not clear bits here.
    if (is_pressed && key != BACK) keyPulse_ &= ~key;
    return is_pressed;
}

bool Keypad::GetKeyPulse(int32_t key) { return key == BACK ? std::exchange(keyBack_, false) : Has(keyPulse_, key); }

bool Keypad::CheckKeyRepeat(int32_t key, int32_t interval) const {
    if (InvalidKeyRepeat) return CheckKeyState(key);
    if (!Has(GetPast(1), key)) return false;
    if (!Has(GetPast(2), key) || interval < 2) return true;
    // With interval 5 the press answers true, the next four frames false, and each held frame from
    // the sixth on true, if no other key joins.
    for (int32_t frames = 3; frames <= interval + 1; ++frames) {
        if (!HasOnly(GetPast(frames), key)) return false;
    }
    return true;
}

bool Keypad::CheckKeyDouble(int32_t key, int32_t interval) const {
    if (!Has(GetPast(1), key) || Has(GetPast(2), key)) return false;
    // The nearest earlier frame with any key decides; interval 10 looks at frames 3 to 12.
    for (int32_t frames = 3; frames < interval + 3; ++frames) {
        if (const int32_t keys = GetPast(frames)) return HasOnly(keys, key);
    }
    return false;
}

std::string Keypad::ToString() const {
    const std::string owner = form_ ? form_->ToString() : component_ ? component_->Name() : "default";
    return "[" + owner + "] " + std::to_string(keyPulse_);
}

}  // namespace library
