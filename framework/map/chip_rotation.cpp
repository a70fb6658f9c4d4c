/*
 * Finds which of four directions a frame belongs to, and packs the frames and the priority into a
 * text and back. Both searches keep the lower direction when two begin at the same frame.
 */
#include "framework/map/chip_rotation.h"

#include "framework/core/vf_util.h"
#include "library/io/codecs/base64.h"
#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"

namespace framework {

using library::At;
using library::StreamUtil;

// The one that begins last, up to the frame. A missing one counts as beginning at −1.
int32_t ChipRotation::GetRotation(int32_t frame) const {
    int32_t best = -1;
    for (int32_t dir = 0; dir < std::ssize(Frames); ++dir) {
        // With {0, 8, −1, 4}, frame 5 gives direction 3.
        if (At(Frames, dir) <= frame && (best == -1 || At(Frames, dir) > At(Frames, best))) best = dir;
    }
    return best;
}

int32_t ChipRotation::GetBase(int32_t usualFrame) const {
    // Falls back in turn: the stated direction, the one that holds the usual frame, and last the
    // one that begins first.
    if (Priority != -1) return Priority;
    if (const int32_t rotation = GetRotation(usualFrame); rotation != -1) return rotation;
    int32_t first = -1;
    for (int32_t dir = 0; dir < std::ssize(Frames); ++dir) {
        if (At(Frames, dir) != -1 && (first == -1 || At(Frames, dir) < At(Frames, first))) first = dir;
    }
    return first;
}

std::string ChipRotation::Pack() const {
    library::ByteArrayOutputStream stream;
    // Four shorts and a byte make 9 bytes; the padding adds a tenth, which UnPack leaves unread.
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
