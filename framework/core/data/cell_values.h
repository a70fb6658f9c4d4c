// How the text of a table's cell becomes a value: ReadCell for every type that can be a column. What is no such
// value is a FormatError, a number that does not fit an OverflowError.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "framework/core/data/data_enum.h"
#include "framework/script/formula_data.h"
#include "library/types/fixed_float.h"

namespace framework {

class ScriptData;

void ReadPlain(std::string_view cell, bool& value);     // only 1 is true
void ReadPlain(std::string_view cell, int16_t& value);  // the low bits
void ReadPlain(std::string_view cell, int32_t& value);
void ReadPlain(std::string_view cell, int64_t& value);
void ReadPlain(std::string_view cell, float& value);
void ReadPlain(std::string_view cell, double& value);  // as exact as a float
void ReadPlain(std::string_view cell, library::FixedFloat& value);
void ReadPlain(std::string_view cell, std::string& value);
void ReadPlain(std::string_view cell, FormulaData& value);                  // the text of a formula
void ReadPlain(std::string_view cell, std::shared_ptr<ScriptData>& value);  // a compiled script
int32_t ReadEnum(std::string_view cell, const EnumInfo& info);

// The pieces of a list. Of all separators only the comma can be escaped, as "\,".
std::vector<std::string_view> SplitList(std::string_view cell, char separator);
std::vector<std::string> SplitEscaped(std::string_view cell);

template <class T>
inline constexpr int LIST_DEPTH = 0;
template <class T>
inline constexpr int LIST_DEPTH<std::vector<T>> = LIST_DEPTH<T> + 1;

template <class T>
concept IsList = (LIST_DEPTH<T> != 0);

template <class T>
concept PlainCell = requires(std::string_view cell, T& value) {
    ReadPlain(cell, value);
};
template <class T>
concept MaskedCell = !std::is_pointer_v<T> && requires(T & value) {
    value = value.Value();
};
template <class T>
concept PackedCell = requires(T& value, std::string_view text) {
    value.UnPack(text);
};
template <class T>
concept PackedCellPointer = requires(T& value, std::string_view text) {
    value->UnPack(text);
};

template <class T>
constexpr bool IsColumn() {
    if constexpr (IsList<T>) return LIST_DEPTH<T> <= 5 && IsColumn<typename T::value_type>();
    else return std::is_enum_v<T> || PlainCell<T> || MaskedCell<T> || PackedCell<T> || PackedCellPointer<T>;
}

template <class T>
void ReadCell(std::string_view cell, T& value) {
    if constexpr (IsList<T>) {
        constexpr char separator = ",&@#$"[LIST_DEPTH<T> - 1];
        value.clear();
        const auto add = [&value](std::string_view piece) {
            typename T::value_type element{};
            ReadCell(piece, element);
            value.push_back(std::move(element));
        };
        if (separator == ',' && cell.find("\\,") != cell.npos) {
            for (const std::string& piece : SplitEscaped(cell)) add(piece);
        } else {
            for (const std::string_view piece : SplitList(cell, separator)) add(piece);
        }
    } else if constexpr (std::is_enum_v<T>) {
        value = static_cast<T>(ReadEnum(cell, DescribeEnum(T())));
    } else if constexpr (PlainCell<T>) {
        ReadPlain(cell, value);
    } else if constexpr (MaskedCell<T>) {
        auto plain = value.Value();
        ReadPlain(cell, plain);
        value = plain;
    } else if constexpr (PackedCell<T>) {
        if (!cell.empty()) value.UnPack(cell);
    } else {
        if (cell.empty()) return;
        value = std::make_shared<typename T::element_type>();
        value->UnPack(cell);
    }
}

}  // namespace framework
