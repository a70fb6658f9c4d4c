#include "library/language/forced_texts.h"

#ifndef __clang__  // g++ 12 warns of its own library
#pragma GCC diagnostic ignored "-Wmaybe-uninitialized"
#endif
#include <regex>

#include "library/types/errors.h"
#include "library/types/text.h"

namespace library {

namespace {

// Characters, which the expressions count.
std::wstring ToWide(std::string_view text) {
    const std::u32string characters = ToUtf32(text);
    return {characters.begin(), characters.end()};
}

std::string ToNarrow(const std::wstring& text) { return ToUtf8(std::u32string(text.begin(), text.end())); }

}  // namespace

struct ForcedTexts::Text {
    std::wregex pattern;
    std::string replacement;
};

void ForcedTexts::Add(std::string_view pattern, std::string_view replacement) {
    try {
        texts_.push_back(std::make_shared<Text>(Text{std::wregex(ToWide(pattern)), std::string(replacement)}));
    } catch (const std::regex_error& error) { throw FormatError(std::string(pattern) + ": " + error.what()); }
}

std::string ForcedTexts::Apply(std::string text, const std::function<std::string(std::string_view)>& translate) const {
    for (const std::shared_ptr<const Text>& forced : texts_) {
        const std::wstring wide = ToWide(text);
        if (!std::regex_search(wide, forced->pattern)) continue;
        text = ToNarrow(std::regex_replace(wide, forced->pattern, ToWide(translate(forced->replacement))));
    }
    return text;
}

}  // namespace library
