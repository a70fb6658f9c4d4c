// Tests whether shapes and ways touch.
#include "library/types/geometry/velmo_math.h"

#include <algorithm>

namespace library {

namespace {

constexpr Hit MISS(false);

// As all four sides are excluded, a rectangle of whole numbers with the width 1 contains no point.
template <class T>
bool IsInRect(T x, T y, T left, T top, T right, T bottom) {
    return left < x && x < right && top < y && y < bottom;
}

// Along each axis, neither rectangle may begin after the other has ended. With x1 = 0 and w1 = 10,
// a second one at x2 = 10 still touches.
template <class T>
bool DoRectsTouch(T x1, T y1, T w1, T h1, T x2, T y2, T w2, T h2) {
    return x1 + w1 >= x2 && x2 + w2 >= x1 && y2 + h2 >= y1 && y1 + h1 >= y2;
}

// The vector as a point of the ground.
PointF Flat(const Vector3D& v) { return {v.x_, v.z_, 0}; }

// Goes round the corners and asks on which side of each edge the point lies; all must agree with
// the first, so the corners may run either way round. If the first side is 0, any other value but
// 0 fails, which is why points on the first edge are outside. Without corners the loop does not
// run and the answer is true.
template <class Place>
bool IsInPolygon(std::span<const Place> v, const PointF& p) {
    float first = 0;
    for (std::size_t i = 0; i < v.size(); ++i) {
        // The remainder joins the last corner to the first. The explicit PointF turns z into Y for
        // a Vector3D; its height lands in H, which Cross leaves out.
        const auto corner = PointF(v[i]), next = PointF(v[(i + 1) % v.size()]);
        const float side = (p - corner).Cross(corner - next);
        if (i == 0) first = side;
        if ((first >= 0 && side < 0) || (first <= 0 && side > 0)) return false;
    }
    return true;
}

// The share of the way from a to b at which it crosses the one from c to d. The products are of the type of
// the coordinates.
template <class T>
std::optional<float> FindCrossing(T ax, T ay, T bx, T by, T cx, T cy, T dx, T dy) {
    // 0 when the ways are parallel or one of them has no length; there is then no single crossing
    // to divide for.
    const T divisor = (bx - ax) * (dy - cy) - (by - ay) * (dx - cx);
    if (divisor == 0) return std::nullopt;
    // Divides as floats, since whole numbers would cut a share between 0 and 1 down to 0.
    const auto divide = [&](T value) { return static_cast<float>(value) / static_cast<float>(divisor); };
    // s is the share along the way from c to d, and t below the one from a to b. For (0, 0) to (4,
    // 0) and (1, −1) to (1, 3) the divisor is 16 and both are 4 / 16 = 0.25, which is the point
    // (1, 0). Both must lie within 0 to 1, or only the lengthened ways would meet.
    const float s = divide((by - ay) * (cx - ax) - (bx - ax) * (cy - ay));
    if (!(s >= 0 && s <= 1)) return std::nullopt;
    const float t = divide((cx - ax) * (dy - cy) - (cy - ay) * (dx - cx));
    return t >= 0 && t <= 1 ? std::optional(t) : std::nullopt;
}

// Exact where one of the ways is level or upright.
template <class T>
float GetCrossing(T a, T b, T c, T d, float t) {
    // Works on one axis at a time. Where c equals d the crossing must have that very coordinate;
    // taking it directly avoids a rounding error that could cost the whole-number CheckHitLine a
    // full unit when it cuts the fraction off.
    if (c == d) return static_cast<float>(c);
    if (a == b) return static_cast<float>(a);
    return static_cast<float>(b - a) * t + static_cast<float>(a);
}

// Solves for the share t of the way at which it meets the circle. From (0, 0) along (10, 0)
// towards a circle at (5, 0) with radius 2, a = 100, b = −100 and c = 21, so the root is taken of
// 1600 and t = (100 − 40) / 200 = 0.3: it enters at (3, 0).
Hit EnterCircle(const PointF& start, const PointF& way, const CircleF& circle) {
    // Without a way a would be 0 and the division below would have no meaning.
    if (way.X == 0 && way.Y == 0) return MISS;
    const PointF from_centre = start - circle.Position;
    // Where the distance from the centre is the radius: a·t² + b·t + c = 0.
    const float a = way.Length2();
    const float b = 2 * way.Dot(from_centre);
    const float c = from_centre.Length2() - circle.Radius * circle.Radius;
    const float root = b * b - 4 * a * c;
    if (root < 0) return MISS;
    // Takes the smaller solution, the entry. From inside the circle it is negative, so the test
    // below turns it into a miss even if the way leads out.
    const float t = (-b - FastMath::Sqrt(root)) / (2 * a);
    if (!(t >= 0 && t <= 1)) return MISS;
    return {start + way * t, t};
}

}  // namespace

bool VelmoMath::CheckHitPointRect(int32_t x, int32_t y, int32_t rcx, int32_t rcy, int32_t rcw, int32_t rch) {
    return IsInRect(x, y, rcx, rcy, rcx + rcw, rcy + rch);
}

bool VelmoMath::CheckHitPointRect(float x, float y, float rcx, float rcy, float rcw, float rch) {
    return IsInRect(x, y, rcx, rcy, rcx + rcw, rcy + rch);
}

bool VelmoMath::CheckHitPointRect(const Point& p, const Rect& rc) {
    // Differs from Rect::Contains: the left and top sides are outside as well, and the empty mark
    // is not asked for.
    return IsInRect(p.X, p.Y, rc.X, rc.Y, rc.Right(), rc.Bottom());
}

bool VelmoMath::CheckHitPointRect(const PointF& p, const RectF& rc) {
    return IsInRect(p.X, p.Y, rc.X, rc.Y, rc.Right(), rc.Bottom());
}

bool VelmoMath::CheckHitPointCircle(const Vector3D& pos1, const Vector3D& pos2, float r) {
    // Compares squares, which spares the root; the heights are dropped by Flat.
    return (Flat(pos1) - Flat(pos2)).Length2() <= r * r;
}

bool VelmoMath::CheckHitPointCircle(const PointF& p, const CircleF& circle) {
    return (p - circle.Position).Length2() <= circle.Radius * circle.Radius;
}

bool VelmoMath::CheckHitCircle(const Vector3D& pos1, float rad1, const Vector3D& pos2, float rad2) {
    return CheckHitPointCircle(pos1, pos2, rad1 + rad2);
}

bool VelmoMath::CheckHitCircle(const CircleF& c1, const CircleF& c2) {
    // Grows one circle by the radius of the other and tests the other's centre as a point. Radii
    // of 2 and 3 with centres 5 apart give 25 <= 25, a hit.
    return CheckHitPointCircle(c1.Position, CircleF(c2.Position, c1.Radius + c2.Radius));
}

bool VelmoMath::CheckHitPointBox(const Vector3D& point, const Vector3D& min, const Vector3D& max) {
    // Converts with PointF and not with Flat, which would set the height to 0 and so take it out
    // of the test.
    return CheckHitPointBox(PointF(point), PointF(min), PointF(max));
}

bool VelmoMath::CheckHitPointBox(const PointF& point, const PointF& min, const PointF& max) {
    return min.X <= point.X && point.X <= max.X && min.Y <= point.Y && point.Y <= max.Y && min.H <= point.H &&
           point.H <= max.H;
}

bool VelmoMath::CheckHitPointTriangle(const Vector3D& p, const Vector3D& v1, const Vector3D& v2, const Vector3D& v3) {
    return CheckHitPointTriangle(Flat(p), Flat(v1), Flat(v2), Flat(v3));
}

bool VelmoMath::CheckHitPointTriangle(const PointF& p, const PointF& v1, const PointF& v2, const PointF& v3) {
    // Seen from p, each pair of neighbouring corners must turn the same way round. Accepting
    // either sign makes the order of the corners irrelevant, and a 0 lets points on the edges
    // count.
    const PointF a = v1 - p, b = v2 - p, c = v3 - p;
    const float ab = a.Cross(b), bc = b.Cross(c), ca = c.Cross(a);
    return (ab >= 0 && bc >= 0 && ca >= 0) || (ab <= 0 && bc <= 0 && ca <= 0);
}

bool VelmoMath::CheckHitRect(int32_t x1, int32_t y1, int32_t w1, int32_t h1, int32_t x2, int32_t y2, int32_t w2,
                             int32_t h2) {
    return DoRectsTouch(x1, y1, w1, h1, x2, y2, w2, h2);
}

bool VelmoMath::CheckHitRect(float x1, float y1, float w1, float h1, float x2, float y2, float w2, float h2) {
    return DoRectsTouch(x1, y1, w1, h1, x2, y2, w2, h2);
}

bool VelmoMath::CheckHitRect(std::span<const int32_t, 4> rect1, std::span<const int32_t, 4> rect2) {
    // Each span holds x, y, width and height, in this order.
    return DoRectsTouch(rect1[0], rect1[1], rect1[2], rect1[3], rect2[0], rect2[1], rect2[2], rect2[3]);
}

bool VelmoMath::CheckHitRect(const RectF& rect1, const RectF& rect2) {
    return DoRectsTouch(rect1.X, rect1.Y, rect1.Width, rect1.Height, rect2.X, rect2.Y, rect2.Width, rect2.Height);
}

bool VelmoMath::IsContainPoint(std::span<const Vector3D> v, float x, float z) { return IsInPolygon(v, {x, z}); }

bool VelmoMath::IsContainPoint(std::span<const PointF> v, float x, float z) { return IsInPolygon(v, {x, z}); }

std::optional<std::array<int32_t, 2>> VelmoMath::CheckHitLine(int32_t ax, int32_t ay, int32_t bx, int32_t by,
                                                              int32_t cx, int32_t cy, int32_t dx, int32_t dy) {
    const auto t = FindCrossing(ax, ay, bx, by, cx, cy, dx, dy);
    if (!t) return std::nullopt;
    // Cuts the fractions off: the diagonals of a square from (0, 0) to (5, 5) cross at 2.5, which
    // comes out as (2, 2).
    return {{ToInt(GetCrossing(ax, bx, cx, dx, *t)), ToInt(GetCrossing(ay, by, cy, dy, *t))}};
}

std::optional<std::array<float, 2>> VelmoMath::CheckHitLine(float ax, float ay, float bx, float by, float cx, float cy,
                                                            float dx, float dy) {
    const auto t = FindCrossing(ax, ay, bx, by, cx, cy, dx, dy);
    if (!t) return std::nullopt;
    return {{GetCrossing(ax, bx, cx, dx, *t), GetCrossing(ay, by, cy, dy, *t)}};
}

Hit VelmoMath::CheckHitLine(const PointF& a, const PointF& b, const PointF& c, const PointF& d) {
    const auto cross = CheckHitLine(a.X, a.Y, b.X, b.Y, c.X, c.Y, d.X, d.Y);
    // The height is that of a, not one worked out along the way.
    return cross ? Hit((*cross)[0], (*cross)[1], a.H, 1) : MISS;
}

bool VelmoMath::CheckHitLineCircle(const Vector3D& pos1, const Vector3D& vec1, const Vector3D& pos2, float r,
                                   Vector3D* cross) {
    // `vec1` is the way itself, not its end, while the overload for points takes the end and
    // subtracts the start.
    const Hit hit = EnterCircle(Flat(pos1), Flat(vec1), CircleF(Flat(pos2), r));
    // `cross` is written on a hit only, so after a miss it keeps its old value. The Y of the plane
    // goes back to z.
    if (hit && cross) cross->Set(hit.CrossPoint.X, 0, hit.CrossPoint.Y);
    return hit.IsHit();
}

Hit VelmoMath::CheckHitLineCircle(const PointF& p1, const PointF& p2, const CircleF& circle) {
    return EnterCircle(p1, p2 - p1, circle);
}

bool VelmoMath::CheckHitLineRect(const Vector3D& p1, const Vector3D& p2, float rcx, float rcy, float rcw, float rch) {
    return CheckHitLineRect(Flat(p1), Flat(p2), rcx, rcy, rcw, rch);
}

bool VelmoMath::CheckHitLineRect(const PointF& p1, const PointF& p2, float rcx, float rcy, float rcw, float rch) {
    const float right = rcx + rcw, bottom = rcy + rch;
    const auto is_inside = [&](const PointF& p) { return IsInRect(p.X, p.Y, rcx, rcy, right, bottom); };
    const auto crosses = [&](float x1, float y1, float x2, float y2) {
        return CheckHitLinePlane(p1, p2, PointF(x1, y1), PointF(x2, y2));
    };
    // The ends are tested because a way wholly inside crosses no side. An end exactly on a side is
    // not inside for IsInRect, but CheckHitLinePlane counts it as touching that side.
    return is_inside(p1) || is_inside(p2) || crosses(rcx, rcy, right, rcy) || crosses(rcx, bottom, right, bottom) ||
           crosses(rcx, rcy, rcx, bottom) || crosses(right, rcy, right, bottom);
}

bool VelmoMath::CheckHitLinePlane(const Vector3D& a1, const Vector3D& a2, const Vector3D& b1, const Vector3D& b2) {
    return CheckHitLinePlane(Flat(a1), Flat(a2), Flat(b1), Flat(b2));
}

bool VelmoMath::CheckHitLinePlane(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2) {
    // Both tests are needed. (0, 0) to (1, 0) and (2, 0) to (3, 0) lie on one line, so the
    // left-right test alone would pass them; (0, 0) to (4, 4) and (3, 0) to (4, 1) have
    // overlapping rectangles but do not meet.
    return CheckLineCrossRough(a1, a2, b1, b2) && CheckLineCrossLeftRight(a1, a2, b1, b2);
}

bool VelmoMath::CheckHitLinePlane(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x,
                                  float b2y) {
    return CheckHitLinePlane(PointF(a1x, a1y), PointF(a2x, a2y), PointF(b1x, b1y), PointF(b2x, b2y));
}

bool VelmoMath::CheckLineCrossRough(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2) {
    const auto touch = [](float a, float a_end, float b, float b_end) {
        // Sorts the ends of each way first, so it does not matter in which direction they run.
        return std::max(a, a_end) >= std::min(b, b_end) && std::min(a, a_end) <= std::max(b, b_end);
    };
    return touch(a1.X, a2.X, b1.X, b2.X) && touch(a1.Y, a2.Y, b1.Y, b2.Y);
}

bool VelmoMath::CheckLineCrossRough(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x,
                                    float b2y) {
    return CheckLineCrossRough(PointF(a1x, a1y), PointF(a2x, a2y), PointF(b1x, b1y), PointF(b2x, b2y));
}

bool VelmoMath::CheckLineCrossLeftRight(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2) {
    const auto side = [](const PointF& from, const PointF& to, const PointF& p) {
        // The sign tells on which side of the line p lies; 0 means on it.
        return (from.X - to.X) * (p.Y - from.Y) + (from.X - p.X) * (from.Y - to.Y);
    };
    // A product above 0 means that both ends of one way lie on the same side of the other. A 0
    // passes, so a way that ends on the other touches it: (2, 0) to (2, 3) touches (0, 0) to (4,
    // 0). Each way has to be tested against the other, as one may cross only the other's
    // lengthened line.
    return !(side(a1, a2, b1) * side(a1, a2, b2) > 0) && !(side(b1, b2, a1) * side(b1, b2, a2) > 0);
}

bool VelmoMath::CheckLineCrossLeftRight(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x,
                                        float b2y) {
    return CheckLineCrossLeftRight(PointF(a1x, a1y), PointF(a2x, a2y), PointF(b1x, b1y), PointF(b2x, b2y));
}

}  // namespace library
