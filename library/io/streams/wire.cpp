/*
 * Stores and reads the count that stands before an array's elements. The width picks 1, 2 or 8
 * bytes, and every other width means 4. A count of −1 stands for no array at all and passes both
 * ways.
 */
#include "library/io/streams/wire.h"

#include <limits>
#include <string>

namespace library::wire {

void WriteCount(OutputStream& stream, int64_t count, int32_t width) {
    const auto write = [&]<class T>(T) {
        constexpr int64_t bound = std::numeric_limits<T>::max();
        // The bound itself is refused too: with width 1, a count of 126 is written and 127 throws.
        if (count >= bound) {
            throw ArgumentError("StreamUtil.WriteArray : out of range " + std::to_string(count) +
                                " >= " + std::to_string(bound));
        }
        WriteNumber(stream, static_cast<T>(count));
    };
    switch (width) {
    case 1: write(int8_t()); break;
    case 2: write(int16_t()); break;
    case 8: StreamUtil::WriteLong(stream, count); break;
    default: write(int32_t()); break;
    }
}

int64_t ReadCount(InputStream& stream, int32_t width) {
    int64_t count = 0;
    switch (width) {
    case 1: count = StreamUtil::ReadByte(stream); break;
    case 2: count = StreamUtil::ReadShort(stream); break;
    case 8: count = StreamUtil::ReadLong(stream); break;
    default: count = StreamUtil::ReadInt(stream); break;
    }
    // Below zero only −1 has a meaning.
    if (count < -1) throw FormatError("count " + std::to_string(count));
    return count;
}

}  // namespace library::wire
