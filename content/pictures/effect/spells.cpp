// Healing, curses, charms and what gathers before a shot.
#include <cmath>

#include "content/pictures/effect/effect.h"
#include "tools/art/interface/marks.h"

namespace art::content {
namespace {

constexpr Ramp LIFE{{JadeDark, Jade, JadeLight, JadePale, GrassPale, White}},
    GHOST{{Night, Night, PurpleDark, Purple, PurpleLight, White}}, CHARM_FIRE{{RedDeep, RedDark, Red, Vermilion, Gold, GoldPale}};

// Rings climb up somebody, and leave signs behind that go on rising.
Film Healing(int frames, const Ramp& ramp, const Picture& sign) {
    return Shoot(frames, [&](Picture& p, Moment m) {
        for (const double delay : {0., .22}) {
            const double t = (m.time - delay) / .62;
            if (t > 0 && t <= 1) p.Draw(GroundRing(12 - 4 * t, t < .6 ? 2 : 1, ramp[delay ? 3 : 4]), {0, -int(24 * t * t)});
        }
        for (int i = 0; i < 5; ++i) {
            const double t = (m.time - .1 * i) / .6;
            if (t <= 0 || t > 1) continue;
            p.Draw(t < .2 || t > .8 ? Sparkle(2, ramp[3]) : sign, {i * 13 % 20 - 10, -4 - i % 3 * 3 - int(18 * t)});
        }
    });
}

Picture GhostFire(int beat) {
    Picture fire = Flame(6, 10 + beat % 2, beat % 4 < 2 ? 2 : -2, GHOST);
    for (const int x : {-2, 1}) fire.Put(x, -4, Night);
    return fire;
}

// Ghost fires circle somebody, as high and as wide as `orbit` says.
Film Haunting(int frames, int fires, const std::function<Point(Moment, double turn)>& orbit) {
    return Shoot(frames, [&](Picture& p, Moment m) {
        for (int i = 0; i < fires; ++i) p.Draw(GhostFire(m.frame + i), orbit(m, (m.time + i) / fires));
    });
}

Picture Bolt(Point from, Point to, int seed) {
    Picture p(81, 81, {40, 40});
    Point last = from;
    for (int step = 1; step <= 4; ++step) {
        const int aside = step == 4 ? 0 : (step + seed) % 2 ? 3 : -2;
        const Point next{from.x + (to.x - from.x) * step / 4 + aside, from.y + (to.y - from.y) * step / 4};
        p.Line(last, next, White);
        last = next;
    }
    return p.Outlined(Gold);
}

Film Numbness() {
    return Shoot(4, [](Picture& p, Moment m) {
        const int side = m.frame % 2 ? 1 : -1;
        p.Draw(Bolt({8 * side, -17 + m.frame}, {6 * side, -3 + m.frame}, m.frame / 2));
        p.Draw(Sparkle(2), {-7 * side, -4 * m.frame});
    });
}

// A circle closes around the post, whose foot is below the origin; then its power shoots up.
Film Charm(const Ramp& ramp, const std::function<Picture(int beat)>& power) {
    return Shoot(6, [&](Picture& p, Moment m) {
        constexpr Point FOOT{0, 5};
        const double radius = m.frame < 4 ? 19 - 3 * m.frame : 6 * m.frame - 10;
        p.Draw(GroundRing(radius, m.frame == 5 ? 1 : 2, ramp[3]), FOOT);
        for (int i = 0; i < 4; ++i) p.Draw(Sparkle(2, ramp[4]), FOOT + Polar(radius, i / 4. + m.time / 3, .5) - Point{0, m.frame});
        if (m.frame >= 3) p.Draw(power(m.frame - 3), FOOT);
    });
}

Picture LightColumn(int beat) {
    Picture p(21, 44, {10, 42});
    for (int x = -8; x <= 8; x += 2) {
        const int top = 14 + 10 * beat - std::abs(x) - x % 4 * 2, foot = beat == 2 ? top / 2 : 0;
        p.Vline(x, -top, top - foot, std::abs(x) < 3 ? White : LIFE[x % 4 ? 3 : 4]);
    }
    return p;
}

// Sparks are drawn into a growing ball.
Film Charge(const Ramp& ramp) {
    return Shoot(6, [&](Picture& p, Moment m) {
        for (int i = 0; i < 7 && m.frame < 5; ++i) {
            const double far = 20 - 15 * m.time + i % 2 * 3, turn = i / 7. + m.time / 8;
            p.Line(Polar(far + 4, turn - .01), Polar(far, turn), ramp[3]);
            p.Draw(Sparkle(1, ramp[4]), Polar(far, turn));
        }
        const int size = 2 + m.frame * 2 / 3;
        p.Draw(Ring(size + 1, size + 1, ramp[3]));
        p.Draw(m.frame == 5 ? Sparkle(11, ramp[4]) : Ring(size, size, White));
    });
}

// A bell of light rises over a cell, gleams and lifts away.
Film Barrier() {
    return Shoot(16, [](Picture& p, Moment m) {
        const double size = std::min(1., .3 + 3 * m.time), gleam = 60 * m.time - 34, gone = 110 * (m.time - .78);
        p.Fill(Rect{-20, -30, 40, 42}, [&](int x, int y) {
            const double out = std::hypot((x + .5) / 18, (y + .5) / (y < 0 ? 27 : 9)) / size;
            if (out > 1 || (gone > 0 && 9 - y < gone * 1.4)) return Clear;
            return out > .9 || std::abs(x + y / 2. - gleam) < 2 ? White : out > .78 ? WaterLight : Clear;
        });
    });
}

}  // namespace

void PaintSpells(pack::Package& package) {
    const Picture cross = Embossed(CrossShape(5, 1), LIFE.Paler()), heart = Embossed(HeartShape(6), ramp::pink);
    SetOn(package, "Heal", "Heal", Healing(18, ramp::water, Sparkle(4, WaterLight)));
    SetOn(package, "Heal2", "Heal2", Healing(18, LIFE, cross));
    SetOn(package, "MonsterHeal", "MonsterHeal", Healing(10, ramp::pink, heart));
    SetFaint(package, "Barrier", "ChargeMwaveY01", Barrier(), 200);

    SetOn(package, "BstCurse", "BstCurse", Haunting(8, 2, [](Moment, double turn) { return Polar(10, turn, .35) - Point{0, 14}; }));
    SetOn(package, "Debuff00", "Debuff00", Haunting(9, 3, [](Moment m, double turn) {
              return Polar(16 - 11 * m.time, turn + m.time / 2, .5) - Point{0, int(26 - 24 * m.time)};
          }));
    SetOn(package, "ShotCurse", "ShotCurse",
          Haunting(6, 4, [](Moment m, double turn) { return Polar(15 * m.Out(), turn) + Point{0, 4}; }));
    SetOn(package, "BstParalysis", "BstParalysis", Numbness());

    const auto fire = [](int beat) { return Flame(12 + beat % 2 * 4, 20 + 7 * beat, beat % 2 ? 4 : -4, CHARM_FIRE); };
    const auto lightning = [](int beat) { return Over(Bolt({4, -36}, {}, beat), Bolt({-11, -22}, {-2, -2}, beat + 1)); };
    SetOn(package, "AmuletR", "AmuletR", Charm(CHARM_FIRE, fire));
    SetOn(package, "AmuletG", "AmuletG", Charm(LIFE, LightColumn));
    SetOn(package, "AmuletY", "AmuletY", Charm(ramp::yellow, lightning));
    package.Image("LocusMagicThunder00").Add(lightning(0).Trimmed());

    SetOn(package, "ChargeMagic", "ChargeMagic", Charge(GHOST));
    SetOn(package, "ChargeSkill", "ChargeSkill", Charge(CHARM_FIRE));
    SetOn(package, "ChargeBeem", "ChargeBeem", Charge(ramp::water));
    package.Image("ChargeLaserY00").Add(Charge(ramp::yellow).back());
    SetOn(package, "ShotMagic", "ShotMagic", Burst(14, 6, WaterLight));
    SetOn(package, "ShotBeem", "ShotBeem", Burst(11, 4, GoldPale));
}

}  // namespace art::content
