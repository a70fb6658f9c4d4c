// How a language pack comes into force.
#include <algorithm>

#include "library/io/codecs/jar_inflater.h"
#include "library/io/storage/storage.h"
#include "library/io/string_util.h"
#include "library/language/builtin_tables.h"
#include "library/language/hindi.h"
#include "library/language/language.h"
#include "library/language/language_pack.h"
#include "library/language/language_tables.h"
#include "library/language/text_marks.h"
#include "library/types/errors.h"
#include "library/types/jnumbers.h"
#include "library/types/text/jstring.h"
#include "library/types/text/letters.h"
#include "library/types/numbers.h"
#include "library/types/text.h"

namespace library {

namespace {

// Lies outside the permitted range on purpose of the check in GetFontScale: when there is nothing
// to measure, it becomes 100 there.
constexpr int32_t AUTO_SCALE = -1;
constexpr int32_t SCALE_MIN = 25, SCALE_MAX = 400;  // beyond, nobody could read the way back to another language
constexpr std::string_view LIBRARY_TEXTS = "lib.language";

// "pt-br" becomes "pt-BR".
std::string NormalCode(const std::string& code) {
    const std::vector<std::string> parts = SplitAll(code, "-");
    // Only codes of exactly two parts are changed. "hi" or a code of three parts stays as written.
    return parts.size() == 2 ? ToLowerCase(parts[0]) + "-" + ToUpperCase(parts[1]) : code;
}

std::vector<std::string> GetFolders(const std::string& code) {
    if (code.empty()) return {};
    // The closest folder comes first: "zh-HK" gives "zh-HK", "zh-TW", "zh", and "pt-BR" gives
    // "pt-BR", "pt". The comparisons need the spelling that NormalCode makes.
    std::vector<std::string> folders = {code};
    if (code == "zh-SG") folders.emplace_back("zh-CN");
    if (code == "zh-HK" || code == "zh-MO") folders.emplace_back("zh-TW");
    const std::size_t dash = code.find('-');
    if (dash != std::string::npos) folders.push_back(code.substr(0, dash));
    return folders;
}

// "85%", "85" or "auto". What cannot be read is 100.
int32_t ReadScale(std::string_view value) {
    if (ToLowerCase(value) == "auto") return AUTO_SCALE;
    if (value.ends_with('%')) value.remove_suffix(1);
    // The range is not checked here but in GetFontScale.
    return JInteger::TryParseInt(value).value_or(100);
}

// Takes the header and the translations of one file. A text that an earlier file translated is replaced.
class PackReader {
public:
    // Keeps references only, so tables and records must outlive the reader. One reader takes
    // several files in turn, and what it reads later wins, headers and scale included.
    PackReader(LanguageTables& tables, LangPackTemplate& records) : tables_(tables), records_(records) {}

    void Read(const Bytes& data) {
        const std::string text = JString::New(data);
        // The text that lines without a key go on with. It is null after a number that the
        // template lacks, so the further lines of such a text are dropped with it.
        LangPackRecord* current = nullptr;
        for (LangPackLines lines(text); lines.Next();) {
            if (lines.key.starts_with('@')) {
                ReadHeader(lines.key, lines.value);
            } else if (const std::optional<int32_t> number = lines.Number()) {
                current = Find(*number);
                // The assignment throws away all lines of an earlier translation, not just the
                // first. Doubled quotes inside the value become single ones.
                if (current) current->To = {ReplaceAll(lines.value, "\"\"", "\"")};
            } else if (lines.key.empty() && current) {
                current->To.push_back(ReplaceAll(lines.value, "\"\"", "\""));
            }
        }
    }

    int32_t Scale() const { return scale_; }

private:
    void ReadHeader(std::string_view key, std::string_view value) {
        if (key == "@title") tables_.title = value;
        if (key == "@author") tables_.author = value;
        if (key == "@scale") scale_ = ReadScale(value);
        if (key == "@language") tables_.code = KeepCodeCharacters(value);
    }

    LangPackRecord* Find(int32_t number) const {
        // A number above the highest one is an error, a gap below it is not: with the texts 1, 2
        // and 5, number 3 is skipped and 6 throws. The test for an empty map must come before
        // rbegin, which has no element to give there.
        if (number < 0 || records_.numbers.empty() || number > records_.numbers.rbegin()->first) {
            throw FormatError("The game has no text " + std::to_string(number));
        }
        const auto found = records_.numbers.find(number);
        return found == records_.numbers.end() ? nullptr : found->second;
    }

