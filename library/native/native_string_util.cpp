/*
 * Writes lists of texts, nested up to three deep, into one text and reads such texts back. Writing
 * joins from the inside out, with Escape at the innermost level. Reading splits at the outermost
 * separator first and hands each piece one level down, until Unescape takes off quotes and
 * backslashes. The two directions use the separators in opposite order, so a nested list that was
 * written here does not read back as the same list.
 */
#include "library/native/native_string_util.h"

#include "library/types/text.h"

namespace library {

namespace {

// An empty list and a list with one item of none both come out as an empty text, which reads back
// as the latter.
template <class List, class Write>
std::string Join(const List& list, char separator, Write write) {
    std::string text;
    for (std::size_t i = 0; i < list.size(); ++i) {
        if (i > 0) text += separator;
        text += write(list[i]);
    }
    return text;
}

template <class Read>
auto ReadList(const std::optional<std::string>& src, char separator, Read read) {
    std::vector<decltype(read(std::string()))> list;
    if (!src) return list;
    for (const std::string& piece : NativeStringUtil::Split(*src, separator)) list.push_back(read(piece));
    return list;
}

std::string WriteItems(const NativeStringUtil::List& items, char separator) {
    return Join(items, separator, NativeStringUtil::Escape);
}

}  // namespace

// A double quote inside the item gets no backslash. That does no harm to reading, as Unescape
// drops the first and last character by place and doesn't look for quotes.
std::string NativeStringUtil::Escape(const Item& str) {
    if (!str) return {};
    std::string text = "\"";
    for (const char c : *str) {
        if (ESCAPES.find(c) != std::string_view::npos) text += '\\';
        text += c;
    }
    return text + '"';
}

NativeStringUtil::Item NativeStringUtil::Unescape(std::string_view str) {
    // Nothing at all is none, while a pair of quotes with nothing between them is an empty text.
    if (str.empty()) return std::nullopt;
    const std::u32string characters = ToUtf32(str);
    std::string text;
    for (std::size_t i = 1; i + 1 < characters.size(); ++i) {
        const char32_t c = characters[i];
        // Without the test for 128 the cast could cut a larger character down to one of the
        // escapes: U+012C would pass for a comma.
        const bool is_escape = c < 128 && ESCAPES.find(static_cast<char>(c)) != std::string_view::npos;
        if (is_escape) ++i;
        // Checked again because the step over a backslash may have landed on the closing
        // character, which is not part of the item.
        if (i + 1 < characters.size()) AppendCharacter(text, characters[i]);
    }
    return text;
}

std::vector<std::string> NativeStringUtil::Split(std::string_view src, char sep) {
    std::vector<std::string> pieces;
    std::size_t begin = 0;
    for (std::size_t i = 0; i < src.size(); ++i) {
        if (src[i] == '\\') {
            // Steps over the escaped character, so that it can't count as a separator: "a\,b","c"
            // split at the comma gives two pieces, not three.
            ++i;
        } else if (src[i] == sep) {
            pieces.emplace_back(src.substr(begin, i - begin));
            begin = i + 1;
        }
    }
    pieces.emplace_back(src.substr(begin));
    return pieces;
}

std::string NativeStringUtil::GetString(const List& ary) { return WriteItems(ary, ','); }

std::string NativeStringUtil::GetString(const List2& ary) {
    return Join(ary, ',', [](const List& items) { return WriteItems(items, '&'); });
}

std::string NativeStringUtil::GetString(const List3& ary) {
    return Join(ary, ',', [](const List2& lists) {
        return Join(lists, '&', [](const List& items) { return WriteItems(items, '@'); });
    });
}

NativeStringUtil::List NativeStringUtil::GetStrArray(const std::optional<std::string>& src) {
    return ReadList(src, ',', [](const std::string& piece) { return Unescape(piece); });
}

NativeStringUtil::List2 NativeStringUtil::GetStrArray2(const std::optional<std::string>& src) {
    // The pieces still have their backslashes, which the next split needs to tell separators from
    // text. "a","b"&"c" gives a list of two items and a list of one.
    return ReadList(src, '&', [](const std::string& piece) { return GetStrArray(piece); });
}

NativeStringUtil::List3 NativeStringUtil::GetStrArray3(const std::optional<std::string>& src) {
    return ReadList(src, '@', [](const std::string& piece) { return GetStrArray2(piece); });
}

}  // namespace library
