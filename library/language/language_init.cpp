// The start: which languages there are, and which one the player has.
#include <algorithm>
#include <array>

#include "engine/host.h"
#include "library/app/input/action_replay.h"
#include "library/app/dialog.h"
#include "library/graphics/font.h"
#include "library/io/config.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/io/system/jthread.h"
#include "library/io/log.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/storage/storage.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/language/language_pack.h"
#include "library/language/language_tables.h"
#include "library/types/errors.h"
#include "library/types/jnumbers.h"
#include "library/types/text/letters.h"
#include "library/types/text.h"

namespace library {

namespace {

// Built by the first start, main thread only.
struct PackLists {
    // Set before the lists are filled, so a failed attempt is not repeated by the next Init. Only
    // InitStaticFields clears it again.
    bool built = false;
    std::vector<Language::PackEntry> selectable;  // the most important one first
    std::vector<Language::PackEntry> disabled;
    LanguageConfig config;
};

PackLists& ThePacks() {
    static PackLists packs;
    return packs;
}

// --- The list of packs -----------------------------------------------------------------------------------------

// Files of the same title, code and author are one pack. Copies of earlier translations come last.
void AddFile(std::vector<Language::PackEntry>& entries, std::map<std::string, std::size_t>& places,
             const std::string& name, const Language::LanguagePackInfo& info) {
    const std::string title = info.Title.value_or(""), code = info.Code.value_or("");
    // The stored value is the index that the new entry is about to get, so it must be taken before
    // the push_back. A missing title, code or author counts as empty text in the key.
    const auto [place, added] = places.try_emplace(title + "." + code + "." + info.Author.value_or(""), entries.size());
    if (added) return void(entries.push_back({title, name, code}));
    std::string& file = entries[place->second].file;
    // Later files go to the front and copies to the back: "a.csv", then "b.csv", then "a(cpy).csv"
    // give "b.csv,a.csv,a(cpy).csv". The joined text is also what the preference PREF_LANG_PACK
    // holds.
    file = name.find("(cpy)") != std::string::npos ? file + "," + name : name + "," + file;
}

void AddFiles(const JarInflater& archive, std::vector<Language::PackEntry>& entries) {
    std::map<std::string, std::size_t> places;
    for (const std::string& name : archive.GetFiles()) {
        // Only tables at the top level of the archive are packs. This also passes over config.inf.
        if (name.find('/') != std::string::npos || !name.ends_with(".csv")) continue;
        AddFile(entries, places, name, Language::GetLanguagePackInfo(archive.GetData(name)));
    }
}

bool IsSwitchedOff(const std::string& code) {
    const std::pair<std::string_view, bool> switches[] = {
        {"zh-cn", Config::LANG_CN_ENABLE}, {"zh", Config::LANG_TW_ENABLE}, {"th", Config::LANG_TH_ENABLE},
        {"ko", Config::LANG_KR_ENABLE},    {"fr", Config::LANG_FR_ENABLE}, {"de", Config::LANG_DE_ENABLE},
        {"it", Config::LANG_IT_ENABLE},    {"es", Config::LANG_ES_ENABLE}, {"pt", Config::LANG_PT_ENABLE},
        {"ru", Config::LANG_RU_ENABLE},    {"ar", Config::LANG_AR_ENABLE}, {"hi", Config::LANG_HI_ENABLE},
        {"tr", Config::LANG_TR_ENABLE}};
    // The comparison is exact, so the code must come in lower case, as Settings keeps it. A code
    // that is not in the list counts as switched on.
    return std::ranges::any_of(switches, [&](const auto& s) { return s.first == code && !s.second; });
}

void Arrange(PackLists& packs) {
    const auto get = [&](const Language::PackEntry& entry) { return packs.config.GetLanguageSettings(entry.code); };
    // The sort is stable and descending: packs of equal priority keep their order, with the two
    // built-in ones in front of those from the archive. A priority of -1 falls behind 0 and above.
    std::ranges::stable_sort(packs.selectable, std::ranges::greater(),
                             [&](const auto& entry) { return get(entry).priority_; });
    const auto is_disabled = [&](const Language::PackEntry& entry) {
        const LanguageConfig::Settings settings = get(entry);
        return settings.Check(LanguageConfig::Disable) || IsSwitchedOff(settings.code_);
    };
    // The copy must come before the erase, which destroys the entries. The disabled ones are kept
    // because IsOutdated has to recognise an earlier choice that is no longer offered.
    std::ranges::copy_if(packs.selectable, std::back_inserter(packs.disabled), is_disabled);
    std::erase_if(packs.selectable, is_disabled);
}

void ListPacks(PackLists& packs) {
    // These two need no archive. Without one, or when reading it fails early, they are still there
    // to choose from.
    packs.selectable = {{"日本語", std::string(Language::VELMO_JAPANESE), "ja-JP"},
                        {"English", std::string(Language::VELMO_ENGLISH), "en-US"}};
    if (std::optional<Bytes> data = Storage::Read(Storage::MEDIA_RESOURCE, false, LANGUAGE_ARCHIVE)) {
        const JarInflater archive(std::move(*data));
        // The configuration has to be loaded before Arrange, which asks it for the priority and
        // the flags of each pack.
        if (const std::optional<Bytes> config = archive.GetData("config.inf")) packs.config.Load(*config);
        packs.config.enable_ = true;
        AddFiles(archive, packs.selectable);
    }
    Arrange(packs);
}

// What is known before an error must do.
void BuildPackLists(PackLists& packs) {
    packs = PackLists();
    packs.built = true;
    try {
        // An exception skips Arrange, so the entries gathered up to then stay unsorted and none is
        // moved to the disabled ones.
        ListPacks(packs);
    } catch (const std::exception& error) {
        if (!Config::PRINT) return;
        Log::Info(error);
        Dialog dialog(Dialog::DIALOG_ERROR, "error");
        dialog.SetText(error.what());
        dialog.Show();
        JThread::Sleep(1000);
    }
}

void FindRights(PackLists& packs) {
    // One selectable pack with the right is enough to grant it. Disabled packs have already left
    // this list and grant nothing.
    for (const Language::PackEntry& entry : packs.selectable) {
        const LanguageConfig::Settings settings = packs.config.GetLanguageSettings(entry.code);
        packs.config.switchable_ |= settings.Check(LanguageConfig::Switch);
        packs.config.creatable_ |= settings.Check(LanguageConfig::Create);
    }
}

// --- The choice ------------------------------------------------------------------------------------------------

// Whether what was chosen before no longer counts.
bool IsOutdated(const PackLists& packs, const std::string& file, const JLocale& locale) {
    const bool was_automatic = PlayerPrefs::GetInt(PREF_LANG_MATCH) == 0;  // and the device's language was not there
    // One reason is enough: the player may not switch, an automatic choice found no file or only
    // one that starts with '*' and was not changed by the player, the device's locale is another
    // one, or the pack is now disabled. The last test compares the whole joined file list, not
    // single names.
    return !packs.config.switchable_ || (was_automatic && file.empty()) ||
           (was_automatic && file.starts_with('*') && PlayerPrefs::GetInt(PREF_USER_CHANGED) == 0) ||
           PlayerPrefs::GetString(PREF_LAST_LOCALE) != locale.ToString() ||
           std::ranges::find(packs.disabled, file, &Language::PackEntry::file) != packs.disabled.end();
}

void ForgetOutdated(const PackLists& packs, const JLocale& locale) {
    if (PlayerPrefs::HasKey(PREF_LANG_PACK) && IsOutdated(packs, PlayerPrefs::GetString(PREF_LANG_PACK), locale)) {
        // ChoosePack does nothing while this key exists, so deleting it is what brings about a new
        // choice.
        PlayerPrefs::DeleteKey(PREF_LANG_PACK);
        Log::Info("PlayerPrefs.DeleteKey(PREF_LANG_PACK)");
    }
    // Stored only after the comparison in IsOutdated. Earlier, a change of the device's locale
    // would go unnoticed.
    PlayerPrefs::SetString(PREF_LAST_LOCALE, locale.ToString());
}

std::string GetCountry(const std::string& language, std::string country) {
    // Only Chinese borrows from another country: "zh" with "hk" looks for "zh-tw", with "sg" for
    // "zh-cn". Both arguments must be in lower case.
    if (language != "zh") return country;
    if (country == "sg") return "cn";
    return country == "hk" || country == "mo" ? "tw" : country;
}

// The pack for the device's language and country, else for its language, else none.
const Language::PackEntry* FindPack(const std::vector<Language::PackEntry>& entries, const JLocale& locale) {
    const std::string language = ToLowerCase(locale.GetLanguage());
    const std::string country = GetCountry(language, ToLowerCase(locale.GetCountry()));
    const Language::PackEntry *exact = nullptr, *close = nullptr;
    // An English build offers a Japanese device no match, so ChoosePack takes the first pack of
    // the list and records that nothing matched.
    if (Config::LANGUAGE == Language::ENGLISH && language == "ja") return nullptr;
    for (const Language::PackEntry& entry : entries) {
        const std::string code = ToLowerCase(entry.code);
        // The loop does not stop at a hit, so among several fitting packs the last in the list is
        // taken. For a device with "pt-ao", the packs "pt-PT" and "pt-BR" in this order give
        // "pt-BR".
        if (code == language + "-" + country) exact = &entry;
        // A code without a hyphen is compared whole, since find then gives npos and substr takes
        // everything.
        if (code.substr(0, code.find('-')) == language) close = &entry;
    }
    return exact ? exact : close;
}

void ChoosePack(const PackLists& packs, const JLocale& locale) {
    if (PlayerPrefs::HasKey(PREF_LANG_PACK)) return;
    const Language::PackEntry* entry = FindPack(packs.selectable, locale);
    // Recorded before the fallback below fills the entry. Otherwise a pack taken for want of a
    // better one would pass as a match, and IsOutdated could not tell them apart.
    PlayerPrefs::SetInt(PREF_LANG_MATCH, entry ? 1 : 0);
    // The front is the pack with the highest priority, as Arrange has sorted the list.
    if (!entry && !packs.selectable.empty()) entry = &packs.selectable.front();
    if (entry) PlayerPrefs::SetString(PREF_LANG_PACK, entry->file);
}

// --- The files that packs apply to -------------------------------------------------------------------------------

// "item.txt,10,9": the characters that end its lines and the parts of a line.
LangPackFormat ReadFormat(const std::string& line) {
    const std::vector<std::string> fields = SplitAll(line, ",");
    if (fields.size() < 3) throw FormatError("language_pack_format.txt の解析に失敗");
    // The numbers are decimal character codes: 10 is the line feed and 9 the tab. Fields after the
    // third are ignored.
    const auto read = [](const std::string& field) { return static_cast<char16_t>(JInteger::ParseInt(field)); };
    return {fields[0], read(fields[1]), read(fields[2])};
}

void ReadFormats(const Bytes& data) {
    auto formats = std::make_shared<LangPackFormats>();
    // Carriage returns go first, or they would stick to the last number of each line.
    for (const std::string& line : SplitAll(ReplaceAll(StringUtil::GetString(data), "\r", ""), "\n")) {
        if (TrimWhiteSpace(line).empty()) continue;
        const LangPackFormat format = ReadFormat(line);
        std::string name = ToLowerCase(format.File);
        // "Item.txt" is kept as "item", the form in which ConvertLanguagePack looks it up. A later
        // line for the same file replaces the earlier one.
        if (name.ends_with(".txt")) name.resize(name.size() - 4);
        (*formats)[name] = format;
    }
    // The draft is begun only when all lines are read, so a line that throws leaves the present
    // formats as they are.
    LanguageDraft draft;
    draft->formats = std::move(formats);
    draft.Apply();
}

// A program without the list of formats has no packs.
void ApplyChoice() {
    const std::optional<Bytes> formats = Storage::Read(Storage::MEDIA_RESOURCE, false, "language_pack_format.txt");
    if (!formats) return;
    // The formats must be in place before a pack is, since ConvertLanguagePack hands files back
    // unchanged without them.
    ReadFormats(*formats);
    std::optional<std::string> file;
    if (PlayerPrefs::HasKey(PREF_LANG_PACK)) file = PlayerPrefs::GetString(PREF_LANG_PACK);
    // Without a stored choice, file stays empty and no pack is asked for. When the chosen one is
    // refused, the second call asks for none.
    if (!Language::SetLanguagePack(file, std::nullopt, false)) {
        Language::SetLanguagePack(std::nullopt, std::nullopt, true);
    }
}

}  // namespace

void Language::Init() {
    UseResourceLanguage = true;
    initialized_ = false;
    // This empties the lists and clears built, so with this setting each Init reads the archive
    // anew.
    if (Config::MULTIPLE_PACKAGE) InitStaticFields();
    PackLists& packs = ThePacks();
    if (!packs.built) BuildPackLists(packs);
    // Must run before ForgetOutdated, which drops the stored choice when switchable_ is still
    // false.
    FindRights(packs);
    const JLocale locale = JLocale::GetDefault();
    ForgetOutdated(packs, locale);
    ChoosePack(packs, locale);
    ApplyChoice();
    // Such a build must not end up in Japanese, whatever the preferences led to, so the check
    // follows the applied choice and overrides it.
    if (Config::LANGUAGE == ENGLISH && !Config::REGIST_ENABLE && GetLanguageCode() == "ja") {
        SetLanguagePack(std::string(VELMO_ENGLISH), std::nullopt, true);
    }
    CheckNewLanguage();
    MakeBuiltInMultiLangTable();
    const bool develops = Config::DEBUG || ActionReplay::Mode() != ActionReplay::Modes::None;
    // The stored command alone does nothing. It also takes a debug build or an action replay.
    if (develops && PlayerPrefs::GetString("DEVCMD_FORCE_TRANSLATION") == "on") StartForceTranslation();
    initialized_ = true;
}

void Language::InitStaticFields() {
    language_ = -1;
    translateEnable_ = true;
    // Assigning empties the one static object in place, so references from ThePacks stay valid.
    ThePacks() = {};
    RegistTranslateTable(nullptr);
    LanguageDraft draft;
    *draft = {};
    draft.Apply();
    Font::SetScale(100);
    Font::SetOffset(0);
}

std::vector<Language::PackEntry> Language::GetSystemLanguagePackFiles() { return ThePacks().selectable; }

// Asks for the language now in force, not for the device's, so the answer changes with the pack.
LanguageConfig::Settings Language::GetSettings() { return ThePacks().config.GetLanguageSettings(GetLanguageCode()); }

bool Language::IsLanguageSwitch() { return GetSettings().Check(LanguageConfig::Switch); }

bool Language::IsLanguageCreate() { return Config::DEBUG; }

}  // namespace library
