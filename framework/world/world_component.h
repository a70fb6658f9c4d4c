// The world of a game on the screen: it holds all objects, steps them in each tick, draws them by depth into a
// picture of its own, shows that through its camera, and saves them.
//
// A pointer to one of its objects holds until the end of the world's update. Who keeps one longer takes
// `shared_from_this()` and looks at IsDisposed, or keeps the id.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

#include "framework/ui/widgets/component_base.h"
#include "framework/world/camera.h"
#include "framework/world/world_object.h"
#include "library/graphics/rectangle.h"

namespace framework {

class Cursor;
class VfMap;

// Objects of one class, as they were when somebody asked: others may come and go while it is walked.
template <class T>
class ObjectList {
public:
    explicit ObjectList(std::shared_ptr<const std::vector<T*>> list) : list_(std::move(list)) {}

    auto begin() const { return list_->begin(); }
    auto end() const { return list_->end(); }
    std::size_t size() const { return list_->size(); }
    bool empty() const { return list_->empty(); }
    T* operator[](std::size_t index) const { return library::At(*list_, index); }

private:
    std::shared_ptr<const std::vector<T*>> list_;
};

class WorldComponent : public ComponentBase {
public:
    using RenderMethodDelegate = std::function<void(library::Graphics& g)>;
    enum class Border : int32_t { Left, Top, Right, Bottom };

    static inline int32_t DefaultDensity = 1;
    static int32_t TID_CAMERA();  // the id of its touch area

    explicit WorldComponent(std::string name, int32_t density = DefaultDensity);
    ~WorldComponent() override;
    const char* ClassName() const override { return "WorldComponent"; }

    // --- Objects ----------------------------------------------------------------------------------------------

    // One that comes during a tick still has its turn in it.
    template <std::derived_from<WorldObject> T>
    std::shared_ptr<T> Add(std::shared_ptr<T> obj) {
        AddObject(obj);
        return obj;
    }
    void Remove(WorldObject& obj);  // disposes of it
    void RemoveDisposedObjects();
    void WakeAll() const;

    // In the order in which they came, also those that were disposed in this tick.
    const std::vector<WorldObject*>& Objects() const { return objects_; }
    // These pass over the disposed. Null: there is none.
    WorldObject* GetObject(int64_t id) const;
    template <class T>
    T* GetObject(int64_t id) const {
        return dynamic_cast<T*>(GetObject(id));
    }
    template <class T>
    T* GetObject() const {
        const ObjectList<T> objects = GetObjects<T>();
        return objects.empty() ? nullptr : objects[0];
    }
    template <class T>
    ObjectList<T> GetObjects() const;
    VfMap* GetMap() const;

    // --- Places -----------------------------------------------------------------------------------------------

    // Between the world and the viewport.
    library::PointF GetScreenPosition(float x, float y) const;
    library::RectF GetScreenPosition(const library::RectF& rect) const;
    // Into its picture, which knows no zoom.
    library::Point PointToScreen(const library::PointF& p) const;

    library::Point Cursor() const;  // in the world; under the mouse while the map's cursor follows that
    void SetCursor(const library::Point& cursor);
    void SetCursor(int32_t x, int32_t y);     // and the camera looks there
    void ResetCursor();                       // to the middle of the view
    framework::Cursor* CursorObject() const;  // the map's; null without one

    const library::RectangleF& GetBorder() const { return border_; }  // NaN: that side is open
    void SetBorder(Border border, float position);
    float DepthMethod(float x, float y) const;

    // Drawn after the objects of that layer.
    void SetStaticRender(RenderMethodDelegate render) { staticRender_ = std::move(render); }
    void SetDynamicRender(RenderMethodDelegate render) { dynamicRender_ = std::move(render); }

    // A saved object's class stands in ClassTable<WorldObject>, a mover's in ClassTable<MapObject, VfMap*>. The map
    // must have come before its movers. What was read is whole after StreamUtil::ExecuteFinalDeserialize.
    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

    static constexpr int32_t Density = 1;
    framework::Camera Camera;
    bool IsPlaying = true;   // else only the camera moves
    library::PointF Offset;  // of its picture on the screen
    int32_t ZScale = 100;

