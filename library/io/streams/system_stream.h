// A byte stream as the platform has it, and our own streams in that shape.
#pragma once

#include <cstdint>
#include <span>

namespace library {

class InputStream;
class OutputStream;

class SystemStream {
public:
    enum class Origin { Begin, Current, End };

    virtual ~SystemStream() = default;
    virtual bool CanRead() const = 0;
    virtual bool CanSeek() const = 0;
    virtual bool CanWrite() const = 0;
    virtual int64_t Length() = 0;
    virtual void SetLength(int64_t length) = 0;
    virtual int64_t Position() = 0;
    virtual void SetPosition(int64_t position) = 0;
    virtual int64_t Seek(int64_t offset, Origin origin) = 0;  // returns the new position
    virtual int32_t Read(std::span<uint8_t> buffer) = 0;      // how many bytes came; 0 at the end
    virtual int32_t ReadByte() = 0;                           // −1 at the end
    virtual void Write(std::span<const uint8_t> bytes) = 0;
    virtual void WriteByte(uint8_t byte) = 0;
    virtual void Flush() = 0;
    virtual void Close() = 0;
};

class WrappedSystemStream : public SystemStream {
public:
    explicit WrappedSystemStream(InputStream& stream) : ist_(&stream) {}  // which must outlive it
    explicit WrappedSystemStream(OutputStream& stream) : ost_(&stream) {}

    InputStream* Input() const { return ist_; }

    bool CanRead() const override { return ist_ != nullptr; }
    bool CanSeek() const override { return true; }
    bool CanWrite() const override { return ost_ != nullptr; }
    int64_t Length() override;
    void SetLength(int64_t length) override;
    int64_t Position() override;
    // Only back to the mark, unless the stream below can go anywhere.
    void SetPosition(int64_t position) override;
    int64_t Seek(int64_t offset, Origin origin) override;
    int32_t Read(std::span<uint8_t> buffer) override;
    int32_t ReadByte() override;
    void Write(std::span<const uint8_t> bytes) override;
    void WriteByte(uint8_t byte) override;
    void Flush() override;
    void Close() override;
    void OnMark(int32_t readlimit);

private:
    InputStream* ist_ = nullptr;
    OutputStream* ost_ = nullptr;
    int64_t position_ = 0;  // bytes that passed through here
    int64_t markedPosition_ = 0;
};

}  // namespace library
