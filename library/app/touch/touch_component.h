// A touch area: a rectangle that listens for one frame. Whoever draws something that can be touched adds its
// area again each time.
#pragma once

#include <cstdint>
#include <limits>
#include <memory>

#include "library/app/touch/touch_option.h"

namespace library {

class SurfaceBase;
class UIComponent;

class TouchComponent {
public:
    static constexpr int32_t NOT_PAINTED = std::numeric_limits<int32_t>::max();

    SurfaceBase* surface_ = nullptr;
    int32_t id = -1;                                     // the kind of area
    int32_t x = 0, y = 0, width = 0, height = 0;         // in the surface's own units
    int32_t value = 0;                                   // which of its kind
    std::shared_ptr<TouchOption> option;                 // may be none
    int32_t paintX = NOT_PAINTED, paintY = NOT_PAINTED;  // where it was drawn
    int32_t paintFrame = 0;
    int32_t hasCount = 0;                  // off-screen pictures that hold it
    std::weak_ptr<UIComponent> component;  // that was being drawn; may be none

    TouchComponent() = default;
    TouchComponent(const TouchComponent& other);  // with an option of its own
    void Init() { *this = {}; }

    void SetPaint(int32_t x, int32_t y) { paintX = x, paintY = y; }
    void SetPaint(int32_t x, int32_t y, int32_t frame) { paintX = x, paintY = y, paintFrame = frame; }

    // Areas with the same key are the same area, also in the next frame.
    int64_t GetKey() const { return GetKey(id, value); }
    static constexpr int64_t GetKey(int32_t id, int32_t value) {
        return static_cast<int64_t>(id) << 32 | static_cast<uint32_t>(value);
    }
    static constexpr int32_t GetId(int64_t key) { return static_cast<int32_t>(key >> 32); }
    static constexpr int32_t GetValue(int64_t key) { return static_cast<int32_t>(key); }

    bool Check(int32_t flag) const { return option && option->Check(flag); }
    bool IsOf(const UIComponent* owner) const;  // null: of none
    int32_t GetPriority() const;
    bool Contains(int32_t px, int32_t py) const { return x <= px && px < x + width && y <= py && py < y + height; }

private:
    TouchComponent& operator=(TouchComponent&&) = default;
};

}  // namespace library
