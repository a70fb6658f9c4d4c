// Which part of the world is seen, and how large. It follows the finger and coasts on, zooms, glides to a point or
// follows somebody, moves the world's cursor by the keys, and never leaves the world's border.
//
// Positions are pixels of the world; the camera's own is the upper left corner of the view.
#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "library/types/geometry/location.h"
#include "library/types/geometry/rect.h"
#include "library/types/geometry/size.h"

namespace library {
class SurfaceBase;
class TouchEvent;
class IComponentContainer;
}  // namespace library

namespace framework {

class WorldComponent;
class WorldObject;

class Camera {
public:
    using OnTouchEvent = std::function<void(int32_t type, int32_t value, const library::TouchEvent& e)>;
    using OnTrackFinishedDelegate = std::function<void()>;

    struct MoveCursorResult {
        static constexpr uint8_t BIT_MOVE = 1, BIT_UP = 2, BIT_RIGHT = 4, BIT_DOWN = 8, BIT_LEFT = 16;

        bool IsMove() const { return bits_ & BIT_MOVE; }
        bool TouchScreenUp() const { return bits_ & BIT_UP; }  // the finger is near that side of `Screen`
        bool TouchScreenRight() const { return bits_ & BIT_RIGHT; }
        bool TouchScreenDown() const { return bits_ & BIT_DOWN; }
        bool TouchScreenLeft() const { return bits_ & BIT_LEFT; }

        uint8_t bits_ = 0;
        library::Rect Screen;
    };

    static constexpr int32_t PINCH_SACLE_PADDING = 40;  // so much of a pinch the zoom rests at 100 %

    explicit Camera(WorldComponent& world);
    Camera(const Camera&) = delete;
    Camera& operator=(const Camera&) = delete;

    // --- The view ---------------------------------------------------------------------------------------------

    const library::PointF& Position() const { return position_; }
    library::PointF Center() const;
    void SetPosition(const library::PointF& position);
    void SetCenter(const library::PointF& center);
    void SetPosition(float x, float y);  // these two also put the world's cursor in the middle
    void SetCenter(float x, float y);
    int32_t GetGameWidth() const { return Viewport.Width * 100 / zoom_; }  // of the view, in the world
    int32_t GetGameHeight() const { return Viewport.Height * 100 / zoom_; }
    void RestrictBorder();
    static float Limit(float value, float low, float high);  // whole, unless both sides are open: NaN
    void CheckViewSizeChanging();                            // the middle stays when the device is turned

    bool CheckHitPoint(float x, float y) const;
    bool CheckHitRect(float x, float y, float w, float h) const;

    int32_t Zoom() const { return zoom_; }  // percent
    void SetZoom(int32_t zoom);             // about the middle
    int32_t GetZoomMin() const;
    int32_t GetZoomMax() const;

    // --- Moving by itself -------------------------------------------------------------------------------------

    // The middle glides there in `length` ticks; see Graph::Easing.
    void SetTrackPoint(float x, float y, int32_t length, int32_t easing, OnTrackFinishedDelegate onTrackFinished = {});
    // It glides to the target, and then makes up 1 / `speed` of the distance in each tick. Null ends that.
    void SetFollowTarget(WorldObject* target, float speed, int32_t captureLength, int32_t captureEasing);
    void SetFollowTarget(WorldObject* target, const library::Point& offset, float speed, int32_t captureLength,
                         int32_t captureEasing);
    WorldObject* FollowTarget();  // null: none. Lets go of one that is disposed.
    bool IsTrackingPoint() const { return trackMode_ == TrackMode::Point; }
    bool IsFollowingTarget() const { return trackMode_ == TrackMode::Object; }
    bool IsTracking() const { return trackMode_ != TrackMode::None; }
    void Update();

    // --- The player -------------------------------------------------------------------------------------------

    static void OnTouchCamera(library::IComponentContainer* sender, library::SurfaceBase& surface, int32_t id,
                              int32_t type, int32_t value, const library::TouchEvent& e);
    void TouchCamera(int32_t type, int32_t value, const library::TouchEvent& e);  // a touch of the view
    bool IsTouch() const { return isTouch_; }
    bool IsTap() const { return !lastDragStep_; }  // so far the touch has moved nothing
    void TouchDown();                              // takes over a finger that is down already
    void TouchDragCamera(int32_t dx, int32_t dy);  // as a drag by so many pixels of the screen does
    // Once a frame: the arrow keys, the stick or a finger near a side of `screen` move the world's cursor.
    MoveCursorResult MoveCursor(const library::Rect& screen, bool keyEnable);

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

