// Names and values read from one text: `name=value, other="with blanks"`.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace library {

class Bundle {
public:
    Bundle() = default;
    explicit Bundle(std::string_view data);  // throws an Error when a name has no value

    // Reads the word that begins at `index` (a byte) and returns where to go on, −1 at the end.
    static int32_t GetBundleString(std::string_view source, int32_t index, std::string& result);

    std::vector<std::string> Keys() const;
    bool ContainsKey(std::string_view key) const { return data_.find(key) != data_.end(); }
    bool IsEmpty() const { return data_.empty(); }

    // Without a default a missing name or a value that is no number is an Error.
    const std::string& GetString(std::string_view key) const;
    std::string GetString(std::string_view key, std::string_view fallback) const;
    int32_t GetInt(std::string_view key) const;
    int32_t GetInt(std::string_view key, int32_t fallback) const;
    int64_t GetLong(std::string_view key) const;
    int64_t GetLong(std::string_view key, int64_t fallback) const;
    float GetFloat(std::string_view key) const;
    float GetFloat(std::string_view key, float fallback) const;

private:
    std::map<std::string, std::string, std::less<>> data_;
};

}  // namespace library
