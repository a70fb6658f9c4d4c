// The inline markup of texts, one letter or tag at a time. What is no tag is a letter.
#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace library {

struct Markup {
    enum class Kind : uint8_t {
        Letter,
        Nothing,  // passed over
        Color,
        ColorEnd,
        Size,
        SizeEnd,
        Style,
        StyleEnd,
        Blink,
        BlinkEnd,
        Place,
        Pictograph,
        Outline,
        OutlineEnd,
        Button,
        Page,
    };

    Kind kind = Kind::Letter;
    std::size_t length = 1;             // in the text
    std::u32string_view argument = {};  // between "=" and ">"

    static Markup Read(std::u32string_view text);  // what the text begins with

    bool IsPicture() const { return kind == Kind::Pictograph || kind == Kind::Button; }
    int Number() const;      // 0 when it is none
    uint32_t Color() const;  // "ff0000" or "255,0,0"
    std::vector<std::string> Arguments() const;
};

// Behind a "<" it makes that an ordinary letter. It is not shown.
inline constexpr char32_t PLAIN_MARK = 0x200B;

std::optional<int> ReadNumber(std::string_view text);  // none when the text is anything else

}  // namespace library
