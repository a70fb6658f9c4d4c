/*
 * Builds a lower-case hexadecimal string, drawing each character separately from the system's
 * random source.
 */
#include "library/online/random_id.h"

#include <random>

namespace library {

std::string MakeRandomId(std::size_t digits) {
    std::random_device source;
    std::string id(digits, '0');
    // Sixteen divides the source's 32-bit range evenly, so no digit is favoured.
    for (char& digit : id) digit = "0123456789abcdef"[source() % 16];
    return id;
}

}  // namespace library
