// The fields of row classes: how a value of each type is read from a cell, saved and reset. For source files,
// not for headers.
//
// A column can be a number, a text, an enumeration with DATA_ENUM, a masked value, a list up to five deep of
// these, a formula, a script, or anything with UnPack(text). A field behind the columns can be of any type that
// can be copied; links are pointers. Saved are truth values, numbers, texts, enumerations and lists of them.
#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <ranges>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "framework/core/data/base_data.h"
#include "framework/core/data/cell_values.h"
#include "library/io/streams/stream_util.h"
#include "library/types/class_name.h"
#include "library/types/masked/x_int.h"

// DATA_FIELDS(AreaData, map_, explain_)
#define DATA_FIELDS(Row, ...) framework::MakeFields(#Row, {FRAMEWORK_EACH(FRAMEWORK_DATA_FIELD, Row, __VA_ARGS__)})
#define FRAMEWORK_DATA_FIELD(Row, field) framework::MakeField<Row, &Row::field>(#field)

// SAVED_FIELDS(JobData, state_)
#define SAVED_FIELDS(Row, ...) \
    { FRAMEWORK_EACH(FRAMEWORK_SAVED_FIELD, Row, __VA_ARGS__) }
#define FRAMEWORK_SAVED_FIELD(Row, field) framework::NameSaved<Row, &Row::field>(#field)

namespace framework {

struct FieldType {
    std::string (*name)();                                            // as saves have it
    void (*read)(std::string_view cell, void* value);                 // null: it cannot be a column
    void (*write)(library::OutputStream& stream, const void* value);  // null: it cannot be saved
    void (*load)(library::InputStream& stream, void* value);          // null: drops it
    bool (*same)(const void* a, const void* b);                       // a new game may restore it
    void (*copy)(void* to, const void* from);
};

namespace field {

// The name of a type as saves have it; the plain name in the code where it is never saved.
template <class T>
constexpr std::string_view SAVED_NAME = "";
template <>
inline constexpr std::string_view SAVED_NAME<bool> = "System.Boolean";
template <>
inline constexpr std::string_view SAVED_NAME<int16_t> = "System.Int16";
template <>
inline constexpr std::string_view SAVED_NAME<int32_t> = "System.Int32";
template <>
inline constexpr std::string_view SAVED_NAME<int64_t> = "System.Int64";
template <>
inline constexpr std::string_view SAVED_NAME<float> = "System.Single";
template <>
inline constexpr std::string_view SAVED_NAME<double> = "System.Double";
template <>
inline constexpr std::string_view SAVED_NAME<std::string> = "System.String";
template <>
inline constexpr std::string_view SAVED_NAME<library::XInt> = "velmo.nexa.secure.XInt";
template <>
inline constexpr std::string_view SAVED_NAME<library::XLong> = "velmo.nexa.secure.XLong";

std::string EnumName(const EnumInfo& info);  // "data.QuestData+DataType"

template <class T>
constexpr bool IsSaved() {
    if constexpr (IsList<T>) return IsSaved<typename T::value_type>();
    else return std::is_enum_v<T> || !SAVED_NAME<T>.empty();
}

template <class T>
std::string Name() {
    if constexpr (!IsSaved<T>()) return library::ClassName(typeid(T));
    else if constexpr (IsList<T>) return Name<typename T::value_type>() + "[]";
    else if constexpr (std::is_enum_v<T>) return EnumName(DescribeEnum(T()));
    else return std::string(SAVED_NAME<T>);
}

// Lists and objects are the same only when there are none: rows never share them.
template <class T>
bool Same(const T& a, const T& b) {
    if constexpr (std::ranges::range<T> && !std::convertible_to<const T&, std::string_view>) {
        return a.empty() && b.empty();
    } else if constexpr (requires { a == b; }) {
        return a == b;
    } else {
        return false;
    }
}

template <class T>
constexpr FieldType Make() {
    FieldType type{};
    type.name = Name<T>;
    if constexpr (IsColumn<T>()) {
        type.read = [](std::string_view cell, void* value) { ReadCell(cell, *static_cast<T*>(value)); };
    }
    if constexpr (IsSaved<T>()) {
        type.write = [](library::OutputStream& stream, const void* value) {
            library::StreamUtil::WriteObject(stream, *static_cast<const T*>(value));
        };
        type.load = [](library::InputStream& stream, void* value) {
            T loaded = library::StreamUtil::ReadObject<T>(stream);
            if (value) *static_cast<T*>(value) = std::move(loaded);
        };
    }
    type.same = [](const void* a, const void* b) { return Same(*static_cast<const T*>(a), *static_cast<const T*>(b)); };
    type.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
    return type;
}

}  // namespace field

template <class T>
inline constexpr FieldType FIELD_TYPE = field::Make<T>();

inline DataFields MakeFields(std::string_view row_class, std::vector<DataField> fields) {
    return {row_class, std::move(fields)};
}

template <class Row, auto member>
DataField MakeField(std::string_view name) {
    using T = std::remove_cvref_t<decltype(std::declval<Row&>().*member)>;
    return {name, &FIELD_TYPE<T>, [](IBaseData& row) -> void* { return &(static_cast<Row&>(row).*member); }};
}

template <class Row, auto member>
constexpr std::string_view NameSaved(std::string_view name) {
    static_assert(field::IsSaved<std::remove_cvref_t<decltype(std::declval<Row&>().*member)>>(), "it cannot be saved");
    return name;
}

}  // namespace framework
