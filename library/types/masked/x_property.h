#pragma once

#include "library/types/masked/masked_property.h"
#include "library/types/masked/x_int.h"

namespace library {

// The slots of a save while the game runs.
class XProperty : public MaskedProperty<XProperty, XInt, XLong> {
public:
    using MaskedProperty::MaskedProperty;
};

extern template class PropertyBlock<XProperty, XInt, XLong, XString>;

}  // namespace library
