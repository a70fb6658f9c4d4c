// The base of every screen. Forms have kinds and states, which say what the soft keys show:
//
//     class RankForm : public VfFormBase {
//     public:
//         static constexpr Setting STATE_LIST{0, "STATE_LIST", VfSoftLabel::NONE, VfSoftLabel::MODORU};
//         static constexpr Setting STATE_SCORE{1, "STATE_SCORE", VfSoftLabel::SYOUSAI, VfSoftLabel::MODORU};
//
//         RankForm() : VfFormBase(FormStyles::Dialog) {}
//         const char* ClassName() const override { return "RankForm"; }
//         bool Init() override { ChangeState(STATE_LIST); return true; }
//         bool Update() override;
//         void Draw(library::Graphics& g) override;
//
// A form that opens another one hears of its end:
//
//     Push(question, [this](VfFormBase& form) { if (form.result_ == 0) … });
#pragma once

#include <any>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "framework/core/forms/form_engine.h"
#include "framework/core/forms/form_styles.h"
#include "framework/core/forms/thread_controller.h"
#include "framework/ui/view/vf_soft_label.h"
#include "library/app/forms/form_base.h"
#include "library/app/tasks/id.h"
#include "library/types/geometry/alignment.h"
#include "library/types/errors.h"
#include "library/types/geometry/point.h"

namespace library {
class Canvas;
class IApplication;
class TouchEvent;
}  // namespace library

namespace framework {

class DelayScript;
enum class KeyModes : int32_t;  // vf_game_pad.h

class VfFormBase : public library::FormBase {
public:
    // A kind or a state of forms.
    class Setting : public library::Id {
    public:
        constexpr Setting() = default;  // none
        constexpr Setting(int32_t value, std::string_view name, SoftButton softL, SoftButton softR, bool show = true,
                          std::span<const int32_t> option = {})
            : Id(value, {}, name), SoftL(softL), SoftR(softR), Show(show), Option(option) {}

        SoftButton SoftL = VfSoftLabel::NONE, SoftR = VfSoftLabel::NONE;
        bool Show = true;                 // the pad draws the soft keys
        std::span<const int32_t> Option;  // for the form's own use
    };

    // The arrows of a window with pages. The window makes it when it is first drawn.
    struct WindowPage {
        int32_t add_ = 0;                            // pages to turn in this frame: −1, 0 or 1
        bool keyEnable_ = false;                     // an arrow also presses the left or right key
        int64_t beginLeft_ = 0, beginRight_ = 0;     // since when an arrow is held, ms; 0: it is not
        bool leftDown_ = false, rightDown_ = false;  // pressed since the last update
    };

    explicit VfFormBase(FormStyles style) : VfFormBase(-1, style) {}
    VfFormBase(int32_t id, FormStyles style);
    ~VfFormBase() override;

    const char* ClassName() const override { return "VfFormBase"; }
    std::string ToString() const override;

    // --- Style, engine and worker -----------------------------------------------------------------------------

    FormStyles FormStyle() const { return formStyle_; }
    void SetFormStyle(FormStyles style);  // with a new engine
    bool IsBootForm() const { return isBootForm_; }
    void SetBootForm(bool isBootForm) { isBootForm_ = isBootForm; }

    template <std::derived_from<FormEngine> T>
    T& SetEngine(std::shared_ptr<T> engine) {  // returns it
        T& attached = library::Deref(engine);
        Attach(std::move(engine));
        return attached;
    }
    FormEngine& Engine() const { return *engine_; }
    template <class T>
    T& GetEngine() const {  // a CastError: it is another one
        if (T* const engine = dynamic_cast<T*>(engine_.get())) return *engine;
        throw library::CastError("the engine of " + ToString());
    }

    ThreadController* Thread() const { return thread_.get(); }
    void SetThread(std::shared_ptr<ThreadController> thread) { thread_ = std::move(thread); }
    ThreadController::States ThreadState() const;

    // --- Kind and state ---------------------------------------------------------------------------------------

    void ChangeState(const Setting& state);
    const Setting* CurrentSetting() const { return state_ != Empty ? &state_ : TypeSetting(); }  // null: none
    const Setting* TypeSetting() const { return type_ != Empty ? &type_ : nullptr; }
    const Setting* StateSetting() const { return state_ != Empty ? &state_ : nullptr; }

    // --- Other forms ------------------------------------------------------------------------------------------

    // `method` gets the form after its end, in this form's next update.
    using OnDialogResultDelegate = std::function<void(VfFormBase& form)>;
    using FormBase::Push;
    bool Push(const std::shared_ptr<VfFormBase>& form, OnDialogResultDelegate method);
    using FormBase::Pop;
    bool Pop(int32_t result);

