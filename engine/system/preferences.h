// Small settings by key. Changes are kept by Save, which replaces the file as a whole. Any thread.
#pragma once

#include <cstdint>
#include <map>
#include <mutex>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace engine {

class Files;

class Preferences {
public:
    using Value = std::variant<int32_t, float, std::string, std::vector<uint8_t>>;

    Preferences(Files& files, std::string file_name);  // reads what is there; a damaged file counts as empty

    int32_t GetInt(std::string_view key, int32_t fallback = 0) const;
    float GetFloat(std::string_view key, float fallback = 0) const;
    std::string GetString(std::string_view key, std::string_view fallback = "") const;
    std::optional<std::vector<uint8_t>> GetBytes(std::string_view key) const;
    void Set(std::string_view key, Value value);
    bool Has(std::string_view key) const;
    void Delete(std::string_view key);
    void DeleteAll();
    std::vector<std::string> Keys() const;
    void Save();  // throws a FileError

private:
    template <class T>
    std::optional<T> Find(std::string_view key) const;
    void Load();
    std::vector<uint8_t> Pack() const;

    Files& files_;
    std::string file_name_;
    std::mutex save_mutex_;  // held while a file is written, so that the newest is written last
    mutable std::mutex mutex_;
    std::map<std::string, Value, std::less<>> values_;
    bool changed_ = false;
};

}  // namespace engine
