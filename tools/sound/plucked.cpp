// Plucked strings: a travelling wave in a loop that loses its upper partials first, heard through a body.
#include <map>

#include "tools/sound/instruments.h"

namespace soundkit {

namespace {

struct StringKind {
    double ring;      // seconds for an A3 to fade away
    double loss;      // 0..0.5: how fast the upper partials die
    double pluck_at;  // where the string is plucked, as part of its length
    double pick_hz;   // hardness of the plectrum: what it excites up to here
    double buzz;      // string touching the bridge
    double slap;      // plectrum hitting skin or wood
    double slap_hz;
    double linger;  // seconds the string may sound on after its written length
    std::vector<Resonance> body;
};

const std::map<std::string, StringKind> PLUCKED_KINDS = {
    {"koto",
     {.ring = 7,
      .loss = 0.1,
      .pluck_at = 0.13,
      .pick_hz = 5200,
      .buzz = 0.03,
      .slap = 0.1,
      .slap_hz = 420,
      .linger = 0.9,
      .body = {{118, 3, 0.5}, {235, 4, 0.6}, {410, 5, 0.4}, {690, 5, 0.5}, {1150, 4, 0.5}, {2300, 3, 0.4}}}},
    {"biwa",
     {.ring = 4,
      .loss = 0.16,
      .pluck_at = 0.1,
      .pick_hz = 4200,
      .buzz = 0.25,
      .slap = 0.45,
      .slap_hz = 210,
      .linger = 0.5,
      .body = {{145, 4, 0.8}, {290, 4, 0.7}, {520, 5, 0.7}, {980, 4, 0.6}, {1900, 3, 0.5}}}},
    {"lute",
     {.ring = 3,
      .loss = 0.16,
      .pluck_at = 0.08,
      .pick_hz = 6000,
      .buzz = 0.16,
      .slap = 0.4,
      .slap_hz = 330,
      .linger = 0.15,
      .body = {{280, 3, 0.8}, {520, 4, 0.7}, {880, 4, 0.8}, {1500, 3, 0.6}, {2700, 3, 0.5}}}},
};

// A string is a delay line one period long.
class Loop {
public:
    Loop(double ring, double loss) : ring_(ring), loss_(float(loss)), line_(SIZE) {}

    void Tune(double hz) {
        delay_ = RATE / hz - loss_;
        keep_ = float(Fade(1 / hz, ring_));
    }
    float operator()(float pluck) {
        const double back = position_ - delay_;
        const int whole = int(std::floor(back));
        const float f = float(back - whole), a = At(whole - 1), b = At(whole), c = At(whole + 1), d = At(whole + 2);
        // Third-order interpolation keeps high strings in tune and bright.
        const float now = b * (1 - f * f) * (2 - f) / 2 + c * f * (1 + f) * (2 - f) / 2 -
                          a * f * (1 - f) * (2 - f) / 6 - d * f * (1 - f * f) / 6;
        const float out = keep_ * ((1 - loss_) * now + loss_ * last_);
        last_ = now;
        line_[position_ & MASK] = out + pluck;
        ++position_;
        return out;
    }

private:
    static constexpr int SIZE = 4096, MASK = SIZE - 1;
    float At(int i) const { return line_[i & MASK]; }
    double ring_, delay_ = 100;
    float loss_, keep_ = 1, last_ = 0;
    int position_ = SIZE;
    Mono line_;
};

// A plectrum pushes the string aside and lets go: a short pulse, and its opposite from the near end.
Mono PluckPulse(const StringKind& kind, const Note& note, Random& random) {
    const double period = RATE / note.Hz(0), place = kind.pluck_at * random.Between(0.85, 1.15);
    const double width = std::clamp(RATE / (kind.pick_hz * (0.45 + 0.75 * note.force)), 2.0, period / 2);
    Mono pulse(size_t(width + period * place) + 2);
    for (size_t i = 0; i < width; ++i) {
        const float push =
            float(1 - std::cos(2 * PI * (i + 0.5) / width)) / float(width) * (1 + 0.25f * random.Noise());
        pulse[i] += push;
        pulse[i + size_t(period * place)] -= 0.9f * push;
    }
    // The string gives way slowly: less force the higher the partial.
    constexpr float SOFT = 0.12f;
    float bent = 0;
    for (float& push : pulse) push = bent += SOFT * (push - bent);
    return pulse;
}

Mono Pluck(const StringKind& kind, const Note& note) {
    Random random(note.seed);
    const double ring = kind.ring * std::pow(220 / note.Hz(0), 0.4);
    const double damped = note.seconds + kind.linger;  // then the hand stops the string
    Mono sound(ToFrames(std::min(ring, damped + 0.25)));
    const Mono pulse = PluckPulse(kind, note, random);

    // A string swings in two planes, one tied closer to the body: hence the fast and the slow part of its fade.
    Loop upright(ring * 0.5, kind.loss), flat(ring, kind.loss);
    double level = 0;
    Biquad buzz_band = Biquad::HighPass(1800);
    Biquad slap_band = Biquad::BandPass(kind.slap_hz * random.Between(0.95, 1.05), 1.2);
    for (size_t i = 0; i < sound.size(); ++i) {
        const double time = i / RATE;
        if (i % CONTROL_STEP == 0) {
            const double hz = note.Hz(time) * (1 + 0.005 * note.force * std::exp(-time / 0.04));
            upright.Tune(hz * 1.0004);
            flat.Tune(hz * 0.9997);
        }
        const float push = i < pulse.size() ? pulse[i] : 0;
        const float string = 0.5f * upright(push) + 0.5f * flat(push);
        level = std::max(level * 0.9995, double(std::abs(string)));
        const float rattle = buzz_band(std::tanh(3 * string / float(level + 1e-6))) * float(level * kind.buzz);
        const float slap = slap_band(random.Noise()) * float(kind.slap * note.force * 0.12 * Fade(time, 0.05));
        sound[i] = (string + rattle + slap) * float(1 - Ease(time - damped, 0.2));
    }
    AddBody(sound, kind.body);
    return sound;
}

}  // namespace

Instrument PluckedInstrument(const std::string& name) {
    const auto kind = PLUCKED_KINDS.find(name);
    if (kind == PLUCKED_KINDS.end()) return {};
    return [&kind = kind->second](const Note& note) { return Pluck(kind, note); };
}

}  // namespace soundkit
