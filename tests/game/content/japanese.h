#pragma once

#include <algorithm>
#include <string_view>

#include "library/types/text.h"

namespace game {

// Kana of either width, or kanji.
inline bool HasJapanese(std::string_view text) {
    return std::ranges::any_of(library::ToUtf32(text), [](char32_t c) {
        return (c >= U'ぁ' && c <= U'ヺ') || (c >= U'一' && c <= U'鿿') || (c >= U'ｦ' && c <= U'ﾝ' && c != U'ｰ');
    });
}

}  // namespace game
