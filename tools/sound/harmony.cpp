#include "tools/sound/harmony.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <stdexcept>

namespace soundkit {

namespace {

const std::map<std::string, std::vector<int>> QUALITIES = {
    {"", {0, 4, 7}},         {"m", {0, 3, 7}},         {"5", {0, 7}},
    {"6", {0, 4, 7, 9}},     {"7", {0, 4, 7, 10}},     {"M7", {0, 4, 7, 11}},
    {"m7", {0, 3, 7, 10}},   {"m6", {0, 3, 7, 9}},     {"sus4", {0, 5, 7}},
    {"sus2", {0, 2, 7}},     {"7sus4", {0, 5, 7, 10}}, {"add9", {0, 2, 4, 7}},
    {"madd9", {0, 2, 3, 7}}, {"dim", {0, 3, 6}},       {"m7b5", {0, 3, 6, 10}},
    {"aug", {0, 4, 8}}};

// Reads a letter with its accidentals from the front of `text` as semitones above C.
int TakeLetter(std::string& text) {
    static const std::string letters = "c d ef g a b";  // each letter stands at its semitone
    const size_t semitone = text.empty() ? std::string::npos : letters.find(char(std::tolower(text[0])));
    if (semitone == std::string::npos || text[0] == ' ') throw std::runtime_error("no such note: " + text);
    int pitch = int(semitone);
    size_t used = 1;
    for (; used < text.size() && (text[used] == '#' || text[used] == 'b'); ++used) pitch += text[used] == '#' ? 1 : -1;
    text.erase(0, used);
    return pitch;
}

int Wrap(int pitch) { return (pitch % 12 + 12) % 12; }

}  // namespace

int ReadPitch(const std::string& text) {
    std::string rest = text;
    const int letter = TakeLetter(rest);
    if (rest.size() != 1 || !std::isdigit(rest[0])) throw std::runtime_error("no such note: " + text);
    return letter + 12 * (rest[0] - '0' + 1);
}

Chord ReadChord(const std::string& text) {
    Chord chord{text, 0, {}};
    std::string quality = text;
    const int root = TakeLetter(quality);
    chord.bass = Wrap(root);
    if (const size_t slash = quality.find('/'); slash != std::string::npos) {
        std::string bass = quality.substr(slash + 1);
        chord.bass = Wrap(TakeLetter(bass));
        quality.erase(slash);
    }
    const auto found = QUALITIES.find(quality);
    if (found == QUALITIES.end()) throw std::runtime_error("no such chord: " + text);
    for (int tone : found->second) chord.tones.push_back(Wrap(root + tone));
    return chord;
}

int ChordTone(const Chord& chord, int low, int count) {
    int pitch = low;
    if (count == 0) {
        while (Wrap(pitch) != chord.bass) ++pitch;
        return pitch;
    }
    for (;; ++pitch) {
        const bool in_chord = std::find(chord.tones.begin(), chord.tones.end(), Wrap(pitch)) != chord.tones.end();
        if (in_chord && --count == 0) return pitch;
    }
}

int Neighbour(const std::vector<int>& mode, int pitch, int direction) {
    for (int step = 1; step < 12; ++step)
        if (std::find(mode.begin(), mode.end(), Wrap(pitch + direction * step)) != mode.end())
            return pitch + direction * step;
    return pitch + 2 * direction;
}

}  // namespace soundkit
