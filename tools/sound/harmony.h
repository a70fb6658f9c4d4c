// Names of pitches and chords.
#pragma once

#include <string>
#include <vector>

namespace soundkit {

struct Chord {
    std::string name;
    int bass = 0;            // pitch class of the lowest note, 0 is C
    std::vector<int> tones;  // pitch classes
};

// "d5", "f#4", "bb3" as semitones (60 is middle C). Throws std::runtime_error if it is no pitch.
int ReadPitch(const std::string& text);

// "D", "Bm7", "A7sus4", "G/B".
Chord ReadChord(const std::string& text);

// Counts chord tones upwards from `low`: 1 is the first at or above it; 0 is the bass note there.
int ChordTone(const Chord& chord, int low, int count);

// The next tone of the mode (pitch classes) above or below a pitch.
int Neighbour(const std::vector<int>& mode, int pitch, int direction);

}  // namespace soundkit
