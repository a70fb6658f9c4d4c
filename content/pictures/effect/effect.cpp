/*
 * Supplies the shapes and film frames from which effects are painted, and calls the painters in
 * turn. Shoot gives each frame a fresh canvas and a Moment, lets the caller paint, and keeps the
 * trimmed result. The shapes are drawn about the origin of a canvas of their own, so a caller can
 * lay them into a frame at an offset. SetFaint is the way into the package for films that are
 * partly transparent.
 */
#include "content/pictures/effect/effect.h"

#include <cmath>
#include <numbers>

namespace art::content {

namespace {

constexpr double TURN = 2 * std::numbers::pi;

// The extra pixel puts the origin on a true middle, with reach pixels on all sides.
Picture Canvas(int reach) { return Picture(2 * reach + 1, 2 * reach + 1, {reach, reach}); }

}  // namespace

Film Shoot(int frames, const std::function<void(Picture&, Moment)>& paint) {
    Film film;
    for (int frame = 0; frame < frames; ++frame) {
        // A frame has room for 70 pixels each way from its origin.
        Picture p = Canvas(70);
        // Time counts the frame as done: four frames get .25, .5, .75 and 1, never 0.
        paint(p, {frame, (frame + 1.) / frames});
        film.push_back(p.Trimmed());
    }
    return film;
}

Point Polar(double far, double turns, double flatness) {
    // Since y grows downwards, positive turns go clockwise: Polar(10, .25) is {0, 10}, straight
    // below.
    return {int(std::lround(far * std::cos(turns * TURN))), int(std::lround(far * flatness * std::sin(turns * TURN)))};
}

Picture GroundRing(double radius, double thickness, Colour colour) {
    Picture p = Canvas(int(radius) + 1);
    const auto within = [](int x, int y, double across, double down) {
        // A hole with no width or height counts as absent, which also keeps the division from
        // zero. A ring at least half as thick as its radius is thus a full disc.
        return across > 0 && down > 0 && std::hypot((x + .5) / across, (y + .5) / down) <= 1;
    };
    p.Fill(p.Area(), [&](int x, int y) {
        // The band is wider at the sides than above and below, as foreshortening asks: radius 20
        // and thickness 2 leave a hole of 16.8 by 8, so 3.2 pixels at the sides and 2 at the top.
        const bool in_hole = within(x, y, radius - 1.6 * thickness, radius / 2 - thickness);
        return within(x, y, radius, radius / 2) && !in_hole ? colour : Clear;
    });
    return p;
}

Picture Billow(const std::vector<Puff>& from_the_back, const Ramp& ramp) {
    Picture p = Canvas(68);
    for (const auto& [at, radius] : from_the_back) {
        // Puffs that have dwindled are left out, and a radius of 0 never reaches the division
        // below.
        if (radius < 1.2) continue;
        const int reach = int(radius) + 1;
        p.Fill({at.x - reach, at.y - reach, 2 * reach, 2 * reach}, [&, at = at, r = radius](int x, int y) {
            // The light comes from the upper left: shades are picked by the distance from a point
            // there, not from the middle of the puff.
            const double u = (x - at.x + .5) / r, v = (y - at.y + .5) / r, from_light = std::hypot(u + .28, v + .36);
            return std::hypot(u, v) > 1 ? Clear : ramp[from_light < .62 ? 4 : from_light < 1.05 ? 3 : 2];
        });
    }
    return p.Outlined(ramp[1]);
}

Picture Flame(int width, int height, double lean, const Ramp& ramp) {
    Picture p = Canvas(std::max(width, height) + 2);
    const double belly = width / 2.;
    p.Fill(p.Area(), [&](int x, int y) {
        const double up = -(y + .5), tip = (up - belly) / (height - belly);
        if (up < 0 || tip > 1) return Clear;
        // A round belly below, a narrowing tip above. At tip = 0 both formulas give half = belly,
        // so the outline has no step. The height must be greater than half the width, or the tip
        // has no length to divide by.
        const double half = tip < 0 ? std::sqrt(up * (2 * belly - up)) : belly * (1 - tip * std::sqrt(tip));
        const double inside = half - std::abs(x + .5 - (tip < 0 ? 0 : lean * tip * tip));
        // Hottest deep inside, cooler towards the tip. On the axis it is 1 at the belly, shade 5,
        // and about .42 halfway up the tip, shade 4.
        const double heat = inside / belly - .45 * std::max(tip, 0.);
        return inside < 0 ? Clear : ramp[heat > .62 ? 5 : heat > .3 ? 4 : 3];
    });
    return p.Outlined(ramp[2]).Trimmed();
}

Picture Spikes(int count, double inner, double outer, double turns, Colour colour) {
    Picture p = Canvas(int(outer) + 2);
    std::vector<Point> corners;
    // Odd corners are the notches; the even ones alternate between full length and .72 of it. An
    // even count keeps that rhythm all round, while an odd one brings two long spikes together.
    for (int i = 0; i < 2 * count; ++i) {
        corners.push_back(Polar(i % 2 ? inner : i % 4 ? outer * .72 : outer, turns + i / (2. * count)));
    }
    p.Polygon(corners, colour);
    return p;
}

void SetFaint(pack::Package& package, std::string_view set, std::string_view image, const Film& film, uint8_t alpha,
              const pack::Place& place) {
    pack::Frames frames;
    // The place goes to the image as well as to the set, so that both end up together.
    for (const Picture& picture : film) frames.push_back({package.Image(image, place).Add(pack::Bitmap(picture, alpha))});
    package.Set(set, frames, place);
}

void Paint(pack::Package& package) {
    PaintSmoke(package);
    PaintSparks(package);
    PaintSpells(package);
    PaintBlows(package);
}

}  // namespace art::content
