// Crossings, angles, distances, circles of triangles and shots.
#include "library/types/geometry/velmo_math.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace library {

namespace {

// Stands for "no angle". NaN compares unequal even to itself, so a caller has to test for it with
// std::isnan.
constexpr float NO_NUMBER = std::numeric_limits<float>::quiet_NaN();

// The cross product of the edges from a to b and from a to c; its sign would tell the winding,
// which abs drops. (0,0), (4,0), (0,3) give 12, and three points in one line give 0.
float GetTwiceArea(float ax, float ay, float bx, float by, float cx, float cy) {
    return std::abs((bx - ax) * (cy - ay) - (by - ay) * (cx - ax));
}

// A vector that is about as long as it should be stays as it is.
PointF ToUnit(const PointF& v) {
    const float length_sq = v.Length2();
    // Comparing the squared length spares the root for vectors that are already units, at the
    // price of lengths that may be off by about 0.00005.
    return length_sq > 0.9999f && length_sq < 1.0001f ? v : v / FastMath::Sqrt(length_sq);
}

}  // namespace

// Works on the ground plane: the flat Y of the foot comes back as z, and the height is set to 0.
// The result is empty when a1 and a2 fall on the same flat point.
std::optional<Vector3D> VelmoMath::GetCrossPlane(const Vector3D& a1, const Vector3D& a2, const Vector3D& p) {
    const Hit hit = GetCrossPlane(PointF(a1), PointF(a2), PointF(p));
    if (!hit) return std::nullopt;
    return Vector3D(hit.CrossPoint.X, 0, hit.CrossPoint.Y);
}

Hit VelmoMath::GetCrossPlane(const PointF& a1, const PointF& a2, const PointF& p) {
    const PointF line = a2 - a1;
    if (line.Length2() == 0) return false;
    // The factor is 0 at a1 and 1 at a2 and is not clamped, so the foot may lie beyond either end.
    // With a1 (0,0), a2 (4,0) and p (6,3) it is 24 / 16 = 1.5, which gives (6,0).
    return {a1 + line * (line.Dot(p - a1) / line.Length2()), 1};
}

// Only x and z count; the heights of the four points are ignored.
Vector3D VelmoMath::GetCrossLine(const Vector3D& v1, const Vector3D& v2, const Vector3D& v3, const Vector3D& v4) {
    return GetCrossLine(v1.x_, v1.z_, v2.x_, v2.z_, v3.x_, v3.z_, v4.x_, v4.z_);
}

Vector3D VelmoMath::GetCrossLine(float v1x, float v1y, float v2x, float v2y, float v3x, float v3y, float v4x,
                                 float v4y) {
    const PointF cross = GetCrossLine(PointF(v1x, v1y), PointF(v2x, v2y), PointF(v3x, v3y), PointF(v4x, v4y));
    return {cross.X, 0, cross.Y};
}

PointF VelmoMath::GetCrossLine(const PointF& v1, const PointF& v2, const PointF& v3, const PointF& v4) {
    // Both lines as a·x + b·y + c = 0.
    const float a1 = v2.Y - v1.Y, b1 = v1.X - v2.X, c1 = -(a1 * v1.X) - b1 * v1.Y;
    const float a2 = v4.Y - v3.Y, b2 = v3.X - v4.X, c2 = -(a2 * v3.X) - b2 * v3.Y;
    // Zero for parallel lines, and the divisions below then give infinities or NaN instead of a
    // point. The lines are endless, so the crossing need not lie between the given points.
    const float divisor = b1 * a2 - a1 * b2;
    return {(b2 * c1 - b1 * c2) / divisor, (a1 * c2 - c1 * a2) / divisor};
}

float VelmoMath::VecToAngle(float x, float z) {
    if (x == 0) return z < 0 ? 180 : 0;
    const float angle = FastMath::Atan2(z, x);
    return x < 0 ? std::fmod(angle + 180, 360.0f) : angle;
}

