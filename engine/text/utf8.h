// UTF-8, the one text encoding inside the program.
#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace engine {

inline constexpr char32_t REPLACEMENT_CHARACTER = 0xFFFD;

// Reads the character at `offset` and moves `offset` behind it. Each byte that begins no valid
// character reads as one replacement character. `offset` must lie inside the text.
char32_t NextCharacter(std::string_view text, std::size_t& offset);

void AppendCharacter(std::string& text, char32_t character);

bool IsValidUtf8(std::string_view text);

std::u32string ToUtf32(std::string_view text);
std::string ToUtf8(std::u32string_view text);

}  // namespace engine
