// From a score to finished sound.
#pragma once

#include "tools/sound/dsp.h"
#include "tools/sound/score.h"

namespace soundkit {

struct Stereo {
    explicit Stereo(size_t frames = 0) : left(frames), right(frames) {}
    size_t Frames() const { return left.size(); }
    void Resize(size_t frames) { left.resize(frames), right.resize(frames); }
    void Scale(double gain) {
        for (Mono* side : {&left, &right})
            for (float& frame : *side) frame *= float(gain);
    }
    Mono left, right;
};

// Plays one part as people would: a little early or late, never twice the same.
Stereo Perform(const Score& score, const Part& part);

// Balances the parts, puts them into a room and masters the whole.
// Tracks, if given, receives every part as it sits in the mix, without the room.
Stereo Mix(const Score& score, std::vector<Stereo>* tracks = nullptr);

struct Loudness {
    double whole;    // LUFS, integrated and gated as in ITU-R BS.1770
    double loudest;  // LUFS of the loudest 400 ms
};
Loudness Measure(const Stereo& sound);

// Power in blocks of 100 ms, weighted like the ear.
std::vector<double> Powers(const Stereo& sound);

// Adds the answer of a room that rings for so many seconds.
void AddRoom(Stereo& sound, const Stereo& send, double seconds);

// Brings a sound to its loudness, holds its peaks, and closes the loop or trims the end.
void Master(Stereo& sound, const Score& score);

}  // namespace soundkit
