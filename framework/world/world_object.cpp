/*
 * Carries an object through its life in a world: turns and sleep, movement, drawing, shapes, its
 * record in a save and its disposal. The public steps do the common work and then call the
 * protected hooks, so a class changes the hooks and leaves the frame alone. The tick at which a
 * sleeper wakes is kept both here and in the world's own list, which is why it is written through
 * SetWakeTime. Reading a record must follow the order of writing field by field.
 */
#include "framework/world/world_object.h"

#include <algorithm>
#include <cmath>

#include "framework/world/bounding.h"
#include "framework/world/world_component.h"
#include "library/graphics/graphics.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/config.h"
#include "library/io/system/profiler.h"
#include "library/io/streams/stream_util.h"
#include "library/types/class_name.h"

namespace framework {

using library::ByteArrayInputStream;
using library::ByteArrayOutputStream;
using library::Bytes;
using library::CircleF;
using library::ClassName;
using library::Config;
using library::CylinderF;
using library::Deref;
using library::Graphics;
using library::Hit;
using library::InputStream;
using library::OutputStream;
using library::PointF;
using library::Profiler;
using library::RectangleF;
using library::SampleScope;
using library::StreamUtil;

namespace {

// The speed along one axis that takes an extent from `low` to `high` no further than the border. An open side is NaN,
// with which no comparison holds.
float LimitSpeed(float speed, float position, float low, float high, float lowBorder, float highBorder) {
    // With position 10, low -4, border 0 and speed -8 the edge would reach -2, so the speed
    // becomes -6 and the edge stops at 0. An extent that is already outside while moving outwards
    // gets a speed that brings it back: from position 2 at speed -1 it becomes 2.
    if (speed < 0 && lowBorder > position + speed + low) speed = lowBorder - position - low;
    if (speed > 0 && highBorder < position + speed + high) speed = highBorder - position - high;
    return speed;
}

}  // namespace

WorldObject::WorldObject(Flags flag) : flag_(flag) {}

// Defined here because the header only declares BoundingBase, and deleting the shapes needs the
// whole type.
WorldObject::~WorldObject() = default;

void WorldObject::SetVisible(bool visible) {
    if (visible_ && !visible) SetFukidashiObject(nullptr);
    visible_ = visible;
}

std::string WorldObject::ToString() const {
    const std::optional<std::string> name = GetName();
    return (name ? "[" + *name + "] " : "") + ClassName(typeid(*this));
}

void WorldObject::Dispose() {
    // A second call does nothing. OnDispose still sees the object unmarked; the world is told
    // last, when the mark is set.
    if (IsDisposed) return;
    OnDispose();
    IsDisposed = true;
    SetFukidashiObject(nullptr);
    if (World) World->NoteDisposed(*this);
}

void WorldObject::Destroy() {
    // The order decides, not `World`: while an object is being loaded its world is already set,
    // but it is not yet in the list.
    if (worldOrder_ == NO_ORDER) Dispose();
    else World->Remove(*this);
}

// The player would rather miss a word than lose the game.
bool WorldObject::OnFukidashiError() { return !Config::DEBUG; }

// --- The world's passes -------------------------------------------------------------------------------------

void WorldObject::Control() {
    // With friction 0.25 a speed of 8 becomes 6; the default of 1 stops the object. OnControl
    // comes afterwards, so a speed that it sets is not reduced in this turn.
    if (Speed.X != 0 || Speed.Y != 0 || Speed.H != 0) Speed = Speed * (1 - GetFriction());
    OnControl();
}

void WorldObject::Sleep(int32_t turns) {
    if (!World || turns < 1) return;
    asleepIn_ = World->running_;
    asleepSince_ = World->ticks_;
    // Asleep since tick 100 for 3 turns, it wakes at 104 and misses 101, 102 and 103. The pass is
    // remembered too, because missed turns are counted in that one.
    SetWakeTime(asleepSince_ + turns + 1);
}

void WorldObject::SetWakeTime(int64_t tick) {
    wakesAt_ = tick;
    // The passes look at the world's copy, so both have to change together. Outside the list there
    // is no slot to write, and `worldIndex_` means nothing.
    if (worldOrder_ != NO_ORDER) World->wakeTimes_[worldIndex_] = tick;
}

void WorldObject::EndSleep() {
    // Both values depend on the old wake time and must be taken before it is cleared. An object
    // woken ahead of its tick is reported to the world, which may still owe it a turn in this
    // pass. OnWake runs last, on an object that is awake, so it may call Sleep again.
    const int32_t missed = CountMissedTurns();
    const bool is_early = World && wakesAt_ > World->ticks_;
    SetWakeTime(0);
    if (is_early) World->NoteWoken(*this);
    OnWake(missed);
}

int32_t WorldObject::CountMissedTurns() const {
    const bool is_asleep = World && wakesAt_ != 0;
    return is_asleep ? static_cast<int32_t>(World->CountTurns(*this, asleepIn_) - asleepSince_) : 0;
}

void WorldObject::Update() {
    // A resting object skips Advance altogether, so its Last... fields keep what the previous
    // update left in them.
    if (Rest()) return;
    Profiler::Enabled() ? AdvanceSampled() : Advance();
}

void WorldObject::AdvanceSampled() {
    const SampleScope sample(SampleName());
    Advance();
}

void WorldObject::Advance() {
    // The old state is noted before anything moves, so the hooks can compare with it; LastSpeed is
    // the speed before the border cuts it. The balloon is placed last, after the hooks may have
    // moved the object.
    MoveDistance = 0;
    LastSpeed = Speed;
    LastPosition = Position;
    LastRotate = Rotate;
    if (Speed.X != 0 || Speed.Y != 0) MoveBySpeed();
    PreUpdate();
    OnUpdate();
    PostUpdate();
    if (HasFukidashi()) PlaceFukidashi();
}

void WorldObject::MoveBySpeed() {
    if (World) {
        const RectangleF& border = World->GetBorder();
        // The cut speed is stored, not just used for this step: whoever is pressed against a
        // border loses that part of its speed. Without a world there is no limit.
        Speed.X = LimitSpeed(Speed.X, Position.X, boundingRect.X, boundingRect.Right(), border.left, border.right);
        Speed.Y = LimitSpeed(Speed.Y, Position.Y, boundingRect.Y, boundingRect.Bottom(), border.top, border.bottom);
        if (Speed.X == 0 && Speed.Y == 0) return;
    }
    const float distance = Speed.Length();
    Move(Position.X + Speed.X, Position.Y + Speed.Y, distance);
    MoveDistance += distance;
}

void WorldObject::Draw(Graphics& g) {
    if (!visible_) return;
    const SampleScope sample(SampleName());
    OnDraw(g);
}

void WorldObject::StaticRender(Graphics& g) {
    if (!visible_) return;
    // The depth is set before the hook, so what it draws starts out at this object's depth.
    g.SetDepth(GetDepth());
    OnStaticRender(g);
}

void WorldObject::DynamicRender(Graphics& g) {
    if (!visible_) return;
    const SampleScope sample(SampleName());
    g.SetDepth(GetDepth());
    OnDynamicRender(g);
}

std::string WorldObject::SampleName() const { return Profiler::Enabled() ? ClassName(typeid(*this)) : std::string(); }

// --- Place --------------------------------------------------------------------------------------------------

bool WorldObject::Move(float x, float y, float rapid) {
    // NaN has to be replaced first: it fails every comparison below and would end up in the
    // position.
    if (std::isnan(rapid)) rapid = GetMoveSpeed();
    const float dx = x - Position.X, dy = y - Position.Y;
    const float distance = std::sqrt(dx * dx + dy * dy);
    if (rapid >= 0) MoveDistance += std::min(distance, rapid);
    if (rapid < 0 || distance <= rapid) {
        Position.X = x, Position.Y = y;
        return true;
    }
    // Here the distance is greater than `rapid`, which is not negative, so the division is never
    // by zero. A target 30 right and 40 down is 50 away; with `rapid` 10 the step is 6 and 8.
    Position.X += dx * rapid / distance;
    Position.Y += dy * rapid / distance;
    return false;
}

PointF WorldObject::GetScreenPosition() const {
    // Height is taken off Y: at Y 200 and height 30 it appears where the ground at Y 170 would.
    return Deref(World).GetScreenPosition(Position.X, Position.Y - Position.H);
}

// --- Shapes -------------------------------------------------------------------------------------------------

void WorldObject::AddBounding(std::unique_ptr<BoundingBase> shape) {
    Deref(shape).object_ = this;
    boundings_.push_back(std::move(shape));
}

void WorldObject::AddBoundingCylinder(const PointF& offset, float radius, float height) {
    AddBounding(std::make_unique<BoundingCylinder>(CylinderF(CircleF(offset, radius), height)));
}

void WorldObject::AddBoundingLine(const PointF& p1, const PointF& p2) { AddBoundingLines({p1, p2}); }

void WorldObject::AddBoundingLines(std::vector<PointF> points) {
    AddBounding(std::make_unique<BoundingLine>(std::move(points)));
}

void WorldObject::UpdateBoundings() {
    // The extent starts inside out, so that any shape can widen it. Without shapes it stays so,
    // and the check below leaves `boundingRect` as it was.
    constexpr float FAR = std::numeric_limits<float>::max();
    RectangleF extent(FAR, FAR, -FAR, -FAR);
    for (const auto& shape : boundings_) {
        // Shapes hold copies of these values, so later changes of the object reach them only
        // through another call.
        shape->position_ = Position;
        shape->vector_ = Speed;
        shape->rotate_ = Rotate;
        shape->scale_ = Scale;
        shape->Widen(extent);
    }
    if (extent.left <= extent.right) boundingRect.Set(extent.left, extent.top, extent.Width(), extent.Height());
}

std::vector<Collision> WorldObject::CheckCollision(const WorldObject& target, float deltaTime) const {
    std::vector<Collision> collisions;
    // Each own shape is tried against each of the target's, and every pair that hits gives an
    // entry: 2 shapes against 3 can give 6.
    for (const auto& from : boundings_) {
        for (const auto& to : target.boundings_) {
            if (const Hit hit = from->IsHit(to.get(), deltaTime)) collisions.emplace_back(hit, *from, *to);
        }
    }
    return collisions;
}

// --- Saves --------------------------------------------------------------------------------------------------

void WorldObject::Serialize(OutputStream& stream) const {
    SerializeLocal(stream);
    // The class's own data goes through a buffer and is written as one block, so an OnDeserialize
    // that reads less than was written does not shift what follows.
    ByteArrayOutputStream block;
    OnSerialize(block);
    StreamUtil::Write(stream, std::move(block).ToByteArray(), true);
}

void WorldObject::Deserialize(InputStream& stream) {
    DeserializeLocal(stream);
    // A missing block counts as an empty one, and OnDeserialize is called all the same.
    ByteArrayInputStream block(StreamUtil::Read(stream, true).value_or(Bytes()));
    OnDeserialize(block);
}

void WorldObject::SerializeLocal(OutputStream& stream) const {
    StreamUtil::WriteLong(stream, Id);
    StreamUtil::WritePointF(stream, Position);
    StreamUtil::WritePointF(stream, Speed);
    StreamUtil::WriteFloat(stream, Rotate);
    StreamUtil::WritePointF(stream, LastPosition);
    StreamUtil::WritePointF(stream, LastSpeed);
    StreamUtil::WriteFloat(stream, LastRotate);
    StreamUtil::WritePointF(stream, Scale);
    StreamUtil::WriteInt(stream, static_cast<int32_t>(flag_));
    StreamUtil::WriteBoolean(stream, IsDisposed);
    StreamUtil::WriteInt(stream, static_cast<int32_t>(boundings_.size()));
    for (const auto& shape : boundings_) {
        // The kind goes ahead of the shape's data, since the reader must create the right shape
        // before that can read itself.
        StreamUtil::WriteByte(stream, shape->Kind());
        shape->Serialize(stream);
    }
    StreamUtil::WriteRectF(stream, boundingRect);
}

void WorldObject::DeserializeLocal(InputStream& stream) {
    Id = StreamUtil::ReadLong(stream);
    Position = StreamUtil::ReadPointF(stream);
    Speed = StreamUtil::ReadPointF(stream);
    Rotate = StreamUtil::ReadFloat(stream);
    LastPosition = StreamUtil::ReadPointF(stream);
    LastSpeed = StreamUtil::ReadPointF(stream);
    LastRotate = StreamUtil::ReadFloat(stream);
    Scale = StreamUtil::ReadPointF(stream);
    // The saved flags replace those from the constructor.
    flag_ = static_cast<Flags>(StreamUtil::ReadInt(stream));
    // Only the mark is restored; Dispose and its hook do not run. The world sweeps such objects
    // after loading.
    IsDisposed = StreamUtil::ReadBoolean(stream);
    for (int32_t left = StreamUtil::ReadCount(stream, 1); left > 0; --left) {
        AddBounding(BoundingBase::Create(StreamUtil::ReadByte(stream)));
        // AddBounding appends, so the last shape is the one just created.
        boundings_.back()->Deserialize(stream);
    }
    boundingRect = StreamUtil::ReadRectF(stream);
}

}  // namespace framework
