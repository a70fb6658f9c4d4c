// Texts as parts of web addresses. The game service expects exactly this form: all but blank * - . _ is
// escaped, letters and digits too.
#pragma once

#include <string>
#include <string_view>

namespace library {

class URLEncoder {
public:
    static std::string Encode(std::string_view text, std::string_view encoding = "UTF-8");
};

class URLDecoder {
public:
    // A "%" without two hexadecimal digits behind it is an error.
    static std::string Decode(std::string_view text, std::string_view encoding = "UTF-8");
};

}  // namespace library
