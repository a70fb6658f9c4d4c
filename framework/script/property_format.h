// How scripts write a property of the game: its name and its arguments, when it is called and when it is read.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace framework {

class DataTable;

struct PropertyFormat {
    struct ArgumentsInfo {
        enum class Type : uint8_t {
            Integer = 0,
            String = 1,
            Data = 2,  // the name of a row, which becomes its id
            User = 3,  // read by the formula class itself
        };
        Type type_;
        const DataTable* method_ = nullptr;  // where the row is looked up
        bool dot_ = false;                   // also for all further arguments
    };
    using Arguments = std::optional<std::vector<ArgumentsInfo>>;  // none: it has no argument list

    int32_t Id;
    std::string Name;
    Arguments CallArgs, GetArgs;

    bool EqualsName(std::string_view name) const;  // in any case
    const std::string& ToString() const { return Name; }
};

}  // namespace framework