    LanguageTables& tables_;
    LangPackTemplate& records_;
    int32_t scale_ = AUTO_SCALE;
};

// A translation stands where its text does.
void TakeOverPositionMarks(LangPackRecord& record) {
    const std::string place(GetPositionMark(record.From[0]));
    const std::string_view end = record.From[0].ends_with("</po>") ? "</po>" : "";
    for (std::string& line : record.To) {
        // First makes sure of one mark, then the loop removes repeated ones, so a mark that the
        // translator wrote twice is left once.
        if (!line.starts_with(place)) line.insert(0, place);
        // The test for an empty mark is needed, since every text starts with the empty text and
        // the loop would not end.
        while (!place.empty() && std::string_view(line).substr(place.size()).starts_with(place)) {
            line.erase(0, place.size());
        }
        // With no closing mark in the original, end is empty, ends_with is true and nothing is
        // added.
        if (!line.ends_with(end)) line += end;
    }
}

void SortByLine(LanguagePack& pack) {
    for (const auto& [file, records] : pack.records.files) {
        std::vector<LanguagePack::RecordPosition>& places = pack.lines[file];
        // One record yields an entry for each of its positions, so a text at "3-1&7-1" appears
        // under two lines. The entries point into the deque of records, which must not be changed
        // afterwards.
        for (const LangPackRecord* record : records) {
            for (const LangPackRecord::Position& place : record->Positions) {
                places.push_back({place.Line, place.Segment, record});
            }
        }
        // Convert needs the lines ascending, and the segments within a line too, because it
        // replaces from the last to the first.
        std::ranges::stable_sort(places, {}, [](const auto& place) { return std::pair(place.Line, place.Segment); });
    }
}

// --- The library's own texts -----------------------------------------------------------------------------------

std::string Normal(std::string_view text) { return ToHexColorMarks(LineBreaksToMarks(text)); }

// Finds the translations of the library's texts. Each place of a text is taken once.
class LibraryRecords {
public:
    explicit LibraryRecords(const std::vector<LangPackRecord*>& records) {
        for (const LangPackRecord* record : records) {
            // A text with two positions may be taken twice before its entry goes.
            records_.push_back({record, Normal(record->From[0]), record->Positions.size()});
        }
        const LangPackTemplate japanese = ReadPackagedTemplate("language_pack_template_ja.txt");
        const auto texts = japanese.files.find(LIBRARY_TEXTS);
        if (texts == japanese.files.end()) return;
        // The Japanese template only serves to get from a Japanese text to its numbers, which are
        // then looked up among the pack's records. The same text may have several numbers, kept in
        // the template's order.
        for (const LangPackRecord* record : texts->second) numbers_[Normal(record->From[0])].push_back(record->Id);
    }

    // The English text when there is none.
    std::string_view Take(const BuiltInText& text) {
        const auto numbers = numbers_.find(Normal(text.japanese));
        // The English text is searched only when the Japanese template does not know the text at
        // all. A known text whose numbers are used up does not get this second chance.
        const auto found = numbers != numbers_.end() ? FindByNumber(numbers->second) : FindByText(Normal(text.english));
        if (found == records_.end()) return text.english;
        const LangPackRecord& record = *found->record;
        // The record is bound before this because erasing ends the life of the entry, while the
        // record itself belongs to the pack and stays.
        if (--found->places_left == 0) records_.erase(found);
        return record.To.empty() ? text.english : std::string_view(record.To[0]);
    }

private:
    struct Entry {
        const LangPackRecord* record;
        std::string english;
        std::size_t places_left;
    };
    using Iterator = std::vector<Entry>::iterator;

    // The last one that is left, unless the first is gone.
    Iterator FindByNumber(const std::vector<int32_t>& numbers) {
        Iterator found = records_.end();
        for (const int32_t number : numbers) {
            const Iterator entry = std::ranges::find(records_, number, [](const Entry& e) { return e.record->Id; });
            if (entry != records_.end()) found = entry;
            // With the numbers 5 and 9, both present give 9, and only 5 present gives 5. If 5 is
            // gone the search ends at once with nothing, even when 9 is left.
            if (found == records_.end()) break;
        }
        return found;
    }
    Iterator FindByText(const std::string& english) {
        const auto fits = [&](const Entry& entry) { return entry.english == english && !entry.record->To.empty(); };
        const auto last = std::find_if(records_.rbegin(), records_.rend(), fits);
        // The base of a reverse iterator points one behind its element, hence the step back.
        return last == records_.rend() ? records_.end() : std::prev(last.base());
    }

