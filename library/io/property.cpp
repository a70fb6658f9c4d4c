/*
 * Instantiates the block template for plain values and holds the parts that do not depend on the
 * kind of block: the type tags, the emptying of byte arrays and two checked reads. The loading
 * code calls ReadSize and ReadBytes, which turn damaged data into a FormatError.
 */
#include "library/io/property.h"

#include <array>

#include "library/io/property_block_impl.h"

namespace library {

template class PropertyBlock<Property, int32_t, int64_t, std::string>;

Property::Property(Array<Property> pros, Array<int32_t> ints, Array<int64_t> lngs, Array<std::string> strs,
                   std::optional<Bins> bins) {
    SetData(std::move(ints));
    SetData(std::move(lngs));
    SetData(std::move(strs));
    SetData(std::move(bins));
    SetData(std::move(pros));
}

std::optional<std::string_view> PropertyBase::GetTypeTag(int32_t type) {
    constexpr std::array<std::string_view, TYPE_END> tags = {"pro", "int", "lng", "str", "bin"};
    if (type < 0 || type >= TYPE_END) return std::nullopt;
    return tags[static_cast<std::size_t>(type)];
}

void PropertyBase::DisposeBin() {
    // Each entry becomes an empty array, even one that was none before.
    if (bins) bins->assign(bins->size(), Bytes());
}

namespace property_block {

int32_t ReadSize(InputStream& stream) {
    // Zero passes: it is an array that is there but empty.
    const int32_t size = StreamUtil::ReadInt(stream);
    if (size < 0) throw FormatError("an array of " + std::to_string(size));
    return size;
}

Bytes ReadBytes(InputStream& stream) {
    std::optional<Bytes> bytes = StreamUtil::Read(stream, true);
    if (!bytes) throw FormatError("an entry is none");
    return std::move(*bytes);
}

}  // namespace property_block

}  // namespace library
