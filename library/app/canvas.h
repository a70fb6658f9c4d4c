// The screen as the program sees it: lends the drawing context of a frame, turns fingers, mouse and
// keyboard into touches and keys, and carries the texts of the soft keys. Main thread only.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/input/input.h"
#include "library/app/canvas_keys.h"

namespace library {

class FingerReader;
class FormBase;
class Graphics;
class IApplication;
class KeyboardReader;
class MotionEvent;
class MouseReader;
class SurfaceManagerBase;

class Canvas : public CanvasKeys {
public:
    static Canvas& GetInstance();  // made on first use
    static Canvas* FindInstance();
    static void Release();  // the program ends
    ~Canvas();
    Canvas(const Canvas&) = delete;
    Canvas& operator=(const Canvas&) = delete;

    // --- Painting ------------------------------------------------------------------------------------------

    // The screen's context in its plain state, until EndPaint. A second Begin before that starts it anew.
    // Off-screen targets and pictures have contexts of their own.
    Graphics& BeginPaint();
    void EndPaint();

    void SetBackground(uint32_t argb);

    void SetSurfaceManager(std::shared_ptr<SurfaceManagerBase> manager);
    SurfaceManagerBase* GetSurfaceManager() const { return surfaceManager_.get(); }

    // --- Fingers and mouse -----------------------------------------------------------------------------------

    enum class InputDevices : int32_t { Unknown, Touch, Keyboard, Mouse, Joystick };

    void Update() {}
    void OnInputUpdate();     // once a frame in which a touch changed
    void ClearTouchCancel();  // once no finger is down
    bool OnTouchEvent(const MotionEvent& event);

    InputDevices GetCurrentInputDevice() const { return lastInputDevice_; }
    void SetCurrentInputDevice(InputDevices device) { lastInputDeviceWork_ = device; }
    void NotePointer(float x, float y, InputDevices device);  // outside of the game's view it counts as keys
    bool IsPlayedByFinger() const { return lastInputDevice_ == InputDevices::Touch; }  // which hits no single pixel
    // The keys of the pad on the screen count as a keyboard too, but only a real one has names on its keys.
    void NoteRealKey();
    bool IsRealKeyboard() const { return lastInputDevice_ == InputDevices::Keyboard && hasRealKeys_; }
    bool IsPointingDevice() const;
    bool CheckInGameView(float x, float y) const;
    bool IsAnyInput() const;
    int32_t GetMouseWheelMode() const;  // 1 scrolls, 2 zooms

    // Until it ends, keys count for nothing.
    void SetInputGuard(int64_t ms);
    bool CheckInputGuard();
    bool CheckJoystickGuard();

    // Keys pressed in between count as keys of a keyboard, not of the screen.
    void BeginPhysicalInput() { beginPhysicalInput_ = true; }
    void EndPhysicalInput() { beginPhysicalInput_ = false; }

    static constexpr int32_t CONTROLLER_TYPE_JOYSTICK = 0;
    static constexpr int32_t CONTROLLER_TYPE_REMOTECONTROLLER = 1;
    static constexpr int32_t CONTROLLER_TYPE_SCREENCURSOR = 2;
    static constexpr int32_t CONTROLLER_TYPE_MAX = 3;
    bool IsJoystick() const;
    bool IsScreenCursor() const;

    void SetScreenCursor(float x, float y);  // kept off the sides
    void JumpScreenCursor(float x, float y) { SetScreenCursor(x, y); }

    void AddTouchEffect(float x, float y);
    void DrawTouchEffect(Graphics& g);

    // For the developer: frames or the game's time run faster; a picture of the screen.
    bool IsGameSkip() const;
    bool IsTimeSkip() const;
    bool IsMessageSkip() const { return false; }
    int64_t GetSkippedTime() const;  // milliseconds

    // --- Keys ------------------------------------------------------------------------------------------------

    void DecideKeyState();  // once a frame: what the keys are until the next
    void ClearKeyBuffer();  // forgets everything that is pressed or held

