// The settings of the build, read by everybody: Config::DEBUG. The game lays its own values over the
// library's defaults at start; afterwards hardly anything writes here, so no lock is taken.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <variant>

#include "library/io/config_keys.h"

namespace library {

// A value of the game's configuration, for the key of this name.
struct ConfigValue {
    using Value = std::variant<bool, int32_t, std::string>;
    std::string_view name;
    Value value;
};

class Config {
public:
    Config() = delete;

    // APPLI_TYPE
    static constexpr int32_t APPLITYPE_DOCOMO = 0;
    static constexpr int32_t APPLITYPE_SOFTBANK = 1;
    static constexpr int32_t APPLITYPE_ANDROID = 2;
    static constexpr int32_t APPLITYPE_IPHONE = 3;
    static constexpr int32_t APPLITYPE_STEAM = 4;

    // BUILD_TYPE
    static constexpr int32_t BUILDTYPE_NORMAL = 0;
    static constexpr int32_t BUILDTYPE_AMAZON = 1;
    static constexpr int32_t BUILDTYPE_AU = 2;
    static constexpr int32_t BUILDTYPE_CARRIER = 3;  // a mobile carrier's subscription shop
    static constexpr int32_t BUILDTYPE_HATCH = 4;
    static constexpr int32_t BUILDTYPE_ARCADE = 5;

    // SAFEAREA_TYPE_BOTTOM
    static constexpr int32_t SAFEAREA_B_NONE = 0;
    static constexpr int32_t SAFEAREA_B_PORTRAIT = 1;
    static constexpr int32_t SAFEAREA_B_LANDSCAPE = 2;
    static constexpr int32_t SAFEAREA_B_ALL = 3;

    enum class Platforms : int32_t { Android, iOS, NSwitch, PS4, x86 };

#define LIBRARY_CONFIG_DECLARE(type, name, value) static type name;
    LIBRARY_CONFIG_KEYS(LIBRARY_CONFIG_DECLARE)
#undef LIBRARY_CONFIG_DECLARE

    // Lays the game's values over the defaults. Names without a key are passed over, a value of another
    // type is a CastError. An application that is not the root keeps the developer switches as they are.
    static void Create(std::span<const ConfigValue> game, bool root = true);

    // Makes the server addresses. `source_url` is where the program came from, for the old phones.
    static void Init(std::string_view source_url);

    // By name. Set tells whether there is such a key.
    static bool Set(std::string_view name, const ConfigValue::Value& value);
    static std::optional<ConfigValue::Value> Get(std::string_view name);

    static constexpr Platforms Platform() { return Platforms::Android; }
    static constexpr bool IsConsole() {
        return Platform() == Platforms::NSwitch || Platform() == Platforms::PS4 || Platform() == Platforms::x86;
    }
    static bool IsPS4() { return Platform() == Platforms::PS4; }
    static bool IsXbox() { return false; }
    static bool IsXboxConsole() { return false; }
    static bool IsXboxDesktop() { return false; }
    static bool IsMacEditor() { return false; }
    static bool CheckVRAM() { return false; }
    static std::string GetPlatform();  // the device's model
    static bool IsModernDevice() { return APPLI_TYPE >= APPLITYPE_ANDROID && APPLI_TYPE <= APPLITYPE_STEAM; }

    // Names of the old phones' pictures and sounds become those of the files that are there today.
    static std::string ConvertExtension(std::string_view file);

    // The value of a line "key = value" of the developer's file config.inf.
    static std::optional<std::string> GetConfigValue(std::string_view key);
    static std::optional<std::string> FindConfigValue(std::string_view text, std::string_view key);
};

}  // namespace library
