// Whole files that begin with the version of the tool that wrote them, such as those of the map editor.
#pragma once

#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "library/io/streams/byte_array_stream.h"

namespace library {

class JarInflater;

// One family of such files. While one of them is open, everybody who reads it sees its Version here. Files
// are opened and released in nesting order, on one thread.
class VersionCode {
public:
    int32_t Latest;  // the newest version that can be read

    explicit VersionCode(int32_t version) : Latest(version) {}

    int32_t Version() const { return stack_.empty() ? Latest : stack_.back(); }
    operator int32_t() const { return Version(); }

    VersionCode& Push(int32_t version);
    void Pop();

    std::unique_ptr<ByteArrayOutputStream> OpenWrite() const;
    // The version counts until the stream is released. A newer one than Latest is a FormatError.
    std::unique_ptr<ByteArrayInputStream> OpenRead(Bytes data);
    std::unique_ptr<ByteArrayInputStream> OpenRead(const JarInflater& jar,
                                                   std::string_view file);  // null: no such file

private:
    std::vector<int32_t> stack_;
};

}  // namespace library
