// Letters and digits of every script, whatever language the device speaks.
#pragma once

#include <string>
#include <string_view>

namespace library {

bool IsDigit(char32_t character);  // decimal digits, full-width ones too
bool IsLowerCase(char32_t character);
bool IsUpperCase(char32_t character);

// One character for one: ß stays as it is.
char32_t ToLowerCase(char32_t character);
char32_t ToUpperCase(char32_t character);
std::string ToLowerCase(std::string_view text);
std::string ToUpperCase(std::string_view text);

}  // namespace library
