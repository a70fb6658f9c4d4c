// How a surface makes events of what the pointer did: DoBegin, then DoEvent for each area from the highest one
// downwards, then DoEnd.
//
// Two lists carry a touch from frame to frame: the areas on which the press began, and those that are held.
#include <algorithm>
#include <iterator>
#include <string_view>
#include <utility>

#include "engine/host.h"
#include "library/app/forms/form_base.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/touch/surface_base.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

// OnPointerUp compares squares with a strict "less than", so the limit is 225: a release 9 across
// and 11 down (202) still clicks, one 9 across and 12 down (225) does not.
constexpr int32_t CLICK_RADIUS = 15;  // of the surface's units: farther away it is a drag

bool IsPinch(int32_t type) { return type == TouchEvent::TYPE_PINCH_START || type == TouchEvent::TYPE_PINCH; }

// Fingers on their way apart press nothing.
bool CountsWhilePinching(int32_t type) {
    // These types still get through because they end something the area was told earlier. Without
    // them an area that was held when the pinch began would never hear that it was let go.
    return type == TouchEvent::TYPE_LEAVE || type == TouchEvent::TYPE_LOST || type == TouchEvent::TYPE_CANCEL ||
           IsPinch(type);
}

bool IsDown(int32_t action) { return action == MotionEvent::ACTION_DOWN || action == MotionEvent::ACTION_MOVE; }

// Asks the host for its present state and not last_, which is empty in each frame without a
// pointer event even while a finger rests on the screen.
bool IsPointerDown() {
    const engine::InputState& input = engine::GetHost().input.State();
    return !input.touches.empty() || input.mouse_held[0];
}

}  // namespace

// The key is kept next to the area because areas are looked up by key in the current components_,
// where the object may be another one. drag_x and drag_y start from x and y, so the class has to
// declare x and y before them.
SurfaceBase::TouchPoint::TouchPoint(const Area& area, LocalPoint at)
    : key(area->GetKey()),
      x(static_cast<float>(at.x)),
      y(static_cast<float>(at.y)),
      drag_x(x),
      drag_y(y),
      component(area) {}

// --- What comes in --------------------------------------------------------------------------------------------

void SurfaceBase::OnReceiveTouchEvent(const MotionEvent& event) {
    if (event.Pointers().empty()) return;
    // From DoBegin to EndFrame the events wait in delay_. Otherwise a handler that lets new input
    // in could change last_ and start_ while the areas are still being worked through.
    if (lock_) {
        delay_.push_back(event);
        return;
    }
    // Nobody looked between the end of a touch and the next press: only the press counts.
    if (event.GetAction() == MotionEvent::ACTION_DOWN && last_ && !IsDown(last_->action)) {
        // The held areas get their end as dropped events, which the next DoBegin puts at the front
        // of the queue. start_ has to be emptied too, or the line below that fills it would keep
        // the old touch as the beginning.
        DropTouches();
        start_.reset();
    }
    const int32_t offset = event.IsMousePointer() ? 0 : GetTouchOffset();
    const MotionEvent::Pointer& pointer = event.Pointers().front();
    const float seconds = pointer.seconds;
    if (event.GetAction() == MotionEvent::ACTION_DOWN) touchDownFinger_ = pointer.id;
    // The speed is distance over time, so 30 units in half a second give 60. Without a measured
    // time it is 0, which avoids a division by zero.
    last_ = {event.GetAction(),
             pointer.id,
             pointer.x,
             pointer.y + static_cast<float>(offset),
             seconds > 0 ? pointer.dx / seconds : 0,
             seconds > 0 ? pointer.dy / seconds : 0};
    // start_ keeps the first event of the frame and last_ the newest. A press and a move in one
    // frame thus leave DOWN in start_ and MOVE in last_, which is how BeganOn still finds the
    // press.
    if (!start_) start_ = last_;
    pinch_.Follow(event, offset);
}

void SurfaceBase::ClearTouchEvent() {
    if (std::string_view(ClassName()).find("Pad") != std::string_view::npos) return;
    // DoEnd counts this down. The first frame still delivers the ends of the dropped touches, the
    // second throws its events away, and in both the pointer is ignored.
    invalidTouchFrames_ = 2;
    clearTouchEvent_ = true;
}

