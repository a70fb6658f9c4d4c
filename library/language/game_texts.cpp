// The game's own tables, and what developers lay over them.
#include <algorithm>
#include <map>

#include "library/io/config.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/io/log.h"
#include "library/io/storage/storage.h"
#include "library/language/forced_texts.h"
#include "library/language/language.h"
#include "library/language/language_pack.h"
#include "library/language/language_tables.h"
#include "library/types/errors.h"
#include "library/types/text/jstring.h"
#include "library/types/text.h"

namespace library {

namespace {

std::function<void()>& LoadMethod() {
    static std::function<void()> method;
    return method;
}

// --- Forced translation ----------------------------------------------------------------------------------------

bool IsJapaneseCell(std::string_view cell) {
    constexpr std::size_t LENGTH_MAX = 127;
    const std::u32string characters = ToUtf32(cell);
    return characters.size() <= LENGTH_MAX && characters.find(U'\n') == std::u32string::npos &&
           std::ranges::any_of(characters, [](char32_t character) { return character >= 256; });
}

std::vector<std::string> ReadCells(const JarInflater& jar, const std::string& name) {
    return SplitAll(JString::New(jar.GetData(name).value_or(Bytes())), "\t");
}

// What the same cells hold in the Japanese and in the English version of the game's tables.
std::map<std::string, std::string> CompareTables() {
    std::map<std::string, std::string> texts;
    std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, false, "xls.bytes");
    if (!data) return texts;
    JarInflater jar(std::move(*data));
    constexpr std::string_view FOLDER = "japanese.lproj/";
    for (const std::string& name : jar.GetFiles()) {
        if (!name.starts_with(FOLDER)) continue;
        const std::string english_name = "english.lproj/" + name.substr(FOLDER.size());
        if (!jar.Exist(english_name)) continue;
        jar.UseLanguagePack = false;
        const std::vector<std::string> japanese = ReadCells(jar, name);
        jar.UseLanguagePack = true;
        const std::vector<std::string> english = ReadCells(jar, english_name);
        for (std::size_t i = 0; i < std::min(japanese.size(), english.size()); ++i) {
            if (japanese[i] != english[i] && IsJapaneseCell(japanese[i])) texts[japanese[i]] = english[i];
        }
    }
    return texts;
}

bool IsLatin(std::string_view text) {
    return std::ranges::all_of(ToUtf32(text), [](char32_t character) { return character < 256; });
}

// Lines "pattern, tab, replacement"; "//" begins a remark.
std::shared_ptr<const ForcedTexts> ReadForcedTexts() {
    auto forced = std::make_shared<ForcedTexts>();
    const std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, false, "force_translation.txt");
    for (const std::string& line : SplitAll(JString::New(data.value_or(Bytes())), "\n")) {
        const std::vector<std::string> fields = SplitAll(line, "\t");
        const std::string_view pattern = TrimWhiteSpace(fields.front());
        if (line.starts_with("//") || fields.size() < 2 || pattern.empty()) continue;
        if (Language::Japanese() && !IsLatin(pattern)) continue;
        try {
            forced->Add(pattern, TrimWhiteSpace(fields.back()));
        } catch (const FormatError& error) { Log::Info(error.what(), error); }
    }
    return forced;
}

}  // namespace

// --- The tables ------------------------------------------------------------------------------------------------

std::shared_ptr<const TranslationTable> MakeTextTable(const Language::Rows& rows) {
    auto table = std::make_shared<TranslationTable>(!Language::Japanese());
    for (const auto& row : rows) {
        if (row.size() > 1) table->Add(row[0], row[1]);
    }
    return table;
}

std::shared_ptr<const TranslationTable> MakeSoftLabelTable(const Language::Rows& rows) {
    auto table = std::make_shared<TranslationTable>(true);
    for (const auto& row : rows) {
        if (row.size() > 1) table->AddPlain(row[0], row[1]);
    }
    return table;
}

void Language::SetTextTable(const Rows& textTable) {
    LanguageDraft draft;
    draft->texts = MakeTextTable(textTable);
    draft.Apply();
}

void Language::SetSoftLabelTable(const Rows& softlabelTable) {
    LanguageDraft draft;
    draft->softlabels = MakeSoftLabelTable(softlabelTable);
    draft.Apply();
}

void Language::ClearTextTable() {
    LanguageDraft draft;
    draft->texts = nullptr;
    draft.Apply();
}

void Language::ClearSoftLabelTable() {
    LanguageDraft draft;
    draft->softlabels = nullptr;
    draft.Apply();
}

void Language::RegistTranslateTable(std::function<void()> method) { LoadMethod() = std::move(method); }

void Language::LoadTranslateTable() {
    if (LoadMethod()) return LoadMethod()();
    try {
        LanguageDraft draft;
        ReadGameTexts(*draft, nullptr);
        draft.Apply();
    } catch (const std::exception& error) { Log::Swallowed("Reading the game's texts", error); }
}

// --- For developers --------------------------------------------------------------------------------------------

void Language::StartForceTranslation() {
    LanguageDraft draft;
    if (!Japanese()) {
        auto texts =
            draft->texts ? std::make_shared<TranslationTable>(*draft->texts) : std::make_shared<TranslationTable>(true);
        for (const auto& [japanese, english] : CompareTables()) texts->AddPlain(japanese, english);
        draft->texts = texts;
    }
    draft->forced = ReadForcedTexts();
    draft.Apply();
}

}  // namespace library
