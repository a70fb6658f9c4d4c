// The base of everything that a form is put together from. A component has a place and a size, is drawn and
// updated by what holds it, and may have components of its own.
//
//     class Clock : public UIComponent {
//     public:
//         Clock() : UIComponent("clock") {}
//         const char* ClassName() const override { return "Clock"; }
//         void OnDraw(Graphics& g, float x, float y, float width, float height) override;
//     };
#pragma once

#include <any>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "library/app/forms/component_container.h"
#include "library/app/input/keypad.h"
#include "library/app/touch/touch_value.h"
#include "library/app/forms/ui_offscreen.h"
#include "library/graphics/offscreen.h"
#include "library/types/geometry/point.h"
#include "library/types/geometry/size.h"

namespace library {

class FormBase;
class Graphics;
class SurfaceBase;
class TouchEvent;

enum class KeyInputModes : int32_t {
    Disable,
    Modeless,  // sees the keys that all see
    Modal      // takes all keys for itself
};

class UIComponent : public IComponentContainer, public std::enable_shared_from_this<UIComponent> {
public:
    explicit UIComponent(std::string name);
    ~UIComponent() override;

    virtual const char* ClassName() const = 0;

    // The one that is being drawn, updated or touched; null outside of those.
    static UIComponent* Current() { return current_; }
    // Makes a component the current one while it lives, null: none. Whoever gives a component a touch holds one.
    class [[nodiscard]] CurrentScope {
    public:
        explicit CurrentScope(UIComponent* component) : before_(std::exchange(current_, component)) {}
        ~CurrentScope() { current_ = before_; }
        CurrentScope(const CurrentScope&) = delete;
        CurrentScope& operator=(const CurrentScope&) = delete;

    private:
        UIComponent* const before_;
    };

    // --- Properties -------------------------------------------------------------------------------------------

    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    FormBase* Form() const { return form_ || !parent_ ? form_ : parent_->Form(); }  // null: it belongs to none
    UIComponent* Parent() const { return parent_; }                                 // null: a form holds it
    const std::vector<IComponentContainer*>& ParentContainers() const { return parentContainers_; }

    const PointF& Position() const { return position_; }  // of the upper left corner
    void SetPosition(const PointF& position);
    const SizeF& Size() const { return size_; }
    void SetSize(const SizeF& size);
    void SetPosition(float x, float y, float width, float height);

    bool Visible() const { return visible_; }  // else it is neither drawn nor updated
    void SetVisible(bool visible);
    bool Enable() const { return enable_; }  // takes touches and updates
    void SetEnable(bool enable) { enable_ = enable; }
    DisplayModes DisplayMode() const { return displayMode_; }
    void SetDisplayMode(DisplayModes mode) { displayMode_ = mode; }
    int32_t Layer() const { return layer_; }
    void SetLayer(int32_t layer) { layer_ = layer; }
    DisplayModes DefaultDisplayMode() const { return defaultDisplayMode_; }
    int32_t DefaultLayer() const { return defaultLayer_; }
    void SetDefaultLayer(int32_t layer) { defaultLayer_ = layer; }
    int32_t Alpha() const { return alpha_; }  // 0 to 255, also of all inside
    void SetAlpha(int32_t alpha) { alpha_ = alpha; }
    uint32_t BackColor() const { return backColor_; }  // ARGB; clears its picture
    void SetBackColor(uint32_t argb) { backColor_ = argb; }
    uint32_t ForeColor() const { return foreColor_; }
    void SetForeColor(uint32_t argb) { foreColor_ = argb; }
    KeyInputModes KeyInputMode() const { return keyInputMode_; }
    void SetKeyInputMode(KeyInputModes mode) { keyInputMode_ = mode; }
    library::Keypad* Keypad() { return keyInputMode_ == KeyInputModes::Modal ? &keypad_ : nullptr; }
    bool Origin() const { return origin_; }  // false: it draws in the coordinates of the screen
    void SetOrigin(bool origin) { origin_ = origin; }
    bool Keep() const { return keep_; }  // outlives its container, until RemoveKeepComponents
    void SetKeep(bool keep);
    bool Blur() const;
    void SetBlur(bool blur);
    bool IsDispose() const { return isDispose_; }
    UIOffscreen& Offscreen() { return offscreen_; }

    // For the owner, any value.
    std::any Tag, Option;

    using PreUpdateDelegate = std::function<void(UIComponent& component)>;
    using PreDrawDelegate = std::function<void(UIComponent& component, Graphics& g, SurfaceBase* surface)>;
    PreUpdateDelegate PreUpdate;
    PreDrawDelegate PreDraw;

