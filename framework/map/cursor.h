// The pointer over a map. It knows what lies under it, and keeps that for a while when a mouse slips off.
#pragma once

#include <memory>

#include "library/types/geometry/location.h"

namespace library {
class TouchEvent;
}

namespace framework {

class VfBuilding;
class VfMap;
class WorldObject;

class Cursor {
public:
    static constexpr int32_t KEEP_TIMES = 50;  // frames

    explicit Cursor(VfMap& map);
    virtual ~Cursor() = default;

    VfMap& Map() const { return map_; }
    library::Point Point() const;        // in the world
    library::Location Location() const;  // the cell that a touch there means
    bool IsValid() const;                // over the map

    // Around what a screen does with the cursor in a tick.
    void BeginMouse();
    void EndMouse();

    // From the camera.
    void MouseDown(const library::TouchEvent&) {}
    void MouseDrag();

    virtual std::shared_ptr<WorldObject> FocusObject() const { return focusObject_.lock(); }
    virtual void SetFocusObject(const std::shared_ptr<WorldObject>& obj) { focusObject_ = obj; }
    virtual std::shared_ptr<VfBuilding> FocusBuilding() const { return focusBuilding_.lock(); }
    virtual void SetFocusBuilding(const std::shared_ptr<VfBuilding>& build) { focusBuilding_ = build; }
    virtual bool CheckFocusable(const WorldObject* obj) const;
    virtual bool CheckFocusable(const VfBuilding* build) const;

    // The focus that is kept: one of the two, or none.
    std::shared_ptr<WorldObject> KeepObject() const { return keepObject_.lock(); }
    std::shared_ptr<VfBuilding> KeepBuilding() const { return keepBuilding_.lock(); }
    void ResetKeepObject();

    bool MouseEnable = true;     // it follows a mouse where there is one
    bool isBeginMouse_ = false;  // between BeginMouse and EndMouse
    bool changeMouse_ = false;   // the mouse moved since the frame before

private:
    void Keep(const std::shared_ptr<WorldObject>& obj, const std::shared_ptr<VfBuilding>& build);
    void RestoreKeepObject();

    VfMap& map_;
    int32_t lastUpdateFrame_ = 0;
    library::Point lastMousePoint_ = library::Point::Null;
    std::weak_ptr<WorldObject> focusObject_, keepObject_;
    std::weak_ptr<VfBuilding> focusBuilding_, keepBuilding_;
    int32_t keepWait_ = 0;
};

}  // namespace framework
