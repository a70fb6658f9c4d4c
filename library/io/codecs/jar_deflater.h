#pragma once

#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "library/io/streams/byte_array_stream.h"
#include "library/types/bytes.h"

namespace library {

// Writes the archives that JarInflater reads.
class JarDeflater {
public:
    void Add(std::string_view name, std::span<const uint8_t> data);  // a name that differs only in case is refused
    Bytes ToByteArray() const;

private:
    struct Entry {
        std::string name;
        int32_t offset;
        int32_t size;
    };

    std::vector<Entry> entries_;
    std::set<std::string> keys_;  // the names in lower case
    ByteArrayOutputStream block_;
};

}  // namespace library