    // --- Called by what holds it ------------------------------------------------------------------------------

    void Draw(Graphics& g);
    void Draw(Graphics& g, float x, float y, float width, float height);
    void Update(bool forceUpdate = false);
    bool DoTouchEvent(const TouchEvent& event);  // false: it took the event
    TouchValue DoGetTouchValue(int32_t type, int32_t index);
    bool DoSetTouchValue(int32_t type, int32_t value);
    virtual bool IsUpdatedBelow() const { return displayMode_ == DisplayModes::Float; }  // while others cover its form

    void Refresh(bool dynamicOnly = false);  // its picture is out of date
    static inline bool RefreshLock = false;  // meanwhile Refresh does nothing
    void Dispose();                          // takes it out of everything
    static void RemoveKeepComponents();

    void InvokeAddComponent(IComponentContainer& parent);
    void InvokeRemoveComponent(IComponentContainer& parent);

    // The callbacks of its off-screen picture.
    library::Offscreen::Layout OffscreenLayout();
    bool StaticRender(Graphics& g, library::Offscreen& offscreen);
    bool DynamicRender(Graphics& g, library::Offscreen& offscreen);

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    void SetDefaultDisplayMode(DisplayModes mode) { defaultDisplayMode_ = mode; }
    bool RenderEnable() const { return renderEnable_; }
    void SetRenderEnable(bool enable) { renderEnable_ = enable; }

protected:
    // --- What a subclass does ---------------------------------------------------------------------------------

    virtual void OnDraw(Graphics& /*g*/, float /*x*/, float /*y*/, float /*width*/, float /*height*/) {}
    virtual void OnUpdate() {}
    virtual bool OnTouchEvent(const TouchEvent& /*event*/) { return true; }  // false: taken
    virtual TouchValue GetTouchValue(int32_t /*type*/, int32_t /*index*/) { return 0; }
    virtual bool SetTouchValue(int32_t /*type*/, int32_t /*value*/) { return false; }  // true: it was meant

    virtual void OnPreUpdate() {}                                         // also while it is hidden
    virtual void OnPreDraw(Graphics& /*g*/, SurfaceBase* /*surface*/) {}  // the same
    virtual void PositionChanged() {}
    virtual void SizeChanged() {}
    virtual void VisibleChanged() {}
    virtual void OnAddComponent(IComponentContainer& /*parent*/) {}
    virtual void OnRemoveComponent(IComponentContainer& /*parent*/) {}
    virtual void OnDispose() {}

    virtual void OnOffscreenLayout(library::Offscreen::Layout& /*layout*/) {}
    virtual void OnStaticRender(Graphics& /*g*/, library::Offscreen& /*offscreen*/) {}
    virtual void OnPreDynamicRender(Graphics& /*g*/, library::Offscreen& /*offscreen*/) {}
    virtual void OnDynamicRender(Graphics& /*g*/, library::Offscreen& /*offscreen*/) {}

    void DoAddComponent(const std::shared_ptr<UIComponent>& component, DisplayModes mode, int32_t layer) override;

    PointF position_;
    SizeF size_;
    bool visible_ = true;

private:
    friend class FormBase;
    friend class IComponentContainer;

    enum class Repaint : int32_t { None, Dynamic, Full };
    using KeepList = std::vector<std::shared_ptr<UIComponent>>;
    static KeepList& KeepComponents();
    void JoinKeepComponents();

    bool IsEnabledByHolder() const;
    bool MustRender(const library::Offscreen& offscreen) const;
    void TakeOutOf(IComponentContainer& container);
    void GoBackFrom(IComponentContainer& container);

    static inline UIComponent* current_ = nullptr;

    std::string name_;
    FormBase* form_ = nullptr;  // that holds it; both are cleared when that one ends
    UIComponent* parent_ = nullptr;
    std::vector<IComponentContainer*> parentContainers_;
    bool enable_ = false;
    DisplayModes displayMode_ = DisplayModes::Form, defaultDisplayMode_ = DisplayModes::Form;
    int32_t layer_ = 0, defaultLayer_ = 0;
    int32_t alpha_ = 255;
    uint32_t backColor_ = 0, foreColor_ = 0;
    KeyInputModes keyInputMode_ = KeyInputModes::Disable;
    library::Keypad keypad_;
    bool origin_ = true, renderEnable_ = true, keep_ = false, isDispose_ = false;
    bool isDrawn_ = false;  // at least once
    Repaint refresh_ = Repaint::None;
    bool forceRender_ = false;  // once, whatever else holds
    UIOffscreen offscreen_;
};

}  // namespace library
