// What fingers or the mouse just did, as the canvas tells every surface. Surfaces copy what they need.
#pragma once

#include <cstdint>
#include <utility>
#include <vector>

#include "library/types/errors.h"

namespace library {

class MotionEvent {
public:
    // The low byte of an action is its kind, the higher ones tell the pointer.
    static constexpr int32_t ACTION_DOWN = 0;
    static constexpr int32_t ACTION_UP = 1;
    static constexpr int32_t ACTION_MOVE = 2;
    static constexpr int32_t ACTION_CANCEL = 3;
    static constexpr int32_t ACTION_OUTSIDE = 4;
    static constexpr int32_t ACTION_POINTER_DOWN = 5;
    static constexpr int32_t ACTION_POINTER_UP = 6;
    static constexpr int32_t ACTION_POINTER_1_DOWN = 0x005;
    static constexpr int32_t ACTION_POINTER_2_DOWN = 0x105;
    static constexpr int32_t ACTION_POINTER_3_DOWN = 0x205;
    static constexpr int32_t ACTION_POINTER_4_DOWN = 0x305;
    static constexpr int32_t ACTION_POINTER_5_DOWN = 0x405;
    static constexpr int32_t ACTION_POINTER_1_UP = 0x006;
    static constexpr int32_t ACTION_POINTER_2_UP = 0x106;
    static constexpr int32_t ACTION_POINTER_3_UP = 0x206;
    static constexpr int32_t ACTION_POINTER_4_UP = 0x306;
    static constexpr int32_t ACTION_POINTER_5_UP = 0x406;

    struct Pointer {
        int32_t id = 0;
        float x = 0, y = 0;                 // pixels of the screen, y downwards
        float dx = 0, dy = 0, seconds = 0;  // movement and its time; 0 for the mouse
    };

    MotionEvent(int32_t action, std::vector<Pointer> pointers, bool is_mouse)
        : action_(action), pointers_(std::move(pointers)), is_mouse_(is_mouse) {}

    int32_t GetAction() const { return action_; }
    bool IsMousePointer() const { return is_mouse_; }
    bool IsRightClick() const { return is_right_click_; }
    void SetRightClick(bool right) { is_right_click_ = right; }

    const std::vector<Pointer>& Pointers() const { return pointers_; }
    int32_t GetPointerCount() const { return static_cast<int32_t>(pointers_.size()); }
    int32_t GetPointerId(int32_t index) const { return At(pointers_, index).id; }
    float GetX(int32_t index = 0) const { return At(pointers_, index).x; }
    float GetY(int32_t index = 0) const { return At(pointers_, index).y; }
    float GetDeltaX(int32_t index = 0) const { return At(pointers_, index).dx; }
    float GetDeltaY(int32_t index = 0) const { return At(pointers_, index).dy; }
    float GetDeltaTime(int32_t index = 0) const { return At(pointers_, index).seconds; }

private:
    int32_t action_;
    std::vector<Pointer> pointers_;
    bool is_mouse_;
    bool is_right_click_ = false;
};

}  // namespace library
