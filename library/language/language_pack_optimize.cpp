// Leaves translators less to do.
#include <algorithm>
#include <tuple>

#include "library/io/codecs/jar_inflater.h"
#include "library/io/log.h"
#include "library/io/storage/storage.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/language/language_pack.h"
#include "library/types/errors.h"
#include "library/types/text/jlocale.h"
#include "library/types/text/jstring.h"
#include "library/types/text/letters.h"
#include "library/types/text.h"

namespace library {

namespace {

// "Sword+2" is "Sword" and "+2".
struct NameElement {
    // "Sword+2" is read from its end: "2" and "+" belong to the footer, "d" does not, so text is
    // "Sword" and footer is "+2". A name made only of such characters, like "100", leaves text
    // empty, which ReplaceVariants checks for.
    explicit NameElement(std::string_view src) {
        const std::u32string characters = ToUtf32(src);
        const auto is_footer = [](char32_t c) {
            return c == U'+' || c == U'-' || (c >= U'0' && c <= U'9') || (c >= U'Ⅰ' && c <= U'Ⅹ');
        };
        const auto begin = std::find_if_not(characters.rbegin(), characters.rend(), is_footer).base();
        text = ToUtf8({characters.begin(), begin});
        footer = ToUtf8({begin, characters.end()});
    }

