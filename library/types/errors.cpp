/*
 * Builds the messages for At and Deref and throws, so that those templates hold only the check and
 * a call.
 */
#include "library/types/errors.h"

namespace library {

namespace {
std::string In(const CallPlace& place) { return std::string(" in ") + place.file + ":" + std::to_string(place.line); }
}  // namespace

void ThrowOutOfRange(long long index, std::size_t size, CallPlace place) {
    throw RangeError("index " + std::to_string(index) + " of " + std::to_string(size) + In(place));
}

void ThrowNull(CallPlace place) { throw NullError("no object" + In(place)); }

}  // namespace library
