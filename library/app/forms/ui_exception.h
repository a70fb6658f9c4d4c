// An error of the screen's own parts.
#pragma once

#include <cstdint>

#include "library/types/errors.h"

namespace library {

// An Error that gives its own name and answers -1 as its status, whatever happened; the numbers 0
// to 4 tell the kinds of failure apart.
class UIException : public Error {
public:
    static constexpr int32_t UNDEFINED = 0;
    static constexpr int32_t ILLEGAL_STATE = 1;
    static constexpr int32_t NO_RESOURCES = 2;
    static constexpr int32_t BUSY_RESOURCE = 3;
    static constexpr int32_t UNSUPPORTED_FORMAT = 4;

    const char* Name() const override { return "UIException"; }
    int32_t GetStatus() const { return -1; }
};

}  // namespace library
