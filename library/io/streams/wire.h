// How a value is stored, by its C++ type: the bodies of StreamUtil's WriteObject and ReadObject and of their
// forms for arrays. A type that has no stored form does not compile.
#pragma once

#include <algorithm>
#include <concepts>
#include <memory>
#include <type_traits>

#include "library/io/streams/stream_util.h"
#include "library/types/errors.h"
#include "library/types/fixed_float.h"

namespace library {
namespace wire {

// Both calls must compile on an object that is not const; what they return is not checked.
template <class T>
concept Serializable = requires(T& object, OutputStream& out, InputStream& in) {
    object.Serialize(out);
    object.Deserialize(in);
};

// A pointer to one or an optional one.
template <class T>
concept SerializableHolder = requires(const T& holder) {
    static_cast<bool>(holder);
}
&&Serializable<std::remove_cvref_t<decltype(*std::declval<T&>())>>;

// Numbers that are masked in memory; they are stored plain.
template <class T>
concept MaskedNumber = !Serializable<T> && requires(const T& number) {
    { number.Value() } -> std::integral;
};

// The empty general form has no Element, and that is what makes Array false for all types but a
// vector and an optional vector.
template <class T>
struct ArrayOf {};
template <class T>
struct ArrayOf<std::vector<T>> {
    using Element = T;
};
template <class T>
struct ArrayOf<std::optional<std::vector<T>>> {
    using Element = T;
};
template <class T>
concept Array = requires {
    typename ArrayOf<T>::Element;
};

// The size of T decides the stored width, so turning an int32_t field into an int64_t changes the
// format from 4 bytes to 8. Unsigned values keep their bits: a uint32_t of 4294967295 is written
// as −1, and the cast in ReadNumber turns it back.
template <std::integral T>
void WriteNumber(OutputStream& stream, T value) {
    if constexpr (sizeof(T) == 1) {
        StreamUtil::WriteByte(stream, value);
    } else if constexpr (sizeof(T) == 2) {
        StreamUtil::WriteShort(stream, value);
    } else if constexpr (sizeof(T) == 4) {
        StreamUtil::WriteInt(stream, static_cast<int32_t>(value));
    } else {
        StreamUtil::WriteLong(stream, static_cast<int64_t>(value));
    }
}

template <std::integral T>
T ReadNumber(InputStream& stream) {
    // Tested before the sizes, because a bool has size 1 as well and would otherwise be read as a
    // byte.
    if constexpr (std::same_as<T, bool>) {
        return StreamUtil::ReadBoolean(stream);
    } else if constexpr (sizeof(T) == 1) {
        return static_cast<T>(StreamUtil::ReadByte(stream));
    } else if constexpr (sizeof(T) == 2) {
        return static_cast<T>(StreamUtil::ReadShort(stream));
    } else if constexpr (sizeof(T) == 4) {
        return static_cast<T>(StreamUtil::ReadInt(stream));
    } else {
        return static_cast<T>(StreamUtil::ReadLong(stream));
    }
}

void WriteCount(OutputStream& stream, int64_t count, int32_t width);  // an ArgumentError when it does not fit
int64_t ReadCount(InputStream& stream, int32_t width);                // −1 for none

// Null for an array that is none.
auto* Elements(auto& array) {
    // Having value() tells an optional vector from a plain one, which is always present. The
    // pointer leads into the caller's object and is good only as long as that lives.
    if constexpr (requires { array.value(); }) {
        return array ? &*array : nullptr;
    } else {
        return &array;
    }
}

template <Array T>
T ReadElements(InputStream& stream, int32_t width) {
    using Element = typename ArrayOf<T>::Element;
    const int64_t count = ReadCount(stream, width);
    // T() is an empty optional for an optional vector, but an empty vector for a plain one. Only
    // the optional form keeps "none" and "no elements" apart.
    if (count == -1) return T();
    std::vector<Element> elements;
    // A damaged count must not cost memory: more room is made when the data is really there.
    elements.reserve(static_cast<std::size_t>(std::min<int64_t>(count, 1024)));
    for (int64_t i = 0; i < count; ++i) {
        if constexpr (Array<Element>) {
            // An inner array has the same count width as the outer one and no boolean in front, as
            // WriteArray stores it. ReadObject would expect a boolean and a 4-byte count here.
            elements.push_back(ReadElements<Element>(stream, width));
        } else {
            elements.push_back(StreamUtil::ReadObject<Element>(stream));
        }
    }
    return elements;
}

// An optional gets its object in place; other holders must be constructible from a
// std::unique_ptr. Either way the object needs a default constructor.
template <class Holder>
Holder MakeObject() {
    using Object = std::remove_cvref_t<decltype(*std::declval<Holder&>())>;
    if constexpr (std::same_as<Holder, std::optional<Object>>) {
        return Holder(std::in_place);
    } else {
        return Holder(std::make_unique<Object>());
    }
}

}  // namespace wire

// The first branch that fits decides the stored form, so their order is part of the format, and
// ReadObject has to mirror it. FixedFloat stands before Serializable because it has a Serialize of
// its own and would otherwise get a boolean in front.
template <class T>
void StreamUtil::WriteObject(OutputStream& stream, T&& value) {
    using Type = std::remove_cvref_t<T>;
    if constexpr (std::integral<Type>) {
        wire::WriteNumber(stream, value);
    } else if constexpr (std::same_as<Type, float>) {
        WriteFloat(stream, value);
    } else if constexpr (std::same_as<Type, double>) {
        WriteDouble(stream, value);
    } else if constexpr (std::is_enum_v<Type>) {
        // Four bytes whatever the enum's underlying type is, so that type can change without
        // touching the format.
        WriteInt(stream, static_cast<int32_t>(value));
    } else if constexpr (wire::MaskedNumber<Type>) {
        wire::WriteNumber(stream, value.Value());
    } else if constexpr (requires { WriteString(stream, value); }) {
        WriteString(stream, value);
    } else if constexpr (std::same_as<Type, std::optional<XString>>) {
        WriteString(stream, value ? std::optional(value->Value()) : std::nullopt);
    } else if constexpr (wire::Array<Type>) {
        const bool present = wire::Elements(value) != nullptr;
        // Here a boolean tells whether there is an array, and the 4-byte count follows only after
        // true. A vector of three numbers becomes true, 3 and the numbers; an empty optional
        // becomes false alone.
        WriteBoolean(stream, present);
        if (present) WriteArray(stream, value, 4);
    } else if constexpr (std::same_as<Type, FixedFloat>) {
        WriteFixedFloat(stream, value);
    } else if constexpr (wire::Serializable<Type>) {
        // An object held by value is always there, yet true is written, so that it has the same
        // layout as one behind a pointer or in an optional.
        WriteBoolean(stream, true);
        value.Serialize(stream);
    } else {
        static_assert(wire::SerializableHolder<Type>, "values of this type cannot be stored");
        WriteBoolean(stream, static_cast<bool>(value));
        if (value) value->Serialize(stream);
    }
}

template <class T>
T StreamUtil::ReadObject(InputStream& stream) {
    if constexpr (std::integral<T>) {
        return wire::ReadNumber<T>(stream);
    } else if constexpr (std::same_as<T, float>) {
        return ReadFloat(stream);
    } else if constexpr (std::same_as<T, double>) {
        return ReadDouble(stream);
    } else if constexpr (std::is_enum_v<T>) {
        return static_cast<T>(ReadInt(stream));
    } else if constexpr (wire::MaskedNumber<T>) {
        // The type that Value() returns gives the width, as in WriteObject; the plain number then
        // goes through T's constructor.
        return T(wire::ReadNumber<decltype(std::declval<T>().Value())>(stream));
    } else if constexpr (std::same_as<T, std::string>) {
        // A plain text cannot be none, so a missing one becomes empty. The optional forms keep the
        // difference.
        return ReadString(stream).value_or("");
    } else if constexpr (std::same_as<T, std::optional<std::string>>) {
        return ReadString(stream);
    } else if constexpr (std::same_as<T, XString>) {
        return T(ReadString(stream).value_or(""));
    } else if constexpr (std::same_as<T, std::optional<XString>>) {
        const std::optional<std::string> text = ReadString(stream);
        return text ? T(*text) : T();
    } else if constexpr (wire::Array<T>) {
        return ReadBoolean(stream) ? wire::ReadElements<T>(stream, 4) : T();
    } else if constexpr (std::same_as<T, FixedFloat>) {
        return ReadFixedFloat(stream);
    } else if constexpr (wire::Serializable<T>) {
        T object{};
        // After false the object stays as it was default-constructed.
        if (ReadBoolean(stream)) object.Deserialize(stream);
        return object;
    } else {
        static_assert(wire::SerializableHolder<T>, "values of this type cannot be stored");
        // The object is made only after true; an empty holder has no further data in the stream.
        T holder = ReadBoolean(stream) ? wire::MakeObject<T>() : T();
        if (holder) holder->Deserialize(stream);
        return holder;
    }
}

// Reads into an object that exists already. At the end of the stream it is left untouched and the
// result is still true; only a stored false gives false, and that leaves the object as it was too.
template <class T>
bool StreamUtil::ReadObject(InputStream& stream, T& object) {
    if (stream.Available() <= 0) return true;
    if (!ReadBoolean(stream)) return false;
    object.Deserialize(stream);
    return true;
}

// Unlike an array in WriteObject, this form has no boolean: the count comes first, and −1 says
// that there is no array.
template <class Array>
void StreamUtil::WriteArray(OutputStream& stream, Array&& array, int32_t arrayLengthBytes) {
    auto* const elements = wire::Elements(array);
    // A count that does not fit the width throws before anything of this array is written.
    wire::WriteCount(stream, elements ? static_cast<int64_t>(elements->size()) : -1, arrayLengthBytes);
    if (!elements) return;
    for (auto&& element : *elements) {
        using Element = typename wire::ArrayOf<std::remove_cvref_t<Array>>::Element;
        if constexpr (wire::Array<Element>) {
            WriteArray(stream, element, arrayLengthBytes);
        } else if constexpr (std::same_as<Element, bool>) {
            // The elements of std::vector<bool> come as proxy objects, a type for which
            // WriteObject has no branch.
            WriteBoolean(stream, element);  // not a bool&
        } else {
            WriteObject(stream, element);
        }
    }
}

// `otherwise` is returned only when nothing is left in the stream. A stored count of −1 gives an
// empty Array instead.
template <class Array>
Array StreamUtil::ReadArray(InputStream& stream, int32_t arrayLengthBytes, Array otherwise) {
    if (stream.Available() <= 0) return otherwise;
    return wire::ReadElements<Array>(stream, arrayLengthBytes);
}

}  // namespace library
