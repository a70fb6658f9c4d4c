// Geometry: who touches whom, where lines cross, angles, circles, shots and lines of cells.
//
// Vectors count on the ground, by x and z; vectors that come out have the height 0. Points count by X and Y.
// Angles are degrees. In an inclusive test touching is a hit, in a strict one it is not.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "library/types/geometry/circle.h"
#include "library/types/geometry/hit.h"
#include "library/types/geometry/rect.h"
#include "library/types/geometry/transform.h"
#include "library/types/geometry/vector_3d.h"

namespace library {

class VelmoMath {
public:
    VelmoMath() = delete;

    static constexpr float PI = 3.1415927f;

    // Strict.
    static bool CheckHitPointRect(int32_t x, int32_t y, int32_t rcx, int32_t rcy, int32_t rcw, int32_t rch);
    static bool CheckHitPointRect(float x, float y, float rcx, float rcy, float rcw, float rch);
    static bool CheckHitPointRect(const Point& p, const Rect& rc);
    static bool CheckHitPointRect(const PointF& p, const RectF& rc);

    // Inclusive. A box also counts the height.
    static bool CheckHitPointCircle(const Vector3D& pos1, const Vector3D& pos2, float r);
    static bool CheckHitPointCircle(const PointF& p, const CircleF& circle);
    static bool CheckHitCircle(const Vector3D& pos1, float rad1, const Vector3D& pos2, float rad2);
    static bool CheckHitCircle(const CircleF& c1, const CircleF& c2);
    static bool CheckHitPointBox(const Vector3D& point, const Vector3D& min, const Vector3D& max);
    static bool CheckHitPointBox(const PointF& point, const PointF& min, const PointF& max);
    static bool CheckHitPointTriangle(const Vector3D& p, const Vector3D& v1, const Vector3D& v2, const Vector3D& v3);
    static bool CheckHitPointTriangle(const PointF& p, const PointF& v1, const PointF& v2, const PointF& v3);
    static bool CheckHitRect(int32_t x1, int32_t y1, int32_t w1, int32_t h1, int32_t x2, int32_t y2, int32_t w2,
                             int32_t h2);
    static bool CheckHitRect(float x1, float y1, float w1, float h1, float x2, float y2, float w2, float h2);
    static bool CheckHitRect(std::span<const int32_t, 4> rect1, std::span<const int32_t, 4> rect2);
    static bool CheckHitRect(const RectF& rect1, const RectF& rect2);

    // Whether a convex polygon contains the point. Its edges do, but for the first one.
    static bool IsContainPoint(std::span<const Vector3D> v, float x, float z);
    static bool IsContainPoint(std::span<const PointF> v, float x, float z);

    // Where the ways from a to b and from c to d cross, if they do. Parallel ones don't.
    static std::optional<std::array<int32_t, 2>> CheckHitLine(int32_t ax, int32_t ay, int32_t bx, int32_t by,
                                                              int32_t cx, int32_t cy, int32_t dx, int32_t dy);
    static std::optional<std::array<float, 2>> CheckHitLine(float ax, float ay, float bx, float by, float cx, float cy,
                                                            float dx, float dy);
    static Hit CheckHitLine(const PointF& a, const PointF& b, const PointF& c, const PointF& d);

    // Where a way enters a circle. One that begins inside misses.
    static bool CheckHitLineCircle(const Vector3D& pos1, const Vector3D& vec1, const Vector3D& pos2, float r,
                                   Vector3D* cross = nullptr);
    static Hit CheckHitLineCircle(const PointF& p1, const PointF& p2, const CircleF& circle);

    static bool CheckHitLineRect(const Vector3D& p1, const Vector3D& p2, float rcx, float rcy, float rcw, float rch);
    static bool CheckHitLineRect(const PointF& p1, const PointF& p2, float rcx, float rcy, float rcw, float rch);

    // Whether two ways touch, also along each other: the surrounding rectangles do, and neither way lies wholly on
    // one side of the other.
    static bool CheckHitLinePlane(const Vector3D& a1, const Vector3D& a2, const Vector3D& b1, const Vector3D& b2);
    static bool CheckHitLinePlane(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2);
    static bool CheckHitLinePlane(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x,
                                  float b2y);
    static bool CheckLineCrossRough(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2);
    static bool CheckLineCrossRough(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x,
                                    float b2y);
    static bool CheckLineCrossLeftRight(const PointF& a1, const PointF& a2, const PointF& b1, const PointF& b2);
    static bool CheckLineCrossLeftRight(float a1x, float a1y, float a2x, float a2y, float b1x, float b1y, float b2x,
                                        float b2y);

