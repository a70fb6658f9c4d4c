/*
 * Drives the program frame by frame: clock and input, then changes of the window, the updates, the
 * drawing, the dialogs on top, and a wait that runs the main thread's tasks. Run repeats this
 * until quit_requested is set; Pump does a shorter turn that calls nothing in the program. What a
 * guarded callback throws is reported and the loop goes on, while any other error ends Run, though
 * not before OnQuit.
 */
#include "engine/frame_loop.h"

#include <algorithm>
#include <cstddef>
#include <exception>
#include <fstream>
#include <thread>
#include <utility>

#include "engine/system/lockstep.h"
#include "engine/system/log.h"
#include "engine/gpu/picture_codec.h"
#include "engine/system/swallowed_errors.h"

namespace engine {

namespace {

// An error that leaves the program must not end the loop.
template <class Callback>
void Guard(const char* name, Callback callback) {
    try {
        callback();
    } catch (const std::exception& error) {
        SwallowedErrors::Report(std::string(name) + " failed: " + error.what());
    } catch (...) { SwallowedErrors::Report(std::string(name) + " failed"); }
}

// A finger that merely rests does not count, so OnInput is not called for it.
bool HasChangedTouch(const InputState& input) {
    return std::ranges::any_of(input.touches, [](const Touch& t) { return t.phase != TouchPhase::Stationary; });
}

// The position is read before the giver hears of the lost focus, which may change its state.
void HandOverMouse(Input& from, Input& to) {
    const InputState& state = from.State();
    to.OnMouseMove(state.mouse_x, state.mouse_y);
    from.OnFocusLost();
}

}  // namespace

FrameLoop::FrameLoop(Host& host, InputSteps steps)
    : host_(host),
      steps_(std::move(steps)),
      next_frame_(std::chrono::steady_clock::now()),
      last_input_(host.clock->Ticks()) {
    host_.loop = this;
}

// PumpFrame tests this pointer and does nothing once it is null.
FrameLoop::~FrameLoop() { host_.loop = nullptr; }

void FrameLoop::Run(Program& program) {
    Guard("OnCreate", [&] { program.OnCreate(); });
    Guard("OnStart", [&] { program.OnStart(); });
    std::exception_ptr failure;  // of the device itself, such as a GPU without memory
    try {
        while (!host_.quit_requested) {
            if (visible_) {
                RunFrame(program);
            } else {  // nobody looks: no frames, but the host stays awake
                TakeInput();
                TellChanges(program);
            }
            Wait();
        }
        if (!host_.options.shot_file.empty()) SaveShot(host_.options.shot_file);
    } catch (...) {
        // Kept rather than passed on at once, so that OnQuit still runs before Run throws it
        // again.
        failure = std::current_exception();
        host_.quit_requested = true;
    }
    // Whatever happened, the program has to save and to end its workers before the host goes.
    Guard("OnQuit", [&] { program.OnQuit(); });
    if (failure) std::rethrow_exception(failure);
}

void FrameLoop::RunFrame(Program& program) {
    // The limits keep both divisions by the rate valid: 0 would divide by zero, and 1001 would
    // advance the clock by 1000 / 1001 = 0. If the callback throws, the former rate stays.
    Guard("GetTargetFrameRate", [&] { frame_rate_ = std::clamp(program.GetTargetFrameRate(), 1, 1000); });
    TakeInput();
    TellChanges(program);
    Guard("OnUpdate", [&] { program.OnUpdate(); });
    Guard("OnLateUpdate", [&] { program.OnLateUpdate(); });
    if (HasChangedTouch(host_.input.State())) {
        Guard("OnInput", [&] { program.OnInput(); });
    }
    const int width = host_.screen->Width(), height = host_.screen->Height();
    if (!program.KeepsPicture()) host_.gpu->BeginFrame(width, height);
    host_.gui.Begin(width, height);
    Guard("OnDraw", [&] { program.OnDraw(); });
    Show();
}

void FrameLoop::Pump() {
    if (host_.quit_requested) return;
    TakeInput();
    host_.quit_requested |= closing_;                                  // the program cannot be asked
    // focused_ and visible_ stay as they are, so the next TellChanges still finds the difference
    // and tells the program.
    SetHeard(host_.screen->IsVisible() && host_.screen->IsFocused());  // the program hears of neither meanwhile
    Show();
    Wait();
}

void FrameLoop::TakeInput() {
    host_.clock->AdvanceFrame(1000 / frame_rate_);
    const int64_t now = host_.clock->Ticks();
    // Counted from the last call, whether that came from a frame or from Pump: 50,000,000 ticks
    // give 0.05 seconds.
    const float seconds = static_cast<float>(now - std::exchange(last_input_, now)) / 1e9f;

    const bool is_modal = host_.dialogs->IsModal();
    // Handed over just when a dialog opens or closes, so the new receiver starts with the pointer
    // in its place.
    if (is_modal && !was_modal_) HandOverMouse(host_.input, host_.dialog_input);
    if (!is_modal && was_modal_) HandOverMouse(host_.dialog_input, host_.input);
    was_modal_ = is_modal;
    Input& receiver = is_modal ? host_.dialog_input : host_.input;
    closing_ |= !host_.screen->PollEvents(receiver);
    steps_.Play(receiver, host_.screen->Height());
    host_.input.Update(seconds);
    host_.dialog_input.Update(seconds);
    Guard("A dialog", [&] { host_.dialogs->Update(host_.dialog_input.State()); });
}

void FrameLoop::TellChanges(Program& program) {
    // Taken and reset together: after a refusal the program is asked again when the player next
    // tries to close.
    if (std::exchange(closing_, false)) {
        bool may_close = true;  // also when it fails to say
        Guard("MayClose", [&] { may_close = program.MayClose(); });
        host_.quit_requested |= may_close;
    }
    const bool focused = host_.screen->IsFocused(), visible = host_.screen->IsVisible();
    if (std::exchange(focused_, focused) != focused) {
        Guard("OnFocus", [&] { program.OnFocus(focused); });
    }
    SetHeard(visible);
    if (std::exchange(visible_, visible) != visible) {
        Guard("OnPause", [&] { program.OnPause(!visible); });
    }
}

void FrameLoop::SetHeard(bool heard) {
    if (std::exchange(heard_, heard) != heard) host_.sound->SuspendAll(!heard);
}

void FrameLoop::Show() {
    // The shot comes first because SaveShot begins and ends an overlay of its own, and overlays do
    // not nest.
    if (const auto file = steps_.TakeShot()) SaveShot(*file);
    DrawOverlay();
    host_.gpu->EndOverlay();
    host_.screen->Present();
    ++host_.frame;
    const int last_frame = host_.options.frames;
    if (steps_.WantsQuit() || (last_frame > 0 && host_.frame >= last_frame)) host_.quit_requested = true;
}

void FrameLoop::DrawOverlay() {
    const int width = host_.screen->Width(), height = host_.screen->Height();
    host_.gpu->BeginOverlay(width, height);
    host_.gui.Begin(width, height);
    Guard("A dialog", [&] { host_.dialogs->Draw(host_.gui); });
}

void FrameLoop::SaveShot(const std::string& file) {
    DrawOverlay();
    const PixelArea area = {0, 0, host_.screen->Width(), host_.screen->Height()};
    // Has to happen inside the overlay: after EndOverlay, id 0 would mean the program's picture
    // without the dialogs.
    const std::vector<uint8_t> rows_upwards = host_.gpu->ReadPixels(0, area);
    host_.gpu->EndOverlay();

    const std::vector<uint8_t> png = EncodePngUpwards(area.width, area.height, rows_upwards);
    std::ofstream stream(file, std::ios::binary);
    stream.write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
    // Closing writes out what is still buffered, so the test below also sees a disk that is full.
    stream.close();
    if (stream) return;
    LogLine("Cannot write the picture " + file);
    has_failed_shots_ = true;
}

// Until the next frame is due, tasks run as they come. A frame that is late still serves the workers for
// up to half its time, or loading would crawl on a slow machine.
void FrameLoop::Wait() {
    using std::chrono::milliseconds;
    const auto period = std::chrono::nanoseconds(1'000'000'000 / frame_rate_);
    auto now = std::chrono::steady_clock::now();
    // Lost time is not made up by a burst of frames. At 20 frames a second the period is 50 ms: if
    // the last frame was due at 100 and it is now 180, the next is due at 180, not 150.
    next_frame_ = std::max(next_frame_ + period, now);
    if (host_.options.fixed_clock) {  // the workers' time passes in frames too
        Lockstep::WakeSleepers();
        MainThread::RunPending();
        if (!host_.options.headless) std::this_thread::sleep_until(next_frame_);
        return;
    }
    const auto end_of_service = now + period / 2;
    for (;;) {
        const bool ran = MainThread::RunPending() > 0;
        now = std::chrono::steady_clock::now();
        // On time, the frame starts as soon as it is due and no task ran; while tasks keep coming,
        // it is held until half a period after the start, 25 ms at 20 frames a second.
        if (now >= next_frame_ && (!ran || now >= end_of_service)) return;
        // Idle work gets just the spare time, one step a round, so that new tasks go first.
        if (now < next_frame_ && MainThread::RunIdleStep()) continue;
        // Rounded up, or the last fraction of a millisecond would become a wait of zero and a busy
        // loop.
        const auto left = std::chrono::ceil<milliseconds>(next_frame_ - now);
        MainThread::WaitForTask(static_cast<int>(std::max(left, milliseconds(1)).count()));
    }
}

void PumpFrame() {
    Host& host = GetHost();
    if (host.loop) host.loop->Pump();
}

}  // namespace engine
