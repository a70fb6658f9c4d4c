// The language of the game. Every text is written in Japanese and passes through here on its way to the
// screen:
//
//     g.DrawString(Language::LT("<0>個 完了", count), x, y);
//
// A translation comes from the first that knows the text: the game's tables, the language pack, the library's
// own tables. What a player reads as "<br>", colours and the like are the tags of TextLayout. A text with a
// character 8 in it is shown without it and never translated, a backslash is shown as ¥.
//
// Translating and reading files: any thread. Choosing a language: main thread.
#pragma once

#include <atomic>
#include <cstdint>
#include <exception>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "library/language/language_config.h"
#include "library/types/bytes.h"
#include "library/types/text/jlocale.h"

namespace library {

class Graphics;

class Language {
public:
    Language() = delete;

    // --- Texts ---------------------------------------------------------------------------------------------------

    // Results are kept as long as they are asked for in every frame. They stand until the end of the frame: copy
    // what you keep.

    // Arguments, with tabs between them, are translated too and take the places "<0>", "<1>" …
    static const std::string& LT(std::string_view text, std::string_view arg = {});
    static const std::string& LT(std::string_view text, int64_t arg);
    static const std::string& LT(std::string_view text, const std::exception& error);
    // With tabCheck the parts of a text with tabs may be translated one by one.
    static const std::string& TranslateText(std::string_view text, bool tabCheck = true);
    static std::string TranslateSoftLabel(std::string_view softlabel);
    // The wording for players with a controller. False, and the text itself, when there is none.
    static bool TranslateConsoleText(std::string_view text, std::string& to);
    static void ClearCache();
    static void RemoveExpiredTranslateCache();  // the application calls it at the end of each update

    // The canvas tells with what the player plays, as its InputDevices, and whether that shows a controller's
    // buttons: then some texts have other wordings.
    static void SetInputDevice(int32_t device, bool controller);
    static bool IsControllerShown() { return controller_; }

    static bool TranslateEnable() { return translateEnable_; }
    static void SetTranslateEnable(bool enable);

    // Devanagari as the font of Hindi has it; other texts stay as they are.
    static std::string UnicodeToChanakya(std::string_view str);
    static inline std::atomic<bool> UnicodeToChanakyaEnable = true;

    // --- The present language ------------------------------------------------------------------------------------

    static constexpr int32_t JAPANESE = 0;
    static constexpr int32_t ENGLISH = 1;

    enum class Languages : int32_t {
        Japanese,
        English,
        Chinese,
        TraditionalChinese,
        Korean,
        Thai,
        French,
        German,
        Italian,
        Spanish,
        Portuguese,
        Russian,
        Arabic,
        Hindi,
        Turkish,
        Other
    };

    static int32_t Get();  // JAPANESE or ENGLISH, on which a language pack builds
    static int32_t Get(const JLocale& locale);
    static bool Japanese() { return Get() == JAPANESE; }
    static bool English() { return Get() == ENGLISH; }
    static const std::string& GetLanguageCode();  // "ja-JP"; stays valid
    static Languages GetLanguage();
    static bool IsJapaneseStyleTextLayout();  // lines break between any two letters
    static bool JapanesePackage();            // is what was installed

    // --- Files of the package in the present language --------------------------------------------------------------

    static std::string GetFolder() { return GetFolder(Get()); }
    static std::string GetFolder(int32_t language);
    static std::vector<std::string> GetLanguagePackFolders();             // of the language pack, searched first
    static inline thread_local bool UseResourceLanguage = true;           // whether they are
    static Bytes ConvertLanguagePack(std::string_view file, Bytes data);  // an archive's file as the pack wants it

    // --- Language packs --------------------------------------------------------------------------------------------

    static constexpr std::string_view VELMO_JAPANESE = "*Japanese";
    static constexpr std::string_view VELMO_ENGLISH = "*English";
    static constexpr std::string_view PACK_AUTHOR = "Velmoworks";  // of those that come with the program
    static constexpr std::string_view CUSTOM_LANG_FILE = "_custom_lang_pack.csv";