// The turn from the first vector to the second in degrees, from 0 up to 360, so the order matters:
// (1,0) to (0,1) is 90, but (0,1) to (1,0) is 270.
float VelmoMath::VecToAngle(float v1x, float v1y, float v2x, float v2y) {
    const PointF v1 = ToUnit({v1x, v1y}), v2 = ToUnit({v2x, v2y});
    const float dot = v1.Y * v2.Y + v1.X * v2.X;
    // Tested before the clamp, whose comparisons NaN would slip through.
    if (std::isnan(dot)) return NO_NUMBER;
    // Rounding, and the tolerance in ToUnit, can push the product slightly past 1, where no arc
    // cosine exists.
    const float angle = FastMath::Acos(std::clamp(dot, -1.0f, 1.0f));
    return v1.Y * v2.X - v1.X * v2.Y > 0 ? 360 - angle : angle;
}

float VelmoMath::GetDifferenceAngle(float angle1, float angle2) {
    const float difference = std::abs(angle2 - angle1);
    // Written as a negation so that a NaN difference also leaves here. Past 180 the way round the
    // other side is shorter: for 350 and 10 the difference is 340, so 350 becomes -10 and the
    // result is 20. Both angles should lie within one turn.
    if (!(difference > 180)) return difference;
    return std::abs(angle2 - (angle2 < angle1 ? angle1 - 360 : angle1 + 360));
}

int32_t VelmoMath::GetLineSide(float px, float py, float x1, float y1, float x2, float y2) {
    // Twice the signed area of the triangle of both line points and p. For the line (0,0) to (4,0)
    // the point (1,1) gives 4 and so 1; a point on the line gives 0, and swapping the line's ends
    // flips the sign.
    const float side = (y1 - y2) * px + (y2 - py) * x1 + (py - y1) * x2;
    return (side > 0) - (side < 0);
}

// Swapping p2 and p3 turns the normal round. Points in one line span no plane and leave a zero
// vector to normalize.
Vector3D VelmoMath::GetNormalVector(const Vector3D& p1, const Vector3D& p2, const Vector3D& p3) {
    Vector3D normal;
    normal.Cross(p2 - p1, p3 - p1);
    normal.Normalize();
    return normal;
}

std::array<float, 2> VelmoMath::GetNormalVector2D(float x1, float y1, float x2, float y2) {
    const PointF normal = GetNormalVector2D(PointF(x1, y1), PointF(x2, y2));
    return {normal.X, normal.Y};
}

// The direction turned by a quarter: (0,0) to (4,0) gives (0,-1). Swapping the points gives the
// opposite normal.
PointF VelmoMath::GetNormalVector2D(const PointF& v1, const PointF& v2) {
    return PointF(v2.Y - v1.Y, -(v2.X - v1.X), 0).Normalize();
}

// Multiplies the vectors a to b and c to d in 32 bits, so the products and their sum must fit into
// an int32_t.
int32_t VelmoMath::DotProduct(int32_t ax, int32_t ay, int32_t bx, int32_t by, int32_t cx, int32_t cy, int32_t dx,
                              int32_t dy) {
    return (bx - ax) * (dx - cx) + (by - ay) * (dy - cy);
}

// Both vectors start at a, so the sign tells the angle there: positive is acute, 0 is right,
// negative is obtuse.
int32_t VelmoMath::DotProduct(int32_t ax, int32_t ay, int32_t bx, int32_t by, int32_t cx, int32_t cy) {
    return DotProduct(ax, ay, bx, by, ax, ay, cx, cy);
}

float VelmoMath::DotProduct(float ax, float ay, float bx, float by, float cx, float cy, float dx, float dy) {
    return (bx - ax) * (dx - cx) + (by - ay) * (dy - cy);
}

float VelmoMath::DotProduct(float ax, float ay, float bx, float by, float cx, float cy) {
    return DotProduct(ax, ay, bx, by, ax, ay, cx, cy);
}

float VelmoMath::DotProduct(float v1x, float v1y, float v2x, float v2y) { return v1x * v2x + v1y * v2y; }

float VelmoMath::GetDistance(float x1, float y1, float x2, float y2) {
    return FastMath::Sqrt(GetDistanceSq(x1, y1, x2, y2));
}

