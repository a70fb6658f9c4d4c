// A piece as written: the text files in content/sounds/, explained in docs/SOUND.md.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "tools/sound/dsp.h"
#include "tools/sound/harmony.h"

namespace soundkit {

constexpr int NATURAL_PITCH = 60;   // of drums and noises: middle C
constexpr double FORCE_RANGE = 28;  // dB between the force 0 and 1

// One sound to play. Times are in beats.
struct Event {
    struct Step {
        double beat;   // after the start of the event
        double pitch;  // reached at that beat,
        bool slide;    // on the way since the last step, or else quickly
    };
    double beat = 0, length = 0;
    std::vector<Step> path;
    std::string marks;  // ornaments, as written after the note
    bool edge = false;  // `k` for drums
    double delay = 0;   // seconds, for broken chords
    Curve force;        // from the dynamics, 0..1 over the beats of the score
};

struct Part {
    std::string name, instrument;
    std::string plays;                // whose bars it plays; its own by default
    std::vector<std::string> within;  // the only sections in which it plays; all by default
    double level = 0;                 // dB: loudness against the other parts
    double pan = 0;                   // -1 left .. 1 right
    double spread = 0;                // how far single notes scatter to both sides
    double room = 0.25;               // how much of it the room answers
    double cut = 0;                   // Hz: takes away what lies below
    double loose = 0.006;             // seconds by which a player misses the beat
    double shift = 0;                 // semitones above the written notes
    int low = 48;                     // where the counting of chord tones starts
    bool lead = false;                // carries the melody: the mixer keeps it above the others
    bool slur = false;                // binds notes between the beats to those before
    bool wide = false;                // played twice, left and right
    std::vector<Event> events;
};

struct Harmony {
    double beat;
    Chord chord;
};

struct Score {
    std::string name;
    double tempo = 120;     // beats a minute
    double meter = 4;       // beats a bar
    double swing = 0;       // 0 even .. 1 the second half of a beat comes two thirds in
    double loudness = -16;  // LUFS; without a loop, that of the loudest moment
    double room = 1.3;      // seconds the room rings
    double length = 0;      // seconds after which a sound must be over; 0 lets it ring out
    double beats = 0;       // length as written
    bool loop = false;
    std::vector<int> mode;  // pitch classes of the scale
    std::vector<Part> parts;
    std::vector<Harmony> harmony;

    double Seconds(double beat) const;  // when a beat comes
};

// Throws std::runtime_error that names the place at fault.
Score ReadScore(const std::filesystem::path& file);

}  // namespace soundkit
