// A language pack: a list "#number,translation" of the game's texts. The template in the program's package says
// which text has which number and where it stands in the game's text files:
//
//     template   12,item,3-1&7-1,Tea          text 12 is the second segment of the lines 4 and 8 of item.txt
//     pack       "#00012","Thé"
//                ,"vert"                      a further line of it
//                "#00013","=MID(#12,1)&'2'"   the same with a 2 behind it
#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_set>
#include <vector>

#include "library/language/translation_table.h"
#include "library/types/bytes.h"

namespace library {

// The player's settings.
constexpr std::string_view PREF_LANG_PACK = "_language_pack";           // the files of the pack
constexpr std::string_view PREF_LANG_MATCH = "_language_pack_match";    // 1: it was chosen for the device's language
constexpr std::string_view PREF_LAST_LOCALE = "_language_pack_locale";  // the device's language at the last start
constexpr std::string_view PREF_CUSTOM_LANG_LOCATION = "_language_pack_location";  // where a pack of others came from
constexpr std::string_view PREF_CUSTOM_LANG_SEND = "_language_pack_send";          // 1: which may be told
constexpr std::string_view PREF_LANG_NEW = "_language_pack_new";                   // how many packs the player knows
constexpr std::string_view PREF_USER_CHANGED = "_language_pack_userchanged";       // 1: the player chose himself

constexpr std::string_view LANGUAGE_ARCHIVE = "language.dat";  // of all packs

// How the lines of one of the game's text files are cut.
struct LangPackFormat {
    std::string File;
    char32_t LineCode = U'\n';
    char32_t SegCode = U'\t';
};
using LangPackFormats = std::map<std::string, LangPackFormat, std::less<>>;  // by the file's name in lower case

struct LangPackRecord {
    struct Position {
        int32_t Line;
        int32_t Segment;
    };

    int32_t Id = 0;
    std::string File;  // in lower case, without extension
    std::vector<Position> Positions;
    std::vector<std::string> From;  // the lines of the text
    std::vector<std::string> To;    // the lines of its translation; none: it has none
};

struct LangPackTemplate {
    LangPackTemplate() = default;
    LangPackTemplate(LangPackTemplate&&) = default;  // records stay where they are
    LangPackTemplate& operator=(LangPackTemplate&&) = default;

    std::deque<LangPackRecord> records;          // in their order
    std::map<int32_t, LangPackRecord*> numbers;  // the last of each
    std::map<std::string, std::vector<LangPackRecord*>, std::less<>> files;
};

// The lines "id,file,places,text" of a template. Those without an id go on with the text before.
class LangPackTemplateLines {
public:
    explicit LangPackTemplateLines(std::string_view text) : text_(text) {}
    bool Next();  // false: that was all

    std::string_view id, file, places, text;

private:
    std::string_view text_;
};

LangPackTemplate ReadTemplate(std::string_view templateSource);
LangPackTemplate ReadPackagedTemplate(std::string_view name);

// The translations of a pack by number, without a template.
std::map<int32_t, LangPackRecord> ReadLangPackRecords(std::string_view langSource);

// The lines "key,value" of a pack, without their quotes.
class LangPackLines {
public:
    explicit LangPackLines(std::string_view text) : text_(text) {}
    bool Next();                            // false: that was all
    std::optional<int32_t> Number() const;  // of a key "#12"

    std::string_view key, value;

private:
    std::string_view text_;
};

std::string KeepCodeCharacters(std::string_view text);  // letters and hyphens

struct LanguagePack {
    struct RecordPosition {
        int32_t Line;
        int32_t Segment;
        const LangPackRecord* Record;
    };

    LangPackTemplate records;
    std::map<std::string, std::vector<RecordPosition>, std::less<>> lines;  // by file; in the order of the file
    std::vector<std::string> folders;                                       // for files in this language
    std::shared_ptr<const TranslationTable> texts;                          // the library's own; null: as in English
    std::shared_ptr<const TranslationTable> softlabels;
    std::unordered_set<std::string> defines;  // the game's texts that the pack translates
};

struct LanguageTables;

// Puts the pack into the tables, or with no data takes the present one out. `partialData` has what the pack itself
// does not translate. On an error the tables are worth nothing.
void LoadLanguagePack(LanguageTables& tables, const std::optional<Bytes>& data,
                      const std::optional<Bytes>& partialData);

// Evaluates translations that refer to others: "=#12", "=MID(#12,3)&'text'".
void ResolveReferences(LangPackTemplate& records);

// The game's texts out of its archive "xls.dat". The pack, when there is one, learns which of them it translates.
void ReadGameTexts(LanguageTables& tables, LanguagePack* pack);

// For translators: what can be made of other texts becomes a formula, and what was translated before is taken over.
struct OptimizedPack {
    std::string originalText;
    std::string copyText;                   // what was taken over, when it is wanted apart
    std::optional<std::string> fileFooter;  // of the language
};
OptimizedPack OptimizeLanguagePack(std::string_view data, std::string_view templateSource, bool separate);

// `"#00012","text"` and further lines below, with a line break in front.
void AppendPackRecord(std::string& pack, int32_t number, const std::vector<std::string>& lines);
std::string GetPackNumber(int32_t number);  // "#00012"

// Per cent by which the font must shrink for texts to be as wide as before.
int32_t MeasureFontScale(const std::vector<LangPackRecord*>& texts);

}  // namespace library