    // Of the keypad in force: that of the modal component which is being updated, else the common one.
    bool CheckKeyState(int32_t key);  // held
    bool CheckKeyState(Keys key) { return CheckKeyState(static_cast<int32_t>(key)); }
    bool CheckKeyPulse(int32_t key);  // newly pressed; true only once for each press
    bool CheckKeyPulse(Keys key) { return CheckKeyPulse(static_cast<int32_t>(key)); }
    bool GetKeyPulse(int32_t key);  // the same, for everybody who asks in this frame
    bool GetKeyPulse(Keys key) { return GetKeyPulse(static_cast<int32_t>(key)); }
    // Newly pressed, and again and again while it is held. −1 is the usual interval.
    bool CheckKeyRepeat(int32_t key, int32_t interval = -1);
    bool CheckKeyRepeat(Keys key, int32_t interval = -1) { return CheckKeyRepeat(static_cast<int32_t>(key), interval); }
    bool CheckKeyDouble(int32_t key, int32_t interval = -1);
    bool CheckKeyDouble(Keys key, int32_t interval = -1) { return CheckKeyDouble(static_cast<int32_t>(key), interval); }
    int32_t GetKeyState() const { return CurrentKeypad().GetKeyState(); }
    int32_t GetKeypadState() const { return CurrentKeypad().GetKeypadState(); }
    bool CheckPhysicalKey() const { return CurrentKeypad().CheckPhysicalKey(); }

    Keypad& CurrentKeypad() const { return currentKeypad_ ? *currentKeypad_ : *keypad_; }
    Keypad* SetCurrentKeypad(Keypad* keypad);  // null: the common one. Returns the one before
    Keypad& GetFocusKeypad();                  // the one that gets new keys

    // Keys pressed on the screen. −1 is no key.
    void KeyDown(int32_t key, bool pulse);
    void KeyDown(Keys key, bool pulse) { KeyDown(static_cast<int32_t>(key), pulse); }
    void KeyUp(int32_t key);
    void KeyUp(Keys key) { KeyUp(static_cast<int32_t>(key)); }
    void KeyClick(int32_t key);
    void KeyClick(Keys key) { KeyClick(static_cast<int32_t>(key)); }

    void SetKeyRepeatInterval(int32_t frame) { defaultKeyRepeatInterval_ = frame; }
    void SetKeyDoubleInterval(int32_t frame) { defaultKeyDoubleInterval_ = frame; }

    // Keys of the keyboard, by engine::Key. The bit's number is −1 for those that are none of the program's.
    static int32_t GetKeyID(int32_t keyCode);
    bool OnKeyDown(int32_t keyCode, const KeyEvent& event, Keypad* keypad = nullptr);  // null: the common one
    bool OnKeyUp(int32_t keyCode, const KeyEvent& event, Keypad* keypad = nullptr);
    bool HasKeyboard() const;  // some key was pressed

    // --- Soft keys ---------------------------------------------------------------------------------------------

    // Of the left and the right key and of two more. Without a label there is no key; an empty one shows it
    // switched off.
    using SoftLabel = std::optional<std::string>;
    using SoftLabels = std::array<SoftLabel, 4>;
    void SetSoftLabel(SoftLabel left, SoftLabel right, SoftLabel soft3 = {}, SoftLabel soft4 = {});
    void SetSoftLabels(const SoftLabels& labels);
    void SetSoftLabel(int32_t type, SoftLabel label);  // and shows it
    void UpdateSoftLabel();                            // shows them
    const SoftLabel& GetSoftLabelL() const { return GetSoftLabel(SOFT_KEY_1); }
    const SoftLabel& GetSoftLabelR() const { return GetSoftLabel(SOFT_KEY_2); }
    const SoftLabel& GetSoftLabel(int32_t id) const;  // as shown
    // The back and menu keys of the device press a soft key that shows one of these.
    void RegistBackSoftLabel(std::string_view label);
    void RegistMenuSoftLabel(std::string_view label);
    int32_t GetShowBackSoftKey() const;  // −1: none shows one
    int32_t GetShowMenuSoftKey() const;
    int32_t GetMiddleSoftKey() const;  // that of the third and the fourth which shows a text; −1: neither

    // --- Controller --------------------------------------------------------------------------------------------

