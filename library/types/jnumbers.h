// Numbers as objects, out of texts and into texts.
//
// Without a radix a text is decimal, with blanks around it and a sign in front when it likes. With the
// radix 16 it is the bits of the number: "FF" is −1 for a byte. What is no number is a FormatError, what
// does not fit an OverflowError.
#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

#include "library/types/errors.h"
#include "library/types/text/letters.h"
#include "library/types/text.h"

namespace library {

// "300" read as a byte raises this, "abc" a FormatError.
LIBRARY_ERROR(OverflowError, Error);

// What all of them share: a value that never changes.
template <class T>
class Boxed {
public:
    // Implicit, like the conversion below, so that plain and boxed numbers can stand in for each
    // other in calls and comparisons.
    constexpr Boxed(T value) : value_(value) {}
    constexpr operator T() const { return value_; }
    // Compares with ==, so a boxed NaN does not equal itself, while 0.0 equals -0.0.
    bool Equals(Boxed other) const { return value_ == other.value_; }
    std::size_t GetHashCode() const { return std::hash<T>()(value_); }

protected:
    T value_;
};

class JBoolean : public Boxed<bool> {
public:
    using Boxed::Boxed;
    bool BooleanValue() const { return value_; }
    // The words are capitalised; whoever compares the text with "true" finds no match.
    std::string ToString() const { return value_ ? "True" : "False"; }
};

class JByte : public Boxed<int8_t> {
public:
    using Boxed::Boxed;
    static constexpr int8_t MAX_VALUE = 127;
    static constexpr int8_t MIN_VALUE = -128;
    int8_t ByteValue() const { return value_; }
    // to_string takes the byte as an int, so 65 gives "65" and not the letter A.
    std::string ToString() const { return std::to_string(value_); }
    // "128" overflows in decimal, but "80" with the radix 16 is -128, since there all eight bits
    // may be set.
    static int8_t ParseByte(std::string_view text, int32_t radix = 10);
};

class JShort : public Boxed<int16_t> {
public:
    using Boxed::Boxed;
    static constexpr int16_t MAX_VALUE = 32767;
    static constexpr int16_t MIN_VALUE = -32768;
    int16_t ShortValue() const { return value_; }
    std::string ToString() const { return std::to_string(value_); }
    static int16_t ParseShort(std::string_view text, int32_t radix = 10);
};

class JInteger : public Boxed<int32_t> {
public:
    using Boxed::Boxed;
    static constexpr int32_t MAX_VALUE = std::numeric_limits<int32_t>::max();
    static constexpr int32_t MIN_VALUE = std::numeric_limits<int32_t>::min();
    int32_t IntValue() const { return value_; }
    std::string ToString() const { return std::to_string(value_); }
    static int32_t ParseInt(std::string_view text, int32_t radix = 10);
    // A text that is too large for the type gives none as well, so the two cases cannot be told
    // apart here.
    static std::optional<int32_t> TryParseInt(std::string_view text);  // none when it is no number
    // Throws what ParseInt throws; the result is boxed by the implicit constructor.
    static JInteger ValueOf(std::string_view text, int32_t radix = 10) { return ParseInt(text, radix); }
    static std::string ToString(int32_t i) { return std::to_string(i); }
    static std::string ToString(int32_t i, int32_t radix);  // "-ff"; hexadecimal for every radix
    // The bits, without leading zeros.
    static std::string ToBinaryString(int32_t i);
    // Negative numbers show their two's complement: -1 is "ffffffff" here, but "-1" from
    // ToString(-1, 16). ParseInt with the radix 16 reads the first back and refuses the sign of
    // the second.
    static std::string ToHexString(int32_t i);
    static std::string ToOctalString(int32_t i);
};

class JLong : public Boxed<int64_t> {
public:
    using Boxed::Boxed;
    static constexpr int64_t MAX_VALUE = std::numeric_limits<int64_t>::max();
    static constexpr int64_t MIN_VALUE = std::numeric_limits<int64_t>::min();
    int64_t LongValue() const { return value_; }
    std::string ToString() const { return std::to_string(value_); }
    static int64_t ParseLong(std::string_view text, int32_t radix = 10);
    static std::string ToString(int64_t i) { return std::to_string(i); }
    // Writes a sign and the magnitude, so -255 is "-ff". ParseLong with the radix 16 takes no sign
    // and cannot read such a text back.
    static std::string ToString(int64_t i, int32_t radix);  // hexadecimal for every radix
};

class JCharacter : public Boxed<char32_t> {
public:
    using Boxed::Boxed;
    // The constructor does not hold values to this limit, and char32_t has room for larger ones.
    static constexpr char32_t MAX_VALUE = 0xFFFF;
    static constexpr char32_t MIN_VALUE = 0;
    char32_t CharValue() const { return value_; }
    // The character is passed as a text of length one that points at value_, so nothing is copied
    // beforehand.
    std::string ToString() const { return ToUtf8({&value_, 1}); }
    // The namespace has to be spelled out here and below: the bare name would find this member
    // itself and recurse without end.
    static bool IsDigit(char32_t character) { return library::IsDigit(character); }
    static bool IsLowerCase(char32_t character) { return library::IsLowerCase(character); }
    static bool IsUpperCase(char32_t character) { return library::IsUpperCase(character); }
    static char32_t ToLowerCase(char32_t character) { return library::ToLowerCase(character); }
    static char32_t ToUpperCase(char32_t character) { return library::ToUpperCase(character); }
};

// Texts of fractions: "1,234.5" and "2.5-" are numbers, "1e3" is none.
class JFloat : public Boxed<float> {
public:
    using Boxed::Boxed;
    // Rounds to the nearest float, so 0.1 does not come back as the same double. Beside the
    // inherited constructor for float, an int fits both equally well, and the call is ambiguous
    // until it is cast.
    constexpr JFloat(double value) : Boxed(static_cast<float>(value)) {}
    static constexpr float MAX_VALUE = std::numeric_limits<float>::max();
    // The most negative number, not the smallest positive one as in std::numeric_limits::min.
    static constexpr float MIN_VALUE = -MAX_VALUE;
    // Equal to nothing, itself included, so test with IsNaN and not with ==.
    static constexpr float NaN = std::numeric_limits<float>::quiet_NaN();
    static constexpr float POSITIVE_INFINITY = std::numeric_limits<float>::infinity();
    static constexpr float NEGATIVE_INFINITY = -POSITIVE_INFINITY;
    float FloatValue() const { return value_; }
    std::string ToString() const { return ToString(value_); }
    bool IsInfinite() const { return IsInfinite(value_); }
    bool IsNaN() const { return IsNaN(value_); }
    static float ParseFloat(std::string_view text);
    static JFloat ValueOf(std::string_view text) { return ParseFloat(text); }
    static std::string ToString(float f);
    static bool IsInfinite(float f) { return f == POSITIVE_INFINITY || f == NEGATIVE_INFINITY; }
    // NaN alone differs from itself. A compiler option that assumes there are no NaNs would make
    // this always false.
    static bool IsNaN(float f) { return f != f; }
};

class JDouble : public Boxed<double> {
public:
    using Boxed::Boxed;
    static constexpr double MAX_VALUE = std::numeric_limits<double>::max();
    // As for JFloat, the negated maximum and not the smallest positive number.
    static constexpr double MIN_VALUE = -MAX_VALUE;
    static constexpr double NaN = std::numeric_limits<double>::quiet_NaN();
    static constexpr double POSITIVE_INFINITY = std::numeric_limits<double>::infinity();
    static constexpr double NEGATIVE_INFINITY = -POSITIVE_INFINITY;
    double DoubleValue() const { return value_; }
    std::string ToString() const { return ToString(value_); }
    bool IsInfinite() const { return IsInfinite(value_); }
    bool IsNaN() const { return IsNaN(value_); }
    // Never gives an infinity or NaN: digits beyond the range are an OverflowError, and words for
    // such values are a FormatError. Fractions too small for a double become 0.
    static double ParseDouble(std::string_view text);
    static JDouble ValueOf(std::string_view text) { return ParseDouble(text); }
    static std::string ToString(double d);
    static bool IsInfinite(double d) { return d == POSITIVE_INFINITY || d == NEGATIVE_INFINITY; }
    static bool IsNaN(double d) { return d != d; }
};

}  // namespace library
