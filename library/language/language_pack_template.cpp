// The list of all texts that translators start from.
#include <algorithm>

#include "engine/host.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/storage/storage.h"
#include "library/io/string_util.h"
#include "library/language/builtin_tables.h"
#include "library/language/language.h"
#include "library/language/language_pack.h"
#include "library/language/language_tables.h"
#include "library/language/text_marks.h"
#include "library/types/errors.h"
#include "library/types/jnumbers.h"
#include "library/types/text/letters.h"
#include "library/types/text/string_ex.h"
#include "library/types/text.h"

namespace library {

namespace {

struct Heading {
    std::string title;
    std::string code;
};

// What the languages of an emulated device are called in a Japanese office.
constexpr std::pair<std::string_view, std::string_view> TITLES[] = {
    {"zh-cn", "简体字"},       {"zh-tw", "繁體字"},   {"ko-kr", "한국어"},     {"th-th", "ไทย"},
    {"fr-fr", "フランス語"},   {"de-de", "ドイツ語"}, {"it-it", "イタリア語"}, {"es-es", "スペイント語"},
    {"pt-br", "ポルトガル語"}, {"ru-ru", "ロシア語"}, {"tr-tr", "トルコ語"},   {"hi-in", "インディ語"}};

// "zh-CN" gives the code "zh-CN" and its title from TITLES. An emulated language without a row
// there still sets the code, but keeps the title of the template's language.
Heading GetHeading(bool japanese, const std::string& emulated) {
    Heading heading = {japanese ? "日本語" : "English", japanese ? "ja-JP" : "en-US"};
    if (emulated.empty()) return heading;
    heading.code = emulated;
    const auto title = std::ranges::find(TITLES, ToLowerCase(emulated), [](const auto& t) { return t.first; });
    if (title != std::end(TITLES)) heading.title = title->second;
    return heading;
}

// Version 105 becomes "1.05 - Do not change", from which FindVersion reads "1.05" again. There is
// no line break at the end, as Writer puts one before each line.
std::string MakeHeader(const Heading& heading, int32_t version) {
    constexpr std::string_view KEEP = " - Do not change";
    const std::pair<std::string_view, std::string> lines[] = {
        {"title", heading.title},
        {"language", heading.code},
        {"scale", "auto"},
        {"appli", std::to_string(Config::PID).append(KEEP)},
        {"version",
         (std::to_string(version / 100) + "." + StringUtil::FormatString(version % 100, 2, U'0')).append(KEEP)},
        {"author", "velmoworks"}};
    std::string header;
    for (const auto& [key, value] : lines) {
        if (!header.empty()) header += '\n';
        header.append("\"@").append(key).append("\",\"").append(value).append("\"");
    }
    return header;
}

// The library translates these itself.
bool IsLibraryText(std::string_view text) {
    // A row may hold a real line break where the template has a backslash and an "n", so both
    // spellings are compared.
    return std::ranges::any_of(BUILTIN_MULTI_LANG_TABLE, [text](const BuiltInLanguagesText& row) {
        return row[0] == text || ReplaceAll(row[0], "\n", "\\n") == text;
    });
}

std::string_view WithoutMarks(std::string_view text) {
    // More than one mark may stand at the start, so the loop goes on until none is left.
    for (std::string_view mark = GetPositionMark(text); !mark.empty(); mark = GetPositionMark(text)) {
        text.remove_prefix(mark.size());
    }
    while (text.ends_with("</po>")) text.remove_suffix(5);
    return text;
}

// Writes the texts as translators get them, those that `present` has in its translation.
class Writer {
public:
    Writer(std::string header, const LanguagePack* present, std::map<std::string, std::string> translations)
        : text_(std::move(header)), present_(present), translations_(std::move(translations)) {}

    // Whether a text is skipped is settled at its numbered line and holds for the lines without a
    // number behind it. This is needed because WriteTranslation writes all lines of the
    // translation at once.
    void Write(std::string_view templateSource) {
        for (LangPackTemplateLines lines(templateSource); lines.Next();) {
            if (lines.id.empty()) {
                if (!skips_) Write(lines);
                continue;
            }
            // Must be set first, as WriteTranslation looks the number up and WriteLine prints it.
            number_ = JInteger::ParseInt(lines.id);
            skips_ = IsLibraryText(lines.text) || WriteTranslation();
            if (!skips_) Write(lines);
        }
    }

    std::string text_;
    bool has_translations_ = false;

private:
    // False means that nothing was written and the original has to stand in.
    bool WriteTranslation() {
        if (!present_) return false;
        const auto found = present_->records.numbers.find(*number_);
        if (found == present_->records.numbers.end() || found->second->To.empty()) return false;
        for (const std::string& line : found->second->To) WriteLine(line);
        has_translations_ = true;
        return true;
    }

