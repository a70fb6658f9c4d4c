// What the Unicode Consortium's library knows of the world's texts: which letters are the same, and how each country
// writes its numbers.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace engine {

// A letter and its marks are one character (C) or several (D). The K forms also make the usual letters of those that are
// only wider, narrower, raised or joined: "ｶﾞ" and "㌔" become "ガ" and "キロ".
enum class NormalForm { C, D, KC, KD };

std::string Normalize(std::string_view text, NormalForm form);

// By a pattern such as "#,##0.00", for a country such as "de-DE". Throws std::invalid_argument when the pattern is none.
std::string FormatNumber(int64_t number, std::string_view pattern, const std::string& country);
std::string FormatNumber(double number, std::string_view pattern, const std::string& country);

}  // namespace engine
