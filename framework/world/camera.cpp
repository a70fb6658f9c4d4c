// The view, and how it moves by itself.
#include "framework/world/camera.h"

#include <algorithm>
#include <cmath>

#include "framework/map/vf_map.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/world/world_component.h"
#include "library/app/canvas.h"
#include "library/io/config.h"
#include "library/io/streams/stream_util.h"
#include "library/types/graph.h"
#include "library/types/geometry/velmo_math.h"

namespace framework {

using library::Canvas;
using library::Config;
using library::FormatError;
using library::Graph;
using library::InputStream;
using library::Location;
using library::OutputStream;
using library::Point;
using library::PointF;
using library::RectangleF;
using library::RectF;
using library::Size;
using library::StreamUtil;
using library::ToInt;
using library::VelmoMath;

namespace {

float Whole(float value) { return static_cast<float>(ToInt(value)); }

Size GetViewSize() {
    const VfGameView& view = VfGameView::GetInstance();
    return {view.GetGameWidth(), view.GetGameHeight()};
}

// Along one axis, for a view of `screen` pixels that shows `seen` of the world. A world that is narrower lies in the
// middle. An open side is NaN, with which no comparison holds.
float Restrict(float position, float low, float high, int32_t screen, int32_t seen) {
    // The half is taken in whole pixels. A world from 0 to 300 under a view that sees 400 gives 0
    // + 150 - 200 = -50, so 50 pixels stay empty on either side.
    const auto center = [&](int32_t length) { return low + (high - low) * 0.5f - static_cast<float>(length / 2); };
    // With an open side the width is NaN and this test fails, so such a world is not centered; the
    // tests below still hold the side that is closed.
    if (high - low < static_cast<float>(seen)) return center(seen);
    const auto length = static_cast<float>(std::min(screen, seen));
    if (low > position) position = Whole(low);
    if (position + length > high) position = Whole(high - length);
    return position;
}

}  // namespace

Camera::Camera(WorldComponent& world) : World(world), Viewport(0, 0, GetViewSize().Width, GetViewSize().Height) {}

// --- The view -----------------------------------------------------------------------------------------------

float Camera::Limit(float value, float low, float high) {
    if (!std::isnan(low)) value = Whole(std::max(value, low));
    if (!std::isnan(high)) value = Whole(std::min(value, high));
    return value;
}

Point Camera::GetHalfSize() const { return {GetGameWidth() / 2, GetGameHeight() / 2}; }

PointF Camera::Center() const { return position_ + PointF(GetHalfSize()); }

void Camera::SetPosition(const PointF& position) {
    const RectangleF& border = World.GetBorder();
    // A border from 0 to 300 and a view 400 wide give -100 here, since the high limit is applied
    // last; RestrictBorder then centers that at -50.
    position_.X = Limit(position.X, border.left, border.right - static_cast<float>(GetGameWidth()));
    position_.Y = Limit(position.Y, border.top, border.bottom - static_cast<float>(GetGameHeight()));
    RestrictBorder();
}

void Camera::SetCenter(const PointF& center) { SetPosition(center - PointF(GetHalfSize())); }

void Camera::SetPosition(float x, float y) {
    SetPosition(PointF(x, y));
    // Only now, after the limits, so that the cursor lands in the middle of what is seen and not
    // at the place that was asked for.
    CenterCursor();
}

void Camera::SetCenter(float x, float y) {
    SetCenter(PointF(x, y));
    CenterCursor();
}

void Camera::CenterCursor() { World.SetCursor(Point(position_) + GetHalfSize()); }

// Update ends with this even when nothing moves, so a position from a save, or from before a
// change of the border, is brought in as well.
void Camera::RestrictBorder() {
    const RectangleF& border = World.GetBorder();
    position_.X = Restrict(position_.X, border.left, border.right, Viewport.Width, GetGameWidth());
    position_.Y = Restrict(position_.Y, border.top, border.bottom, Viewport.Height, GetGameHeight());
}

void Camera::CheckViewSizeChanging() {
    // oldCenter_ is the middle as the previous call left it, so this must be called regularly.
    // SetCenter reckons with Viewport, not with the size read here: Viewport must already be the
    // new one. A glide or a followed object sets the middle by itself.
    const Size before = std::exchange(oldViewSize_, GetViewSize());
    if (before && before != oldViewSize_ && !IsTracking()) {
        SetCenter(oldCenter_);
        World.Refresh(true);
    }
    oldCenter_ = Center();
}

RectF Camera::GetView() const {
    return {position_.X, position_.Y, static_cast<float>(GetGameWidth()), static_cast<float>(GetGameHeight())};
}

bool Camera::CheckHitPoint(float x, float y) const { return VelmoMath::CheckHitPointRect(PointF(x, y), GetView()); }

bool Camera::CheckHitRect(float x, float y, float w, float h) const {
    return VelmoMath::CheckHitRect(RectF(x, y, w, h), GetView());
}

// The map stands on a corner: each corner of the view reaches furthest towards one of its sides.
void Camera::GetMapArea(Location& begin, Location& end) const {
    begin = end = Location::Null;
    const VfMap* const map = World.GetMap();
    if (!map) return;
    const auto cell = [map](float x, float y) {
        const Location at = map->GetCellLocation(x, y, false);
        // A corner beyond the map is pulled to its edge: with a width of 64, -3 becomes 0 and 70
        // becomes 63. So `end` is itself a cell of the area, not one past it.
        return Location(std::max(0, std::min(at.Xi, map->Width() - 1)),
                        std::max(0, std::min(at.Yi, map->Height() - 1)));
    };
    const RectF view = GetView();
    begin = {cell(view.Left(), view.Top()).Xi, cell(view.Right(), view.Top()).Yi};
    end = {cell(view.Right(), view.Bottom()).Xi, cell(view.Left(), view.Bottom()).Yi};
}

int32_t Camera::GetZoomMin() const { return zoomMin_ > 0 ? zoomMin_ : 35; }

int32_t Camera::GetZoomMax() const { return zoomMax_ > 0 ? zoomMax_ : 200; }

// On an Xbox even 0 becomes 50, so the default of 35 does not come back there. The present zoom
// stays until the next SetZoom.
void Camera::SetZoomMin(int32_t ratio) { zoomMin_ = Config::IsXboxConsole() ? std::max(ratio, 50) : ratio; }

// Both limits are above 0, and so is the result; the divisions by zoom_ rely on that.
int32_t Camera::LimitZoom(int32_t zoom) const { return std::min(std::max(zoom, GetZoomMin()), GetZoomMax()); }

void Camera::SetZoom(int32_t zoom) {
    zoom = LimitZoom(zoom);
    // While a pinch passes through its rest at 100 %, this return keeps pinchScaleValue_ from
    // being set back.
    if (zoom == zoom_) return;
    // Taken before zoom_ changes, because GetHalfSize depends on it. With a viewport 800 wide at
    // position 1000 the middle is 1400; going from 100 to 200 % halves the view to 400, and the
    // position becomes 1200.
    const PointF center = Point(position_) + GetHalfSize();
    zoom_ = zoom;
    SetCenter(center.X, center.Y);
    pinchScaleValue_ = ToPinchValue(zoom);
}

// --- Moving by itself ---------------------------------------------------------------------------------------

void Camera::SetTrackPoint(float x, float y, int32_t length, int32_t easing, OnTrackFinishedDelegate onTrackFinished) {
    // A new point during a glide keeps the old start and frame count, so the glide is bent and not
    // begun again. The earlier callback is replaced without being called.
    if (!IsTrackingPoint()) {
        trackBegin_ = Center();
        trackFrame_ = 0;
    }
    followObject_ = nullptr;
    trackMode_ = TrackMode::Point;
    trackPoint_ = {x, y};
    trackLength_ = length;
    trackEasing_ = easing;
    onTrackFinished_ = std::move(onTrackFinished);
}

void Camera::SetFollowTarget(WorldObject* target, float speed, int32_t captureLength, int32_t captureEasing) {
    SetFollowTarget(target, Point(), speed, captureLength, captureEasing);
}

void Camera::SetFollowTarget(WorldObject* target, const Point& offset, float speed, int32_t captureLength,
                             int32_t captureEasing) {
    trackMode_ = target ? TrackMode::Object : TrackMode::None;
    // The camera shares ownership of the target, which must therefore already belong to a
    // shared_ptr.
    followObject_ = target ? target->shared_from_this() : nullptr;
    followOffset_ = offset;
    followSpeed_ = speed;
    followCaptured_ = false;
    trackBegin_ = Center();
    trackFrame_ = 0;
    trackLength_ = captureLength;
    trackEasing_ = captureEasing;
}

WorldObject* Camera::FollowTarget() {
    if (followObject_ && followObject_->IsDisposed) EndFollow();
    return followObject_.get();
}

void Camera::EndFollow() {
    // A glide to a point goes on: only following is ended, so a drag does not break off
    // SetTrackPoint.
    if (IsFollowingTarget()) trackMode_ = TrackMode::None;
    followObject_ = nullptr;
}

void Camera::Update() {
    if (IsTrackingPoint()) {
        Track();
    } else if (IsFollowingTarget()) {
        Follow();
    } else if (IsCoasting()) {
        const Canvas::InputDevices device = Canvas::GetInstance().GetCurrentInputDevice();
        // Whoever changes to keys or a stick stops the coasting at once.
        if (device == Canvas::InputDevices::Keyboard || device == Canvas::InputDevices::Joystick) {
            touchCameraSpeed_ = {};
        } else {
            // Coast moves by the present speed and stores the reduced one. From 10 with a friction
            // of 0.57 the speeds are 10, 5.7, 3.2, 1.9, 1.1 and 0.6, then 0: about 22 pixels in
            // all.
            const PointF position = position_ + Coast(touchCameraSpeed_ * Friction);
            SetPosition(position.X, position.Y);
        }
    }
    RestrictBorder();
}

// One tick on the way there. Returns the middle that it aimed at.
Point Camera::Glide(const PointF& to) {
    ++trackFrame_;
    const auto ease = [this](float from, float target) {
        return ToInt(Graph::Easing(from, target, static_cast<float>(trackLength_), static_cast<float>(trackFrame_),
                                   static_cast<float>(trackEasing_)));
    };
    // The returned middle is not limited by the border, though the view is. Follow puts the cursor
    // there.
    const Point center(ease(trackBegin_.X, to.X), ease(trackBegin_.Y, to.Y));
    SetCenter(center);
    return center;
}

void Camera::Track() {
    Glide(trackPoint_);
    World.ResetCursor();
    // Glide has counted this tick already, so a length of 6 ends in the seventh.
    if (trackFrame_ <= trackLength_) return;
    // The mode and the callback are cleared before the call, so that the callback may start a new
    // glide, which then begins from the present middle.
    trackMode_ = TrackMode::None;
    if (const OnTrackFinishedDelegate finished = std::exchange(onTrackFinished_, nullptr)) finished();
}

void Camera::Follow() {
    const PointF& at = followObject_->Position;
    const PointF offset = followOffset_;
    const VfMap* const map = World.GetMap();
    const auto floor = static_cast<float>(map ? map->GetFloorHeight(at.X, at.Y) : 0);
    // Height moves a thing up the screen, where Y is smaller. At Y 500 with H 20, a floor of 16
    // and no offset, the view aims at 464.
    const PointF target(at.X + offset.X, at.Y + offset.Y - at.H - offset.H - floor);
    if (!followCaptured_) {
        World.SetCursor(Glide(target));
        // The target is worked out anew in each tick, so the glide also reaches one that walks. A
        // length of 0 ends it in the first tick.
        followCaptured_ = trackFrame_ > trackLength_;
        return;
    }
    // 100 pixels off at a speed of 4 makes a step of 25. The speed must not be 0. Once the step
    // has no whole pixel left, view and cursor stay.
    const PointF step = Point((target - PointF(GetHalfSize()) - position_) / followSpeed_);
    if (step.Length2() > 0) SetPosition(position_.X + step.X, position_.Y + step.Y);
}

// The whole pixels of this tick.
PointF Camera::Coast(const PointF& nextSpeed) {
    touchCameraDecimal_ += touchCameraSpeed_;
    // Friction alone would shrink the speed for very long without reaching 0, and IsCoasting would
    // stay true.
    const auto rest = [](float speed) { return std::abs(speed) < 0.5f ? 0 : speed; };
    touchCameraSpeed_ = {rest(nextSpeed.X), rest(nextSpeed.Y)};
    const PointF step = Point(touchCameraDecimal_);
    // What is left over counts in the next tick: of 2.25 pixels 2 are moved and 0.25 is kept.
    touchCameraDecimal_ -= step;
    return step;
}

// --- Saves --------------------------------------------------------------------------------------------------

void Camera::Serialize(OutputStream& stream) const {
    // Deserialize reads in this same order. Glides, the followed object and the zoom limits are
    // not saved.
    StreamUtil::WritePointF(stream, position_);
    StreamUtil::WriteRect(stream, Viewport);
    StreamUtil::WriteFloat(stream, Friction);
    StreamUtil::WriteInt(stream, zoom_);
}

void Camera::Deserialize(InputStream& stream) {
    position_ = StreamUtil::ReadPointF(stream);
    StreamUtil::ReadRect(stream);  // the viewport is that of this screen
    Friction = StreamUtil::ReadFloat(stream);
    // One sum tests all of them, as a NaN or an infinity in a part makes the whole not finite. The
    // members are already overwritten when this throws.
    if (!std::isfinite(position_.Length() + Friction)) throw FormatError("the saved camera is nowhere");
    const int32_t zoom = StreamUtil::ReadInt(stream);
    zoom_ = LimitZoom(zoom < 1 ? 100 : zoom);
    // At 100 % the pinch value is left alone, in a new camera at the middle of the rest.
    if (zoom_ != 100) pinchScaleValue_ = ToPinchValue(zoom_);
}

}  // namespace framework