    struct PackEntry {
        std::string title;
        std::string file;  // the names of its files, with commas between them
        std::string code;
    };
    struct LanguagePackInfo {
        using Text = std::optional<std::string>;
        Text Author, Code, Title, Appli, Version, Scale;
    };

    static void Init();  // once at start, when the configuration stands
    static void InitStaticFields();

    // By the name of one of the files above, or with `data` one from elsewhere, whose name is where it is from.
    // Nothing unloads. False: the language stays as it was.
    static bool SetLanguagePack(const std::optional<std::string>& file, const std::optional<Bytes>& data, bool save);
    static std::string GetLanguagePackFile();
    static std::vector<PackEntry> GetSystemLanguagePackFiles();  // those that the player can choose
    static std::optional<std::string> GetCustomLanguagePackLocation();
    static LanguagePackInfo GetLanguagePackInfo(const std::optional<Bytes>& data);
    static std::optional<std::string> GetTitle(std::string_view code);  // "中文(简体)" of "zh-CN"
    static LanguageConfig::Settings GetSettings();
    static bool IsLanguageSwitch();  // the player may choose
    static bool IsLanguageCreate();  // packs may be made here

    // Tells the player that there are more languages than before.
    static constexpr int32_t LANGUAGENEW_STATE_INIT = 0;
    static constexpr int32_t LANGUAGENEW_STATE_NONE = 1;
    static constexpr int32_t LANGUAGENEW_STATE_DISP = 2;
    static void CheckNewLanguage();
    static int32_t GetNewLanguageState();
    static void SaveNewLanguage();  // the player has seen them

    // --- The game's tables -------------------------------------------------------------------------------------------

    // A row has the Japanese text and its translation.
    using Rows = std::vector<std::vector<std::string>>;

    static void LoadTranslateTable();  // out of the archive "xls.dat", or as the method does
    static void RegistTranslateTable(std::function<void()> method);

    // --- For developers ------------------------------------------------------------------------------------------------

    static bool IsJoystickEmulation();
    static void StartForceTranslation();

    // The library's own translations of its texts.
    static std::map<std::string, std::string> GetBuiltInLanguagePack(std::string_view code, bool jp);

    struct PackTemplate {
        std::string file;
        std::string orgData;
        std::string copyData;  // what was translated before, when the two are asked for apart
    };
    static PackTemplate MakeLangPackTemplate(bool japanese, int32_t version, bool separate = false);

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    // For the library's own texts that are there in more languages than English.
    static bool TranslateBuiltInMultiLangText(std::string_view text, std::string& to);
    static bool IsJapaneseStyleCalendar();  // year, month, day
    static bool IsWakachiStyle();           // blanks between words
    static bool IsUSA();
    static void DeleteNewLanguage();
    static void DrawNewLanguage(Graphics& g, int32_t x, int32_t y, int32_t yFrame = -1, int32_t sebFrame = -1);
    static void DrawDisplay_BUILTIN_TRANSLATE_TABLE(Graphics& g, int32_t viewW, int32_t viewH, int32_t frame);
    static void SetNewLanguageState(int32_t state);
    static void SetTextTable(const Rows& textTable);
    static void SetSoftLabelTable(const Rows& softlabelTable);
    static void ClearTextTable();
    static void ClearSoftLabelTable();

private:
    static inline std::atomic<bool> translateEnable_ = true;
    static inline std::atomic<int32_t> input_device_ = 0;
    static inline std::atomic<bool> controller_ = false;
    static inline std::atomic<int32_t> language_ = -1;  // −1: not asked for yet
    static inline bool initialized_ = false;
    static bool ChangeLanguage(const std::optional<std::string>& file, const std::optional<Bytes>& data, bool custom,
                               bool save);
    static void MakeBuiltInMultiLangTable();
};

}  // namespace library
