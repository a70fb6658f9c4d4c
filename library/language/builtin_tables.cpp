#include "library/language/builtin_tables.h"

namespace library {

namespace {

constexpr BuiltInText TEXTS[] = {
#include "library/language/builtin_texts.inc"
};

constexpr BuiltInText SOFTLABELS[] = {
#include "library/language/builtin_softlabels.inc"
};

constexpr BuiltInLanguagesText LANGUAGES_TEXTS[] = {
#include "library/language/builtin_languages.inc"
};

constexpr BuiltInConsoleText CONSOLE_TEXTS[] = {
    {"ここをタッチ", "ここを選択"},
    {"Tap here", "Select here"},
    {"あなたのIDはこちら(ﾀｯﾁしてね)", "あなたのIDはこちら(選択してね)"},
    {"This is your ID (tap it)", "This is your ID (select it)"},
};

}  // namespace

const std::span<const BuiltInText> BUILTIN_TRANSLATE_TABLE = TEXTS;
const std::span<const BuiltInText> BUILTIN_SOFTLABEL_TABLE = SOFTLABELS;
const std::span<const BuiltInLanguagesText> BUILTIN_MULTI_LANG_TABLE = LANGUAGES_TEXTS;
const std::span<const BuiltInConsoleText> BUILTIN_CONSOLE_TABLE = CONSOLE_TEXTS;

}  // namespace library
