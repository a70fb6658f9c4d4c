// The library's own translations of the texts of its screens.
#pragma once

#include <array>
#include <span>
#include <string_view>

namespace library {

struct BuiltInText {
    std::string_view japanese;
    std::string_view english;
};

// Columns: Japanese, English, simplified and traditional Chinese, Korean, Thai. Empty ones are as in English.
using BuiltInLanguagesText = std::array<std::string_view, 6>;

extern const std::span<const BuiltInText> BUILTIN_TRANSLATE_TABLE;
extern const std::span<const BuiltInText> BUILTIN_SOFTLABEL_TABLE;
extern const std::span<const BuiltInLanguagesText> BUILTIN_MULTI_LANG_TABLE;

// Texts for a phone, and what they are for players with a controller.
struct BuiltInConsoleText {
    std::string_view phone;
    std::string_view console;
};
extern const std::span<const BuiltInConsoleText> BUILTIN_CONSOLE_TABLE;

}  // namespace library
