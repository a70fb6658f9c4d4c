/*
 * Holds a text as UTF-32 characters, each XORed with one mask, and offers the usual text methods
 * on top. Plain text comes in through Set and the constructors that take one, which end in Mask,
 * and goes out through ToCharArray or, as UTF-8, through Value; many methods simply run a
 * plain-text function on Value and mask the result again. Places and lengths count characters, not
 * bytes. Set and assignment change the object itself, while cutting, joining and replacing leave
 * it alone and return a new text.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/text/unicode.h"
#include "library/types/bytes.h"
#include "library/types/errors.h"
#include "library/types/masked/masked_lists.h"
#include "library/types/text/jstring.h"
#include "library/types/text/string_ex.h"
#include "library/types/text/text_order.h"

namespace library {

enum class TextComparison { Exact, IgnoreCase };
// Parts dropped by RemoveEmptyEntries do not count towards the limit of Split.
enum class SplitOptions { None, RemoveEmptyEntries };

// A text that is masked in memory. It is always there, if empty; std::optional<XString> may be none.
//
// Unlike the numbers it takes no care of threads: its owner guards it.
class XString {
public:
    // Draws no mask: with no characters there is nothing to hide.
    XString() = default;
    explicit XString(std::string_view text) { Set(text); }
    explicit XString(std::u32string_view characters) { Mask(std::u32string(characters)); }
    XString(char32_t character, int32_t count);  // so many of them
    XString& operator=(std::string_view text) { return Set(text); }
    XString& Set(std::string_view text);  // with a new mask

    std::string Value() const { return ToUtf8(ToCharArray()); }
    std::string Get() const { return Value(); }
    std::string ToString() const { return Value(); }
    operator std::string() const { return Value(); }

    // Counts code points: an emoji such as U+1F600 is 1 here but 4 bytes in Value.
    int32_t Length() const { return static_cast<int32_t>(masked_.size()); }
    // Unmasks this one character alone, which works because each is masked by itself.
    char32_t CharAt(int32_t index) const { return Generate(At(masked_, index)); }
    char32_t operator[](int32_t index) const { return CharAt(index); }
    std::u32string ToCharArray() const { return ToCharArray(0, Length()); }
    std::u32string ToCharArray(int32_t begin, int32_t count) const;
    void CopyTo(int32_t begin, std::span<char32_t> target, int32_t targetIndex, int32_t count) const;
    // `end` is exclusive. An empty or reversed range does nothing, even if `begin` lies outside
    // the text.
    void GetChars(int32_t begin, int32_t end, std::span<char32_t> target, int32_t targetIndex) const {
        if (end > begin) CopyTo(begin, target, targetIndex, end - begin);
    }
    // Masks characters as this text is masked now, or unmasks them.
    char32_t Generate(char32_t character) const { return character ^ mask_; }
    // `to` needs at least as many places as `from` and may be the same memory, as each character
    // is read before its place is written.
    void Generate(std::span<const char32_t> from, std::span<char32_t> to) const;
    Bytes GetBytes() const { return StringEx::GetBytes(Value()); }
    Bytes GetBytes(std::string_view encoding) const { return StringEx::GetBytes(Value(), encoding); }

    // Equal texts may have different masks and then differ in masked_, so both are unmasked first.
    friend bool operator==(const XString& a, const XString& b) { return a.ToCharArray() == b.ToCharArray(); }
    friend bool operator==(const XString& a, std::string_view b) { return a.Value() == b; }
    bool Equals(const auto& other) const { return *this == other; }
    bool EqualsIgnoreCase(std::string_view other) const { return StringEx::EqualsIgnoreCase(Value(), other); }
    int32_t CompareTo(std::string_view other) const { return CompareTexts(Value(), other); }
    // Hashes the plain text: a hash of masked_ would change with the mask, and equal texts would
    // no longer have equal hashes.
    std::size_t GetHashCode() const { return std::hash<std::string>()(Value()); }
    // Whether so many characters are the same in both texts.
    bool RegionMatches(TextComparison comparison, int32_t begin, std::string_view other, int32_t otherBegin,
                       int32_t count) const;

    // Where it begins, −1 when it is absent. The search takes in `count` characters from `from` on; one for the
    // last place goes backwards from there. ALL stands for as far as the text goes.
    static constexpr int32_t ALL = std::numeric_limits<int32_t>::max();
    int32_t IndexOf(char32_t character, int32_t from = 0, int32_t count = ALL) const;
    int32_t IndexOf(std::string_view text, int32_t from = 0, int32_t count = ALL,
                    TextComparison comparison = TextComparison::Exact) const;
    int32_t IndexOfAny(std::u32string_view characters, int32_t from = 0, int32_t count = ALL) const;
    int32_t LastIndexOf(char32_t character, int32_t from = ALL, int32_t count = ALL) const;
    int32_t LastIndexOf(std::string_view text, int32_t from = ALL, int32_t count = ALL,
                        TextComparison comparison = TextComparison::Exact) const;
    int32_t LastIndexOfAny(std::u32string_view characters, int32_t from = ALL, int32_t count = ALL) const;
    bool IsNormalized(engine::NormalForm form = engine::NormalForm::C) const { return Normalize(form) == *this; }
    bool Contains(std::string_view text) const { return IndexOf(text) != -1; }
    // The second argument picks the overload: a number is an offset, a TextComparison the way to
    // compare, and the enum does not convert to a number by itself.
    bool StartsWith(std::string_view prefix, int32_t offset = 0) const {
        return StringEx::StartsWith(Value(), prefix, offset);
    }
    bool StartsWith(std::string_view prefix, TextComparison comparison) const;
    bool EndsWith(std::string_view suffix, TextComparison comparison = TextComparison::Exact) const;

    // These give a new masked text.
    XString Substring(int32_t begin) const { return SubstringJ(begin); }
    // Takes a length where SubstringJ takes an end: of "hello", Substring(1, 3) is "ell" and
    // SubstringJ(1, 3) is "el".
    XString Substring(int32_t begin, int32_t length) const { return XString(ToCharArray(begin, length)); }
    XString SubstringJ(int32_t begin) const { return SubstringJ(begin, Length()); }
    // An `end` before `begin` becomes a negative length, which ToCharArray refuses.
    XString SubstringJ(int32_t begin, int32_t end) const { return Substring(begin, end - begin); }
    XString Concat(std::string_view text) const { return *this + text; }
    XString Replace(char32_t from, char32_t to) const;
    XString Replace(std::string_view from, std::string_view to) const { return XString(ReplaceAll(Value(), from, to)); }
    XString Trim() const { return XString(TrimWhiteSpace(Value())); }
    XString Trim(std::u32string_view characters) const { return TrimStart(characters).TrimEnd(characters); }
    XString TrimStart(std::u32string_view characters) const;
    XString TrimEnd(std::u32string_view characters) const;
    XString PadLeft(int32_t width, char32_t pad = ' ') const { return Padding(width, pad) + *this; }
    XString PadRight(int32_t width, char32_t pad = ' ') const { return *this + Padding(width, pad); }
    // `at` may equal Length(): the second piece is then empty and the text is appended.
    XString Insert(int32_t at, std::string_view text) const { return SubstringJ(0, at) + text + SubstringJ(at); }
    XString Remove(int32_t begin) const { return SubstringJ(0, begin); }
    // The second piece begins behind the gap: "abcdef" with begin 1 and count 2 gives "a" + "def".
    XString Remove(int32_t begin, int32_t count) const { return SubstringJ(0, begin) + SubstringJ(begin + count); }
    XString Normalize(engine::NormalForm form = engine::NormalForm::C) const {
        return XString(engine::Normalize(Value(), form));
    }
    XString ToLowerCase() const { return XString(library::ToLowerCase(Value())); }
    XString ToUpperCase() const { return XString(library::ToUpperCase(Value())); }
    friend XString operator+(const XString& a, std::string_view b) { return XString(a.Value().append(b)); }
    friend XString operator+(std::string_view a, const XString& b) { return XString(std::string(a) + b.Value()); }
    friend XString operator+(const XString& a, const XString& b) { return a + b.Value(); }

    // The parts between the separators, at most `count`: the last one has the rest as it is.
    std::vector<XString> Split(std::span<const std::string> separators, int32_t count = ALL,
                               SplitOptions options = SplitOptions::None) const;
    std::vector<XString> Split(std::u32string_view separators, int32_t count = ALL,
                               SplitOptions options = SplitOptions::None) const;  // any of these characters

    static XString ValueOf(std::string_view text) { return XString(text); }
    static XString ValueOf(std::span<const uint8_t> utf8) { return XString(JString::New(utf8)); }
    // Of numbers, characters, truth values and objects, as JString does it.
    template <class... Args>
    requires requires(const Args&... args) { JString::ValueOf(args...); }
    static XString ValueOf(const Args&... args) { return XString(JString::ValueOf(args...)); }

    // See MaskedLists.
    static auto ToArray(const auto& list) { return MaskedLists<XString, std::string>::Convert(list); }

private:
    // Apart from copies and moves, the one place where masked_ and mask_ are set; the characters
    // come in plain.
    void Mask(std::u32string characters);
    // `width` is the length wanted in all: 3 characters and width 5 give 2 pads. For a text that
    // is already longer, max gives 0 instead of a negative count, which the constructor refuses.
    XString Padding(int32_t width, char32_t pad) const { return XString(pad, std::max(width - Length(), 0)); }

    // masked_[i] ^ mask_ is the plain character, so both must change together. A copy takes over
    // both and has the same mask until one of the two is Set.
    std::u32string masked_;
    char32_t mask_ = 0;
};

}  // namespace library
