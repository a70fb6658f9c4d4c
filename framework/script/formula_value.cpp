/*
 * Converts, compares and calculates the values that formulas work with. A value carries its type,
 * and conversions rely on the order of the types: beyond Single there is no number to convert.
 * Arithmetic goes through Count and changes the left value in place, while comparisons go through
 * Order. Operands that do not fit throw an ArithmeticError, impossible conversions a CastError.
 */
#include "framework/script/formula_value.h"

#include <cmath>
#include <functional>

#include "framework/script/formula_data.h"
#include "library/types/text/jstring.h"
#include "library/types/numbers.h"

namespace framework {

using Type = FormulaValue::Type;

namespace {

// A Boolean is not a number here, so true+1 is refused.
bool IsNumber(const FormulaValue& v) { return v.GetType() == Type::Integer || v.GetType() == Type::Single; }

[[noreturn]] void ThrowIllegal(const FormulaValue& a, std::string_view name, const FormulaValue& b) {
    throw library::ArithmeticError("不正な計算が発生しました。" + a.ToString() + " " + std::string(name) + " " +
                                   b.ToString());
}

// Whole numbers count as such among themselves, and as fractions beside one.
template <class Whole, class Fraction>
void Count(FormulaValue& a, std::string_view name, const FormulaValue& b, Whole whole, Fraction fraction) {
    if (!IsNumber(a) || !IsNumber(b)) ThrowIllegal(a, name, b);
    // 7 and 2 are counted in 64 bits, 7 and 2.0 as floats. A float holds whole numbers exactly
    // only up to 16777216, so larger ones may be rounded beside a fraction.
    if (a.GetType() == Type::Integer && b.GetType() == Type::Integer) a = whole(a.ToLong(), b.ToLong());
    else a = fraction(a.ToFloat(), b.ToFloat());
}

template <class Compare>
bool Order(const FormulaValue& a, std::string_view name, const FormulaValue& b, Compare compare) {
    // The sides differ: a text on the left throws, one on the right only makes the comparison
    // false.
    if (!IsNumber(a)) ThrowIllegal(a, name, b);
    if (!IsNumber(b)) return false;
    if (a.GetType() == Type::Integer && b.GetType() == Type::Integer) return compare(a.ToLong(), b.ToLong());
    return compare(a.ToFloat(), b.ToFloat());
}

}  // namespace

FormulaValue::FormulaValue(std::string_view text)
    : type_(Type::String), object_(std::make_shared<const std::string>(text)) {}

FormulaValue::FormulaValue(const std::optional<std::string>& text) : type_(Type::String) {
    // Without a text object_ stays null, which ToString writes as "null".
    if (text) object_ = std::make_shared<const std::string>(*text);
}

void FormulaValue::Keep(const FormulaData& formula) {
    // The value only points to its contents; holding the program of their formula keeps them
    // alive. It must be the formula that they belong to, and what is already held stays.
    if (type_ == Type::Contents && !object_) object_ = formula.Share();
}

void FormulaValue::ThrowNo(std::string_view type) const {
    throw library::CastError(std::string(type) + "型への変換に失敗:" + ToString());
}

bool FormulaValue::ToBoolean() const {
    if (type_ == Type::Single) return single_ != 0;
    if (type_ > Type::Single) ThrowNo("boolean");
    return value_ != 0;
}

int32_t FormulaValue::ToInt() const {
    if (type_ == Type::Single) return library::ToInt(single_);
    if (type_ > Type::Single) ThrowNo("int");
    // Keeps the low 32 bits: 4294967297 becomes 1.
    return static_cast<int32_t>(value_);
}

int64_t FormulaValue::ToLong() const {
    if (type_ == Type::Single) return library::ToLong(single_);
    if (type_ > Type::Single) ThrowNo("long");
    return value_;
}

float FormulaValue::ToFloat() const {
    if (type_ == Type::Single) return single_;
    if (type_ > Type::Single) ThrowNo("float");
    return static_cast<float>(value_);
}

std::string FormulaValue::ToString() const {
    switch (type_) {
    case Type::Boolean: return value_ ? "true" : "false";
    case Type::Integer: return std::to_string(value_);
    case Type::Single: return library::JString::ValueOf(single_);
    case Type::String: return object_ ? *static_cast<const std::string*>(object_.get()) : "null";
    default: return contents_->ToString();
    }
}

bool operator==(const FormulaValue& a, const FormulaValue& b) {
    if (a.type_ == Type::Contents) ThrowIllegal(a, "==", b);
    // The left side decides: a text on the left compares with the written form of the right, so
    // "5"==5 holds, while 5=="5" is false by the next line.
    if (a.type_ == Type::String) return a.ToString() == b.ToString();
    if (b.type_ > Type::Single) return false;
    // Beside a Boolean a number counts as true unless it is 0, so 2==true holds.
    if (a.type_ == Type::Boolean || b.type_ == Type::Boolean) return a.ToBoolean() == b.ToBoolean();
    return Order(a, "==", b, std::equal_to<>());
}

bool operator>(const FormulaValue& a, const FormulaValue& b) { return Order(a, ">", b, std::greater<>()); }
bool operator<(const FormulaValue& a, const FormulaValue& b) { return Order(a, "<", b, std::less<>()); }

void FormulaValue::Addition(const FormulaValue& v) {
    // A text on either side joins, so 1+"a" is "1a". A Boolean before a text is no number and ends
    // in the error of Count.
    if (type_ == Type::String || (IsNumber(*this) && v.type_ == Type::String)) *this = ToString() + v.ToString();
    else Count(*this, "+", v, std::plus<>(), std::plus<>());
}

void FormulaValue::Subtract(const FormulaValue& v) { Count(*this, "-", v, std::minus<>(), std::minus<>()); }
void FormulaValue::Multiply(const FormulaValue& v) { Count(*this, "*", v, std::multiplies<>(), std::multiplies<>()); }

void FormulaValue::Division(const FormulaValue& v) {
    Count(
        *this, "/", v, [](int64_t a, int64_t b) { return library::Div(a, b); }, std::divides<>());
}

// For fractions the result has the sign of the left side: -5.5 % 2 is -1.5.
void FormulaValue::Surplus(const FormulaValue& v) {
    Count(
        *this, "%", v, [](int64_t a, int64_t b) { return library::Mod(a, b); },
        [](float a, float b) { return std::fmod(a, b); });
}

}  // namespace framework