    // The place on the endless line from a1 to a2 that is nearest to p; none when those two are one.
    static std::optional<Vector3D> GetCrossPlane(const Vector3D& a1, const Vector3D& a2, const Vector3D& p);
    static Hit GetCrossPlane(const PointF& a1, const PointF& a2, const PointF& p);

    // Where two endless lines cross; infinite or no number for parallel ones.
    static Vector3D GetCrossLine(const Vector3D& v1, const Vector3D& v2, const Vector3D& v3, const Vector3D& v4);
    static Vector3D GetCrossLine(float v1x, float v1y, float v2x, float v2y, float v3x, float v3y, float v4x,
                                 float v4y);
    static PointF GetCrossLine(const PointF& v1, const PointF& v2, const PointF& v3, const PointF& v4);

    static float VecToAngle(float x, float z);                            // 0 along z, 90 along x
    static float VecToAngle(float v1x, float v1y, float v2x, float v2y);  // how far v2 is turned from v1
    static float GetDifferenceAngle(float angle1, float angle2);          // the smaller way round
    static int32_t GetLineSide(float px, float py, float x1, float y1, float x2, float y2);  // 1, −1; 0 on the line

    static Vector3D GetNormalVector(const Vector3D& p1, const Vector3D& p2, const Vector3D& p3);  // of a triangle
    static std::array<float, 2> GetNormalVector2D(float x1, float y1, float x2, float y2);
    static PointF GetNormalVector2D(const PointF& v1, const PointF& v2);

    // Of the ways from a to b and from c to d; from a to b and to c; of two vectors.
    static int32_t DotProduct(int32_t ax, int32_t ay, int32_t bx, int32_t by, int32_t cx, int32_t cy, int32_t dx,
                              int32_t dy);
    static int32_t DotProduct(int32_t ax, int32_t ay, int32_t bx, int32_t by, int32_t cx, int32_t cy);
    static float DotProduct(float ax, float ay, float bx, float by, float cx, float cy, float dx, float dy);
    static float DotProduct(float ax, float ay, float bx, float by, float cx, float cy);
    static float DotProduct(float v1x, float v1y, float v2x, float v2y);

    static float GetDistance(float x1, float y1, float x2, float y2);
    static float GetDistanceSq(float x1, float y1, float x2, float y2);

    static float GetTriangleArea(float ax, float ay, float bx, float by, float cx, float cy);
    // Circles of a triangle: x, y and radius. The escribed one lies beyond the side AB (0), BC (1) or CA (2).
    static std::array<float, 3> GetInscribedCircle(float ax, float ay, float bx, float by, float cx, float cy);
    static std::array<float, 3> GetCircumscribedCircle(float ax, float ay, float bx, float by, float cx, float cy);
    static std::array<float, 3> GetEscribedCircle(float ax, float ay, float bx, float by, float cx, float cy,
                                                  int32_t side = 0);

    // A shot that lands at the height where it began. No number when it cannot reach so far.
    static float GetArrivalAngle(float speed, float gravity, float distance);
    static float GetArrivalDistance(float speed, float gravity, float angle);
    static float GetArrivalSpeed(float gravity, float angle, float distance);

    static int32_t Pow(int32_t x, int32_t y);  // 1 for y below 1
    static int64_t Sqrt(int64_t c);            // whole; one too much for a square less 1
    static float Cbrt(float c);

    static void Sort(std::span<int32_t> list);
    // Puts the rows in the order of one column. Down, they come back the other way round.
    using Rows = std::vector<std::vector<int32_t>>;
    static Rows QSort(Rows& data, int32_t target, bool upOrDown);
    static void QuickSort(Rows& data, int32_t first, int32_t last, int32_t target);

    // The cells of a straight line with both ends. `isXInc`: it makes one step along x for each cell.
    static std::vector<Point> GetLine(int32_t x1, int32_t y1, int32_t x2, int32_t y2, bool* isXInc = nullptr);

    // Where a place appears on a screen of 240 × 240, and how far away. Moves the view there.
    static std::array<float, 3> TransPoint(float x, float y, float z, Transform& viewMatrix, int32_t viewAngle);
};

}  // namespace library
