#include "framework/map/chip_rotation.h"

#include "framework/ui/vf_util.h"
#include "library/io/base64.h"
#include "library/io/byte_array_stream.h"
#include "library/io/stream_util.h"

namespace framework {

using library::StreamUtil;

std::string ChipRotation::Pack() const {
    library::ByteArrayOutputStream stream;
    for (const int32_t frame : Frames) StreamUtil::WriteShort(stream, frame);
    StreamUtil::WriteByte(stream, Priority);
    return VfUtil::Base64EncodePadding(stream.ToByteArray());
}

void ChipRotation::UnPack(std::string_view text) {
    std::optional<library::Bytes> bytes = library::Base64::Decode(text);
    if (!bytes) throw library::FormatError("no rotation: " + std::string(text));
    library::ByteArrayInputStream stream(std::move(*bytes));
    for (int32_t& frame : Frames) frame = StreamUtil::ReadShort(stream);
    Priority = StreamUtil::ReadByte(stream);
}

}  // namespace framework
