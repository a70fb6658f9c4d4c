// A part of the screen with a scale of its own. While it draws, what can be touched adds touch areas to it;
// the next update turns what the player did into events for those areas.
//
// Positions on it are in its own units, of which 100 are as long as `scaleRatio_` pixels.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "library/app/input/motion_event.h"
#include "library/app/touch/pinch.h"
#include "library/app/touch/touch_event.h"
#include "library/types/geometry/padding.h"
#include "library/types/geometry/point.h"

namespace library {

class FormBase;
class Graphics;
struct KeyEvent;
enum class Alignment : int32_t;

class SurfaceBase : public std::enable_shared_from_this<SurfaceBase> {
public:
    SurfaceBase();
    virtual ~SurfaceBase();
    SurfaceBase(const SurfaceBase&) = delete;
    SurfaceBase& operator=(const SurfaceBase&) = delete;

    virtual const char* ClassName() const = 0;

    // --- What a surface is ------------------------------------------------------------------------------------

    virtual void Draw(Graphics& g) = 0;
    virtual void OnTouchEvent(const TouchEvent& event) = 0;  // those that nobody took before
    virtual bool IsGameSurface() const = 0;
    virtual void RotateClear() = 0;
    virtual int32_t GetGameWidth() const;  // the size in its own units
    virtual int32_t GetGameHeight() const;
    virtual void OnKeyDown(int32_t /*key*/) {}
    virtual void OnKeyDown(int32_t /*keyCode*/, const KeyEvent& /*event*/) {}
    virtual void OnKeyUp(int32_t /*keyCode*/, const KeyEvent& /*event*/) {}
    virtual bool CanRegistComponent() const { return true; }
    virtual bool CanForceRegistTouch(FormBase& /*form*/) const { return false; }  // also while it lies below others
    virtual int32_t GetMouseWheelMode() const { return 0; }
    virtual int32_t GetMouseWheelOrientation() const { return 0; }

    // --- Touch areas, while it is drawn ---------------------------------------------------------------------

    virtual void BeginTouchRegist(Graphics& g);
    virtual void EndTouchRegist(Graphics& g);
    bool RegistTouch() const;  // areas are taken now
    // While it lives, the surface takes none, but for those in pictures. Null: all goes on.
    class [[nodiscard]] TouchRegistStop {
    public:
        explicit TouchRegistStop(SurfaceBase* surface) : surface_(surface), before_(surface && surface->registTouch_) {
            if (surface_) surface_->SetTouchRegistEnable(false);
        }
        ~TouchRegistStop() {
            if (surface_) surface_->SetTouchRegistEnable(before_);
        }
        TouchRegistStop(const TouchRegistStop&) = delete;
        TouchRegistStop& operator=(const TouchRegistStop&) = delete;

    private:
        SurfaceBase* const surface_;
        const bool before_;
    };

    // Null while none are taken. The area is there until the next frame is drawn.
    TouchComponent* AddTouchComponent(int32_t id, int32_t x, int32_t y, int32_t width, int32_t height, int32_t value,
                                      std::shared_ptr<TouchOption> option = nullptr);
    TouchComponent* AddTouchComponent(std::shared_ptr<TouchComponent> component);
    bool ExistTouchComponent(const TouchComponent& component) const;  // one with its key
    void ClearTouchComponent();
    void SetScrollComponent(int32_t bgId, std::vector<int32_t> barIds);

    const std::vector<std::shared_ptr<TouchComponent>>& GetComponents() const { return components_; }
    TouchComponent* GetComponent(int32_t index) const;
    TouchComponent* GetComponent(int32_t id, int32_t value) const;  // null: there is none
    TouchComponent* GetComponentId(int32_t id) const;
    TouchComponent* GetScrollBarComponent() const;

    // Whether the player holds an area. Without a value: one of the component that is being drawn.
    bool CheckTouch(int32_t id, int32_t value) const;
    bool CheckTouch(int32_t id) const;
    bool CheckFirstTouch(int32_t id, int32_t value) const;  // and pressed it first
    bool CheckFirstTouch(int32_t id) const;
    bool IsTouch() const { return touch_; }
    bool CheckTouchComponent(const TouchComponent& component, float x, float y) const;  // pixels of the screen

