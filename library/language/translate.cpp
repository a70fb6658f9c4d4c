// How a text finds its translation.
#include "library/language/builtin_tables.h"
#include "library/language/forced_texts.h"
#include "library/language/language.h"
#include "library/language/language_pack.h"
#include "library/language/language_tables.h"
#include "library/language/text_marks.h"
#include "library/types/text.h"

namespace library {

namespace {

constexpr std::string_view TAB_MARK = "¥t";  // a tab in a table
constexpr char DONT_TRANSLATE = '\b';

// Both sides are stored with "<br>", so a text with real line breaks is found only after the same
// change, which the callers try.
std::shared_ptr<const TranslationTable> MakeEnglish(std::span<const BuiltInText> texts) {
    auto table = std::make_shared<TranslationTable>(true);
    for (const BuiltInText& text : texts) table->Add(LineBreaksToMarks(text.japanese), LineBreaksToMarks(text.english));
    return table;
}

const std::string* FindBuiltIn(const LanguageTables& tables, std::string_view text) {
    static const std::shared_ptr<const TranslationTable> english = MakeEnglish(BUILTIN_TRANSLATE_TABLE);
    // The texts of a pack stand in for the English ones as a whole: what the pack lacks is not
    // looked up in English here.
    return (tables.pack && tables.pack->texts ? *tables.pack->texts : *english).Find(text);
}

const std::string* FindBuiltInSoftLabel(const LanguageTables& tables, std::string_view label) {
    static const std::shared_ptr<const TranslationTable> english = MakeEnglish(BUILTIN_SOFTLABEL_TABLE);
    return (tables.pack && tables.pack->softlabels ? *tables.pack->softlabels : *english).Find(label);
}

const std::string* FindIn(const TextMap& texts, std::string_view text) {
    const auto found = texts.find(text);
    return found == texts.end() ? nullptr : &found->second;
}

std::string_view WithoutReturns(std::string_view text) {
    while (text.ends_with('\r')) text.remove_suffix(1);
    return text;
}

// Tries the text as it is, without '\r' at its end, and then both again with "<br>" for the line
// breaks.
const std::string* FindForConsole(const TextMap& texts, std::string_view text) {
    for (const std::string& written : {std::string(text), LineBreaksToMarks(text)}) {
        if (const std::string* const found = FindIn(texts, written)) return found;
        if (const std::string* const found = FindIn(texts, WithoutReturns(written))) return found;
    }
    return nullptr;
}

// Changes nothing unless a controller is shown and there are console wordings. The position mark
// is taken off for the search and put back before the wording that was found.
std::string ForConsole(const LanguageTables& tables, std::string text) {
    if (!tables.local || tables.local->console.empty() || !Language::IsControllerShown()) return text;
    const std::string_view place = GetPositionMark(text);
    const std::string* const found =
        FindForConsole(tables.local->console, place.empty() ? text : RemovePositionMarks(text));
    return found ? std::string(place) + *found : text;
}

// In the library's table of several languages.
const std::string* FindLocal(const LanguageTables& tables, std::string_view text) {
    if (!tables.local) return nullptr;
    const std::string* const found = FindIn(tables.local->texts, text);
    return found ? found : FindIn(tables.local->texts, LineBreaksToMarks(text));
}

std::string Find(const LanguageTables& tables, std::string_view text);

std::string Force(const LanguageTables& tables, std::string text) {
    // The replacements are themselves looked up with Find, which would come back here without end
    // if the copy still had its forced texts.
    LanguageTables others = tables;
    others.forced = nullptr;
    return tables.forced->Apply(std::move(text),
                                [&](std::string_view replacement) { return Find(others, replacement); });
}

// The text itself when no table has it.
std::string Find(const LanguageTables& tables, std::string_view text) {
    const std::string place(GetPositionMark(text));
    text.remove_prefix(place.size());
    if (tables.texts) {
        if (const std::string* const found = tables.texts->Find(text)) return place + ForConsole(tables, *found);
    }
    if (!Language::Japanese()) {
        if (const std::string* const found = FindBuiltIn(tables, text)) return place + ForConsole(tables, *found);
    }
    std::string label = ForConsole(tables, TranslateSoftLabel(tables, text));
    // Only a text that neither table above knew gets here; found translations are not forced.
    if (tables.forced) label = Force(tables, std::move(label));
    return place + label;
}

// A text whose last marks close something may be known without them.
std::string FindWithin(const LanguageTables& tables, const std::string& text) {
    std::string found = Find(tables, text);
    if (found != text) return found;
    std::string_view rest = text;
    for (std::string_view mark = GetClosingMark(rest); !mark.empty(); mark = GetClosingMark(rest)) {
        rest.remove_suffix(mark.size());
        found = Find(tables, rest);
        if (found != rest) return found + text.substr(rest.size());
    }
    return text;
}

std::string TranslateParts(const LanguageTables& tables, const std::string& text) {
    std::string result;
    for (const std::string& part : SplitAll(text, "\t")) result += FindWithin(tables, part) + '\t';
    // Each part was given a tab, the last one too, which the text didn't have.
    result.pop_back();
    return result;
}

// Tables write a tab as "¥t", so "a\tb" is first sought whole as "a¥tb", then with "<br>" for its
// line breaks. Only if both fail, and with tabCheck, are the pieces between the tabs translated
// singly.
std::string TranslateWithTabs(const LanguageTables& tables, const std::string& text, bool tabCheck) {
    const std::string marked = ReplaceAll(text, "\t", TAB_MARK);
    for (const std::string& written : {marked, ReplaceAll(marked, "\n", "<br>")}) {
        const std::string found = FindWithin(tables, written);
        if (found != written) return ReplaceAll(found, TAB_MARK, "\t");
    }
    return tabCheck ? TranslateParts(tables, text) : text;
}

std::string TranslateByTables(const LanguageTables& tables, std::string_view original, bool tabCheck) {
    // Must come before the search, since the tab mark and the tables are written with "¥". The
    // change stays in the result even when no translation is found.
    std::string text = ReplaceAll(original, "\\", "¥");
    if (text.find(DONT_TRANSLATE) != std::string::npos) {
        // Without forced texts the text comes back untranslated, only without these characters.
        // With them it goes on to the tables, and just the ones at both ends are removed.
        if (!tables.forced) return ReplaceAll(text, "\b", "");
        text.erase(0, text.find_first_not_of(DONT_TRANSLATE));
        text.erase(text.find_last_not_of(DONT_TRANSLATE) + 1);
    }
    // Wordings for controllers are used even where translation is off.
    if (!Language::TranslateEnable()) return ForConsole(tables, std::move(text));
    // Colours in capitals would otherwise keep a text from matching a key with small ones.
    text = LowerColorMarks(text);
    if (text.find('\t') != std::string::npos) return TranslateWithTabs(tables, text, tabCheck);
    std::string found = FindWithin(tables, text);
    if (found != text) return found;
    const std::string marked = LineBreaksToMarks(text);
    if (marked == text) return text;
    found = FindWithin(tables, marked);
    // If the second try fails too, the real line breaks are returned, not the marks.
    return found != marked ? found : text;
}

}  // namespace

std::string Translate(const LanguageTables& tables, std::string_view text, bool tabCheck) {
    if (text.empty()) return {};
    std::string found = TranslateByTables(tables, text, tabCheck);
    // With a pack, a changed text counts as known only if the pack defines the original; otherwise
    // the library's own table may replace it. Without a pack any change is enough, and that table
    // is asked only for texts that came back as they were.
    const bool is_known = found != text && (!tables.pack || tables.pack->defines.contains(std::string(text)));
    if (is_known) return found;
    const std::string* const local = FindLocal(tables, text);
    return local ? ForConsole(tables, *local) : found;
}

bool Language::TranslateConsoleText(std::string_view text, std::string& to) {
    to = ForConsole(*GetLanguageTables(), std::string(text));
    return to != text;
}

bool Language::TranslateBuiltInMultiLangText(std::string_view text, std::string& to) {
    const std::shared_ptr<const LanguageTables> tables = GetLanguageTables();
    const std::string* const found = FindLocal(*tables, text);
    // The caller gets the text itself when the result is false.
    to = found ? *found : text;
    return found != nullptr;
}

// Asks the game's labels first, in Japanese too, where it then stops. With a pack the library's
// own table comes before the built-in labels. An unknown label comes back unchanged, which Find
// relies on.
std::string TranslateSoftLabel(const LanguageTables& tables, std::string_view softlabel) {
    std::string label(softlabel);
    if (label.empty() || !Language::TranslateEnable()) return label;
    if (tables.softlabels) {
        if (const std::string* const found = tables.softlabels->Find(label)) return *found;
    }
    if (Language::Japanese()) return label;
    if (tables.pack) {
        if (const std::string* const found = FindLocal(tables, label)) return ForConsole(tables, *found);
    }
    const std::string* const found = FindBuiltInSoftLabel(tables, label);
    return found ? *found : label;
}

}  // namespace library
