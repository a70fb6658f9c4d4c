/*
 * Turns a save into bytes and back. A record is the slots, a counted list of system blocks, then
 * what the two pairs of hooks add, the framework's before the game's. Nothing marks where one part
 * ends, so Deserialize has to take them in the order in which Serialize wrote them. A snapshot
 * keeps the slots and the rest apart until its bytes are wanted.
 */
#include "framework/core/save/save_data_base.h"

#include "library/io/streams/byte_array_stream.h"
#include "library/io/streams/stream_util.h"
#include "library/types/errors.h"

namespace framework {

using library::ByteArrayInputStream;
using library::ByteArrayOutputStream;
using library::Bytes;
using library::StreamUtil;

Bytes SaveSnapshot::ToByteArray() const {
    Bytes bytes = slots.ToByteArray();
    // The same order as in Serialize, so Load reads either result.
    bytes.insert(bytes.end(), rest.begin(), rest.end());
    return bytes;
}

SaveDataBase::SaveDataBase(const SaveSlots& slots, int32_t sysBins)
    : SaveDataBase(slots.ints, slots.lngs, slots.strs, slots.bins) {
    // The blocks start empty. Their number is fixed here and decides how many ReadSysBins keeps.
    sysBins_.resize(static_cast<std::size_t>(sysBins));
}

void SaveDataBase::Serialize(library::OutputStream& stream) { Serialize(stream, property_.ToByteArray()); }

void SaveDataBase::Serialize(library::OutputStream& stream, std::span<const uint8_t> property) {
    stream.Write(property);
    SerializeRest(stream);
}

void SaveDataBase::SerializeRest(library::OutputStream& stream) {
    WriteSysBins(stream);
    OnInnerSerialize(stream);
    OnSerialize(stream);
}

void SaveDataBase::Deserialize(library::InputStream& stream) {
    property_.Load(stream);
    ReadSysBins(stream);
    OnInnerDeserialize(stream);
    OnDeserialize(stream);
}

Bytes SaveDataBase::Save() {
    ByteArrayOutputStream stream;
    Serialize(stream);
    return std::move(stream).ToByteArray();
}

void SaveDataBase::Load(std::span<const uint8_t> data) {
    ByteArrayInputStream stream(data);
    Deserialize(stream);
}

SaveSnapshot SaveDataBase::MakeSnapshot(Bins bins) {
    ByteArrayOutputStream rest;
    SerializeRest(rest);
    // The rest is already bytes here, so what the hooks write belongs to this moment, not to that
    // of ToByteArray.
    SaveSnapshot snapshot{property_.ToProperty(), std::move(rest).ToByteArray()};
    snapshot.slots.bins = std::move(bins);
    return snapshot;
}

void SaveDataBase::WriteSysBins(library::OutputStream& stream) const {
    StreamUtil::WriteInt(stream, static_cast<int32_t>(sysBins_.size()));
    for (const Bytes& block : sysBins_) StreamUtil::Write(stream, block, true);
}

void SaveDataBase::ReadSysBins(library::InputStream& stream) {
    const int32_t count = StreamUtil::ReadInt(stream);
    // Cast to size_t, a negative count would become a huge one.
    if (count < 0) throw library::FormatError("system blocks " + std::to_string(count));
    for (std::size_t i = 0; i < static_cast<std::size_t>(count); ++i) {
        // Surplus blocks are read too, so that the stream stands at the next part: with 3 blocks
        // here and 5 in the record, the last two are dropped. With 2 in the record, the third
        // stays as it was.
        Bytes block = StreamUtil::Read(stream, true).value_or(Bytes());
        if (i < sysBins_.size()) sysBins_[i] = std::move(block);
    }
}

}  // namespace framework
