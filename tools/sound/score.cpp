#include "tools/sound/score.h"

#include <fstream>
#include <map>
#include <stdexcept>

#include "tools/sound/bars.h"
#include "tools/sound/words.h"

namespace soundkit {

namespace {

using Bars = std::vector<std::string>;
using Words = std::vector<std::string>;

struct Section {
    std::map<std::string, Bars> parts;  // "chords" holds the harmony
    double louder = 0;                  // dB against what is written
};

const std::map<std::string, double Score::*> SCORE_NUMBERS = {{"tempo", &Score::tempo}, {"meter", &Score::meter},
                                                              {"swing", &Score::swing}, {"loudness", &Score::loudness},
                                                              {"room", &Score::room},   {"length", &Score::length}};
const std::map<std::string, double Part::*> PART_NUMBERS = {
    {"level", &Part::level}, {"pan", &Part::pan},     {"spread", &Part::spread}, {"room", &Part::room},
    {"cut", &Part::cut},     {"loose", &Part::loose}, {"shift", &Part::shift}};
const std::map<std::string, bool Part::*> PART_FLAGS = {
    {"lead", &Part::lead}, {"slur", &Part::slur}, {"wide", &Part::wide}};

// Collects what a score and the files it includes say.
class Reader {
public:
    Score score;
    std::map<std::string, Section> sections;
    Words form = {"main"};

    void ReadFile(const std::filesystem::path& file) {
        std::ifstream stream(file);
        if (!stream) throw std::runtime_error("cannot read " + file.string());
        int number = 0;
        for (std::string line; std::getline(stream, line);) {
            ++number;
            line = (" " + line).substr(0, (" " + line).find(" # "));
            const Words word = SplitWords(line);
            if (word.empty()) continue;
            if (word[0] == "include") {
                ReadFile(file.parent_path() / word.at(1));
                continue;
            }
            try {
                const size_t bar = line.find('|');
                if (bar == std::string::npos) ReadSetting(word);
                else AddBars(SplitWords(line.substr(0, bar)), line.substr(bar + 1));
            } catch (const std::exception& error) {
                throw std::runtime_error(file.filename().string() + ", line " + std::to_string(number) + ": " +
                                         error.what());
            }
        }
    }

private:
    void ReadSetting(const Words& word) {
        const std::string& key = word[0];
        if (const auto number = SCORE_NUMBERS.find(key); number != SCORE_NUMBERS.end())
            score.*number->second = std::stod(word.at(1));
        else if (key == "loop") score.loop = true;
        else if (key == "form") form.assign(word.begin() + 1, word.end());
        else if (key == "mode") ReadMode(word);
        else if (key == "part") ReadPart(word);
        else if (key == "section") StartSection(word);
        else throw std::runtime_error("unknown word " + key);
    }

    void ReadMode(const Words& word) {
        score.mode.clear();
        for (size_t i = 1; i < word.size(); ++i) score.mode.push_back(ReadPitch(word[i] + "4") % 12);
    }

    void ReadPart(const Words& word) {
        Part part;
        part.name = part.plays = word.at(1);
        part.instrument = word.at(2);
        for (size_t i = 3; i < word.size(); ++i) {
            const std::string& key = word[i];
            if (const auto flag = PART_FLAGS.find(key); flag != PART_FLAGS.end()) part.*flag->second = true;
            else if (const auto number = PART_NUMBERS.find(key); number != PART_NUMBERS.end())
                part.*number->second = std::stod(word.at(++i));
            else if (key == "low") part.low = ReadPitch(word.at(++i));
            else if (key == "plays") part.plays = word.at(++i);
            else if (key == "in") part.within = Split(word.at(++i), ',');
            else throw std::runtime_error("unknown setting " + key);
        }
        score.parts.push_back(part);
    }

    void StartSection(const Words& word) {
        Section section;
        for (size_t i = 2; i < word.size(); i += 2) {
            if (word[i] == "like") section = sections.at(word.at(i + 1));
            else if (word[i] == "louder") section.louder = std::stod(word.at(i + 1));
            else throw std::runtime_error("unknown word " + word[i]);
        }
        current_ = word.at(1);
        sections[current_] = section;
        rewritten_.clear();
    }

    // "tune | a | b |" replaces what the section copied; "tune 7 | c |" changes bars from the 7th on.
    void AddBars(const Words& head, const std::string& text) {
        Bars& bars = sections[current_].parts[head.at(0)];
        size_t place = bars.size();
        if (head.size() > 1) {
            place = std::stoul(head[1]) - 1;
        } else if (std::ranges::find(rewritten_, head[0]) == rewritten_.end()) {
            rewritten_.push_back(head[0]);
            bars.clear();
            place = 0;
        }
        const size_t pattern = bars.size();
        for (std::string bar : Split(text, '|')) {
            const Words word = SplitWords(bar);
            if (word.empty()) continue;
            while (bars.size() <= place) bars.push_back(pattern ? bars[bars.size() % pattern] : ".");
            if (word[0] == "=") bar = bars.at(place - 1);  // the same again
            bars[place++] = bar;
        }
    }

    std::string current_ = "main";
    Words rewritten_;  // parts that the current section has written anew
};

size_t BarCount(const Section& section) {
    if (section.parts.contains("chords")) return section.parts.at("chords").size();
    size_t most = 0;
    for (const auto& [part, bars] : section.parts) most = std::max(most, bars.size());
    return most;
}

void AddHarmony(Score& score, const Section& section) {
    if (!section.parts.contains("chords")) return;
    double start = score.beats;
    for (const std::string& bar : section.parts.at("chords")) {
        const Words chords = SplitWords(bar);
        for (size_t c = 0; c < chords.size(); ++c)
            score.harmony.push_back({start + score.meter * double(c) / double(chords.size()), ReadChord(chords[c])});
        start += score.meter;
    }
}

void WritePart(const Score& score, Part& part, const Reader& text) {
    BarWriter writer(score, part);
    double beat = 0;
    for (const std::string& name : text.form) {
        const Section& section = text.sections.at(name);
        const auto bars = section.parts.find(part.plays);
        const bool silent = bars == section.parts.end() ||
                            (!part.within.empty() && std::ranges::find(part.within, name) == part.within.end());
        for (size_t b = 0; b < BarCount(section); ++b, beat += score.meter) try {
                // A pattern shorter than its section starts over.
                writer.Write(silent ? "." : bars->second[b % bars->second.size()], beat, section.louder);
            } catch (const std::exception& error) {
                throw std::runtime_error("section " + name + ", bar " + std::to_string(b + 1) + ", part " + part.name +
                                         ": " + error.what());
            }
    }
    writer.Finish();
}

}  // namespace

double Score::Seconds(double beat) const {
    const double whole = std::floor(beat), part = beat - whole, middle = 0.5 + swing / 6;
    const double swung = part < 0.5 ? part * 2 * middle : middle + (part - 0.5) * 2 * (1 - middle);
    return (whole + swung) * 60 / tempo;
}

Score ReadScore(const std::filesystem::path& file) {
    Reader text;
    text.ReadFile(file);
    Score score = text.score;
    score.name = file.stem().string();
    for (const std::string& name : text.form) {
        if (!text.sections.contains(name)) throw std::runtime_error("no section " + name);
        const Section& section = text.sections.at(name);
        AddHarmony(score, section);
        score.beats += score.meter * double(BarCount(section));
    }
    for (Part& part : score.parts) WritePart(score, part, text);
    return score;
}

}  // namespace soundkit
