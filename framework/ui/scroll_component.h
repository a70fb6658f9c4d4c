// How far a list has moved, and the bar at its right side that moves it.
#pragma once

#include <cstdint>
#include <string>

#include "library/app/ui_component.h"

namespace framework {

class ScrollComponent : public library::UIComponent {
public:
    ScrollComponent(std::string name, int32_t minimum, int32_t maximum, int32_t largeChange);
    const char* ClassName() const override { return "ScrollComponent"; }

    // The first visible row. What lies out of range counts as the nearest that does not.
    int32_t Value() const;
    void SetValue(int32_t value) { scroll_ = value; }
    void SetRange(int32_t minimum, int32_t maximum, int32_t largeChange);  // of rows, and how many are visible
    int32_t LargeChange() const { return largeChange_; }
    void Reset() { scroll_ = minimum_; }

    bool AutoSelection = true;  // the chosen row moves with the list

protected:
    void OnDraw(library::Graphics& g, float x, float y, float width, float height) override;
    void OnUpdate() override { scroll_ = Value(); }

private:
    void Move(int32_t rows);

    int32_t minimum_, maximum_, largeChange_;
    int32_t scroll_;
};

}  // namespace framework