    std::vector<Entry> records_;
    std::map<std::string, std::vector<int32_t>> numbers_;  // by the Japanese text
};

std::shared_ptr<const TranslationTable> TranslateLibrary(LibraryRecords& records, std::span<const BuiltInText> texts) {
    auto table = std::make_shared<TranslationTable>(true);
    // Take uses records up, so the order of the texts decides which of several equal ones gets
    // which translation.
    for (const BuiltInText& text : texts)
        table->Add(LineBreaksToMarks(text.japanese), LineBreaksToMarks(records.Take(text)));
    return table;
}

void TranslateLibrary(LanguagePack& pack) {
    const auto texts = pack.records.files.find(LIBRARY_TEXTS);
    // Without texts of the library in the template both tables stay null, which means English.
    if (texts == pack.records.files.end()) return;
    LibraryRecords records(texts->second);
    // Both tables draw on the same records. What the first one uses up is no longer there for the
    // soft labels.
    pack.texts = TranslateLibrary(records, BUILTIN_TRANSLATE_TABLE);
    pack.softlabels = TranslateLibrary(records, BUILTIN_SOFTLABEL_TABLE);
}

// --- The game's texts ------------------------------------------------------------------------------------------

constexpr std::string_view LABELS_FILE = "softkey.txt", TEXTS_FILE = "text.txt";

// Lines "text, tab, translation".
std::optional<Language::Rows> ReadRows(JarInflater& jar, std::string_view file) {
    const auto lines = StringUtil::LoadStringArray(jar, file);
    if (!lines) return std::nullopt;
    Language::Rows rows;
    for (const std::string& written : *lines) {
        const std::string line = ReplaceAll(written, "\r", "");
        // Only text.txt writes line breaks as a backslash and an n; the labels are split as they
        // stand. A line without a tab gives a row of one field.
        rows.push_back(SplitAll(file == TEXTS_FILE ? ReplaceAll(line, "\\n", "\n") : line, "\t"));
    }
    return rows;
}

std::optional<Language::Rows> ReadRows(JarInflater& jar, std::string_view file, LanguagePack* pack) {
    const auto rows = ReadRows(jar, file);
    if (!rows || !pack) return rows;
    // The second reading is without the pack, and the comparison of both shows what the pack
    // changed. The switch must be turned on again, as the same archive then serves the next file.
    jar.UseLanguagePack = false;
    const auto written = ReadRows(jar, file);
    jar.UseLanguagePack = true;
    // Rows are compared by their position, up to the end of the shorter list.
    for (std::size_t i = 0; i < std::min(rows->size(), written->size()); ++i) {
        const std::vector<std::string>&row = (*rows)[i], &before = (*written)[i];
        // A row counts as translated when its second field is new or differs. It is remembered by
        // its first field.
        if (row.size() > 1 && (before.size() < 2 || row[1] != before[1])) pack->defines.insert(row[0]);
    }
    return rows;
}

int32_t GetFontScale(const LanguageTables& tables, const LangPackTemplate& records, int32_t scale) {
    const auto texts = records.files.find("text");
    if (scale == AUTO_SCALE && texts != records.files.end()) scale = MeasureFontScale(texts->second);
    // What is out of range becomes 100, not the nearest limit: 500 gives 100, not 400.
    if (scale < SCALE_MIN || scale > SCALE_MAX) scale = 100;
    // Comes last, so that it applies to a given, a measured and a default scale alike: 80 becomes
    // 68.
    if (ToLowerCase(tables.code).starts_with("th")) scale = ToInt(static_cast<float>(scale) * 0.85f);
    return scale;
}

}  // namespace

void ReadGameTexts(LanguageTables& tables, LanguagePack* pack) {
    std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, false, "xls.dat");
    // With a pack the archive is required. Without one the tables keep the texts they have.
    if (!data && pack) throw IoError("No xls.dat");
    if (!data) return;
    JarInflater jar(std::move(*data));
    if (const auto rows = ReadRows(jar, LABELS_FILE, pack)) tables.softlabels = MakeSoftLabelTable(*rows);
    if (const auto rows = ReadRows(jar, TEXTS_FILE, pack)) tables.texts = MakeTextTable(*rows);
}

void LoadLanguagePack(LanguageTables& tables, const std::optional<Bytes>& data,
                      const std::optional<Bytes>& partialData) {
    // With data, the file decides on the defaults, so tables.file must be set before the call.
    // They hold until a header of the pack replaces them.
    const bool is_japanese = data ? tables.file == Language::VELMO_JAPANESE : Language::Japanese();
    tables.code = is_japanese ? "ja-JP" : "en-US";
    tables.title = is_japanese ? "日本語" : "English";
    tables.author = Language::PACK_AUTHOR;
    // The old pack goes first, so that nothing of it is left in the tables when there is no data.
    tables.pack = nullptr;
    tables.hindi = nullptr;
    tables.fontScale = 100;
    if (!data) return ReadGameTexts(tables, nullptr);

    const auto pack = std::make_shared<LanguagePack>();
    pack->records = ReadPackagedTemplate("language_pack_template_en.txt");
    PackReader reader(tables, pack->records);
    // Read first, so that the pack itself replaces whatever both translate.
    if (partialData) reader.Read(*partialData);
    reader.Read(*data);
    // Has to wait until both files are read, as a formula may refer to a text further down, and
    // must come before the marks, while formulas still begin with their equals sign.
    ResolveReferences(pack->records);
    for (LangPackRecord& record : pack->records.records) TakeOverPositionMarks(record);
    // Needed before the comparison and GetFolders below, which both depend on upper and lower
    // case.
    tables.code = NormalCode(tables.code);
    if (tables.title.empty()) tables.title = tables.code;
    if (tables.code == "hi") tables.hindi = HindiGlyphs::Load();
    pack->folders = GetFolders(tables.code);
    SortByLine(*pack);
    TranslateLibrary(*pack);
    tables.pack = pack;  // from here on files come as the pack has them
    // Fills defines through the pointer that may still write. It is the same object as
    // tables.pack, so the entries show there too.
    ReadGameTexts(tables, pack.get());
    tables.fontScale = GetFontScale(tables, pack->records, reader.Scale());
}

}  // namespace library
