#include "library/language/language.h"

#include "library/io/config.h"
#include "library/io/string_util.h"
#include "library/native/velmo_plugin.h"
#include "library/types/letters.h"

namespace library {

namespace {

// Stands for a while, as the header promises.
const std::string& Keep(std::string text) {
    thread_local std::string kept[64];
    thread_local std::size_t next = 0;
    return kept[next++ % 64] = std::move(text);
}

}  // namespace

const std::string& Language::LT(std::string_view text, std::string_view arg) {
    return Keep(StringUtil::Replace(TranslateText(text), arg));
}

const std::string& Language::LT(std::string_view text, int64_t arg) { return LT(text, std::to_string(arg)); }

const std::string& Language::TranslateText(std::string_view text, bool /*tabCheck*/) { return Keep(std::string(text)); }

bool Language::TranslateConsoleText(std::string_view text, std::string& to) {
    to = text;
    return false;
}

void Language::ClearCache() {}

std::string Language::UnicodeToChanakya(std::string_view str) { return std::string(str); }

int32_t Language::Get() { return Config::LANGUAGE == 1 ? ENGLISH : JAPANESE; }

const std::string& Language::GetLanguageCode() {
    static const std::string codes[] = {"ja-JP", "en-US"};
    return codes[Get()];
}

bool Language::IsJapaneseStyleTextLayout() { return Japanese(); }

bool Language::JapanesePackage() {
    const std::string name = ToLowerCase(VelmoPlugin::GetPackageName());
    return name.ends_with("ja") || name.ends_with("jal");
}

std::string Language::GetFolder(int32_t language) { return language == JAPANESE ? "Japanese.lproj" : "English.lproj"; }

std::vector<std::string> Language::GetLanguagePackFolders() { return {}; }

Bytes Language::ConvertLanguagePack(std::string_view /*file*/, Bytes data) { return data; }

void Language::Init() {}

}  // namespace library