    static int32_t GetJoystickIndex(int32_t key);
    // By JOYSTICK_INDEX_…; `asobi` leaves out what is less than the stick's play.
    bool GetJoystickPress(int32_t index);  // held
    bool GetJoystickDown(int32_t index);   // newly pressed
    bool GetJoystickUp(int32_t index);     // let go
    bool GetJoystickHoldDown(int32_t index, int32_t frame);
    int32_t GetJoystickPressCount(int32_t index) const;  // frames
    float GetJoystickAnalog(int32_t index, bool asobi) const;
    int32_t GetJoystick2Keycode(int32_t index) const;
    void SetJoystickKeyCode(int32_t ZL, int32_t ZR);                                 // engine::Key
    std::optional<std::array<float, 3>> GetJoystickPointer(bool enableAsobi) const;  // x, y, strength
    int32_t GetJoystickKeyOK() const { return joystickKeyReverse_ ? JOYSTICK_INDEX_B : JOYSTICK_INDEX_A; }
    int32_t GetJoystickKeyCancel() const { return joystickKeyReverse_ ? JOYSTICK_INDEX_A : JOYSTICK_INDEX_B; }
    bool InvalidJoystick() const { return invalidJoystick_; }
    void SetInvalidJoystick(bool invalid) { invalidJoystick_ = invalid; }

    static constexpr int32_t JOYSTICK_BUTTON_OFF = 0;
    static constexpr int32_t JOYSTICK_BUTTON_SWITCH = 1;
    static constexpr int32_t JOYSTICK_BUTTON_PS4 = 2;
    static constexpr int32_t JOYSTICK_BUTTON_XBOX = 3;
    static constexpr int32_t JOYSTICK_BUTTON_MAX = 4;
    void SetJoystickButtonDraw(int32_t button, int32_t x, int32_t y, int32_t registerID, int32_t scale);
    void ResetJoystickButtonDraw();
    void DrawJoystickButtons(Graphics& g);
    void ChangeJoystickButtonType();
    int32_t GetJoystickButtonType() const { return joystickButtonType_; }
    void SetSteamOffsetEnable(bool enable) { steamOffsetEnable_ = enable; }

    // --- Screen and device ---------------------------------------------------------------------------------------

    int32_t GetWidth() const;
    int32_t GetHeight() const;
    int32_t GetWidth2() const { return GetWidth(); }
    int32_t GetHeight2() const { return GetHeight(); }
    void SetAspectRatio(int32_t width, int32_t height);
    void SetAspectRatio();  // none
    int32_t GetStatusBarHeight() const;
    int32_t GetStatusBarPosition() const;
    bool IsFullscreen() const;
    void Fullscreen(bool enable);  // not while a screenshot is taken
    void SetLinearFilterEnable(bool /*enable*/) {}

    static bool OpenBrowser(const std::string& url);                         // false: it could not be opened
    static int32_t LastOpenBrowserFrame() { return lastOpenBrowserFrame_; }  // −1: never
    static bool JumpReview();
    static inline std::string ReviewAddress = "https://review.miyako.invalid";
    static inline std::string StoreAddress = "https://store.miyako.invalid";  // of applications for this device

    static void Vibrator(bool flag);
    static void Vibrator(int64_t ms);
    static void Vibrator(const std::vector<int64_t>& pattern);
    static void BackLight(bool /*on*/) {}

    bool UpdateAdMobView();
    void RemoveAdMobView();

    void DrawStringBG(Graphics& g, std::string_view text, int32_t x, int32_t y, int32_t fontSize, uint32_t textColor,
                      uint32_t bgColor, int32_t anchor);

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    void SetBackColor(uint32_t argb) { SetBackground(argb); }
    uint32_t GetBackColor() const { return background_; }
    bool OnTrackballEvent(const MotionEvent& event);
    bool IsFingerTouch() const;
    void SetInputGuardKey();
    void SetInputGuardJoystick();
    bool IsRemocon() const;
    bool IsPointingMode() const;
    void SetScreenPointer(float x, float y) { SetScreenCursor(x, y); }
    void DrawScreenCursor(Graphics& g);
    void CaptureStart();
    void UnregistMenuSoftLabel(std::string_view label);
    static bool IsJoystickEnable() { return false; }
    bool GetJoystickAnalogPress(int32_t index, bool asobi);
    void SetJoystickAsobi(float asobi) { joystickPointerAsobi_ = asobi; }
    bool IsGetStatusBarHeight() const { return true; }
    bool IsGetStatusBarPosition() const { return false; }  // it is asked each time
    int32_t GetSyncMillSecound(int32_t /*framerate*/) const { return 0; }
    static bool JumpStore(int64_t /*ID*/) { return false; }
    static bool JumpStore(const std::string& /*ID*/) { return false; }
    static bool JumpStoreVelmoworks() { return false; }
    static void VersionUp(const std::string& /*url*/) {}
    std::string ImeOnBlock(const std::string& text, int32_t displayMode, int32_t inputMode);
    void DrawDebugInfo(Graphics& g);
    void DrawDebugForm(Graphics& g);
    Graphics* GetGraphicsInstance() const { return graphics_; }  // null between paints
    void ChangeControllerType();
    std::optional<std::array<float, 2>> GetScreenCursor() const;
    void KeyClickImmediate(int32_t key);  // counts already in this frame
    void KeyClickImmediate(Keys key) { KeyClickImmediate(static_cast<int32_t>(key)); }
    int32_t GetKeyRepeatInterval() const { return defaultKeyRepeatInterval_; }
    int32_t GetKeyDoubleInterval() const { return defaultKeyDoubleInterval_; }
    void SetDisableKeyBits(int32_t keyBits) { disableKeyBits_ = keyBits; }
    void UnregistBackSoftLabel(std::string_view label);
    void SetJoystickKeyReverse(bool reverse) { joystickKeyReverse_ = reverse; }  // B confirms
    void RaiseJoystickButtonDraw();
    bool IsSteamOffsetEnable() const { return steamOffsetEnable_; }
    bool IsLinearFilterEnable() const { return false; }

private:
    Canvas();

