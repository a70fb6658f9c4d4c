/*
 * Reads and writes the text lists that number the files of a package. Arrange turns lines into a
 * vector in which the position is the index, and Merge adds the entries a list lacks from another;
 * both find the optional index before the first tab. An entry is then split at its commas by
 * Parse, and ToString writes it in the form that Parse reads.
 */
#include "library/media/resource_list.h"

#include <algorithm>
#include <charconv>
#include <set>

#include "library/io/log.h"
#include "library/language/language.h"
#include "library/types/errors.h"
#include "library/types/text.h"

namespace library {

namespace {

// The whole text must be the number: "12" passes, while "12a", an empty text or a value beyond 32
// bits throws.
int32_t ToNumber(std::string_view text) {
    int32_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) throw FormatError("no number: " + std::string(text));
    return number;
}

// The index before the tab; −1 when there is none.
int32_t GetIndex(std::string_view line) {
    const std::size_t tab = line.find('\t');
    if (tab == std::string_view::npos) return -1;
    // Trimmed because `from_chars` accepts no blanks in front and ToNumber none behind.
    const int32_t index = ToNumber(Trim(line.substr(0, tab)));
    if (index < 0 || index > ResourceList::MAX_INDEX) throw FormatError("no index: " + std::string(line));
    return index;
}

std::string GetEntry(std::string_view line) {
    const std::size_t tab = line.find('\t');
    if (tab != std::string_view::npos) line.remove_prefix(tab + 1);
    // Ends at the next tab, so further columns are ignored. A line without a tab is the entry as a
    // whole.
    return std::string(Trim(line.substr(0, line.find('\t'))));
}

std::vector<std::string> SplitEntry(const std::string& entry) {
    std::vector<std::string> parts = SplitAll(entry, ",");
    for (std::string& part : parts) part = Trim(part);
    // Keeps only the name behind the last slash or backslash. With neither, `npos` + 1 is 0 and
    // nothing is erased.
    if (ResourceList::IsForeign(entry)) parts[0].erase(0, parts[0].find_last_of("/\\") + 1);
    return parts;
}

struct FormatName {
    std::string_view name;
    Image::Format format;
};
// This table and FILTERS serve both ways: ReadOption looks up the name, ToString the value.
constexpr FormatName FORMATS[] = {{"24", Image::Format::RGB24},
                                  {"565", Image::Format::RGB565},
                                  {"32", Image::Format::ARGB32},
                                  {"4444", Image::Format::ARGB4444}};
struct FilterName {
    std::string_view name;
    Image::Filter filter;
};
constexpr FilterName FILTERS[] = {
    {"pt", Image::Filter::Point}, {"bi", Image::Filter::Bilinear}, {"tri", Image::Filter::Trilinear}};

void ReadOption(ImageEntry& image, const std::string& text, const std::string& entry) {
    const std::string option = AsciiToLower(text);
    for (const auto& [name, filter] : FILTERS) {
        if (option == name) return void(image.filter = filter);
    }
    for (const auto& [name, format] : FORMATS) {
        if (option == name) return void(image.format = format);
    }
    // Used only in the last branch: "box.pal" also holds an x, but must be taken as a palette
    // first.
    const std::size_t x = option.find('x');
    if (option == "bin") {
        image.bin = true;
    } else if (option == "res") {
        image.res = true;
    } else if (option.ends_with(".pal")) {
        // Takes `text`, not `option`, so the file name keeps its capitals.
        image.palette = text;
    } else if (option.starts_with("q+")) {
        image.queue = ToNumber(option.substr(2));
    } else if (option.starts_with("q-")) {
        // The sign is part of the prefix: "q-3" gives −3.
        image.queue = -ToNumber(option.substr(2));
    } else if (option.starts_with('@')) {
        // A lone "@" means atlas 0.
        image.atlas = option.size() == 1 ? 0 : ToNumber(option.substr(1));
    } else if (x != std::string::npos) {
        const bool only_english = option.starts_with('e');
        // "e640x480" sets a size only in English; otherwise it is dropped and a size set before
        // stays.
        if (only_english && !Language::English()) return;
        const std::size_t begin = only_english ? 1 : 0;
        image.width = ToNumber(option.substr(begin, x - begin));
        image.height = ToNumber(option.substr(x + 1));
    } else {
        // An unknown option is logged and passed over, whereas a bad number in a known one throws.
        Log::Info("ｲﾒｰｼﾞのｵﾌﾟｼｮﾝが[bin][res][pt][bi][tri][24][32][565][4444][*.pal][q][@]のどれにも当てはまりません:" +
                  entry);
    }
}

}  // namespace

