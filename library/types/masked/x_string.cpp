#include "library/types/masked/x_string.h"

#include "library/types/masked/x_config.h"

namespace library {

namespace {

std::string Mask(std::string_view text, uint8_t mask) {
    std::string masked(text);
    for (char& byte : masked) byte = static_cast<char>(byte ^ mask);
    return masked;
}

}  // namespace

XString& XString::Set(std::string_view text) {
    const auto mask = static_cast<uint8_t>(XConfig::NextMask());
    masked_ = Mask(text, mask);
    length_ = library::Length(text);
    mask_ = mask;
    return *this;
}

std::string XString::Value() const { return Mask(masked_, mask_); }

}  // namespace library
