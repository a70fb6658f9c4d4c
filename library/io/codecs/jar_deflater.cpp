#include "library/io/codecs/jar_deflater.h"

#include <limits>

#include "library/io/streams/stream_util.h"
#include "library/types/errors.h"
#include "library/types/text/string_ex.h"

namespace library {

void JarDeflater::Add(std::string_view name, std::span<const uint8_t> data) {
    if (!keys_.insert(StringEx::ToLowerCase(name)).second) {
        throw ArgumentError("the archive has \"" + std::string(name) + "\" already");
    }
    const int64_t offset = block_.Size();
    if (offset + static_cast<int64_t>(data.size()) > std::numeric_limits<int32_t>::max() - 4) {
        throw ArgumentError("the archive is full");
    }
    entries_.push_back({std::string(name), static_cast<int32_t>(offset), static_cast<int32_t>(data.size())});
    StreamUtil::Write(block_, data, true);
}

Bytes JarDeflater::ToByteArray() const {
    ByteArrayOutputStream stream;
    StreamUtil::WriteInt(stream, 0);
    StreamUtil::WriteInt(stream, static_cast<int32_t>(block_.Size()));
    StreamUtil::WriteInt(stream, static_cast<int32_t>(entries_.size()));
    for (const Entry& entry : entries_) StreamUtil::WriteString(stream, entry.name);
    for (const Entry& entry : entries_) StreamUtil::WriteInt(stream, entry.offset);
    for (const Entry& entry : entries_) StreamUtil::WriteInt(stream, entry.size);
    for (std::size_t i = 0; i < entries_.size(); ++i) StreamUtil::WriteByte(stream, 0);
    StreamUtil::Write(stream, block_.ToByteArray());
    return std::move(stream).ToByteArray();
}

}  // namespace library