// Needs two passes, because a line without an index may take only a number that no line claims,
// even a later one. The lines a, "0 tab b" and c give b, a, c.
std::vector<std::string> ResourceList::Arrange(const std::vector<std::string>& lines) {
    int32_t length = static_cast<int32_t>(lines.size());
    std::set<int32_t> taken;
    for (const std::string& line : lines) {
        const int32_t index = GetIndex(line);
        if (index < 0) continue;
        taken.insert(index);
        // Starts from the count of lines, so all without an index find room. An index of 9 makes
        // at least 10 entries, and gaps stay empty.
        length = std::max(length, index + 1);
    }
    std::vector<std::string> entries(static_cast<std::size_t>(length));
    int32_t free = 0;
    for (const std::string& line : lines) {
        int32_t index = GetIndex(line);
        if (index < 0) {
            while (taken.contains(free)) ++free;
            index = free++;
        }
        // When two lines give the same index, the later one wins.
        entries[static_cast<std::size_t>(index)] = GetEntry(line);
    }
    return entries;
}

// Entries already in `lines` win over those of `base`. Unlike in Arrange, a line without an index
// follows the line before it: after index 5 it gets 6.
void ResourceList::Merge(std::vector<std::string>& lines, const std::vector<std::string>& base) {
    const auto next_index = [](const std::string& line, int32_t& next) {
        const int32_t index = GetIndex(line);
        if (index >= 0) next = index;
        return next++;
    };
    std::set<int32_t> present;
    int32_t next = 0;
    for (const std::string& line : lines) {
        if (!line.empty()) present.insert(next_index(line, next));
    }
    next = 0;
    for (const std::string& line : base) {
        if (line.empty()) continue;
        const int32_t index = next_index(line, next);
        // Written with its index, since its position at the end of `lines` no longer tells it.
        if (!present.contains(index)) lines.push_back(std::to_string(index) + "\t" + GetEntry(line));
    }
}

ImageEntry ImageEntry::Parse(const std::string& entry) {
    const std::vector<std::string> parts = SplitEntry(entry);
    ImageEntry image;
    image.file = parts[0];
    for (std::size_t i = 1; i < parts.size(); ++i) ReadOption(image, parts[i], entry);
    return image;
}

std::string ImageEntry::ToString() const {
    // The file comes first, as Parse takes the first part for the name.
    std::string entry = file;
    if (bin) entry += ",bin";
    if (res) entry += ",res";
    for (const auto& [name, value] : FILTERS) {
        if (value == filter) entry += "," + std::string(name);
    }
    for (const auto& [name, value] : FORMATS) {
        if (value == format) entry += "," + std::string(name);
    }
    if (!palette.empty()) entry += "," + palette;
    if (queue != 0) entry += (queue > 0 ? ",q+" : ",q-") + std::to_string(std::abs(queue));
    // Atlas 0 is a valid one and is written; only a negative value means none.
    if (atlas >= 0) entry += ",@" + std::to_string(atlas);
    if (width > 0) entry += "," + std::to_string(width) + "x" + std::to_string(height);
    return entry;
}

SebEntry SebEntry::Parse(const std::string& entry) {
    const std::vector<std::string> parts = SplitEntry(entry);
    SebEntry seb;
    seb.file = parts[0];
    for (std::size_t i = 1; i < parts.size(); ++i) {
        // Only the first letter counts, and unlike in ReadOption it must be small.
        if (parts[i].starts_with('u')) seb.reverse_u = true;
        if (parts[i].starts_with('v')) seb.reverse_v = true;
        // "c" and a number kept the last frames unpacked; finding them anew is as quick.
    }
    return seb;
}

std::string SebEntry::ToString() const { return file + (reverse_u ? ",u" : "") + (reverse_v ? ",v" : ""); }

}  // namespace library
