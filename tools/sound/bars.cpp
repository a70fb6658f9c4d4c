#include "tools/sound/bars.h"

#include <map>
#include <stdexcept>

#include "tools/sound/words.h"

namespace soundkit {

namespace {

constexpr double BROKEN_CHORD = 0.035;  // seconds between its notes

const std::map<std::string, double> DYNAMICS = {{"pp", 0.35}, {"p", 0.45}, {"mp", 0.55},
                                                {"mf", 0.65}, {"f", 0.78}, {"ff", 0.92}};

// Like words(), but keeps a bracketed group in one piece.
std::vector<std::string> Tokens(const std::string& bar) {
    std::vector<std::string> found;
    long depth = 0;
    for (const std::string& word : SplitWords(bar)) {
        if (depth > 0) found.back() += " " + word;
        else found.push_back(word);
        depth += std::ranges::count(word, '[') - std::ranges::count(word, ']');
    }
    return found;
}

}  // namespace

void BarWriter::Write(const std::string& bar, double beat, double louder) {
    louder_ = louder / FORCE_RANGE;
    Share(bar, beat, score_.meter);
}

// The tokens of a bar or group share its time equally; dynamics take none.
void BarWriter::Share(const std::string& text, double beat, double length) {
    std::vector<std::string> timed;
    std::vector<std::pair<std::string, size_t>> marks;  // and the token before which they stand
    for (const std::string& token : Tokens(text)) {
        if (DYNAMICS.contains(token) || token == "<" || token == ">") marks.emplace_back(token, timed.size());
        else timed.push_back(token);
    }
    const size_t count = timed.size();
    if (count == 0 || (48 % count && 32 % count))
        throw std::runtime_error(std::to_string(count) + " tokens cannot share a bar");
    const double step = length / double(count);
    for (const auto& [mark, place] : marks) SetLevel(mark, beat + step * double(place));
    for (size_t i = 0; i < count; ++i) Token(timed[i], beat + step * double(i), step);
}

void BarWriter::Token(const std::string& token, double beat, double length) {
    if (token[0] == '[') Share(token.substr(1, token.size() - 2), beat, length);
    else if (token == ".") sounding_ = 0;
    else if (token == "-") Hold(beat + length);
    else if (token[0] == '~' || token[0] == '/') CarryOn(token.substr(1), token[0] == '/', beat, length);
    else if (Slurs(token, beat)) CarryOn(token, false, beat, length);
    else Strike(token, beat, length);
}

void BarWriter::Strike(const std::string& token, double beat, double length) {
    const size_t end = token.find_last_not_of("!?'^_%@") + 1;
    const std::string notes = token.substr(0, end), marks = token.substr(end);
    const bool broken = notes.find(':') != std::string::npos;
    sounding_ = 0;
    for (const std::string& name : Split(notes, broken ? ':' : '+')) {
        Event event;
        event.beat = beat;
        event.length = length;
        event.path = {{0, Pitch(name, beat), false}};
        event.marks = marks;
        event.edge = name == "k";
        event.delay = broken ? BROKEN_CHORD * double(sounding_) : 0;
        event.force.points = {{beat, louder_}};  // finish() adds the dynamics
        part_.events.push_back(event);
        ++sounding_;
    }
}

// The sounding note moves to another pitch without a new attack.
void BarWriter::CarryOn(const std::string& name, bool slide, double beat, double length) {
    if (sounding_ != 1) throw std::runtime_error("a slur to " + name + " must follow a single note");
    Event& event = part_.events.back();
    event.path.push_back({beat - event.beat, Pitch(name, beat), slide});
    Hold(beat + length);
}

void BarWriter::Hold(double end) {
    for (size_t i = part_.events.size() - sounding_; i < part_.events.size(); ++i)
        part_.events[i].length = end - part_.events[i].beat;
}

bool BarWriter::Slurs(const std::string& token, double beat) const {
    const bool plain = std::isdigit(token.back()), between = beat != std::floor(beat);
    return part_.slur && plain && between && sounding_ == 1 &&
           Pitch(token, beat) != part_.events.back().path.back().pitch;
}

void BarWriter::SetLevel(const std::string& mark, double beat) {
    const auto dynamic = DYNAMICS.find(mark);
    if (dynamic == DYNAMICS.end()) levels_.push_back({beat, Force(beat), true});
    else levels_.push_back({beat, dynamic->second, false});
}

double BarWriter::Force(double beat) const {
    double now = DYNAMICS.at("mf");
    for (size_t i = 0; i < levels_.size() && levels_[i].beat <= beat + 1e-6; ++i) {
        const Level& level = levels_[i];
        now = level.force;
        if (!level.swell || i + 1 == levels_.size()) continue;
        const Level& next = levels_[i + 1];
        if (next.beat > beat) now += (next.force - now) * (beat - level.beat) / (next.beat - level.beat);
    }
    return now;
}

void BarWriter::Finish() {
    for (Event& event : part_.events) {
        const double more = event.force.points[0].value, end = event.beat + event.length - 0.001;
        event.force.points = {{event.beat, Force(event.beat) + more}};
        for (const Level& level : levels_)
            if (level.beat > event.beat && level.beat < end)
                event.force.points.push_back({level.beat, Force(level.beat) + more});
        event.force.points.push_back({end, Force(end) + more});
    }
}

double BarWriter::Pitch(const std::string& name, double beat) const {
    if (name == "x" || name == "k") return NATURAL_PITCH;
    if (!std::isdigit(name[0])) return ReadPitch(name) + part_.shift;
    const Harmony* now = nullptr;
    for (const Harmony& harmony : score_.harmony)
        if (harmony.beat <= beat + 1e-6) now = &harmony;
    if (!now) throw std::runtime_error("chord tone " + name + " without chords");
    return ChordTone(now->chord, part_.low, std::stoi(name));
}

}  // namespace soundkit