// An area that has just been pressed is not held yet.
void SurfaceBase::DropTouches() {
    // The pressed areas are merged into the held ones first, so that one in both lists gets a
    // single LEAVE. With A pressed and held and B only held, the result is LEAVE A, LOST A, LEAVE
    // B.
    for (const TouchPoint& point : startTouchList_) {
        if (!Has(lastTouchList_, point.key)) lastTouchList_.push_back(point);
    }
    for (const TouchPoint& point : lastTouchList_) {
        droppedEvents_.emplace_back(TouchEvent::TYPE_LEAVE, point.component);
        if (Has(startTouchList_, point.key)) droppedEvents_.emplace_back(TouchEvent::TYPE_LOST, point.component);
    }
    startTouchList_.clear();
    lastTouchList_.clear();
}

void SurfaceBase::TouchDown(int32_t componentId) {
    if (const TouchComponent* const area = GetComponentId(componentId)) {
        // A copy, because the area's own entry may be gone by the time ProcessTouchDown uses it.
        // An unknown id changes nothing, and a second call before then replaces the first.
        touchDownComponent_ = std::make_shared<TouchComponent>(*area);
    }
}

// --- The beginning --------------------------------------------------------------------------------------------

void SurfaceBase::DoBegin() {
    lock_ = true;
    touchEvents_.clear();
    // The swap puts the events that were dropped between frames at the head of this frame and
    // leaves droppedEvents_ empty, as touchEvents_ has just been cleared.
    touchEvents_.swap(droppedEvents_);
    taskBuffer_.clear();
    CancelLostAreas(startTouchList_);
    CancelLostAreas(lastTouchList_);
    // Ascending, so the highest area comes last. Areas of equal priority keep the order in which
    // they were added.
    std::ranges::stable_sort(components_, {}, [](const Area& area) { return area->GetPriority(); });
    // Without a pointer event lastTouchX and lastTouchY keep their old values, and DoEvent refuses
    // each area.
    if (!last_) return;
    const LocalPoint at = ToLocal(last_->x, last_->y);
    lastTouchX = at.x;
    lastTouchY = at.y;
}

void SurfaceBase::CancelLostAreas(TouchPoints& points) {
    // Backwards, so that erasing an entry does not shift those still to be looked at. The
    // component is moved into the event before its entry goes.
    for (std::size_t i = points.size(); i-- > 0;) {
        if (FindArea(points[i].key)) continue;
        touchEvents_.emplace_back(TouchEvent::TYPE_CANCEL, std::move(points[i].component));
        points.erase(points.begin() + static_cast<std::ptrdiff_t>(i));
    }
}

// The result points into components_ and holds only until that list changes. If two areas share a
// key, the first in the list is found.
const SurfaceBase::Area* SurfaceBase::FindArea(int64_t key) const {
    const auto found = std::ranges::find_if(components_, [&](const Area& area) { return area->GetKey() == key; });
    return found == components_.end() ? nullptr : &*found;
}

void SurfaceBase::ProcessTouchDown() {
    if (!touchDownComponent_) return;
    // Taken out at once, so that one call of TouchDown presses only once.
    const Area area = std::exchange(touchDownComponent_, nullptr);
    // If the pointer did nothing in this frame, the place of the last known motion serves, and
    // without one a default LocalPoint.
    const std::optional<Motion>& motion = last_ ? last_ : last2_;
    AddEvent(TouchEvent::TYPE_ENTER, area);
    Press(area);
    startTouchList_.emplace_back(area, motion ? ToLocal(motion->x, motion->y) : LocalPoint());
}

// --- The events of an area ------------------------------------------------------------------------------------

void SurfaceBase::AddEvent(int32_t type, const Area& area) { taskBuffer_.emplace_back(type, area); }

void SurfaceBase::AddDrag(int32_t type, const Area& area, int32_t dx, int32_t dy) {
    AddEvent(type, area);
    taskBuffer_.back().dx = dx;
    taskBuffer_.back().dy = dy;
}

void SurfaceBase::Press(const Area& area) {
    // DoEvent compares this id for areas with FLAG_SAME_ID, and ForgetPress sets it back to -1.
    touchDownComponentId_ = area->id;
    delayEraseTouchDownComponentId_ = false;  // that was meant for the press before
    AddEvent(TouchEvent::TYPE_DOWN, area);
}

