#include "library/types/text/text_order.h"

#include "library/types/text/letters.h"
#include "library/types/text.h"

namespace library {

int32_t CompareTexts(std::string_view a, std::string_view b) {
    int32_t by_case = 0;  // decides between texts that differ in nothing else
    std::size_t i = 0, j = 0;
    while (i < a.size() && j < b.size()) {
        const char32_t x = NextCharacter(a, i), y = NextCharacter(b, j);
        if (x == y) continue;
        const char32_t small_x = ToLowerCase(x), small_y = ToLowerCase(y);
        if (small_x != small_y) return small_x < small_y ? -1 : 1;
        if (by_case == 0) by_case = x == small_x ? -1 : 1;
    }
    if (i < a.size()) return 1;
    if (j < b.size()) return -1;
    return by_case;
}

}  // namespace library
