// Tells the surfaces what the fingers do. Each finger that went down for them also goes up, or is cancelled,
// whatever happens in between.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/input/input.h"
#include "library/app/input/motion_event.h"

namespace library {

class Canvas;

class FingerReader {
public:
    explicit FingerReader(Canvas& canvas) : canvas_(canvas) {}

    void Read();    // once a frame in which a touch changed
    void Update();  // once a frame
    void Cancel();  // what is down now counts for nothing any more

    void ClearTouchCancel() { touchCancel_ = false; }
    static bool IsAnyDown() { return !Touches().empty(); }
    static engine::Touch GetFirst();  // there is one

private:
    using Pointers = std::vector<MotionEvent::Pointer>;

    // A finger of which the surfaces know.
    struct Finger {
        MotionEvent::Pointer pointer;
        float x, y;  // as the device counts
    };
    // What happened since the last frame, by kind.
    struct Changes {
        Pointers downs, moves, ups, cancels;
    };

    static const std::vector<engine::Touch>& Touches();
    MotionEvent::Pointer Follow(const engine::Touch& touch);
    void Forget(int32_t id);
    void CancelAll(Changes& changes);
    void CancelLost();
    void Send(int32_t action, Pointers pointers) const;
    void SendDowns(Pointers& downs, bool has_moves) const;
    void SendUps(Pointers& ups, bool has_moves) const;

    Canvas& canvas_;
    std::vector<Finger> onTouchPointer_;
    bool invalidTouch_ = false;  // until everything is let go
    bool touchCancel_ = false;   // likewise, for the developer
};

}  // namespace library
