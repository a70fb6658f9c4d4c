// Small settings by key, kept by the device. The keys of each package are its own. Any thread.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace library {

class PlayerPrefs {
public:
    PlayerPrefs() = delete;

    static int32_t GetInt(std::string_view key, int32_t defaultValue = 0);
    static float GetFloat(std::string_view key, float defaultValue = 0);
    static std::string GetString(std::string_view key, std::string_view defaultValue = "");
    static void SetInt(std::string_view key, int32_t value);
    static void SetFloat(std::string_view key, float value);
    static void SetString(std::string_view key, std::string_view value);
    static bool HasKey(std::string_view key);
    static void DeleteKey(std::string_view key);
    static void DeleteAll();  // a StateError where several packages share the store
    static void Save();       // until then changes are lost when the program ends

    static std::string GetKey(std::string_view key);  // as the device has it
    static constexpr bool IsFileSystem() { return false; }
};

}  // namespace library
