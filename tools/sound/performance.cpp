#include "tools/sound/instruments.h"
#include "tools/sound/mixer.h"

namespace soundkit {

namespace {

constexpr double FINGER_TIME = 0.022;  // seconds a finger takes from one note to the next
constexpr double GRACE_TIME = 0.06;
constexpr double ROLL_TIME = 0.075;  // between the strokes of a roll

bool Has(const Event& event, char mark) { return event.marks.find(mark) != std::string::npos; }

// The pitch as the player leads it: grace notes, slurs, slides and presses.
Curve PitchPath(const Score& score, const Event& event) {
    Curve curve;
    const double first = event.path[0].pitch, begin = score.Seconds(event.beat);
    const int grace = Has(event, '^') ? 1 : Has(event, '_') ? -1 : 0;
    if (grace) {
        const double from = Neighbour(score.mode, int(first), grace);
        curve.points = {{0, from}, {GRACE_TIME, from}, {GRACE_TIME + FINGER_TIME * 0.7, first}};
    } else {
        curve.points = {{0, first}};
    }
    for (size_t i = 1; i < event.path.size(); ++i) {
        const Event::Step& step = event.path[i];
        const double time = std::max(score.Seconds(event.beat + step.beat) - begin, curve.points.back().time + 0.001);
        if (!step.slide) curve.points.push_back({time, curve.points.back().value});
        curve.points.push_back({time + (step.slide ? 0 : FINGER_TIME), step.pitch});
    }
    if (Has(event, '@')) {  // the left hand presses the string up a step and lets it go
        const double length = score.Seconds(event.beat + event.length) - begin;
        const double up = Neighbour(score.mode, int(first), 1);
        curve.points.insert(curve.points.end(),
                            {{length * 0.30, first}, {length * 0.42, up}, {length * 0.62, up}, {length * 0.75, first}});
    }
    return curve;
}

// Lets a sounding note grow or fade with the dynamics.
void Swell(Mono& sound, const Score& score, const Event& event) {
    const double start = event.force.At(event.beat);
    if (std::ranges::all_of(event.force.points, [&](auto& p) { return p.value == start; })) return;
    float gain = 1;
    for (size_t i = 0; i < sound.size(); ++i) {
        if (i % CONTROL_STEP == 0)
            gain = float(ToGain(FORCE_RANGE * (event.force.At(event.beat + i / RATE * score.tempo / 60) - start)));
        sound[i] *= gain;
    }
}

uint32_t SeedOf(const std::string& name) {
    uint32_t seed = 7;
    for (char letter : name) seed = seed * 31 + uint32_t(letter);
    return seed;
}

// How hard a stroke is played: as written, with the accents of the beat and the unevenness of people.
double PlayedForce(const Event& event, double beat, int stroke, Random& player) {
    double force = event.force.At(beat) + 0.03 * player.Bell();
    if (Has(event, '!')) force += 0.15;
    if (Has(event, '?')) force -= 0.18;
    force += event.beat == std::floor(event.beat) ? 0.02 : -0.02;
    if (Has(event, '%')) force -= 0.08 + 0.04 * (stroke % 2);
    return std::clamp(force, 0.15, 1.0);
}

void Add(Stereo& track, const Mono& sound, double time, double gain, double pan) {
    const double angle = (std::clamp(pan, -1.0, 1.0) + 1) * PI / 4;
    const float left = float(gain * std::cos(angle)), right = float(gain * std::sin(angle));
    const size_t start = ToFrames(time);
    if (track.Frames() < start + sound.size()) track.Resize(start + sound.size());
    for (size_t i = 0; i < sound.size(); ++i) {
        track.left[start + i] += left * sound[i];
        track.right[start + i] += right * sound[i];
    }
}

}  // namespace

Stereo Perform(const Score& score, const Part& part) {
    constexpr uint32_t OTHER_TAKE = 1'000'000;
    const Instrument& play = FindInstrument(part.instrument);
    Random player(SeedOf(part.name));
    Stereo track(ToFrames(score.Seconds(score.beats)));
    uint32_t seed = 0;
    for (const Event& event : part.events) {
        const double begin = score.Seconds(event.beat), length = score.Seconds(event.beat + event.length) - begin;
        const int strokes = Has(event, '%') ? std::max(2, int(std::lround(length / ROLL_TIME))) : 1;
        for (int stroke = 0; stroke < strokes; ++stroke) {
            const double later = double(stroke) / strokes;
            Note note;
            note.pitch = PitchPath(score, event);
            note.edge = event.edge;
            note.seconds = length / strokes * (Has(event, '\'') ? 0.45 : 0.96);
            note.force = PlayedForce(event, event.beat + later * event.length, stroke, player);
            note.seed = ++seed;
            const double time = std::max(0.0, begin + event.delay + later * length + part.loose * player.Bell());
            const double gain = ToGain(FORCE_RANGE * (note.force - 1));
            const auto place = [&](double pan) {
                Mono sound = play(note);
                if (strokes == 1) Swell(sound, score, event);
                Add(track, sound, time, gain, pan);
            };
            place(part.wide ? -0.85 : part.pan + part.spread * player.Noise());
            note.seed += OTHER_TAKE;
            if (part.wide) place(0.85);
        }
    }
    return track;
}

}  // namespace soundkit
