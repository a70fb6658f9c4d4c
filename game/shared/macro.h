// Texts and numbers as the player reads them. Forms have these by inheritance; everybody else says Macro::YEN(…).
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace library {
class Graphics;
class TextFormat;
}  // namespace library

namespace game {

class Macro {
public:
    // --- Translation. The arguments, with tabs between them, take the places "<0>", "<1>" … ----------------------

    static std::string LT(std::string_view text);
    static std::string LT(std::string_view text, std::string_view arg);
    static std::string LT(std::string_view text, int64_t arg);
    static std::string Replace(std::string_view text, std::string_view arg);  // without translating the text
    static std::string Replace(std::string_view text, std::string_view oldStr, std::string_view newStr);
    static bool Jp();
    static bool En();

    // --- Numbers ------------------------------------------------------------------------------------------------

    static std::string Unit(int64_t value, bool cs);  // with `cs` in groups of three
    static std::string Comma(int64_t value) { return Unit(value, true); }
    static std::string YEN(int64_t value, bool comma = true);          // money: "1,500文"
    static std::string YEN(int64_t value, const char* text) = delete;  // the unit comes first
    static std::string YEN(std::string_view text, int64_t value, bool comma = true);
    // With a unit that only Japanese shows. Elsewhere ten thousands become "k".
    static std::string UNI(std::string_view text, int64_t value, bool comma = true);
    static std::string POINT(int64_t value, bool comma = true);  // "1,200P"
    static std::string FIXED(int64_t value);                     // grouped by blanks outside Japanese
    static std::string FIXED(double value, int32_t digits);      // cut off, not rounded

    // Padded on the left to `len` bytes.
    static std::string Format(std::string_view str, int32_t len, char32_t padding = U' ');
    static std::string Format(int64_t value, int32_t len, char32_t padding = U' ');

    // --- Text formats. There is one shared object: use it before the next call ------------------------------------

    static const library::TextFormat* LF(std::string_view format);
    // With a font that is shrunk until the text fits the width. Null: the caller's own font stays.
    static const library::TextFormat* LF(std::string_view format, library::Graphics& g, std::string_view text,
                                         int32_t width);

    // --- Bits ---------------------------------------------------------------------------------------------------

    static constexpr int32_t Tv(int32_t type, int32_t value) { return type | (value & 0xFFFF); }  // a touch value
    static constexpr bool Check(int32_t flag, int32_t bit) { return (flag & bit) != 0; }
};

}  // namespace game
