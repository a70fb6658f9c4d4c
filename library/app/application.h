// The application object. It puts the callbacks of the host into one order of work for everybody: input,
// main-thread tasks, update, drawing; and it ends the program, also after an error. The framework's main class
// derives from it and fills the hooks.
//
//     class Main : public IApplication { … };
//     ApplicationProgram program([] { return std::make_unique<Main>(); });
//     return engine::Run(program, options);
#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <deque>
#include <exception>
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/system/main_thread.h"
#include "engine/screen.h"
#include "library/app/forms/common_control.h"
#include "library/io/system/jthread.h"
#include "library/native/bridge_application.h"
#include "library/types/bytes.h"
#include "library/types/errors.h"
#include "library/types/geometry/point.h"

namespace library {

class FormManagerBase;
class Handler;
class LanguageSelectForm;
class ResourceManager;
class SplashScreen;

class IApplication : public BridgeApplication {
public:
    IApplication();
    ~IApplication() override;
    IApplication(const IApplication&) = delete;
    IApplication& operator=(const IApplication&) = delete;

    static IApplication& GetCurrentApp();  // a StateError when none runs
    static IApplication* FindCurrentApp() { return instance_; }

    // --- Other threads. Workers reach the game and the device only through these. ---------------------------

    // Runs `start` on the main thread, at once when called there, else at its next opportunity. A caller that
    // waits gets the error of the method.
    template <class Method>
    static void RunOnUiThread(Method start, bool wait) requires std::is_void_v<std::invoke_result_t<Method>> {
        DoRunOnUiThread(std::move(start), wait);
    }
    // Waits for the result: const int32_t width = IApplication::RunOnUiThread([] { return …; });
    template <class Method>
    static auto RunOnUiThread(Method method) {
        using Result = std::invoke_result_t<Method>;
        if constexpr (std::is_void_v<Result>) {
            DoRunOnUiThread(std::move(method), true);
        } else {
            std::optional<Result> result;
            FetchFromUiThread([&] { result.emplace(method()); });
            return std::move(*result);
        }
    }
    static int32_t ExecuteUIMethods() { return engine::MainThread::RunPending(); }
    static bool CheckUiThread();

    // Until the condition is true; false after `timeout` milliseconds (0: never). On the main thread tasks of
    // workers run meanwhile.
    bool Wait(const std::function<bool()>& wait, int64_t interval, int64_t timeout);
    bool IsWaiting() const { return isWaiting_; }
    static void Sleep(int32_t ms);  // the same without a condition; surfaces keep their place

    // --- Frames and state --------------------------------------------------------------------------------------

    static int32_t TotalFrames() { return instance_ ? instance_->totalFrames_.load() : 0; }  // updated since the start
    void CountFrame() { ++totalFrames_; }  // also for whoever updates a form without the application
    int32_t GetTotalFrames() const override { return totalFrames_; }

    // Called at the end of every update, in the order in which they came. Any thread.
    using UpdatedMethod = std::function<void()>;
    static int32_t AddUpdated(UpdatedMethod method);  // returns what RemoveUpdated wants
    static void RemoveUpdated(int32_t id);

    virtual FormManagerBase* GetFormManager() const;  // null: there is none yet
    bool Visibe() const { return visible_; }          // the window has the focus
    bool Focus() const { return visible_ && isFocus_; }
    static std::string GetEntryAssembly();  // the name of the game that runs

    // --- The end -----------------------------------------------------------------------------------------------

    // The player wishes to end. False: something speaks against it, and he is being asked.
    virtual bool MayEnd() { return true; }
    void Terminate();
    bool TerminateCheck(bool force);  // ends the program when no form is left; true: it has
    bool IsTermination() const { return termination_; }
    static inline bool TerminateCheckEnable = true;
    void Gameover();
    void Deactivate() override;
    bool IsCapturing() const override;
    void Error(const std::exception_ptr& error);  // tells the player, and ends
    void BootError(const std::exception_ptr& error);
    void StartAsyncConnectThread();

    // --- Screen ------------------------------------------------------------------------------------------------

    // Per cent at which the game's pixels are drawn.
    float GetScaleRatio(bool forceAuto = false) const;
    void SetScaleRatio(float scaleRatio) { fixedScaleRatio_ = scaleRatio; }  // NaN: as the screen allows
    void SetViewport(int32_t width, int32_t height) { viewport_ = {width, height}; }
    std::array<int32_t, 2> GetViewport() const { return viewport_; }

