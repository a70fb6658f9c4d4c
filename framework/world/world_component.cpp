// The world's objects, its tick, and its places.
#include "framework/world/world_component.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "framework/core/boot/vf_main.h"
#include "framework/map/cursor.h"
#include "framework/map/vf_map.h"
#include "framework/mapobjects/map_object.h"
#include "framework/ui/view/vf_game_view.h"
#include "framework/world/world_snapshot.h"
#include "library/io/log.h"
#include "library/types/scope_exit.h"

namespace framework {

using library::Deref;
using library::Id;
using library::Log;
using library::Offscreen;
using library::Point;
using library::PointF;
using library::Rect;
using library::RectF;
using library::StateError;
using library::Task;
using library::ToInt;

namespace {

// Marks a side of the border that is not set. It survives arithmetic: NaN less the cursor's size
// is still NaN.
constexpr float OPEN = std::numeric_limits<float>::quiet_NaN();

// Most that leave are effects, which came last.
template <class List, class Projection = std::identity>
void EraseLast(List& list, const WorldObject* obj, Projection projection = {}) {
    // The base of a reverse iterator points one element further on, hence std::next: in a, b, c
    // the base of b is c, and that of the next one is b itself.
    const auto found = std::ranges::find(list.rbegin(), list.rend(), obj, projection);
    if (found != list.rend()) list.erase(std::next(found).base());
}

void AddErrorInfo(const WorldObject& obj) {
    VfMain::AddErrorInfo(obj.ToString());
    const auto* const mover = dynamic_cast<const MapObject*>(&obj);
    if (!mover || !mover->task_) return;
    int32_t index = 0;
    for (const Task* task = mover->task_->First().get(); task; task = task->Next.get()) {
        const std::string id = task->Id == Id::Empty ? "" : task->Id.ToString();
        VfMain::AddErrorInfo("[" + std::to_string(index++) + "] " + id + "," + std::to_string(task->Frame));
    }
}

}  // namespace

WorldComponent::WorldComponent(std::string name, int32_t density)
    : ComponentBase(std::move(name)), Camera(*this), border_(OPEN, OPEN, OPEN, OPEN) {
    Offscreen().SetDensity(density);
    Offscreen().SetEnable(true);
    SetKeep(true);
}

// Somebody may hold an object for longer.
WorldComponent::~WorldComponent() {
    DropAll();
    for (const auto& obj : removed_) {
        // An object that was removed may have joined another world since, and that link must stay.
        if (obj->World == this) obj->World = nullptr;
    }
}

void WorldComponent::OnDispose() {
    ComponentBase::OnDispose();
    for (std::size_t i = objects_.size(); i-- > 0;) {
        try {
            // A Dispose may shorten the list, so the index is checked again. Each has its own try,
            // so that one failure does not keep the others from being disposed.
            if (i < objects_.size()) objects_[i]->Dispose();
        } catch (const std::exception& error) { Log::Swallowed("Disposing of the world", error); }
    }
    DropAll();
}

// --- Objects ------------------------------------------------------------------------------------------------

void WorldComponent::AddObject(const std::shared_ptr<WorldObject>& obj) {
    if (Deref(obj).worldOrder_ != WorldObject::NO_ORDER) throw StateError(obj->ToString() + " is in a world already");
    obj->World = this;
    // An object that brings its own id keeps it, even if another has the same; byId_ allows for
    // duplicates.
    if (obj->Id == -1) obj->Id = nextObjectId_++;
    Link(obj);
    obj->OnWorldAdded();
}

// Orders only grow and objects are appended, so objects_ stays sorted by worldOrder_. The binary
// search in Remove depends on that. wakeTimes_ runs parallel to objects_, index for index.
void WorldComponent::Link(const std::shared_ptr<WorldObject>& obj) {
    obj->worldOrder_ = nextOrder_++;
    obj->worldIndex_ = objects_.size();
    objects_.push_back(obj.get());
    wakeTimes_.push_back(obj->wakesAt_);
    // Searches from the end for the last id that is not greater, so equal ids stay in order of
    // arrival: a new 3 among 1, 3, 3, 7 goes just before the 7.
    const auto before =
        std::ranges::find_if(byId_.rbegin(), byId_.rend(), [&](const ById& other) { return other.id <= obj->Id; });
    byId_.insert(before.base(), {obj->Id, obj});
    if (obj->Check(WorldObject::Flags::DynamicRender)) renderableDynamicObjects_.push_back(obj.get());
    // NoteDisposed passes over an object that is in no world, so one disposed before it was added
    // is counted here.
    if (obj->IsDisposed) ++disposeCount_;
    DropCaches(*obj);
}

void WorldComponent::Unlink(std::size_t index) {
    WorldObject& obj = *objects_[index];
    // objects_ holds plain pointers and byId_ is about to drop its share; this one keeps the
    // object alive for the rest of the method and beyond.
    removed_.push_back(obj.shared_from_this());
    objects_.erase(objects_.begin() + static_cast<std::ptrdiff_t>(index));
    wakeTimes_.erase(wakeTimes_.begin() + static_cast<std::ptrdiff_t>(index));
    for (std::size_t i = index; i < objects_.size(); ++i) objects_[i]->worldIndex_ = i;
    EraseLast(byId_, &obj, [](const ById& held) { return held.obj.get(); });
    if (obj.Check(WorldObject::Flags::DynamicRender)) EraseLast(renderableDynamicObjects_, &obj);
    std::erase(woken_, &obj);  // sorted by the order that it is about to lose
    // The object must be disposed and counted by now, which is why Remove disposes of it first.
    --disposeCount_;
    obj.worldOrder_ = WorldObject::NO_ORDER;
    // Comes last, when the lists and the count agree again, because the hook may call back into
    // the world.
    obj.OnWorldRemoved();
}

// Empties the world in one go, without calling OnWorldRemoved. The objects move to removed_, where
// the destructor can still reach them to clear their World.
void WorldComponent::DropAll() {
    for (ById& held : byId_) {
        held.obj->worldOrder_ = WorldObject::NO_ORDER;
        removed_.push_back(std::move(held.obj));
    }
    byId_.clear();
    objects_.clear();
    wakeTimes_.clear();
    renderableDynamicObjects_.clear();
    caches_.clear();
    disposeCount_ = 0;
}

void WorldComponent::Remove(WorldObject& obj) {
    obj.Dispose();
    const auto found = std::ranges::lower_bound(objects_, obj.worldOrder_, {}, &WorldObject::worldOrder_);
    // The comparison covers an object that is not in this world, or that has already left: the
    // search then ends at another one or at the end.
    if (found != objects_.end() && *found == &obj) Unlink(static_cast<std::size_t>(found - objects_.begin()));
}

// One that leaves may take others with it. Most came last.
void WorldComponent::RemoveDisposedObjects() {
    while (disposeCount_ > 0) {
        // Stops as soon as the count is 0. If unlinking index 3 disposes of the object behind it
        // at 7, the count stays above 0 and the outer loop starts again from the end.
        for (std::size_t i = objects_.size(); disposeCount_ > 0 && i-- > 0;) {
            if (i < objects_.size() && objects_[i]->IsDisposed) Unlink(i);
        }
    }
}

void WorldComponent::NoteDisposed(const WorldObject& obj) {
    if (obj.worldOrder_ == WorldObject::NO_ORDER) return;
    ++disposeCount_;
    DropCaches(obj);
}

// Balloons and effects come and go all the time; the list of people outlasts that.
void WorldComponent::DropCaches(const WorldObject& changed) {
    const std::type_info& type = typeid(changed);
    for (std::size_t i = caches_.size(); i-- > 0;) {
        Cache& cache = caches_[i];
        // `strangers` lists the types that this cache has turned down before, so `holds` is not
        // asked again for them. That works only while its answer depends on nothing but the type.
        if (std::ranges::find(cache.strangers, &type) != cache.strangers.end()) continue;
        if (cache.holds(changed)) caches_.erase(caches_.begin() + static_cast<std::ptrdiff_t>(i));
        else cache.strangers.push_back(&type);
    }
}

WorldObject* WorldComponent::GetObject(int64_t id) const {
    if (id == -1) return nullptr;
    // Ids may repeat, so this walks through the equal ones and returns the earliest that is not
    // disposed.
    for (auto at = std::ranges::lower_bound(byId_, id, {}, &ById::id); at != byId_.end() && at->id == id; ++at) {
        if (!at->obj->IsDisposed) return at->obj.get();
    }
    return nullptr;
}

VfMap* WorldComponent::GetMap() const { return GetObject<VfMap>(); }

// --- A tick -------------------------------------------------------------------------------------------------

void WorldComponent::WakeAll() const {
    for (WorldObject* const obj : objects_) obj->Wake();
}

// Tells how many ticks' turns of a pass are behind the object. With ticks_ at 10, the Update pass
// under way and turn_ at 5, order 5 gives 10 and order 8 gives 9. While Control runs, Update is
// still to come for everybody.
int64_t WorldComponent::CountTurns(const WorldObject& obj, WorldObject::Flags pass) const {
    const bool is_to_come = pass_ == pass ? turn_ < obj.worldOrder_ : pass_ == WorldObject::Flags::Control;
    return is_to_come ? ticks_ - 1 : ticks_;
}

void WorldComponent::NoteWoken(WorldObject& obj) {
    if (turn_ >= obj.worldOrder_) return;  // it has had its turn in this pass
    // woken_ runs from the highest order to the lowest, so the next one due is at the back: 6 goes
    // between 9 and 4.
    const auto behind = std::ranges::upper_bound(woken_, obj.worldOrder_, std::greater(), &WorldObject::worldOrder_);
    woken_.insert(behind, &obj);
}

template <void (WorldObject::*Step)()>
void WorldComponent::TakeTurn(WorldObject& obj) {
    obj.Wake();
    // Set before the step runs, so that whoever the step wakes is judged against this object's
    // place.
    turn_ = obj.worldOrder_;
    try {
        (obj.*Step)();
    } catch (const std::exception&) {
        AddErrorInfo(obj);
        throw;
    }
}

// For those who have come since the world's order stood at `since`. Returns where it stood when the pass began.
template <WorldObject::Flags pass, void (WorldObject::*Step)()>
int64_t WorldComponent::RunPass(int64_t since) {
    const int64_t began = nextOrder_;
    // Only the full pass sets pass_. In the later rounds for newcomers it stays at Update, even
    // while Control runs for them, whereas running_ follows every round.
    if (since == 0) pass_ = pass, turn_ = -1;
    running_ = pass;
    // Runs after an exception as well, so no woken object is carried over into the next pass.
    const library::ScopeExit end([this] { woken_.clear(), turn_ = WorldObject::NO_ORDER; });
    const auto take_turns_before = [this](int64_t order) {  // of those who were woken in this pass
        while (!woken_.empty() && (woken_.back()->worldOrder_ < order || woken_.back()->IsDisposed)) {
            WorldObject& obj = *woken_.back();
            woken_.pop_back();
            if (!obj.IsDisposed && obj.Check(pass)) TakeTurn<Step>(obj);
        }
    };
    // Sleepers are left out at the start; one that wakes in time gets in through woken_, at the
    // place its order gives it.
    Snapshot awake(*this, objects_, since);
    awake.LeaveOutSleepers();
    awake.ForEach(pass, [&](WorldObject& obj) {
        take_turns_before(obj.worldOrder_);
        // One of the woken who went first may have disposed of this object.
        if (!obj.IsDisposed) TakeTurn<Step>(obj);
    });
    // Those whose order lies behind the last one awake.
    take_turns_before(WorldObject::NO_ORDER);
    return began;
}

void WorldComponent::OnUpdate() {
    if (IsPlaying) {
        const auto control = [this](int64_t since) {
            return RunPass<WorldObject::Flags::Control, &WorldObject::Control>(since);
        };
        const auto update = [this](int64_t since) {
            return RunPass<WorldObject::Flags::Update, &WorldObject::Update>(since);
        };
        OnPreControl();
        // Raised before the passes, since CountTurns takes one off for a turn that is still to
        // come.
        ++ticks_;
        int64_t controlled = control(0);
        OnPreUpdate();
        int64_t updated = update(0);
        // Say nextOrder_ is 20 and Control adds one object: `controlled` is 20 and `updated` 21.
        // The newcomer was in the full Update already, so the loop gives it its Control and finds
        // nobody new to update. It ends once a round adds nobody.
        while (controlled != nextOrder_ || updated != nextOrder_) {  // somebody came meanwhile
            controlled = control(controlled);
            updated = update(updated);
        }
        // Disposing only marks and counts; unless Remove took it out, the object stays listed
        // until the passes are over.
        RemoveDisposedObjects();
    }
    Camera.Update();
    // One that somebody still holds stays here, to hear of the world's end.
    std::erase_if(removed_, [](const auto& obj) { return obj.use_count() == 1; });
}

// --- Places -------------------------------------------------------------------------------------------------

PointF WorldComponent::GetScreenPosition(float x, float y) const {
    // Zoom is in percent: with the camera at 100 and a zoom of 200, x 150 becomes 100.
    // GetWorldPosition turns that back into 150.
    const auto zoom = static_cast<float>(Camera.Zoom());
    return {(x - Camera.Position().X) * zoom / 100, (y - Camera.Position().Y) * zoom / 100};
}

RectF WorldComponent::GetScreenPosition(const RectF& rect) const {
    const PointF from = GetScreenPosition(rect.X, rect.Y), to = GetScreenPosition(rect.Right(), rect.Bottom());
    return {from.X, from.Y, to.X - from.X, to.Y - from.Y};
}

PointF WorldComponent::GetWorldPosition(float x, float y) const {
    const float scale = static_cast<float>(Camera.Zoom()) / 100;
    return {x / scale + Camera.Position().X, y / scale + Camera.Position().Y};
}

// Zoom plays no part here, unlike in GetScreenPosition. Height lifts a point up the screen, and
// the camera's own height is taken off in the same way.
Point WorldComponent::PointToScreen(const PointF& p) const {
    const PointF& camera = Camera.Position();
    return {ToInt(p.X - camera.X), ToInt(p.Y - p.H - (camera.Y - camera.H))};
}

Rect WorldComponent::RectToScreen(const RectF& rect) const {
    // The size comes from the rounded corners, so rectangles that share an edge also meet on the
    // screen.
    const Point from = PointToScreen({rect.X, rect.Y}), to = PointToScreen({rect.Right(), rect.Bottom()});
    return {from.X, from.Y, to.X - from.X, to.Y - from.Y};
}

Cursor* WorldComponent::CursorObject() const {
    const VfMap* const map = GetMap();
    return map ? map->Cursor.get() : nullptr;
}

Point WorldComponent::Cursor() const {
    const framework::Cursor* const cursor = CursorObject();
    // The mouse counts only when the map's cursor accepts it and the camera is not tracking;
    // otherwise the stored place does.
    if (!cursor || !cursor->MouseEnable || !cursor->isBeginMouse_ || Camera.IsTracking()) return cursor_;
    const Point mouse = VfGameView::GetInstance().GetMouseCursor();
    if (mouse.IsEmpty()) return cursor_;
    // From the screen back to the world: with the camera at 300, the viewport at 10 and a zoom of
    // 200, a mouse at 110 gives 300 + 100 * 100 / 200 = 350.
    return {ToInt(Camera.Position().X) + (mouse.X - Camera.Viewport.X) * 100 / Camera.Zoom(),
            ToInt(Camera.Position().Y) + (mouse.Y - Camera.Viewport.Y) * 100 / Camera.Zoom(), mouse.H};
}

void WorldComponent::SetCursor(const Point& cursor) {
    constexpr float SIZE = 6;  // of the cursor, which stays inside as a whole
    const auto limit = [](int32_t value, float low, float high) {
        return ToInt(framework::Camera::Limit(static_cast<float>(value), low, high - SIZE));
    };
    // The height is that of the present cursor, not of the argument. With the right border at 100,
    // the upper limit for X is 94.
    cursor_ = {limit(cursor.X, border_.left, border_.right), limit(cursor.Y, border_.top, border_.bottom), Cursor().H};
}

void WorldComponent::SetCursor(int32_t x, int32_t y) {
    SetCursor(Point(x, y));
    // The camera gets the point as it was asked for, not as the border limited it.
    Camera.SetCenter(Point(x, y));
}

void WorldComponent::ResetCursor() { SetCursor(Point(Camera.Center())); }

void WorldComponent::SetBorder(Border border, float position) {
    switch (border) {
    case Border::Left: border_.left = position; break;
    case Border::Top: border_.top = position; break;
    case Border::Right: border_.right = position; break;
    case Border::Bottom: border_.bottom = position; break;
    }
    // The camera may be outside the border that has just moved, so it is restricted at once.
    Camera.RestrictBorder();
}

float WorldComponent::DepthMethod(float x, float y) const {
    const VfMap* const map = GetMap();
    // Without a map, y itself is the depth.
    return map ? map->GetDepthPosition(PointF(x, y)) : y;
}

}  // namespace framework