float VelmoMath::GetDistanceSq(float x1, float y1, float x2, float y2) {
    return (x2 - x1) * (x2 - x1) + (y2 - y1) * (y2 - y1);
}

float VelmoMath::GetTriangleArea(float ax, float ay, float bx, float by, float cx, float cy) {
    return GetTwiceArea(ax, ay, bx, by, cx, cy) * 0.5f;
}

// Side -1 matches none of the three sides, so all weights stay positive and the centre falls
// inside. (0,0), (4,0), (0,3) weigh 5, 3 and 4, which gives the centre (1,1) and the radius 12 /
// 12 = 1.
std::array<float, 3> VelmoMath::GetInscribedCircle(float ax, float ay, float bx, float by, float cx, float cy) {
    return GetEscribedCircle(ax, ay, bx, by, cx, cy, -1);
}

// Returns centre x, centre y and radius. Side 0 is a-b, 1 is b-c and 2 is c-a. For (0,0), (4,0),
// (0,3) and side 0 the weights are 5, 3 and -4, so the circle is at (3,-3) with radius 3.
std::array<float, 3> VelmoMath::GetEscribedCircle(float ax, float ay, float bx, float by, float cx, float cy,
                                                  int32_t side) {
    // Each corner weighs as much as the side across from it; the side beyond which the circle lies counts negative.
    const float a = GetDistance(bx, by, cx, cy) * (side == 1 ? -1 : 1);
    const float b = GetDistance(cx, cy, ax, ay) * (side == 2 ? -1 : 1);
    const float c = GetDistance(ax, ay, bx, by) * (side == 0 ? -1 : 1);
    // Two sides of a real triangle are together longer than the third, so the sum stays above 0
    // even with one of them negative.
    const float sum = a + b + c;
    return {(a * ax + b * bx + c * cx) / sum, (a * ay + b * by + c * cy) / sum,
            GetTwiceArea(ax, ay, bx, by, cx, cy) / sum};
}

std::array<float, 3> VelmoMath::GetCircumscribedCircle(float ax, float ay, float bx, float by, float cx, float cy) {
    const float a = GetDistance(bx, by, cx, cy), b = GetDistance(cx, cy, ax, ay), c = GetDistance(ax, ay, bx, by);
    const float weight_a = a * a * (b * b + c * c - a * a);
    const float weight_b = b * b * (c * c + a * a - b * b);
    const float weight_c = c * c * (a * a + b * b - c * c);
    const float area = GetTriangleArea(ax, ay, bx, by, cx, cy);
    // Equals the sum of the three weights. For sides 5, 3, 4 the weights are 0, 288 and 288, and
    // 16 * 36 is 576. Points in one line make it 0, and no finite circle results.
    const float sum = 16 * (area * area);
    return {(weight_a * ax + weight_b * bx + weight_c * cx) / sum,
            (weight_a * ay + weight_b * by + weight_c * cy) / sum, a * b * c / (4 * area)};
}

float VelmoMath::GetArrivalAngle(float speed, float gravity, float distance) {
    const float sine = gravity * distance / (speed * speed);
    // A sine above 1 means the target is out of reach: speed 10 and gravity 10 carry no farther
    // than 10. Otherwise this is the flatter of the two angles that hit the distance.
    return sine > 1 ? NO_NUMBER : FastMath::Asin(sine) * 0.5f;
}

float VelmoMath::GetArrivalDistance(float speed, float gravity, float angle) {
    // Horizontal speed times the time in the air, 2 * vertical speed / gravity, for a landing at
    // the height of the start.
    return FastMath::Cos(angle) * speed * (FastMath::Sin(angle) * speed) * 2 / gravity;
}

float VelmoMath::GetArrivalSpeed(float gravity, float angle, float distance) {
    // GetArrivalDistance solved for the speed. The doubled angle needs a positive sine, so the
    // shot must be neither level nor straight up.
    return FastMath::Sqrt(distance / (FastMath::Sin(2 * angle) / gravity));
}

}  // namespace library
