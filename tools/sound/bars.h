// Turns the written bars of one part into events.
#pragma once

#include "tools/sound/score.h"

namespace soundkit {

class BarWriter {
public:
    BarWriter(const Score& score, Part& part) : score_(score), part_(part) {}

    // Adds a bar that starts at `beat` and is played `louder` dB louder than written.
    void Write(const std::string& bar, double beat, double louder);

    // Gives the events their dynamics; to be called last, since a swell leads to a level that comes later.
    void Finish();

private:
    struct Level {
        double beat, force;
        bool swell;  // moves on towards the next level
    };

    void Share(const std::string& text, double beat, double length);
    void Token(const std::string& token, double beat, double length);
    void Strike(const std::string& token, double beat, double length);
    void CarryOn(const std::string& pitch, bool slide, double beat, double length);
    void Hold(double end);
    void SetLevel(const std::string& mark, double beat);
    double Force(double beat) const;
    double Pitch(const std::string& name, double beat) const;
    bool Slurs(const std::string& token, double beat) const;

    const Score& score_;
    Part& part_;
    std::vector<Level> levels_;
    double louder_ = 0;
    size_t sounding_ = 0;  // the latest events, which a hold makes longer
};

}  // namespace soundkit
