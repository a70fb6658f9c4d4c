// Tells the surfaces what the mouse does: its left button is a finger, its right one presses the areas that want
// it, and the wheel moves two fingers apart where it zooms.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "library/app/input/action_replay.h"
#include "library/app/input/motion_event.h"

namespace library {

class Canvas;
class FormBase;

class MouseReader {
public:
    explicit MouseReader(Canvas& canvas) : canvas_(canvas) {}

    void Read(int32_t wheelMode);                                   // once a frame
    void Cancel() { isCancelled_ = onMousePosition_.has_value(); }  // a press counts for nothing until it is let go
    void CaptureStart() { cpatureStart_ = true; }

    bool IsRight() const { return onMouseRight_; }
    bool IsReplayInput() const { return isReplayInput_; }  // a button is down, and a recording says so
    bool IsTimeSkip() const { return onMouseRight_ && timeSkip_; }
    int64_t GetSkippedTime() const;  // milliseconds

private:
    using Pointers = std::vector<MotionEvent::Pointer>;
    struct State {
        float x, y;  // pixels, y downwards
        bool left, right;
        float wheel;
    };
    // Two fingers that nobody sees.
    struct Pinch {
        float x, to_x, y;
        int64_t time;  // of the last turn
        Pointers Both() const { return {{0, x, y}, {1, to_x, y}}; }
    };
    struct TimeSkip {
        int32_t frames;
        std::weak_ptr<FormBase> form;
        int64_t begin;
    };

    static std::optional<ActionReplay::Record> ReadRecord(bool& capture);
    void Capture();
    void Follow(const State& mouse);
    void Press(const State& mouse);
    void Turn(float wheel);
    void EndPinch();
    void SkipTime(bool right);
    void Send(int32_t action, Pointers pointers, bool is_right = false) const;

    Canvas& canvas_;
    std::optional<std::array<float, 2>> place_;            // of the frame before
    std::optional<std::array<float, 2>> onMousePosition_;  // where the button that is held was last
    bool isCancelled_ = false;
    std::optional<Pinch> onMousePinch_;
    bool cpatureStart_ = false;
    bool isReplayInput_ = false;

    // For the developer: a double click with the right button, held the second time, lets hours pass.
    bool onMouseRight_ = false;
    std::optional<int64_t> onMouseRightTime1_, onMouseRightTime2_;  // when it was pressed and let go
    std::optional<TimeSkip> timeSkip_;
};

}  // namespace library
