// What a score can play: every instrument turns one note into sound.
#pragma once

#include <functional>
#include <string>

#include "tools/sound/dsp.h"

namespace soundkit {

struct Note {
    Curve pitch;         // in semitones; 60 is middle C, the natural pitch of drums and noises
    double seconds = 0;  // written length; the sound may ring on
    double force = 0.7;  // 0..1: how hard it is played
    bool edge = false;   // drums: struck on the rim or damped by the hand
    uint32_t seed = 1;   // varies the sound a little from note to note

    double Hz(double time) const { return ToHz(pitch.At(time)); }
    // How far the note lies from the natural pitch of a drum or noise, as a factor.
    double Shift(double time) const { return std::exp2((pitch.At(time) - 60) / 12); }
};

using Instrument = std::function<Mono(const Note&)>;

// Throws std::runtime_error for an unknown name.
const Instrument& FindInstrument(const std::string& name);

// The families; each knows its instruments by name and returns nothing for a stranger.
Instrument PluckedInstrument(const std::string& name);
Instrument StruckInstrument(const std::string& name);
Instrument SustainedInstrument(const std::string& name);
Instrument VoiceInstrument(const std::string& name);
Instrument NoiseInstrument(const std::string& name);

}  // namespace soundkit
