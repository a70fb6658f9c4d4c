// Strokes, hits and the words of a fight.
#include <cmath>
#include <numbers>

#include "content/pictures/effect/effect.h"
#include "tools/art/interface/text.h"

namespace art::content {
namespace {

Film Hit(const Ramp& ramp) {
    return Shoot(4, [&](Picture& p, Moment m) {
        if (m.frame < 2) {
            const double size = m.frame ? 13 : 9, turn = .04 + m.frame / 16.;
            p.Draw(Spikes(8, size * .42, size, turn, ramp[4]).Outlined(ramp[2]));
            p.Draw(Spikes(8, size * .26, size * .6, turn, White));
            return;
        }
        if (m.frame == 2) p.Draw(Ring(10, 1, White));
        for (int i = 0; i < 8; ++i) {
            const double turn = .1 + i / 8., far = (i % 2 ? 14 : 17) * (.3 + m.time * .8);
            p.Line(Polar(far - (m.frame == 2 ? 5 : 2), turn), Polar(far, turn), ramp[3]);
            p.Draw(Sparkle(m.frame == 2 ? 2 : 1, ramp[4]), Polar(far, turn));
        }
    });
}

// Where a stroke passes, for a fighter who faces right: about a middle, from a turn above the horizon on down.
struct Arc {
    double x, y, radius, from;
};

// A crescent that sweeps past the front of a fighter, from its thin tail to its thick head.
void Sweep(Picture& p, Moment m, const Arc& arc, double thickness, const Ramp& ramp) {
    const double head = arc.from + (.22 - arc.from) * std::min(1., 1.6 * m.time);
    const double tail = arc.from - .02 + .6 * std::max(0., m.time - .3);
    p.Fill(Rect{-34, -40, 68, 60}, [&](int x, int y) {
        const double u = x - arc.x, v = y - arc.y, turn = std::atan2(v, u) / (2 * std::numbers::pi);
        const double along = (turn - tail) / (head - tail), depth = arc.radius - std::hypot(u, v);
        if (along < 0 || along > 1 || depth < 0) return Clear;
        const double width = 1 + thickness * std::sin(std::pow(along, 1.7) * std::numbers::pi) * (1.3 - m.time);
        return depth > width ? Clear : depth > width * .65 && width > 2 ? ramp[3] : White;
    });
}

// Four frames for each direction, ten apart. Towards the player the one who is struck stands before the stroke, which
// therefore passes around him.
Film Stroke(const std::function<void(Picture&, Moment, bool towards_player)>& paint, Colour edge) {
    Film all(34);
    for (const bool towards_player : {true, false}) {
        const Film right = Shoot(4, [&](Picture& p, Moment m) { paint(p, m, towards_player); });
        for (int frame = 0; frame < 4; ++frame) {
            const Picture lined = right[frame].Padded(1).Outlined(edge);
            all[10 * int(towards_player ? Way::Right : Way::Up) + frame] = lined;
            all[10 * int(towards_player ? Way::Down : Way::Left) + frame] = lined.Mirrored();
        }
    }
    return all;
}

void Word(pack::Package& package, const char* name, const char* english, const char* japanese, DigitTone tone) {
    const auto boxed = [](const Picture& word) { return Boxed(word.Trimmed(), 40, 13); };
    package.Simple(name, {Centred(boxed(Lettered(english, DigitSize::Short, tone)))});
    package.Translate(name, "Japanese.lproj", boxed(Headline(japanese, 11, tone)));
}

}  // namespace

void PaintBlows(pack::Package& package) {
    SetOn(package, "HitNormal", "HitNormal00", Hit(ramp::orange));
    SetOn(package, "HitNormal2", "HitNormal01", Hit(ramp::purple));
    SetOn(package, "Attack00", "Attack00", Stroke([](Picture& p, Moment m, bool towards_player) {
              Sweep(p, m, towards_player ? Arc{4, -10, 20, -.22} : Arc{2, -16, 18, -.22}, 6, ramp::water);
          }, Water));
    SetOn(package, "Attack01", "Attack01", Stroke([](Picture& p, Moment m, bool towards_player) {  // low, for paws
              for (const double finger : {0, 4, 8}) {
                  const Arc arc = towards_player ? Arc{4, -7, 12 + finger, -.16} : Arc{3, -12, 11 + finger, -.16};
                  Sweep(p, m, arc, 1.2, ramp::red);
              }
          }, Red));
    Word(package, "Miss", "MISS", "ミス", BLUE_DIGITS);
    Word(package, "GuardStr", "GUARD", "ガード", WHITE_DIGITS);
}

}  // namespace art::content