    // --- Events -----------------------------------------------------------------------------------------------

    // While events are delivered: those that are still to come, −1 for any type. Null: there is none.
    using Events = std::vector<const TouchEvent*>;
    Events GetTouchEventsId(int32_t id, int32_t type = -1) const;
    Events GetTouchEventsKey(int64_t key, int32_t type = -1) const;
    Events GetTouchEventsFlag(int32_t flag, int32_t type = -1) const;
    const TouchEvent* GetTouchEventId(int32_t id, int32_t type = -1) const;
    const TouchEvent* GetTouchEventKey(int64_t key, int32_t type = -1) const;

    // The top form's method gets the events before the surface. False: it took the event.
    using OnTouchEventDelegate = std::function<bool(const TouchEvent& event)>;
    void RegistTouchEventHook(FormBase& form, OnTouchEventDelegate method);
    void UnregistTouchEventHook(const FormBase& form);

    void ClearTouchEvent();                // lets go of everything, but not on a pad
    void ClearTouch() { touch_ = false; }  // the pointer counts as up until it moves
    void DropTouches();                    // the same, but what comes next counts at once
    void TouchDown(int32_t componentId);   // presses an area in the next frame

    // The surface manager and the canvas call these, from any highest area downwards until one takes the touch.
    virtual void DoBegin();
    void ProcessTouchDown();
    virtual bool DoEvent(const std::shared_ptr<TouchComponent>& component);
    virtual void DoEnd();
    virtual void OnReceiveTouchEvent(const MotionEvent& event);
    void OnReceiveTrackballEvent(const MotionEvent& /*event*/) {}
    void OnDraw(Graphics& g);

    // --- Place ------------------------------------------------------------------------------------------------

    void SetLocation(int32_t x, int32_t y) { x_ = x, y_ = y; }
    void SetSize(int32_t width, int32_t height) { width_ = width, height_ = height; }
    void SetScaleRatio(float scale) { scaleRatio_ = scale; }
    int32_t GetX() const { return x_; }
    int32_t GetY() const { return y_; }
    int32_t GetWidth() const { return width_; }
    int32_t GetHeight() const { return height_; }
    float GetScaleRatio() const { return scaleRatio_; }

    // Draws in the scale of the whole view, or of one of the given size.
    void BeginWindow(Graphics& g);
    void BeginWindow(Graphics& g, int32_t viewWidth, int32_t viewHeight);
    void EndWindow();

    int32_t GetTouchOffset() const;  // pixels by which fingers touch too low
    bool IsBezelless() const;
    Alignment GetSensorHousing() const;
    Padding GetBezellessSafeArea() const;
    Point GetMouseCursor() const;  // empty without a mouse
    Point GetMouseCursor(int32_t viewX, int32_t viewY, int32_t cursorX, int32_t cursorY, int32_t camX, int32_t camY,
                         int32_t zoom) const;

    int32_t x_ = 0, y_ = 0, width_ = 0, height_ = 0;  // pixels of the screen
    float scaleRatio_ = 100;
    int32_t lastTouchX = 0, lastTouchY = 0;
    bool touchCancelOnce = false;  // events are dropped until the next press or its end
    int32_t invalidTouchFrames_ = 0;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    TouchComponent* GetScrollBgComponent() const;
    bool IsMultiTouchEnable() const { return true; }
    static bool CheckHitPointRect(int32_t x, int32_t y, int32_t rcx, int32_t rcy, int32_t rcw, int32_t rch);
    const TouchEvent* GetTouchEventFlag(int32_t flag, int32_t type = -1) const;
    bool IsWindowMode() const;
    std::array<int32_t, 2> ScreenTouchToLocal(int32_t x, int32_t y) const;
    virtual bool CanRegistTouch(FormBase& /*form*/) const { return true; }
    virtual void SetTouchRegistEnable(bool enable);
    int32_t GetComponentLength() const;
    std::array<int32_t, 2> LocalTouchToScreen(int32_t x, int32_t y) const;

protected:
    using Area = std::shared_ptr<TouchComponent>;

