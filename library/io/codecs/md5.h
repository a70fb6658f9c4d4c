#pragma once

#include <cstdint>
#include <span>
#include <string>

namespace library {

class MD5 {
public:
    MD5() = delete;

    static std::string GetValue(std::span<const uint8_t> data);  // 32 lower-case hexadecimal digits
};

}  // namespace library
