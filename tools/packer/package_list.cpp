#include "tools/packer/package_list.h"

#include <algorithm>
#include <sstream>

namespace pack {

namespace {

PackageList::Entry ReadEntry(std::istringstream& words, const Place& place) {
    PackageList::Entry entry;
    if (!(words >> entry.number >> entry.name) || entry.number < 0) {
        throw SourceError(place, "a number and a name must follow");
    }
    for (std::string key; words >> key;) {
        char times = 'x';
        if (key == "frames") words >> entry.frames;
        else if (key == "layers") words >> entry.layers;
        else if (key == "size") words >> entry.width >> times >> entry.height;
        else throw SourceError(place, "\"" + key + "\" is none of frames, layers and size");
        if (!words || times != 'x' || std::min({entry.frames, entry.layers, entry.width, entry.height}) < 1) {
            throw SourceError(place, key == "size" ? "a size is written like 16x16" : key + " needs a number above 0");
        }
    }
    return entry;
}

}  // namespace

PackageList PackageList::Parse(const std::string& file, std::string_view text) {
    PackageList list;
    std::istringstream lines{std::string(text)};
    Place place{file};
    for (std::string line; std::getline(lines, line);) {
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
