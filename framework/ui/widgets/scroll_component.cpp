/*
 * Keeps a position within a range and lets the player change it, through a bar that the view
 * handles or by dragging the content itself. OnDraw lays out the touch area, OnTouchScroll turns
 * its events into steps for Drag, and OnUpdate lets the last speed run out. All of them work on
 * scroll_, which may lie beyond an end for a while: SetValue and Drag store it as it comes, and
 * Value and OnUpdate bring it back into the range.
 */
#include "framework/ui/widgets/scroll_component.h"

#include <cmath>
#include <utility>

#include "framework/ui/view/vf_game_view.h"
#include "library/types/graph.h"

namespace framework {

using library::TouchEvent;
using library::TouchOption;

namespace {

constexpr float BAR_WIDTH = 6;
constexpr int32_t TAP_REACH = 3;   // a finger that moves farther drags
constexpr float FRICTION = 0.78F;  // what an update leaves of the speed

bool IsHeld() { return VfGameView::GetInstance().CheckTouch(ScrollComponent::TID_SCROLL); }  // the current one

}  // namespace

void ScrollComponent::InitClass() { CreateTouchArea(TID_SCROLL, &ScrollComponent::OnTouchScroll); }

ScrollComponent::ScrollComponent(std::string name, Orientations orientation, ScrollStyles style, int32_t minimum,
                                 int32_t maximum, int32_t largeChange)
    : ComponentBase(std::move(name)),
      Orientation(orientation),
      Style(style),
      minimum_(minimum),
      maximum_(maximum),
      largeChange_(largeChange),
      scroll_(static_cast<float>(minimum)) {}

// The position is left alone here. If it no longer fits, Value already answers within the new
// range, and the next OnUpdate corrects scroll_ itself.
void ScrollComponent::SetRange(int32_t minimum, int32_t maximum, int32_t largeChange) {
    minimum_ = minimum;
    maximum_ = maximum;
    largeChange_ = largeChange;
}

int32_t ScrollComponent::Value() const { return library::ToInt(AdjustScroll(scroll_)); }

// GetLast is never below minimum_, because Maximum() is at least one page. With a range of 0 to
// 100 and a page of 20 the result lies in 0 to 80; with a page of 150 it can only be 0.
float ScrollComponent::AdjustScroll(float value) const {
    return std::min<float>(std::max<float>(value, minimum_), GetLast());
}

void ScrollComponent::Reset() {
    // A speed left over would carry the position away from the start again.
    scrollFriction_ = 0;
    SetValue(minimum_);
}

void ScrollComponent::OnUpdate() {
    scroll_ = AdjustScroll(scroll_);
    if (scrollFriction_ == 0) return;
    if (!IsHeld()) {
        // After the correction above, the lower bound is at most 0 and the upper at least 0. The
        // step therefore ends exactly at an end, and there the speed becomes 0.
        scrollFriction_ = std::clamp(scrollFriction_, minimum_ - scroll_, GetLast() - scroll_);
        scroll_ += scrollFriction_;
    }
    // The speed also fades while the finger is down, so a finger that rests before it lifts leaves
    // little to coast with. A speed of 10 gives steps of 10, 7.8, 6.1 and so on.
    scrollFriction_ *= FRICTION;
}

// --- The bar ------------------------------------------------------------------------------------------------

bool ScrollComponent::IsBarValue(int32_t type) const {
    return Style == ScrollStyles::ScrollBar && type == VfGameView::VALUE_SCROLL;
}

library::TouchValue ScrollComponent::GetTouchValue(int32_t type, int32_t /*index*/) {
    return IsBarValue(type) ? library::ToInt(scroll_) : library::TouchValue::Empty;
}

bool ScrollComponent::SetTouchValue(int32_t type, int32_t value) {
    if (IsBarValue(type)) SetValue(value);
    return IsBarValue(type);
}

// The view draws it and moves it.
void ScrollComponent::DrawBar(library::Graphics& g, float right, float y, float height) const {
    const int32_t selection = AutoSelection ? VfGameView::VALUE_SELECT : -1;
    VfGameView::AddTouch(g, VfGameView::ID_VSCROLLBAR, right - BAR_WIDTH, y + 1, BAR_WIDTH, height - 2,
                         VfGameView::VALUE_SCROLL, TouchOption::Create({maximum_ - minimum_, largeChange_, selection}));
    VfGameView::AddTouch(g, VfGameView::ID_SCROLLBG, right - BAR_WIDTH, y + 1, BAR_WIDTH, height - 2, 0);
}

// --- Dragging -----------------------------------------------------------------------------------------------

// What lies below gets the touch too, until it is a drag; that goes on wherever the finger moves.
void ScrollComponent::OnDraw(library::Graphics& g, float x, float y, float width, float height) {
    if (Style == ScrollStyles::ScrollBar) return DrawBar(g, x + width, y, height);
    VfGameView& view = VfGameView::GetInstance();
    if (IsHeld()) {
        view.AddTouchComponent(TID_SCROLL, 0, 0, view.GetGameWidth(), view.GetGameHeight(), 0,
                               TouchOption::Drag(1, 1, scrollLock_ ? TouchOption::FLAG_THROUGH : 0));
        return;
    }
    // A size of zero or less means the rest of the view.
    if (width <= 0) width = view.GetGameWidth() - x;
    if (height <= 0) height = view.GetGameHeight() - y;
    VfGameView::AddTouch(g, TID_SCROLL, x, y, width, height, 0, TouchOption::Drag(1, 1, TouchOption::FLAG_THROUGH));
}

void ScrollComponent::OnTouchScroll(const TouchEvent& event) {
    switch (event.type) {
    case TouchEvent::TYPE_DOWN:
        scrollOnDown_ = {event.x, event.y};
        scrollLock_ = true;
        scrollFriction_ = 0;
        break;
    case TouchEvent::TYPE_LEAVE:
    case TouchEvent::TYPE_CANCEL: IsScrolling = false; break;
    case TouchEvent::TYPE_GRID_DRAG: {
        const bool is_vertical = Orientation == Orientations::Vertical;
        const int32_t distance = is_vertical ? event.y - scrollOnDown_.Y : event.x - scrollOnDown_.X;
        // A distance of 3 is still a tap, 4 is a drag. Once the lock is off it stays off for this
        // touch, even if the finger returns to where it began.
        if (scrollLock_ && std::abs(distance) <= TAP_REACH) break;
        scrollLock_ = false;
        // The content follows the finger, so the position moves against it.
        Drag(is_vertical ? -event.dy : -event.dx);
        break;
    }
    default: break;
    }
}

// Beyond an end every unit counts less, and none after half a page.
void ScrollComponent::Drag(int32_t change) {
    // A step of 0 would get the direction -1 below and wipe out a positive speed.
    if (change == 0) return;
    const float way = change > 0 ? 1 : -1, length = std::abs(change);
    if (way * scrollFriction_ < length) scrollFriction_ = change;  // it was slower, or went the other way

    // Asked again for every unit beyond the end, since scroll_ has moved by then; there the room
    // is negative. From 75 with the last value 80, a change of 8 moves 5 in full and the other 3
    // units with a shrinking weight.
    const auto get_room = [&] { return change > 0 ? GetLast() - scroll_ : scroll_ - minimum_; };
    const float within = std::clamp(get_room(), 0.0F, length);
    scroll_ += way * within;
    for (float rest = length - within; rest > 0; --rest) {
        scroll_ += way * library::Graph::Easing(1.0F, 0.0F, static_cast<float>(largeChange_ / 2), -get_room(), 80.0F);
    }
    IsScrolling = true;
}

}  // namespace framework
