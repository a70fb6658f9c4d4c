/*
 * Keeps the first visible row of a list and draws the bar that shows it. scroll_ may lie out of
 * range after SetValue or SetRange; Value() clamps it on reading, and OnUpdate and Move store the
 * clamped row. OnDraw registers the touch area anew, and its drags lead to Move, which can take
 * the view's selection along.
 */
#include "framework/ui/scroll_component.h"

#include <algorithm>
#include <utility>

#include "framework/ui/vf_game_view.h"
#include "library/app/touch_event.h"
#include "library/graphics/graphics.h"
#include "library/types/numbers.h"

namespace framework {

using library::TouchEvent;

namespace {

constexpr uint32_t GROOVE = 0xFFC9B48C, THUMB = 0xFFB03A2E;
constexpr float BAR = 5, SHORTEST = 4;

}  // namespace

ScrollComponent::ScrollComponent(std::string name, int32_t minimum, int32_t maximum, int32_t largeChange)
    : UIComponent(std::move(name)), minimum_(minimum), maximum_(maximum), largeChange_(largeChange), scroll_(minimum) {
    SetEnable(true);
}

void ScrollComponent::SetRange(int32_t minimum, int32_t maximum, int32_t largeChange) {
    minimum_ = minimum;
    maximum_ = maximum;
    largeChange_ = largeChange;
}

// The minimum is applied last and wins when all rows fit: with 3 rows and room for 5, the upper
// limit is -2 and the result 0.
int32_t ScrollComponent::Value() const { return std::max(minimum_, std::min(scroll_, maximum_ - largeChange_)); }

void ScrollComponent::OnDraw(library::Graphics& g, float x, float y, float width, float height) {
    const int32_t rows = maximum_ - minimum_, hidden = rows - largeChange_;
    if (hidden <= 0 || largeChange_ <= 0) return;
    const float left = x + width - BAR, row = height / static_cast<float>(rows);
    const float length = std::max(row * static_cast<float>(largeChange_), SHORTEST);
    const float top = y + row * static_cast<float>(Value() - minimum_);
    g.FillRect(left, y, BAR, height, GROOVE);
    g.FillRect(left, top, BAR, length, THUMB);

    // Pixels of drag per row. With 100 rows, 10 of them visible, and a height of 200, the thumb is
    // 20 long and a row takes 180 / 90 = 2.
    const float step = std::max((height - length) / static_cast<float>(hidden), 1.0F);
    VfGameView::AddTouch(g, VfGameView::ID_VSCROLLBAR, library::ToInt(left) - 20, library::ToInt(y), 45,
                         library::ToInt(height), VfGameView::VALUE_SCROLL,
                         library::TouchOption::Drag(0, step, library::TouchOption::FLAG_MAX_PRIORITY)
                             ->OnTouchEvent([self = weak_from_this()](const TouchEvent& event) {
                                 // The handler holds a weak pointer, so it neither keeps the
                                 // component alive nor touches one that is gone.
                                 const auto bar = std::static_pointer_cast<ScrollComponent>(self.lock());
                                 if (bar && event.type == TouchEvent::TYPE_GRID_DRAG) bar->Move(event.dy);
                             }));
}

void ScrollComponent::Move(int32_t rows) {
    const int32_t before = Value();
    scroll_ = before + rows;
    scroll_ = Value();
    if (!AutoSelection || scroll_ == before) return;
    // Follows the distance really moved: a drag of 5 rows with 2 left shifts the selection by 2.
    const int32_t selected = VfGameView::Get(VfGameView::VALUE_SELECT) + scroll_ - before;
    // The value shares one integer with its key, and a negative one would overwrite the key's
    // bits.
    VfGameView::Set(VfGameView::VALUE_SELECT | std::clamp(selected, 0, maximum_ - 1));
}

}  // namespace framework