    void Write(const LangPackTemplateLines& line) {
        std::string text(line.text);
        if (ToLowerCase(line.file) == "lib.language") {
            // extract takes the translation out of the map, so a second text with the same wording
            // keeps the original.
            if (const auto node = translations_.extract(text)) text = node.mapped();
        }
        const std::string_view shown = WithoutMarks(text);
        // A line of nothing but marks is left out. number_ then stays set, so the next line of
        // this text gets the number.
        if (!shown.empty()) WriteLine(shown);
    }

    // The first line of a text gets its number.
    void WriteLine(std::string_view line) {
        text_ += '\n';
        if (number_) text_ += '"' + GetPackNumber(*number_) + '"';
        // Marks inside are doubled here, as CSV wants it; OptimizeLanguagePack passes them on as
        // they are.
        text_ += ",\"" + ReplaceAll(line, "\"", "\"\"") + '"';
        number_.reset();
    }

    const LanguagePack* present_;
    std::map<std::string, std::string> translations_;  // of the library's texts
    std::optional<int32_t> number_;                    // none once it is written
    bool skips_ = false;                               // the further lines of the present text
};

// A footer from the shipped pack comes first, then the emulated language ("zh-TW" gives "tc",
// "fr-FR" gives "fr"), then "_ja". The result is empty or starts with "_", so "tc" becomes "_tc".
std::string GetFooter(std::optional<std::string> footer, const std::string& emulated, bool japanese) {
    if (!footer && !emulated.empty()) {
        const std::string code = ToLowerCase(emulated);
        footer = code == "zh-cn" ? "sc" : code == "zh-tw" ? "tc" : code.substr(0, code.find('-'));
    }
    if (!footer && japanese) footer = "_ja";
    if (!footer || footer->empty() || footer->starts_with('_')) return footer.value_or("");
    return "_" + *footer;
}

std::string MakeFileName(const std::string& footer) {
    std::string name;
    for (const char c : Config::OUTPUT_CSV_NAME + footer) {
        // Characters other than ASCII letters, digits and "_" are dropped, hyphens too, so
        // MakeLangPackTemplate turns those of a language code into "_" first.
        const bool is_letter = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_';
        if (is_letter) name += c;
    }
    return name + ".csv";
}

}  // namespace

Language::PackTemplate Language::MakeLangPackTemplate(bool japanese, int32_t version, bool separate) {
    // Held to the end of the method, because writer has only a bare pointer to the pack in it.
    const std::shared_ptr<const LanguageTables> tables = GetLanguageTables();
    const bool has_pack = tables->pack && !tables->pack->records.numbers.empty();
    const bool from_pack = Config::DEBUG && has_pack;
    const std::string emulated =
        Config::NEXA_EDITOR ? engine::GetHost().preferences->GetString("LANGUAGE_EMULATION") : "";
    std::map<std::string, std::string> translations;
    // Writer uses these for the texts of "lib.language" only. The English template takes them for
    // the present language; otherwise they are needed only when a language is emulated.
    if (!from_pack && !japanese) {
        translations = GetBuiltInLanguagePack(GetLanguageCode(), false);
    } else if (!emulated.empty()) {
        translations = GetBuiltInLanguagePack(emulated, japanese);
    }
    const std::string file = japanese ? "language_pack_template_ja.txt" : "language_pack_template_en.txt";
    const std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, false, file);
    if (!data) throw IoError("No " + file);
    const std::string source = ReplaceAll(StringUtil::GetString(*data), "\r\n", "\n");
    const Heading heading = from_pack ? Heading{tables->title, tables->code} : GetHeading(japanese, emulated);

    Writer writer(MakeHeader(heading, version), from_pack ? tables->pack.get() : nullptr, std::move(translations));
    writer.Write(source);
    // Stores the full text before it is optimized, so this step doesn't depend on the optimizing
    // going well.
    Storage::Write(Storage::MEDIA_DATAFOLDER, true, "text.txt", StringEx::GetBytes(writer.text_));

    PackTemplate result;
    // The full text stands in if OptimizeLanguagePack throws: nothing is moved into result before
    // that call has returned.
    result.orgData = writer.text_;
    std::optional<std::string> footer;
    try {
        // Gets the same template as writer, so that the numbers of both fit together.
        OptimizedPack optimized = OptimizeLanguagePack(writer.text_, source, japanese && separate && !has_pack);
        result.orgData = std::move(optimized.originalText);
        result.copyData = std::move(optimized.copyText);
        footer = std::move(optimized.fileFooter);
    } catch (const std::exception& error) {
        if (Config::DEBUG) throw;
        Log::Info(error);
    }
    std::string name = GetFooter(footer, emulated, japanese);
    // Without a footer so far, a pack whose translations went in is named after its language:
    // "pt-BR" gives "_pt_BR". English of the United States keeps the plain name.
    if (name.empty() && writer.has_translations_ && ToLowerCase(tables->code) != "en-us") {
        name = "_" + ReplaceAll(tables->code, "-", "_");
    }
    result.file = MakeFileName(name);
    Log::Info("OUTPUT_NAME    file[" + result.file + "]");
    return result;
}

}  // namespace library
