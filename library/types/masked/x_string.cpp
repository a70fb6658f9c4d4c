/*
 * Masks a text and searches, compares, trims and splits it. Mask draws a fresh mask and XORs the
 * characters with it; ToCharArray checks the range and undoes that in a copy, on which the
 * searches and comparisons work, so that the stored characters stay masked. A search first cuts
 * out a Stretch and then turns the place found there into one in the whole text. Split works on
 * UTF-8 bytes instead.
 */
#include "library/types/masked/x_string.h"

#include "library/io/system/jsystem.h"
#include "library/types/masked/x_config.h"

namespace library {

namespace {

// Swaps one character for one, so the length stays and a place found in folded text is valid in
// the original too.
std::u32string Fold(std::u32string characters, TextComparison comparison) {
    if (comparison == TextComparison::IgnoreCase) {
        for (char32_t& character : characters) character = ToLowerCase(character);
    }
    return characters;
}

std::u32string Fold(std::string_view text, TextComparison comparison) { return Fold(ToUtf32(text), comparison); }

// The part of a text that a search takes in.
struct Stretch {
    int32_t begin;
    std::u32string characters;

    static Stretch Forwards(const XString& text, int32_t from, int32_t count) {
        return {from, text.ToCharArray(from, count == XString::ALL ? text.Length() - from : count)};
    }
    // `from` is the last place taken in: with from 7 and count 3 the stretch begins at 7 − 3 + 1 =
    // 5. In an empty text ALL gives from −1, count 0 and begin 0, a range that ToCharArray
    // accepts.
    static Stretch Backwards(const XString& text, int32_t from, int32_t count) {
        if (from == XString::ALL) from = text.Length() - 1;
        if (count == XString::ALL) count = from + 1;
        const int32_t begin = from - count + 1;
        return {begin, text.ToCharArray(begin, count)};
    }

