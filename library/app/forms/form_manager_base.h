// The stack of forms, and what happens to it in each frame: forms that were pushed or popped are initialised
// or finished, touches and keys are decided, the top form is updated and the visible ones are drawn.
//
// Hooks run on the main thread, except Init and Finish of a change that was asked to be asynchronous. The
// stack changes only on the main thread; other threads may call Push, Pop and ChangeCurrentForm and wait.
#pragma once

#include <array>
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "library/app/app_event.h"
#include "library/io/system/jthread.h"

namespace library {

class Font;
class FormBase;
class Graphics;
class SurfaceBase;

class FormManagerBase {
public:
    // What comes next for a form.
    static constexpr int32_t MODE_INIT = 0;
    static constexpr int32_t MODE_PREUPDATE = 1;  // its touches and keys of the frame
    static constexpr int32_t MODE_UPDATE = 2;
    static constexpr int32_t MODE_DRAW = 3;
    static constexpr int32_t MODE_FINISH = 4;

    enum class CallMethodType : int32_t { Init, Update, Draw, Resume, Suspend, Finish };
    using FormPtr = std::shared_ptr<FormBase>;

    FormManagerBase();
    virtual ~FormManagerBase();
    FormManagerBase(const FormManagerBase&) = delete;
    FormManagerBase& operator=(const FormManagerBase&) = delete;

    static FormManagerBase& GetInstance();  // the last one made; a StateError when there is none
    static FormManagerBase* FindInstance() { return instance_; }
    static FormBase* FindTopForm();  // none also while there is no manager

    // --- The stack --------------------------------------------------------------------------------------------

    // Null when there is none. What is kept longer than the call is kept with shared_from_this.
    FormBase* GetForm(int32_t index) const;  // 0 at the bottom; a RangeError outside
    FormBase* operator[](int32_t index) const { return GetForm(index); }
    int32_t GetFormIndex(const FormBase* form) const;  // −1: not on the stack
    int32_t GetFormsNum() const { return static_cast<int32_t>(formStack_.size()); }
    FormBase* GetTopForm() const;
    FormBase* GetDownForm() const;     // the bottom one
    FormBase* GetCurrentForm() const;  // whose hook is running, else the top one
    FormBase* Current() const { return GetCurrentForm(); }
    FormBase* Back() const { return GetDownForm(); }
    static bool CheckUsable(const FormBase& form);  // not popped

    // All true. A form that is on the stack already is moved and goes on as it is.
    bool Push(FormPtr form) { return Push(nullptr, std::move(form)); }
    bool Push(FormBase* position, FormPtr form, bool before = false);  // right above that one, or right below
    bool Pop(FormBase* form = nullptr);                                // the top one
    // Ends all others. The form is initialised again if it was the current one. With `async` Init and Finish
    // run on a worker while the screen shows that it is loading.
    bool ChangeCurrentForm(FormPtr form, bool async = false);
    bool RemoveAllForms();  // but message dialogs

    // --- A frame ----------------------------------------------------------------------------------------------

    bool Execute();          // once a frame
    virtual void Resume();   // the top form is resumed in the next frame
    virtual void OnDraw();   // the whole picture, once a frame
    void Draw(Graphics& g);  // the forms, into the surface that is being drawn
    void ExecuteInitAndFinish();
    bool CheckInitOrFinish() const;
    virtual bool DoMethod(FormBase& form, CallMethodType method, Graphics* g = nullptr);  // one hook

    int32_t GetTargetFps() const;
    void SetTargetFps(int32_t fps) { tagFps_ = fps; }
    int32_t GetFps() const { return fps_; }

    bool IsFormChanging() const;  // asynchronously
    void StopAsyncThread();
    // Draws while forms change, instead of the usual "Loading". Gets the milliseconds since it began.
    using AsyncMethod = std::function<void(Graphics& g, int64_t deltaTime)>;

    // For so many frames no form is updated, and none above the present one is drawn.
    virtual void SetWait(int32_t frame);
    bool IsWait() const { return wait_ > 0; }
    FormBase* GetWaitForm() const;
    void ProcWait();

    void DrawAllForms(bool flush = false);  // in the next frame also those that are hidden
    bool IsDrawSkip() const { return drawskip_; }
    void DrawPrintForm(Graphics& g);

