// Streams of bytes. Every stored format is read from an InputStream and written to an OutputStream.
// A stream is used by one thread at a time.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

namespace library {

class SystemStream;

class InputStream {
public:
    InputStream() = default;  // for streams that bring their own Read
    explicit InputStream(std::shared_ptr<SystemStream> wrapped);
    virtual ~InputStream();
    InputStream(const InputStream&) = delete;
    InputStream& operator=(const InputStream&) = delete;

    virtual int32_t Available();  // how many bytes are left; 0 also when nobody knows
    virtual void Close();
    virtual void Mark(int32_t readlimit);  // Reset comes back here, however much is read meanwhile
    virtual bool MarkSupported();
    virtual int32_t Read();                           // 0 to 255; −1 at the end
    virtual int32_t Read(std::span<uint8_t> buffer);  // how many bytes came, at least one; −1 at the end
    virtual void Reset();
    virtual int64_t Skip(int64_t count);  // how many bytes there were to skip

    virtual bool CanSeek();
    virtual int64_t Position();
    virtual void SetPosition(int64_t position);

    // The version of the record that is being read; records lie inside records. 0 outside of all.
    int32_t Version() const { return version_; }
    void SetVersion(int32_t version) { version_ = version; }
    void PushVersion(int32_t version);
    void PopVersion();

    static std::unique_ptr<InputStream> Wrap(std::shared_ptr<SystemStream> stream);
    std::shared_ptr<SystemStream> GetWrappedStream();  // this stream, which must outlive it, as a system stream

private:
    std::shared_ptr<SystemStream> wrapped_;
    InputStream* inner_ = nullptr;  // the stream of ours that wrapped_ stands for, if it is one
    int64_t mark_ = 0;
    std::vector<int32_t> version_stack_;
    int32_t version_ = 0;
};

class OutputStream {
public:
    OutputStream() = default;  // for streams that bring their own Write
    explicit OutputStream(std::shared_ptr<SystemStream> wrapped);
    virtual ~OutputStream();
    OutputStream(const OutputStream&) = delete;
    OutputStream& operator=(const OutputStream&) = delete;

    virtual void Close();
    virtual void Flush();
    virtual void Write(int32_t byte);  // its low 8 bits
    virtual void Write(std::span<const uint8_t> bytes);

    static std::unique_ptr<OutputStream> Wrap(std::shared_ptr<SystemStream> stream);
    std::shared_ptr<SystemStream> GetWrappedStream();  // this stream, which must outlive it, as a system stream

private:
    std::shared_ptr<SystemStream> wrapped_;
};

// A record that writes its fields in one fixed order and reads them back in place. Plain value types
// have the same two operations without this base.
class ISerializable {
public:
    virtual ~ISerializable() = default;
    virtual void Serialize(OutputStream& stream) = 0;
    virtual void Deserialize(InputStream& stream) = 0;
};

}  // namespace library
