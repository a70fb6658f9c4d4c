/*
 * Instantiates the shared block code for the two masked save trees, which both hold their texts as
 * XString.
 */
#include "library/io/property_block_impl.h"
#include "library/types/masked/secure_property.h"
#include "library/types/masked/x_property.h"

namespace library {

template class PropertyBlock<XProperty, XInt, XLong, XString>;
template class PropertyBlock<SecureProperty, SecureInt, SecureLong, XString>;

}  // namespace library