// True means that the area has taken the touch and that those below it are not asked. An area with
// FLAG_THROUGH gets its events and still answers false.
bool SurfaceBase::DoEvent(const std::shared_ptr<TouchComponent>& component) {
    if (!last_ || !component->Contains(lastTouchX, lastTouchY)) return false;
    const int32_t action = last_->action;
    // If the press began on area 5, an area 7 with this flag is passed over while the pointer
    // moves or goes up, and the touch goes on to what lies below. A new DOWN is exempt, since it
    // may set a new id.
    if (action != MotionEvent::ACTION_DOWN && component->Check(TouchOption::FLAG_SAME_ID) &&
        touchDownComponentId_ != -1 && touchDownComponentId_ != component->id) {
        return false;
    }
    // The buffer already holds events of other areas. From this index on they are this area's, and
    // AddPinch searches only there.
    const std::size_t first = taskBuffer_.size();
    switch (action) {
    case MotionEvent::ACTION_DOWN: OnPointerDown(component); break;
    case MotionEvent::ACTION_MOVE: OnPointerMove(component); break;
    case MotionEvent::ACTION_UP: OnPointerUp(component); break;
    default: break;
    }
    AddPinch(component, first);
    return !component->Check(TouchOption::FLAG_THROUGH);
}

void SurfaceBase::OnPointerDown(const Area& area) {
    if (Has(lastTouchList_, area->GetKey())) return;
    AddEvent(TouchEvent::TYPE_ENTER, area);
    // The area may already be pressed though not held, for instance by ProcessTouchDown earlier in
    // this frame. It gets no second DOWN then.
    if (Has(startTouchList_, area->GetKey())) return;
    Press(area);
    startTouchList_.emplace_back(area, LocalPoint{lastTouchX, lastTouchY});
}

// Whether the press of this very frame began on it.
bool SurfaceBase::BeganOn(const TouchComponent& area) const {
    // start_ is filled here because DoEvent requires last_, and OnReceiveTouchEvent never sets
    // last_ without start_.
    return start_->action == MotionEvent::ACTION_DOWN && CheckTouchComponent(area, start_->x, start_->y);
}

void SurfaceBase::OnPointerMove(const Area& area) {
    const int64_t key = area->GetKey();
    const auto point = std::ranges::find(startTouchList_, key, &TouchPoint::key);
    if (Has(lastTouchList_, key)) {
        // Only the finger that made the press can drag, and only an area it was pressed on.
        // Otherwise the area just hears that the pointer moves over it.
        if (point == startTouchList_.end() || last_->finger != touchDownFinger_) {
            AddEvent(TouchEvent::TYPE_MOVE, area);
        } else {
            Drag(*point, area);
        }
        return;
    }
    AddEvent(TouchEvent::TYPE_ENTER, area);
    // A pointer that slides in from elsewhere stops here with ENTER. If the press began on the
    // area and has moved on within the same frame, DOWN and the way so far are made up for: 8
    // local units to the right give a DRAG with dx 8.
    if (!BeganOn(*area)) return;
    Press(area);
    const LocalPoint from = ToLocal(start_->x, start_->y);
    AddDrag(TouchEvent::TYPE_DRAG, area, lastTouchX - from.x, lastTouchY - from.y);
    // Erased before the new entry is added, because adding may invalidate the iterator. The new
    // point is where the pointer is now, so the click distance is measured from there and not from
    // the first contact.
    if (point != startTouchList_.end()) startTouchList_.erase(point);
    startTouchList_.emplace_back(area, LocalPoint{lastTouchX, lastTouchY});
}

void SurfaceBase::OnPointerUp(const Area& area) {
    const int64_t key = area->GetKey();
    // The area was not held in the frame before, so LeaveAreas, which goes through lastTouchList_,
    // will not end this touch. Its LEAVE, and LOST if it was pressed, are therefore added here. A
    // whole tap within one frame gives DOWN, CLICK, UP, LEAVE, LOST.
    if (!Has(lastTouchList_, key)) {
        const bool began = BeganOn(*area);
        if (began) {
            Press(area);
            AddEvent(TouchEvent::TYPE_CLICK, area);
        } else {
            AddEvent(TouchEvent::TYPE_ENTER, area);
        }
        AddEvent(TouchEvent::TYPE_UP, area);
        AddEvent(TouchEvent::TYPE_LEAVE, area);
        if (began) AddEvent(TouchEvent::TYPE_LOST, area);
        return;
    }
    const auto point = std::ranges::find(startTouchList_, key, &TouchPoint::key);
    // An area that is held but was not pressed, or whose press was lost when the pointer slid off,
    // gets UP without a click.
    if (point != startTouchList_.end()) {
        const float dx = static_cast<float>(lastTouchX) - point->x, dy = static_cast<float>(lastTouchY) - point->y;
        if (dx * dx + dy * dy < CLICK_RADIUS * CLICK_RADIUS) {
            AddEvent(TouchEvent::TYPE_CLICK, area);
        } else if (last_->finger == touchDownFinger_) {
            Drag(*point, area);
        }
    }
    AddEvent(TouchEvent::TYPE_UP, area);
}

