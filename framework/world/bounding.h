// The shapes with which objects of the world can hit each other. The world itself tests none: who wants to know asks
// WorldObject::CheckCollision, after UpdateBoundings of both.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "library/graphics/rectangle.h"
#include "library/types/geometry/cylinder.h"
#include "library/types/geometry/hit.h"

namespace framework {

class WorldObject;

class BoundingBase {
public:
    virtual ~BoundingBase() = default;
    static std::unique_ptr<BoundingBase> Create(int32_t kind);  // a FormatError for no kind
    virtual int32_t Kind() const = 0;                           // as saves have it

    int32_t Id() const { return id_; }
    WorldObject* Object() const { return object_; }

    // Now, or while both move on for `deltaTime` ticks. The place is one of the world.
    virtual library::Hit IsHit(const BoundingBase* target, float deltaTime) const = 0;
    virtual void Widen(library::RectangleF& extent) const = 0;  // so that it holds this one

    virtual void Serialize(library::OutputStream& stream) const;
    virtual void Deserialize(library::InputStream& stream);

    WorldObject* object_ = nullptr;
    int32_t id_ = -1;  // for the game
    // Of its object.
    library::PointF position_, vector_;
    float rotate_ = 0;
    library::PointF scale_{1, 1, 1};
};

// It hits as if it stood right on its object's position, wherever its circle lies.
class BoundingCylinder : public BoundingBase {
public:
    static constexpr int32_t KIND = 0;

    explicit BoundingCylinder(const library::CylinderF& cylinder = {}) : cylinder_(cylinder) {}
    int32_t Kind() const override { return KIND; }

    float X() const { return cylinder_.X(); }
    float Y() const { return cylinder_.Y(); }
    float H() const { return cylinder_.H(); }
    float Radius() const { return cylinder_.Radius(); }
    float Height() const { return cylinder_.Height; }

    library::Hit IsHit(const BoundingBase* target, float deltaTime) const override;
    void Widen(library::RectangleF& extent) const override;
    void Serialize(library::OutputStream& stream) const override;
    void Deserialize(library::InputStream& stream) override;

private:
    library::CylinderF cylinder_;
};

// From each point to the next.
class BoundingLine : public BoundingBase {
public:
    static constexpr int32_t KIND = 1;

    explicit BoundingLine(std::vector<library::PointF> lines = {}) : lines_(std::move(lines)) {}
    int32_t Kind() const override { return KIND; }

    const std::vector<library::PointF>& Lines() const { return lines_; }

    library::Hit IsHit(const BoundingBase* target, float deltaTime) const override;
    void Widen(library::RectangleF& extent) const override;
    void Serialize(library::OutputStream& stream) const override;
    void Deserialize(library::InputStream& stream) override;

private:
    std::vector<library::PointF> lines_;
};

class BoundingMath {
public:
    BoundingMath() = delete;

    static library::Hit IsHit(const BoundingCylinder& from, const BoundingCylinder& to, float deltaTime);
    static library::Hit IsHit(const BoundingCylinder& from, const BoundingLine& to, float deltaTime);
    static library::Hit IsHit(const BoundingLine& from, const BoundingLine& to, float deltaTime);
};

// Two shapes that have hit. Good while their objects are.
class Collision {
public:
    Collision(const library::Hit& hit, const BoundingBase& from, const BoundingBase& to)
        : hit_(hit), from_(&from), to_(&to) {}

    const library::Hit& Hit() const { return hit_; }
    const BoundingBase& From() const { return *from_; }
    const BoundingBase& To() const { return *to_; }
    WorldObject* FromObject() const { return from_->Object(); }
    WorldObject* ToObject() const { return to_->Object(); }

private:
    library::Hit hit_;
    const BoundingBase *from_, *to_;
};

class Bounce {};  // how something rebounds; nothing does

}  // namespace framework
