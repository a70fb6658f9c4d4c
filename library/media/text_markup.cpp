/*
 * Takes one letter or tag off the front of a UTF-32 text; a caller walks through a text by moving
 * on by the length that Read returns. Read matches the start against a table of tags and leaves
 * the argument unchecked, as a view into the caller's text, which must outlive its use. Number and
 * Color turn the argument into values later and count what they cannot read as 0.
 */
#include "library/media/text_markup.h"

#include <array>
#include <charconv>

#include "library/types/text.h"

namespace library {

namespace {

using Kind = Markup::Kind;

struct Tag {
    std::u32string_view start;  // the whole tag, or all up to its argument
    Kind kind;
};
constexpr std::array<Tag, 14> TAGS = {{
    {U"<co=", Kind::Color},
    {U"</co>", Kind::ColorEnd},
    {U"<si=", Kind::Size},
    {U"</si>", Kind::SizeEnd},
    {U"<st=", Kind::Style},
    {U"</st>", Kind::StyleEnd},
    {U"<bl=", Kind::Blink},
    {U"</bl>", Kind::BlinkEnd},
    {U"<po=", Kind::Place},
    {U"<pic=", Kind::Pictograph},
    {U"<bo=", Kind::Outline},
    {U"</bo>", Kind::OutlineEnd},
    {U"<btn=", Kind::Button},
    {U"<ff>", Kind::Page},
}};
constexpr std::size_t LONGEST_TAG = 33;

template <class Number>
std::optional<Number> Parse(std::string_view text, int base) {
    text = Trim(text);
    // from_chars takes a minus but no plus.
    if (base == 10 && text.starts_with('+')) text.remove_prefix(1);
    Number number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, base);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

}  // namespace

std::optional<int> ReadNumber(std::string_view text) { return Parse<int>(text, 10); }

Markup Markup::Read(std::u32string_view text) {
    if (text.empty() || text[0] != U'<') return {};
    if (text.size() > 1 && text[1] == PLAIN_MARK) return {Kind::Letter, 2};
    const std::size_t end = text.find(U'>');
    if (end == std::u32string_view::npos) return {};
    // The length stays 1, so just the "<" is passed over and what follows is read as text.
    if (end >= LONGEST_TAG) return {Kind::Nothing};
    for (const Tag& tag : TAGS) {
        if (!text.starts_with(tag.start)) continue;
        const std::size_t argument = tag.start.size();
        // "<co=ff>" has its end at 6 and its argument from 4, so the length is 7 and the argument
        // "ff". For "</co>" the start reaches past the end at 4, and the argument is empty.
        return {tag.kind, end + 1, argument <= end ? text.substr(argument, end - argument) : std::u32string_view()};
    }
    return {};
}

int Markup::Number() const { return ReadNumber(ToUtf8(argument)).value_or(0); }

uint32_t Markup::Color() const {
    const std::string text = ToUtf8(argument);
    uint32_t rgb = Parse<uint32_t>(text, 16).value_or(0);
    // "255,128,0" is no hexadecimal number and gives 0 at first; its comma then leads to the
    // parts, which make ff8000.
    if (rgb == 0 && text.find(',') != std::string::npos) {
        const std::vector<std::string> parts = SplitAll(text, ",");
        for (std::size_t i = 0; i < 3; ++i) {
            const int part = i < parts.size() ? ReadNumber(parts[i]).value_or(0) : 0;
            rgb = rgb << 8 | static_cast<uint32_t>(part);
        }
    }
    return rgb | 0xFF000000;
}

std::vector<std::string> Markup::Arguments() const {
    std::vector<std::string> parts = SplitAll(ToUtf8(argument), ",");
    for (std::string& part : parts) part = Trim(part);
    return parts;
}

}  // namespace library
