// The game's text files in the language of the pack.
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/language/language_pack.h"
#include "library/language/language_tables.h"
#include "library/types/errors.h"
#include "library/types/text/jstring.h"
#include "library/types/text/letters.h"
#include "library/types/text/string_ex.h"
#include "library/types/text.h"

namespace library {

namespace {

using Places = std::vector<LanguagePack::RecordPosition>;

// A backslash in front of a separator makes it part of the text. In such a line, none at the end is followed by
// an empty segment.
std::vector<std::string> SplitSegments(std::string_view line, const std::string& separator) {
    // Only a line with an escaped separator needs the slower way below.
    if (line.find("\\" + separator) == std::string_view::npos) return SplitAll(line, separator);
    std::vector<std::string> segments;
    std::size_t begin = 0;
    for (std::size_t i = line.find(separator); i != std::string_view::npos; i = line.find(separator, i + 1)) {
        // The separator is passed over but begin stays, so backslash and separator remain in the
        // segment. With a comma as separator, "a\,b,c" gives "a\,b" and "c".
        if (i > 0 && line[i - 1] == '\\') continue;
        segments.emplace_back(line.substr(begin, i - begin));
        begin = i + separator.size();
    }
    if (begin < line.size()) segments.emplace_back(line.substr(begin));
    return segments;
}

void Replace(std::vector<std::string>& segments, const LanguagePack::RecordPosition& place) {
    const LangPackRecord& record = *place.Record;
    if (record.To.empty()) return;
    const auto begin = static_cast<std::size_t>(place.Segment);
    // A negative segment must be caught first: cast to size_t, -1 is the largest value, and adding
    // one line wraps it to 0, which would pass the second test. Erasing outside the vector would
    // be undefined.
    if (place.Segment < 0 || begin + record.From.size() > segments.size()) {
        throw FormatError("Text " + std::to_string(record.Id) + " is not in line " + std::to_string(place.Line + 1) +
                          " of " + record.File);
    }
    const auto first = segments.begin() + place.Segment;
    // As many segments go as the original text has lines, and as many come as the translation has.
    // In a, b, c, d, a text of two lines at segment 1 with the translation X leaves a, X, d.
    const auto behind = segments.erase(first, first + static_cast<std::ptrdiff_t>(record.From.size()));
    segments.insert(behind, record.To.begin(), record.To.end());
}

std::string Convert(std::string_view text, const Places& places, const LangPackFormat& format) {
    const std::string line_end = JString::ValueOf(format.LineCode), separator = JString::ValueOf(format.SegCode);
    std::string result;
    // Walks through the places once, alongside the lines. This relies on the order that SortByLine
    // made: a place with a smaller line than the one before would never be reached, and would
    // block those behind it.
    auto place = places.begin();
    int32_t number = 0;
    for (const std::string& line : SplitAll(text, line_end)) {
        // Put in front of each line but the first, so the text keeps its number of line ends.
        if (number > 0) result += line_end;
        const auto first = place;
        while (place != places.end() && place->Line == number) ++place;
        ++number;
        // A line without places is copied as it is, without being cut and joined.
        if (first == place) {
            result += line;
            continue;
        }
        std::vector<std::string> segments = SplitSegments(line, separator);
        for (auto i = place; i != first;) Replace(segments, *--i);  // the last first: lengths change
        for (std::size_t i = 0; i < segments.size(); ++i) result.append(i > 0 ? separator : "").append(segments[i]);
    }
    return result;
}

}  // namespace

Bytes Language::ConvertLanguagePack(std::string_view file, Bytes data) {
    // The shared pointer keeps the pack and its records alive until the conversion is done, even
    // if other tables come into force meanwhile.
    const std::shared_ptr<const LanguageTables> tables = GetLanguageTables();
    if (!tables->pack || !tables->formats) return data;
    std::string name = ReplaceAll(file, "\r", "");
    if (!name.ends_with(".txt")) return data;
    // "data/Item.txt" becomes "item", the key of both maps. Without a slash, npos + 1 is 0 and the
    // whole name is kept.
    name = ToLowerCase(name.substr(name.rfind('/') + 1));
    name.resize(name.rfind('.'));
    const auto places = tables->pack->lines.find(name);
    const auto format = tables->formats->find(name);
    if (places == tables->pack->lines.end() || format == tables->formats->end()) return data;
    return StringEx::GetBytes(Convert(StringUtil::GetString(data), places->second, format->second));
}

}  // namespace library
