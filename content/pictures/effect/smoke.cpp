// Smoke, dust, fire and rain.
#include <cmath>

#include "content/pictures/effect/effect.h"

namespace art::content {
namespace {

// Billow takes shades 1 to 4 of a ramp, with 1 for the outline; Flame takes 2 to 5, with 2 for the
// outline. A ramp for clouds therefore never shows its first and last shade.
constexpr Ramp STEAM{{Heather, Mist, Plaster, Silk, White, White}}, SOOT{{Ink, Night, Night, Dusk, Heather, Mist}},
    DUST{{Bark, BarkLight, Sand, Earth, Paper, White}}, POWDER{{RoseDark, Rose, RoseLight, RosePale, White, White}},
    BLAZE{{RedDark, Red, Coral, GoldLight, GoldPale, White}}, EMBERS{{RedDeep, RedDark, Red, Vermilion, Coral, Gold}},
    FIRE{{RedDeep, RedDark, Red, Vermilion, Gold, GoldPale}}, RAIN_CLOUD{{TileDark, Tile, TilePale, Frost, White, White}};

// A ball of puffs that bursts to `size` pixels across, and then drifts apart and dwindles as it rises.
std::vector<Puff> Poof(double size, Moment m, int seed) {
    // The share of the film after which the ball has its full size and begins to dwindle.
    constexpr double FULL = .3;
    struct Part {
        // Distance and radius are shares of the size. Life is the time at which a puff is gone;
        // above 1 it is still there in the last frame.
        double turn, far, radius, life;  // those at the top are the largest and last longest
    };
    constexpr Part PARTS[] = {{.72, .8, .29, 1.2}, {.58, 1, .22, 1.02}, {.88, .9, .25, 1.1}, {.46, 1.05, .2, .84},
                              {.03, 1.1, .19, .9}, {.3, .6, .22, .66},  {.16, .7, .2, .74},  {.8, .2, .3, .95}};
    // Seeded anew for each frame with the same number, so a puff keeps its small deviation
    // throughout. A seed that changed with the frame would make the cloud tremble.
    Dice dice(seed);
    std::vector<Puff> puffs;
    for (const auto& [turn, far, radius, life] : PARTS) {
        // Grows from .45 towards 1 until FULL, then jumps to 1.1 and falls to 0 at the end of the
        // puff's life. One with a life of .66 is at about .78 when the time is .48. The max keeps
        // the root from negative numbers once life is over.
        const double swell = m.time < FULL ? .45 + .55 * m.time / FULL : 1.1 * std::sqrt(std::max(0., (life - m.time) / (life - FULL)));
        // Puffs that live longer rise higher. With size 22 and life 1.2 the rise goes from about 6
        // pixels to 17 in the last frame.
        const int rise = int(size * (.3 + .4 * life * m.time * m.time));
        const Point at = Polar(size * far * (.16 + .22 * m.Out()), turn + dice.Between(-.02, .02), .9);
        puffs.push_back({at - Point{0, rise}, size * radius * swell * (1 - .3 * m.time * m.time)});
    }
    return puffs;
}

Film Smoke(int frames, double size, const Ramp& ramp) {
    // The number of frames is the seed too, so films of equal length scatter their puffs alike.
    return Shoot(frames, [&](Picture& p, Moment m) { p.Draw(Billow(Poof(size, m, frames), ramp)); });
}

// A flash, a ball of fire that darkens into smoke, and what it throws.
Film Explosion(int frames, double size, int splinters) {
    return Shoot(frames, [&](Picture& p, Moment m) {
        // At the height where Poof starts its ball, so that flash and cloud share a middle.
        const Point middle{0, -int(size * .3)};
        // The ring runs out over the ground from the second frame on, and is drawn first to lie
        // beneath the rest.
        if (m.frame > 0 && m.time < .6) p.Draw(GroundRing(size * (.3 + m.time), m.time < .4 ? 2 : 1, GoldPale));
        if (m.frame < 2) p.Draw(Spikes(8, size * .25, size * (.5 + .2 * m.frame), .03, m.frame ? Coral : GoldLight), middle);
        // The first frame has a white core in place of the cloud. With nine frames the cloud is
        // BLAZE in frames 1 and 2, EMBERS in 3 and 4, and SOOT from 5 on.
        if (m.frame == 0) p.Draw(Spikes(8, size * .18, size * .34, .03, White), middle);
        else p.Draw(Billow(Poof(size, m, 3), m.time < .4 ? BLAZE : m.time < .62 ? EMBERS : SOOT));
        // The same dice in each frame give a splinter the same throw, so it follows one path.
        Dice dice(splinters);
        // The conditions on the moment keep splinters out of the first and the last frame.
        for (int i = 0; i < splinters && m.frame > 0 && m.time < .95; ++i) {
            const double aside = dice.Between(-size, size), up = dice.Between(2.5, 4) * size;
            // A throw: time * (time - 1) is 0 at both ends and -.25 halfway. A splinter with up =
            // 102 is then 25 pixels high, and 4 more for its start above the ground.
            const Point at{int(aside * m.time), int(up * m.time * (m.time - 1)) - 4};
            // Odd splinters are sparkles, even ones turn between two shapes every second frame.
            p.Draw(i % 2 ? Sparkle(m.time < .6 ? 2 : 1, Gold) : Sticker((i + m.frame) % 4 < 2 ? "edc" : "e\nc"), at);
        }
    });
}

// The game lifts it; here it swells, sways and thins out.
Film Wisp(const std::vector<double>& radii, const Ramp& ramp) {
    return Shoot(int(radii.size()), [&](Picture& p, Moment m) {
        const double r = radii[m.frame];
        // Whole-number division makes the sway slow at first: 0, 0, 1, 2, 4, 6. In frame 3 with
        // radius 4.5 it is 2 and apart is 3, so the puffs stand at 5, -1 and 2, the largest in
        // front.
        const int sway = m.frame * m.frame / 4, apart = int(r * .5) + m.frame / 2;
        p.Draw(Billow({{{sway + apart, 1}, r * .75}, {{sway - apart, 2}, r * .6}, {{sway, -1}, r}}, ramp));
    });
}

Film Flames(int frames, std::initializer_list<Point> feet, const std::function<double(Moment)>& height) {
    return Shoot(frames, [&](Picture& p, Moment m) {
        for (int i = 0; const Point foot : feet) {
            // The flames flicker in a round of four frames, and each foot is three beats on from
            // the one before, so neighbours do not move alike. Those further out are lower: height
            // 12 at x = -6 on beat 3 gives 12 * .8 - 2, cut to 7.
            const int beat = (m.frame + 3 * i++) % 4, tall = int(height(m) * (beat % 2 ? .8 : 1) - std::abs(foot.x) / 3.);
            // Flames of three pixels or less are left out. The width stays below the height, as
            // Flame needs for its tip.
            if (tall > 3) p.Draw(Flame(std::min(6, tall - 1), tall, beat < 2 ? 2 : -2, FIRE), foot);
        }
    });
}

// A small cloud gathers over a field, waters it and melts away.
Film Shower() {
    return Shoot(12, [](Picture& p, Moment m) {
        // Grows through .4 and .7 to full size in frame 2, and shrinks to .75 and .45 in the last
        // two.
        const double size = std::min({1., .4 + .3 * m.frame, .45 + .3 * (11 - m.frame)});
        // It rains from frame 2 to 10, while the cloud is large.
        for (int i = 0; i < 7 && m.frame > 1 && m.frame < 11; ++i) {
            // A drop falls 7 pixels a frame in a round of 28: three frames in the air, one as a
            // splash. Drop 1 is at 25 in frame 2 and splashes, then at 4 in frame 3, high up
            // again. The value of ground spreads the drops over three depths.
            const int x = 4 * i - 12, fallen = (7 * m.frame + 11 * i) % 28, ground = i % 3 * 2 - 2;
            if (fallen < 21) p.Draw(Picture::Typed("u\nu\nv\nW"), {x, fallen - 26 + ground});
            else p.Draw(Picture::Typed("W...W\n.vuv."), {x - 2, ground - 1});
        }
        // Drawn last, so that the cloud covers the drops where they begin.
        p.Draw(Billow({{{3, -37}, 6 * size}, {{-4, -35}, 5 * size}, {{10, -32}, 4.5 * size}, {{-10, -31}, 4 * size},
                       {{4, -31}, 5 * size}, {{-3, -30}, 4.5 * size}}, RAIN_CLOUD));
    });
}

Film MakeUp() {
    return Shoot(9, [](Picture& p, Moment m) {
        // The powder has a time of its own that ends with frame 5, while the film runs on to 9
        // frames.
        if (m.frame < 6) p.Draw(Billow(Poof(20, {m.frame, (m.frame + 1) / 6.}, 5), POWDER), {0, 4});
        if (m.frame < 2) return;
        // The two sparkles go through the sizes 1 to 3 out of step, and climb a pixel a frame.
        for (const int side : {-1, 1}) p.Draw(Sparkle(1 + (m.frame + side + 1) % 3, RoseLight), {10 * side, -m.frame + 3 * side});
        if (m.frame > 3) p.Draw(Embossed(HeartShape(7), ramp::pink), {0, -10 - m.frame});
    });
}

Film Slipstream() {
    return Shoot(6, [](Picture& p, Moment m) {
        for (int line = 0; line < 6; ++line) {
            // Six frames of 10 pixels make up the 60 of the round, so the film repeats without a
            // jump. The lines are 12, 16 or 20 long.
            const int x = Wrap(17 * line + 10 * m.frame, 60) - 38, y = 5 * line - 13, length = 12 + line % 3 * 4;
            p.Hline(x, y, length, Frost);
            // A white core, three pixels shorter at both ends than the pale line it covers.
            p.Hline(x + 3, y, length - 6, White);
        }
    });
}

}  // namespace

void PaintSmoke(pack::Package& package) {
    constexpr int POOF_FRAMES = 8;  // the contests count those of Smoke3 for Smoke
    SetOn(package, "Smoke", "Smoke", Smoke(POOF_FRAMES, 22, DUST));
    SetOn(package, "Smoke3", "Smoke", Smoke(POOF_FRAMES, 32, STEAM));
    SetOn(package, "Smoke2", "Smoke2", Smoke(6, 20, STEAM));
    Film fizzle = Smoke(12, 26, ramp::grey.Deeper());
    // Eight pixels lower than the other smoke; done before the empty frame is added, which needs
    // no move.
    for (Picture& frame : fizzle) frame = Moved(frame, {0, 8});
    fizzle.emplace_back();  // the code stays on the last frame
    SetOn(package, "ItemUseFailure", "Smoke2", fizzle);
    SetOn(package, "Explosion", "Explosion", Explosion(9, 34, 8));
    SetOn(package, "Explosion2", "Explosion2", Explosion(12, 28, 4));
    // One frame for each radius: the list sets both the length of the film and how the wisp swells
    // and thins. The last number is the opacity, of 255.
    SetFaint(package, "BlackSmoke", "BlackSmoke", Wisp({3, 5, 6, 4.5, 2.5}, SOOT), 215);
    SetFaint(package, "Housesmoke", "Housesmoke", Wisp({1.6, 2.4, 3.2, 3.6, 2.8, 1.8}, STEAM), 190);
    SetFaint(package, "KeibaDust", "KeibaDust", Wisp({2, 3.4, 4, 3, 1.8}, DUST), 220);
    SetFaint(package, "Footprint", "Footprint", {Centred(Picture::Typed("MM....\nM.....\n....MM\n....M."))}, 150);
    SetOn(package, "EffectSlipstream", "EffectSlipstream", Slipstream());

    // Four frames are just one round of the flicker, so the fire loops without a break.
    SetOn(package, "BstBurn", "BstBurn", Flames(4, {{1, -9}, {-6, -1}, {6, 1}}, [](Moment) { return 12; }));
    SetOn(package, "GroundFireS", "GroundFireS", Flames(6, {{0, -3}, {-7, 0}, {7, 0}, {0, 4}}, [](Moment m) {
              // Flares up and sinks again within the film: about 13 in the first frame, 20 in the
              // third, 9 in the last.
              return 7 + 13 * std::sin(m.time * 3);
          }));
    SetOn(package, "Rain", "Rain", Shower());
    SetOn(package, "Makeup", "Makeup", MakeUp());
}

}  // namespace art::content
