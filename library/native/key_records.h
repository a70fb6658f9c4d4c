// Tables that the device shares between the maker's apps, as rows of named values. Any thread. Outside a phone there are none.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "library/types/bytes.h"

namespace library {

class KeyRecords {
public:
    using Value = std::variant<int32_t, std::string, Bytes, std::monostate>;  // in the order of their stored types
    using Row = std::vector<std::pair<std::string, Value>>;
    using Text = std::optional<std::string>;

    KeyRecords() = delete;

    // Each "?" of `where` stands for one of `whereArgs`.
    static void InsertSQL(const std::string& table, const Row& records);
    static void UpdateSQL(const std::string& table, const Row& records, const std::string& where,
                          const std::vector<std::string>& whereArgs);
    static void DeleteSQL(const std::string& table, const std::string& where,
                          const std::vector<std::string>& whereArgs);
    static bool ExistsSQL(const std::string& table, const Text& where);
    static std::optional<std::vector<Row>> SelectSQL(const std::string& table, const Text& get, const Text& where);

    static Bytes PackRecords(const Row& records);
};

}  // namespace library