    WorldComponent& World;
    library::Rect Viewport;  // on the screen
    float Friction = 0.57f;  // the share of its speed that coasting keeps in a tick

    bool TouchEnable = true;
    bool SwipeEnable = true;         // a drag moves the view; else the cursor
    bool ClickEnable = true;         // a tap presses the select key
    bool MoveToTouchEnable = false;  // else it may bring the place to the middle
    bool CursorToTouchEnable = true;
    OnTouchEvent TouchEventHandler;  // hears of each touch first, in pixels of the world

    // For a screen that drags buildings about. A press resets them.
    bool touchBuildDrag_ = false;  // the cursor follows the finger
    bool isBuildTrack_ = false;
    int32_t touchBuildDragFrame_ = 0;
    std::vector<library::Point> cameraMoveTrace_;
    bool touchSkip_ = false;  // set by a fast drag
    library::Point lastCameraTouch_;

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    void GetMapArea(library::Location& begin, library::Location& end) const;  // the cells in view; empty without a map
    std::array<int32_t, 2> GetScaleRange() const { return {GetZoomMin(), GetZoomMax()}; }
    void SetZoomMin(int32_t ratio);  // 0: the usual one
    void SetZoomMax(int32_t ratio) { zoomMax_ = ratio; }

private:
    enum class TrackMode : int32_t { None, Point, Object };

    library::Point GetHalfSize() const;
    library::RectF GetView() const;
    int32_t LimitZoom(int32_t zoom) const;
    static int32_t ToPinchValue(int32_t zoom) { return zoom > 100 ? zoom + PINCH_SACLE_PADDING : zoom; }
    void CenterCursor();
    void Track();
    void Follow();
    void EndFollow();
    library::Point Glide(const library::PointF& to);
    bool IsCoasting() const { return touchCameraSpeed_.X != 0 || touchCameraSpeed_.Y != 0; }
    library::PointF Coast(const library::PointF& nextSpeed);

    library::Point ToWorld(int32_t x, int32_t y) const;
    library::Point TakeDragStep(const library::Point& onScreen);
    bool LeavesPress(const library::TouchEvent& e) const;
    void Press(const library::TouchEvent& e, const library::Point& place);
    void Drag(const library::Point& place, const library::Point& step);
    void MoveView(const library::Point& step);
    void Click(const library::Point& place);
    void Pinch(int32_t pinch);

    void StepCursor(const library::Point& step);
    void CoastCursor();
    void PushView(const library::Point& step);

    library::PointF position_;
    int32_t zoom_ = 100;
    int32_t zoomMin_ = 0, zoomMax_ = 0;

    TrackMode trackMode_ = TrackMode::None;
    library::PointF trackBegin_, trackPoint_;  // middles of the view
    int32_t trackFrame_ = 0, trackLength_ = 0, trackEasing_ = 0;
    OnTrackFinishedDelegate onTrackFinished_;
    std::shared_ptr<WorldObject> followObject_;
    library::Point followOffset_;
    float followSpeed_ = 1;
    bool followCaptured_ = false;  // the glide is over

    bool isTouch_ = false;
    library::Point buildDown_;          // where the finger came down, on the screen
    bool buildLock_ = false;            // it has only trembled since
    bool buildLockCancel_ = false;      // not so for the next press
    bool touchDragCamera_ = false;      // this touch moves the view
    bool touchCursorRevision_ = false;  // the cursor goes back to the middle before it moves next
    std::optional<library::Point> lastDragStep_;
    bool hasDragged_ = false;  // in this frame
    library::Point dragRest_;  // of the finger's way, what made no whole pixel of the world yet; times 100
    library::PointF touchCameraSpeed_, touchCameraDecimal_;    // coasting, and its fractions of a pixel
    int32_t pinchScaleValue_ = 100 + PINCH_SACLE_PADDING / 2;  // the zoom with the rest at 100 % counted in
    int64_t lastPinchTime_ = 0;                                // milliseconds, as all times here

    std::optional<int64_t> cursorPressTime_;  // since when the cursor moves
    int32_t lastMoveCursorFrame_ = -1;
    int64_t lastMoveCursorTime_ = 0;
    MoveCursorResult lastMoveCursor_;

    library::Size oldViewSize_ = library::Size::Null;
    library::PointF oldCenter_;
};

}  // namespace framework
