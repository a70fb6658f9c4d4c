/*
 * Events change raw state as they arrive, and Update turns what has gathered into one InputState.
 * Keys, mouse buttons and pad buttons go through latches, which compare the last snapshot with the
 * raw state and stretch quick changes over several snapshots. Touches wait in a list of fingers
 * until their end has been listed. Strokes and wheel turns are handed over whole and start again
 * from nothing.
 */
#include "engine/input/input.h"

#include <algorithm>
#include <utility>

namespace engine {

template <std::size_t N>
void Input::Latch<N>::Set(std::size_t index, bool is_down) {
    // A repeated state is no change, so a key that repeats while held does not count as pressed
    // again.
    if (index >= N || down[index] == is_down) return;
    down[index] = is_down;
    (is_down ? went_down : went_up).set(index);
}

template <std::size_t N>
void Input::Latch<N>::SetAll(std::bitset<N> now_down) {
    went_down |= now_down & ~down;
    went_up |= down & ~now_down;
    down = now_down;
}

// Each press shows at least once as held and each release at least once as not held, one after the other.
template <std::size_t N>
std::bitset<N> Input::Latch<N>::Next(std::bitset<N> held) {
    // A click between two snapshots has held 0, down 0 and both edges 1: `begun` makes it 1 now,
    // and the next call finds held 1, down 0 and returns 0. A bit that was held, let go and
    // pressed again has down 1 and both edges 1: it reads 0 now and 1 next time.
    const std::bitset<N> kept = held & down & ~went_up;
    const std::bitset<N> begun = ~held & (down | went_down);
    went_down &= held & went_up;  // pressed again: waits until the release has shown
    // Keeps the release that is still to be shown. Without it, a new press before the next call
    // would look like one long hold.
    went_up = begun & ~down;
    return kept | begun;
}

void Input::OnMouseMove(float x, float y) { mouse_ = {x, y}; }

void Input::OnMouseButton(int button, bool down) {
    if (button < 0) return;
    // The first place since the last one was shown wins; later presses do not move it.
    std::optional<Position>& place = down ? click_ : release_;
    if (!place) place = mouse_;
    buttons_.Set(static_cast<std::size_t>(button), down);
}

void Input::OnWheel(float notches) { wheel_ += notches; }

void Input::OnKey(int key, bool down) {
    if (key < 0 || key >= KEY_COUNT) return;
    // Looks at the raw state before Set changes it, so a held key gives one stroke however often
    // it repeats.
    if (down && !keys_.down[static_cast<std::size_t>(key)]) {
        strokes_.push_back({.text = {},
                            .key = key,
                            .shift = keys_.down[KEY_LEFT_SHIFT] || keys_.down[KEY_RIGHT_SHIFT],
                            .control = keys_.down[KEY_LEFT_CONTROL] || keys_.down[KEY_RIGHT_CONTROL]});
    }
    keys_.Set(static_cast<std::size_t>(key), down);
}

void Input::OnText(std::string_view text) {
    if (!text.empty()) strokes_.push_back({.text = std::string(text)});
}

void Input::OnPad(const PadState& pad) {
    pad_ = pad;
    pad_buttons_.SetAll(pad.buttons);
}

Input::Finger* Input::FindOpenFinger(int finger) {
    // A finger that has ended may still be in the list beside a new touch with the same number, so
    // it is passed over.
    const auto is_open = [&](const Finger& f) { return f.touch.finger == finger && !f.end; };
    const auto found = std::find_if(fingers_.begin(), fingers_.end(), is_open);
    return found == fingers_.end() ? nullptr : &*found;
}

void Input::OnTouch(int finger, TouchPhase phase, float x, float y) {
    Finger* open = FindOpenFinger(finger);
    if (phase == TouchPhase::Began) {
        // The end of the older touch never came, so it is canceled before the new one joins the
        // list.
        if (open) open->end = TouchPhase::Canceled;
        Finger begun;
        begun.touch.finger = finger;
        begun.touch.x = x;
        begun.touch.y = y;
        begun.newest = {x, y};
        fingers_.push_back(begun);
    } else if (open) {
        open->newest = {x, y};
        if (phase == TouchPhase::Ended || phase == TouchPhase::Canceled) open->end = phase;
    }
}

void Input::OnFocusLost() {
    // Goes through the latches, so that the releases show in the coming snapshots.
    keys_.SetAll({});
    buttons_.SetAll({});
    PadState idle;
    idle.connected = pad_.connected;
    OnPad(idle);
    for (Finger& finger : fingers_) {
        if (!finger.end) finger.end = TouchPhase::Canceled;
    }
}

void Input::Update(float seconds) {
    const std::bitset<KEY_COUNT> before = state_.held;
    state_.held = keys_.Next(before);
    state_.pressed = state_.held & ~before;
    state_.released = before & ~state_.held;

    // The old snapshot's buttons are needed here, so this comes before `pad_` overwrites them with
    // the raw ones.
    const auto pad_held = pad_buttons_.Next(state_.pad.buttons);
    state_.pad = pad_;
    state_.pad.buttons = pad_held;

    state_.wheel = wheel_ / 10;
    wheel_ = 0;
    state_.strokes = std::exchange(strokes_, {});
    state_.text.clear();
    for (const Stroke& stroke : state_.strokes) state_.text += stroke.text;
    UpdateMouse();
    UpdateTouches(seconds);
}

void Input::UpdateMouse() {
    std::bitset<3> before;
    for (std::size_t i = 0; i < 3; ++i) before[i] = state_.mouse_held[i];
    const std::bitset<3> held = buttons_.Next(before);
    for (std::size_t i = 0; i < 3; ++i) {
        state_.mouse_held[i] = held[i];
        state_.mouse_pressed[i] = held[i] && !before[i];
        state_.mouse_released[i] = before[i] && !held[i];
    }
    // A press and a release count where they happened, however far the mouse has moved since.
    const bool pressed = (held & ~before).any(), released = (before & ~held).any();
    Position shown = mouse_;
    if (released) shown = release_.value_or(mouse_);
    // When one button goes down as another comes up, the place of the press wins.
    if (pressed) shown = click_.value_or(mouse_);
    // A press that still waits behind a release keeps its place for the snapshot that will show
    // it.
    if (pressed || buttons_.went_down.none()) click_.reset();
    if (released || buttons_.went_up.none()) release_.reset();
    state_.mouse_x = shown.x;
    state_.mouse_y = shown.y;
}

void Input::UpdateTouches(float seconds) {
    state_.touches.clear();
    std::vector<Finger> open;
    for (Finger& finger : fingers_) {
        Touch& touch = finger.touch;
        // A finger that came back at once waits until its first touch has been listed as ended.
        const auto is_same = [&](const Touch& other) { return other.finger == touch.finger; };
        if (std::any_of(state_.touches.begin(), state_.touches.end(), is_same)) {
            open.push_back(finger);
            continue;
        }
        // A new finger is first listed as Began where it touched down; movement since then shows
        // up in the next snapshot's dx and dy.
        if (finger.listed) {
            touch.dx = finger.newest.x - touch.x;
            touch.dy = finger.newest.y - touch.y;
            touch.x = finger.newest.x;
            touch.y = finger.newest.y;
            const bool moved = touch.dx != 0 || touch.dy != 0;
            touch.phase = finger.end.value_or(moved ? TouchPhase::Moved : TouchPhase::Stationary);
            // With 0.05 seconds a frame, a finger that rests for two frames and then moves reads
            // 0.05, 0.1 and 0.15, and counts from 0 again.
            touch.seconds = finger.unchanged + seconds;
            finger.unchanged = moved ? 0 : touch.seconds;
        }
        state_.touches.push_back(touch);
        // A finger leaves the list only once its end has been listed. One that ended before its
        // first listing stays for another round.
        if (!finger.listed || !finger.end) {
            finger.listed = true;
            open.push_back(finger);
        }
    }
    fingers_ = std::move(open);
}

}  // namespace engine
