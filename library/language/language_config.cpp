/*
 * Reads the settings file that says which languages can be chosen, and answers with the settings
 * for one language code. Load goes through the text line by line: headers decide whether the lines
 * below them count for this build, and assignments fill the version, the general flag and a list
 * of languages. GetLanguageSettings then looks a code up in that list and fills what is left open
 * from the general flag and from defaults that depend on the build. Load must therefore come
 * before the lookup if the file is to count; without it the defaults answer alone.
 */
#include "library/language/language_config.h"

#include <algorithm>
#include <optional>

#include "library/io/config.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/types/errors.h"
#include "library/types/jnumbers.h"
#include "library/types/text/letters.h"
#include "library/types/text.h"

namespace library {

namespace {

constexpr std::string_view BUILD_CODES[] = {"ja", "en", "mu"};

std::string_view GetBuildCode() {
    // Every value other than the two languages, -1 included, gives "mu".
    return BUILD_CODES[Config::LANGUAGE == Language::JAPANESE ? 0 : Config::LANGUAGE == Language::ENGLISH ? 1 : 2];
}

// --- Lines of the file. They are compared in lower case. -------------------------------------------------------

enum class Section { None, Config, Global, Language };

struct Header {
    Section section = Section::None;
    // Points at a constant and not into the line, so a header may outlive the text it was read
    // from.
    std::string_view build;  // empty: for every build
};

// Takes `word` and the blanks behind it from the front.
bool Take(std::string_view& text, std::string_view word) {
    // On false the text is untouched, so ReadHeader can try one word after another. Blanks are not
    // required: "globalsettings" passes too.
    if (!text.starts_with(word)) return false;
    text = TrimWhiteSpace(text.substr(word.size()));
    return true;
}

// "en" and ".en" are for English builds, "" and any other character for all.
std::optional<std::string_view> ReadBuild(std::string_view text) {
    for (const std::string_view code : BUILD_CODES) {
        // Three characters leave room for one separator: ".en" gives "en", while "fr" and "- en"
        // are no build and the header is passed over.
        if (text.ends_with(code) && Length(text) <= 3) return code;
    }
    return Length(text) <= 1 ? std::optional<std::string_view>("") : std::nullopt;
}

// "[language settings.en]", anywhere in the line.
Header ReadHeader(std::string_view line) {
    // A bracket that is no header is skipped and the next one tried, so "[x] [global settings]" is
    // found. The line must be in lower case already.
    for (std::size_t open = line.find('['); open != std::string_view::npos; open = line.find('[', open + 1)) {
        const std::size_t close = line.find(']', open);
        if (close == std::string_view::npos) break;
        std::string_view name = TrimWhiteSpace(line.substr(open + 1, close - open - 1));
        if (name == "config") return {Section::Config, ""};
        const Section section = Take(name, "global")     ? Section::Global
                                : Take(name, "language") ? Section::Language
                                                         : Section::None;
        if (section == Section::None || !Take(name, "settings")) continue;
        if (const std::optional<std::string_view> build = ReadBuild(name)) return {section, *build};
    }
    return {};
}

struct Assignment {
    std::string key;
    // A view into the line, which must outlive the assignment.
    std::string_view value;
};

bool IsKeyCharacter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9'); }

std::optional<Assignment> ReadAssignment(std::string_view line) {
    // The key is the run of letters and digits right before a sign. In "= flag = switch" the first
    // sign has none, so the second counts and gives "flag" and "switch".
    for (std::size_t sign = line.find('='); sign != std::string_view::npos; sign = line.find('=', sign + 1)) {
        const std::string_view before = TrimWhiteSpace(line.substr(0, sign));
        std::size_t begin = before.size();
        while (begin > 0 && IsKeyCharacter(before[begin - 1])) --begin;
        if (begin < before.size()) return Assignment{ToLowerCase(before.substr(begin)), Trim(line.substr(sign + 1))};
    }
    return std::nullopt;
}

// Which parts of the file count for this build. One for the build alone comes before one for all.
class Sections {
public:
    // False: the line is no header.
    bool Enter(std::string_view line) {
        const Header header = ReadHeader(line);
        if (header.section == Section::None) return false;
        bool& has_applied = applied_[header.section == Section::Global ? 0 : 1];
        // In an English build "[global settings]" applies if it comes first, and a later ".en" one
        // applies as well and overrides it. In the other order the general one is skipped. Global
        // and language parts are counted apart.
        const bool applies = header.section == Section::Config || header.build == GetBuildCode() ||
                             (header.build.empty() && !has_applied);
        if (applies && header.section != Section::Config) has_applied = true;
        // None makes Load pass over all lines up to the next header.
        current_ = applies ? header.section : Section::None;
        return true;
    }
    Section Current() const { return current_; }

private:
    Section current_ = Section::None;
    bool applied_[2] = {};
};

bool ReadSetting(std::vector<LanguageConfig::Settings>& settings, const std::string& key, std::string_view value) {
    if (key == "code") {
        // "code = !ko" lists "ko" as disabled. Each code opens a new entry, to which the priority
        // and flag lines below it belong.
        const bool disabled = value.find('!') != std::string_view::npos;
        settings.emplace_back(ReplaceAll(value, "!", ""), -1,
                              disabled ? LanguageConfig::Disable : LanguageConfig::Empty);
        return true;
    }
    // Unknown keys are accepted without effect; a priority or flag before the first code is an
    // error.
    if (key != "priority" && key != "flag") return true;
    if (settings.empty()) return false;
    LanguageConfig::Settings& last = settings.back();
    if (key == "priority") {
        const bool is_number = LanguageConfig::TryReadInt(value, last.priority_);
        // Leaves room for the place in the list that Load adds: 2 becomes 200, and with up to 100
        // entries it stays above every 1.
        last.priority_ *= 100;
        return is_number;
    }
    int32_t flag = 0;
    const bool is_flag = LanguageConfig::TryReadFlag(value, flag);
    // Empty means that nothing was said, so it is replaced and not combined. A disabled code with
    // "flag = switch" keeps Disable and gains Switch.
    last.flag_ = last.flag_ == LanguageConfig::Empty ? flag : last.flag_ | flag;
    return is_flag;
}

// False: the line says nothing that can be understood.
bool ReadLine(LanguageConfig& config, Section section, std::string_view line) {
    const std::optional<Assignment> assignment = ReadAssignment(line);
    if (!assignment) return false;
    const auto& [key, value] = *assignment;
    // A key that is not known here passes; just a value that cannot be read makes the line fail.
    if (section == Section::Config) return key != "version" || LanguageConfig::TryReadInt(value, config.version_);
    if (section == Section::Global) return key != "flag" || LanguageConfig::TryReadFlag(value, config.flag_);
    return ReadSetting(config.settings_, key, value);
}

// --- What the build does with a language that the file does not name ---------------------------------------------

struct Defaults {
    int32_t priority;
    int32_t flag;
};

constexpr int32_t FREE = LanguageConfig::Switch | LanguageConfig::Create;
constexpr Defaults OFF = {0, LanguageConfig::Disable};

Defaults GetDefaultsOfJapanese(std::string_view language, bool archive) {
    if (language != "ja") return OFF;
    // Empty is no final answer: GetLanguageSettings turns it into 0.
    return archive ? Defaults{200, LanguageConfig::Empty} : Defaults{0, 0};
}

Defaults GetDefaultsOfEnglish(std::string_view language, bool archive) {
    if (!archive) return language == "en" ? Defaults{0, 0} : OFF;
    // Japanese ranks below English (200) and above all others (0), and is open to the player just
    // with REGIST_ENABLE.
    if (language == "ja") return {100, Config::REGIST_ENABLE ? FREE : LanguageConfig::Disable};
    return {language == "en" ? 200 : 0, FREE};
}

Defaults GetDefaultsOfBoth(std::string_view language, bool archive) {
    // Follows the language in force while the program runs, so the ranks of "ja" and "en" change
    // places with it.
    const bool is_present = language == (Language::Japanese() ? "ja" : "en");
    if (!archive) return is_present ? Defaults{200, 0} : OFF;
    if (language != "ja" && language != "en") return {0, FREE};
    return {is_present ? 200 : 100, FREE};
}

Defaults GetDefaults(std::string_view language, bool archive) {
    switch (Config::LANGUAGE) {
    case -1:
        // Without English in the build, -1 falls through and counts as Japanese.
        if (Config::LANG_EN_ENABLE) return GetDefaultsOfBoth(language, archive);
        [[fallthrough]];
    case Language::JAPANESE: return GetDefaultsOfJapanese(language, archive);
    case Language::ENGLISH: return GetDefaultsOfEnglish(language, archive);
    default: return {-1, LanguageConfig::Empty};
    }
}

}  // namespace

LanguageConfig::Settings::Settings(std::string_view code, int32_t priority, int32_t flag)
    : code_(ToLowerCase(TrimWhiteSpace(code))), priority_(priority), flag_(flag) {}

void LanguageConfig::Load(std::span<const uint8_t> src) {
    settings_.clear();
    flag_ = Empty;
    Sections sections;
    int32_t number = 0;
    for (const std::string& written : SplitAll(StringUtil::GetString(src), "\n")) {
        if (written.empty()) continue;
        ++number;
        const std::string_view line = TrimWhiteSpace(written);
        // The header is read from a copy in lower case; assignments get the line as written.
        if (line.empty() || line.starts_with(';') || sections.Enter(ToLowerCase(line))) continue;
        if (sections.Current() == Section::None || ReadLine(*this, sections.Current(), line)) continue;
        throw FormatError("Failed to load language setting.\r\n" + std::to_string(number) + ":" +
                          ReplaceAll(line, "\t", " "));
    }
    // Of equal priorities the earlier one comes first.
    for (std::size_t i = 0; i < settings_.size(); ++i) {
        // Three entries gain 3, 2 and 1: two languages of 200 at the top become 203 and 202.
        settings_[i].priority_ += static_cast<int32_t>(settings_.size() - i);
    }
}

LanguageConfig::Settings LanguageConfig::GetLanguageSettings(std::string_view code) const {
    Settings settings(code, -1, Empty);
    const std::string language = settings.code_.substr(0, settings.code_.find('-'));
    // "pt-br" is looked for first, then "pt". The list holds copies, so settings may be
    // overwritten within the loop.
    for (const std::string& name : {settings.code_, language}) {
        // Searched from the end, so a later entry for the same code wins over an earlier one.
        const auto last = std::find_if(settings_.rbegin(), settings_.rend(),
                                       [&](const Settings& listed) { return listed.code_ == name; });
        if (last == settings_.rend()) continue;
        settings = *last;
        break;
    }
    const Defaults defaults = GetDefaults(language, enable_);
    // The entry's own flag comes first, then the file's general one, then the build's default, and
    // last 0, so that callers never see Empty.
    if (settings.flag_ == Empty) settings.flag_ = flag_;
    if (settings.flag_ == Empty) settings.flag_ = defaults.flag;
    if (settings.flag_ == Empty) settings.flag_ = 0;
    if (settings.priority_ == -1) settings.priority_ = std::max(defaults.priority, 0);
    return settings;
}

bool LanguageConfig::TryReadInt(std::string_view value, int32_t& v) {
    // An empty value is valid and gives -1; text that is no number gives 0 and false.
    v = -1;
    if (TrimWhiteSpace(value).empty()) return true;
    const std::optional<int32_t> number = JInteger::TryParseInt(TrimWhiteSpace(value));
    v = number.value_or(0);
    return number.has_value();
}

bool LanguageConfig::TryReadFlag(std::string_view value, int32_t& v) {
    v = Empty;
    if (value.empty()) return true;
    // From here 0 means "no flags", as opposed to Empty. "switch||create" gives both bits, as
    // empty parts are skipped; an unknown word ends with false and leaves the bits found so far in
    // v.
    v = 0;
    for (const std::string& part : SplitAll(value, "|")) {
        const std::string word = ToLowerCase(TrimWhiteSpace(part));
        if (part.empty()) continue;
        if (word == "switch") {
            v |= Switch;
        } else if (word == "create") {
            v |= Create;
        } else if (word == "disable") {
            v |= Disable;
        } else {
            return false;
        }
    }
    return true;
}

}  // namespace library
