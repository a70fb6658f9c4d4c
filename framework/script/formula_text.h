#pragma once

#include <string>
#include <string_view>

namespace framework {

// Formulas are written by people, in Japanese and English. This brings a text into the one form that is compiled:
// without blanks, with plain signs, and with these written out:
//
//     x+=2*y  →  x=x+(2*y)              -5    →  (0-5)
//     a AND b →  a&&b (also lines)      !a    →  {！}a, which keeps the sign apart from others beside it
//     [お金]5 →  @お金(5)               p+10% →  (p+p*10/100)      pの10% → (p*10/100)
std::string NormalizeFormula(std::string_view expression);

constexpr std::string_view NOT_MARK = "{！}";

inline bool IsOperatorSign(char c) { return std::string_view("!=|&><+-*/%").find(c) != std::string_view::npos; }

}  // namespace framework
