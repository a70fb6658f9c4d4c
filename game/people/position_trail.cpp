/*
 * Saves and restores a walker's recent positions from newest to oldest, so that the file does not
 * depend on where the ring happens to begin.
 */
#include "game/people/position_trail.h"

#include "library/io/streams/stream_util.h"
#include "library/types/errors.h"

namespace game {

using library::FormatError;
using library::InputStream;
using library::OutputStream;
using library::StreamUtil;
using library::ThrowOutOfRange;

void PositionRecord::Serialize(OutputStream& stream) const {
    StreamUtil::WriteFloat(stream, x_);
    StreamUtil::WriteFloat(stream, y_);
    StreamUtil::WriteInt(stream, dir_);
}

void PositionRecord::Deserialize(InputStream& stream) {
    x_ = StreamUtil::ReadFloat(stream);
    y_ = StreamUtil::ReadFloat(stream);
    dir_ = StreamUtil::ReadInt(stream);
}

// Ages run from 0 to size_ − 1. The index wraps round the array: with newest_ at 30, age 2 is at
// 32 % 31 = 1.
const PositionRecord& PositionTrail::operator[](int32_t age) const {
    if (age < 0 || age >= size_) ThrowOutOfRange(age, static_cast<std::size_t>(size_));
    return records_[(newest_ + age) % LENGTH];
}

void PositionTrail::Serialize(OutputStream& stream) const {
    StreamUtil::WriteInt(stream, size_);
    for (int32_t age = 0; age < size_; ++age) (*this)[age].Serialize(stream);
}

// The count is checked before anything is stored, as a larger one would write past the array. The
// newest record comes first, so newest_ is 0 and the rest follow without wrapping.
void PositionTrail::Deserialize(InputStream& stream) {
    const int32_t count = StreamUtil::ReadInt(stream);
    if (count < 0 || count > LENGTH) throw FormatError("a trail of " + std::to_string(count) + " positions");
    newest_ = 0;
    size_ = count;
    for (int32_t age = 0; age < size_; ++age) records_[age].Deserialize(stream);
}

}  // namespace game
