// Digests of a text, in lower-case hexadecimal digits.
#pragma once

#include <string>
#include <string_view>

namespace engine {

std::string Sha1(std::string_view text);
std::string Sha256(std::string_view text);

}  // namespace engine
