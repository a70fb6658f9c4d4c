#include "library/language/language.h"

#include "library/io/string_util.h"
#include "library/native/velmo_plugin.h"
#include "library/types/letters.h"

namespace library {

std::string Language::LT(std::string_view text) { return TranslateText(text); }

std::string Language::LT(std::string_view text, std::string_view arg) {
    return StringUtil::Replace(TranslateText(text), arg);
}

std::string Language::LT(std::string_view text, int64_t arg) { return LT(text, std::to_string(arg)); }

std::string Language::TranslateText(std::string_view text, bool /*tabCheck*/) { return std::string(text); }

bool Language::Japanese() { return true; }

bool Language::English() { return !Japanese(); }

bool Language::JapanesePackage() {
    const std::string name = ToLowerCase(VelmoPlugin::GetPackageName());
    return name.ends_with("ja") || name.ends_with("jal");
}

std::string Language::GetFolder() { return "Japanese.lproj"; }

Bytes Language::ConvertLanguagePack(std::string_view /*file*/, Bytes data) { return data; }

}  // namespace library
