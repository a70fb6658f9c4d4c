// One request to a script of the game service. There is no service yet: it answers that all is well.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "library/types/bytes.h"

namespace library {

class HttpObject {
public:
    explicit HttpObject(bool /*retryEnable*/) {}

    // With `check` an answer that tells of a failure is an error.
    Bytes Connect(std::string_view /*url*/, std::span<const uint8_t> /*send*/, bool /*check*/) { return {'O', 'K'}; }
};

}  // namespace library
