// Tones that last while they are blown, bowed or held: flute, reeds, horn, fiddle, and the modern bass and pad.
#include <map>

#include "tools/sound/instruments.h"

namespace soundkit {

namespace {

struct SustainedKind {
    std::vector<float> soft, loud;       // harmonics when played gently and strongly
    double attack, release;              // seconds
    double sag = 0, sag_time = 1;        // part of the strength lost while a note is held, and in what time
    double vibrato = 0, vibrato_hz = 5;  // semitones; it sets in once the note has settled
    double breath = 0;                   // noise around the tone
    int voices = 1;                      // copies that colour the first,
    double detune = 0;                   // this many semitones apart
    std::vector<Resonance> body = {};
};

// Harmonics that fall by `slope` dB an octave.
std::vector<float> Falling(double slope, int count) {
    std::vector<float> harmonics;
    for (int h = 1; h <= count; ++h) harmonics.push_back(float(std::pow(h, -slope / 6.02)));
    return harmonics;
}

const std::map<std::string, SustainedKind> SUSTAINED_KINDS = {
    {"flute",
     {.soft = {1, 0.3f, 0.16f, 0.05f},
      .loud = {1, 0.6f, 0.36f, 0.2f, 0.12f, 0.07f, 0.04f},
      .attack = 0.045,
      .release = 0.1,
      .sag = 0.35,
      .sag_time = 0.5,
      .vibrato = 0.28,
      .vibrato_hz = 5.3,
      .breath = 0.3,
      .body = {{1500, 1.5, 0.2}}}},
    {"shakuhachi",
     {.soft = {1, 0.2f, 0.12f, 0.03f},
      .loud = {1, 0.45f, 0.42f, 0.16f, 0.1f, 0.04f},
      .attack = 0.09,
      .release = 0.16,
      .sag = 0.25,
      .sag_time = 0.8,
      .vibrato = 0.4,
      .vibrato_hz = 4.7,
      .breath = 0.55,
      .body = {{900, 1.5, 0.2}}}},
    {"sho",
     {.soft = {0.7f, 0.6f, 0.7f, 0.5f, 0.4f, 0.3f, 0.16f, 0.12f},
      .loud = {0.7f, 0.7f, 0.8f, 0.6f, 0.5f, 0.4f, 0.25f, 0.2f, 0.1f},
      .attack = 0.28,
      .release = 0.35,
      .vibrato = 0.03,
      .vibrato_hz = 3.1,
      .breath = 0.05,
      .voices = 2,
      .detune = 0.05,
      .body = {{1700, 2, 0.3}}}},
    {"fiddle",
     {.soft = Falling(9, 14),
      .loud = Falling(7, 18),
      .attack = 0.07,
      .release = 0.12,
      .sag = 0.05,
      .vibrato = 0.25,
      .vibrato_hz = 5.6,
      .breath = 0.06,
      .voices = 2,
      .detune = 0.05,
      .body = {{310, 3, 0.9}, {620, 3, 0.7}, {1150, 3, 0.6}, {2500, 2, 0.3}}}},
    {"horn",
     {.soft = Falling(11, 10),
      .loud = Falling(6.5, 16),
      .attack = 0.07,
      .release = 0.16,
      .sag = 0.1,
      .sag_time = 0.4,
      .vibrato = 0.16,
      .vibrato_hz = 4.8,
      .breath = 0.1,
      .voices = 2,
      .detune = 0.07,
      .body = {{420, 2, 0.8}, {800, 2, 0.5}}}},
    {"strings",
     {.soft = Falling(8, 14),
      .loud = Falling(6.5, 18),
      .attack = 0.11,
      .release = 0.28,
      .sag = 0.05,
      .vibrato = 0.13,
      .vibrato_hz = 5.4,
      .breath = 0.04,
      .voices = 4,
      .detune = 0.18,
      .body = {{450, 2, 0.5}, {1100, 2, 0.4}}}},
    {"pad",
     {.soft = Falling(10, 10),
      .loud = Falling(8, 14),
      .attack = 0.3,
      .release = 0.55,
      .vibrato = 0.05,
      .vibrato_hz = 3.7,
      .breath = 0.02,
      .voices = 4,
      .detune = 0.16}},
    {"bass",
     {.soft = {1, 0.55f, 0.38f, 0.22f, 0.12f, 0.06f},
      .loud = {1, 0.8f, 0.62f, 0.42f, 0.27f, 0.17f, 0.1f, 0.06f},
      .attack = 0.008,
      .release = 0.07,
      .sag = 0.55,
      .sag_time = 0.35,
      .vibrato = 0.02}},
};

Mono Sustain(const SustainedKind& kind, const Note& note) {
    Random random(note.seed);
    const double highest =
        ToHz(std::max_element(note.pitch.points.begin(), note.pitch.points.end(), [](auto& a, auto& b) {
                 return a.value < b.value;
             })->value);
    const Wave soft(kind.soft, highest), loud(kind.loud, highest);
    const double attack = kind.attack * (1.4 - 0.6 * note.force);
    const double held = std::max(note.seconds, attack * 0.8);
    Mono sound(ToFrames(held + kind.release));

    // One voice leads and the others colour it, so that they never cancel each other.
    std::vector<double> turns(kind.voices), step(kind.voices), offset(kind.voices);
    const float others = 0.35f, share = 1 / (1 + others * float(kind.voices - 1));
    for (int v = 1; v < kind.voices; ++v) {
        turns[v] = random.Between(0, 1);
        offset[v] = kind.detune * (v % 2 ? 0.5 : -0.5) * (1 + 0.3 * double(v)) * random.Between(0.8, 1.2);
    }
    const double waver = random.Between(0.92, 1.08), drift = random.Between(-0.03, 0.03);
    double vibrato_turns = random.Between(0, 1), last_pitch = note.pitch.At(0);
    double strength = 0, breath_level = 0;
    float blend = 0;
    MovingBand at_pitch, above;
    for (size_t i = 0; i < sound.size(); ++i) {
        if (i % CONTROL_STEP == 0) {
            const double time = i / RATE, pitch = note.pitch.At(time);
            const double settled = Ease(time - 0.18, 0.5);
            vibrato_turns += kind.vibrato_hz * waver * CONTROL_STEP / RATE;
            const double swing = TurnSine(vibrato_turns) * settled;
            const double scoop = -0.25 * std::exp(-time / (attack * 0.6)) * (kind.breath > 0.2);
            for (int v = 0; v < kind.voices; ++v)
                step[v] = ToHz(pitch + offset[v] + drift * settled + scoop + kind.vibrato * swing * 0.5) / RATE;
            const double moving = std::min(1.0, std::abs(pitch - last_pitch) * 2);  // fingers changing
            last_pitch = pitch;
            const double sag = 1 - kind.sag * (1 - std::exp(-time / kind.sag_time));
            strength = Ease(time, attack) * sag * (1 - Ease(time - held, kind.release)) *
                       (1 + 0.25 * kind.vibrato * swing) * (1 - 0.35 * moving);
            breath_level = kind.breath * (0.12 + 0.5 * std::exp(-time / 0.05) + 0.25 * moving) * strength;
            blend = float(std::clamp(note.force * strength * 1.1, 0.0, 1.0));
            at_pitch.Tune(ToHz(pitch), 6);
            above.Tune(std::min(9000.0, 3.2 * ToHz(pitch)), 1.2);
        }
        float tone = 0;
        for (int v = 0; v < kind.voices; ++v) {
            turns[v] += step[v];
            tone += (v ? others : 1) * ((1 - blend) * soft.At(turns[v]) + blend * loud.At(turns[v]));
        }
        sound[i] = tone * share * float(strength);
        if (kind.breath > 0) {
            const float air = random.Noise();
            sound[i] += float(breath_level) * (1.6f * at_pitch(air) + 0.5f * above(air));
        }
    }
    AddBody(sound, kind.body);
    return sound;
}

}  // namespace

Instrument SustainedInstrument(const std::string& name) {
    const auto kind = SUSTAINED_KINDS.find(name);
    if (kind == SUSTAINED_KINDS.end()) return {};
    return [&kind = kind->second](const Note& note) { return Sustain(kind, note); };
}

}  // namespace soundkit
