// What a row class says of itself, once: its fields, its file and its place in the save. The list of fields
// serves reading, saving and resetting:
//
//     const DataFormat& AreaData::GetFormat() {
//         static const DataFormat format{DATA_FIELDS(AreaData, map_, explain_), "areas.txt"};
//         return format;
//     }
//
// Columns come first, in the order of the file, then what a play changes and what links rows while the
// program runs. A new game gives every field behind the columns its first value again.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace framework {

class IBaseData;
struct FieldType;

struct DataField {
    std::string_view name;
    const FieldType* type;
    void* (*place)(IBaseData& row);
};

struct DataFields {
    std::string_view row_class;  // without the part "data.", which saves put before it
    std::vector<DataField> fields;
};

enum class DataLoad : int32_t {
    None = 0,        // the row reads its own cells in OnLoad
    FieldOrder = 1,  // columns bind by position
    FieldName = 2,   // columns bind by the names of the header: "price" to price_
};

struct DataFormat {
    DataFields Members;
    std::string File;  // empty: no file
    DataLoad LoadMode = DataLoad::FieldOrder;
    int32_t BinId = -1;                         // the byte slot of the game save that holds the table; −1: none
    std::vector<std::string_view> Fields = {};  // of each row that are saved, in this order
};

}  // namespace framework