// The highest area under both fingers gets it, behind what keeps the area held.
void SurfaceBase::AddPinch(const Area& area, std::size_t first) {
    if (!pinch_.HasMoved()) return;
    // The places where the fingers began decide, not where they are now, so a pinch stays with its
    // area when the fingers leave it.
    for (const auto& [x, y] : pinch_.Begin()) {
        if (!CheckTouchComponent(*area, static_cast<float>(x), static_cast<float>(y))) return;
    }
    // Inserting may move the buffer's storage and make older iterators useless. That is why the
    // new one is returned and place is set from it.
    const auto insert = [&](auto place, int32_t type) {
        const auto event = taskBuffer_.emplace(place, type, area);
        event->pinchPointBegin_ = pinch_.Begin();
        event->pinchPointNow_ = pinch_.Now();
        return event;
    };
    // If the area's events are P, P, N, with only N not positive, the pinch goes between the
    // second P and N. N stays the newest event, by which LeaveAreas sees that the area is let go.
    auto place = std::find_if(taskBuffer_.begin() + static_cast<std::ptrdiff_t>(first), taskBuffer_.end(),
                              [](const TouchEvent& event) { return !event.IsPositive(); });
    if (pinch_.HasStarted()) place = insert(place, TouchEvent::TYPE_PINCH_START) + 1;
    insert(place, TouchEvent::TYPE_PINCH)->pinch = pinch_.Take(static_cast<double>(scaleRatio_) / 100);
}

// --- The end --------------------------------------------------------------------------------------------------

void SurfaceBase::DoEnd() {
    // Runs even when a handler throws in Deliver. Otherwise lock_ would stay set and later events
    // would pile up in delay_.
    const ScopeExit end([this] { EndFrame(); });
    const bool clears = std::exchange(clearTouchEvent_, false);
    if (clears) {
        DropTouches();
        // What the areas did in this frame comes first and their ends after it. Both buffers are
        // emptied because their events have been moved from.
        for (std::vector<TouchEvent>* const events : {&taskBuffer_, &droppedEvents_}) {
            std::ranges::move(*events, std::back_inserter(touchEvents_));
            events->clear();
        }
    }
    if (invalidTouchFrames_ > 0) {
        --invalidTouchFrames_;
        last_.reset();
        if (!clears) touchEvents_.clear();
    }
    // Up to this index stand the events carried over from before. An index is kept and not an
    // iterator, since the list still grows.
    const std::size_t first = touchEvents_.size();
    // Without a pointer event the held areas stay as they are, so a resting finger still gets its
    // ON from MarkHeldAreas. LeaveAreas comes first because HoldAreas rewrites both lists, and
    // TakeEvents last because it moves the events out of the buffer that the others read.
    if (last_ && !clears) {
        LeaveAreas();
        HoldAreas();
        TakeEvents();
    }
    MarkHeldAreas(first);
    PlaceEvents();
    Deliver();
    ForgetPress();
}

// Areas that were held and that nothing holds in this frame are left.
void SurfaceBase::LeaveAreas() {
    for (std::size_t i = lastTouchList_.size(); i-- > 0;) {
        const int64_t key = lastTouchList_[i].key;
        // Searched from the back for the newest event of the area. Its base() is the place just
        // behind: with the newest at index 2, LEAVE goes to 3 and LOST to 4.
        const auto newest = std::find_if(taskBuffer_.rbegin(), taskBuffer_.rend(),
                                         [&](const TouchEvent& event) { return event.component->GetKey() == key; });
        if (newest != taskBuffer_.rend() && newest->IsPositive()) continue;
        const Area* const area = FindArea(key);
        if (!area) continue;
        auto place = newest == taskBuffer_.rend() ? taskBuffer_.end() : newest.base();
        place = taskBuffer_.emplace(place, TouchEvent::TYPE_LEAVE, *area) + 1;
        if (Has(startTouchList_, key)) taskBuffer_.emplace(place, TouchEvent::TYPE_LOST, *area);
    }
}

