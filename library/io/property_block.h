// The save tree: a block of numbers, texts, byte arrays and child blocks. Its kinds (Property, XProperty,
// SecureProperty) differ in how they hold the values in memory; their stored bytes are the same.
//
// To define another kind, derive from PropertyBlock and instantiate it in one source file that includes
// property_block_impl.h.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "library/types/bytes.h"

namespace library {

class InputStream;
class OutputStream;
class Property;

class PropertyBase {
public:
    static constexpr int32_t TYPE_PRO = 0;  // child blocks
    static constexpr int32_t TYPE_INT = 1;
    static constexpr int32_t TYPE_LNG = 2;
    static constexpr int32_t TYPE_STR = 3;
    static constexpr int32_t TYPE_BIN = 4;
    static constexpr int32_t TYPE_END = 5;

    using Bins = std::vector<std::optional<Bytes>>;
    std::optional<Bins> bins;

    PropertyBase() = default;
    PropertyBase(const PropertyBase&) = default;
    PropertyBase(PropertyBase&&) = default;
    PropertyBase& operator=(const PropertyBase&) = default;
    PropertyBase& operator=(PropertyBase&&) = default;
    virtual ~PropertyBase() = default;

    virtual Bytes ToByteArray() const = 0;
    virtual Property ToProperty() const = 0;  // a copy with plain values

    static constexpr int32_t GetTypeNum() { return TYPE_END; }
    static std::optional<std::string_view> GetTypeTag(int32_t type);  // "pro", "int", "lng", "str", "bin"
    void DisposeBin();                                                // empties the byte arrays; their number stays
};

// An array that is absent takes the stored length when a block is loaded. One that is there keeps its own:
// stored entries beyond it are dropped, and what the data does not have keeps its value.
template <class Block, class Int, class Long, class Text>
class PropertyBlock : public PropertyBase {
public:
    std::optional<std::vector<Block>> pros;
    std::optional<std::vector<Int>> ints;
    std::optional<std::vector<Long>> lngs;
    std::optional<std::vector<Text>> strs;

    PropertyBlock() = default;
    PropertyBlock(const PropertyBlock&) = default;
    PropertyBlock(PropertyBlock&&) = default;
    PropertyBlock& operator=(const PropertyBlock&) = default;
    PropertyBlock& operator=(PropertyBlock&&) = default;
    ~PropertyBlock() override {}  // not defaulted: it needs the whole Block, which derives from this class

    void SetData(std::optional<std::vector<Block>> data) { pros = std::move(data); }
    void SetData(std::optional<std::vector<Int>> data) { ints = std::move(data); }
    void SetData(std::optional<std::vector<Long>> data) { lngs = std::move(data); }
    void SetData(std::optional<std::vector<Text>> data) { strs = std::move(data); }
    void SetData(std::optional<Bins> data) { bins = std::move(data); }

    void Load(std::span<const uint8_t> data);
    void Load(InputStream& stream);
    // For blocks that may be cut off between two arrays.
    void Load_iOS_OLD(std::span<const uint8_t> data);
    void Load_iOS_OLD(InputStream& stream);

    Bytes ToByteArray() const override;
    void ToByteArray(OutputStream& stream) const;
    Property ToProperty() const override;

    int32_t Size(int32_t type) const;

private:
    void Load(InputStream& stream, int32_t depth, bool may_end);
    void Read(InputStream& stream, int32_t type, int32_t size, int32_t depth);
    void Write(OutputStream& stream, int32_t type) const;
};

}  // namespace library