    int32_t Place(std::size_t found) const {
        return found == std::u32string::npos ? -1 : begin + static_cast<int32_t>(found);
    }
};

}  // namespace

XString::XString(char32_t character, int32_t count) {
    if (count < 0) ThrowOutOfRange(count, 0);
    Mask(std::u32string(static_cast<std::size_t>(count), character));
}

XString& XString::Set(std::string_view text) {
    Mask(ToUtf32(text));
    return *this;
}

// `characters` is the method's own copy, so it can be masked in place. The mask must be set first,
// as Generate reads it.
void XString::Mask(std::u32string characters) {
    mask_ = static_cast<char32_t>(XConfig::NextMask());
    Generate(characters, characters);
    masked_ = std::move(characters);
}

void XString::Generate(std::span<const char32_t> from, std::span<char32_t> to) const {
    for (std::size_t i = 0; i < from.size(); ++i) At(to, i) = Generate(from[i]);
}

std::u32string XString::ToCharArray(int32_t begin, int32_t count) const {
    // Compares with Length() − count because begin + count could wrap: of 10 characters, begin 5
    // and count 2147483647 give 5 > −2147483637 and are refused.
    if (begin < 0 || count < 0 || begin > Length() - count) ThrowOutOfRange(int64_t{begin} + count, masked_.size());
    std::u32string characters = masked_.substr(static_cast<std::size_t>(begin), static_cast<std::size_t>(count));
    Generate(characters, characters);
    return characters;
}

void XString::CopyTo(int32_t begin, std::span<char32_t> target, int32_t targetIndex, int32_t count) const {
    JSystem::Arraycopy(ToCharArray(begin, count), 0, target, targetIndex, count);
}

bool XString::RegionMatches(TextComparison comparison, int32_t begin, std::string_view other, int32_t otherBegin,
                            int32_t count) const {
    return Fold(ToCharArray(begin, count), comparison) ==
           Fold(library::Substring(other, otherBegin, otherBegin + count), comparison);
}

int32_t XString::IndexOf(char32_t character, int32_t from, int32_t count) const {
    return IndexOfAny({&character, 1}, from, count);
}

int32_t XString::IndexOf(std::string_view text, int32_t from, int32_t count, TextComparison comparison) const {
    const Stretch stretch = Stretch::Forwards(*this, from, count);
    return stretch.Place(Fold(stretch.characters, comparison).find(Fold(text, comparison)));
}

int32_t XString::IndexOfAny(std::u32string_view characters, int32_t from, int32_t count) const {
    const Stretch stretch = Stretch::Forwards(*this, from, count);
    return stretch.Place(stretch.characters.find_first_of(characters));
}

int32_t XString::LastIndexOf(char32_t character, int32_t from, int32_t count) const {
    return LastIndexOfAny({&character, 1}, from, count);
}

int32_t XString::LastIndexOf(std::string_view text, int32_t from, int32_t count, TextComparison comparison) const {
    const Stretch stretch = Stretch::Backwards(*this, from, count);
    // A match must lie wholly in the stretch, so a text of two characters that starts at `from` is
    // not found there.
    return stretch.Place(Fold(stretch.characters, comparison).rfind(Fold(text, comparison)));
}

int32_t XString::LastIndexOfAny(std::u32string_view characters, int32_t from, int32_t count) const {
    const Stretch stretch = Stretch::Backwards(*this, from, count);
    return stretch.Place(stretch.characters.find_last_of(characters));
}

bool XString::StartsWith(std::string_view prefix, TextComparison comparison) const {
    return Fold(ToCharArray(), comparison).starts_with(Fold(prefix, comparison));
}

bool XString::EndsWith(std::string_view suffix, TextComparison comparison) const {
    return Fold(ToCharArray(), comparison).ends_with(Fold(suffix, comparison));
}

XString XString::Replace(char32_t from, char32_t to) const {
    std::u32string characters = ToCharArray();
    std::ranges::replace(characters, from, to);
    return XString(characters);
}

XString XString::TrimStart(std::u32string_view characters) const {
    const std::size_t first = ToCharArray().find_first_not_of(characters);
    // npos means that nothing but `characters` is there, or nothing at all; it is no place to cut
    // at.
    return first == std::u32string::npos ? XString() : SubstringJ(static_cast<int32_t>(first));
}

XString XString::TrimEnd(std::u32string_view characters) const {
    // If nothing is to be kept, npos + 1 wraps to 0 and the result is empty. Otherwise the last
    // kept place plus 1 is the end: "ab.." without its dots ends at 1 + 1 = 2.
    return SubstringJ(0, static_cast<int32_t>(ToCharArray().find_last_not_of(characters) + 1));
}

std::vector<XString> XString::Split(std::span<const std::string> separators, int32_t count,
                                    SplitOptions options) const {
    std::vector<XString> parts;
    if (count < 1) return parts;
    const bool drops_empty = options == SplitOptions::RemoveEmptyEntries;
    const std::string text = Value();
    std::size_t begin = 0;
    const auto add_until = [&](std::size_t end) {
        if (!drops_empty || begin < end) parts.emplace_back(std::string_view(text).substr(begin, end - begin));
    };
    for (std::size_t i = 0; i < text.size();) {
        // "a,,b,c" split at commas with count 2 and RemoveEmptyEntries gives "a" and "b,c": after
        // "a" the second comma is still skipped, as begin equals i, and the loop ends one byte
        // into "b".
        const bool is_last = static_cast<int32_t>(parts.size()) == count - 1;
        if (is_last && (!drops_empty || begin < i)) break;  // the rest still loses the separators in front
        // The first separator in the list that fits wins, not the longest. An empty one would fit
        // everywhere and never move i on.
        const auto separator = std::ranges::find_if(separators, [&](const std::string& candidate) {
            return !candidate.empty() && std::string_view(text).substr(i).starts_with(candidate);
        });
        if (separator == separators.end()) {
            ++i;
            continue;
        }
        add_until(i);
        begin = i += separator->size();
    }
    // Runs for an empty text too, which so gives one empty part, or none with RemoveEmptyEntries.
    add_until(text.size());
    return parts;
}

std::vector<XString> XString::Split(std::u32string_view separators, int32_t count, SplitOptions options) const {
    std::vector<std::string> texts;
    for (const char32_t separator : separators) texts.push_back(JString::ValueOf(separator));
    return Split(texts, count, options);
}

}  // namespace library
