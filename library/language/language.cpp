// Which language is in force, and the texts in it.
#include "library/language/language.h"

#include <algorithm>
#include <array>
#include <charconv>

#include "library/io/config.h"
#include "library/io/log.h"
#include "library/io/string_util.h"
#include "library/language/hindi.h"
#include "library/language/language_tables.h"
#include "library/language/translation_cache.h"
#include "library/media/text_layout.h"
#include "library/native/velmo_plugin.h"
#include "library/types/errors.h"
#include "library/types/text/letters.h"

namespace library {

namespace {

// Indexed by JAPANESE (0) and ENGLISH (1) in GetFolder, so the order must follow those constants.
constexpr std::array<std::string_view, 2> FOLDERS = {"Japanese.lproj", "English.lproj"};

TranslationCache& TheCache() {
    static TranslationCache* const cache = new TranslationCache;  // workers may outlive the statics
    return *cache;
}

// Of a code such as "pt-BR".
bool StartsWith(std::string_view code, std::initializer_list<std::string_view> languages) {
    // Two letters decide, whatever the region: "pt-BR" is compared as "pt". A shorter or empty
    // code is compared as it is and throws nothing.
    const std::string lower = ToLowerCase(code.substr(0, 2));
    return std::ranges::find(languages, lower) != languages.end();
}

}  // namespace

// --- Texts -------------------------------------------------------------------------------------------------------

const std::string& Language::LT(std::string_view text, std::string_view arg) {
    // The `true` keeps a text without an argument apart from the entry that TranslateText makes
    // for it with `false`. The device is part of the key because wordings depend on it. On a miss
    // the callback enters the same cache again through TranslateText.
    return TheCache().Get({text, arg, true, input_device_},
                          [&] { return StringUtil::Replace(TranslateText(text), arg); });
}

const std::string& Language::LT(std::string_view text, int64_t arg) {
    // The longest number, -9223372036854775808, takes exactly 20 characters. No zero is written
    // behind the digits, so the view needs both ends.
    std::array<char, 20> digits;
    const char* const end = std::to_chars(digits.data(), digits.data() + digits.size(), arg).ptr;
    return LT(text, std::string_view(digits.data(), end));
}

const std::string& Language::LT(std::string_view text, const std::exception& error) {
    // Name and message go in as one argument for "<0>", but a tab within the message would split
    // it.
    return LT(text, Log::GetThrowableName(error) + ": " + error.what());
}

const std::string& Language::TranslateText(std::string_view text, bool tabCheck) {
    return TheCache().Get({text, {}, false, input_device_}, [&] {
        // This pointer holds the tables until Translate has returned, whatever is put in force
        // meanwhile.
        const std::shared_ptr<const LanguageTables> tables = GetLanguageTables();
        return Translate(*tables, text, tabCheck);
    });
}

std::string Language::TranslateSoftLabel(std::string_view softlabel) {
    // Without `library::` the member of the same name would be found and call itself. The result
    // is not cached here, so it is the caller's own and has no frame limit.
    return library::TranslateSoftLabel(*GetLanguageTables(), softlabel);
}

void Language::ClearCache() {
    TheCache().Clear();
    HindiCache().Clear();
}

void Language::RemoveExpiredTranslateCache() {
    TheCache().EndFrame();
    HindiCache().EndFrame();
}

void Language::SetInputDevice(int32_t device, bool controller) {
    input_device_ = device;
    // exchange gives the old value, so calls in every frame cost no layouts while it stays the
    // same. A new device alone clears nothing here: the translations have it in their key.
    if (controller_.exchange(controller) != controller) TextLayout::ClearCache();  // texts have another wording
}

void Language::SetTranslateEnable(bool enable) {
    if (translateEnable_.exchange(enable) != enable) TextLayout::ClearCache();
}

// --- The present language ----------------------------------------------------------------------------------------

int32_t Language::Get() {
    // The priority is asked for each time and not stored in language_, so the earlier choice
    // returns once it is -1 again.
    const int32_t priority = GetPriorityLanguage();
    if (priority != -1) return priority;
    if (language_ == -1) {
        const bool follows_device = Config::LANG_EN_ENABLE && Config::TRANSLATE;
        // Worked out once. A language fixed by the build wins. Otherwise the device counts if both
        // switches are on, so a German device gives ENGLISH; with either off it is JAPANESE.
        language_ = Config::LANGUAGE != -1 ? Config::LANGUAGE : follows_device ? Get(JLocale::GetDefault()) : JAPANESE;
    }
    return language_;
}

int32_t Language::Get(const JLocale& locale) {
    const int32_t priority = GetPriorityLanguage();
    if (priority != -1) return priority;
    return locale == JLocale::JAPAN || locale == JLocale::JAPANESE ? JAPANESE : ENGLISH;
}

const std::string& Language::GetLanguageCode() {
    static const std::string* const codes = new std::string[2]{"ja-JP", "en-US"};
    const std::string* const code = GetPackCode();
    // A pack's code comes before those of the two languages in the program.
    return code ? *code : codes[Japanese() ? 0 : 1];
}

Language::Languages Language::GetLanguage() {
    static constexpr std::pair<std::string_view, Languages> LANGUAGES[] = {
        {"ja", Languages::Japanese},   {"en", Languages::English},
        {"ko", Languages::Korean},     {"th", Languages::Thai},
        {"fr", Languages::French},     {"de", Languages::German},
        {"it", Languages::Italian},    {"es", Languages::Spanish},
        {"pt", Languages::Portuguese}, {"ru", Languages::Russian},
        {"ar", Languages::Arabic},     {"hi", Languages::Hindi},
        {"tr", Languages::Turkish},    {"zh", Languages::TraditionalChinese}};
    const std::string code = ToLowerCase(GetLanguageCode());
    // Must come before the loop, where "zh" takes every other Chinese code: "zh-TW" becomes
    // TraditionalChinese.
    if (code == "zh-cn") return Languages::Chinese;
    for (const auto& [prefix, language] : LANGUAGES) {
        if (code.starts_with(prefix)) return language;
    }
    return Languages::Other;
}

bool Language::IsJapaneseStyleCalendar() { return StartsWith(GetLanguageCode(), {"ja", "zh", "ko"}); }

// Languages not named here count as written with blanks, Korean among them.
bool Language::IsWakachiStyle() { return !StartsWith(GetLanguageCode(), {"ja", "zh", "th"}); }

bool Language::IsJapaneseStyleTextLayout() { return StartsWith(GetLanguageCode(), {"ja", "zh", "th", "ar"}); }

bool Language::IsUSA() {
    const std::string* const code = GetPackCode();
    // A pack for another English, such as "en-GB", gives false, and so does switched-off
    // translation.
    return !Japanese() && (!code || *code == "en-US") && TranslateEnable();
}

bool Language::JapanesePackage() {
    // The end of the package name decides, in any case of letters. With none of these endings the
    // present language answers.
    const std::string name = ToLowerCase(VelmoPlugin::GetPackageName());
    if (name.ends_with("ja") || name.ends_with("jal")) return true;
    if (name.ends_with("en") || name.ends_with("enl")) return false;
    return Japanese();
}

// --- Files -------------------------------------------------------------------------------------------------------

std::string Language::GetFolder(int32_t language) { return std::string(At(FOLDERS, language)); }

}  // namespace library
