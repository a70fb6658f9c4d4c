#include "library/types/masked/x_int.h"

#include "library/types/text/jstring.h"

namespace library {

template <class T>
std::string XNumber<T>::ToString() const {
    return JString::ValueOf(Value());
}

template std::string XByte::ToString() const;
template std::string XShort::ToString() const;
template std::string XInt::ToString() const;
template std::string XLong::ToString() const;
template std::string XFloat::ToString() const;
template std::string XDouble::ToString() const;

}  // namespace library
