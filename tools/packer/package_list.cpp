/*
 * Parses the text of a package list into entries for sets and images. Parse goes line by line: it
 * cuts off the comment, reads the kind, and leaves the rest of the line to ReadEntry, which hands
 * each key to a small reader. All of them take words from the same stream, so each must consume
 * exactly what belongs to its key. The first mistake ends the parsing with a SourceError for the
 * current line.
 */
#include "tools/packer/package_list.h"

#include <algorithm>
#include <sstream>

namespace pack {

namespace {

int ReadCount(std::istream& words, const std::string& key, const Place& place) {
    int count = 0;
    if (!(words >> count) || count < 1 || count > MAX_FRAMES)
        throw SourceError(place, key + " needs a number from 1 to 9999");
    return count;
}

void AddRun(std::vector<int>& frames, int first, int last) {
    for (int frame = first; frame <= last; ++frame) frames.push_back(frame);
}

std::vector<int> ReadRuns(std::istream& words, const Place& place) {
    std::string word;
    words >> word;
    // The added comma lets every run end alike. "0-3,8" becomes "0-3,8,", read as 0 to 3 and then
    // 8 alone. With no word at all, the lone comma fails as a number and is reported.
    std::istringstream runs(word + ",");
    std::vector<int> frames;
    while (runs.peek() != EOF) {
        int first = 0;
        char mark = 0;
        runs >> first >> mark;
        int last = first;
        if (mark == '-') runs >> last >> mark;
        // Each run must start above the last frame so far, which rules out duplicates and keeps
        // back() the highest, as Entry::Frames() needs. The -1 lets the first run start at 0.
        if (!runs || mark != ',' || first <= (frames.empty() ? -1 : frames.back()) || last < first ||
            last >= MAX_FRAMES)
            throw SourceError(place, "shows needs rising frames like 0-3,8");
        AddRun(frames, first, last);
    }
    return frames;
}

void ReadSize(std::istream& words, PackageList::Entry& entry, PackageList::Fit fit, const Place& place) {
    char times = 0;
    if (!(words >> entry.width >> times >> entry.height) || times != 'x' || std::min(entry.width, entry.height) < 1)
        throw SourceError(place, "a size is written like 16x16");
    entry.fit = fit;
}

PackageList::Entry ReadEntry(std::istream& words, const Place& place) {
    using enum PackageList::Fit;
    PackageList::Entry entry;
    if (!(words >> entry.number >> entry.name) || entry.number < 0) {
        throw SourceError(place, "a number and a name must follow");
    }
    for (std::string key; words >> key;) {
        // The assignment clears the default {0} before the run is added, or frame 0 would be there
        // twice. `frames 3` gives 0, 1, 2. If `frames` and `shows` both appear, the later one
        // counts.
        if (key == "frames") AddRun(entry.shown = {}, 0, ReadCount(words, key, place) - 1);
        else if (key == "shows") entry.shown = ReadRuns(words, place);
        else if (key == "layers") entry.layers = ReadCount(words, key, place);
        else if (key == "size") ReadSize(words, entry, Any, place);
        else if (key == "exactly") ReadSize(words, entry, Exactly, place);
        else if (key == "within") ReadSize(words, entry, Within, place);
        else throw SourceError(place, "\"" + key + "\" is none of frames, shows, layers, size, exactly and within");
    }
    return entry;
}

}  // namespace

PackageList PackageList::Parse(const std::string& file, std::string_view text) {
    PackageList list;
    list.file = file;
    std::istringstream lines{std::string(text)};
    Place place{file};
    for (std::string line; std::getline(lines, line);) {
        // Counted before empty lines are skipped, so that errors name the true line.
        ++place.line;
        std::istringstream words(line.substr(0, line.find('#')));
        std::string kind;
        if (!(words >> kind)) continue;
        if (kind == "seasons") {
            list.seasons = true;
            continue;
        }
        if (kind != "set" && kind != "image") throw SourceError(place, "a line begins with set, image or seasons");
        std::vector<Entry>& entries = kind == "set" ? list.sets : list.images;
        const Entry entry = ReadEntry(words, place);
        // Compares within one kind only: a set and an image may share a number or a name.
        for (const Entry& other : entries) {
            if (other.number == entry.number || other.name == entry.name) {
                throw SourceError(place,
                                  kind + " " + std::to_string(other.number) + " " + other.name + " is there already");
            }
        }
        entries.push_back(entry);
    }
    return list;
}

}  // namespace pack
