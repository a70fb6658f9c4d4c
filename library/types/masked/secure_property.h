#pragma once

#include "library/types/masked/masked_property.h"
#include "library/types/masked/secure_number.h"

namespace library {

// The data of the online service. A copy holds the same numbers: loading one block, or Set on a number, shows in
// both.
class SecureProperty : public MaskedProperty<SecureProperty, SecureInt, SecureLong> {
public:
    using MaskedProperty::MaskedProperty;
};

extern template class PropertyBlock<SecureProperty, SecureInt, SecureLong, XString>;

}  // namespace library
