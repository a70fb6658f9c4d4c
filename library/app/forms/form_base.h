// One screen of the application: the title, the play screen, a menu, a pop-up. Forms lie on the stack of the
// form manager, which calls their hooks on the main thread:
//
//     Init, once after the push; Update, once a frame while it is on top; Draw, while it can be seen;
//     Suspend and Resume, when the application goes to the background and comes back; Finish, after the pop.
//
//     class MenuForm : public FormBase {
//     public:
//         MenuForm() : FormBase(FORMID_MENU) {}
//         const char* ClassName() const override { return "MenuForm"; }
//         bool Init() override;
//         …
//     };
//     Push(std::make_shared<MenuForm>());
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "library/app/forms/component_container.h"
#include "library/app/touch/touch_value.h"

namespace library {

class FormManagerBase;
class Graphics;
struct AppEvent;

class FormBase : public TouchValueAccessor, public IComponentContainer, public std::enable_shared_from_this<FormBase> {
public:
    static constexpr int32_t FORMID_CONTROLLER = 200;
    static constexpr int32_t FORMID_LANGUAGESELECT = 201;
    static constexpr int32_t FORMID_GAMEOVER = 202;
    static constexpr int32_t FORMID_DIALOG = 203;
    static constexpr int32_t FORMID_SPLASH = 204;
    static constexpr int32_t FORMID_TROPHY = 205;
    static constexpr int32_t FORMID_SOCIAL = 206;
    static constexpr int32_t FORMID_TROPHY_MANAGER = 207;
    static constexpr int32_t FORMID_GRAPHICS_FONT = 208;
    static constexpr int32_t FORMID_ACCOUNT_DELETE = 209;
    static constexpr int32_t FORMID_REVIEW = 210;

    // Buttons of a controller that have a key of the keyboard.
    static constexpr int32_t JOYIDX_A = 0;
    static constexpr int32_t JOYIDX_B = 1;
    static constexpr int32_t JOYIDX_X = 2;
    static constexpr int32_t JOYIDX_Y = 3;
    static constexpr int32_t JOYIDX_END = 4;

    explicit FormBase(int32_t id);
    ~FormBase() override;

    virtual const char* ClassName() const = 0;  // without namespaces
    virtual std::string ToString() const { return ClassName(); }
    int32_t GetId() const { return id_; }

    // --- Hooks ------------------------------------------------------------------------------------------------

    // False: not done yet. The others are called again in the next frame, Update at once.
    virtual bool Init() { return true; }
    virtual bool Update() { return true; }
    virtual bool Resume() { return true; }
    virtual bool Finish() { return true; }
    virtual void Draw(Graphics& /*g*/) {}
    virtual void Suspend() {}
    virtual void RefreshSoftLabel() {}  // it lay on the stack and is the current form again

    // True: nobody below hears of it.
    virtual bool ProcessEvent(const AppEvent& /*event*/) { return false; }
    virtual bool ProcessBackKey() { return !CheckMainWindow(); }
    virtual bool AskForTermination() { return false; }  // true: it asks by itself whether to end the program

    virtual bool CheckMainWindow() const;                              // no pop-up
    virtual bool IsFilledScreen() const { return CheckMainWindow(); }  // hides what lies below
    virtual bool IsShowLowerForm() const { return false; }             // and yet lets it be drawn

    // Of its touch areas: a kind (the high 16 bits) and an index.
    int32_t GetTouchValue(int32_t /*type*/, int32_t /*index*/) override { return 0; }
    void SetTouchValue(int32_t /*type*/, int32_t /*value*/) override {}
    virtual int32_t DoGetTouchValue(int32_t type, int32_t index) { return GetTouchValue(type, index); }
    virtual void DoSetTouchValue(int32_t type, int32_t value) { SetTouchValue(type, value); }

    virtual bool IsMessageDialog() const { return false; }  // stays when all others are removed
    virtual bool IsSubFormEx() const { return false; }      // made with the form editor

    // --- On the stack -----------------------------------------------------------------------------------------

