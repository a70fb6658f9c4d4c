// Makes the frames of a host: until the program ends, or one by one for tests.
#pragma once

#include <chrono>
#include <string>

#include "engine/host.h"
#include "engine/input/input_steps.h"

namespace engine {

class FrameLoop {
public:
    // Becomes the host's loop. With a fixed clock and no screen frames follow each other without a pause.
    explicit FrameLoop(Host& host, InputSteps steps = {});
    ~FrameLoop();
    FrameLoop(const FrameLoop&) = delete;
    FrameLoop& operator=(const FrameLoop&) = delete;

    void Run(Program& program);       // until the program is to quit
    void RunFrame(Program& program);  // one frame without the wait
    void Pump();                      // see PumpFrame

    // Whether an answer to a question can come at all: from the player or from the rest of the input file.
    bool CanTakeInput() const { return !host_.options.headless || !steps_.IsOver(); }

    // What the player sees now, as a PNG file.
    void SaveShot(const std::string& file);
    bool HasFailedShots() const { return has_failed_shots_; }

private:
    using Time = std::chrono::steady_clock::time_point;

    void TakeInput();
    void TellChanges(Program& program);
    void SetHeard(bool heard);
    void Show();
    void DrawOverlay();
    void Wait();

    Host& host_;
    InputSteps steps_;
    int frame_rate_ = 20;
    Time next_frame_;
    int64_t last_input_ = 0;  // ticks
    bool was_modal_ = false;
    bool focused_ = true;
    bool visible_ = true;
    bool heard_ = true;
    bool closing_ = false;  // the player has closed the window in this frame
    bool has_failed_shots_ = false;
};

}  // namespace engine
