// The stack of the game's screens. It runs each form inside the hooks of its engine, waits while a worker of the
// form is busy, and draws dialogs in the middle of the view.
#pragma once

#include <cstdint>
#include <memory>

#include "framework/core/forms/vf_form_base.h"
#include "library/app/forms/form_manager_base.h"

namespace framework {

class DelayScript;

class FormManager final : public library::FormManagerBase {
public:
    static FormManager& GetInstance();  // made on first use
    static void Release();              // the program ends

    // The topmost form of that class, and perhaps of that kind. Null: there is none.
    template <class T>
    T* GetForm() const {
        return FindForm<T>([](const T&) { return true; });
    }
    template <class T>
    T* GetForm(const library::Id& type) const {
        return FindForm<T>([&](const T& form) { return form.type_ == type; });
    }
    using FormManagerBase::GetForm;

    int32_t FrameRate() const { return frameRate_; }  // updates a second, where a form has no rate of its own
    void SetFrameRate(int32_t frameRate) { frameRate_ = frameRate; }

    void SetWait(int32_t frame) override;
    bool DoMethod(library::FormBase& form, CallMethodType method, library::Graphics* g = nullptr) override;

    int32_t lastTopFormId_ = -1;    // at the last update
    int32_t lastTopFormType_ = -1;  // these two are the game's
    int32_t lastTopFormChara_ = 0;
    int32_t loopCounter_ = 0;                  // updates; it starts again at 0
    std::shared_ptr<DelayScript> waitScript_;  // goes on when the wait ends

protected:
    void PreUpdate() override;
    void Updated() override;
    void OnProcessEvent(const library::AppEvent& event) override;
    void OnWaitFinished() override;

private:
    FormManager();

    template <class T, class Condition>
    T* FindForm(const Condition& condition) const {
        for (int32_t i = GetFormsNum() - 1; i >= 0; --i) {
            T* const form = dynamic_cast<T*>(GetForm(i));
            if (form && condition(*form)) return form;
        }
        return nullptr;
    }

    void UpdateForm(VfFormBase& form);
    void DrawForm(VfFormBase& form, library::Graphics& g);
    bool IsDialogVisible(const VfFormBase& form) const;

    int32_t frameRate_;
    bool onPushAsterisk_ = false;  // the developer holds the key of slow motion
};

}  // namespace framework
