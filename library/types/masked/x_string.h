// A text that is masked in memory. It is always there, if empty; std::optional<XString> may be none. Whatever
// is not offered here can be done with its Value().
//
// Unlike the numbers it takes no care of threads: its owner guards it.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "library/types/bytes.h"
#include "library/types/text/jstring.h"
#include "library/types/masked/masked_lists.h"
#include "library/types/text/string_ex.h"
#include "library/types/text/text_order.h"

namespace library {

class XString {
public:
    XString() = default;
    explicit XString(std::string_view text) { Set(text); }
    XString& operator=(std::string_view text) { return Set(text); }
    XString& Set(std::string_view text);  // with a new mask

    std::string Value() const;
    std::string Get() const { return Value(); }
    std::string ToString() const { return Value(); }
    operator std::string() const { return Value(); }

    int32_t Length() const { return length_; }
    char32_t CharAt(int32_t index) const { return CharacterAt(Value(), index); }
    char32_t operator[](int32_t index) const { return CharAt(index); }
    Bytes GetBytes() const { return StringEx::GetBytes(Value()); }
    Bytes GetBytes(std::string_view encoding) const { return StringEx::GetBytes(Value(), encoding); }

    friend bool operator==(const XString& a, const XString& b) { return a.Value() == b.Value(); }
    friend bool operator==(const XString& a, std::string_view b) { return a.Value() == b; }
    bool Equals(const auto& other) const { return *this == other; }
    bool EqualsIgnoreCase(std::string_view other) const { return StringEx::EqualsIgnoreCase(Value(), other); }
    int32_t CompareTo(std::string_view other) const { return CompareTexts(Value(), other); }
    std::size_t GetHashCode() const { return std::hash<std::string>()(Value()); }

    // −1 when it is absent.
    int32_t IndexOf(char32_t character, int32_t from = 0) const { return StringEx::IndexOf(Value(), character, from); }
    int32_t IndexOf(std::string_view text, int32_t from = 0) const { return library::IndexOf(Value(), text, from); }
    int32_t LastIndexOf(char32_t character) const { return StringEx::LastIndexOf(Value(), character); }
    int32_t LastIndexOf(char32_t character, int32_t from) const {
        return StringEx::LastIndexOf(Value(), character, from);
    }
    bool StartsWith(std::string_view prefix, int32_t offset = 0) const {
        return StringEx::StartsWith(Value(), prefix, offset);
    }
    bool EndsWith(std::string_view suffix) const { return Value().ends_with(suffix); }
    bool Contains(std::string_view text) const { return IndexOf(text) != -1; }
    int32_t IndexOfAny(std::u32string_view characters, int32_t from = 0) const;
    int32_t LastIndexOfAny(std::u32string_view characters) const;
    std::u32string ToCharArray() const { return ToUtf32(Value()); }

    // These give a new masked text.
    XString Substring(int32_t begin) const { return SubstringJ(begin); }
    XString Substring(int32_t begin, int32_t length) const { return SubstringJ(begin, begin + length); }
    XString SubstringJ(int32_t begin) const { return XString(library::Substring(Value(), begin)); }
    XString SubstringJ(int32_t begin, int32_t end) const { return XString(library::Substring(Value(), begin, end)); }
    XString Concat(std::string_view text) const { return *this + text; }
    XString Replace(std::string_view from, std::string_view to) const { return XString(ReplaceAll(Value(), from, to)); }
    XString Trim() const { return XString(library::Trim(Value())); }
    XString TrimStart(std::u32string_view characters) const;
    XString TrimEnd(std::u32string_view characters) const;
    XString PadLeft(int32_t width, char32_t pad = ' ') const { return Padding(width, pad) + *this; }
    XString PadRight(int32_t width, char32_t pad = ' ') const { return *this + Padding(width, pad); }
    XString Insert(int32_t at, std::string_view text) const { return SubstringJ(0, at) + text + SubstringJ(at); }
    XString Remove(int32_t begin, int32_t count) const { return SubstringJ(0, begin) + SubstringJ(begin + count); }
    std::vector<XString> Split(std::string_view separator) const;
    XString ToLowerCase() const { return XString(library::ToLowerCase(Value())); }
    XString ToUpperCase() const { return XString(library::ToUpperCase(Value())); }
    friend XString operator+(const XString& a, std::string_view b) { return XString(a.Value().append(b)); }
    friend XString operator+(std::string_view a, const XString& b) { return XString(std::string(a) + b.Value()); }
    friend XString operator+(const XString& a, const XString& b) { return a + b.Value(); }

    static XString ValueOf(std::string_view text) { return XString(text); }
    static XString ValueOf(std::span<const uint8_t> utf8) { return XString(JString::New(utf8)); }
    // Of a number, a character, a truth value or an object, as JString does it.
    static XString ValueOf(const auto& value) requires requires { JString::ValueOf(value); }
    { return XString(JString::ValueOf(value)); }

    // See MaskedLists.
    static auto ToArray(const auto& list) { return MaskedLists<XString, std::string>::Convert(list); }

private:
    std::string Padding(int32_t width, char32_t pad) const;

    std::string masked_;
    int32_t length_ = 0;
    uint8_t mask_ = 0;
};

}  // namespace library
