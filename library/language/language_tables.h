// What the translations come from. Tables in force never change: who sets a language makes new ones aside and
// puts them in place at once, so that everybody else has either the old ones or the new ones.
//
//     LanguageDraft draft;
//     draft->code = "fr-FR";
//     draft->pack = ReadPack(…);  // an error leaves the language as it was
//     draft.Apply();
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "library/language/translation_table.h"

namespace library {

struct LanguagePack;
struct LangPackFormat;
using LangPackFormats = std::map<std::string, LangPackFormat, std::less<>>;

// The library's texts in more languages than English, and the wordings for players with a controller.
struct LocalTexts {
    TextMap texts;
    TextMap console;
};

class ForcedTexts;
class HindiGlyphs;

struct LanguageTables {
    int32_t priorityLanguage = -1;  // on which the present pack builds; −1: that of the device
    // The present pack.
    std::string file;
    std::string code;
    std::string title;
    std::string author;
    int32_t fontScale = 100;                   // per cent
    std::shared_ptr<const LanguagePack> pack;  // null: the language is one of the two built-in ones

    std::shared_ptr<const TranslationTable> texts;       // of the game; null: none
    std::shared_ptr<const TranslationTable> softlabels;  // of the game; null: none
    std::shared_ptr<const LocalTexts> local;             // null before the start
    std::shared_ptr<const ForcedTexts> forced;           // null: off
    std::shared_ptr<const HindiGlyphs> hindi;            // null in other languages, and without a font for it
    std::shared_ptr<const LangPackFormats> formats;      // null: there are no packs
};

// Those in force, or those that this thread is making.
std::shared_ptr<const LanguageTables> GetLanguageTables();
int32_t GetPriorityLanguage();
const std::string* GetPackCode();  // stays valid; null when there is none

class LanguageDraft {
public:
    LanguageDraft();  // begins with the present tables
    ~LanguageDraft();
    LanguageDraft(const LanguageDraft&) = delete;
    LanguageDraft& operator=(const LanguageDraft&) = delete;

    LanguageTables* operator->() { return &tables_; }
    LanguageTables& operator*() { return tables_; }
    void Apply();  // a draft inside another one changes that one

private:
    LanguageTables tables_;
    LanguageTables* outer_;
};

// Out of rows with a Japanese text and its translation. Shorter rows are passed over.
std::shared_ptr<const TranslationTable> MakeTextTable(const std::vector<std::vector<std::string>>& rows);
std::shared_ptr<const TranslationTable> MakeSoftLabelTable(const std::vector<std::vector<std::string>>& rows);

// In the present language.
std::shared_ptr<const LocalTexts> MakeLocalTexts();

// How a text reads in these tables, unchanged when they don't know it.
std::string Translate(const LanguageTables& tables, std::string_view text, bool tabCheck);
std::string TranslateSoftLabel(const LanguageTables& tables, std::string_view softlabel);

}  // namespace library
