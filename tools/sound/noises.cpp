// Air and fire: noise in a band that follows the written pitch.
#include <map>

#include "tools/sound/instruments.h"

namespace soundkit {

namespace {

struct NoiseKind {
    double hz, q;                        // centre of the band at middle C, and how narrow it is
    double attack, release;              // seconds
    double fall = 0;                     // seconds in which it fades by itself; 0 while it is held
    double flutter = 0, flutter_hz = 1;  // unsteadiness
    double drive = 0;                    // roughness
};

const std::map<std::string, NoiseKind> KINDS = {
    {"wind", {.hz = 620, .q = 2.2, .attack = 0.25, .release = 0.4, .flutter = 0.5, .flutter_hz = 1.3}},
    {"whoosh", {.hz = 1300, .q = 1.3, .attack = 0.05, .release = 0.1, .flutter = 0.1, .flutter_hz = 9}},
    {"puff", {.hz = 900, .q = 0.6, .attack = 0.012, .release = 0.12, .fall = 0.35, .flutter = 0.2, .flutter_hz = 14}},
    {"blast",
     {.hz = 330, .q = 0.5, .attack = 0.004, .release = 0.3, .fall = 1.9, .flutter = 0.5, .flutter_hz = 21, .drive = 4}},
    {"shaker", {.hz = 6200, .q = 0.8, .attack = 0.012, .release = 0.03, .fall = 0.09}},
    {"brush", {.hz = 2600, .q = 0.5, .attack = 0.003, .release = 0.04, .fall = 0.16}},
};

Mono Blow(const NoiseKind& kind, const Note& note) {
    Random random(note.seed);
    const double held = kind.fall > 0 ? kind.fall : note.seconds;
    Mono sound(ToFrames(held + kind.release));
    MovingBand band;
    double level = 0, wobble = 0, target = 0;
    for (size_t i = 0; i < sound.size(); ++i) {
        if (i % CONTROL_STEP == 0) {
            const double time = i / RATE;
            if (random.Between(0, 1) < kind.flutter_hz * 2 * CONTROL_STEP / RATE) target = random.Noise();
            wobble += (target - wobble) * std::min(1.0, 5 * kind.flutter_hz * CONTROL_STEP / RATE);
            band.Tune(kind.hz * note.Shift(time) * std::exp2(0.4 * wobble * kind.flutter), kind.q);
            level = Ease(time, kind.attack) * (1 - Ease(time - held, kind.release)) * (1 + kind.flutter * wobble);
            if (kind.fall > 0) level *= Fade(time, kind.fall);
        }
        const float air = band(random.Noise()) * float(level);
        sound[i] = kind.drive > 0 ? std::tanh(air * float(kind.drive)) : air;
    }
    return sound;
}

}  // namespace

Instrument NoiseInstrument(const std::string& name) {
    const auto kind = KINDS.find(name);
    if (kind == KINDS.end()) return {};
    return [&kind = kind->second](const Note& note) { return Blow(kind, note); };
}

}  // namespace soundkit