void SurfaceBase::HoldAreas() {
    const bool is_down = IsDown(last_->action);
    const auto is_held = [this](const Area& area) {
        return std::ranges::any_of(
            taskBuffer_, [&](const TouchEvent& event) { return event.component == area && event.IsPositive(); });
    };
    lastTouchList_.clear();
    // After an UP nothing is held, so the list stays empty and the line that follows the loop
    // empties startTouchList_ as well.
    if (is_down && !taskBuffer_.empty()) {
        for (const Area& area : components_) {
            if (is_held(area)) lastTouchList_.emplace_back(area, LocalPoint{lastTouchX, lastTouchY});
        }
    }
    // Whoever slides off an area loses the press on it. Coming back gives ENTER and then MOVE, but
    // no drag and no click.
    std::erase_if(startTouchList_, [this](const TouchPoint& point) { return !Has(lastTouchList_, point.key); });
    touch_ = is_down;
    pinch_.EndFrame();
}

void SurfaceBase::TakeEvents() {
    const bool is_pinching =
        std::ranges::any_of(taskBuffer_, [](const TouchEvent& event) { return IsPinch(event.type); });
    for (TouchEvent& event : taskBuffer_) {
        if (!is_pinching || CountsWhilePinching(event.type)) touchEvents_.push_back(std::move(event));
    }
}

void SurfaceBase::MarkHeldAreas(std::size_t first) {
    for (const TouchPoint& point : lastTouchList_) {
        // Found anew for each area, since the insertion before may have moved the storage. With A
        // and B held and one positive event E, the result is E, ON B, ON A, as each goes directly
        // behind E.
        const auto begin = touchEvents_.begin() + static_cast<std::ptrdiff_t>(first);
        const auto positive = std::find_if(begin, touchEvents_.end(), [](const auto& e) { return e.IsPositive(); });
        const Area* const area = FindArea(point.key);
        touchEvents_.emplace(positive == touchEvents_.end() ? positive : positive + 1, TouchEvent::TYPE_ON,
                             area ? *area : point.component);
    }
}

void SurfaceBase::PlaceEvents() {
    // ON and the events of dropped touches also occur in frames without a pointer event. They get
    // the place and speed of the last motion that counted.
    const std::optional<Motion>& motion = last_ ? last_ : last2_;
    if (!motion) return;
    const LocalPoint at = ToLocal(motion->x, motion->y);
    for (TouchEvent& event : touchEvents_) {
        if (event.type == TouchEvent::TYPE_CANCEL) continue;
        event.x = at.x;
        event.y = at.y;
        event.speedX = motion->speed_x;
        event.speedY = motion->speed_y;
    }
}

// Each event goes to the first that takes it: the area's own method, the top form's, the surface.
void SurfaceBase::Deliver() {
    // Chosen once for the whole queue, so a form that comes to the top while the events are handed
    // out gets none of them through its hook.
    const OnTouchEventDelegate hook = touchEvents_.empty() ? nullptr : ChooseHook();
    while (!touchEvents_.empty()) {
        // Taken off the queue before a handler runs. A handler that asks GetTouchEventId and its
        // like therefore sees only the events still to come.
        const TouchEvent event = std::move(touchEvents_.front());
        touchEvents_.erase(touchEvents_.begin());
        const TouchOption* const option = event.component->option.get();
        if (option && option->Check(TouchOption::FLAG_CANCEL_TOUCH)) continue;
        if (option && option->onTouchEvent) {
            option->onTouchEvent(event);
            continue;
        }
        // A hook that returns false keeps the event from the surface, one that returns true lets
        // it pass.
        if (hook && !hook(event)) continue;
        // Swallows events until the next DOWN, LEAVE or CANCEL, which is delivered itself. Of
        // MOVE, UP, LEAVE only LEAVE arrives.
        if (touchCancelOnce) {
            if (event.type != TouchEvent::TYPE_DOWN && event.type != TouchEvent::TYPE_LEAVE &&
                event.type != TouchEvent::TYPE_CANCEL) {
                continue;
            }
            touchCancelOnce = false;
        }
        if (event.component->id == scrollBgComponent_) {
            OnScrollBg(event);
        } else {
            OnTouchEvent(event);
        }
    }
}

