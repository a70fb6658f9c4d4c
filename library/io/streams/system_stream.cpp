/*
 * Lets one of our own streams be used where a SystemStream is expected, passing calls on to the
 * input or output stream it was made for. It counts the bytes that pass through it, since the
 * stream below may not know its position. The length is unknown, so Length, SetLength and a Seek
 * from the end throw StateError.
 */
#include "library/io/streams/system_stream.h"

#include "library/io/streams/stream.h"
#include "library/types/errors.h"

namespace library {

int64_t WrappedSystemStream::Length() { throw StateError("not supported"); }

void WrappedSystemStream::SetLength(int64_t) { throw StateError("not supported"); }

// An input stream that can seek is asked itself; otherwise the count since this wrapper was made
// serves as the position.
int64_t WrappedSystemStream::Position() { return ist_ && ist_->CanSeek() ? ist_->Position() : position_; }

void WrappedSystemStream::SetPosition(int64_t position) {
    if (position == position_) return;
    if (position == markedPosition_) {
        Deref(ist_).Reset();
    } else if (ist_ && ist_->CanSeek()) {
        ist_->SetPosition(position);
    } else {
        throw StateError("not supported");
    }
}

int64_t WrappedSystemStream::Seek(int64_t offset, Origin origin) {
    switch (origin) {
    case Origin::Begin: SetPosition(offset); break;
    case Origin::Current: SetPosition(offset + Position()); break;
    case Origin::End: SetPosition(offset + Length()); break;
    }
    return Position();
}

int32_t WrappedSystemStream::Read(std::span<uint8_t> buffer) {
    const int32_t count = Deref(ist_).Read(buffer);
    // The end is −1 below and 0 in a SystemStream. Returning first also keeps the −1 out of the
    // count.
    if (count == -1) return 0;
    position_ += count;
    return count;
}

int32_t WrappedSystemStream::ReadByte() {
    const int32_t byte = Deref(ist_).Read();
    if (byte != -1) ++position_;
    return byte;
}

void WrappedSystemStream::Write(std::span<const uint8_t> bytes) {
    Deref(ost_).Write(bytes);
    position_ += static_cast<int64_t>(bytes.size());
}

void WrappedSystemStream::WriteByte(uint8_t byte) {
    Deref(ost_).Write(byte);
    ++position_;
}

void WrappedSystemStream::Flush() {
    if (ost_) ost_->Flush();
}

void WrappedSystemStream::Close() {
    if (ist_) ist_->Close();
    if (ost_) ost_->Close();
}

void WrappedSystemStream::OnMark(int32_t readlimit) {
    // Kept so that SetPosition can recognise a return to the mark and use Reset.
    markedPosition_ = position_;
    Deref(ist_).Mark(readlimit);
}

}  // namespace library