    std::string text, footer;
};

// Once ReplaceVariants has run, reference points to another entry of the same map. Its nodes stay
// in place, so the pointers hold as long as nothing is erased and the map isn't copied.
struct Entry {
    LangPackRecord record;
    const Entry* reference = nullptr;  // of whose translation this one is made
    bool is_copied = false;            // from a pack that the program has
};
using Entries = std::map<int32_t, Entry>;

// The pack brings the number and the translation, the template the file and the original lines.
// These are copied, as the caller's template is gone after the call. A number that the template
// lacks keeps an empty From, so later steps leave it alone.
Entries ReadEntries(std::string_view data, const LangPackTemplate& texts) {
    Entries entries;
    for (auto& [number, record] : ReadLangPackRecords(data)) {
        Entry& entry = entries[number];
        entry.record = std::move(record);
        const auto found = texts.numbers.find(number);
        if (found == texts.numbers.end()) continue;
        entry.record.File = found->second->File;
        entry.record.From = found->second->From;
    }
    return entries;
}

// If text 12 is "Sword+1", the name "Sword+3" becomes =MID(#00012,1,-2)&'+3': the translation of
// 12 without its last two characters, then "+3". This counts on that translation ending in a
// footer as long as the original's.
std::string MakeFormula(int32_t number, const NameElement& first, const NameElement& name) {
    const std::string reference = GetPackNumber(number);
    if (first.footer == name.footer) return "=" + reference;
    const std::string end = first.footer.empty() ? "" : ",-" + std::to_string(Length(first.footer));
    return "=MID(" + reference + ",1" + end + ")" + (name.footer.empty() ? "" : "&'" + name.footer + "'");
}

// The map runs by rising number, so the lowest number with a given text becomes the base and keeps
// its translation, and later ones refer back to it. A base has no reference itself, so there are
// no chains.
void ReplaceVariants(Entries& entries) {
    std::map<std::string, std::pair<const Entry*, NameElement>> names;
    for (auto& [number, entry] : entries) {
        if (entry.record.From.size() != 1 || entry.record.To.size() != 1) continue;
        const NameElement name(entry.record.From[0]);
        // Names like "10" and "+2" would otherwise count as variants of each other.
        if (name.text.empty()) continue;
        const auto [first, added] = names.try_emplace(name.text, &entry, name);
        if (added) continue;
        entry.reference = first->second.first;
        entry.record.To[0] = MakeFormula(entry.reference->record.Id, first->second.second, name);
    }
}

// --- Translations that the program has ---------------------------------------------------------------------------

struct ShippedPack {
    std::string name;
    std::string text;
};

// Against "ja-jp" the code "ja-jp" scores 2, "ja" 1 and "en" 0. Both arguments must be in lower
// case already.
int32_t GetScore(const std::string& code, const std::string& locale) {
    if (code == locale) return 2;
    return code == locale.substr(0, locale.find('-')) ? 1 : 0;
}

// In each folder of the archive the pack for the device's language, if there is one.
std::vector<ShippedPack> FindShippedPacks(const JarInflater& archive) {
    const std::string locale = ToLowerCase(JLocale::GetDefault().ToString());
    // Keeps the order of the archive, which best, sorted by name, would lose. It matters since
    // OptimizeLanguagePack lets later packs overwrite what earlier ones set.
    std::vector<std::string> folders;
    std::map<std::string, std::pair<int32_t, ShippedPack>> best;
    for (const std::string& name : archive.GetFiles()) {
        const std::size_t slash = name.rfind('/');
        if (slash == std::string::npos || !name.ends_with(".csv")) continue;
        const std::optional<Bytes> data = archive.GetData(name);
        const int32_t score = GetScore(ToLowerCase(Language::GetLanguagePackInfo(data).Code.value_or("")), locale);
        const std::string folder = name.substr(0, slash);
        if (!best.contains(folder)) folders.push_back(folder);
        auto& [highest, pack] = best[folder];
        // A new folder starts at 0, so a pack that scores 0 doesn't get in, and among equal scores
        // the first file stays.
        if (score <= highest) continue;
        highest = score;
        pack = {name, JString::New(*data)};
    }
    std::vector<ShippedPack> packs;
    for (const std::string& folder : folders) {
        if (best[folder].first > 0) packs.push_back(std::move(best[folder].second));
    }
    return packs;
}

// The value behind `"@title",` or `@title,`. Nothing when the text has no such line.
std::string_view FindValue(std::string_view text, std::string_view key) {
    // In "@title","My pack" a mark, a comma and a mark follow the key, and the value ends before
    // the next mark or line end. The result is a view into text, with a null data() when there is
    // no such line.
    const std::size_t found = text.find(key);
    if (found == std::string_view::npos) return {};
    std::string_view rest = text.substr(found + key.size());
    if (rest.starts_with('"')) rest.remove_prefix(1);
    if (!rest.starts_with(',')) return {};
    rest.remove_prefix(1);
    if (rest.starts_with('"')) rest.remove_prefix(1);
    return rest.substr(0, std::min(rest.find_first_of("\"\r\n"), rest.size()));
}

void TakeOverHeader(std::string& header, const std::string& pack) {
    for (const std::string_view key : {"@title", "@language", "@author"}) {
        const std::string_view old = FindValue(header, key);
        // Tests data() and not the length, so that an empty value is filled too. The view is
        // fetched anew for each key, because replace may move the header's characters.
        if (old.data())
            header.replace(static_cast<std::size_t>(old.data() - header.data()), old.size(), FindValue(pack, key));
    }
}

// "packs/menu_sc.csv" gives "sc". The last "_" may also lie in the folder, but then a "/" follows
// it and the rest is no word, so there is no footer. The name must end in ".csv", which
// FindShippedPacks sees to.
std::optional<std::string> GetFooter(std::string_view name) {
    name.remove_suffix(4);  // ".csv"
    const std::size_t line = name.rfind('_');
    if (line == std::string_view::npos) return std::nullopt;
    const std::string_view footer = name.substr(line + 1);
    const bool is_word =
        !footer.empty() && std::ranges::all_of(footer, [](char c) { return (c | 32) >= 'a' && (c | 32) <= 'z'; });
    return is_word ? std::optional<std::string>(footer) : std::nullopt;
}

// Numbers may differ between the two packs, so texts are matched by file and original lines. The
// template beside the shipped pack turns its numbers into these, and entries with the same pair
// get the translation.
void TakeOverTranslations(Entries& entries, const JarInflater& archive, const ShippedPack& pack) {
    const std::string file = pack.name.substr(0, pack.name.rfind('/')) + "/language_pack_template_ja.txt";
    const std::optional<Bytes> data = archive.GetData(file);
    if (!data) throw IoError("No " + file);
    const LangPackTemplate texts = ReadTemplate(StringUtil::GetString(*data));
    std::map<std::pair<std::string, std::vector<std::string>>, std::vector<std::string>> translations;
    const std::map<int32_t, LangPackRecord> records = ReadLangPackRecords(pack.text);
    for (const LangPackRecord& text : texts.records) {
        const auto found = records.find(text.Id);
        if (found == records.end()) continue;
        const std::vector<std::string>& lines = found->second.To;
        // A formula names numbers of the shipped pack, which may stand for other texts here.
        if (std::ranges::any_of(lines, [](const std::string& line) { return line.starts_with('='); })) continue;
        translations.try_emplace({text.File, text.From}, lines);
    }
    for (auto& [number, entry] : entries) {
        // A variant keeps its formula and so follows the new translation of its base.
        if (entry.reference) continue;
        const auto found = translations.find({entry.record.File, entry.record.From});
        if (found == translations.end()) continue;
        entry.record.To = found->second;
        entry.is_copied = true;
    }
}

int64_t CountCharacters(const Entries& entries) {
    int64_t count = 0;
    for (const auto& [number, entry] : entries) {
        if (entry.reference || entry.is_copied) continue;
        for (const std::string& line : entry.record.To) count += Length(line);
    }
    return count;
}

}  // namespace

std::string GetPackNumber(int32_t number) { return "#" + StringUtil::FormatString(number, 5, U'0'); }

// Lines "a" and "b" of text 12 become "#00012","a" and then ,"b" where the empty key marks a
// further line. Quotation marks inside are not doubled here, since Unquote left the doubled ones
// as they were.
void AppendPackRecord(std::string& pack, int32_t number, const std::vector<std::string>& lines) {
    for (std::size_t i = 0; i < lines.size(); ++i) {
        if (!pack.empty()) pack += '\n';
        if (i == 0) pack += '"' + GetPackNumber(number) + '"';
        pack += ",\"" + lines[i] + '"';
    }
}

OptimizedPack OptimizeLanguagePack(std::string_view data, std::string_view templateSource, bool separate) {
    const std::size_t records = data.find("\n\"#");
    if (records == std::string_view::npos) throw FormatError("A language pack without texts");
    std::string header(data.substr(0, records));
    Entries entries = ReadEntries(data, ReadTemplate(templateSource));
    const int64_t before = CountCharacters(entries);
    // Has to come before the shipped packs: their translations go to the bases only, and would
    // otherwise be overwritten by formulas.
    ReplaceVariants(entries);

    OptimizedPack result;
    if (std::optional<Bytes> shipped = Storage::Read(Storage::MEDIA_RESOURCE, false, LANGUAGE_ARCHIVE)) {
        const JarInflater archive(std::move(*shipped));
        for (const ShippedPack& pack : FindShippedPacks(archive)) {
            TakeOverHeader(header, pack.text);
            if (const std::optional<std::string> footer = GetFooter(pack.name)) result.fileFooter = footer;
            TakeOverTranslations(entries, archive, pack);
        }
    }

    result.originalText = header;
    for (const auto& [number, entry] : entries) {
        // A formula needs its base in the same pack, so a variant goes where its base goes.
        const bool is_copied = entry.reference ? entry.reference->is_copied : entry.is_copied;
        AppendPackRecord(separate && is_copied ? result.copyText : result.originalText, number, entry.record.To);
    }
    // The header is added last, as an empty copyText shows that nothing was copied.
    if (!result.copyText.empty()) result.copyText = header + '\n' + result.copyText;
    const int64_t after = CountCharacters(entries);
    // From 2000 to 500 characters is 1500 * 100 / 2000 = 75 percent. A pack without characters
    // shows 0 instead of dividing by zero.
    Log::Info("言語パックの最適化:" + std::to_string(before) + " => " + std::to_string(after) + " 文字 (-" +
              std::to_string(before == 0 ? 0 : (before - after) * 100 / before) + "%)");
    return result;
}

}  // namespace library
