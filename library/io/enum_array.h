// One value for each value of an enumeration.
#pragma once

#include <algorithm>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "library/io/streams/stream_util.h"
#include "library/types/errors.h"

namespace library {

// One more than the largest value. An enumeration closes with END for this; others specialise it.
template <class Enum>
inline constexpr int32_t ENUM_LENGTH = static_cast<int32_t>(Enum::END);

template <class Enum, class T>
class EnumArray {
public:
    EnumArray() : ary_(static_cast<std::size_t>(ENUM_LENGTH<Enum>)) {}
    explicit EnumArray(std::span<const T> values) : EnumArray() {  // as many as there are
        std::copy_n(values.begin(), std::min(values.size(), ary_.size()), ary_.begin());
    }
    explicit EnumArray(std::vector<T>&& values) : ary_(std::move(values)) {}  // with the length that they have

    decltype(auto) operator[](int32_t index) { return At(ary_, index); }
    decltype(auto) operator[](int32_t index) const { return At(ary_, index); }
    decltype(auto) operator[](Enum key) { return At(ary_, GetIndex(key)); }
    decltype(auto) operator[](Enum key) const { return At(ary_, GetIndex(key)); }
    static constexpr int32_t GetIndex(Enum key) { return static_cast<int32_t>(key); }

    int32_t Length() const { return static_cast<int32_t>(ary_.size()); }
    int32_t Count() const { return Length(); }
    auto begin() { return ary_.begin(); }
    auto end() { return ary_.end(); }
    auto begin() const { return ary_.begin(); }
    auto end() const { return ary_.end(); }

    void Clear() { Init(T()); }
    void Init(const T& value) { ary_.assign(ary_.size(), value); }

    // Numbers and texts only.
    void Serialize(OutputStream& stream) const {
        StreamUtil::WriteInt(stream, Length());
        for (const T& value : ary_) StreamUtil::WriteObject(stream, value);
    }
    // What the array has no place for is dropped; what the data does not have keeps its value.
    void Deserialize(InputStream& stream) {
        const int32_t count = StreamUtil::ReadInt(stream);
        for (int32_t i = 0; i < count; ++i) {
            T value = StreamUtil::ReadObject<T>(stream);
            if (i < Length()) ary_[static_cast<std::size_t>(i)] = std::move(value);
        }
    }

private:
    std::vector<T> ary_;
};

template <class Enum>
using EnumInts = EnumArray<Enum, int32_t>;
template <class Enum>
using EnumStrs = EnumArray<Enum, std::optional<std::string>>;

}  // namespace library
