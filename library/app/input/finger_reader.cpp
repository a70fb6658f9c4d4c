/*
 * Turns the host's touches into motion events for the canvas. Read first cancels fingers that have
 * vanished, then sorts the touches by phase and sends downs, moves, cancels and ups in this order.
 * onTouchPointer_ remembers the fingers being followed, with their last places, so that CancelLost
 * can end those that went unnoticed. Two flags make Read ignore touches: invalidTouch_, set by
 * Cancel and lifted by Update, and touchCancel_, set by CancelAll and lifted by ClearTouchCancel.
 */
#include "library/app/input/finger_reader.h"

#include <algorithm>
#include <utility>

#include "engine/host.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/io/config.h"
#include "library/native/display_metrics.h"
#include "library/native/velmo_plugin.h"
#include "library/types/numbers.h"

namespace library {

namespace {

constexpr int32_t FIRST_FRAME = 11;  // earlier ones are no answer to what the player sees
constexpr int32_t MAX_FINGERS = 2;   // of a developer's touch; with more it is cancelled

// Old phones count a finger from below the status bar.
float GetStatusBarError() {
    const Canvas& canvas = Canvas::GetInstance();
    const bool counts_so = Config::APPLI_TYPE == Config::APPLITYPE_ANDROID && VelmoPlugin::GetNexaVarsion() >= 540 &&
                           VelmoPlugin::GetSDK() <= 25 && canvas.GetStatusBarHeight() > 0;
    if (!counts_so || canvas.IsFullscreen() || canvas.GetStatusBarPosition() != 0) return 0;
    // At a density of 2 this is 50. The callers subtract it from a y that counts from the bottom,
    // which puts the finger further down on the surface.
    return 25 * DisplayMetrics::Density();
}

// The surfaces count y from the top: on a screen 1920 high, a touch at 1500 becomes 420. The
// movement is passed on in the device's direction, not turned.
MotionEvent::Pointer MakePointer(const engine::Touch& touch) {
    const int32_t height = engine::GetHost().screen->Height();
    return {touch.finger,
            static_cast<float>(ToInt(touch.x)),
            static_cast<float>(height - ToInt(touch.y)),
            touch.dx,
            touch.dy,
            touch.seconds};
}

// An action for several fingers names each with a bit.
int32_t AddPointers(int32_t action, const std::vector<MotionEvent::Pointer>& pointers) {
    auto bits = static_cast<uint32_t>(action);
    // Fingers 0 and 2 add 256 and 1024. The remainder keeps the shift below 32, beyond which it
    // would be undefined.
    for (const MotionEvent::Pointer& pointer : pointers) bits |= 256u << (static_cast<uint32_t>(pointer.id) % 32);
    return static_cast<int32_t>(bits);
}

}  // namespace

const std::vector<engine::Touch>& FingerReader::Touches() { return engine::GetHost().input.State().touches; }

engine::Touch FingerReader::GetFirst() {
    engine::Touch touch = At(Touches(), 0);
    touch.y -= GetStatusBarError();
    return touch;
}

void FingerReader::Read() {
    // Stands before the return below, so that a vanished finger is cancelled even while touches
    // count for nothing.
    CancelLost();
    const std::vector<engine::Touch>& touches = Touches();
    if (invalidTouch_ || touchCancel_ || touches.empty() || IApplication::TotalFrames() < FIRST_FRAME) return;
    Changes changes;
    const float error = GetStatusBarError();
    for (engine::Touch touch : touches) {
        touch.y -= error;
        // Comes before the switch, since Follow needs the last place of a finger that Forget
        // removes there.
        const MotionEvent::Pointer pointer = Follow(touch);
        switch (touch.phase) {
        case engine::TouchPhase::Began: changes.downs.push_back(pointer); break;
        case engine::TouchPhase::Moved: changes.moves.push_back(pointer); break;
        case engine::TouchPhase::Stationary: break;
        case engine::TouchPhase::Ended:
            changes.ups.push_back(pointer);
            Forget(touch.finger);
            break;
        case engine::TouchPhase::Canceled:
            changes.cancels.push_back(pointer);
            Forget(touch.finger);
            break;
        }
    }
    if (Config::DEBUG && touches.size() > MAX_FINGERS) CancelAll(changes);

    // Asked now, because the list of moves is given away before SendUps needs the answer.
    const bool has_moves = !changes.moves.empty();
    SendDowns(changes.downs, has_moves);
    Send(MotionEvent::ACTION_MOVE, std::move(changes.moves));
    Send(MotionEvent::ACTION_CANCEL, std::move(changes.cancels));
    SendUps(changes.ups, has_moves);
}

// The device may tell no movement where a finger rests or moves slowly: then its places tell it.
MotionEvent::Pointer FingerReader::Follow(const engine::Touch& touch) {
    MotionEvent::Pointer pointer = MakePointer(touch);
    if (touch.phase == engine::TouchPhase::Began) {
        // A number may be used again, and two entries for it would leave the old place to be found
        // first.
        Forget(touch.finger);
        onTouchPointer_.push_back({pointer, touch.x, touch.y});
    }
    const auto finger = std::ranges::find(onTouchPointer_, touch.finger, [](const Finger& f) { return f.pointer.id; });
    // A finger whose beginning was ignored is not followed and keeps the movement that the device
    // told.
    if (finger == onTouchPointer_.end()) return pointer;
    // Compares the squared length: a movement of (0.5, 0.5) gives 0.5 and is replaced, (1, 0)
    // gives 1 and stands.
    if (touch.dx * touch.dx + touch.dy * touch.dy < 1) {
        pointer.dx = (touch.x - finger->x) * touch.seconds;
        pointer.dy = (touch.y - finger->y) * touch.seconds;
    }
    *finger = {pointer, touch.x, touch.y};
    return pointer;
}

void FingerReader::Forget(int32_t id) {
    std::erase_if(onTouchPointer_, [&](const Finger& finger) { return finger.pointer.id == id; });
}

void FingerReader::CancelAll(Changes& changes) {
    touchCancel_ = true;
    changes = {};
    for (const engine::Touch& touch : Touches()) {
        // Its down was just thrown away with the other changes, so there is nothing to cancel.
        if (touch.phase == engine::TouchPhase::Began) continue;
        changes.cancels.push_back(MakePointer(touch));
        Forget(touch.finger);
    }
}

// --- Motion events ------------------------------------------------------------------------------------------

void FingerReader::Send(int32_t action, Pointers pointers) const {
    if (!pointers.empty()) canvas_.OnTouchEvent(MotionEvent(action, std::move(pointers), false));
}

// The first finger of a press comes alone.
void FingerReader::SendDowns(Pointers& downs, bool has_moves) const {
    // With no moves in this frame the first new finger goes as ACTION_DOWN and the others follow
    // as ACTION_POINTER_DOWN. With moves, other fingers are down already, and all new ones go the
    // second way.
    if (!downs.empty() && !has_moves) {
        const MotionEvent::Pointer first = downs.front();
        downs.erase(downs.begin());
        Send(MotionEvent::ACTION_DOWN, {first});
        canvas_.AddTouchEffect(first.x, first.y);
    }
    // A statement of its own, because within one call the list could be moved away before
    // AddPointers reads it. SendUps does the same.
    const int32_t action = AddPointers(MotionEvent::ACTION_POINTER_DOWN, downs);
    Send(action, std::move(downs));
}

// And the last one to go is told last.
void FingerReader::SendUps(Pointers& ups, bool has_moves) const {
    Pointers first;
    // The first finger is held back for the final ACTION_UP: if 0 and 1 end together in this
    // order, 1 goes as ACTION_POINTER_UP and then 0 as ACTION_UP.
    if (!ups.empty() && !has_moves) {
        first.push_back(ups.front());
        ups.erase(ups.begin());
    }
    const int32_t action = AddPointers(MotionEvent::ACTION_POINTER_UP, ups);
    Send(action, std::move(ups));
    Send(MotionEvent::ACTION_UP, std::move(first));
}

// --- What is lost -------------------------------------------------------------------------------------------

void FingerReader::Cancel() {
    invalidTouch_ = true;
    Pointers cancelled;
    for (const engine::Touch& touch : Touches()) {
        // Only what the device itself cancelled is told here. Other fingers stay in
        // onTouchPointer_, and CancelLost tells of them once they are gone.
        if (touch.phase != engine::TouchPhase::Canceled) continue;
        MotionEvent::Pointer pointer = MakePointer(touch);
        pointer.dx = pointer.dy = pointer.seconds = 0;
        cancelled.push_back(pointer);
        Forget(touch.finger);
    }
    Send(MotionEvent::ACTION_CANCEL, std::move(cancelled));
}

void FingerReader::Update() {
    // The first mouse button has to be let go as well before Read listens again.
    if (Touches().empty() && !engine::GetHost().input.State().mouse_held[0]) invalidTouch_ = false;
    CancelLost();
}

// A finger may have gone while nobody listened: during a question to the player, or while it counted for nothing.
void FingerReader::CancelLost() {
    Pointers lost;
    std::erase_if(onTouchPointer_, [&](const Finger& finger) {
        const bool goes_on = std::ranges::any_of(Touches(), [&](const engine::Touch& touch) {
            // A touch that only begins now is a new finger with the same number, so the old one is
            // lost all the same.
            return touch.finger == finger.pointer.id && touch.phase != engine::TouchPhase::Began;
        });
        if (!goes_on) lost.push_back(finger.pointer);
        return !goes_on;
    });
    for (MotionEvent::Pointer& pointer : lost) pointer.dx = pointer.dy = pointer.seconds = 0;
    Send(MotionEvent::ACTION_CANCEL, std::move(lost));
}

}  // namespace library
