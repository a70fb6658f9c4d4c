#include "library/io/version_code.h"

#include <string>
#include <utility>

#include "library/io/codecs/jar_inflater.h"
#include "library/io/streams/stream_util.h"
#include "library/types/errors.h"

namespace library {

namespace {

class VersionInputStream final : public ByteArrayInputStream {
public:
    VersionInputStream(Bytes data, VersionCode& version) : ByteArrayInputStream(std::move(data)), code_(version) {
        const int32_t written = StreamUtil::ReadInt(*this);
        if (written > version.Latest) {
            throw FormatError(
                "書き込まれているバージョンが新しすぎるため読み込めません。アップデートが必要です。データバージョン[" +
                std::to_string(written) + "] > アプリバージョン[" + std::to_string(version.Latest) + "]");
        }
        code_.Push(written);
    }
    ~VersionInputStream() override { code_.Pop(); }

private:
    VersionCode& code_;
};

}  // namespace

VersionCode& VersionCode::Push(int32_t version) {
    stack_.push_back(version);
    return *this;
}

void VersionCode::Pop() {
    if (!stack_.empty()) stack_.pop_back();
}

std::unique_ptr<ByteArrayOutputStream> VersionCode::OpenWrite() const {
    auto stream = std::make_unique<ByteArrayOutputStream>();
    StreamUtil::WriteInt(*stream, Version());
    return stream;
}

std::unique_ptr<ByteArrayInputStream> VersionCode::OpenRead(Bytes data) {
    return std::make_unique<VersionInputStream>(std::move(data), *this);
}

std::unique_ptr<ByteArrayInputStream> VersionCode::OpenRead(const JarInflater& jar, std::string_view file) {
    if (!jar.Exist(file)) return nullptr;
    return OpenRead(jar.GetData(file).value_or(Bytes()));
}

}  // namespace library