    void OnUpdate() override;  // one tick

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    library::PointF GetWorldPosition(float x, float y) const;
    library::Rect RectToScreen(const library::RectF& rect) const;

protected:
    void OnDraw(library::Graphics& g, float x, float y, float width, float height) override;
    void OnOffscreenLayout(library::Offscreen::Layout& layout) override;
    void OnStaticRender(library::Graphics& g, library::Offscreen& offscreen) override;
    void OnPreDynamicRender(library::Graphics& g, library::Offscreen& offscreen) override;
    void OnDynamicRender(library::Graphics& g, library::Offscreen& offscreen) override;
    void PositionChanged() override { FitViewport(); }
    void SizeChanged() override { FitViewport(); }
    void OnDispose() override;
    virtual void OnPreControl() {}

private:
    friend class WorldObject;
    using List = std::vector<WorldObject*>;
    class Snapshot;

    struct ById {
        int64_t id;
        std::shared_ptr<WorldObject> obj;
    };
    // The answer of GetObjects for one class. It stands until an object of that class comes or goes.
    struct Cache {
        const std::type_info* type;
        bool (*holds)(const WorldObject& obj);
        std::shared_ptr<const void> list;
        std::vector<const std::type_info*> strangers = {};  // classes that it never holds, as far as they were seen
    };

    void AddObject(const std::shared_ptr<WorldObject>& obj);
    void Link(const std::shared_ptr<WorldObject>& obj);
    void Unlink(std::size_t index);
    void DropAll();
    void NoteDisposed(const WorldObject& obj);
    void DropCaches(const WorldObject& changed);
    void NoteWoken(WorldObject& obj);
    template <void (WorldObject::*Step)()>
    void TakeTurn(WorldObject& obj);
    template <WorldObject::Flags pass, void (WorldObject::*Step)()>
    int64_t RunPass(int64_t since);
    int64_t CountTurns(const WorldObject& obj, WorldObject::Flags pass) const;  // that it has had, or slept through

    void FitViewport();
    void DrawObjects(library::Graphics& g, const library::RectF& view);
    void AddCameraTouch(library::Graphics& g, const library::Rect& view);
    void SortByDepth();

    List objects_;
    std::vector<int64_t> wakeTimes_;                     // theirs, in one place: a pass does not touch those asleep
    std::vector<ById> byId_;                             // the same objects, by rising id: these hold them
    List renderableDynamicObjects_;                      // by depth, as they were drawn last
    std::vector<std::shared_ptr<WorldObject>> removed_;  // freed at the end of the update
    List buffer_;                                        // the room of the last snapshot
    mutable std::vector<Cache> caches_;
    int64_t nextObjectId_ = 0;
    int64_t nextOrder_ = 0;
    int32_t disposeCount_ = 0;  // since the last sweep
    List woken_;                // whose turn in this pass is still to come; the next one last
    int64_t ticks_ = 0;
    WorldObject::Flags pass_ = WorldObject::Flags::Update;  // the last of them
    WorldObject::Flags running_ = pass_;                    // the same, with the passes for newcomers
    int64_t turn_ = WorldObject::NO_ORDER;                  // whose it is; NO_ORDER: all have had theirs

    library::RectangleF border_;
    library::Point cursor_;
    RenderMethodDelegate staticRender_, dynamicRender_;
};

template <class T>
ObjectList<T> WorldComponent::GetObjects() const {
    for (const Cache& cache : caches_) {
        if (cache.type == &typeid(T)) return ObjectList<T>(std::static_pointer_cast<const std::vector<T*>>(cache.list));
    }
    const auto list = std::make_shared<std::vector<T*>>();
    for (WorldObject* const obj : objects_) {
        if (T* const found = dynamic_cast<T*>(obj); found && !obj->IsDisposed) list->push_back(found);
    }
    caches_.push_back(
        {&typeid(T), [](const WorldObject& obj) { return dynamic_cast<const T*>(&obj) != nullptr; }, list});
    return ObjectList<T>(list);
}

}  // namespace framework
