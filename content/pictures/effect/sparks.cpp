// What glitters when something has gone well.
#include <cmath>

#include "content/pictures/effect/effect.h"
#include "tools/art/interface/marks.h"

namespace art::content {
namespace {

// A spark's size over its short life; 0 outside it.
int Twinkle(int age, int most) {
    constexpr double LIFE[] = {.4, 1, .8, .5, .25};
    return age < 0 || age >= std::ssize(LIFE) ? 0 : std::max(1, int(most * LIFE[age]));
}

// A flash, from which petals and sparks fly out and sink.
Film Celebration(int frames, int reach, int petals) {
    const Film flash = Burst(reach, frames * 2 / 3, GoldLight);
    return Shoot(frames, [&](Picture& p, Moment m) {
        if (m.frame < std::ssize(flash)) p.Draw(flash[m.frame]);
        constexpr const char* PETALS[] = {"DC\nCB", "09\n98", "WD\nDC", "lj\nji"};
        for (int i = 0; i < petals && m.frame > 0; ++i) {
            const Point at = Polar(reach * m.Out() * (i % 2 ? 1.15 : .8), (i + .3) / petals) + Point{0, int(9 * m.time * m.time)};
            if (m.time > .8) p.Draw(Picture::Typed(PETALS[i % 4]), at);
            else if (i % 3 == 0) p.Draw(Sticker(".D.D.\nDDCDC\n.C9C.\nDDCCC\n.C.C.").Recoloured("x", "B"), at);
            else p.Draw(Sticker(PETALS[i % 4]).Recoloured("xag", "B7h"), at);
        }
    });
}

// Sparks wake one after the other, in a spiral around what is new.
Film Reveal() {
    return Shoot(10, [](Picture& p, Moment m) {
        if (m.frame > 0 && m.frame < 5) p.Draw(Ring(6 + 5 * m.frame, m.frame < 3 ? 2 : 1, m.frame < 3 ? White : GoldLight));
        if (m.frame < 3) p.Draw(Sparkle(m.frame == 1 ? 18 : 10, GoldPale));
        for (int i = 0; i < 10; ++i) {
            const int size = Twinkle(m.frame - 1 - i / 2, i % 2 ? 4 : 7);
            if (size) p.Draw(Sparkle(size, i % 3 ? Gold : WaterLight), Polar(12 + i, i * .382) - Point{0, m.frame / 2});
        }
    });
}

// Light rises from the two front edges of a cell, whose box begins at the origin.
Film StreetLight() {
    return Shoot(8, [](Picture& p, Moment m) {
        for (int x = 1; x < 40; x += 2) {
            const int ground = 20 - std::abs(x - 20) / 2, lead = int(Scatter(x) % 7);
            const int top = int((22 + lead) * std::min(1., 1.8 * m.time)), foot = int((25 + lead) * std::max(0., 1.8 * m.time - .9));
            for (int up = foot; up < top; ++up) {
                if (x % 4 == 1 || up < top / 2) p.Put(x, ground - up, up > top - 4 ? White : up > top / 2 ? GoldPale : GoldLight);
            }
        }
        for (int i = 0; i < 4; ++i) {
            if (const int size = Twinkle(m.frame - i, 5)) p.Draw(Sparkle(size), {5 + i * 21 % 32, 6 - 3 * m.frame + i % 2 * 6});
        }
    });
}

// It is added to the picture at half size, and turns.
Picture Sunburst() {
    Picture p(88, 88, {44, 44});
    for (int ray = 0; ray < 12; ++ray) {
        const double far = ray % 2 ? 32 : 43, turn = ray / 12.;
        p.Polygon({{}, Polar(far, turn - .02), Polar(far, turn + .02)}, ray % 2 ? Gold : GoldPale);
    }
    p.Draw(Ring(12, 12, White));
    return p;
}

Picture Rocket(bool flicker) {
    Picture p(7, 28, {3, 3});
    for (int y = 2; y < 24; ++y) {
        if (y < 12 || (y + 2 * flicker) % 4 < 2) p.Put(y > 14 ? (y / 4 + flicker) % 2 : 0, y, y < 7 ? GoldPale : y < 15 ? Gold : Coral);
    }
    p.Draw(Sparkle(flicker ? 2 : 3));
    return p;
}

// A chrysanthemum of three rings, whose stars draw tails, droop and go out.
Film Fireworks() {
    struct Shell {
        int stars;
        double reach;
        Ramp ramp;
    };
    return Shoot(10, [](Picture& p, Moment m) {
        if (m.frame < 2) p.Draw(Sparkle(m.frame ? 9 : 16, GoldPale));
        for (const Shell& shell : {Shell{24, 52, ramp::yellow}, Shell{16, 36, ramp::pink}, Shell{10, 19, ramp::water}}) {
            const auto at = [&](double turn, double time) {
                const double t = std::max(time, 0.);
                return Polar(shell.reach * (1 - std::pow(1 - t, 3)), turn) + Point{0, int(10 * t * t)};
            };
            for (int i = 0; i < shell.stars; ++i) {
                if (m.frame > 7 && (i + m.frame) % 2) continue;
                const double turn = (i + .5) / shell.stars;
                p.Line(at(turn, m.time - .2), at(turn, m.time - .1), shell.ramp[2]);
                p.Line(at(turn, m.time - .1), at(turn, m.time), shell.ramp[3]);
                p.Draw(Sparkle(m.frame < 3 || m.frame > 7 ? 1 : 2 + (i + m.frame) % 2, shell.ramp[3]), at(turn, m.time));
            }
        }
    });
}

Film Orb(int frames, const Ramp& ramp) {
    return Shoot(frames, [&](Picture& p, Moment m) {
        p.Draw(Ring(5, 5, ramp[2]));
        p.Draw(Ring(4, 4, ramp[3]));
        p.Draw(Sparkle(m.frame % 2 ? 6 : 8, ramp[4]));
        p.Draw(Ring(2, 2, White));
        p.Draw(Sparkle(1, ramp[4]), Polar(8, m.time + .12));
    });
}

}  // namespace

void PaintSparks(pack::Package& package) {
    SetOn(package, "Spark", "Spark", Burst(15, 6, Gold));
    SetOn(package, "MochitsukiEffect", "MochitsukiEffect", Celebration(7, 15, 6));
    SetOn(package, "EffectFinish", "EffectFinish", Celebration(10, 24, 12));
    SetOn(package, "ItemeffectSmall", "ItemeffectSmall", Celebration(9, 22, 9));
    SetOn(package, "ItemeffectLarge", "ItemeffectLarge", Celebration(12, 38, 18));
    SetOn(package, "ItemUseSuccess", "ItemeffectLarge", Celebration(18, 28, 12));
    SetOn(package, "Repair", "Repair", Reveal());
    SetOn(package, "Specialty", "Specialty", StreetLight());
    SetOn(package, "EffectNew", "EffectNew", {Sunburst()});
    SetOn(package, "FireworksRising", "FireworksRising", {Rocket(false), Rocket(true)});
    SetOn(package, "Fireworks", "Fireworks", Fireworks());
    SetOn(package, "LocusY", "LocusY", Orb(5, ramp::gold));
    SetOn(package, "LocusNormal", "LocusNormal", Orb(2, ramp::water));
    SetOn(package, "VelmobosatsuEffect", "VelmobosatsuEffect", {Sparkle(4, Vermilion), Sparkle(2, Vermilion)});
    // The jewel of wisdom that a raider drops.
    SetOn(package, "Point", "Point", {Standing(Sticker("...J...\n..JWI..\n.JWJII.\nJWJJIIH\nJJJIIIH\nIIIIJHH\n.HHHHH."))});
}

}  // namespace art::content