    // Per cent of the display's own pixels in which the program draws. Any thread.
    void SetResolutionScaleRatio(float scaleRatio);
    void UpdateResolution();
    float GetResolutionScaleRatio() const override { return resolutionScaleRatio_; }
    int32_t GetWidth() const;
    int32_t GetHeight() const;
    int32_t GetWidth2() const;  // at full resolution
    int32_t GetHeight2() const;

    // 0 upright, 1 turned right, 2 upside down, 3 turned left. Others let the device choose.
    int32_t GetOrientation() const;
    void SetOrientation(int32_t orientation);
    bool IsSide() const;  // wider than high

    static void SetScreenLimit(bool enable);  // the width has an upper limit
    bool IsScreenLimited() const override { return screenLimit_; }
    static bool TouchOffset() { return false; }  // fingers are read too high, as on some phones
    Point GetMouseCursor() const;                // empty while the player uses none
    void SetMouseCursor(const Point& p) { mouseCursor_ = p; }

    // --- Device ------------------------------------------------------------------------------------------------

    int32_t GetBattery() const;  // per cent
    bool IsBatteryCharging() const;
    static std::optional<std::string> GetProperty(std::string_view key);
    const std::vector<std::string>& GetLaunchArguments();
    const std::string& GetAdvertisingId() const { return advertisingId_; }
    static bool GetReadyAd() { return readyAd_; }
    void SetCommonControl(std::shared_ptr<CommonControl> control) { commonControl_ = std::move(control); }
    CommonControl& GetCommonControl() const { return *commonControl_; }

    static bool IsPaintModeEnable();  // developer's switches
    static bool IsMetaKeyEnable();
    static bool IsTimeSkipEnable();

    // --- Permissions and server procedures ---------------------------------------------------------------------

    enum class Permissions : int32_t { WRITE_EXTERNAL_STORAGE };
    static std::string GetPermissionName(Permissions permission);  // as the device calls it; empty for others
    // Gets the answer; true after a refusal shows the player what is missing.
    using OnRequestPermissionResult = std::function<bool(bool permited)>;
    void RequestPermission(Permissions permission, const std::string& message, bool reboot,
                           OnRequestPermissionResult method);
    void RequestPermission(const std::string& permissionName, const std::string& message, bool reboot,
                           OnRequestPermissionResult method);
    void RequestPermission(const std::string& name, bool reboot) override;
    static void ShowPermissionError(const std::string& permissionName, const std::string& message);

    // Sends texts to a script on the server. The reply comes in a later frame, empty when there was none within
    // ten seconds.
    using OnServerReply = std::function<void(const std::string& reply)>;
    static void DoProcOnSrv(const std::string& url, const std::vector<std::string>& keys, OnServerReply method);

    // --- Boxes inside the application, where the device has none -------------------------------------------------

    void OpenBrowser(const std::string& address) override;
    // These return at once.
    void StartGUI_Input(const std::string& title, const std::string& text, int32_t mode, const std::string& positive,
                        const std::string& negative) override;
    bool IsEndGUI() const override;
    std::optional<std::string> GetGUIInput() const override;  // once; none unless the first button closed it
    void StartLanguageSelectForm(const std::vector<std::string>& languages, int32_t index,
                                 const std::string& customPackLocation) override;
    std::vector<std::optional<std::string>> TakeLanguageSelectResults() override;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    int64_t GetUpdateTime() const { return updateTime_; }  // milliseconds of the last frame
    int64_t GetRenderTime() const { return renderTime_; }
    bool IsRendering() const;
    bool HasWindowFocus() const { return isFocus_; }
    const std::string& GetDataPath() const { return dataPath_; }
    static std::string GetSourceURL();
    void ResetOrientation();
    bool IsAutoOrientation() const { return true; }  // the device may turn it upright
    bool GetRotateCheck() const { return false; }
    void SetRotateCheck(bool /*flag*/) {}
    static bool IsTablet();
    static int32_t GetSystemBarHeight();
    std::string GetPackageName() const;
    Bytes LoadBytes(const std::string& path) const;
    std::shared_ptr<ResourceManager> GetResource() const;  // the library's own package
    const std::string& GetLastPermitPermissionName() const { return lastPermitPermissionName_; }
    const std::string& GetLastNotPermitPermissionName() const { return lastNotPermitPermissionName_; }
    // On the main thread: in the update phase of a frame, at once when it is now. True: it has run.
    bool RunOnUpdate(std::function<void()> start);
    float GetHalfResolutionScaleRatio() const;
    static void SetReadyAd(bool ready) { readyAd_ = ready; }
    void OnPermit(const std::string& permissionName);
    void OnNotPermit(const std::string& permissionName);
    static const std::string& GetRetOfSrvProc() { return ret_; }  // the last one
    void StartGUI_Dialog(int32_t type, const std::string& title, const std::string& msg, const std::string& cmds = {});
    int32_t GetGUI_Result() const { return guiResult_.value_or(0); }  // of the dialog: its button
    static Handler& GetHandler();

protected:
    // Hooks, in the order of a run.
    virtual void OnAwake() {}   // the data folder is known, nothing else
    virtual void OnCreate() {}  // the screen is there; the first form is on the stack when it returns
    virtual void OnStart() {}
    virtual void OnUpdate() = 0;  // once a frame
    virtual void OnDraw() = 0;    // once a frame
    virtual void OnRestart() {}   // the window gained the focus
    virtual void OnStop() {}      // it lost it
    virtual void OnSuspend() {}   // to the background
    virtual void OnResume() {}
    virtual void OnDestroy() {}

private:
    friend class ApplicationProgram;

