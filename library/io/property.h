#pragma once

#include "library/io/property_block.h"

namespace library {

// The save tree with its values as they are. Most of the time they are held masked, in an XProperty.
class Property : public PropertyBlock<Property, int32_t, int64_t, std::string> {
    template <class T>
    using Array = std::optional<std::vector<T>>;

public:
    Property() = default;
    Property(Array<Property> pros, Array<int32_t> ints, Array<int64_t> lngs, Array<std::string> strs,
             std::optional<Bins> bins);
};

extern template class PropertyBlock<Property, int32_t, int64_t, std::string>;

}  // namespace library
