/*
 * Pads bytes for Base64 and divides a span into equal parts.
 */
#include "framework/ui/vf_util.h"

#include "library/io/base64.h"

namespace framework {

std::string VfUtil::Base64EncodePadding(std::span<const uint8_t> bytes) {
    library::Bytes padded(bytes.begin(), bytes.end());
    while (padded.size() % 3 != 1) padded.push_back(0);
    return library::Base64::Encode(padded);
}

VfUtil::DivisionArea VfUtil::GetDivisionArea(int32_t left, int32_t right, int32_t padding, int32_t index, int32_t max) {
    // From 0 to 100 with padding 4 and max 3, each part is 30 wide and index 1 starts at 34. max
    // must not be 0.
    const int32_t width = (right - left - padding * (max - 1)) / max;
    return {left + index * (width + padding), width};
}

}  // namespace framework