    // The callbacks of the host.
    void Create();
    void Start();
    void Update();
    void LateUpdate();
    void TakeInput();
    void Draw();
    void ChangeFocus(bool focused);
    void ChangePause(bool paused);
    void Quit();

    void SetUp();
    void LoadPackages();
    void UpdatePhase();
    void RunUpdated();
    void ExecuteUpdateMethods();
    bool EndOrWait();
    void TakeAdvertisingId();
    bool DelayQuit();
    void DrawPicture();
    void DrawBootError();
    void LogDrawing();
    static void DoRunOnUiThread(std::function<void()> start, bool wait);
    static void FetchFromUiThread(std::function<void()> method);

    static inline IApplication* instance_ = nullptr;
    static inline bool readyAd_ = true;
    static inline bool screenLimit_ = false;

    std::atomic<bool> created_ = false;  // its data folder is known
    std::atomic<bool> termination_ = false;
    std::atomic<bool> isWaiting_ = false;
    bool visible_ = false, isFocus_ = false;
    std::string dataPath_;
    std::atomic<int32_t> totalFrames_ = 0;
    int32_t delayQuitFrames_ = 0;                                             // until the program ends; 0: it does not
    int64_t updateTime_ = 0, renderTime_ = 0, lastUpdateDisplayMetrics_ = 0;  // milliseconds
    bool update_ = false, rendering_ = false;
    std::deque<std::function<void()>> updateMethodTasks_;
    std::unique_ptr<SplashScreen> splash_;  // while it shows, nothing else runs
    std::exception_ptr bootError_;
    int64_t bootErrorBeginTime_ = 0;
    JThread asyncConnectThread_;
    std::string advertisingId_;
    bool updateAdvertisingId_ = false;
    std::shared_ptr<CommonControl> commonControl_ = std::make_shared<CommonControl>();
    std::optional<std::vector<std::string>> launchArguments_;

    struct RequestPermissionRecord {
        std::string name;
        bool reboot;
        OnRequestPermissionResult method;
    };
    OnRequestPermissionResult TakeRequest(const std::string& name, bool& reboot);
    void Restart();
    std::vector<RequestPermissionRecord> requestPermissionTable_;  // that the player has not answered
    std::string lastPermitPermissionName_, lastNotPermitPermissionName_;
    static inline std::string ret_;
    std::optional<int32_t> guiResult_ = 0;  // none while the dialog is open
    std::shared_ptr<LanguageSelectForm> languageDialog_;

    // Screen
    std::array<int32_t, 2> screenSize_{};  // of the last frame
    engine::Orientation defaultOrientation_ = engine::Orientation::Automatic;
    float fixedScaleRatio_ = std::numeric_limits<float>::quiet_NaN();
    std::array<int32_t, 2> viewport_ = {240, 240};
    Point mouseCursor_ = Point::Null;
    float resolutionScaleRatio_ = 100;
    struct ResolutionChange {
        int32_t width, height;
        float scaleRatio;
        int32_t frames;  // since it was asked for
    };
    std::optional<ResolutionChange> changeResolution_;  // the window has not reached it yet
    int32_t resolutionChangedWait_ = 0;                 // pictures that stay black after it
};

}  // namespace library
