// Voices: a buzzing throat through moving vowels, alone for shouts, by the dozen for crowds.
#include <array>
#include <map>

#include "tools/sound/instruments.h"

namespace soundkit {

namespace {

using Vowel = std::array<double, 3>;  // the three formants that make it, in Hz
constexpr Vowel I = {310, 2200, 2900}, E = {480, 1900, 2600}, A = {780, 1250, 2600}, O = {500, 880, 2500},
                U = {340, 1150, 2300};

struct VoiceKind {
    int people;
    double scatter;              // seconds by which they miss the common start
    double low, high;            // pitches of their voices, in semitones from the written note
    std::vector<Vowel> vowels;   // spoken one after the other over the length of the note
    std::vector<double> melody;  // semitones, likewise
    double breath;
    double claps = 0;       // hands a second
    bool babbling = false;  // everyone says something else, over and over
};

const std::map<std::string, VoiceKind> VOICE_KINDS = {
    {"yo",
     {.people = 4,
      .scatter = 0.025,
      .low = -3,
      .high = 4,
      .vowels = {I, O, O},
      .melody = {0, 5, 4, -2},
      .breath = 0.25}},
    {"ho",
     {.people = 4, .scatter = 0.025, .low = -4, .high = 3, .vowels = {O, O}, .melody = {2, 1, -3}, .breath = 0.35}},
    {"hai",
     {.people = 4, .scatter = 0.02, .low = -2, .high = 5, .vowels = {A, A, I}, .melody = {1, 3, 1}, .breath = 0.3}},
    {"cheer",
     {.people = 34,
      .scatter = 0.25,
      .low = -3,
      .high = 14,
      .vowels = {U, A, A, A},
      .melody = {-4, 4, 5, 3, -2},
      .breath = 0.5,
      .claps = 30}},
    {"groan",
     {.people = 26,
      .scatter = 0.25,
      .low = -6,
      .high = 8,
      .vowels = {A, O, O, U},
      .melody = {3, 2, -2, -6},
      .breath = 0.5}},
    {"murmur",
     {.people = 26,
      .scatter = 0.3,
      .low = -7,
      .high = 9,
      .vowels = {A, O, E, U, I},
      .melody = {0, 2, -1, 1, -3},
      .breath = 0.4,
      .babbling = true}},
};

template <class Shape>
auto Along(const std::vector<Shape>& shapes, double part) {
    const double place = std::clamp(part, 0.0, 0.999) * double(shapes.size() - 1);
    return std::pair(size_t(place), place - std::floor(place));
}

struct Word {
    double start, seconds, pitch;
    const std::vector<Vowel>& vowels;
    float gain;
};

void Speak(Mono& sound, const VoiceKind& kind, const Note& note, const Word& word, Random& random) {
    const auto& [start, seconds, pitch, vowels, gain] = word;
    static const Wave throat = [] {
        std::vector<float> harmonics;
        for (int h = 1; h <= 22; ++h) harmonics.push_back(float(1 / std::pow(h, 0.8)));
        return Wave(harmonics, 700);
    }();
    const double size = random.Between(0.95, 1.12), tremble = random.Between(4.5, 6.5),
                 attack = std::min(0.05, seconds / 4);
    std::array<MovingBand, 3> formants;
    const std::array<float, 3> weights = {1.0f, 0.55f, 0.22f};
    double turns = random.Between(0, 1), step = 0, level = 0;
    const size_t first = ToFrames(start), end = std::min(sound.size(), first + ToFrames(seconds));
    for (size_t i = first; i < end; ++i) {
        const double time = (i - first) / RATE, part = time / seconds;
        if ((i - first) % CONTROL_STEP == 0) {
            const auto [m, mixM] = Along(kind.melody, part);
            const double bend = kind.melody[m] + (kind.melody[m + 1] - kind.melody[m]) * mixM;
            step = ToHz(note.pitch.At(0) + pitch + bend + 0.25 * TurnSine(time * tremble)) / RATE;
            const auto [v, mixV] = Along(vowels, part);
            const double glide = Ease(mixV, 0.7);
            for (int f = 0; f < 3; ++f)
                formants[f].Tune((vowels[v][f] + (vowels[v + 1][f] - vowels[v][f]) * glide) * size, 5 + 2 * f);
            level = Ease(time, attack) * (1 - Ease(part - 0.55, 0.45));
        }
        turns += step;
        const float source = throat.At(turns) + float(kind.breath) * random.Noise();
        float voice = 0;
        for (int f = 0; f < 3; ++f) voice += weights[f] * formants[f](source);
        sound[i] += gain * float(level) * voice;
    }
}

void Clap(Mono& sound, double start, Random& random) {
    Biquad palm = Biquad::BandPass(random.Between(900, 2200), 1.4);
    const float gain = float(random.Between(0.3, 1.0));
    const size_t first = ToFrames(start), end = std::min(sound.size(), first + ToFrames(0.05));
    for (size_t i = first; i < end; ++i)
        sound[i] += gain * palm(random.Noise()) * float(Fade((i - first) / RATE, 0.035));
}

Mono Call(const VoiceKind& kind, const Note& note) {
    Random random(note.seed);
    Mono sound(ToFrames(note.seconds + kind.scatter + 0.05));
    for (int p = 0; p < kind.people; ++p) {
        const double pitch = random.Between(kind.low, kind.high), start = random.Between(0, kind.scatter);
        const float gain = float(random.Between(0.5, 1.0) / std::sqrt(kind.people));
        if (!kind.babbling) {
            const double seconds = note.seconds * random.Between(0.85, 1);
            Speak(sound, kind, note, {start, seconds, pitch, kind.vowels, gain}, random);
            continue;
        }
        for (double time = start; time < note.seconds;) {
            std::vector<Vowel> vowels;
            for (int s = 0; s < 3; ++s)
                vowels.push_back(kind.vowels[size_t(random.Between(0, double(kind.vowels.size())))]);
            const double length = std::min(random.Between(0.16, 0.5), note.seconds + kind.scatter - time);
            if (length > 0.08)
                Speak(sound, kind, note, {time, length, pitch + random.Between(-2, 2), vowels, gain}, random);
            time += length + (random.Between(0, 1) < 0.25 ? random.Between(0.1, 0.6) : 0.02);
        }
    }
    for (int c = 0; c < kind.claps * note.seconds; ++c) Clap(sound, random.Between(0.15, 0.9) * note.seconds, random);
    return sound;
}

}  // namespace

Instrument VoiceInstrument(const std::string& name) {
    const auto kind = VOICE_KINDS.find(name);
    if (kind == VOICE_KINDS.end()) return {};
    return [&kind = kind->second](const Note& note) { return Call(kind, note); };
}

}  // namespace soundkit