    std::vector<Area> components_;  // of the coming frame
    bool registTouch_ = false;
    bool touch_ = false;  // the pointer is down

private:
    struct LocalPoint {
        int32_t x = 0, y = 0;
    };
    // What the pointer did last, in pixels of the screen.
    struct Motion {
        int32_t action;
        int32_t finger;
        float x, y;
        float speed_x, speed_y;  // a second
    };
    // An area that the player holds.
    struct TouchPoint {
        int64_t key;
        float x, y;            // where it was taken
        float drag_x, drag_y;  // up to where a drag in steps has come
        Area component;

        TouchPoint(const Area& area, LocalPoint at);
    };
    using TouchPoints = std::vector<TouchPoint>;
    struct TouchEventHook {
        std::weak_ptr<FormBase> form;
        OnTouchEventDelegate method;
    };
    struct WindowScale {
        Graphics* g;
        float before;
    };

    Area TakeArea();
    template <class Matches>
    TouchComponent* FindArea(Matches matches) const;
    const Area* FindArea(int64_t key) const;
    template <class Matches>
    Events FindEvents(int32_t type, Matches matches) const;
    static bool Has(const TouchPoints& points, int64_t key);
    static bool HasId(const TouchPoints& points, int32_t id);

    LocalPoint ToLocal(double x, double y) const;
    int32_t GetGameLength(int32_t pixels) const;
    bool IsPressedNext(int32_t id, int32_t value) const;
    bool IsPressedNext(int32_t id) const;

    // Events of a frame
    void AddEvent(int32_t type, const Area& area);
    void AddDrag(int32_t type, const Area& area, int32_t dx, int32_t dy);
    void Press(const Area& area);
    void OnPointerDown(const Area& area);
    void OnPointerMove(const Area& area);
    void OnPointerUp(const Area& area);
    bool BeganOn(const TouchComponent& area) const;
    void AddPinch(const Area& area, std::size_t first);
    void Drag(TouchPoint& point, const Area& area);
    bool DragInSteps(TouchPoint& point, const Area& area);
    void DragOverCells(const Area& area);
    void CancelLostAreas(TouchPoints& points);
    void LeaveAreas();
    void HoldAreas();
    void TakeEvents();
    void MarkHeldAreas(std::size_t begin);
    void PlaceEvents();
    void Deliver();
    void EndFrame();
    void ForgetPress();
    OnTouchEventDelegate ChooseHook();
    void OnScrollBg(const TouchEvent& event);

    std::vector<Area> componentBuffer_;  // all that were ever needed at once
    std::size_t nextComponent_ = 0;      // those before it were handed out in this frame
    std::vector<int32_t> scrollBarComponents_;
    int32_t scrollBgComponent_ = -1;

    TouchPoints startTouchList_;         // on which the present press began
    TouchPoints lastTouchList_;          // held at the end of the last frame
    int32_t touchDownFinger_ = 0;        // that began it; where another one moves or lifts is no drag
    int32_t touchDownComponentId_ = -1;  // where the press began; −1: nowhere
    bool delayEraseTouchDownComponentId_ = false;
    Area touchDownComponent_;  // that the next frame presses by itself

    std::optional<Motion> start_, last_;  // the first and the newest since the last frame
    std::optional<Motion> last2_;         // the newest of an earlier frame
    std::vector<MotionEvent> delay_;      // that came while events were made
    bool lock_ = false;                   // events are being made
    bool clearTouchEvent_ = false;        // everything is to be let go
    Pinch pinch_;

    std::vector<TouchEvent> droppedEvents_;  // of touches that were dropped since the last frame
    std::vector<TouchEvent> taskBuffer_;     // of this frame so far
    std::vector<TouchEvent> touchEvents_;    // still to be delivered
    std::vector<TouchEventHook> touchEventHooks_;

    Graphics* graphics_ = nullptr;  // while it draws
    std::vector<WindowScale> windowScales_;
};

}  // namespace library
