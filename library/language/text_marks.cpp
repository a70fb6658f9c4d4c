/*
 * Finds and rewrites the marks in displayed texts by plain scanning, without building a tree of
 * them. Functions that return a string_view point into the caller's text, which must outlive the
 * result; those that change something return a new string. The colour functions share one loop,
 * ChangeColors, and differ only in the converter they give it. A mark that doesn't have the
 * expected form is left as it stands.
 */
#include "library/language/text_marks.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <optional>
#include <vector>

#include "library/types/text/letters.h"
#include "library/types/text.h"

namespace library {

namespace {

constexpr std::string_view COLOR = "<co=";
constexpr std::string_view POSITION = "<po=";
constexpr std::string_view POSITION_END = "</po>";

bool IsLower(char c) { return c >= 'a' && c <= 'z'; }
bool IsUpper(char c) { return c >= 'A' && c <= 'Z'; }
// Each "<co=VALUE>" gets what `change` makes of its value; without a result it stays.
template <class Change>
std::string ChangeColors(std::string_view text, Change change) {
    std::string result;
    // Where the part of the source begins that is not yet in the result. Marks that stay need no
    // copying of their own: the next append, or the last one, takes them along.
    std::size_t copied = 0;
    for (std::size_t mark = text.find(COLOR); mark != std::string_view::npos; mark = text.find(COLOR, mark + 1)) {
        const std::size_t begin = mark + COLOR.size();
        const std::size_t end = text.find('>', begin);
        // With no '>' from here on, no later mark can end either.
        if (end == std::string_view::npos) break;
        const std::optional<std::string> value = change(text.substr(begin, end - begin));
        if (!value) continue;
        result.append(text.substr(copied, begin - copied)).append(*value);
        // Stops before the '>', which is copied with the text that follows.
        copied = end;
    }
    return result.append(text.substr(copied));
}

// The whole text must be the number: an empty one, a blank, a sign, a trailing letter or an
// overflow gives nothing.
std::optional<uint32_t> ParseNumber(std::string_view text, int base) {
    uint32_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, base);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

// One small letter or comma is enough to refuse the value, so "3C64C8" becomes "3c64c8", while
// "3C64c8" and "60,100,200" stay.
std::optional<std::string> CapitalsToLower(std::string_view value) {
    const bool fits =
        !value.empty() && std::ranges::all_of(value, [](char c) { return IsAsciiDigit(c) || IsUpper(c); });
    return fits ? std::optional(ToLowerCase(value)) : std::nullopt;
}

std::string_view TrimBlanks(std::string_view text) {
    while (text.starts_with(' ')) text.remove_prefix(1);
    while (text.ends_with(' ')) text.remove_suffix(1);
    return text;
}

// "60, 100, 200" becomes "3c64c8".
std::optional<std::string> DecimalToHex(std::string_view value) {
    std::string hex;
    int parts = 0;
    // Runs once more when begin equals the size, so that an empty value or a comma at the end
    // yields an empty part, which ParseNumber refuses.
    for (std::size_t begin = 0; begin <= value.size(); ++parts) {
        const std::size_t end = std::min(value.find(',', begin), value.size());
        const std::optional<uint32_t> number = ParseNumber(TrimBlanks(value.substr(begin, end - begin)), 10);
        if (!number) return std::nullopt;
        std::array<char, 8> digits;
        const char* const last = std::to_chars(digits.data(), digits.data() + digits.size(), *number, 16).ptr;
        // Keeps two digits for small numbers: 5 becomes "05".
        if (*number < 16) hex += '0';
        hex.append(digits.data(), static_cast<std::size_t>(last - digits.data()));
        begin = end + 1;
    }
    return parts == 3 ? std::optional(hex) : std::nullopt;
}

// Reads the first six characters in pairs and drops what follows: "3c64c8" becomes "60,100,200". A
// value already in decimals fails at a pair with a comma, as ",1" in "60,100,200", and so stays.
std::optional<std::string> HexToDecimal(std::string_view value) {
    if (value.size() < 6) return std::nullopt;
    std::string decimal;
    for (std::size_t i = 0; i < 6; i += 2) {
        const std::optional<uint32_t> number = ParseNumber(value.substr(i, 2), 16);
        if (!number) return std::nullopt;
        if (i > 0) decimal += ',';
        decimal += std::to_string(*number);
    }
    return decimal;
}

}  // namespace

std::string_view GetPositionMark(std::string_view text) {
    if (!text.starts_with(POSITION)) return {};
    // Without a '>' find gives npos, and npos + 1 is 0, so the result is empty.
    return text.substr(0, text.find('>') + 1);  // nothing when it does not end
}

std::string_view WithoutPositionMark(std::string_view text) { return text.substr(GetPositionMark(text).size()); }

std::string RemovePositionMarks(std::string_view text) {
    std::string result;
    for (std::size_t i = 0; i < text.size();) {
        const std::string_view rest = text.substr(i);
        if (rest.starts_with(POSITION_END)) {
            i += POSITION_END.size();
            continue;
        }
        const std::string_view mark = GetPositionMark(rest);
        // The 5 are "<po=" and '>': "<po=c>" has 6 characters, which leaves 1 for the value.
        const std::string_view value = mark.empty() ? mark : mark.substr(POSITION.size(), mark.size() - 5);
        // Only values of small letters count as marks; others are copied character by character.
        // "</po>" goes in either case.
        if (!value.empty() && std::ranges::all_of(value, IsLower)) {
            i += mark.size();
        } else {
            result += text[i++];
        }
    }
    return result;
}

std::string_view GetClosingMark(std::string_view text) {
    if (!text.ends_with('>')) return {};
    const std::size_t begin = text.rfind("</");
    if (begin == std::string_view::npos) return {};
    // Leaves out "</" and '>': in "abc</co>" begin is 3, so the name has 8 - 3 - 3 = 2 characters.
    // The small letters demanded below also refuse a "</" whose own '>' came earlier.
    const std::string_view name = text.substr(begin + 2, text.size() - begin - 3);
    return !name.empty() && std::ranges::all_of(name, IsLower) ? text.substr(begin) : std::string_view();
}

std::string LowerColorMarks(std::string_view text) { return ChangeColors(text, CapitalsToLower); }

std::string ToHexColorMarks(std::string_view text) {
    return ChangeColors(text, [](std::string_view value) {
        // Decimals are tried first; a value that isn't three numbers may still be one in capitals.
        const std::optional<std::string> hex = DecimalToHex(value);
        return hex ? hex : CapitalsToLower(value);
    });
}

std::string ToDecimalColorMarks(std::string_view text) { return ChangeColors(text, HexToDecimal); }

std::string AdjustMacroScope(std::string_view src) {
    std::vector<std::string> open;  // by what closes them
    for (std::size_t i = src.find('<'); i != std::string_view::npos; i = src.find('<', i + 1)) {
        const std::string_view rest = src.substr(i);
        if (rest.starts_with("<co=") || rest.starts_with("<si=") || rest.starts_with("<st=")) {
            open.push_back("</" + std::string(rest.substr(1, 2)) + ">");
        } else {
            // Searches from the newest, since marks may close out of order: in
            // "<co=ff0000>a<si=20>b</co>" the colour is taken out although the size is newer, and
            // only "</si>" is added at the end.
            const auto last = std::find(open.rbegin(), open.rend(), rest.substr(0, 5));
            // erase needs a forward iterator, and the base of a reverse iterator lies one element
            // further on, hence the next.
            if (last != open.rend()) open.erase(std::next(last).base());
        }
    }
    std::string closed(src);
    for (const std::string& end : open) closed += end;
    return closed;
}

std::string LineBreaksToMarks(std::string_view text) {
    if (text.find('\n') == std::string_view::npos) return std::string(text);
    // "\r\n" must go first, or its '\r' would be left in front of the mark.
    return ReplaceAll(ReplaceAll(text, "\r\n", "<br>"), "\n", "<br>");
}

}  // namespace library
