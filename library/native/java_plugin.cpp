/*
 * Answers questions about the locale, the time zone and the memory with one static call each to a
 * Java class, or with a fixed value where no device can be asked. The offset of a time zone goes
 * another way: it calls no Java and comes from the host's locale or from the engine.
 */
#include "library/native/java_plugin.h"

#include <vector>

#include "engine/host.h"
#include "library/native/plugin_call.h"

namespace library {

namespace {

// The device's answer, or the other one outside an Android run and in tools, which have no device.
template <class T>
T AskOr(JavaClassRef javaClass, std::string_view method, T otherwise) {
    if (!IsAndroidRun() || !engine::HasHost()) return otherwise;
    return PluginBase::CallStatic<std::optional<T>>(javaClass, method, {}).value_or(otherwise);
}

}  // namespace

std::array<std::string, 2> JavaPlugin::GetDefaultLocale() {
    const std::vector<std::string> locale =
        AskOr<std::vector<std::string>>({"java.util.Locale"}, "getDefault", {"ja", "JP"});
    return {At(locale, 0), At(locale, 1)};
}

std::string JavaPlugin::GetDefaultTimeZone() {
    return AskOr<std::string>({"java.util.TimeZone"}, "getDefault", "Asia/Tokyo");
}

int32_t JavaPlugin::GetUtcOffset(std::string_view timezone) {
    if (engine::HasHost()) {
        const engine::Locale& locale = engine::GetHost().locale;
        // The host's offset holds for the host's own zone alone. Another id, or a host without an
        // offset, gets the engine's standard one.
        if (locale.utc_offset && timezone == locale.time_zone) return *locale.utc_offset;
    }
    return engine::GetStandardOffset(timezone);
}

int64_t JavaPlugin::FreeMemory() { return AskOr<int64_t>({"java.lang.Runtime"}, "freeMemory", 0); }

int64_t JavaPlugin::TotalMemory() { return AskOr<int64_t>({"java.lang.Runtime"}, "totalMemory", 0); }

}  // namespace library
