// How a touch area behaves beyond its rectangle:
//
//     view.AddTouch(g, ID_DLGSEL, x, y, w, h, value, TouchOption::Create(TouchOption::FLAG_MARKER)->Margin(9, 9, 3, 3));
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <limits>
#include <memory>
#include <optional>
#include <vector>

#include "library/app/input/joystick.h"

namespace library {

class TouchEvent;

class TouchOption : public std::enable_shared_from_this<TouchOption> {
public:
    static constexpr int32_t FLAG_THROUGH = 1;  // areas below get the touch too
    static constexpr int32_t FLAG_MIN_PRIORITY = 2;
    static constexpr int32_t FLAG_MAX_PRIORITY = 4;
    static constexpr int32_t FLAG_TOP_PRIORITY = 8;
    static constexpr int32_t FLAG_MARKER = 16;               // may carry the selection marker
    static constexpr int32_t FLAG_CANCEL_SCREEN_LIMIT = 32;  // also outside the visible part
    static constexpr int32_t FLAG_CANCEL_COMPONENT = 64;     // never added
    static constexpr int32_t FLAG_TOUCH_RECT = 128;          // with a blinking outline
    static constexpr int32_t FLAG_TOUCH_F_RECT = 256;        // with a pulsing highlight
    static constexpr int32_t FLAG_SCROLL_BAR_ADD_MARGIN = 512;
    static constexpr int32_t FLAG_SAME_ID = 1024;       // counts only when the press began on the same id
    static constexpr int32_t FLAG_TOUCH_LIGHT = 2048;   // lit while it is held
    static constexpr int32_t FLAG_RIGHT_CLICK = 4096;   // the right mouse button presses it
    static constexpr int32_t FLAG_CANCEL_TOUCH = 8192;  // takes touches and tells nobody

    using Ptr = std::shared_ptr<TouchOption>;
    using Numbers = std::vector<int32_t>;
    using OnTouchEventDelegate = std::function<void(const TouchEvent& event)>;
    static constexpr float NOT_SET = std::numeric_limits<float>::quiet_NaN();

    struct PadButton {
        Joystick::Buttons button;
        int32_t x, y, anchor, scale;
    };

    int32_t flag = 0, denyFlag = 0;
    float dragGridW = 0, dragGridH = 0;  // step of a drag, 0: none that way
    float dragTop = NOT_SET, dragBottom = NOT_SET, dragLeft = NOT_SET, dragRight = NOT_SET;
    Numbers dragCell;  // x, y, width, height, columns, rows; perhaps the first and the number of merged cells
    Numbers args;
    std::optional<std::array<int32_t, 4>> margin;  // left, right, top, bottom
    int32_t collisionBits = 0;                     // ids of areas that give way, a bit each
    Numbers extendValues;
    Numbers keys;  // that press the area
    std::optional<PadButton> button;
    OnTouchEventDelegate onTouchEvent;  // gets the events in place of the surface

    static Ptr Create(int32_t flag = 0);
    static Ptr Create(Numbers args, int32_t flag = 0);
    static Ptr Create(std::initializer_list<int32_t> args, int32_t flag = 0) { return Create(Numbers(args), flag); }
    static Ptr Drag(float gridX, float gridY, int32_t flag = 0);
    static Ptr Drag(int32_t x, int32_t y, int32_t w, int32_t h, int32_t xcells, int32_t ycells, int32_t flag = 0);

    // Each replaces the value and returns the option.
    Ptr Arg(Numbers values);
    Ptr Flag(int32_t flags);
    Ptr DenyFlag(int32_t flags);
    Ptr Margin(int32_t left, int32_t right, int32_t top, int32_t bottom);
    Ptr Collision(int32_t bits);  // adds to the others
    Ptr ExtendValues(int32_t value);
    Ptr ExtendValues(Numbers values);
    Ptr Keys(int32_t key);
    Ptr Keys(Numbers values);
    Ptr Button(Joystick::Buttons btn, int32_t x, int32_t y, int32_t anchor, int32_t scale);
    Ptr OnTouchEvent(OnTouchEventDelegate method);

    bool Check(int32_t bit) const { return (bit & flag & ~denyFlag) != 0; }

    // Takes back what nobody holds any more, for the coming frame.
    static void BeginFrame();

private:
    void Init();

    static inline std::vector<Ptr> buffer_;  // all that were ever needed at once
    static inline std::size_t next_ = 0;     // those before it were handed out in this frame
};

}  // namespace library
