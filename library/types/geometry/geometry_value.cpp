/*
 * Prints, hashes, writes and reads the numbers of a geometry value, given as a plain span. Text
 * and hash each have one template behind the two public overloads, while the stream methods differ
 * in the call per number. The stream gets neither a count nor the flag, so a reader must ask for
 * the same fields in the same order.
 */
#include "library/types/geometry/geometry_value.h"

#include <bit>
#include <charconv>

#include "library/io/streams/stream_util.h"
#include "library/types/errors.h"

namespace library {

namespace {

template <class T>
std::string DescribeAny(std::span<const std::string_view> labels, std::span<const T> numbers) {
    std::string text = "(";
    for (std::size_t i = 0; i < numbers.size(); ++i) {
        // Ample for an int32_t or the shortest form of a float, so the error code is not looked
        // at. No terminator is written; end marks where the digits stop.
        char digits[32];
        char* const end = std::to_chars(std::begin(digits), std::end(digits), numbers[i]).ptr;
        text.append(" ").append(labels[i]).append(":").append(digits, end);
    }
    return text.append(" )");
}

template <class T>
std::size_t HashAny(std::span<const T> numbers, bool empty) {
    // Starting from the flag keeps Null and a real value of zeros apart, as Equals does.
    std::size_t hash = empty;
    // −0 and 0 compare equal but differ in their bits, and equal keys must have equal hashes.
    for (const T number : numbers) hash = hash * 0x9E3779B1 + std::bit_cast<uint32_t>(number + T{0});  // −0 is 0
    // The shift binds first: higher bits are folded into the low ones.
    return hash ^ hash >> 15;
}

}  // namespace

std::string GeometryNumbers::Describe(std::span<const std::string_view> labels, std::span<const int32_t> numbers) {
    return DescribeAny(labels, numbers);
}

std::string GeometryNumbers::Describe(std::span<const std::string_view> labels, std::span<const float> numbers) {
    return DescribeAny(labels, numbers);
}

std::size_t GeometryNumbers::Hash(std::span<const int32_t> numbers, bool empty) { return HashAny(numbers, empty); }

std::size_t GeometryNumbers::Hash(std::span<const float> numbers, bool empty) { return HashAny(numbers, empty); }

void GeometryNumbers::Write(OutputStream& stream, std::span<const int32_t> numbers, bool empty) {
    // Checked before the loop, so an empty value leaves nothing half written.
    if (empty) ThrowNull();
    for (const int32_t number : numbers) StreamUtil::WriteInt(stream, number);
}

void GeometryNumbers::Write(OutputStream& stream, std::span<const float> numbers, bool empty) {
    if (empty) ThrowNull();
    for (const float number : numbers) StreamUtil::WriteFloat(stream, number);
}

void GeometryNumbers::Read(InputStream& stream, std::span<int32_t* const> fields) {
    // Fields are filled one by one; if a read throws, the earlier ones have already changed.
    for (int32_t* field : fields) *field = StreamUtil::ReadInt(stream);
}

void GeometryNumbers::Read(InputStream& stream, std::span<float* const> fields) {
    for (float* field : fields) *field = StreamUtil::ReadFloat(stream);
}

}  // namespace library
