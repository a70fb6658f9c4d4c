/*
 * Reads and writes the numbers, sized byte blocks, texts and version blocks that records consist
 * of. Number readers collect their bytes through the Read that fills a buffer, so a short stream
 * raises EOFException instead of giving half a number. Sizes and counts found in the data are
 * checked, or approached in steps, before memory is spent on them. Work that must wait for a whole
 * object graph collects in one process-wide list without a lock, and nested graphs set the outer
 * list aside by paired calls of PushFinalDeserialize and PopFinalDeserialize.
 */
#include "library/io/streams/stream_util.h"

#include <algorithm>
#include <array>
#include <bit>

#include "library/io/streams/byte_order.h"
#include "library/io/config.h"
#include "library/io/string_util.h"
#include "library/types/errors.h"
#include "library/types/scope_exit.h"
#include "library/types/text/string_ex.h"

namespace library {

namespace {

constexpr std::array<uint8_t, 3> VersionCodeMark = {'V', 'E', 'R'};
// A code above this is taken for ordinary data that happens to begin with the mark, and
// ReadVersion rewinds.
constexpr int32_t VERSION_MAX = 1000;

// A damaged size must not cost memory: beyond what is known to be there, room is made in such steps.
constexpr int32_t UNKNOWN_STEP = 1 << 16;

// New steps go to `current`, which is also the list that gets run. `stack` holds the lists of the
// surrounding graphs, the nearest one last.
struct FinalSteps {
    using List = std::vector<StreamUtil::FinalDeserialize>;
    List current;
    std::vector<List> stack;
};

FinalSteps& Steps() {
    static FinalSteps* const steps = new FinalSteps;  // workers may outlive the statics
    return *steps;
}

[[noreturn]] void ThrowEof(std::size_t wanted, std::size_t got) {
    throw EOFException("request[" + std::to_string(wanted) + "] read[" + std::to_string(got) + "]");
}

// The bytes stay in stream order; ReadBig and ReadLittle give them their meaning.
template <std::unsigned_integral T>
std::array<uint8_t, sizeof(T)> ReadRaw(InputStream& stream) {
    std::array<uint8_t, sizeof(T)> bytes;
    StreamUtil::Read(stream, bytes);
    return bytes;
}

template <std::unsigned_integral T>
T ReadBig(InputStream& stream) {
    return LoadBig<T>(ReadRaw<T>(stream).data());
}

template <std::unsigned_integral T>
T ReadLittle(InputStream& stream) {
    return LoadLittle<T>(ReadRaw<T>(stream).data());
}

}  // namespace

void StreamUtil::Read(InputStream& stream, std::span<uint8_t> buffer) {
    for (std::size_t read = 0; read < buffer.size();) {
        // One call may bring less than was asked for, so the rest is requested from where it
        // stopped: 8 bytes may come as 3 and then 5. An empty buffer does not touch the stream.
        const int32_t count = stream.Read(buffer.subspan(read));
        if (count < 0) ThrowEof(buffer.size(), read);
        read += static_cast<std::size_t>(count);
    }
}

std::optional<Bytes> StreamUtil::Read(InputStream& stream, int32_t size) {
    if (size == -1) return std::nullopt;
    // Only −1 means none; any other negative size is damage.
    if (size < 0) throw FormatError("size " + std::to_string(size));
    Bytes bytes;
    const auto wanted = static_cast<std::size_t>(size);
    while (bytes.size() < wanted) {
        const std::size_t read = bytes.size();
        // Available may be 0 when the stream cannot tell, so the step has a lower bound that keeps
        // the loop moving. A damaged size of 1,000,000 with 10 bytes left makes room for 65,536
        // bytes, gets 10, and fails on the next read.
        const auto step = static_cast<std::size_t>(std::max(stream.Available(), UNKNOWN_STEP));
        bytes.resize(std::min(wanted, read + step));
        const int32_t count = stream.Read(std::span(bytes).subspan(read));
        if (count < 0) ThrowEof(wanted, read);
        // Cuts off the unused room, because the vector's size is also the count of bytes read so
        // far.
        bytes.resize(read + static_cast<std::size_t>(count));
    }
    return bytes;
}

Bytes StreamUtil::Read(InputStream& stream) {
    Bytes bytes;
    for (;;) {
        const std::size_t read = bytes.size();
        // At least 1024, so that the buffer is never empty and the read can report the end even
        // when Available is 0.
        bytes.resize(read + static_cast<std::size_t>(std::max(stream.Available(), 1024)));
        const int32_t count = stream.Read(std::span(bytes).subspan(read));
        // At the end the count is −1 and the added room is dropped again. A stream with nothing
        // left gives empty Bytes, not an exception.
        bytes.resize(read + static_cast<std::size_t>(std::max(count, 0)));
        if (count < 0) return bytes;
    }
}

std::optional<Bytes> StreamUtil::Read(InputStream& stream, bool size) {
    if (size) return Read(stream, ReadInt(stream));
    return Read(stream);
}

void StreamUtil::Write(OutputStream& stream, std::optional<std::span<const uint8_t>> data, bool size) {
    // With a size, none is written as −1 and empty as 0. Without one, both write nothing and a
    // reader cannot tell them apart.
    if (size) WriteInt(stream, data ? static_cast<int32_t>(data->size()) : -1);
    if (data && !data->empty()) stream.Write(*data);
}

int8_t StreamUtil::ReadByte(InputStream& stream) { return static_cast<int8_t>(ReadBig<uint8_t>(stream)); }
uint8_t StreamUtil::ReadUnsignedByte(InputStream& stream) { return ReadBig<uint8_t>(stream); }
// The cast keeps the bits: FF FE is −2 here and 65,534 in ReadUnsignedShort.
int16_t StreamUtil::ReadShort(InputStream& stream) { return static_cast<int16_t>(ReadBig<uint16_t>(stream)); }
uint16_t StreamUtil::ReadUnsignedShort(InputStream& stream) { return ReadBig<uint16_t>(stream); }
int16_t StreamUtil::ReadShortLE(InputStream& stream) { return static_cast<int16_t>(ReadLittle<uint16_t>(stream)); }
int32_t StreamUtil::ReadInt(InputStream& stream) { return static_cast<int32_t>(ReadBig<uint32_t>(stream)); }
uint32_t StreamUtil::ReadUnsignedInt(InputStream& stream) { return ReadBig<uint32_t>(stream); }
int32_t StreamUtil::ReadIntLE(InputStream& stream) { return static_cast<int32_t>(ReadLittle<uint32_t>(stream)); }
int64_t StreamUtil::ReadLong(InputStream& stream) { return static_cast<int64_t>(ReadBig<uint64_t>(stream)); }
uint64_t StreamUtil::ReadUnsignedLong(InputStream& stream) { return ReadBig<uint64_t>(stream); }
int64_t StreamUtil::ReadLongLE(InputStream& stream) { return static_cast<int64_t>(ReadLittle<uint64_t>(stream)); }
// Bytes from 2 to 255 are false here, whereas DataInputStream takes them as true.
bool StreamUtil::ReadBoolean(InputStream& stream) { return ReadBig<uint8_t>(stream) == 1; }
float StreamUtil::ReadFloat(InputStream& stream) { return std::bit_cast<float>(ReadBig<uint32_t>(stream)); }
double StreamUtil::ReadDouble(InputStream& stream) { return std::bit_cast<double>(ReadBig<uint64_t>(stream)); }
// A stored 12345 gives 1.2345. Large values are rounded on the way, as a float holds only 24
// significant bits.
float StreamUtil::ReadFloat_iOS_OLD(InputStream& stream) { return static_cast<float>(ReadInt(stream)) / 10000; }

void StreamUtil::WriteByte(OutputStream& stream, int32_t value) { stream.Write(value); }
// Only the low 16 bits go out: 70,000 is written as 4,464.
void StreamUtil::WriteShort(OutputStream& stream, int32_t value) { WriteBig(stream, static_cast<uint16_t>(value)); }
void StreamUtil::WriteInt(OutputStream& stream, int32_t value) { WriteBig(stream, static_cast<uint32_t>(value)); }
void StreamUtil::WriteLong(OutputStream& stream, int64_t value) { WriteBig(stream, static_cast<uint64_t>(value)); }
void StreamUtil::WriteBoolean(OutputStream& stream, bool value) { stream.Write(value ? 1 : 0); }
void StreamUtil::WriteFloat(OutputStream& stream, float value) { WriteBig(stream, std::bit_cast<uint32_t>(value)); }
void StreamUtil::WriteDouble(OutputStream& stream, double value) { WriteBig(stream, std::bit_cast<uint64_t>(value)); }

int32_t StreamUtil::ReadCount(InputStream& stream, int32_t itemSize) {
    return CheckCount(stream, ReadInt(stream), itemSize);
}

int32_t StreamUtil::CheckCount(InputStream& stream, int32_t count, int32_t itemSize) {
    // Dividing avoids the overflow that count * itemSize could have. With 10 bytes left and items
    // of 4, a count of 2 passes and 3 fails. `itemSize` must not be 0, and a stream whose
    // Available is 0 passes only a count of 0.
    if (count < 0 || count > stream.Available() / itemSize) throw EOFException(std::to_string(count) + " entries");
    return count;
}

std::optional<std::string> StreamUtil::ReadString(InputStream& stream) {
    const std::optional<Bytes> bytes = Read(stream, true);
    if (!bytes) return std::nullopt;
    std::string text = StringUtil::GetString(*bytes);
    return Config::SAVEDATA_LOCALIZE ? ReadTranslate(std::move(text)) : std::move(text);
}

void StreamUtil::WriteString(OutputStream& stream, std::optional<std::string_view> text) {
    if (Config::SAVEDATA_LOCALIZE) WriteTranslate(text);
    if (!text) {
        WriteInt(stream, -1);
    } else {
        Write(stream, StringEx::GetBytes(*text), true);
    }
}

void StreamUtil::WriteDoubleIntArray(OutputStream& stream,
                                     const std::optional<std::vector<std::vector<int32_t>>>& data) {
    WriteBoolean(stream, !data);  // 1 for none, unlike everywhere else
    if (!data) return;
    WriteInt(stream, static_cast<int32_t>(data->size()));
    // Each row carries its own count of 4 bytes, so rows may differ in length.
    for (const std::vector<int32_t>& row : *data) WriteArray(stream, row, 4);
}

void StreamUtil::VersionObject::Dispose() {
    if (stream_) stream_->PopVersion();
    // A later Dispose, such as the destructor's after an explicit call, must not pop again: that
    // would remove the version of the surrounding record.
    stream_ = nullptr;
}

void StreamUtil::WriteVersion(OutputStream& stream, int32_t code) {
    stream.Write(VersionCodeMark);
    WriteInt(stream, code);
}

StreamUtil::VersionObject StreamUtil::ReadVersion(InputStream& stream) {
    int32_t version = 0;
    // The block takes 7 bytes, 3 for the mark and 4 for the code. With fewer available the record
    // counts as version 0 and nothing is read.
    if (stream.Available() >= static_cast<int32_t>(VersionCodeMark.size() + sizeof(int32_t))) {
        stream.Mark(VersionCodeMark.size());
        std::array<uint8_t, VersionCodeMark.size()> mark;
        Read(stream, mark);
        // The code is read only after a matching mark; −1 sends both a wrong mark and a bad code
        // to the same Reset.
        const int32_t code = mark == VersionCodeMark ? ReadInt(stream) : -1;
        if (code >= 0 && code <= VERSION_MAX) {
            version = code;
        } else {
            stream.Reset();
        }
    }
    // Version 0 is pushed as well. Otherwise a record without a block would take on the version of
    // the one around it, and the pop by VersionObject would have no push to match.
    stream.PushVersion(version);
    return VersionObject(stream);
}

void StreamUtil::AddFinalDeserialize(FinalDeserialize step) { Steps().current.push_back(std::move(step)); }

void StreamUtil::ExecuteFinalDeserialize() {
    FinalSteps::List& steps = Steps().current;
    const ScopeExit clear([&] { steps.clear(); });  // after an error too: the load has failed
    // The size is looked up again in each round, so steps added by a running step get their turn.
    // If a step throws, those after it are dropped.
    for (std::size_t i = 0; i < steps.size(); ++i) {
        const FinalDeserialize step = std::move(steps[i]);  // it may add others, which moves the list
        step();
    }
}

void StreamUtil::ClearFinalDeserialize() { Steps().current.clear(); }

void StreamUtil::PushFinalDeserialize() {
    // The outer steps wait on the stack, so running the inner graph's list cannot touch them.
    Steps().stack.push_back(std::move(Steps().current));
    Steps().current.clear();
}

void StreamUtil::PopFinalDeserialize() {
    FinalSteps& steps = Steps();
    if (steps.stack.empty()) return;
    // After an error too: the steps of the graph around this one still have to run.
    const ScopeExit back([&] {
        steps.current = std::move(steps.stack.back());
        steps.stack.pop_back();
    });
    // Its own clearing is done before `back` restores the outer list, so the restored steps
    // survive.
    ExecuteFinalDeserialize();
}

}  // namespace library
