#include "library/io/extensions.h"

#include "library/io/string_util.h"
#include "library/types/numbers.h"

namespace library {

std::string Extensions::ToString(double v, int32_t figures, int32_t decimals) {
    std::string text = StringUtil::Format(ToLong(v), figures);
    if (decimals < 1) return text;
    const int64_t fraction = ToLong(std::abs(GetDecimals(v)) * std::pow(10.0, decimals));
    return text + "." + StringUtil::Format(fraction, decimals, U'0');
}

}  // namespace library