// Also after an error: the next frame begins as if nothing had happened.
void SurfaceBase::EndFrame() {
    touchEvents_.clear();
    taskBuffer_.clear();
    if (last_) last2_ = last_;
    start_.reset();
    last_.reset();
    // Unlocked before the waiting events are replayed, or they would go straight back into delay_.
    // The qualified call runs this class's method and skips any override.
    lock_ = false;
    for (const MotionEvent& event : std::exchange(delay_, {})) SurfaceBase::OnReceiveTouchEvent(event);
}

// Where the press began counts until one frame after the pointer has gone. An area that was pressed without a
// pointer is let go then, too.
void SurfaceBase::ForgetPress() {
    // If the pointer is gone in frame 10, the flag is set there and frame 11 forgets the id. A
    // press in frame 11 clears the flag before this is reached, so the new id survives.
    if (std::exchange(delayEraseTouchDownComponentId_, false)) {
        touchDownComponentId_ = -1;
        std::erase_if(startTouchList_, [this](const TouchPoint& point) { return !Has(lastTouchList_, point.key); });
    } else if (touchDownComponentId_ != -1 && !IsPointerDown()) {
        delayEraseTouchDownComponentId_ = true;
    }
}

// --- Hooks and questions --------------------------------------------------------------------------------------

void SurfaceBase::RegistTouchEventHook(FormBase& form, OnTouchEventDelegate method) {
    // Only a weak pointer is kept, so a hook does not keep its form alive. A form not owned by a
    // shared_ptr gives an empty one, and ChooseHook throws such a hook away.
    touchEventHooks_.push_back({form.weak_from_this(), std::move(method)});
}

void SurfaceBase::UnregistTouchEventHook(const FormBase& form) {
    std::erase_if(touchEventHooks_, [&](const TouchEventHook& hook) { return hook.form.lock().get() == &form; });
}

SurfaceBase::OnTouchEventDelegate SurfaceBase::ChooseHook() {
    // Hooks of closed or finishing forms go first. After that no entry has an empty form, so a
    // missing top form matches nothing.
    std::erase_if(touchEventHooks_, [](const TouchEventHook& hook) {
        const std::shared_ptr<FormBase> form = hook.form.lock();
        return !form || form->GetProcessMode() == FormManagerBase::MODE_FINISH;
    });
    const FormManagerBase* const forms = FormManagerBase::FindInstance();
    const FormBase* const top = forms ? forms->GetTopForm() : nullptr;
    const auto newest = std::find_if(touchEventHooks_.rbegin(), touchEventHooks_.rend(),
                                     [&](const TouchEventHook& hook) { return hook.form.lock().get() == top; });
    // The newest hook of the form wins. It is returned as a copy, so a handler may register or
    // remove hooks during the delivery.
    return newest == touchEventHooks_.rend() ? nullptr : newest->method;
}

// A type of -1 matches each type. The pointers lead into touchEvents_ and hold only until that
// list changes, which Deliver does for each event, so they must not be kept.
template <class Matches>
SurfaceBase::Events SurfaceBase::FindEvents(int32_t type, Matches matches) const {
    Events found;
    for (const TouchEvent& event : touchEvents_) {
        if ((type == -1 || event.type == type) && matches(*event.component)) found.push_back(&event);
    }
    return found;
}

SurfaceBase::Events SurfaceBase::GetTouchEventsId(int32_t id, int32_t type) const {
    return FindEvents(type, [&](const TouchComponent& area) { return area.id == id; });
}

SurfaceBase::Events SurfaceBase::GetTouchEventsKey(int64_t key, int32_t type) const {
    return FindEvents(type, [&](const TouchComponent& area) { return area.GetKey() == key; });
}

SurfaceBase::Events SurfaceBase::GetTouchEventsFlag(int32_t flag, int32_t type) const {
    return FindEvents(type, [&](const TouchComponent& area) { return area.Check(flag); });
}

const TouchEvent* SurfaceBase::GetTouchEventId(int32_t id, int32_t type) const {
    const Events events = GetTouchEventsId(id, type);
    return events.empty() ? nullptr : events.front();
}

const TouchEvent* SurfaceBase::GetTouchEventKey(int64_t key, int32_t type) const {
    const Events events = GetTouchEventsKey(key, type);
    return events.empty() ? nullptr : events.front();
}

const TouchEvent* SurfaceBase::GetTouchEventFlag(int32_t flag, int32_t type) const {
    const Events events = GetTouchEventsFlag(flag, type);
    return events.empty() ? nullptr : events.front();
}

}  // namespace library
