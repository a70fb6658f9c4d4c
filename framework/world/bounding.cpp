/*
 * Finds where and when two collision shapes meet, the shapes being cylinders and lines of joined
 * segments. IsHit of a shape picks the BoundingMath test that fits the target's dynamic type. The
 * tests take the first shape's position as the origin and turn both speeds into one relative
 * motion over deltaTime. They look for contact at the present places first and along the motion
 * after that, and add from.position_ again before they answer. An empty Hit means no contact.
 */
#include "framework/world/bounding.h"

#include <algorithm>
#include <array>

#include "library/io/streams/stream_util.h"
#include "library/types/errors.h"
#include "library/types/geometry/velmo_math.h"

namespace framework {

using library::FormatError;
using library::Hit;
using library::InputStream;
using library::OutputStream;
using library::PointF;
using library::RectangleF;
using library::StreamUtil;
using library::VelmoMath;

namespace {

void Include(RectangleF& extent, float x, float y) {
    extent = {std::min(extent.left, x), std::min(extent.top, y), std::max(extent.right, x), std::max(extent.bottom, y)};
}

// The tests count from the first shape's position.
const PointF ORIGIN;

bool SurroundsOrigin(const std::array<PointF, 4>& corners) {
    // The cross product's sign tells on which side of an edge the origin lies. Inside, the signs
    // agree all the way round, whichever way the corners run. An origin exactly on the first edge
    // counts as outside, on another edge as inside.
    const auto side = [&](std::size_t i) { return corners[i].Cross(corners[(i + 1) % 4] - corners[i]); };
    const float first = side(0);
    for (std::size_t i = 1; i < 4; ++i) {
        if ((side(i) < 0 && first >= 0) || (side(i) > 0 && first <= 0)) return false;
    }
    return true;
}

// A circle around the origin, on its way by `motion`, against the segment from a to b: that is the origin against
// the segment widened by the radius.
Hit HitSegment(const PointF& a, const PointF& b, float radius, const PointF& motion) {
    const PointF normal(b.Y - a.Y, -(b.X - a.X));
    // A segment whose ends coincide in X and Y has no direction to widen in, so it is never hit.
    if (normal.Length() == 0) return {};
    const PointF side = normal.Normalize() * radius;
    const std::array<PointF, 4> band = {a - side, a + side, b + side, b - side};
    if (SurroundsOrigin(band)) {
        // The answer is the foot of the perpendicular from the origin. With a = (-5, 1), b = (5,
        // 1) and radius 2 the band reaches from y = -1 to 3, along is (1, 0), the dot product is 5
        // and the point is (0, 1).
        const PointF along = (b - a).Normalize();
        return {a + along * along.Dot(-a), 0};
    }
    for (const PointF& end : {a, b}) {
        // The band stops square at a and b; the circles around them round it off. The point is
        // halfway between the circle's centre and that end.
        if (end.Length2() < radius * radius) return {end / 2, 0};
    }
    if (motion.Length2() <= 0) return {};

    // A fast one may cross several edges in one step: it hits the nearest.
    Hit first;
    // The band's two short edges need no test, since they are diameters of the end circles.
    for (const Hit& hit : {VelmoMath::CheckHitLine(ORIGIN, motion, band[0], band[3]),
                           VelmoMath::CheckHitLine(ORIGIN, motion, band[1], band[2]),
                           VelmoMath::CheckHitLineCircle(ORIGIN, motion, {a, radius}),
                           VelmoMath::CheckHitLineCircle(ORIGIN, motion, {b, radius})}) {
        if (!hit) continue;
        // Time is the share of the motion covered before contact: a crossing 3 along a motion of
        // 12 gives 0.25. It is worked out here for all four tests, so that they can be compared.
        const float time = hit.CrossPoint.Length() / motion.Length();
        if (!first || time < first.DeltaTime) first = {hit.CrossPoint, time};
    }
    return first;
}

}  // namespace

// --- The shapes ---------------------------------------------------------------------------------------------

std::unique_ptr<BoundingBase> BoundingBase::Create(int32_t kind) {
    if (kind == BoundingCylinder::KIND) return std::make_unique<BoundingCylinder>();
    if (kind == BoundingLine::KIND) return std::make_unique<BoundingLine>();
    throw FormatError("illegal bounding type : " + std::to_string(kind));
}

// The order of the fields is the stored format and must stay that of Deserialize. The kind that
// Create needs is not written here.
void BoundingBase::Serialize(OutputStream& stream) const {
    StreamUtil::WriteInt(stream, id_);
    StreamUtil::WritePointF(stream, position_);
    StreamUtil::WritePointF(stream, vector_);
    StreamUtil::WriteFloat(stream, rotate_);
    StreamUtil::WritePointF(stream, scale_);
}

void BoundingBase::Deserialize(InputStream& stream) {
    id_ = StreamUtil::ReadInt(stream);
    position_ = StreamUtil::ReadPointF(stream);
    vector_ = StreamUtil::ReadPointF(stream);
    rotate_ = StreamUtil::ReadFloat(stream);
    scale_ = StreamUtil::ReadPointF(stream);
}

Hit BoundingCylinder::IsHit(const BoundingBase* target, float deltaTime) const {
    // The cast of a null target gives null, so no target, like a shape of another type, answers
    // with no hit.
    if (auto* const to = dynamic_cast<const BoundingCylinder*>(target))
        return BoundingMath::IsHit(*this, *to, deltaTime);
    if (auto* const to = dynamic_cast<const BoundingLine*>(target)) return BoundingMath::IsHit(*this, *to, deltaTime);
    return {};
}

void BoundingCylinder::Widen(RectangleF& extent) const {
    // Two opposite corners of the square around the circle are enough to take in all of it.
    Include(extent, X() - Radius(), Y() - Radius());
    Include(extent, X() + Radius(), Y() + Radius());
}

void BoundingCylinder::Serialize(OutputStream& stream) const {
    BoundingBase::Serialize(stream);
    StreamUtil::WriteCylinderF(stream, cylinder_);
}

void BoundingCylinder::Deserialize(InputStream& stream) {
    BoundingBase::Deserialize(stream);
    cylinder_ = StreamUtil::ReadCylinderF(stream);
}

Hit BoundingLine::IsHit(const BoundingBase* target, float deltaTime) const {
    // The cylinder goes first here as well, so the point is relative to the cylinder and not to
    // this line.
    if (auto* const to = dynamic_cast<const BoundingCylinder*>(target))
        return BoundingMath::IsHit(*to, *this, deltaTime);
    if (auto* const to = dynamic_cast<const BoundingLine*>(target)) return BoundingMath::IsHit(*this, *to, deltaTime);
    return {};
}

void BoundingLine::Widen(RectangleF& extent) const {
    for (const PointF& point : lines_) Include(extent, point.X, point.Y);
}

void BoundingLine::Serialize(OutputStream& stream) const {
    BoundingBase::Serialize(stream);
    StreamUtil::WriteInt(stream, static_cast<int32_t>(lines_.size()));
    for (const PointF& point : lines_) StreamUtil::WritePointF(stream, point);
}

void BoundingLine::Deserialize(InputStream& stream) {
    BoundingBase::Deserialize(stream);
    // The count comes before the points, as Serialize wrote it; resizing first lets the loop fill
    // the points in place.
    lines_.resize(static_cast<std::size_t>(StreamUtil::ReadCount(stream, 12)));
    for (PointF& point : lines_) point = StreamUtil::ReadPointF(stream);
}

// --- The tests ----------------------------------------------------------------------------------------------

Hit BoundingMath::IsHit(const BoundingCylinder& from, const BoundingCylinder& to, float deltaTime) {
    const PointF apart = to.position_ - from.position_;
    // The other cylinder starts above this one's top or ends below its base. Mere touching passes:
    // with a height of 10, an H distance of 10 goes on and 12 does not.
    if (apart.H > from.Height() || to.Height() + apart.H < 0) return {};
    // The difference of the speeds lets the other shape be treated as standing still.
    const PointF motion = (from.vector_ - to.vector_) * deltaTime;
    const float reach = from.Radius() + to.Radius();
    if (apart.Length2() < reach * reach) return {from.position_ + motion / 2, 0};
    if (motion.Length2() <= 0) return {};
    // One circle shrinks to a point and the other grows by its radius. With radii 3 and 2, a
    // distance of 12 and a motion of 10 straight towards it, the centre meets the circle of radius
    // 5 after 7.
    const Hit hit = VelmoMath::CheckHitLineCircle(ORIGIN, motion, {apart, reach});
    return hit ? Hit(from.position_ + hit.CrossPoint, hit.DeltaTime) : Hit();
}

Hit BoundingMath::IsHit(const BoundingCylinder& from, const BoundingLine& to, float deltaTime) {
    const PointF motion = (from.vector_ - to.vector_) * deltaTime;
    const std::vector<PointF>& points = to.Lines();
    // Starting at 1 pairs each point with the one before it, and a line of fewer than two points
    // has nothing to hit. The first segment that answers ends the search.
    for (std::size_t i = 1; i < points.size(); ++i) {
        const PointF a = to.position_ + points[i - 1] - from.position_, b = to.position_ + points[i] - from.position_;
        if ((a.H > from.Height() && b.H > from.Height()) || (a.H < 0 && b.H < 0)) return {};
        if (const Hit hit = HitSegment(a, b, from.Radius(), motion)) {
            return {from.position_ + hit.CrossPoint, hit.DeltaTime};
        }
    }
    return {};
}

Hit BoundingMath::IsHit(const BoundingLine& from, const BoundingLine& to, float deltaTime) {
    // The sign is the reverse of the cylinder tests: here the other line moves and this one stands
    // still.
    const PointF motion = (to.vector_ - from.vector_) * deltaTime;
    for (std::size_t i = 1; i < from.Lines().size(); ++i) {
        const PointF &a = from.Lines()[i - 1], &b = from.Lines()[i];
        for (std::size_t j = 1; j < to.Lines().size(); ++j) {
            const PointF c = to.position_ + to.Lines()[j - 1] - from.position_;
            const PointF d = to.position_ + to.Lines()[j] - from.position_;
            if (const Hit now = VelmoMath::CheckHitLine(a, b, c, d)) return {from.position_ + now.CrossPoint, 0};
            if (motion.Length2() <= 0) continue;
            // The path of the end d is tried first, then the whole segment where the motion leaves
            // it. Either way the time is given as 1, the end of the step, and not as a share of
            // the motion.
            Hit later = VelmoMath::CheckHitLine(a, b, d, d + motion);
            if (!later) later = VelmoMath::CheckHitLine(a, b, d + motion, c + motion);
            if (later) return {from.position_ + later.CrossPoint, 1};
        }
    }
    return {};
}

}  // namespace framework
