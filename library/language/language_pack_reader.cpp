// The files of language packs.
#include <array>

#include "library/io/storage/storage.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/language/language_pack.h"
#include "library/types/errors.h"
#include "library/types/jnumbers.h"
#include "library/types/text/jstring.h"
#include "library/types/text/letters.h"
#include "library/types/text.h"

namespace library {

namespace {

// With "a,b\r\nc" and from 2 it returns "b" and leaves "c" in text. What stands before from is
// dropped too, so a caller must cut out its other fields first.
std::string_view TakeLine(std::string_view& text, std::size_t from) {
    const std::size_t end = std::min(text.find('\n', from), text.size());
    std::string_view line = text.substr(from, end - from);
    text.remove_prefix(std::min(end + 1, text.size()));
    if (line.ends_with('\r')) line.remove_suffix(1);
    return line;
}

// Up to a comma, which may lie on a later line. None when nothing but blanks is left.
std::optional<std::size_t> FindComma(std::string_view text, std::size_t from = 0) {
    const std::size_t comma = text.find(',', from);
    if (comma != std::string_view::npos) return comma;
    // Only a search from the start may come back with none, when the source is used up. A later
    // one yields a comma or throws, which is why LangPackTemplateLines::Next may use the results
    // unchecked.
    if (from > 0 || !TrimWhiteSpace(text).empty()) throw FormatError("No comma in: " + std::string(text.substr(0, 80)));
    return std::nullopt;
}

// Takes off the outer pair only; doubled marks inside stay doubled, and AppendPackRecord relies on
// this. A single mark would be start and end at once, so it is refused.
std::string_view Unquote(std::string_view text) {
    if (!text.starts_with('"') || !text.ends_with('"')) return text;
    if (text.size() == 1) throw FormatError("A lone quotation mark in a language pack");
    return text.substr(1, text.size() - 2);
}

// "3-1&7-1"
std::vector<LangPackRecord::Position> ReadPositions(std::string_view text) {
    std::vector<LangPackRecord::Position> positions;
    for (const std::string& place : SplitAll(text, "&")) {
        const std::vector<std::string> numbers = SplitAll(place, "-");
        positions.push_back({JInteger::ParseInt(numbers[0]), JInteger::ParseInt(At(numbers, 1))});
    }
    return positions;
}

// `"text"` with blanks around it, without the marks.
std::string_view UnquoteTrimmed(std::string_view text) {
    const std::string_view trimmed = TrimWhiteSpace(text);
    const bool quoted = trimmed.size() > 1 && trimmed.starts_with('"') && trimmed.ends_with('"');
    return quoted ? trimmed.substr(1, trimmed.size() - 2) : text;
}

// The first run of digits and points.
std::optional<std::string> FindVersion(std::string_view text) {
    constexpr std::string_view CHARACTERS = "0123456789.";
    const std::size_t begin = text.find_first_of(CHARACTERS);
    if (begin == std::string_view::npos) return std::nullopt;
    // "1.05 - Do not change" gives "1.05". Where the run reaches the end of the text, npos - begin
    // is still longer than the rest, and substr stops there.
    return std::string(text.substr(begin, text.find_first_not_of(CHARACTERS, begin) - begin));
}

}  // namespace

std::string KeepCodeCharacters(std::string_view text) {
    std::string code;
    for (const char c : text) {
        if ((c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '-') code += c;
    }
    return code;
}

bool LangPackTemplateLines::Next() {
    const std::optional<std::size_t> a = FindComma(text_);
    if (!a) return false;
    // The text is what follows the third comma, so it may have commas itself: 12,menu,3-1,Yes,
    // sure gives the text "Yes, sure".
    const std::size_t b = *FindComma(text_, *a + 1), c = *FindComma(text_, b + 1);
    id = TrimWhiteSpace(text_.substr(0, *a));
    file = text_.substr(*a + 1, b - *a - 1);
    places = TrimWhiteSpace(text_.substr(b + 1, c - b - 1));
    // Comes last, since TakeLine cuts the line off text_, and a, b and c count from its old start.
    text = TakeLine(text_, c + 1);
    return true;
}

LangPackTemplate ReadTemplate(std::string_view templateSource) {
    LangPackTemplate result;
    LangPackRecord* current = nullptr;
    for (LangPackTemplateLines lines(templateSource); lines.Next();) {
        if (!lines.id.empty()) {
            // numbers and files keep pointers to the elements of records, so these must stay in
            // place while records grows.
            current = &result.records.emplace_back();
            current->Id = JInteger::ParseInt(lines.id);
            if (current->Id < 0) throw FormatError("A text without a number: " + std::string(lines.id));
            // TakeOverTranslations compares this name between two templates, so its case must not
            // matter.
            current->File = ToLowerCase(lines.file);
            current->Positions = ReadPositions(lines.places);
            // If a number comes twice, the later record is the one found by number, while both
            // stay in records and files.
            result.numbers[current->Id] = current;
            result.files[current->File].push_back(current);
        }
        // A line without a number adds to the text before it. Ahead of the first number there is
        // none, and the line is dropped.
        if (current) current->From.emplace_back(lines.text);
    }
    return result;
}

LangPackTemplate ReadPackagedTemplate(std::string_view name) {
    const std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, false, name);
    if (!data) throw IoError("No " + std::string(name));
    return ReadTemplate(StringUtil::GetString(*data));
}

bool LangPackLines::Next() {
    const std::optional<std::size_t> comma = FindComma(text_);
    if (!comma) return false;
    key = Unquote(text_.substr(0, *comma));
    value = Unquote(TakeLine(text_, *comma + 1));
    return true;
}

std::optional<int32_t> LangPackLines::Number() const {
    return key.starts_with('#') ? JInteger::TryParseInt(key.substr(1)) : std::nullopt;
}

// There are three kinds of keys: a number begins a record, an empty key adds a line to it, and
// others such as "@title" are passed over without ending it.
std::map<int32_t, LangPackRecord> ReadLangPackRecords(std::string_view langSource) {
    std::map<int32_t, LangPackRecord> records;
    LangPackRecord* current = nullptr;
    for (LangPackLines lines(langSource); lines.Next();) {
        if (const std::optional<int32_t> number = lines.Number()) {
            // A number that comes again adds its lines to the record it already has.
            current = &records[*number];
            current->Id = *number;
        } else if (!lines.key.empty()) {
            continue;
        }
        if (current) current->To.emplace_back(lines.value);
    }
    return records;
}

Language::LanguagePackInfo Language::GetLanguagePackInfo(const std::optional<Bytes>& data) {
    LanguagePackInfo info;
    if (!data) return info;
    const std::string text = JString::New(*data);
    for (std::string_view rest = text; !rest.empty();) {
        const std::string_view line = TakeLine(rest, 0);
        const std::size_t comma = line.find(',');
        if (comma == std::string_view::npos) break;
        const std::string key = ToLowerCase(TrimWhiteSpace(UnquoteTrimmed(line.substr(0, comma))));
        const std::string_view value = UnquoteTrimmed(line.substr(comma + 1));
        // The header ends at the first key without "@", such as the number of the first text, so
        // the texts behind it aren't gone through.
        if (!key.starts_with('@')) break;
        if (key == "@title") info.Title = value;
        if (key == "@language") info.Code = KeepCodeCharacters(value);
        if (key == "@scale") info.Scale = value;
        if (key == "@appli") info.Appli = value;
        if (key == "@version") info.Version = FindVersion(value);
    }
    // A title known for the code wins over the @title line, which counts only when there is none.
    if (const std::optional<std::string> title = info.Code ? GetTitle(*info.Code) : std::nullopt) info.Title = title;
    info.Author = PACK_AUTHOR;
    return info;
}

}  // namespace library
