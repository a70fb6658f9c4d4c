// Lists as the servers and the saves of this folder have them: a count, then each record without a presence byte.
#pragma once

#include <cstdint>
#include <vector>

#include "library/io/streams/stream_util.h"

namespace game {

template <class Record>
void WriteRecords(library::OutputStream& stream, const std::vector<Record>& records) {
    library::StreamUtil::WriteInt(stream, static_cast<int32_t>(records.size()));
    for (const Record& record : records) record.Serialize(stream);
}

template <class Record>
std::vector<Record> ReadRecords(library::InputStream& stream) {
    constexpr int32_t SMALLEST = 8;  // bytes
    std::vector<Record> records(static_cast<std::size_t>(library::StreamUtil::ReadCount(stream, SMALLEST)));
    for (Record& record : records) record.Deserialize(stream);
    return records;
}

}  // namespace game
