// Texts in the player's language. They are written in Japanese, which needs no translation.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "library/types/bytes.h"

namespace library {

class Language {
public:
    Language() = delete;

    // The translation. Arguments, with tabs between them, take the places "<0>", "<1>" …
    static std::string LT(std::string_view text);
    static std::string LT(std::string_view text, std::string_view arg);
    static std::string LT(std::string_view text, int64_t arg);
    static std::string TranslateText(std::string_view text, bool tabCheck = true);

    static bool Japanese();  // is the current language
    static bool English();
    static bool JapanesePackage();  // is what was installed

    // Files of the package in the current language.
    static inline bool UseResourceLanguage = false;
    static inline std::vector<std::string> langPackFolders_;  // of the installed language pack
    static std::string GetFolder();
    static Bytes ConvertLanguagePack(std::string_view file, Bytes data);  // an archive's file as the pack wants it
};

}  // namespace library
