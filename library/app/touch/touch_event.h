// What a touch did to one touch area in this frame. Events are used again in the next one: a handler copies
// what it wants to keep.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>

#include "library/app/touch/touch_component.h"

namespace library {

class TouchEvent {
public:
    static constexpr int32_t TYPE_DOWN = 0;  // the press begins here
    static constexpr int32_t TYPE_UP = 1;    // it ends here
    static constexpr int32_t TYPE_ENTER = 2;
    static constexpr int32_t TYPE_LEAVE = 3;
    static constexpr int32_t TYPE_MOVE = 4;       // over an area on which the press did not begin
    static constexpr int32_t TYPE_CLICK = 5;      // let go near where it was pressed
    static constexpr int32_t TYPE_LOST = 6;       // left by the press that began here
    static constexpr int32_t TYPE_DRAG = 7;       // dx, dy from where the press began
    static constexpr int32_t TYPE_GRID_DRAG = 8;  // dx, dy in steps of the grid
    static constexpr int32_t TYPE_CELL_DRAG = 9;  // dx, dy are the column and row under the pointer
    static constexpr int32_t TYPE_CANCEL = 10;    // the held area is gone
    static constexpr int32_t TYPE_PINCH_START = 11;
    static constexpr int32_t TYPE_PINCH = 12;
    static constexpr int32_t TYPE_ON = 13;  // held; one for each frame

    using PinchPoints = std::array<std::array<int32_t, 2>, 2>;  // x, y of the two fingers

    // Positions are in the surface's own units.
    int32_t type = 0;
    int32_t x = 0, y = 0;
    int32_t dx = 0, dy = 0;
    float speedX = 0, speedY = 0;  // pixels a second
    int32_t pinch = 0;             // change of the distance between the fingers
    PinchPoints pinchPointBegin_{}, pinchPointNow_{};
    std::shared_ptr<TouchComponent> component;  // the area; none for a pinch beside all areas

    TouchEvent() = default;
    TouchEvent(int32_t type, std::shared_ptr<TouchComponent> component);
    void Init() { *this = {}; }

    static bool IsPositive(int32_t type);  // keeps its area held
    bool IsPositive() const { return IsPositive(type); }
    std::string ToString() const;
};

}  // namespace library