    std::unique_ptr<Graphics> graphicsBuffer_;  // the screen's context, kept from frame to frame
    Graphics* graphics_ = nullptr;
    uint32_t background_ = 0;
    std::shared_ptr<SurfaceManagerBase> surfaceManager_;

    // Input
    std::unique_ptr<FingerReader> fingers_;
    std::unique_ptr<MouseReader> mouse_;
    std::unique_ptr<KeyboardReader> keyboard_;
    InputDevices lastInputDevice_ = InputDevices::Unknown, lastInputDeviceWork_ = InputDevices::Unknown;
    bool hasRealKeys_ = false;  // one was pressed since the last finger
    int64_t inputGuard_ = 0;    // the time at which it ends; 0: there is none
    bool inputGuardAnyKey_ = false, inputGuardJoystick_ = false;
    int32_t inputGuardJoystickAppFrame_ = -100;  // in which it ended
    bool beginPhysicalInput_ = false;

    std::size_t controllerIndex_ = 0;
    std::array<float, 2> screenCursor_{};
    int32_t screenCursorDrawFrame_ = 0;
    struct TouchEffect {
        int32_t x, y, frame;
    };
    std::vector<TouchEffect> touchEffects_;

    // Keys
    void DecideInput();
    bool IsUnheard(int32_t key);
    template <class AskPad, class AskKeypad>
    bool Ask(int32_t key, AskPad askPad, AskKeypad askKeypad);
    void Release(int32_t key);
    void PressBackOrMenu(int32_t keyCode);
    bool ShowsText(int32_t id) const;
    int32_t FindSoftKey(const std::vector<std::string>& labels, std::size_t keys) const;
    static void Regist(std::vector<std::string>& labels, std::string_view label);

    std::unique_ptr<Keypad> keypad_;
    Keypad* currentKeypad_ = nullptr;
    int32_t defaultKeyRepeatInterval_ = 10, defaultKeyDoubleInterval_ = 4;  // frames
    int32_t disableKeyBits_ = 0;
    int32_t checkUpDownKeyCount_ = 0;  // times that somebody asked for them in this frame
    SoftLabels softLabel_ = {"", ""}, showSoftLabel_ = {"", ""};
    std::vector<std::string> backSoftLabels_, menuSoftLabels_;  // in small letters

    // Controller
    bool IsPadGuarded();

    bool invalidJoystick_ = false;
    bool joystickKeyReverse_ = false;
    float joystickPointerAsobi_ = 0.1f;
    int32_t assignedKeyCodeZL_ = engine::KEY_PAD_0, assignedKeyCodeZR_ = engine::KEY_PAD_0 + 4;
    struct ButtonPicture {
        int32_t button, registerId;
        int32_t x, y, scale;
        int32_t life;
        bool isShown;
    };
    bool HasButtonPictures() const;
    std::vector<ButtonPicture> joystickButtonDraw_;
    int32_t joystickButtonType_ = JOYSTICK_BUTTON_SWITCH;
    bool steamOffsetEnable_ = true;

    // Screen
    float aspectRatio_ = std::numeric_limits<float>::quiet_NaN();  // height for 100 of width; NaN: the screen's
    bool hasBanner_ = false;
    static inline int32_t lastOpenBrowserFrame_ = -1;
};

}  // namespace library
