// Everything that is hit: drums, bells, wood, metal. Each is a handful of ringing modes and a short noise.
#include <map>

#include "tools/sound/instruments.h"

namespace soundkit {

namespace {

struct Mode {
    double ratio, gain, ring;  // pitch against the lowest mode, loudness, seconds
};

struct Noise {
    double gain, hz, q, ring;
};

struct StruckKind {
    double hz;             // lowest mode, when played at middle C
    double bend = 0;       // the pitch starts this much higher (or lower), as a part of it,
    double bend_time = 1;  // and settles in about this many seconds
    double beat = 0;       // Hz between the two halves of a mode: the slow throb of a bell
    double edge = 1.3;     // how much higher a stroke on the edge sounds
    int hits = 1;          // jingles: many small hits make one,
    double scatter = 0;    // over this many seconds
    Noise noise;           // of the stick, the hand, the ground
    std::vector<Mode> modes;
};

// The modes of a stretched skin with air behind it.
std::vector<Mode> Skin(double ring, double bright) {
    std::vector<Mode> modes = {{1, 1, 0.9},        {1.52, 0.55, 0.5}, {1.98, 0.4, 0.38}, {2.46, 0.3, 0.28},
                               {2.94, 0.22, 0.22}, {3.6, 0.18, 0.16}, {4.7, 0.12, 0.11}, {6.1, 0.08, 0.08}};
    for (Mode& mode : modes) {
        mode.ring *= ring;
        if (mode.ratio > 1) mode.gain *= bright;
    }
    return modes;
}

const std::map<std::string, StruckKind> STRUCK_KINDS = {
    // Drums.
    {"odaiko",
     {.hz = 68,
      .bend = 0.22,
      .bend_time = 0.05,
      .edge = 4.2,
      .noise = {0.95, 750, 0.6, 0.13},
      .modes = Skin(2.6, 1.7)}},
    {"taiko",
     {.hz = 118,
      .bend = 0.18,
      .bend_time = 0.04,
      .edge = 3.6,
      .noise = {0.9, 1200, 0.6, 0.09},
      .modes = Skin(1.4, 1.6)}},
    {"shime",
     {.hz = 330,
      .bend = 0.06,
      .bend_time = 0.02,
      .edge = 2.6,
      .noise = {0.55, 2100, 0.6, 0.07},
      .modes = Skin(0.42, 1.2)}},
    {"kotsuzumi",
     {.hz = 262,
      .bend = -0.2,
      .bend_time = 0.07,
      .edge = 2.2,
      .noise = {0.25, 1200, 0.8, 0.04},
      .modes = Skin(0.8, 0.6)}},
    // Wood.
    {"clapper",
     {.hz = 1180,
      .noise = {0.5, 3200, 0.8, 0.02},
      .modes = {{1, 1, 0.26}, {1.42, 0.6, 0.2}, {2.31, 0.5, 0.13}, {3.6, 0.25, 0.08}}}},
    {"block",
     {.hz = 523.25,
      .bend = 0.02,
      .bend_time = 0.01,
      .edge = 1.5,
      .noise = {0.25, 1800, 0.8, 0.012},
      .modes = {{1, 1, 0.28}, {2.42, 0.35, 0.14}, {4.1, 0.15, 0.07}}}},
    {"timber",
     {.hz = 210,
      .bend = 0.05,
      .bend_time = 0.01,
      .edge = 1.8,
      .noise = {0.9, 1100, 0.6, 0.03},
      .modes = {{1, 1, 0.2}, {1.73, 0.8, 0.15}, {2.9, 0.6, 0.11}, {4.4, 0.4, 0.08}, {7.1, 0.25, 0.05}}}},
    {"marimba",
     {.hz = 261.63, .noise = {0.1, 900, 0.8, 0.015}, .modes = {{1, 1, 1.3}, {3.93, 0.22, 0.35}, {9.2, 0.06, 0.1}}}},
    // Metal.
    {"bonsho",
     {.hz = 146.83,
      .beat = 0.9,
      .noise = {0.35, 500, 0.6, 0.12},
      .modes = {{1, 1, 11},
                {2, 0.55, 8},
                {2.52, 0.4, 5},
                {3.37, 0.3, 3.6},
                {4.2, 0.2, 2.4},
                {5.43, 0.14, 1.5},
                {6.8, 0.1, 0.6},
                {9.1, 0.06, 0.3}}}},
    {"rin",
     {.hz = 261.63,
      .beat = 0.7,
      .noise = {0.05, 4000, 0.8, 0.02},
      .modes = {{1, 1, 3.6}, {2, 0.22, 2.4}, {2.76, 0.2, 1.5}, {5.3, 0.1, 0.8}, {8.6, 0.04, 0.3}}}},
    {"kane",
     {.hz = 940,
      .beat = 3,
      .edge = 1.06,
      .noise = {0.2, 4500, 0.7, 0.02},
      .modes =
          {{1, 0.7, 0.9}, {1.51, 0.7, 0.8}, {2.33, 0.8, 0.6}, {3.16, 0.5, 0.5}, {4.4, 0.35, 0.35}, {5.7, 0.2, 0.25}}}},
    {"suzu",
     {.hz = 3300,
      .beat = 9,
      .hits = 9,
      .scatter = 0.11,
      .noise = {0.05, 6000, 0.7, 0.03},
      .modes = {{1, 0.8, 0.3}, {1.37, 0.6, 0.25}, {1.93, 0.5, 0.18}, {2.6, 0.25, 0.12}}}},
    {"coin",
     {.hz = 2093,
      .beat = 4,
      .noise = {0.1, 6000, 0.8, 0.01},
      .modes = {{1, 1, 0.8}, {1.52, 0.7, 0.6}, {2.74, 0.4, 0.35}, {3.9, 0.2, 0.2}}}},
    {"blade",
     {.hz = 1420,
      .bend = 0.01,
      .bend_time = 0.05,
      .beat = 7,
      .noise = {0.8, 4200, 0.5, 0.05},
      .modes = {{1, 0.6, 0.9}, {1.66, 0.7, 1}, {2.41, 0.6, 0.8}, {3.18, 0.45, 0.5}, {4.37, 0.3, 0.35}}}},
    // What meets the ground, or a foot.
    {"hoof",
     {.hz = 190,
      .bend = 0.25,
      .bend_time = 0.012,
      .edge = 1.7,
      .noise = {0.8, 900, 0.7, 0.025},
      .modes = {{1, 1, 0.15}, {2.1, 0.6, 0.1}, {3.9, 0.5, 0.06}}}},
    {"thud",
     {.hz = 92,
      .bend = 0.6,
      .bend_time = 0.03,
      .edge = 1.6,
      .noise = {1, 500, 0.5, 0.09},
      .modes = {{1, 1, 0.5}, {1.7, 0.6, 0.3}, {2.6, 0.4, 0.18}, {4.1, 0.25, 0.1}}}},
    {"ball",
     {.hz = 240,
      .bend = 0.35,
      .bend_time = 0.02,
      .edge = 1.5,
      .noise = {0.8, 1300, 0.6, 0.022},
      .modes = {{1, 1, 0.24}, {1.6, 0.6, 0.15}, {2.8, 0.35, 0.09}}}},
};

void StrikeOnce(Mono& sound, const StruckKind& kind, const Note& note, double start, Random& random) {
    const double raise = note.edge ? kind.edge : 1, shorten = note.edge ? 0.3 : 1;
    const double soften = 0.45 + 0.55 * note.force;  // a gentle hit wakes fewer upper modes
    for (size_t m = 0; m < kind.modes.size(); ++m) {
        const Mode& mode = kind.modes[m];
        const double ring = mode.ring * shorten * random.Between(0.93, 1.07);
        const double gain = mode.gain * std::pow(soften, double(m)) * random.Between(0.85, 1.15);
        const double hz = kind.hz * mode.ratio * raise * (kind.hits > 1 ? random.Between(0.85, 1.15) : 1);
        if (hz * note.Shift(0) > 0.42 * RATE) continue;
        double turns = 0, beat_turns = 0, step = 0;
        float level = float(gain);
        const float keep = float(Fade(1 / RATE, ring));
        const size_t first = ToFrames(start), end = std::min(sound.size(), first + ToFrames(ring * 1.2));
        for (size_t i = first; i < end; ++i) {
            const double time = (i - first) / RATE;
            if ((i - first) % CONTROL_STEP == 0)
                step = hz * note.Shift(time) * (1 + kind.bend * note.force * std::exp(-time / kind.bend_time)) / RATE;
            turns += step;
            float wave = TurnSine(turns);
            if (kind.beat > 0) {
                beat_turns += step + kind.beat * (1 + 0.3 * double(m)) / RATE;
                wave = 0.6f * wave + 0.4f * TurnSine(beat_turns);
            }
            sound[i] += level * wave;
            level *= keep;
        }
    }
    Biquad band = Biquad::BandPass(kind.noise.hz * raise * note.Shift(0), kind.noise.q);
    const size_t first = ToFrames(start), end = std::min(sound.size(), first + ToFrames(kind.noise.ring * 1.5));
    for (size_t i = first; i < end; ++i)
        sound[i] +=
            band(random.Noise()) * float(3 * kind.noise.gain * soften * Fade((i - first) / RATE, kind.noise.ring));
}

Mono Strike(const StruckKind& kind, const Note& note) {
    Random random(note.seed);
    double longest = kind.noise.ring;
    for (const Mode& mode : kind.modes) longest = std::max(longest, mode.ring);
    Mono sound(ToFrames(kind.scatter + longest * 1.3));
    for (int s = 0; s < kind.hits; ++s) StrikeOnce(sound, kind, note, s ? random.Between(0, kind.scatter) : 0, random);
    for (size_t i = 0; i < 40 && i < sound.size(); ++i) sound[i] *= float(i) / 40;  // no click before the hit
    return sound;
}

}  // namespace

Instrument StruckInstrument(const std::string& name) {
    const auto kind = STRUCK_KINDS.find(name);
    if (kind == STRUCK_KINDS.end()) return {};
    return [&kind = kind->second](const Note& note) { return Strike(kind, note); };
}

}  // namespace soundkit
