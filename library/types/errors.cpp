#include "library/types/errors.h"

namespace library {

void ThrowOutOfRange(long long index, std::size_t size) {
    throw RangeError("index " + std::to_string(index) + " of " + std::to_string(size));
}

void ThrowNull() { throw NullError("no object"); }

}  // namespace library
