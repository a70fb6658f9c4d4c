// A short-lived picture of a contest. It does nothing but age; the poetry contest counts the points that arrive.
#pragma once

#include <cstdint>

#include "library/types/geometry/point.h"

namespace library {
class Graphics;
}

namespace game {

class CompetitionEffect {
public:
    enum class Types : int32_t {
        // Over the window, in its pixels.
        Point,     // flies from a word to its poem's score
        PointBig,  // the same from a good word
        Spark,
        Smoke,
        PointDown,
        // In the arena, among the figures.
        KeibaDust,
        Footprint,
        KickMiss,
        KickGood,
        KickGreat,
    };

    CompetitionEffect(Types type, const library::PointF& pos) : type_(type), pos_(pos) {}

    void FlyTo(const library::PointF& goal, int32_t side, int32_t points);
    bool IsFlight() const { return type_ == Types::Point || type_ == Types::PointBig; }
    bool IsOver() const;
    bool Is3d() const { return type_ >= Types::KeibaDust; }
    float GetDepth() const;
    void Draw(library::Graphics& g, const library::PointF& origin) const;

    Types type_;
    library::PointF pos_;
    int32_t frame_ = 0;  // its age; below 0 it is still to come
    int32_t side_ = 0;   // of a flight: 0 bends to the left
    int32_t points_ = 0;

private:
    void DrawFlight(library::Graphics& g, const library::PointF& origin) const;

    library::PointF goal_;
    int32_t length_ = 0;  // steps of the flight
};

}  // namespace game