    // --- Events, back key and exit ----------------------------------------------------------------------------

    static void ProcessEvent(AppEventType type, std::vector<std::string> args = {});
    void ProcessEvent(const AppEvent& event);
    void ProcessBackKey(bool terminate = true);  // when no form takes it, the player is asked whether to end
    void ShowTerminationDialog();

    // --- Pictures of the screen -------------------------------------------------------------------------------

    using OnCaptureCompleted = std::function<void(const std::vector<std::string>& files)>;
    using CaptureTables = std::vector<std::string>;  // "width:height,suffix of the file"
    // Without tables: the sizes of the shops' pages. `method` is called on a worker.
    void Capture(SurfaceBase& view, std::optional<CaptureTables> captureTables, OnCaptureCompleted method,
                 bool saveToTmpDirectory, bool fullscreen);
    void Capture2(SurfaceBase& view, std::optional<CaptureTables> captureTables, OnCaptureCompleted method,
                  bool saveToTmpDirectory, bool fullscreen);  // without asking for the permission
    // In the sizes of the shops' pages, on the full screen. The advertisement goes before and comes back afterwards.
    void CaptureWithoutAdvertisement(SurfaceBase& view);
    bool IsCapturing() const { return capturing_; }

    // --- For the developer and the device ---------------------------------------------------------------------

    void SetPause(bool pause);
    bool IsPause() const { return pause_; }
    void SetSlow(bool slow);
    bool IsSlow() const { return slow_; }
    void Deactivate();  // the time until the next frame is not caught up

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    FormBase* Top() const { return GetTopForm(); }
    FormBase* Front() const { return GetTopForm(); }
    FormBase* Down() const { return GetDownForm(); }
    int32_t Count() const { return GetFormsNum(); }
    bool MoveToTop(FormBase& form);
    bool MoveToDown(FormBase& form);
    bool RemoveAllDialogs();  // from the top down to the first main window
    void DoTouchEvents();
    bool IsFrameSkipped() const { return frameSkipped_; }  // the second update of a frame or a later one
    void DrawLoading(Graphics& g, int32_t screenAlpha, uint32_t screenColor, std::string_view text);
    void SurfaceChanged() { surfaceChanged_ = true; }
    void SetPrintForm(FormPtr form);                          // drawn above all others, without being on the stack
    void StartVibrator(int32_t /*ms*/) { vibrates_ = true; }  // 50 ms after this update
    void StopVibrator() { vibrates_ = false; }
    int64_t GetUpdateStartTime() const { return updateStartTime_; }  // another one in every pass
    void SetAsyncMethod(AsyncMethod method) { asyncMethod_ = std::move(method); }
    void DrawSkip() { drawskip_ = true; }  // the next frame keeps its picture
    bool CheckShowTerminationDialog() const { return showTerminationDialog_; }
    // In between the frame drive stands still, at the end of a pass. Not from the main thread.
    void BeginSynchronize();
    void EndSynchronize();
    // In between no form is updated. Counts; the last Unlock returns the milliseconds for which that held
    // the frame up.
    void LockUpdate();
    int64_t UnlockUpdate();
    bool WaitLateUpdate();  // until the present update has ended; false: it will not
    void FrameAdvance();    // one frame of a pause

protected:
    virtual bool DoTerminationDialog();  // true: the player wants to end
    virtual void PreUpdate();            // decides the keys of the frame
    virtual void Updated() {}            // the update of a frame has ended
    virtual void PreDraw() {}
    virtual void Drawn() {}
    virtual void OnProcessEvent(const AppEvent& /*event*/) {}  // before the forms hear of it
    virtual void OnWaitFinished() {}

    int32_t tagFps_ = 0;             // frames a second that it aims at
    bool manualFpsControl_ = false;  // it waits for the next frame itself

private:
    class FrameGuard;

    // Runs `step` with the form as the current one.
    bool CallHook(FormBase& form, CallMethodType method, Graphics* g = nullptr);
    void RunInitAndFinish();
    FormBase* FindDue(int32_t index, int32_t mode);
    bool RunHook(FormBase& form, CallMethodType method);
    void WarnOnce(const FormBase& form, std::string_view hook);
    void StartAsyncThread();
    void UpdateFormChanging();

