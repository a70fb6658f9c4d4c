// One frame of the application, and the way of other threads into it.
#include <algorithm>
#include <map>
#include <mutex>
#include <utility>

#include "engine/host.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/screens/splash_screen.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/app/input/vm_input.h"
#include "library/graphics/font.h"
#include "library/graphics/graphics.h"
#include "library/graphics/image.h"
#include "library/graphics/offscreen.h"
#include "library/io/config.h"
#include "library/io/exceptions.h"
#include "library/io/system/jsystem.h"
#include "library/io/log.h"
#include "library/io/system/profiler.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/media/seb.h"
#include "library/media/sound_player.h"
#include "library/native/display_metrics.h"
#include "library/native/fep_panel.h"
#include "library/native/velmo_plugin.h"
#include "library/types/jnumbers.h"
#include "library/types/scope_exit.h"

namespace library {

using engine::MainThread;

namespace {

constexpr int64_t METRICS_PERIOD = 1001;     // milliseconds
constexpr int64_t BOOT_ERROR_PERIOD = 3000;  // milliseconds
constexpr int32_t LAYOUT_PERIOD = 50;        // milliseconds

// The mutex guards the map and the counter together. As the numbers rise, the map's order is also
// the order in which the methods were added and are run.
struct Subscribers {
    std::mutex mutex;
    std::map<int32_t, IApplication::UpdatedMethod> methods;  // by their numbers, which rise
    int32_t last = 0;
};

// Built at the first call, so a subscription made while other static objects are still being
// constructed finds it ready.
Subscribers& TheSubscribers() {
    static Subscribers subscribers;
    return subscribers;
}

// The developer reads of a task's error also where nobody waits for it.
MainThread::Task Logged(std::string_view where, MainThread::Task task) {
    // `where` is kept as a view, not a copy, so its text must outlive the task; the callers here
    // pass literals.
    return [where, task = std::move(task)] {
        try {
            task();
        } catch (const std::exception& error) {
            Log::Print(std::string(where) + ":" + Log::GetThrowableText(error));
            // Thrown again so that a caller who waits for the task still receives the error after
            // it was logged.
            throw;
        }
    };
}

void AdjustLayout() {
    Canvas* const canvas = Canvas::FindInstance();
    if (canvas && canvas->GetSurfaceManager()) canvas->GetSurfaceManager()->DoAdjustSurfaceLayout();
}

}  // namespace

// --- Other threads ------------------------------------------------------------------------------------------

bool IApplication::CheckUiThread() {
    // A call that comes too early is only reported in the log. The answer depends on the thread
    // alone.
    if (!instance_ || !instance_->created_) {
        Log::Info("アプリケーションの初期化が完了していません。MyConfigでstatic変数の初期値に関数を指定してませんか？");
    }
    return MainThread::IsCurrent();
}

// On the UI thread `start` runs at once, elsewhere it is handed over by Call or Post. With `wait`
// on the UI thread an error goes to the caller; without it the error is swallowed, since a caller
// that does not wait expects none from the task.
void IApplication::DoRunOnUiThread(std::function<void()> start, bool wait) {
    if (!CheckUiThread()) {
        MainThread::Task task = Logged("ExecuteUIMethods", std::move(start));
        if (wait) MainThread::Call(std::move(task));
        else MainThread::Post(std::move(task));
    } else if (wait) {
        start();
    } else {
        try {
            start();
        } catch (const std::exception& error) { Log::Swallowed("RunOnUiThread", error); }
    }
}

// The logging wrapper is put on here only for the direct call. On the other path DoRunOnUiThread
// adds its own, so an error is not wrapped and logged twice.
void IApplication::FetchFromUiThread(std::function<void()> method) {
    if (CheckUiThread()) Logged("RunOnUiThread", std::move(method))();
    else DoRunOnUiThread(std::move(method), true);
}

// True means that `start` has already run, false that it waits in the queue for
// ExecuteUpdateMethods. UpdatePhase holds update_ true, so a task that calls this from within the
// phase runs its follow-up immediately.
bool IApplication::RunOnUpdate(std::function<void()> start) {
    if (!update_) {
        updateMethodTasks_.push_back(std::move(start));
        return false;
    }
    start();
    return true;
}

// An error ends the update; the tasks behind it wait for the next one.
void IApplication::ExecuteUpdateMethods() {
    while (!updateMethodTasks_.empty()) {
        const MainThread::Task task = Logged("ExecuteUpdateMethods", std::move(updateMethodTasks_.front()));
        // Removed before it runs: a task that throws is not tried again in the next update.
        updateMethodTasks_.pop_front();
        task();
    }
}

// Polls the condition until it holds and returns false on a timeout; a timeout of 0 or less waits
// without limit. The condition is tested before the time. With interval 100, timeout 250 and a
// quick condition, `slept` goes 0, 100, 200, 300, and at 300 the method gives up.
bool IApplication::Wait(const std::function<bool()>& wait, int64_t interval, int64_t timeout) {
    const bool is_main = CheckUiThread();
    // Runs on every way out, also when the condition or a UI task throws. Another thread leaves
    // the flag alone, as it describes the UI thread.
    const ScopeExit clear([&] {
        if (is_main) isWaiting_ = false;
    });
    // A step of at least 1 makes `slept` grow even for an interval of 0, so the timeout is reached
    // even if the clock is set back meanwhile.
    const int64_t begin = JSystem::CurrentTimeMillis(), step = std::max<int64_t>(interval, 1);
    for (int64_t slept = 0; !wait(); slept += step) {
        if (timeout > 0 && std::max(slept, JSystem::CurrentTimeMillis() - begin) > timeout) return false;
        if (is_main) {
            // While the UI thread sits in this loop no frame runs, so tasks from other threads
            // must be executed here; a condition that depends on one of them would otherwise not
            // come true. The flag is set again in each round because a nested Wait on this thread
            // clears it when it leaves.
            isWaiting_ = true;
            ExecuteUIMethods();
            AdjustLayout();
        }
        JThread::Sleep(step);
    }
    return true;
}

void IApplication::Sleep(int32_t ms) {
    // Sleeps in slices with a layout adjustment before each: 120 ms becomes 50, 50 and 20. Zero or
    // a negative time returns at once.
    for (int32_t left = ms; left > 0; left -= LAYOUT_PERIOD) {
        AdjustLayout();
        JThread::Sleep(std::min(left, LAYOUT_PERIOD));
    }
}

int32_t IApplication::AddUpdated(UpdatedMethod method) {
    Subscribers& subscribers = TheSubscribers();
    const std::lock_guard lock(subscribers.mutex);
    // The first number handed out is 1.
    subscribers.methods.emplace(++subscribers.last, std::move(method));
    return subscribers.last;
}

void IApplication::RemoveUpdated(int32_t id) {
    Subscribers& subscribers = TheSubscribers();
    const std::lock_guard lock(subscribers.mutex);
    subscribers.methods.erase(id);
}

// Of a copy: a method may remove itself.
void IApplication::RunUpdated() {
    Subscribers& subscribers = TheSubscribers();
    std::unique_lock lock(subscribers.mutex);
    const auto methods = subscribers.methods;
    // Unlocked before the calls, because a method that adds or removes a subscriber takes the same
    // mutex and would block itself. One removed during the pass may still run from the copy; one
    // added during it starts with the next pass.
    lock.unlock();
    for (const auto& [id, method] : methods) method();
}

// --- Update -------------------------------------------------------------------------------------------------

void IApplication::Update() {
    // The early returns below leave updateTime_ at the value of the last full update.
    const int64_t begin = JSystem::CurrentTimeMillis();
    if (bootError_) {
        // Zero means that the period has not begun. It starts with the first update that sees the
        // error, and until it is over Draw shows the message.
        if (bootErrorBeginTime_ == 0) bootErrorBeginTime_ = begin;
        if (begin - bootErrorBeginTime_ > BOOT_ERROR_PERIOD) TerminateCheck(true);
        return;
    }
    Profiler::FrameUpdate();
    const SampleScope sample("Update");
    Canvas& canvas = Canvas::GetInstance();
    canvas.Update();
    if (engine::GetHost().input.State().touches.empty()) canvas.ClearTouchCancel();
    VmInput::Update();
    if (Config::DEBUG && VmInput::GetKeyDown('q')) Language::SetTranslateEnable(!Language::TranslateEnable());
    TakeAdvertisingId();
    // An application that is quitting or has ended gets neither a frame count nor an update phase.
    if (DelayQuit() || TerminateCheck(false)) return;
    UpdateResolution();
    CountFrame();
    try {
        UpdatePhase();
    } catch (const std::exception&) {
        // An error thrown while the application ends is not reported through Error; the end is
        // forced instead.
        if (termination_) {
            TerminateCheck(true);  // it could not even end
        } else {
            Error(std::current_exception());
        }
    }
    updateTime_ = JSystem::CurrentTimeMillis() - begin;
}

void IApplication::TakeAdvertisingId() {
    if (!updateAdvertisingId_ || splash_) return;
    const int32_t result = VelmoPlugin::CheckAdvertisingId();
    // Any other result leaves updateAdvertisingId_ set, so the question is put again in the next
    // frame.
    if (result != 0 && result != 1) return;
    advertisingId_ = VelmoPlugin::GetAdvertisingId();
    updateAdvertisingId_ = false;
}

// Zero means that no quit is pending. Starting from 3, the calls count to 2, then 1, and the third
// one requests the quit.
bool IApplication::DelayQuit() {
    if (delayQuitFrames_ == 0) return false;
    if (--delayQuitFrames_ == 0) {
        // Held at 1 rather than 0, so later frames still return true and repeat the request
        // instead of resuming the game.
        delayQuitFrames_ = 1;
        engine::GetHost().quit_requested = true;
    }
    return true;
}

void IApplication::UpdatePhase() {
    update_ = true;
    // Cleared also after an error; otherwise RunOnUpdate would run tasks at once outside the
    // phase.
    const ScopeExit end([this] { update_ = false; });
    // While the input panel is open the time stamp stays old, so overdue metrics are read in the
    // first update phase after it closes.
    if (JSystem::MillisecondsSince(lastUpdateDisplayMetrics_) >= METRICS_PERIOD && !FepPanel::Current()) {
        DisplayMetrics::Update();
        lastUpdateDisplayMetrics_ = JSystem::CurrentTimeMillis();
    }
    Image::RunAsyncImages();
    Graphics::RemoveExpiredFontTextures();
    // During the splash the tasks stay queued. Afterwards they run before OnUpdate, so the game's
    // own update sees their effects.
    if (!splash_) {
        SoundPlayer::GetInstance().UpdateJingle();
        ExecuteUIMethods();
        ExecuteUpdateMethods();
        OnUpdate();
    }
    // Subscribers are called during the splash too, but an error in a step above skips them for
    // this frame.
    RunUpdated();
    Language::RemoveExpiredTranslateCache();
}

void IApplication::LateUpdate() {
    if (bootError_ || TerminateCheck(false)) return;
    // Picks up tasks that arrived since Update. update_ is false here, so a RunOnUpdate made by
    // one of them is queued for the next update.
    if (!splash_) ExecuteUIMethods();
    // Checked again because one of the tasks may have asked for the end.
    TerminateCheck(false);
}

// True when nothing is drawn and no touch counts.
bool IApplication::EndOrWait() {
    return termination_ || TerminateCheck(false) || changeResolution_ || resolutionChangedWait_ > 0;
}

void IApplication::TakeInput() {
    if (!bootError_ && !EndOrWait()) Canvas::GetInstance().OnInputUpdate();
}

// --- Drawing ------------------------------------------------------------------------------------------------

// Tasks of other threads do not run meanwhile: some want to see the complete picture.
void IApplication::Draw() {
    if (bootError_) {
        DrawBootError();
        return;
    }
    // Read before the countdown, so a wait of 2 skips exactly two pictures: the frame that brings
    // it to 0 is still left out.
    const bool waits = EndOrWait();
    if (resolutionChangedWait_ > 0) --resolutionChangedWait_;
    if (waits) return;

    const int64_t begin = JSystem::CurrentTimeMillis();
    rendering_ = true;
    const ScopeExit end([this] { rendering_ = false; });
    const SampleScope sample("OnDraw");
    Seb::ThisFrameRenderAnimation();
    Seb::ResetThisFrameRender();
    try {
        DrawPicture();
    } catch (const std::exception&) {
        if (termination_) return;
        Error(std::current_exception());
        // The forms are removed after the error is reported, so the next picture does not draw the
        // same forms again.
        if (FormManagerBase* const manager = GetFormManager()) manager->RemoveAllForms();
    }
    renderTime_ = JSystem::CurrentTimeMillis() - begin;
    LogDrawing();
}

void IApplication::DrawPicture() {
    // Offscreen pictures are finished before the GUI group opens, so the drawing below can use
    // them.
    Offscreen::RenderAll();
    Graphics::InitGUIGroup();
    const ScopeExit end([] { Graphics::EndGUIGroup(); });
    if (!splash_) {
        OnDraw();
        return;
    }
    splash_->Draw();
    // Once it is gone, the next update starts running tasks and OnUpdate.
    if (splash_->IsDisposed()) splash_.reset();
}

bool IApplication::IsRendering() const { return rendering_ || Offscreen::IsRendering(); }

void IApplication::DrawBootError() {
    std::string text;
    try {
        // Thrown again only to recover its type: a SignInException shows its bare message, other
        // errors the full text. The special handler must stand before the general one.
        std::rethrow_exception(bootError_);
    } catch (const SignInException& error) { text = error.what(); } catch (const std::exception& error) {
        text = Log::GetThrowableText(error);
    }
    Graphics::InitGUIGroup();
    const ScopeExit end([] { Graphics::EndGUIGroup(); });
    Canvas& canvas = Canvas::GetInstance();
    Graphics& g = canvas.BeginPaint();
    g.FillRect(0, 0, static_cast<float>(g.GetWidth()), static_cast<float>(g.GetHeight()), Graphics::BLACK);
    // Nine percent of the scale ratio: a ratio of 200 gives size 18.
    g.PushFont(static_cast<int>(GetScaleRatio() * 9 / 100));
    g.DrawString(text, 5, 80, Graphics::ANCHOR_DEFAULT, Graphics::WHITE);
    g.PopFont();
    canvas.EndPaint();
}

// What the developer asked to be counted in this frame.
void IApplication::LogDrawing() {
    if (Log::IsLoggingDrawCall) {
        Log::DrawCalls calls = Log::EndLogDrawCall();
        std::ranges::sort(calls);
        int32_t total = 0;
        std::string lines;
        for (const auto& [name, count] : calls) {
            total += count;
            lines += "\n[" + StringUtil::FormatString(std::to_string(count), 2) + "] " + name;
        }
        Log::Info("========== DrawCallLog ==========\ncalls [" + std::to_string(total) + "]" + lines);
    }
    if (Log::IsLoggingMesh) {
        std::vector<Log::MeshLog> meshes = Log::EndLogMesh();
        // Highest Z first; the stable sort keeps meshes of equal Z in the order in which they were
        // logged.
        std::ranges::stable_sort(meshes, std::ranges::greater(), &Log::MeshLog::Z);
        std::string lines = "========== Mesh ==========";
        const Log::MeshLog* last = nullptr;
        for (const Log::MeshLog& mesh : meshes) {
            // A heading is written when the image or Z differs from the mesh just before. Images
            // A, A, B, A at one Z therefore give three headings, not two.
            if (!last || last->Image != mesh.Image || last->Z != mesh.Z) {
                lines += "\n[" + JFloat::ToString(mesh.Z) + "] " + mesh.Image + " ";
            }
            lines += "(" + JFloat::ToString(mesh.X) + "," + JFloat::ToString(mesh.Y) + ")";
            last = &mesh;
        }
        Log::Info(lines);
    }
}

}  // namespace library