    // These do nothing for a form that was never pushed. Always true.
    bool Push(std::shared_ptr<FormBase> form);  // right above this one
    bool Pop();

    int32_t GetProcessMode() const { return formProcMode_; }  // FormManagerBase::MODE_INIT …
    bool IsAlive() const;                                     // initialised and not popped
    bool CheckUsable() const;                                 // pushed and not popped

    // Texts of the soft keys: left, right and two more. Without one there is no key, an empty one shows it
    // switched off. Nothing happens before the push and after the pop.
    using SoftLabel = std::optional<std::string>;
    void SetSoftLabel(SoftLabel left, SoftLabel right, SoftLabel soft3 = {}, SoftLabel soft4 = {});
    const SoftLabel& GetLeftSoftLabel() const { return softLabels_[0]; }
    const SoftLabel& GetRightSoftLabel() const { return softLabels_[1]; }

    // Frames a second while it is on top, and updates a second (−1: as many). With `frameSkip` updates
    // catch up after a slow frame.
    void SetFrameRate(int32_t frameRate, int32_t updateFrameRate, bool frameSkip);
    void SetFrameRate(bool frameSkip) { frameSkip_ = frameSkip; }

    // --- Keys of a controller's buttons (engine::Key) ---------------------------------------------------------

    int32_t JoystickAKeycode() const { return GetJoystickKeycode(JOYIDX_A); }
    int32_t JoystickBKeycode() const { return GetJoystickKeycode(JOYIDX_B); }
    int32_t JoystickXKeycode() const { return GetJoystickKeycode(JOYIDX_X); }
    int32_t JoystickYKeycode() const { return GetJoystickKeycode(JOYIDX_Y); }
    void SetAutoCancelJoystick(int32_t button);  // the button is shown: its own key rests for 5 frames

    // --- Components -------------------------------------------------------------------------------------------

    void UpdateComponents();  // from the last to the first, without the floating ones
    void DrawComponents(Graphics& g);
    void DrawComponents(Graphics& g, int32_t layer) { DrawComponents(g, layer, layer); }
    void DrawComponents(Graphics& g, int32_t beginLayer, int32_t lastLayer);

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    bool IsUpdated() const { return updated_; }                        // at least once
    int32_t GetContinuousUpdate() const { return continuousUpdate_; }  // updates on top, in a row
    const SoftLabel& GetSoftLabel3() const { return softLabels_[2]; }
    const SoftLabel& GetSoftLabel4() const { return softLabels_[3]; }
    void SetProcessMode(int32_t mode) { formProcMode_ = mode; }
    void SetJoystickAKeycode(int32_t keyCode) { SetJoystickKeycode(JOYIDX_A, keyCode); }
    void SetJoystickBKeycode(int32_t keyCode) { SetJoystickKeycode(JOYIDX_B, keyCode); }
    void SetJoystickXKeycode(int32_t keyCode) { SetJoystickKeycode(JOYIDX_X, keyCode); }
    void SetJoystickYKeycode(int32_t keyCode) { SetJoystickKeycode(JOYIDX_Y, keyCode); }
    int32_t GetJoystickKeycode(int32_t index) const;  // 0: none now

protected:
    bool Visit(const Visitor& stop) const override;
    void DoAddComponent(const std::shared_ptr<UIComponent>& component, DisplayModes mode, int32_t layer) override;

    bool updated_ = false;  // at least once

private:
    friend class FormManagerBase;

    void SetJoystickKeycode(int32_t index, int32_t keyCode);

    const int32_t id_;
    std::array<SoftLabel, 4> softLabels_ = {"", "", std::nullopt, std::nullopt};
    int32_t formProcMode_ = 0;
    FormManagerBase* formManager_ = nullptr;  // null before the push
    int32_t continuousUpdate_ = 0;
    int32_t frameRate_ = -1, updateFrameRate_ = -1;
    bool frameSkip_ = false;

    struct JoystickKey {
        int32_t keyCode = 0;
        int32_t cancelFrame = 0;
        bool assigned = false;  // by this form
    };
    std::array<JoystickKey, JOYIDX_END> joystickKeys_;
};

}  // namespace library