    void DoPush(FormBase* position, const FormPtr& form, bool before);
    void DoPop(FormBase* form);
    void DoChangeCurrentForm(const FormPtr& form, bool async);
    FormPtr TakeOut(const FormBase& form);
    void ShowSoftLabels(const FormBase* form);
    void RestoreGameState(const FormPtr& form);

    bool ExecutePass(FrameGuard& guard);
    bool EndIfTerminating();
    bool PrepareScreen();
    void BeginUpdating();
    void EndUpdating();
    void ResumeTopForm();
    bool DoTerminationRequest();
    void Exit();
    void DoSurfaceEvents();
    bool UpdatePanel();
    bool UpdateForms();
    bool UpdateForm(const FormPtr& form);
    int32_t CountUpdates(const FormBase& form);
    int32_t CountMissedUpdates(const FormBase& form) const;
    void EndFrame();
    void PaceFrame();
    void CountFrame();
    void StandStill();

    struct DrawRange {
        int32_t first = 0, last = 0;
    };
    void Paint();
    DrawRange GetDrawRange() const;
    bool IsShownThrough(int32_t index, int32_t last) const;
    void DrawForms(Graphics& g);
    void DrawForm(Graphics& g, const FormPtr& form, const Font& font, bool is_top);
    void DrawFloatingComponents(Graphics& g);
    void DrawChange(Graphics& g);
    void DrawLoadingSign(Graphics& g, std::string_view text);
    static std::array<int32_t, 2> GetSurfaceSize();  // of the one that is being drawn

    struct Capturing;
    std::string TakePicture(const SurfaceBase& view, const std::string& entry, bool to_tmp);
    void WaitFrames(int32_t frames);
    void EndCapture(const Capturing& before);

    static inline FormManagerBase* instance_ = nullptr;
    static thread_local FormBase* currentForm_;  // whose hook runs on this thread

    std::vector<FormPtr> formStack_;  // the bottom one first
    std::vector<FormPtr> dueForms_;   // whose Init or Finish runs: they end on the main thread
    bool resume_ = false;             // the top form is to be resumed
    bool softlabel_ = true;           // the soft keys are shown anew at the end of the update
    bool warning_ = false;            // a hook that was not done has been reported
    bool surfaceInitialized_ = false;
    bool serviceUpdate_ = false;  // ran in this frame
    bool pause_ = false, frameAdvance_ = false;
    bool slow_ = false;
    int32_t slowCount_ = 0;
    bool showTerminationDialog_ = false;
    std::atomic<bool> termination_ = false;  // the player has confirmed it
    bool notifiedExitEvent_ = false;
    struct GameState {
        std::weak_ptr<FormBase> form;
        bool playing;
    };
    std::vector<GameState> formIsGame_;  // of the forms that were current

    // Rates. Times are milliseconds.
    std::atomic<int64_t> updateStartTime_ = 0;
    int64_t endUpdateTime_ = 0;
    std::weak_ptr<FormBase> endUpdateForm_;  // on top at the end of the last frame, if time is to be caught up
    int32_t frameRateBuf_ = 0;               // carried over to the next frame
    bool frameSkipped_ = false;
    int64_t fpsTime_ = 0, profilerTime_ = 0;
    std::chrono::steady_clock::time_point nextFrame_;
    int32_t fps_ = 0, frameCount_ = 0;
    bool vibrates_ = false;
    int32_t wait_ = 0;
    std::weak_ptr<FormBase> waitForm_;

    // A change of forms on a worker. Only the main thread touches these.
    bool asyncChange_ = false;
    JThread asyncThread_;
    std::exception_ptr asyncException_;
    int64_t asyncBeginTime_ = 0;
    AsyncMethod asyncMethod_;

    // Other threads
    mutable std::mutex mutex_;  // of what follows
    std::condition_variable_any changed_;
    bool requestSynchronize_ = false, synchronizing_ = false;
    int32_t lockUpdateCount_ = 0;
    int64_t lockUpdateTime_ = 0;  // since when a frame has been held up; 0: it has not
    bool updating_ = false;

    // Drawing
    bool drawall_ = true;
    bool drawskip_ = false;
    bool surfaceChanged_ = false;
    FormPtr printForm_;
    std::atomic<bool> capturing_ = false;
    std::function<void()> afterPaint_;  // once, while the picture is complete
};

}  // namespace library
