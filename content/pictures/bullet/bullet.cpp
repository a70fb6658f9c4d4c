// What flies in a raid, with the origin in its middle. Arrows, rays, thunder and ice point to the right and want
// FLAG_ROTATE in the table of bullets; the others look the same from every side.
#include <cmath>
#include <numbers>

#include "tools/art/interface/shapes.h"
#include "tools/art/people/sketch.h"
#include "tools/packer/parts.h"

namespace art::content {
namespace {

// Frames 10 to 16 stick in the ground, from a flat hit towards the right to one towards the left.
std::vector<Picture> Arrow(std::string_view flying, const Ramp& shaft, const Ramp& feathers) {
    std::vector<Picture> frames{Centred(Sticker(flying))};
    frames.resize(10);
    for (int step = -3; step <= 3; ++step) {
        const double lean = step * std::numbers::pi / 8;
        const auto along = [lean](int far) {
            return Point{int(std::lround(far * std::sin(lean))), -int(std::lround(far * std::cos(lean)))};
        };
        Sketch tail, arrow;
        tail.Stick(along(7), along(9), feathers, 1.1f).Outline();
        frames.push_back(arrow.Rod({}, along(7), shaft).Below(tail));
    }
    return frames;
}

// A drop of light with a white core, whose tail runs out to the left.
Picture Ray(int length, int thickness, const Ramp& ramp) {
    Picture p(length, thickness);
    p.Fill(p.Area(), [&](int x, int y) {
        const double head = length - thickness / 2., ahead = x + .5 - head, aside = y + .5 - thickness / 2.;
        const double out = 2 * (ahead > 0 ? std::hypot(ahead, aside) : std::abs(aside) / std::sqrt((x + .5) / head));
        return out > thickness ? Clear : out > thickness * .75 ? ramp[3] : out > thickness * .4 ? ramp[4] : White;
    });
    return Centred(p.Padded(1).Outlined(ramp[2]));
}

// Five frames for each direction: held, then two that glint while it falls.
std::vector<Picture> PrayerBead() {
    Picture bead = Embossed(DiscShape(14), ramp::gold, 3);
    bead.Draw(Picture::Typed(".WW\nWW.\nW.."), {-4, -4});
    bead.Draw(Picture::Typed(".4.\n414\n.3."), {0, -1});
    std::vector<Picture> frames;
    for (int direction = 0; direction < 4; ++direction)
        frames.insert(frames.end(), {bead, Over(bead, Sparkle(5), {-5, -5}), Over(bead, Sparkle(4), {6, -3}), {}, {}});
    return frames;
}

}  // namespace

void Paint(pack::Package& package) {
    const auto flying = [&](const char* name, std::string_view rows) {
        SetOn(package, name, name, {Centred(Sticker(rows))});
    };
    SetOn(package, "Arrow00", "Arrow00", Arrow("WW4......v..\n.ddddddddOvW\nSS3......N..", ramp::wood, ramp::white));
    SetOn(package, "Arrow01", "Arrow01", Arrow("WWW.....WW..\n.W3W3WWWWWWW\nSSS.....SS..", ramp::white, ramp::red));
    SetOn(package, "Beem", "Beem", {Ray(18, 5, ramp::yellow)});
    SetOn(package, "Beem2", "Beem2", {Ray(22, 7, ramp::sky)});
    SetOn(package, "Beem3", "Beem3", {Ray(40, 15, ramp::purple)});
    SetOn(package, "Velmobomb", "Velmobomb", PrayerBead());
    flying("Stone00", ".%%Z.\n%%ZZX\nZZZXX\n.XXV.");
    flying("Ice", ".v....WWv...\n...WWWWvvWW.\nu.vvvvvuuvvW\n...uuuuuYYY.\n.u....YYY...");
    flying(
        "Thunder",
        "......90........\n....900W...9....\n.9900WWW0.9009..\n900..9WWW00WWW09\n......90WW098...\n.......9098.....");
    flying("Ball00", R"(
....4....
.4..44...
.44454.4.
44558544.
458909544
4590W0954
4590W0954
.4590954.
..44544..
)");
    flying("Stone01", R"(
...%%%%Z....
.%%%SS%ZZZ..
%%%SS%ZZZZX.
%%%%%ZZZXZXX
%%ZZZZZXZZXX
ZZZXZZZZZXXV
ZZZZXXZZXXXV
.XZZZZXXXXV.
..XXXXXVVV..
)");
}

}  // namespace art::content
