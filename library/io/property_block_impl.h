// The bodies of PropertyBlock, for the source files that instantiate it.
#pragma once

#include <utility>

#include "library/io/streams/byte_array_stream.h"
#include "library/io/property.h"
#include "library/io/streams/stream_util.h"
#include "library/io/string_util.h"
#include "library/types/errors.h"
#include "library/types/text/string_ex.h"

namespace library {

namespace property_block {

// The outermost block has depth 0, so a block at depth 64 is still read and one at 65 throws.
constexpr int32_t DEPTH_MAX = 64;  // of blocks in blocks; damaged data could go on without end

int32_t ReadSize(InputStream& stream);  // of an array
Bytes ReadBytes(InputStream& stream);   // with their size in front; never none

// `read` gets each element to fill, or null for those that the array has no place for. An array that was
// absent becomes as long as the data says; it grows with what is really there.
template <class Element, class ReadElement>
void ReadArray(std::optional<std::vector<Element>>& array, int32_t size, ReadElement read) {
    // Noted before emplace, because afterwards an absent array looks like one that is there. With
    // 3 elements in place and 5 stored, entries 0 to 2 are filled and entries 3 and 4 get null;
    // with 2 stored, element 2 keeps its value. A size of 0 turns an absent array into an empty
    // one.
    const bool was_absent = !array;
    if (was_absent) array.emplace();
    for (int32_t i = 0; i < size; ++i) {
        if (was_absent) array->emplace_back();
        // `read` has to consume its bytes even for null, or the next entry would start at the
        // wrong place. The pointer holds only for this call, since the next emplace_back may move
        // the elements.
        read(static_cast<std::size_t>(i) < array->size() ? &(*array)[static_cast<std::size_t>(i)] : nullptr);
    }
}

// A number that several blocks hold changes for all of them.
template <class Element, class Value>
void Assign(Element& element, Value value) {
    // Chosen at compile time: a plain int32_t has no Set and takes the assignment.
    if constexpr (requires { element.Set(value); }) {
        element.Set(value);
    } else {
        element = value;
    }
}

template <class Plain, class Element>
std::optional<std::vector<Plain>> ToPlain(const std::optional<std::vector<Element>>& array) {
    if (!array) return std::nullopt;
    // Each element is converted to Plain by the range constructor. An absent array stays absent
    // and does not become an empty one.
    return std::vector<Plain>(array->begin(), array->end());
}

}  // namespace property_block

template <class Block, class Int, class Long, class Text>
void PropertyBlock<Block, Int, Long, Text>::Load(std::span<const uint8_t> data) {
    ByteArrayInputStream stream(data);
    Load(stream);
}

template <class Block, class Int, class Long, class Text>
void PropertyBlock<Block, Int, Long, Text>::Load(InputStream& stream) {
    Load(stream, 0, false);
}

template <class Block, class Int, class Long, class Text>
void PropertyBlock<Block, Int, Long, Text>::Load_iOS_OLD(std::span<const uint8_t> data) {
    ByteArrayInputStream stream(data);
    Load_iOS_OLD(stream);
}

template <class Block, class Int, class Long, class Text>
void PropertyBlock<Block, Int, Long, Text>::Load_iOS_OLD(InputStream& stream) {
    // Only this outermost block may end early; Read loads its children with may_end false.
    Load(stream, 0, true);
}

template <class Block, class Int, class Long, class Text>
void PropertyBlock<Block, Int, Long, Text>::Load(InputStream& stream, int32_t depth, bool may_end) {
    if (depth > property_block::DEPTH_MAX) throw FormatError("blocks in blocks without end");
    // The count is the number of arrays that follow, each with its type and size in front. Zero or
    // less reads nothing.
    for (int32_t count = StreamUtil::ReadInt(stream); count > 0; --count) {
        // Looked at only between arrays, so data that stops inside one is not accepted here.
        // Arrays not reached keep what they had.
        if (may_end && stream.Available() <= 0) return;
        // Read in a statement of its own because the type is stored before the size, and C++ does
        // not fix the order in which arguments are evaluated.
        const int32_t type = StreamUtil::ReadInt(stream);
        Read(stream, type, property_block::ReadSize(stream), depth);
    }
}

template <class Block, class Int, class Long, class Text>
void PropertyBlock<Block, Int, Long, Text>::Read(InputStream& stream, int32_t type, int32_t size, int32_t depth) {
    using property_block::Assign;
    using property_block::ReadArray;
    using property_block::ReadBytes;
    switch (type) {
    case TYPE_PRO:
        ReadArray(pros, size, [&](Block* element) {
            // A child is stored as a byte array with its size in front. Reading it through its own
            // stream keeps the parent at the right place, even if the child does not use all its
            // bytes.
            const Bytes bytes = ReadBytes(stream);
            ByteArrayInputStream child_stream(bytes);
            // Starting from a copy also lets the child's existing arrays keep their lengths. A
            // child without a place is still loaded into a fresh block, so damage in it throws all
            // the same.
            Block child = element ? *element : Block();  // an error leaves the element as it is
            child.Load(child_stream, depth + 1, false);
            if (element) *element = std::move(child);
        });
        break;
    case TYPE_INT:
        ReadArray(ints, size, [&](Int* element) {
            const int32_t value = StreamUtil::ReadInt(stream);
            if (element) Assign(*element, value);
        });
        break;
    case TYPE_LNG:
        ReadArray(lngs, size, [&](Long* element) {
            const int64_t value = StreamUtil::ReadLong(stream);
            if (element) Assign(*element, value);
        });
        break;
    case TYPE_STR:
        ReadArray(strs, size, [&](Text* element) {
            const Bytes bytes = ReadBytes(stream);
            if (element) *element = StringUtil::GetString(bytes);
        });
        break;
    case TYPE_BIN:
        ReadArray(bins, size, [&](std::optional<Bytes>* element) {
            // Not ReadBytes, which throws for an entry that is none: here none is a valid value
            // and is kept.
            std::optional<Bytes> bytes = StreamUtil::Read(stream, true);
            if (element) *element = std::move(bytes);
        });
        break;
    }
}

template <class Block, class Int, class Long, class Text>
Bytes PropertyBlock<Block, Int, Long, Text>::ToByteArray() const {
    ByteArrayOutputStream stream;
    ToByteArray(stream);
    return std::move(stream).ToByteArray();
}

template <class Block, class Int, class Long, class Text>
void PropertyBlock<Block, Int, Long, Text>::ToByteArray(OutputStream& stream) const {
    // The layout is the number of arrays, then type, size and entries for each. A block with only
    // ints {7} gives 5, then 0 0, 1 1 7, 2 0, 3 0, 4 0. An absent array is written like an empty
    // one, so a fresh block that loads it gets an empty array.
    StreamUtil::WriteInt(stream, GetTypeNum());
    for (int32_t type = 0; type < GetTypeNum(); ++type) {
        StreamUtil::WriteInt(stream, type);
        StreamUtil::WriteInt(stream, Size(type));
        // The check also protects Write, which dereferences the array: an absent one has size 0
        // and never gets there.
        if (Size(type) > 0) Write(stream, type);
    }
}

template <class Block, class Int, class Long, class Text>
void PropertyBlock<Block, Int, Long, Text>::Write(OutputStream& stream, int32_t type) const {
    switch (type) {
    case TYPE_PRO:
        for (const Block& block : *pros) StreamUtil::Write(stream, block.ToByteArray(), true);
        break;
    case TYPE_INT:
        for (const Int& value : *ints) StreamUtil::WriteInt(stream, value);
        break;
    case TYPE_LNG:
        for (const Long& value : *lngs) StreamUtil::WriteLong(stream, value);
        break;
    case TYPE_STR:
        for (const Text& text : *strs) {
            // Turns whatever Text is into a plain string. If that makes a temporary, the reference
            // keeps it alive to the end of the loop body; a std::string is bound without a copy.
            const std::string& plain = text;
            StreamUtil::Write(stream, StringEx::GetBytes(plain), true);
        }
        break;
    case TYPE_BIN:
        for (const std::optional<Bytes>& bytes : *bins) StreamUtil::Write(stream, bytes, true);
        break;
    }
}

template <class Block, class Int, class Long, class Text>
int32_t PropertyBlock<Block, Int, Long, Text>::Size(int32_t type) const {
    const auto size = [](const auto& array) { return array ? static_cast<int32_t>(array->size()) : 0; };
    switch (type) {
    case TYPE_PRO: return size(pros);
    case TYPE_INT: return size(ints);
    case TYPE_LNG: return size(lngs);
    case TYPE_STR: return size(strs);
    case TYPE_BIN: return size(bins);
    }
    return 0;
}

template <class Block, class Int, class Long, class Text>
Property PropertyBlock<Block, Int, Long, Text>::ToProperty() const {
    Property copy;
    copy.bins = bins;
    copy.ints = property_block::ToPlain<int32_t>(ints);
    copy.lngs = property_block::ToPlain<int64_t>(lngs);
    copy.strs = property_block::ToPlain<std::string>(strs);
    // Children are converted recursively. The emplace comes first so that an empty list of
    // children stays there instead of becoming absent.
    if (pros) {
        copy.pros.emplace();
        for (const Block& block : *pros) copy.pros->push_back(block.ToProperty());
    }
    return copy;
}

}  // namespace library
