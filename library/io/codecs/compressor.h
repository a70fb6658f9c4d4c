#pragma once

#include <span>

#include "library/types/bytes.h"

namespace library {

// Packs bytes by how often each value occurs. The format is shared with the game service.
class Compressor {
public:
    Compressor() = delete;

    static Bytes Compress(std::span<const uint8_t> data);  // nothing stays nothing
    static Bytes Expand(std::span<const uint8_t> data);    // damaged data is a FormatError
};

}  // namespace library
