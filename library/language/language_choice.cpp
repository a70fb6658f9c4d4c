// Changing the language, and telling the player of new ones.
#include <algorithm>

#include "library/app/dialog.h"
#include "library/app/online_services.h"
#include "library/graphics/font.h"
#include "library/io/config.h"
#include "library/io/codecs/jar_inflater.h"
#include "library/io/system/jthread.h"
#include "library/io/log.h"
#include "library/io/storage/player_prefs.h"
#include "library/io/storage/storage.h"
#include "library/language/language.h"
#include "library/language/language_pack.h"
#include "library/language/language_tables.h"
#include "library/media/text_layout.h"
#include "library/types/errors.h"
#include "library/types/text/letters.h"
#include "library/types/text.h"
#include "library/types/text/url_encoder.h"

namespace library {

namespace {

using Text = std::optional<std::string>;
using Data = std::optional<Bytes>;

// These names mean no file. IsCustom would take them for packs from elsewhere, as they lack
// ".csv", so ask this first.
bool IsBuiltIn(std::string_view file) { return file == Language::VELMO_JAPANESE || file == Language::VELMO_ENGLISH; }

// A slash, a colon or a second dot makes the name fail, so a path or an address does not pass as a
// file of the archive: "pt-BR.csv" does, "a/b.csv" and a bare ".csv" do not.
bool IsArchiveFile(std::string_view name) {
    constexpr std::string_view EXTENSION = ".csv";
    if (!name.ends_with(EXTENSION) || name.size() == EXTENSION.size()) return false;
    name.remove_suffix(EXTENSION.size());
    return std::ranges::all_of(name, [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') ||
               std::string_view("_-()").find(c) != std::string_view::npos;
    });
}

// Everything but nothing, and one or two files of the language archive.
bool IsCustom(std::string_view file) {
    const std::vector<std::string> names = SplitAll(file, ",");
    return !file.empty() && (names.size() > 2 || !std::ranges::all_of(names, IsArchiveFile));
}

// On which of the two languages in the program the new one builds.
void SetBaseLanguage(LanguageTables& tables, std::string_view file) {
    // -1 leaves the choice to Language::Get. Below, a priority is set just where the present
    // language is not the wanted one.
    tables.priorityLanguage = -1;
    const bool to_japanese = file == Language::VELMO_JAPANESE || (file.empty() && Language::Japanese());
    if (to_japanese) {
        if (Language::English()) tables.priorityLanguage = Language::JAPANESE;
        // The texts are written in Japanese, so the game's tables are dropped.
        tables.softlabels = tables.texts = nullptr;
    } else if (Language::Japanese()) {
        // Packs build on English too, but the game's own table is loaded here just for "*English".
        // An empty name while English is in force changes nothing beyond the reset above.
        tables.priorityLanguage = Language::ENGLISH;
        if (file == Language::VELMO_ENGLISH) Language::LoadTranslateTable();
    }
}

struct Files {
    Data pack;
    Data partial;  // behind it
};

Files ReadFromArchive(std::string_view file) {
    const std::unique_ptr<JarInflater> archive = JarInflater::OpenPackaged(LANGUAGE_ARCHIVE);
    const std::vector<std::string> names = SplitAll(file, ",");
    // ReadFiles comes here with a name that is not empty and that IsCustom has refused, so there
    // are one or two names.
    return {archive->GetData(names[0]), names.size() > 1 ? archive->GetData(names[1]) : std::nullopt};
}

// None when the files of a pack from elsewhere are not here.
std::optional<Files> ReadFiles(const Text& file, const Data& data) {
    // Bytes handed over win over the name, except for a built-in language, which has no pack.
    if (data && !IsBuiltIn(file.value_or(""))) return Files{data, {}};
    // Empty Files are a success without a pack, unlike nullopt, which makes ChangeLanguage give
    // up.
    if (!file || file->empty() || IsBuiltIn(*file)) return Files{};
    if (!IsCustom(*file)) return ReadFromArchive(*file);
    // The name says where the pack came from; its bytes lie under one fixed name. So just the pack
    // saved last can be read again, whatever name is asked for.
    const Files kept = {Storage::Read(Storage::MEDIA_DATAFOLDER, false, Language::CUSTOM_LANG_FILE), {}};
    return kept.pack ? std::optional(kept) : std::nullopt;
}

// A change that cannot be written now goes with the next one.
void SavePreferences() {
    try {
        PlayerPrefs::Save();
    } catch (const std::exception& error) { Log::Info("The settings were not saved", error); }
}

// Where the player's language is counted. Packs of others only when their author has agreed.
void Report(const LanguageTables& tables, bool custom, bool now) {
    // A built-in language is counted by its name, such as "*English", and a pack by its code.
    std::vector<std::string> page = {IsBuiltIn(tables.file) ? tables.file : tables.code};
    if (custom && PlayerPrefs::GetInt(PREF_CUSTOM_LANG_SEND) == 1) {
        page.push_back(tables.author);
        page.push_back(URLEncoder::Encode(tables.file));
    }
    OnlineServices::Get().ReportLanguage(page, now);
}

void ShowError(std::string_view message) {
    const std::string text = ReplaceAll(TrimWhiteSpace(message), "\t", " ");  // no address to open
    Dialog dialog(Dialog::DIALOG_INFO, "Error");
    dialog.SetText(text.empty() ? "An error has occurred." : text);
    dialog.Show();
}

// Lives as long as the program runs. CheckNewLanguage works it out from the stored count while it
// is INIT.
int32_t new_state = Language::LANGUAGENEW_STATE_INIT;

}  // namespace

// False: the files are not here.
bool Language::ChangeLanguage(const Text& file, const Data& data, bool custom, bool save) {
    const std::string name = file.value_or("");
    // All is prepared in the draft. A return or an exception before Apply leaves the language in
    // force as it was.
    LanguageDraft draft;
    // No file at all, unlike an empty name, keeps the base language and loads the rest anew.
    if (file) SetBaseLanguage(*draft, name);
    const std::optional<Files> files = ReadFiles(file, data);
    if (!files) return false;
    LoadLanguagePack(*draft, files->pack, files->partial);
    if (!custom) {
        // The pack's own title remains where GetTitle knows none, as for "fr-FR". Packs from
        // elsewhere keep both their title and their author.
        draft->title = GetTitle(draft->code).value_or(draft->title);
        draft->author = PACK_AUTHOR;
    }
    draft->file = name;
    if (draft->local) draft->local = MakeLocalTexts();
    // ReadFiles takes the pack from here when it is asked for without data. Writing comes before
    // Apply, so a failed write ends the change while the old language is still in force.
    if (save && custom && files->pack) {
        Storage::Write(Storage::MEDIA_DATAFOLDER, false, CUSTOM_LANG_FILE, *files->pack);
        PlayerPrefs::SetString(PREF_CUSTOM_LANG_LOCATION, name);
    }
    // From here on the new texts count. The layouts are cleared after the new scale is set, or old
    // measures could get back into their cache.
    draft.Apply();
    Font::SetScale(draft->fontScale);
    Font::SetOffset(0);
    TextLayout::ClearCache();
    // While initialized_ is false a change does not count as the player's own.
    if (file && initialized_) PlayerPrefs::SetInt(PREF_USER_CHANGED, 1);
    if (save) PlayerPrefs::SetString(PREF_LANG_PACK, name);
    // Written when either of the two lines above has set something.
    if (save || (file && initialized_)) SavePreferences();
    Report(*draft, custom, save);
    return true;
}

bool Language::SetLanguagePack(const Text& file, const Data& data, bool save) {
    Log::Info("SetLanguagePack[" + file.value_or("null") + "]");
    if (Config::IsXbox() && file && IsBuiltIn(*file)) JThread::Sleep(1000);
    // The order matters: IsCustom alone would say true for "*English".
    const bool custom = file && !IsBuiltIn(*file) && IsCustom(*file);
    try {
        return ChangeLanguage(file, data, custom, save);
    } catch (const std::exception& error) {
        // Failures of every kind that derives from std::exception end as false. A dialog tells the
        // player just about packs from elsewhere; the others are logged.
        Log::Info(error);
        if (custom) ShowError(error.what());
        return false;
    }
}

std::string Language::GetLanguagePackFile() { return GetLanguageTables()->file; }

std::vector<std::string> Language::GetLanguagePackFolders() {
    const std::shared_ptr<const LanguageTables> tables = GetLanguageTables();
    // A copy, so the list stays usable after another language is chosen.
    return tables->pack ? tables->pack->folders : std::vector<std::string>();
}

std::optional<std::string> Language::GetCustomLanguagePackLocation() {
    // Keeps "no pack was ever saved" apart from a saved empty location.
    if (!PlayerPrefs::HasKey(PREF_CUSTOM_LANG_LOCATION)) return std::nullopt;
    return PlayerPrefs::GetString(PREF_CUSTOM_LANG_LOCATION);
}

std::optional<std::string> Language::GetTitle(std::string_view code) {
    const std::string name = ToLowerCase(code);
    if (name.starts_with("ja")) return "日本語";
    if (name == "en" || name == "en-us") return "English";
    // Must stand before the general "zh" below, which gives the traditional title to all other
    // Chinese codes.
    if (name.starts_with("zh-cn") || name.starts_with("zh-sg")) return "中文(简体)";
    if (name.starts_with("zh")) return "中文(繁體)";
    if (name.starts_with("ko")) return "한국어";
    return std::nullopt;
}

// --- New languages ---------------------------------------------------------------------------------------------

void Language::CheckNewLanguage() {
    if (new_state != LANGUAGENEW_STATE_INIT) return;
    const auto count = static_cast<int32_t>(GetSystemLanguagePackFiles().size());
    const bool has_looked = PlayerPrefs::HasKey(PREF_LANG_NEW);
    const int32_t known = PlayerPrefs::GetInt(PREF_LANG_NEW);
    // A player who has never looked is told whatever the count. With 12 known and 14 found it is
    // DISP; with 14 known and 12 found it is NONE, though the difference is logged.
    new_state = !has_looked || known < count ? LANGUAGENEW_STATE_DISP : LANGUAGENEW_STATE_NONE;
    if (!has_looked) {
        Log::Info("PlayerPrefs[PREF_LANG_NEW]    Not");
    } else if (known != count) {
        Log::Info("[CheckNewLanguage]    langs.Length(" + std::to_string(count) + ")    prev(" + std::to_string(known) +
                  ")");
    }
}

int32_t Language::GetNewLanguageState() { return new_state; }

void Language::SetNewLanguageState(int32_t state) { new_state = state; }

void Language::SaveNewLanguage() {
    new_state = LANGUAGENEW_STATE_NONE;
    // Counted anew and stored, so that the next run compares with what the player has seen now.
    const auto count = static_cast<int32_t>(GetSystemLanguagePackFiles().size());
    PlayerPrefs::SetInt(PREF_LANG_NEW, count);
    SavePreferences();
    Log::Info("SaveNewLanguage(" + std::string(PREF_LANG_NEW) + ", " + std::to_string(count) + ")");
}

void Language::DeleteNewLanguage() {
    // Removes just the stored count. new_state stays, so the notice returns in the next run, or
    // once the state is INIT again and is checked.
    PlayerPrefs::DeleteKey(PREF_LANG_NEW);
    SavePreferences();
}

}  // namespace library
