/*
 * Draws, updates and takes down a tree of components. Draw and Update run the hooks of a component
 * first and then go down to its children; while it draws, a component takes its enabled state from
 * its parent or form, and gets its own back afterwards. Update does little before the first
 * drawing, which therefore makes up for it. Refresh notes in refresh_ what is out of date, and
 * DynamicRender reads and clears that. A component may be in several containers: leaving one makes
 * it go back to another, and leaving the last one disposes of it.
 */
#include "library/app/forms/ui_component.h"

#include <algorithm>

#include "library/app/canvas.h"
#include "library/app/forms/form_base.h"
#include "library/app/forms/form_manager_base.h"
#include "library/app/touch/surface_base.h"
#include "library/app/touch/surface_manager_base.h"
#include "library/graphics/font.h"
#include "library/graphics/graphics.h"
#include "library/types/errors.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"

namespace library {

UIComponent::UIComponent(std::string name) : name_(std::move(name)), keypad_(*this), offscreen_(*this) {}

UIComponent::~UIComponent() {
    for (const auto& child : components_) {
        // A child that others still hold outlives this parent, and it may already point to a
        // different one.
        if (child->parent_ == this) child->parent_ = nullptr;
    }
}

// --- Properties ---------------------------------------------------------------------------------------------

void UIComponent::SetPosition(const PointF& position) {
    position_ = position;
    PositionChanged();
}

void UIComponent::SetSize(const SizeF& size) {
    size_ = size;
    SizeChanged();
}

void UIComponent::SetPosition(float x, float y, float width, float height) {
    SetPosition({x, y});
    SetSize({width, height});
}

void UIComponent::SetVisible(bool visible) {
    visible_ = visible;
    VisibleChanged();
}

bool UIComponent::Blur() const { return offscreen_.Object() && offscreen_.Object()->IsBlur(); }

void UIComponent::SetBlur(bool blur) {
    if (!offscreen_.Object()) return;
    // The blurred picture has to be made anew once, even where MustRender would refuse.
    if (!blur && Blur()) forceRender_ = true;
    offscreen_.Object()->SetBlur(blur);
}

// --- Drawing ------------------------------------------------------------------------------------------------

void UIComponent::Draw(Graphics& g) {
    const std::shared_ptr<UIComponent> living = weak_from_this().lock();  // it may end itself meanwhile
    const CurrentScope current(this);
    const Font font = g.GetFont();
    const bool enable = enable_, on_screen = !origin_;
    if (on_screen) g.PushOrigin(0, 0, false);
    // Runs on the early return and on exceptions too. A SetEnable made by a hook during the
    // drawing is undone here.
    const ScopeExit restore([&] {
        if (on_screen) g.PopOrigin();
        g.SetFont(font);
        enable_ = enable;
    });
    g.SetFont(Font());
    OnPreDraw(g, SurfaceManagerBase::CurrentSurface());
    if (PreDraw) PreDraw(*this, g, SurfaceManagerBase::CurrentSurface());
    // The children read this value through parent_, so it has to be set before they draw. A Float
    // keeps its own.
    if (displayMode_ != DisplayModes::Float) enable_ = IsEnabledByHolder();

    if (alpha_ == 255) return Draw(g, position_.X, position_.Y, size_.Width, size_.Height);
    // The two weights add up to 255: alpha 64 gives 64 and 191. The mode stays pushed while the
    // children draw, so they fade as well.
    g.PushRenderMode(Graphics::OP_ADD, alpha_, 255 - alpha_);
    const ScopeExit pop([&g] { g.PopRenderMode(); });
    Draw(g, position_.X, position_.Y, size_.Width, size_.Height);
}

// A form that lies below others has no enabled components.
bool UIComponent::IsEnabledByHolder() const {
    if (parent_) return parent_->enable_;
    return enable_ && form_ == FormManagerBase::FindTopForm();
}

void UIComponent::Draw(Graphics& g, float x, float y, float width, float height) {
    if (!visible_) return;
    // PositionChanged and SizeChanged thus run at each visible drawing, even if nothing moved.
    SetPosition(x, y, width, height);
    // The flag must be set before the calls below, as Update and MustRender turn back while it is
    // false.
    if (!std::exchange(isDrawn_, true)) {  // what is shown first is up to date
        Update();
        if (offscreen_.Object()) offscreen_.Object()->Render();
    }
    // Tested only now, so that a fully transparent component still counts as drawn and gets its
    // updates.
    if (alpha_ < 1) return;
    {
        const SurfaceBase::TouchRegistStop stop(enable_ ? nullptr : SurfaceManagerBase::CurrentSurface());
        OnDraw(g, x, y, width, height);
    }
    // Hooks may add or remove components meanwhile, which would break an iterator; the copied
    // pointer keeps the child alive during its turn.
    for (std::size_t i = 0; i < components_.size(); ++i) {
        const std::shared_ptr<UIComponent> child = components_[i];
        if (child->displayMode_ == DisplayModes::Form) child->Draw(g);
    }
}

// --- Updates and touches ------------------------------------------------------------------------------------

void UIComponent::Update(bool forceUpdate) {
    const std::shared_ptr<UIComponent> living = weak_from_this().lock();
    const bool is_modal = keyInputMode_ == KeyInputModes::Modal;
    if (is_modal) keypad_.DecideKeyState();
    OnPreUpdate();
    if (PreUpdate) PreUpdate(*this);
    // The keypad and the pre-update hooks above have run even for a hidden or disabled component.
    if (!forceUpdate && !(enable_ && visible_ && isDrawn_)) return;
    {
        const CurrentScope current(this);
        Canvas& canvas = Canvas::GetInstance();
        library::Keypad* const keypad = &canvas.CurrentKeypad();
        // The modal keypad is in place for OnUpdate alone: the block ends before the children
        // update, and they see the former one again.
        const ScopeExit restore([&] { canvas.SetCurrentKeypad(keypad); });
        if (is_modal) canvas.SetCurrentKeypad(&keypad_);
        OnUpdate();
    }
    for (std::size_t i = 0; i < components_.size(); ++i) {
        const std::shared_ptr<UIComponent> child = components_[i];
        // The force is not passed on: a child still has to be enabled, visible and drawn once.
        if (child->displayMode_ != DisplayModes::Float) child->Update();
    }
}

// A disabled component answers true, which is "not taken", without asking OnTouchEvent.
bool UIComponent::DoTouchEvent(const TouchEvent& event) { return !enable_ || OnTouchEvent(event); }

TouchValue UIComponent::DoGetTouchValue(int32_t type, int32_t index) {
    // The current component may read its values even while it is disabled.
    return enable_ || current_ == this ? GetTouchValue(type, index) : TouchValue(0);
}

bool UIComponent::DoSetTouchValue(int32_t type, int32_t value) {
    return (enable_ || current_ == this) && SetTouchValue(type, value);
}

// --- The off-screen picture ---------------------------------------------------------------------------------

Offscreen::Layout UIComponent::OffscreenLayout() {
    library::Offscreen::Layout layout{ToInt(size_.Width), ToInt(size_.Height)};
    OnOffscreenLayout(layout);
    return layout;
}

bool UIComponent::StaticRender(Graphics& g, library::Offscreen& offscreen) {
    OnStaticRender(g, offscreen);
    return true;
}

bool UIComponent::DynamicRender(Graphics& g, library::Offscreen& offscreen) {
    const std::shared_ptr<UIComponent> living = weak_from_this().lock();
    // Comes before the decision, so a Refresh made in this hook still counts for this pass.
    OnPreDynamicRender(g, offscreen);
    if (!forceRender_ && !MustRender(offscreen)) return false;
    forceRender_ = false;
    g.GLClear(true, true, true, backColor_);
    if (refresh_ == Repaint::Full) offscreen.RenderStatics();
    OnDynamicRender(g, offscreen);
    refresh_ = Repaint::None;
    return true;
}

// That of a covered form stands still.
bool UIComponent::MustRender(const library::Offscreen& offscreen) const {
    const FormBase* const form = Form();
    if (!form || !isDrawn_ || !renderEnable_) return false;
    // A picture on the top form is rendered at each call, one on a covered form only if it is
    // empty or out of date.
    return refresh_ != Repaint::None || offscreen.IsEmpty() || form == FormManagerBase::FindTopForm();
}

void UIComponent::Refresh(bool dynamicOnly) {
    // The greater need wins: Dynamic after Full stays Full. Under RefreshLock the request is
    // dropped, not put off.
    if (!RefreshLock) refresh_ = std::max(refresh_, dynamicOnly ? Repaint::Dynamic : Repaint::Full);
}

// --- The tree -----------------------------------------------------------------------------------------------

void UIComponent::DoAddComponent(const std::shared_ptr<UIComponent>& component, DisplayModes mode, int32_t layer) {
    UIComponent& added = Deref(component);
    // A Float goes to the form if there is one. Otherwise it stays in this list, where Draw and
    // Update pass over it.
    FormBase* const form = mode == DisplayModes::Float ? Form() : nullptr;
    if (form) {
        form->AddComponent(component, mode, layer);
        return;
    }
    added.displayMode_ = mode;
    added.layer_ = layer;
    components_.push_back(component);
    // Set before the call below, so that OnAddComponent can already reach Parent and Form.
    added.parent_ = this;
    added.InvokeAddComponent(*this);
}

void UIComponent::InvokeAddComponent(IComponentContainer& parent) {
    if (keep_) JoinKeepComponents();
    parentContainers_.push_back(&parent);
    OnAddComponent(parent);
    offscreen_.ResetOffscreen();
}

void UIComponent::InvokeRemoveComponent(IComponentContainer& parent) {
    const std::shared_ptr<UIComponent> living = weak_from_this().lock();
    const auto held = std::ranges::find(parentContainers_, &parent);
    // Takes out one entry only, as a container is listed once for each time it was added. From A,
    // B, A one A remains and nothing else changes; from A, B the component goes back to B.
    if (held != parentContainers_.end()) parentContainers_.erase(held);
    OnRemoveComponent(parent);
    if (parentContainers_.empty()) {
        Dispose();
    } else if (std::ranges::find(parentContainers_, &parent) == parentContainers_.end()) {
        GoBackFrom(parent);
    }
    offscreen_.ResetOffscreen();
}

// To the last of the others that hold it.
void UIComponent::GoBackFrom(IComponentContainer& container) {
    TakeOutOf(container);
    form_ = nullptr;
    parent_ = nullptr;
    for (IComponentContainer* const holder : parentContainers_) {
        if (auto* const form = dynamic_cast<FormBase*>(holder)) form_ = form;
        if (auto* const parent = dynamic_cast<UIComponent*>(holder)) parent_ = parent;
    }
}

void UIComponent::TakeOutOf(IComponentContainer& container) {
    // This may drop the last shared pointer to the component, so callers must hold one until the
    // next line is done.
    std::erase_if(container.components_, [this](const auto& component) { return component.get() == this; });
    std::erase(parentContainers_, &container);
}

void UIComponent::Dispose() {
    const std::shared_ptr<UIComponent> living = weak_from_this().lock();
    if (form_) TakeOutOf(*std::exchange(form_, nullptr));
    if (parent_) TakeOutOf(*std::exchange(parent_, nullptr));
    // A kept component leaves its holders but retains its children, and OnDispose waits until
    // keep_ is cleared.
    if (keep_ || isDispose_) return;
    for (std::size_t i = components_.size(); i-- > 0;) {
        // A child takes itself out of the list and may take others along: if the last of five
        // removes three, indexes 3 and 2 are skipped and 1 is next.
        if (i >= components_.size()) continue;
        const std::shared_ptr<UIComponent> child = components_[i];
        child->Dispose();
    }
    OnDispose();
    isDispose_ = true;
}

// --- Those that outlive their form --------------------------------------------------------------------------

UIComponent::KeepList& UIComponent::KeepComponents() {
    static KeepList& list = *new KeepList;  // no component ends after the program
    return list;
}

void UIComponent::SetKeep(bool keep) {
    keep_ = keep;
    if (keep) return JoinKeepComponents();
    const std::shared_ptr<UIComponent> living = weak_from_this().lock();  // the list may be its last holder
    // Gives up the share of the list without calling Dispose.
    std::erase(KeepComponents(), living);
}

// One that is still being made joins when something holds it.
void UIComponent::JoinKeepComponents() {
    const std::shared_ptr<UIComponent> component = weak_from_this().lock();
    KeepList& list = KeepComponents();
    // Each new container brings a kept component here again, so the list is searched first.
    if (component && std::ranges::find(list, component) == list.end()) list.push_back(component);
}

void UIComponent::RemoveKeepComponents() {
    KeepList& list = KeepComponents();
    while (!list.empty()) {
        const std::shared_ptr<UIComponent> component = std::move(list.back());
        list.pop_back();
        // Dispose would turn back early if this were still set. The entry is already off the list,
        // so the loop ends even if Dispose changes nothing there.
        component->keep_ = false;
        component->Dispose();
    }
}

}  // namespace library
