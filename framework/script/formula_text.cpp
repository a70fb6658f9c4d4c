/*
 * Rewrites a formula as people type it into the plain form that the parser cuts into tokens. The
 * text runs through a chain of passes, each of which returns a new string and relies on what the
 * earlier ones removed or wrote out. The passes for signs and percentages share one loop each, and
 * a callback decides at every candidate whether to expand it. No state is kept between calls, and
 * text that no pass recognizes is handed on as it is.
 */
#include "framework/script/formula_text.h"

#include <algorithm>
#include <utility>

#include "library/types/text.h"

namespace framework {

namespace {

using std::size_t;

bool IsOneOf(char c, std::string_view signs) { return signs.find(c) != signs.npos; }
// Every other byte belongs to an operand, including those of Japanese letters, commas, quotes and
// square brackets.
bool IsOperand(char c) { return !IsOperatorSign(c) && c != '(' && c != ')'; }

// Gives `begin` itself when no operand starts there, which callers take as "none".
size_t EndOfOperand(std::string_view text, size_t begin) {
    while (begin < text.size() && IsOperand(text[begin])) ++begin;
    return begin;
}

std::string ReplaceSigns(std::string_view expression) {
    // The order counts, as each pair works on the result of those before. Blanks go before the
    // pairs of signs, so "= >" also becomes ">=", and "\r" goes before "\n" turns into "&&".
    constexpr std::pair<std::string_view, std::string_view> replacements[] = {
        {";", ""},  {"\r", ""},  {"\n", "&&"}, {" ", ""},    {"\t", ""},   {"　", ""},   {"×", "*"},
        {"÷", "/"}, {"＋", "+"}, {"－", "-"},  {"<>", "!="}, {"=>", ">="}, {"=<", "<="},
    };
    std::string text(expression);
    for (const auto& [from, to] : replacements) text = library::ReplaceAll(text, from, to);
    return text;
}

// Only between characters that are no letters.
std::string ReplaceWord(std::string_view text, std::string_view word, std::string_view sign) {
    const auto is_letter = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_'; };
    std::string result;
    size_t begin = 0;
    for (size_t at = text.find(word); at != text.npos; at = text.find(word, at + 1)) {
        const size_t end = at + word.size();
        // Blanks are gone by now, so the neighbours must tell a word from a part of a name:
        // "1AND2" becomes "1&&2", but "HAND1" stays. At either end of the text an operand would be
        // missing, so the word stays there too.
        if (at == 0 || end == text.size() || is_letter(text[at - 1]) || is_letter(text[end])) continue;
        result.append(text.substr(begin, at - begin)).append(sign);
        begin = end;
    }
    return result.append(text.substr(begin));
}

// Only the first such assignment is written out, and all that follows it goes into the brackets:
// "x*=2+3" becomes "x=x*(2+3)", which multiplies by the whole sum.
std::string ExpandAssignment(std::string_view text) {
    for (size_t sign = 1; sign + 1 < text.size(); ++sign) {
        if (!IsOneOf(text[sign], "+-*/") || text[sign + 1] != '=' || !IsOperand(text[sign - 1])) continue;
        size_t begin = sign;
        while (begin > 0 && IsOperand(text[begin - 1])) --begin;
        const std::string name(text.substr(begin, sign - begin));
        return std::string(text.substr(0, begin)) + name + "=" + name + text[sign] + "(" +
               std::string(text.substr(sign + 2)) + ")";
    }
    return std::string(text);
}

// A sign of one operand stands at the start or behind one of `before`. `expand` gets what follows it, writes the
// beginning of that and says how much it took; 0: the sign stays as it is.
template <class Expand>
std::string ExpandSign(std::string_view text, char sign, std::string_view before, Expand expand) {
    std::string result;
    // The start of the text counts like a sign before it, so "-5" is expanded there.
    bool counts = true;
    for (size_t i = 0; i < text.size();) {
        const size_t taken = counts && text[i] == sign ? expand(text.substr(i + 1), result) : 0;
        // After an expansion the next character stands behind an operand or a copied one, so a
        // sign there is not taken for one of a single operand.
        counts = taken == 0 && IsOneOf(text[i], before);
        if (taken == 0) result += text[i];
        i += 1 + taken;
    }
    return result;
}

std::string ExpandMinus(std::string_view text) {
    return ExpandSign(text, '-', "=|&><+-*/%(", [](std::string_view rest, std::string& result) {
        const size_t length = EndOfOperand(rest, 0);
        // The brackets hold the value together beside tighter operators: "a*-5" becomes "a*(0-5)".
        // Before a bracket or another sign no operand follows, and the minus stays.
        if (length > 0) result.append("(0-").append(rest.substr(0, length)).append(")");
        return length;
    });
}

std::string ExpandNot(std::string_view text) {
    return ExpandSign(text, '!', "|[=&><+-*/%(", [](std::string_view rest, std::string& result) -> size_t {
        // Leaves the "!" of "!=" alone.
        if (rest.empty() || IsOneOf(rest[0], "=|&><+-*/%")) return 0;
        // The character behind goes along unexamined: "!!a" becomes "{！}!a", where the mark
        // separates the two.
        result.append(NOT_MARK) += rest[0];
        return 1;
    });
}

// The last "%" before the next sum that ends a percentage: at the end, or with a sign of arithmetic behind it.
size_t FindPercent(std::string_view text, size_t begin) {
    // A "%" with an operand behind it is a remainder, as in "a%3", and is passed over. The loop
    // compares before it counts down, so the unsigned index cannot wrap below zero.
    const size_t end = std::min(text.find_first_of("+-", begin), text.size());
    for (size_t at = end; at-- > begin;) {
        if (text[at] == '%' && (at + 1 == text.size() || IsOneOf(text[at + 1], "+-*/%"))) return at;
    }
    return text.npos;
}

// `expand` gets the text and an operand in it. It writes both the percentage and the sign behind it and says where it
// ended; 0: there is none.
template <class Expand>
std::string ExpandPercent(std::string_view text, Expand expand) {
    std::string result;
    for (size_t i = 0; i < text.size();) {
        const size_t end = EndOfOperand(text, i);
        const size_t percent = end > i ? expand(i, end, result) : 0;
        if (percent > 0) {
            // The sign behind the percentage is copied here and skipped, so the next round starts
            // at an operand: "p+10%*2" becomes "(p+p*10/100)*2".
            if (percent + 1 < text.size()) result += text[percent + 1];
            i = percent + 2;
        } else {
            // Copies the operand, or a single sign where none starts, so that each round moves on.
            result.append(text.substr(i, std::max<size_t>(end - i, 1)));
            i = std::max(end, i + 1);
        }
    }
    return result;
}

std::string ExpandPercentChange(std::string_view text) {
    return ExpandPercent(text, [text](size_t begin, size_t end, std::string& result) -> size_t {
        if (end == text.size() || !IsOneOf(text[end], "+-")) return 0;
        const size_t percent = FindPercent(text, end + 1);
        // With nothing between the sign and the "%" there is no percentage to compute.
        if (percent == text.npos || percent == end + 1) return 0;
        const std::string name(text.substr(begin, end - begin));
        result += "(" + name + text[end] + name + "*" + std::string(text.substr(end + 1, percent - end - 1)) + "/100)";
        return percent;
    });
}

std::string ExpandPercentOf(std::string_view text) {
    static constexpr std::string_view of = "の";
    return ExpandPercent(text, [text](size_t begin, size_t end, std::string& result) -> size_t {
        const std::string_view operand = text.substr(begin, end - begin);
        // The search starts at 1, since something must stand before the word.
        if (operand.find(of, 1) == operand.npos) return 0;
        const size_t percent = FindPercent(text, end);
        if (percent == text.npos) return 0;
        // Something must stand between the word and the sign.
        const size_t word = operand.rfind(of, percent == end ? operand.size() - of.size() - 1 : operand.npos);
        if (word == operand.npos || word == 0) return 0;
        // The last such word splits the operand: "彼のお金の10%" becomes "(彼のお金*10/100)".
        const size_t number = begin + word + of.size();
        result.append("(").append(operand.substr(0, word)).append("*");
        result.append(text.substr(number, percent - number)).append("/100)");
        return percent;
    });
}

// The first "]" ends the name of what is called, the rest are its arguments.
std::string ExpandCalls(std::string text) {
    // Opening brackets carry no meaning of their own here. Each round uses up one "]", so the loop
    // ends; "[x]" becomes "@x()", with an empty list.
    std::erase(text, '[');
    for (size_t bracket; (bracket = text.find(']')) != text.npos;) {
        text = "@" + text.substr(0, bracket) + "(" + text.substr(bracket + 1) + ")";
    }
    return text;
}

}  // namespace

std::string NormalizeFormula(std::string_view expression) {
    std::string text = ReplaceSigns(library::TrimWhiteSpace(expression));
    text = ReplaceWord(ReplaceWord(text, "AND", "&&"), "OR", "||");
    text = ExpandNot(ExpandMinus(ExpandAssignment(text)));
    return ExpandCalls(ExpandPercentOf(ExpandPercentChange(text)));
}

}  // namespace framework
