/*
 * Turns masked numbers into text: each overload unmasks through Value, and those with a format or
 * locale end in the last one.
 */
#include "library/types/masked/x_int.h"

#include <limits>

#include "engine/text/unicode.h"
#include "library/types/text/jlocale.h"
#include "library/types/text/jstring.h"

namespace library {

template <class T>
std::string XNumber<T>::ToString() const {
    return JString::ValueOf(Value());
}

template <class T>
std::string XNumber<T>::ToString(std::string_view format) const {
    return ToString(format, JLocale::GetDefault());
}

template <class T>
std::string XNumber<T>::ToString(const JLocale& provider) const {
    // For int32_t digits10 is 9: "@" and nine "#" make ten places, as 2147483647 needs.
    return ToString("@" + std::string(std::numeric_limits<T>::digits10, '#'), provider);  // as many digits as it has
}

template <class T>
std::string XNumber<T>::ToString(std::string_view format, const JLocale& provider) const {
    using Number = std::conditional_t<std::integral<T>, int64_t, double>;
    return engine::FormatNumber(Number{Value()}, format, provider.ToString());
}

// The bodies above are compiled for these types alone; another one needs its line here to link.
template class XNumber<int8_t>;
template class XNumber<int16_t>;
template class XNumber<int32_t>;
template class XNumber<int64_t>;
template class XNumber<float>;
template class XNumber<double>;

}  // namespace library
