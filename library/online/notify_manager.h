// What came with notifications while the game was closed, until somebody has dealt with it.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace library {

class NotifyManager {
public:
    NotifyManager();
    virtual ~NotifyManager() = default;

    int32_t GetValuesNum() const { return static_cast<int32_t>(values_.size()); }
    std::optional<std::string> GetValue(int32_t index) const;
    void RemoveValue(int32_t index);  // also from the device

private:
    std::vector<std::string> values_;  // the oldest first
};

}  // namespace library
