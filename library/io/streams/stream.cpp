/*
 * Carries bytes between our stream classes and a wrapped SystemStream, or leaves the work to a
 * subclass that overrides the single-byte Read or Write. When the wrapped stream is itself a
 * wrapper around one of our InputStreams, the constructor finds that inner stream, and bulk reads,
 * marks and skips go straight to it. Single bytes, positions and Close still pass through the
 * wrapped stream. InputStream also keeps the stack of record versions that StreamUtil::ReadVersion
 * pushes and its VersionObject pops.
 */
#include "library/io/streams/stream.h"

#include <utility>

#include "library/io/streams/system_stream.h"
#include "library/types/errors.h"

namespace library {

namespace {

[[noreturn]] void ThrowNotImplemented() { throw StateError("not implemented"); }

}  // namespace

InputStream::InputStream(std::shared_ptr<SystemStream> wrapped) : wrapped_(std::move(wrapped)) {
    // A null stream is allowed, since the cast then gives null. Input() is null too when the
    // wrapper stands for an OutputStream, and inner_ stays null.
    if (const auto* ours = dynamic_cast<WrappedSystemStream*>(wrapped_.get())) inner_ = ours->Input();
}

InputStream::~InputStream() = default;

int32_t InputStream::Available() { return inner_ ? inner_->Available() : 0; }

void InputStream::Close() {
    if (wrapped_) wrapped_->Close();
}

void InputStream::Mark(int32_t readlimit) {
    if (inner_) {
        inner_->Mark(readlimit);
    } else if (wrapped_) {
        // The limit is not needed here, because Reset seeks back to this position. Without any
        // Mark, Reset goes to 0.
        mark_ = wrapped_->Position();
    }
}

bool InputStream::MarkSupported() {
    if (inner_) return inner_->MarkSupported();
    return wrapped_ && wrapped_->CanSeek();
}

int32_t InputStream::Read() {
    if (!wrapped_) ThrowNotImplemented();
    return wrapped_->ReadByte();
}

int32_t InputStream::Read(std::span<uint8_t> buffer) {
    if (inner_) return inner_->Read(buffer);
    if (wrapped_) {
        const int32_t count = wrapped_->Read(buffer);
        // A SystemStream reports its end as 0, an InputStream as −1.
        return count < 1 ? -1 : count;
    }
    for (uint8_t& place : buffer) {
        const int32_t byte = Read();
        if (byte == -1) return -1;
        place = static_cast<uint8_t>(byte);
    }
    return static_cast<int32_t>(buffer.size());
}

void InputStream::Reset() {
    if (inner_) {
        inner_->Reset();
    } else if (wrapped_) {
        wrapped_->SetPosition(mark_);
    } else {
        throw IoError("no mark");
    }
}

int64_t InputStream::Skip(int64_t count) {
    if (inner_) return inner_->Skip(count);
    // Reads and drops single bytes: asked for 10 with 4 left, it returns 4. A negative count skips
    // nothing.
    int64_t skipped = 0;
    while (skipped < count && Read() != -1) ++skipped;
    return skipped;
}

bool InputStream::CanSeek() { return wrapped_ && wrapped_->CanSeek(); }

int64_t InputStream::Position() {
    if (!wrapped_) throw StateError("not supported");
    return wrapped_->Position();
}

void InputStream::SetPosition(int64_t position) {
    if (!wrapped_) throw StateError("not supported");
    wrapped_->SetPosition(position);
}

void InputStream::PushVersion(int32_t version) {
    version_stack_.push_back(version);
    version_ = version;
}

void InputStream::PopVersion() {
    if (version_stack_.empty()) return;
    version_stack_.pop_back();
    // After pushes of 2 and 5, the first pop brings back 2 and the second 0. A value given by
    // SetVersion is not on the stack, so it is lost here.
    version_ = version_stack_.empty() ? 0 : version_stack_.back();
}

std::unique_ptr<InputStream> InputStream::Wrap(std::shared_ptr<SystemStream> stream) {
    return std::make_unique<InputStream>(std::move(stream));
}

std::shared_ptr<SystemStream> InputStream::GetWrappedStream() { return std::make_shared<WrappedSystemStream>(*this); }

OutputStream::OutputStream(std::shared_ptr<SystemStream> wrapped) : wrapped_(std::move(wrapped)) {}

OutputStream::~OutputStream() = default;

void OutputStream::Close() {
    if (wrapped_) wrapped_->Close();
}

void OutputStream::Flush() {
    if (wrapped_) wrapped_->Flush();
}

void OutputStream::Write(int32_t byte) {
    if (!wrapped_) ThrowNotImplemented();
    wrapped_->WriteByte(static_cast<uint8_t>(byte));
}

void OutputStream::Write(std::span<const uint8_t> bytes) {
    if (wrapped_) {
        wrapped_->Write(bytes);
    } else {
        // Goes through the virtual single-byte Write, so a subclass without a wrapped stream need
        // only override that one.
        for (const uint8_t byte : bytes) Write(byte);
    }
}

std::unique_ptr<OutputStream> OutputStream::Wrap(std::shared_ptr<SystemStream> stream) {
    return std::make_unique<OutputStream>(std::move(stream));
}

std::shared_ptr<SystemStream> OutputStream::GetWrappedStream() { return std::make_shared<WrappedSystemStream>(*this); }

}  // namespace library
