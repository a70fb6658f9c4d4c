/*
 * Numbers become text in two steps: Unit or FIXED writes the digits, in groups of three where
 * wanted, then YEN, UNI and POINT add a unit that can depend on the language. Nothing is
 * remembered here; the language is asked anew on each call. Translation and padding are handed on
 * to the library. The longer LF builds on the shorter one and tries ever smaller fonts until the
 * text fits.
 */
#include "game/shared/macro.h"

#include <cmath>

#include "library/graphics/graphics.h"
#include "library/graphics/text_format.h"
#include "library/io/string_util.h"
#include "library/language/language.h"
#include "library/types/numbers.h"

namespace game {

using library::Language;
using library::StringUtil;
using library::TextFormat;

namespace {

std::string GroupDigits(int64_t value, char separator) {
    std::string text = std::to_string(value);
    const std::size_t sign = value < 0 ? 1 : 0;
    // Going from the right keeps the places still to come from shifting: "-1234567" gets a
    // separator at 5, then at 2, and ends as "-1,234,567". Counting the sign in the limit keeps
    // -123 from becoming "-,123".
    for (std::size_t end = text.size(); end > sign + 3;) text.insert(end -= 3, 1, separator);
    return text;
}

// What stands between the first and the second comma of a text format.
std::string_view GetFormatX(std::string_view format) {
    const std::size_t first = format.find(',');
    if (first == std::string_view::npos) return {};
    format.remove_prefix(first + 1);
    // "12,5,+1" gives "5". Without a second comma, all that follows the first is taken.
    return format.substr(0, format.find(','));
}

}  // namespace

// --- Translation --------------------------------------------------------------------------------------------

std::string Macro::LT(std::string_view text) { return Language::TranslateText(text); }

std::string Macro::LT(std::string_view text, std::string_view arg) { return Language::LT(text, arg); }

std::string Macro::LT(std::string_view text, int64_t arg) { return Language::LT(text, arg); }

std::string Macro::Replace(std::string_view text, std::string_view arg) { return StringUtil::Replace(text, arg); }

std::string Macro::Replace(std::string_view text, std::string_view oldStr, std::string_view newStr) {
    return StringUtil::Replace(text, oldStr, newStr);
}

bool Macro::Jp() { return Language::Japanese(); }

bool Macro::En() { return Language::English(); }

// --- Numbers ------------------------------------------------------------------------------------------------

std::string Macro::Unit(int64_t value, bool cs) { return cs ? GroupDigits(value, ',') : std::to_string(value); }

std::string Macro::YEN(int64_t value, bool comma) { return LT("<0>文", Unit(value, comma)); }

std::string Macro::YEN(std::string_view text, int64_t value, bool comma) {
    constexpr std::string_view YEN_SIGN = "\\";  // as the Japanese font draws it
    if (text == YEN_SIGN) return std::string(Jp() ? YEN_SIGN : "") + Unit(value, comma);
    // The unit is compared in its translated form, so callers have to pass it translated. The
    // division drops the rest: 25000 gives 2 before the unit.
    if (text == LT("億")) value /= 10000;  // such amounts are kept in ten thousands
    return Unit(value, comma).append(text);
}

std::string Macro::UNI(std::string_view text, int64_t value, bool comma) {
    if (Jp()) return Unit(value, comma).append(text);
    // Ten thousand is ten times a thousand, so 5 with this unit becomes "50k". Any other unit is
    // left out.
    return text.find("万") == std::string_view::npos ? Unit(value, comma) : Unit(value * 10, comma) + "k";
}

std::string Macro::POINT(int64_t value, bool comma) {
    return Unit(value, comma) + (Language::GetLanguage() == Language::Languages::Chinese ? "" : "P");
}

std::string Macro::FIXED(int64_t value) { return GroupDigits(value, Jp() ? ',' : ' '); }

std::string Macro::FIXED(double value, int32_t digits) {
    if (digits < 1) return FIXED(library::ToLong(value));
    const double size = std::abs(value);
    const int64_t whole = library::ToLong(size);
    // The fraction has to fit in 32 bits, which holds for up to nine digits.
    const int32_t fraction = library::ToInt((size - static_cast<double>(whole)) * std::pow(10.0, digits));
    // The sign is added by hand, because -0.5 has a whole part of 0, which would lose it. The
    // zeros in front of the fraction matter too: 3.0625 with 3 digits gives 62, written as
    // "3.062".
    return (value < 0 ? "-" : "") + FIXED(whole) + "." + Format(fraction, digits, U'0');
}

std::string Macro::Format(std::string_view str, int32_t len, char32_t padding) {
    return StringUtil::FormatString(str, len, padding);
}

std::string Macro::Format(int64_t value, int32_t len, char32_t padding) {
    return StringUtil::FormatString(value, len, padding);
}

// --- Text formats -------------------------------------------------------------------------------------------

const TextFormat* Macro::LF(std::string_view format) { return TextFormat::Create(format); }

const TextFormat* Macro::LF(std::string_view format, library::Graphics& g, std::string_view text, int32_t width) {
    constexpr int32_t LINE = 13, SMALLEST = 2;  // a smaller text moves down to the middle of such a line
    if (Jp()) return nullptr;
    const library::Font font = g.GetFont();
    int32_t size = font.GetHeight();
    if (!format.empty()) {
        const TextFormat* const given = LF(format);
        if (font.StringWidth(given, text) <= width) return given;
        // The given size has just proved too wide, so the search starts one below it. It is read
        // now because the next LF call reuses the same object.
        if (given->GetFont() != TextFormat::NONE) size = given->GetFont() - 1;
    }
    const std::string x(GetFormatX(format));
    const TextFormat* shrunk = nullptr;
    // If even the smallest size is too wide, that format is returned all the same. A starting size
    // below the smallest skips the loop and gives null.
    for (; size >= SMALLEST; --size) {
        // Keeps the caller's middle part and sets size and shift: size 9 with "5" gives "9,5,+2",
        // as (13 - 9) / 2 is 2.
        shrunk = LF(std::to_string(size) + "," + x + ",+" + std::to_string((LINE - size) / 2));
        if (font.StringWidth(shrunk, text) <= width) break;
    }
    return shrunk;
}

}  // namespace game
