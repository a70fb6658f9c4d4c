#include "library/types/text.h"

#include <algorithm>

#include "library/types/errors.h"

namespace library {

namespace {

// The byte at which the character with this index begins; the end of the text is a place too.
std::size_t OffsetOf(std::string_view text, int32_t index) {
    std::size_t offset = 0;
    for (int32_t i = 0; i < index && offset < text.size(); ++i) {
        NextCharacter(text, offset);
        if (offset == text.size() && i + 1 < index) ThrowOutOfRange(index, static_cast<std::size_t>(i + 1));
    }
    if (index < 0 || (text.empty() && index > 0)) ThrowOutOfRange(index, 0);
    return offset;
}

int32_t ToIndex(std::string_view text, std::size_t offset) {
    return offset == std::string_view::npos ? -1 : Length(text.substr(0, offset));
}

}  // namespace

int32_t Length(std::string_view text) {
    int32_t length = 0;
    for (std::size_t offset = 0; offset < text.size(); ++length) NextCharacter(text, offset);
    return length;
}

char32_t CharacterAt(std::string_view text, int32_t index) {
    std::size_t offset = OffsetOf(text, index);
    if (offset == text.size()) ThrowOutOfRange(index, static_cast<std::size_t>(Length(text)));
    return NextCharacter(text, offset);
}

std::string Substring(std::string_view text, int32_t begin, int32_t end) {
    if (end < begin) ThrowOutOfRange(end, static_cast<std::size_t>(Length(text)));
    const std::string_view rest = text.substr(OffsetOf(text, begin));
    return std::string(rest.substr(0, OffsetOf(rest, end - begin)));
}

std::string Substring(std::string_view text, int32_t begin) { return std::string(text.substr(OffsetOf(text, begin))); }

int32_t IndexOf(std::string_view text, std::string_view what, int32_t from) {
    return ToIndex(text, text.find(what, OffsetOf(text, from)));
}

int32_t LastIndexOf(std::string_view text, std::string_view what) { return ToIndex(text, text.rfind(what)); }

std::string ReplaceAll(std::string_view text, std::string_view from, std::string_view to) {
    if (from.empty()) return std::string(text);
    std::string result;
    std::size_t begin = 0;
    for (std::size_t found; (found = text.find(from, begin)) != std::string_view::npos; begin = found + from.size()) {
        result.append(text.substr(begin, found - begin)).append(to);
    }
    return result.append(text.substr(begin));
}

std::vector<std::string> SplitAll(std::string_view text, std::string_view separator) {
    std::vector<std::string> pieces;
    std::size_t begin = 0;
    if (!separator.empty()) {
        for (std::size_t found; (found = text.find(separator, begin)) != std::string_view::npos;) {
            pieces.emplace_back(text.substr(begin, found - begin));
            begin = found + separator.size();
        }
    }
    pieces.emplace_back(text.substr(begin));
    return pieces;
}

std::string_view Trim(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n";
    const std::size_t begin = text.find_first_not_of(blanks);
    if (begin == std::string_view::npos) return {};
    return text.substr(begin, text.find_last_not_of(blanks) - begin + 1);
}

std::string_view TrimWhiteSpace(std::string_view text) {
    const auto is_blank = [](char32_t c) {
        return c == U' ' || (c >= 9 && c <= 13) || c == 0x85 || c == 0xA0 || c == 0x1680 ||
               (c >= 0x2000 && c <= 0x200A) || c == 0x2028 || c == 0x2029 || c == 0x202F || c == 0x205F || c == 0x3000;
    };
    std::size_t begin = text.size(), end = text.size();
    for (std::size_t offset = 0; offset < text.size();) {
        const std::size_t character = offset;
        if (is_blank(NextCharacter(text, offset))) continue;
        begin = std::min(begin, character);
        end = offset;
    }
    return text.substr(begin, end - begin);
}

std::string AsciiToLower(std::string text) {
    for (char& c : text) {
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
    }
    return text;
}

}  // namespace library
