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
            const double size = m.frame ? 16 : 11, turn = .04 + m.frame / 16.;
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

// A crescent that sweeps past the front of a fighter who faces the lower right, from its thin tail to its thick head.
void Sweep(Picture& p, Moment m, double radius, double thickness, const Ramp& ramp) {
    const double head = -.24 + .46 * std::min(1., 1.6 * m.time), tail = -.26 + .6 * std::max(0., m.time - .3);
    p.Fill(Rect{-30, -40, 60, 60}, [&](int x, int y) {
        const double u = x - 1.5, v = y + 10.5, turn = std::atan2(v, u) / (2 * std::numbers::pi);
        const double along = (turn - tail) / (head - tail), depth = radius - std::hypot(u, v);
        if (along < 0 || along > 1 || depth < 0) return Clear;
        const double width = 1 + thickness * std::sin(std::pow(along, 1.7) * std::numbers::pi) * (1.3 - m.time);
        return depth > width ? Clear : depth > width * .65 && width > 2 ? ramp[3] : White;
    });
}

// Four frames for each direction, ten apart.
Film Stroke(const std::function<void(Picture&, Moment)>& paint, Colour edge) {
    const Film right = Shoot(4, paint);
    Film all(34);
    for (const Way way : WAYS) {
        for (int frame = 0; frame < 4; ++frame) {
            const Picture lined = right[frame].Padded(1).Outlined(edge);
            const Picture stroke = way == Way::Up || way == Way::Left ? Moved(lined, {0, -6}) : lined;
            all[10 * int(way) + frame] = way == Way::Down || way == Way::Left ? stroke.Mirrored() : stroke;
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
    SetOn(package, "Attack00", "Attack00", Stroke([](Picture& p, Moment m) { Sweep(p, m, 17, 6, ramp::water); }, Water));
    SetOn(package, "Attack01", "Attack01", Stroke([](Picture& p, Moment m) {
              for (const double radius : {10, 14, 18}) Sweep(p, m, radius, 1.2, ramp::red);
          }, Red));
    Word(package, "Miss", "MISS", "ミス", BLUE_DIGITS);
    Word(package, "GuardStr", "GUARD", "ガード", WHITE_DIGITS);
}

}  // namespace art::content
