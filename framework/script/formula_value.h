// What a formula counts with: a truth value, a whole number, a fraction or a text.
//
// Game code reads arguments with ToInt, ToLong and so on. A value of the wrong kind is an Error with a text for
// the developer.
#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "library/types/errors.h"

namespace framework {

class FormulaData;
struct Contents;

class FormulaValue {
public:
    enum class Type : uint8_t {
        Boolean = 0,
        Integer = 1,
        Single = 2,
        String = 3,
        Contents = 4,  // an item that is not evaluated; what a command "returns"
    };

    FormulaValue() = default;  // false
    FormulaValue(std::integral auto value)
        : type_(std::same_as<decltype(value), bool> ? Type::Boolean : Type::Integer),
          value_(static_cast<int64_t>(value)) {}
    FormulaValue(std::floating_point auto value) : type_(Type::Single), single_(static_cast<float>(value)) {}
    FormulaValue(std::string_view text);
    FormulaValue(const std::string& text) : FormulaValue(std::string_view(text)) {}
    FormulaValue(const char* text) : FormulaValue(std::string_view(text)) {}
    FormulaValue(const std::optional<std::string>& text);
    FormulaValue(std::nullptr_t) : type_(Type::String) {}  // the text that is none
    template <class Masked>                                // XInt and its kin
    requires requires(const Masked& number) {
        { number.Value() } -> std::integral;
    }
    FormulaValue(const Masked& number) : FormulaValue(static_cast<int64_t>(number.Value())) {}
    explicit FormulaValue(const Contents& item) : type_(Type::Contents), contents_(&item) {}
    void Keep(const FormulaData& formula);  // an item lives no longer than its formula, unless the value keeps that

    Type GetType() const { return type_; }
    const Contents* GetContents() const { return type_ == Type::Contents ? contents_ : nullptr; }

    bool ToBoolean() const;
    int32_t ToInt() const;
    int64_t ToLong() const;
    float ToFloat() const;
    std::string ToString() const;  // "null" for the text that is none
    explicit operator bool() const { return ToBoolean(); }

    // "5" equals 5, but 5 does not equal "5". Texts have no order.
    friend bool operator==(const FormulaValue& a, const FormulaValue& b);
    friend bool operator>(const FormulaValue& a, const FormulaValue& b);
    friend bool operator<(const FormulaValue& a, const FormulaValue& b);
    friend bool operator>=(const FormulaValue& a, const FormulaValue& b) { return a > b || a == b; }
    friend bool operator<=(const FormulaValue& a, const FormulaValue& b) { return a < b || a == b; }

    // These put the result in place of the left value.
    void Addition(const FormulaValue& v);  // also joins texts
    void Subtract(const FormulaValue& v);
    void Multiply(const FormulaValue& v);
    void Division(const FormulaValue& v);
    void Surplus(const FormulaValue& v);

private:
    [[noreturn]] void ThrowNo(std::string_view type) const;

    Type type_ = Type::Boolean;
    union {
        int64_t value_ = 0;
        float single_;
        const Contents* contents_;
    };
    std::shared_ptr<const void> object_;  // the text, or what keeps the item
};

}  // namespace framework
