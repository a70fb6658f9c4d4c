/*
 * Fills the set from lists of group numbers and writes it out as text.
 */
#include "framework/mapobjects/route_group.h"

namespace framework {

RouteGroup RouteGroup::Of(std::span<const int32_t> groups) {
    RouteGroup result;
    // `Bit` keeps the low five bits, so −1 sets bit 31.
    for (const int32_t group : groups) result.group_ |= Bit(group);
    return result;
}

void RouteGroup::Add(std::span<const int32_t> groups) {
    for (const int32_t group : groups) {
        // Earlier groups go too: 9, then −1, leaves just 0 to 7.
        if (group == -1) {
            *this = All();
            return;
        }
        group_ |= Bit(group);
    }
}

std::string RouteGroup::ToString() const {
    std::string text;
    for (int32_t group = 0; group < 32; ++group) {
        if (Contains(group)) text += (text.empty() ? "" : ",") + std::to_string(group);
    }
    return text;
}

}  // namespace framework
