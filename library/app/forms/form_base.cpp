/*
 * Ties a form to the manager's stack and to its own components. Push, Pop and SetSoftLabel take
 * effect only once a push has set formManager_, and formProcMode_, which the manager moves on,
 * tells what state the form is in. Updates and drawing walk through one list of components and
 * choose by display mode, while look-ups also reach into the other forms on the stack.
 */
#include "library/app/forms/form_base.h"

#include "engine/input/input.h"
#include "library/app/application.h"
#include "library/app/canvas.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/input/joystick.h"
#include "library/app/forms/ui_component.h"
#include "library/io/config.h"

namespace library {

namespace {
// In the order of JOYIDX_A, B, X and Y; A and Y share a key until one is assigned.
constexpr std::array<int32_t, FormBase::JOYIDX_END> JOYSTICK_KEYS = {engine::KEY_PAD_ENTER, engine::KEY_BACKSPACE, 'm',
                                                                     engine::KEY_PAD_ENTER};
constexpr int32_t CANCEL_FRAMES = 5;
}  // namespace

FormBase::FormBase(int32_t id) : id_(id) {
    for (std::size_t i = 0; i < joystickKeys_.size(); ++i) joystickKeys_[i].keyCode = JOYSTICK_KEYS[i];
}

// A component that somebody else holds outlives the form and must not keep pointing at it.
FormBase::~FormBase() {
    for (const auto& component : components_) {
        if (component->form_ == this) component->form_ = nullptr;  // another form may have it by now
    }
}

bool FormBase::CheckMainWindow() const { return !Config::FRAMEWORK; }

bool FormBase::Push(std::shared_ptr<FormBase> form) {
    if (formManager_) formManager_->Push(this, std::move(form));
    return true;
}

bool FormBase::Pop() {
    if (formManager_) formManager_->Pop(this);
    return true;
}

// A range test works because MODE_PREUPDATE to MODE_DRAW, 1 to 3, lie between MODE_INIT and
// MODE_FINISH.
bool FormBase::IsAlive() const {
    return formProcMode_ >= FormManagerBase::MODE_PREUPDATE && formProcMode_ <= FormManagerBase::MODE_DRAW;
}

// formManager_ stays set when the form is taken off the stack, so the mode has to tell that it was
// popped.
bool FormBase::CheckUsable() const { return formManager_ && formProcMode_ != FormManagerBase::MODE_FINISH; }

void FormBase::SetSoftLabel(SoftLabel left, SoftLabel right, SoftLabel soft3, SoftLabel soft4) {
    if (!CheckUsable()) return;
    softLabels_ = {std::move(left), std::move(right), std::move(soft3), std::move(soft4)};
    Canvas::GetInstance().SetSoftLabels(softLabels_);
}

void FormBase::SetFrameRate(int32_t frameRate, int32_t updateFrameRate, bool frameSkip) {
    frameRate_ = frameRate;
    updateFrameRate_ = updateFrameRate == -1 ? frameRate : updateFrameRate;
    frameSkip_ = frameSkip;
}

void FormBase::SetJoystickKeycode(int32_t index, int32_t keyCode) {
    JoystickKey& key = At(joystickKeys_, index);
    key.keyCode = keyCode;
    key.assigned = true;
}

int32_t FormBase::GetJoystickKeycode(int32_t index) const {
    const JoystickKey& key = At(joystickKeys_, index);
    // With cancelFrame 100 the key answers 0 in frames 100 to 104 and its code again from 105. A
    // key that the form assigned itself does not rest.
    const bool rests =
        Joystick::AutoDisplayAssign && !key.assigned && IApplication::TotalFrames() - key.cancelFrame < CANCEL_FRAMES;
    return rests ? 0 : key.keyCode;
}

void FormBase::SetAutoCancelJoystick(int32_t button) {
    if (!Joystick::AutoDisplayAssign || button < JOYIDX_A || button >= JOYIDX_END) return;
    JoystickKey& key = At(joystickKeys_, button);
    if (!key.assigned) key.cancelFrame = IApplication::TotalFrames();
}

void FormBase::DoAddComponent(const std::shared_ptr<UIComponent>& component, DisplayModes mode, int32_t layer) {
    UIComponent& added = Deref(component);
    added.SetDisplayMode(mode);
    added.SetLayer(layer);
    components_.push_back(component);
    added.form_ = this;
    // Comes last, so that whatever it runs finds mode, layer, list and form_ already set.
    added.InvokeAddComponent(*this);
}

bool FormBase::Visit(const Visitor& stop) const {
    if (IComponentContainer::Visit(stop)) return true;
    if (!formManager_) return false;
    const auto stop_at_floating = [&](UIComponent& component) {
        return component.DisplayMode() == DisplayModes::Float && stop(component);
    };
    for (int32_t i = 0; i < formManager_->GetFormsNum(); ++i) {
        const FormBase* const form = formManager_->GetForm(i);
        // The base version is named on purpose: the virtual one would visit the other forms again,
        // this one included, without end.
        if (form != this && form->IComponentContainer::Visit(stop_at_floating)) return true;
    }
    return false;
}

// A component may remove itself or others meanwhile.
void FormBase::UpdateComponents() {
    // The size is read anew each time: if the update of index 4 of five removes three, 3 and 2 are
    // skipped and 1 is next. The shared_ptr keeps a component alive that removes itself.
    for (std::size_t i = components_.size(); i-- > 0;) {
        if (i >= components_.size()) continue;
        const std::shared_ptr<UIComponent> component = components_[i];
        if (component->DisplayMode() != DisplayModes::Float) component->Update();
    }
}

void FormBase::DrawComponents(Graphics& g) { DrawComponents(g, INT32_MIN, INT32_MAX); }

void FormBase::DrawComponents(Graphics& g, int32_t beginLayer, int32_t lastLayer) {
    for (std::size_t i = 0; i < components_.size(); ++i) {
        const std::shared_ptr<UIComponent> component = components_[i];
        // Layers only select. Within the range the order of adding decides, so later components
        // lie above earlier ones.
        const bool drawn = component->DisplayMode() == DisplayModes::Form && component->Layer() >= beginLayer &&
                           component->Layer() <= lastLayer;
        if (drawn) component->Draw(g);
    }
}

}  // namespace library
