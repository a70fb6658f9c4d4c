#include "library/types/masked/x_string.h"

#include <algorithm>

#include "library/types/masked/x_config.h"

namespace library {

namespace {

std::string Mask(std::string_view text, uint8_t mask) {
    std::string masked(text);
    for (char& byte : masked) byte = static_cast<char>(byte ^ mask);
    return masked;
}

int32_t Found(std::size_t index) { return index == std::u32string::npos ? -1 : static_cast<int32_t>(index); }

}  // namespace

XString& XString::Set(std::string_view text) {
    const auto mask = static_cast<uint8_t>(XConfig::NextMask());
    masked_ = Mask(text, mask);
    length_ = library::Length(text);
    mask_ = mask;
    return *this;
}

std::string XString::Value() const { return Mask(masked_, mask_); }

int32_t XString::IndexOfAny(std::u32string_view characters, int32_t from) const {
    return Found(ToCharArray().find_first_of(characters, static_cast<std::size_t>(std::max(from, 0))));
}

int32_t XString::LastIndexOfAny(std::u32string_view characters) const {
    return Found(ToCharArray().find_last_of(characters));
}

XString XString::TrimStart(std::u32string_view characters) const {
    const int32_t first = Found(ToCharArray().find_first_not_of(characters));
    return first == -1 ? XString() : SubstringJ(first);
}

XString XString::TrimEnd(std::u32string_view characters) const {
    return SubstringJ(0, Found(ToCharArray().find_last_not_of(characters)) + 1);
}

std::vector<XString> XString::Split(std::string_view separator) const {
    std::vector<XString> pieces;
    for (const std::string& piece : SplitAll(Value(), separator)) pieces.emplace_back(piece);
    return pieces;
}

std::string XString::Padding(int32_t width, char32_t pad) const {
    return ToUtf8(std::u32string(static_cast<std::size_t>(std::max(width - length_, 0)), pad));
}

}  // namespace library
