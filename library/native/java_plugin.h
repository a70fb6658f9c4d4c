// What the calendar and the runtime ask of the device. Any thread. Where there is none, it counts as one set to
// Japanese; what fails on a device is thrown here.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>

namespace library {

class JavaPlugin {
public:
    JavaPlugin() = delete;

    static std::array<std::string, 2> GetDefaultLocale();  // language and country: "ja", "JP"
    static std::string GetDefaultTimeZone();               // "Asia/Tokyo"
    // Milliseconds, without daylight saving; 0 for an id that nobody knows.
    static int32_t GetUtcOffset(std::string_view timezone);
    static int64_t FreeMemory();  // bytes
    static int64_t TotalMemory();
};

}  // namespace library
