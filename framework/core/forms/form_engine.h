// What a form does beside its own code: a talk window, a notice, the coin shop, a debug menu. The form manager
// calls the engine's hooks around those of the form; a form starts with the engine of its style.
//
//     Types::FormEngine::Notice.Create()->ShowForm(FormStyles::Dialog);  // a screen that is nothing but an engine
#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "framework/core/forms/form_styles.h"
#include "framework/core/forms/thread_controller.h"
#include "framework/ui/view/vf_soft_label.h"
#include "library/app/touch/touch_value.h"

namespace library {
class Graphics;
class TouchEvent;
}  // namespace library

namespace framework {

class VfFormBase;

class FormEngine : public std::enable_shared_from_this<FormEngine> {
public:
    FormEngine() = default;
    virtual ~FormEngine();
    FormEngine(const FormEngine&) = delete;
    FormEngine& operator=(const FormEngine&) = delete;

    void ShowForm(FormStyles style);  // on a new form of that style

    VfFormBase* Form() const { return form_; }  // null before it has one
    ThreadController* Thread() const { return thread_.get(); }
    void SetThread(std::shared_ptr<ThreadController> thread) { thread_ = std::move(thread); }
    ThreadController::States ThreadState() const;

    int32_t Frame() const { return frame_; }  // how many updates came before this one
    void SetFrame(int32_t frame) { frame_ = frame; }
    bool OwnerDraw() const { return ownerDraw_; }  // the form itself draws and handles the list
    void SetOwnerDraw(bool ownerDraw) { ownerDraw_ = ownerDraw; }
    bool CustomSoft() const { return customSoft_; }  // the form itself chooses the soft keys
    void SetCustomSoft(bool customSoft) { customSoft_ = customSoft; }

    // --- Hooks ------------------------------------------------------------------------------------------------

    virtual void PreInit() {}
    virtual void PostInit() {}
    virtual bool PreUpdate() { return true; }  // false: neither the form nor PostUpdate in this frame
    virtual void PostUpdate() {}
    virtual bool PreDraw(library::Graphics& /*g*/) { return true; }  // false: neither the form nor PostDraw
    virtual void PostDraw(library::Graphics& /*g*/) {}
    virtual void PreFinish() {}
    virtual void PostFinish() {}

    // It is asked before the form.
    virtual library::TouchValue GetTouchValue(int32_t /*type*/, int32_t /*index*/) { return {}; }
    virtual bool SetTouchValue(int32_t /*type*/, int32_t /*value*/) { return false; }  // true: it was meant
    virtual bool OnTouchEvent(const library::TouchEvent& /*event*/) { return true; }   // false: taken

    virtual bool ProcessBackKey() { return false; }  // true: taken

    struct SoftLabels {
        std::optional<SoftButton> left, right;  // none: as the form has it
    };
    virtual SoftLabels GetSoftLabels() { return {}; }

private:
    friend class FormManager;
    friend class VfFormBase;

    VfFormBase* form_ = nullptr;
    std::shared_ptr<ThreadController> thread_;
    int32_t frame_ = 0;
    bool ownerDraw_ = false;
    bool customSoft_ = false;
    bool updated_ = false;  // an update has ended that Frame does not count yet
};

}  // namespace framework
