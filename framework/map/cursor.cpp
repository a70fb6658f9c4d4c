/*
 * Holds on to the last focused object or building for a limited number of frames after the mouse
 * has left it. BeginMouse counts the wait down and drops what can no longer be kept; EndMouse
 * takes over the new focus or, without one, restores the kept one. The focus has to be set between
 * these two calls. Targets are held weakly, so one that is destroyed reads as none.
 */
#include "framework/map/cursor.h"

#include "framework/map/vf_map.h"
#include "framework/mapobjects/vf_building.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/world/world_component.h"
#include "library/app/application.h"

namespace framework {

using library::Deref;

Cursor::Cursor(VfMap& map) : map_(map) {}

library::Point Cursor::Point() const { return Deref(map_.World).Cursor(); }

library::Location Cursor::Location() const { return map_.GetCursorLocation(); }

bool Cursor::IsValid() const { return map_.CheckCursorDataRange(); }

void Cursor::BeginMouse() {
    if (!MouseEnable) return;
    isBeginMouse_ = true;
    changeMouse_ = false;

    const library::Point mouse = VfGameView::GetInstance().GetMouseCursor();
    const int32_t frame = library::IApplication::TotalFrames();
    // Only a point from the frame directly before is fit for comparison.
    const bool moved = mouse && lastUpdateFrame_ + 1 == frame && mouse != lastMousePoint_;
    lastMousePoint_ = mouse;
    lastUpdateFrame_ = frame;
    if (keepWait_ > 0) --keepWait_;
    // While the camera tracks, the kept focus stays and no mouse movement is reported.
    if (Deref(map_.World).Camera.IsTracking()) return;

    const bool holds =
        mouse && keepWait_ > 0 &&
        (KeepObject() ? CheckFocusable(KeepObject().get()) : KeepBuilding() && CheckFocusable(KeepBuilding().get()));
    if (!holds) Keep(nullptr, nullptr);
    changeMouse_ = moved;
}

void Cursor::EndMouse() {
    if (!isBeginMouse_) return;
    if (VfGameView::GetInstance().GetMouseCursor()) {
        // An object goes before a building, and either one restarts the wait.
        if (const auto obj = FocusObject(); obj && CheckFocusable(obj.get())) {
            Keep(obj, nullptr);
        } else if (const auto build = FocusBuilding(); build && CheckFocusable(build.get())) {
            Keep(nullptr, build);
        } else {
            RestoreKeepObject();
        }
    }
    isBeginMouse_ = false;
}

void Cursor::MouseDrag() {
    if (!MouseEnable) return;
    SetFocusBuilding(nullptr);
    SetFocusObject(nullptr);
    ResetKeepObject();
}

void Cursor::ResetKeepObject() {
    Keep(nullptr, nullptr);
    lastMousePoint_ = library::Point::Null;
}

bool Cursor::CheckFocusable(const WorldObject* obj) const { return obj && !obj->IsDisposed && obj->Visible(); }

bool Cursor::CheckFocusable(const VfBuilding* build) const { return build && !build->IsDisposed; }

void Cursor::Keep(const std::shared_ptr<WorldObject>& obj, const std::shared_ptr<VfBuilding>& build) {
    keepObject_ = obj;
    keepBuilding_ = build;
    // Set to 50 in EndMouse and lowered in each BeginMouse, it carries a lost focus through 49
    // frames; the 50th drops it.
    keepWait_ = obj || build ? KEEP_TIMES : 0;
}

void Cursor::RestoreKeepObject() {
    if (const auto obj = KeepObject()) {
        SetFocusBuilding(nullptr);
        SetFocusObject(obj);
    } else if (const auto build = KeepBuilding()) {
        SetFocusObject(nullptr);
        SetFocusBuilding(build);
    }
}

}  // namespace framework
