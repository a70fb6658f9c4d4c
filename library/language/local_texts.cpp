// The library's texts in more languages than English, and what is shown to players with a controller instead.
#include <array>

#include "engine/host.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/config.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/io/storage/storage.h"
#include "library/io/string_util.h"
#include "library/language/builtin_tables.h"
#include "library/language/language.h"
#include "library/language/language_pack.h"
#include "library/language/language_tables.h"
#include "library/language/text_marks.h"
#include "library/types/errors.h"
#include "library/types/jnumbers.h"
#include "library/types/text/jstring.h"
#include "library/types/text/letters.h"
#include "library/types/text.h"

namespace library {

namespace {

// A column of the table of languages, and how the files with texts for consoles name the language.
struct Column {
    std::size_t index;
    std::string_view console_file;  // "console_en.txt"
    std::string_view console_mark;  // lines of "cstext.txt"
};
constexpr std::array<Column, 6> COLUMNS = {
    {{0, "ja", "ja"}, {1, "en", "en"}, {2, "zh-cn", "sc"}, {3, "zh", "tc"}, {4, "ko", "ko"}, {5, "th", "th"}}};

// Expects lower case. The order matters: "zh-cn" and "zh-sg" must be tested before the general
// "zh", which takes the rest, such as "zh-tw". A code that matches nothing, such as "fr-fr" or
// "en-gb", gets the Japanese or the English column, depending on Language::Japanese().
const Column& GetColumn(std::string_view code) {
    const auto starts_with = [code](std::string_view language) { return code.starts_with(language); };
    if (starts_with("ja")) return COLUMNS[0];
    if (code == "en" || code == "en-us") return COLUMNS[1];
    if (starts_with("zh-cn") || starts_with("zh-sg")) return COLUMNS[2];
    if (starts_with("zh")) return COLUMNS[3];
    if (starts_with("ko")) return COLUMNS[4];
    if (starts_with("th")) return COLUMNS[5];
    return COLUMNS[Language::Japanese() ? 0 : 1];
}

// The keys are the Japanese texts of column 0, so Japanese itself needs no entries and gets an
// empty map. A cell that is empty in the wanted column falls back to the English one.
TextMap ReadTexts(std::size_t column, std::string_view code) {
    TextMap texts;
    if (column == 0) return texts;
    for (const BuiltInLanguagesText& row : BUILTIN_MULTI_LANG_TABLE) {
        texts[std::string(row[0])] = row[column].empty() ? row[1] : row[column];
    }
    // Comes after the table so that the pack's translations replace those of the table. The
    // argument true asks for Japanese sources, the same kind of key as above.
    for (auto& [text, translation] : Language::GetBuiltInLanguagePack(code, true)) texts[text] = translation;
    return texts;
}

// --- Texts for consoles ----------------------------------------------------------------------------------------

std::vector<std::string> ReadLines(const Bytes& data) {
    return SplitAll(ReplaceAll(StringUtil::GetString(data), "\r", ""), "\n");
}

// A text, and on the next line what is shown instead.
void ReadConsoleFile(std::string_view language, TextMap& texts) {
    const auto data = Storage::Read(Storage::MEDIA_RESOURCE, false, "console_" + std::string(language) + ".txt");
    std::optional<std::string> text;
    for (const std::string& written : data ? ReadLines(*data) : std::vector<std::string>()) {
        const std::string_view line = TrimWhiteSpace(written);
        if (line.empty() || line.starts_with("//")) continue;
        std::string shown(WithoutPositionMark(line));
        if (text) {
            // The exchange empties `text` in the same step, so the next line starts a new pair.
            texts[*std::exchange(text, std::nullopt)] = std::move(shown);
        } else {
            text = std::move(shown);
        }
    }
}

// Takes off the outer white space, then the quotes at both ends, then the position marks: `
// "<po=c>a" ` becomes `a`. Quotes inside the text stay. A text of nothing but quotes gives an
// empty one.
std::string CleanText(std::string_view text) {
    text = TrimWhiteSpace(text);
    const std::size_t begin = text.find_first_not_of('"');
    if (begin == std::string_view::npos) return "";
    return RemovePositionMarks(text.substr(begin, text.find_last_not_of('"') - begin + 1));
}

// `en-1: "a" => "b"`
void ReadConsoleArchive(std::string_view mark, TextMap& texts) {
    std::optional<Bytes> archive = Storage::Read(Storage::MEDIA_RESOURCE, false, LANGUAGE_ARCHIVE);
    const auto data = archive ? JarInflater(std::move(*archive)).GetData("cstext.txt") : std::nullopt;
    for (const std::string& line : data ? SplitAll(JString::New(*data), "\n") : std::vector<std::string>()) {
        // The first colon ends the mark and the last arrow begins the replacement, so the text
        // between them may hold colons and arrows of its own: `en-1: "a: b" => "c"` maps `a: b` to
        // `c`.
        const std::size_t colon = line.find(':'), arrow = line.rfind("=>");
        // An arrow before the colon must be refused, because the length arrow - colon - 1 below
        // would wrap around.
        if (!line.starts_with(mark) || colon == std::string::npos || arrow == std::string::npos || arrow < colon)
            continue;
        const std::string shown = CleanText(std::string_view(line).substr(arrow + 2));
        // An empty replacement is passed over, so a wording from an earlier source stays in force.
        if (!shown.empty()) texts[CleanText(std::string_view(line).substr(colon + 1, arrow - colon - 1))] = shown;
    }
}

TextMap ReadConsoleTexts(const Column& column) {
    TextMap texts;
    // An empty map is what tells ForConsole that there is nothing to replace.
    if (!Config::IsConsole() && !Language::IsJoystickEmulation()) return texts;
    // Later sources overwrite earlier ones with the same key: the built-in table, then the file,
    // then the archive.
    for (const BuiltInConsoleText& text : BUILTIN_CONSOLE_TABLE) texts[std::string(text.phone)] = text.console;
    ReadConsoleFile(column.console_file, texts);
    ReadConsoleArchive(column.console_mark, texts);
    return texts;
}

// --- The library's own pack ------------------------------------------------------------------------------------

// Lines `"number","text"`.
std::map<int32_t, std::string> ReadNumberedTexts(JarInflater& archive, std::string_view file) {
    std::map<int32_t, std::string> texts;
    const auto unquote = [](std::string_view text) {
        // Held to the size because substr throws beyond it. With nothing but quotes the length
        // below wraps around, and substr at the end still gives an empty text.
        const std::size_t begin = std::min(text.find_first_not_of('"'), text.size());
        return text.substr(begin, text.find_last_not_of('"') + 1 - begin);
    };
    for (const std::string& written :
         StringUtil::LoadStringArray(archive, file, true).value_or(std::vector<std::string>())) {
        std::string_view line = written;
        if (line.ends_with('\r')) line.remove_suffix(1);
        const std::size_t comma = std::min(line.find(','), line.size());
        if (line.empty()) continue;
        texts[JInteger::ParseInt(unquote(line.substr(0, comma)))] =
            unquote(line.substr(std::min(comma + 1, line.size())));
    }
    return texts;
}

}  // namespace

std::shared_ptr<const LocalTexts> MakeLocalTexts() {
    // GetColumn and the names of the console marks are compared in lower case only.
    const std::string code = ToLowerCase(Language::GetLanguageCode());
    const Column& column = GetColumn(code);
    auto local = std::make_shared<LocalTexts>();
    local->texts = ReadTexts(column.index, code);
    local->console = ReadConsoleTexts(column);
    return local;
}

void Language::MakeBuiltInMultiLangTable() {
    LanguageDraft draft;
    // The files are read while the old tables are still in force for other threads; they see the
    // new texts from Apply on. Inside another draft the texts go into that one.
    draft->local = MakeLocalTexts();
    draft.Apply();
}

// Joins two files by their numbers: the source file gives the keys, the file of the language the
// values. If 7 is `a` in "en.csv" and `b` in "fr.csv", the result has `a` with `b`. Numbers that
// the source file lacks are left out, and for equal source texts the highest number wins. Without
// the archive or a file for the language the result is empty.
std::map<std::string, std::string> Language::GetBuiltInLanguagePack(std::string_view code, bool jp) {
    std::map<std::string, std::string> pairs;
    std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, false, "langpack");
    if (!data) return pairs;
    JarInflater archive(std::move(*data));
    archive.UseLanguagePack = false;
    const std::string name = ToLowerCase(code);
    std::string file = (name == "zh" ? "zh-tw" : name) + ".csv";
    // A code with a region falls back to its language: "fr-fr" tries "fr-fr.csv", then "fr.csv". A
    // code without a hyphen is tried whole again.
    if (!archive.Exist(file)) file = name.substr(0, name.find('-')) + ".csv";
    if (!archive.Exist(file)) return pairs;
    const std::map<int32_t, std::string> sources = ReadNumberedTexts(archive, jp ? "ja.csv" : "en.csv");
    for (auto& [number, translation] : ReadNumberedTexts(archive, file)) {
        const auto source = sources.find(number);
        if (source != sources.end()) pairs[source->second] = std::move(translation);
    }
    return pairs;
}

bool Language::IsJoystickEmulation() {
    // Outside the editor the preferences are not even asked.
    if (!Config::NEXA_EDITOR) return false;
    return ToLowerCase(engine::GetHost().preferences->GetString("JOYSTICK_EMULATION")) == "joystick";
}

}  // namespace library
