// Texts are UTF-8. Every length and position here counts characters, as the rules of the game do.
// Code that walks characters decodes once with ToUtf32.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/utf8.h"

namespace library {

using engine::AppendCharacter;
using engine::IsValidUtf8;
using engine::NextCharacter;
using engine::ToUtf32;
using engine::ToUtf8;

int32_t Length(std::string_view text);

char32_t CharacterAt(std::string_view text, int32_t index);

// The characters from `begin` up to `end`, which is not included. Throws a RangeError.
std::string Substring(std::string_view text, int32_t begin, int32_t end);
std::string Substring(std::string_view text, int32_t begin);

// −1 when it is absent.
int32_t IndexOf(std::string_view text, std::string_view what, int32_t from = 0);
int32_t LastIndexOf(std::string_view text, std::string_view what);

std::string ReplaceAll(std::string_view text, std::string_view from, std::string_view to);

// All pieces, also empty ones: n separators give n + 1.
std::vector<std::string> SplitAll(std::string_view text, std::string_view separator);

std::string_view Trim(std::string_view text);            // blanks, tabs and line ends
std::string_view TrimWhiteSpace(std::string_view text);  // also the wide blank and others of Unicode

constexpr bool IsAsciiDigit(char c) { return c >= '0' && c <= '9'; }
std::string AsciiToLower(std::string text);  // other letters stay

}  // namespace library