    bool IsTop() const;
    bool ComesAgain() const;  // a script has opened it, and a save made now opens it once more
    bool IsActive() const;    // the player can use it: it is on top and nothing waits

    // --- Place of a dialog ------------------------------------------------------------------------------------

    const library::Point& Position() const { return position_; }  // empty: in the middle of the view
    void SetPosition(const library::Point& position) { position_ = position; }
    const library::Point& Offset() const { return offset_; }  // added to it
    void SetOffset(const library::Point& offset) { offset_ = offset; }

    // --- Called by the form manager, the view and the pad -----------------------------------------------------

    bool DoInit();
    bool DoUpdate();
    void DoDraw(library::Graphics& g);
    bool DoFinish();
    bool DoResume() { return Resume(); }
    bool DoTouchEvent(const library::TouchEvent& event);
    int32_t DoGetTouchValue(int32_t type, int32_t index) override;
    void DoSetTouchValue(int32_t type, int32_t value) override;
    void OnTouchPagePress(const library::TouchEvent& event);
    void UpdateSoftLabel();
    void RefreshSoftLabel() override { UpdateSoftLabel(); }
    bool ProcessBackKey() override;

    bool CheckMainWindow() const override { return formStyle_ <= FormStyles::Action; }
    bool IsFilledScreen() const override { return CheckMainWindow() || formStyle_ == FormStyles::FullDialog; }
    bool IsShowLowerForm() const override { return formStyle_ == FormStyles::Popup || FormBase::IsShowLowerForm(); }

    // --- Hooks beside those of every form ---------------------------------------------------------------------

    virtual bool OnTouchEvent(const library::TouchEvent& /*event*/) { return true; }  // false: taken
    // The last word on the soft keys, after the state, the worker and the engine. Each frame.
    virtual void OnUpdateSoftLabel(SoftButton& /*softL*/, SoftButton& /*softR*/, SoftButton& /*softM*/) {}
    virtual void OnChangeState(const Setting& /*before*/) {}
    virtual bool CanRotatateScreen() const;

    // --- Fields -----------------------------------------------------------------------------------------------

    std::string name_;                    // for the form's own use
    int32_t update_ = 0, draw_ = 0;       // counted so far; they start again at 0
    int32_t result_ = -1;                 // for whoever opened the form
    int32_t loopCounter_ = 0;             // for animations; the form counts it
    std::shared_ptr<VfFormBase> dialog_;  // whose end the form waits for
    std::any arguments_;                  // of whoever made the form
    Setting state_;                       // ChangeState sets it
    Setting type_;
    std::shared_ptr<DelayScript> script_;  // goes on when the form has ended
    bool untilActiveHide_ = true;          // a dialog: it is not drawn before its first update
    std::unique_ptr<WindowPage> windowPage_;
    int64_t PagePressTime_ = 0;  // of a page arrow, ms

protected:
    void SetSoftLabel(const SoftButton& left, const SoftButton& right, const SoftButton& soft3,
                      const SoftButton& soft4);

    static KeyModes GetKeyMode();  // whether the player uses keys or a controller
    static bool IsKeyMode();
    static library::Alignment GetSensorHousing();
    static constexpr bool Check(int32_t flag, int32_t bit) { return (flag & bit) != 0; }
    static bool Jp();  // the player's language
    static bool En();
    static library::IApplication& App();
    static library::Canvas& GetCanvas();

private:
    friend class FormManager;

    static constexpr int32_t Empty = -1;

    struct DialogResult {
        std::shared_ptr<VfFormBase> form;
        OnDialogResultDelegate method;
        std::shared_ptr<VfFormBase> asker;  // kept alive when another form tells the result
    };

    void Attach(std::shared_ptr<FormEngine> engine);
    void Detach();
    void AddDialogResult(DialogResult result);
    VfFormBase* FindFormBelow() const;
    bool UpdateFrame();
    bool TellDialogResults();
    void TurnPages();
    bool IsFastForward() const;
    bool FastForward();
    const ThreadController* BusyThread() const;

    FormStyles formStyle_ = FormStyles::Boot;
    bool isBootForm_ = false;
    std::shared_ptr<FormEngine> engine_;
    std::shared_ptr<ThreadController> thread_;
    library::Point position_ = library::Point::Null;
    library::Point offset_ = library::Point::Null;
    int32_t lastUpdateFrame_ = 0;  // of the application; 0: none yet
    std::vector<DialogResult> onDialogResultTable_;
};

}  // namespace framework
