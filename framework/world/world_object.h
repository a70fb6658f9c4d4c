// Whatever lives in a world: the map, people, balloons, effects. Its flags say in which of the world's passes it
// takes part. Nobody frees one by hand: Dispose marks it, and the world drops it at the end of its update.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/world/fukidashi_holder.h"
#include "library/types/geometry/point.h"
#include "library/types/geometry/rect.h"

namespace library {
class Graphics;
}

namespace framework {

class BoundingBase;
class Collision;
class WorldComponent;

class WorldObject : public FukidashiHolder, public std::enable_shared_from_this<WorldObject> {
public:
    enum class Flags : int32_t {
        Draw = 1,  // above the world's picture, in its coordinates
        Update = 2,
        Collision = 4,  // no pass looks at it
        Control = 8,
        StaticRender = 16,   // into the layer that is drawn anew only after a Refresh
        DynamicRender = 32,  // into the layer that is drawn in each frame, by depth
        Render = 48,
        Serialize = 64,  // saved with the world; its class must be in the ClassTable
        All = 65535
    };
    friend constexpr Flags operator|(Flags a, Flags b) {
        return static_cast<Flags>(static_cast<int32_t>(a) | static_cast<int32_t>(b));
    }

    explicit WorldObject(Flags flag = Flags::All);
    ~WorldObject() override;

    static int64_t GetId(const WorldObject* obj) { return obj ? obj->Id : -1; }
    Flags Flag() const { return flag_; }
    bool Check(Flags flags) const { return (static_cast<int32_t>(flag_) & static_cast<int32_t>(flags)) != 0; }  // any
    bool Visible() const { return visible_; }
    void SetVisible(bool visible);  // its balloon goes when it does
    virtual std::optional<std::string> GetName() const { return std::nullopt; }
    virtual std::string ToString() const;

    // Rises along the world's list of objects. NO_ORDER: it is in none, yet or any more.
    static constexpr int64_t NO_ORDER = INT64_MAX;
    int64_t WorldOrder() const { return worldOrder_; }
    bool IsInWorld() const { return worldOrder_ != NO_ORDER && !IsDisposed; }

    virtual void Dispose();
    void Destroy();  // the same, and it leaves the world at once

    // --- The world's passes -----------------------------------------------------------------------------------

    void Control();
    void Update();
    void Draw(library::Graphics& g);
    void StaticRender(library::Graphics& g);
    void DynamicRender(library::Graphics& g);

    // --- Sleep: whoever has nothing to do for a while is passed over by Control and Update ----------------------

    // From its own turn in one of them it misses so many more turns of that pass. Whatever it would answer to has to
    // wake it.
    void Sleep(int32_t turns);
    void Wake() {
        if (wakesAt_ != 0) EndSleep();
    }
    int32_t CountMissedTurns() const;  // so far; 0 while it is awake

    // --- Place ------------------------------------------------------------------------------------------------

    // One step of at most `rapid` pixels towards a point; true when it is there. NaN is its own speed, and below 0
    // it jumps.
    virtual bool Move(float x, float y, float rapid);
    virtual float GetMoveSpeed() const { return 1; }  // pixels a tick
    virtual float GetFriction() const { return 1; }   // the share of its speed that each Control takes away
    virtual int32_t GetDirect(float /*vx*/, float /*vy*/) const { return -1; }
    virtual float GetDepth() const { return Position.Y; }
    virtual library::PointF GetScreenPosition() const;
    library::PointF GetFukidashiPosition() const override { return Position; }

    // --- Shapes, relative to its position ---------------------------------------------------------------------

    void AddBounding(std::unique_ptr<BoundingBase> shape);
    void AddBoundingLines(std::vector<library::PointF> points);

    // --- Saves ------------------------------------------------------------------------------------------------

    void Serialize(library::OutputStream& stream) const;
    void Deserialize(library::InputStream& stream);

    int64_t Id = -1;  // the world gives one
    WorldComponent* World = nullptr;
    library::PointF Position;  // pixels of the world
    library::PointF Speed;
    library::PointF LastPosition, LastSpeed;  // when its last update began
    float Rotate = 0, LastRotate = 0;
    float MoveDistance = 0;  // in this tick
    library::PointF Scale{1, 1, 1};
    library::RectF boundingRect;  // stays within the world's border
    bool IsDisposed = false;      // beside what else the passes look at

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    void AddBoundingCylinder(const library::PointF& offset, float radius, float height);
    void AddBoundingLine(const library::PointF& p1, const library::PointF& p2);
    const std::vector<std::unique_ptr<BoundingBase>>& Boundings() const { return boundings_; }
    void UpdateBoundings();  // they learn where it is; `boundingRect` surrounds them
    std::vector<Collision> CheckCollision(const WorldObject& target, float deltaTime) const;
    virtual bool OnContactBegin(WorldObject& /*target*/, const Collision& /*collision*/) { return true; }
    virtual void OnContactEnd(WorldObject& /*target*/, const Collision& /*collision*/) {}

protected:
    virtual void OnControl() {}
    virtual void OnWake(int32_t /*turns*/) {}  // so many were missed
    virtual bool Rest() { return false; }  // true: nothing else happens to it in this tick, and its update is left out
    virtual void PreUpdate() {}
    virtual void OnUpdate() {}
    virtual void PostUpdate() {}
    virtual void OnDraw(library::Graphics& /*g*/) {}
    virtual void OnStaticRender(library::Graphics& /*g*/) {}
    virtual void OnDynamicRender(library::Graphics& /*g*/) {}
    virtual void OnDispose() {}
    virtual void OnWorldAdded() {}  // not when it is loaded
    virtual void OnWorldRemoved() {}

    // The framework's classes append to the local record. The game's have a block of their own behind it.
    virtual void SerializeLocal(library::OutputStream& stream) const;
    virtual void DeserializeLocal(library::InputStream& stream);
    virtual void OnSerialize(library::OutputStream& /*stream*/) const {}
    virtual void OnDeserialize(library::InputStream& /*stream*/) {}

    WorldComponent* GetFukidashiWorld() const override { return World; }
    void OnFukidashi() override { Wake(); }
    bool OnFukidashiError() override;

    std::string SampleName() const;  // for the profiler; empty while that is off

private:
    friend class WorldComponent;

    void SetWakeTime(int64_t tick);
    void EndSleep();
    void Advance();
    void AdvanceSampled();
    void MoveBySpeed();

    Flags flag_;
    bool visible_ = true;
    int64_t worldOrder_ = NO_ORDER;
    std::size_t worldIndex_ = 0;             // among the world's objects
    int64_t wakesAt_ = 0, asleepSince_ = 0;  // ticks of the world; 0: it is awake
    Flags asleepIn_ = Flags::Control;
    std::vector<std::unique_ptr<BoundingBase>> boundings_;
};

}  // namespace framework
