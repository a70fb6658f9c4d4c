/*
 * Reads numbers out of texts and writes them back. Integers go through Parse and fractions through
 * ParseFraction; both tidy up what std::from_chars does not take, such as blanks and a plus, and
 * turn its error codes into FormatError or OverflowError. The public parsers only choose the type.
 * For the way back, Digits writes unsigned bits in a radix, while fractions are left to JString.
 */
#include "library/types/jnumbers.h"

#include <charconv>
#include <system_error>
#include <type_traits>

#include "library/types/text/jstring.h"

namespace library {

namespace {

constexpr std::string_view BLANKS = " \t\n\v\f\r";

// A text of blanks alone gives an empty view, which both parsers then refuse as no number.
std::string_view TrimBlanks(std::string_view text) {
    const std::size_t begin = text.find_first_not_of(BLANKS);
    if (begin == std::string_view::npos) return {};
    return text.substr(begin, text.find_last_not_of(BLANKS) - begin + 1);
}

[[noreturn]] void ThrowNoNumber(std::string_view text) { throw FormatError("no number: " + std::string(text)); }

template <class Number, class... Format>
Number ReadAll(std::string_view digits, std::string_view text, Format... format) {
    Number number = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), number, format...);
    // Digits must be used up to their end, and this is asked before the range: "999x" for a byte
    // is no number rather than too large. The untrimmed text serves only for the message.
    if (error == std::errc::invalid_argument || end != digits.data() + digits.size()) ThrowNoNumber(text);
    if (error == std::errc::result_out_of_range) throw OverflowError("too large: " + std::string(text));
    return number;
}

template <class Integer>
Integer Parse(std::string_view text, int32_t radix) {
    // Reading into the unsigned type of the same width lets the top bit be set: "FF" is read as
    // 255 and cast to -1. Nothing is trimmed here, so blanks, a sign or "0x" are refused. Every
    // radix other than 16 is read as decimal below.
    if (radix == 16) return static_cast<Integer>(ReadAll<std::make_unsigned_t<Integer>>(text, text, 16));
    std::string_view digits = TrimBlanks(text);
    if (digits.starts_with('+')) {
        digits.remove_prefix(1);
        // from_chars takes a minus but no plus, so the plus is dropped by hand. Without this check
        // "+-5" would pass as -5.
        if (digits.starts_with('-')) ThrowNoNumber(text);
    }
    return ReadAll<Integer>(digits, text, 10);
}

// Takes one sign from either end.
bool TakeMinus(std::string_view& digits) {
    const auto is_sign = [](char c) { return c == '-' || c == '+'; };
    if (digits.empty()) return false;
    // The front is looked at first and only one sign goes: "2.5-" becomes "2.5" with a minus,
    // while "-5-" leaves "5-", which the digit check then refuses.
    if (is_sign(digits.front())) {
        const bool minus = digits.front() == '-';
        digits.remove_prefix(1);
        return minus;
    }
    if (!is_sign(digits.back())) return false;
    const bool minus = digits.back() == '-';
    digits.remove_suffix(1);
    return minus;
}

template <class Fraction>
Fraction ParseFraction(std::string_view text) {
    std::string_view digits = TrimBlanks(text);
    const bool minus = TakeMinus(digits);
    const std::size_t point = digits.find('.');
    std::string plain;
    bool large = false;  // a digit other than 0 before the point
    for (std::size_t i = 0; i < digits.size(); ++i) {
        const char c = digits[i];
        // Commas are skipped wherever they stand between the first character and the point,
        // without counting groups: "1,2,3" is 123, but ",5" and "1.2,3" are refused. Without a
        // point, find gives npos, so every index lies before it.
        if (c == ',' && i > 0 && i < point) continue;
        if (i != point && (c < '0' || c > '9')) ThrowNoNumber(text);
        large |= i < point && c != '0';
        plain += c;
    }
    if (plain.empty() || plain == ".") ThrowNoNumber(text);
    Fraction number = 0;
    const auto error = std::from_chars(plain.data(), plain.data() + plain.size(), number, std::chars_format::fixed).ec;
    // from_chars reports the same error for too large and too small. A digit other than 0 before
    // the point tells them apart; without one the number is tiny and stays 0.
    if (error == std::errc::result_out_of_range && large) throw OverflowError("too large: " + std::string(text));
    return minus ? -number : number;
}

template <class Unsigned>
std::string Digits(Unsigned bits, int radix) {
    // Room for 64 bits in radix 2, the longest case. to_chars writes no terminator, so the end it
    // returns gives the length.
    char text[64];
    return std::string(text, std::to_chars(text, text + sizeof text, bits, radix).ptr);
}

}  // namespace

int8_t JByte::ParseByte(std::string_view text, int32_t radix) { return Parse<int8_t>(text, radix); }
int16_t JShort::ParseShort(std::string_view text, int32_t radix) { return Parse<int16_t>(text, radix); }
int32_t JInteger::ParseInt(std::string_view text, int32_t radix) { return Parse<int32_t>(text, radix); }
std::optional<int32_t> JInteger::TryParseInt(std::string_view text) {
    try {
        return ParseInt(text);
    } catch (const Error&) { return std::nullopt; }
}
int64_t JLong::ParseLong(std::string_view text, int32_t radix) { return Parse<int64_t>(text, radix); }
float JFloat::ParseFloat(std::string_view text) { return ParseFraction<float>(text); }
double JDouble::ParseDouble(std::string_view text) { return ParseFraction<double>(text); }

std::string JInteger::ToBinaryString(int32_t i) { return Digits(static_cast<uint32_t>(i), 2); }
std::string JInteger::ToHexString(int32_t i) { return Digits(static_cast<uint32_t>(i), 16); }
std::string JInteger::ToOctalString(int32_t i) { return Digits(static_cast<uint32_t>(i), 8); }

std::string JInteger::ToString(int32_t i, int32_t /*radix*/) { return i < 0 ? "-" + ToHexString(-i) : ToHexString(i); }

std::string JLong::ToString(int64_t i, int32_t /*radix*/) {
    const auto bits = static_cast<uint64_t>(i);
    // The sign is turned on the unsigned bits, where it cannot overflow, so even the smallest
    // number comes out right, as "-8000000000000000".
    return i < 0 ? "-" + Digits(-bits, 16) : Digits(bits, 16);
}

std::string JFloat::ToString(float f) { return JString::ValueOf(f); }
std::string JDouble::ToString(double d) { return JString::ValueOf(d); }

}  // namespace library
