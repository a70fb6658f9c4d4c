/*
 * Computes digests with nettle; one function serves both kinds, led by the sizes and functions in
 * nettle's description of each.
 */
#include "engine/system/digest.h"

#include <nettle/nettle-meta.h>

#include <cstddef>
#include <cstdint>
#include <vector>

namespace engine {

namespace {

std::string HexDigest(const nettle_hash& hash, std::string_view text) {
    // Units of max_align_t align the context for any type; the extra one makes up for the division
    // rounding down.
    std::vector<std::max_align_t> context(hash.context_size / sizeof(std::max_align_t) + 1);
    std::vector<uint8_t> digest(hash.digest_size);
    hash.init(context.data());
    hash.update(context.data(), text.size(), reinterpret_cast<const uint8_t*>(text.data()));
    hash.digest(context.data(), digest.size(), digest.data());
    std::string digits;
    // High half first: 167 becomes "a7".
    for (const uint8_t byte : digest) digits += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
    return digits;
}

}  // namespace

std::string Sha1(std::string_view text) { return HexDigest(nettle_sha1, text); }
std::string Sha256(std::string_view text) { return HexDigest(nettle_sha256, text); }

}  // namespace engine
