// How far something has moved that is longer than its place. The player moves it by a bar at the right side, or by
// dragging anywhere on it, and then it coasts.
#pragma once

#include <algorithm>
#include <cstdint>
#include <string>

#include "framework/ui/widgets/component_base.h"

namespace framework {

class ScrollComponent : public ComponentBase {
public:
    enum class Orientations : int32_t { Vertical, Horizontal };
    enum class ScrollStyles : int32_t { Swipe, ScrollBar };

    static void InitClass();
    static inline int32_t TID_SCROLL = -1;

    // `largeChange` is how much of the range is seen at once.
    ScrollComponent(std::string name, Orientations orientation, ScrollStyles style, int32_t minimum, int32_t maximum,
                    int32_t largeChange);
    const char* ClassName() const override { return "ScrollComponent"; }

    int32_t Minimum() const { return minimum_; }
    int32_t Maximum() const { return std::max(maximum_, minimum_ + largeChange_); }
    int32_t LargeChange() const { return largeChange_; }
    void SetMinimum(int32_t minimum) { minimum_ = minimum; }
    void SetMaximum(int32_t maximum) { maximum_ = maximum; }
    void SetLargeChange(int32_t largeChange) { largeChange_ = largeChange; }
    void SetRange(int32_t minimum, int32_t maximum, int32_t largeChange);

    // The first of what is seen. What lies out of range counts as the nearest that does not.
    int32_t Value() const;
    void SetValue(int32_t value) { scroll_ = static_cast<float>(value); }
    float AdjustScroll(float value) const;
    void Reset();

    bool AutoSelection = true;  // the bar takes the chosen row along
    Orientations Orientation;
    ScrollStyles Style;
    bool IsScrolling = false;  // this touch is a drag, and no tap

protected:
    void OnDraw(library::Graphics& g, float x, float y, float width, float height) override;
    void OnUpdate() override;
    library::TouchValue GetTouchValue(int32_t type, int32_t index) override;
    bool SetTouchValue(int32_t type, int32_t value) override;

private:
    int32_t GetLast() const { return Maximum() - largeChange_; }  // value
    bool IsBarValue(int32_t type) const;
    void DrawBar(library::Graphics& g, float right, float y, float height) const;
    void OnTouchScroll(const library::TouchEvent& event);
    void Drag(int32_t change);

    int32_t minimum_, maximum_, largeChange_;
    float scroll_;
    float scrollFriction_ = 0;  // its speed, in an update
    bool scrollLock_ = false;   // the touch may still be a tap
    library::Point scrollOnDown_;
};

}  // namespace framework
