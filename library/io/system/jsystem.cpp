/*
 * Passes calls on to the engine's host, the runtime and the plugin, adding only a rule for times
 * ahead of the clock and the choice of known property keys.
 */
#include "library/io/system/jsystem.h"

#include <limits>

#include "engine/host.h"
#include "library/native/velmo_plugin.h"
#include "library/types/jruntime.h"

namespace library {

int64_t JSystem::CurrentTimeMillis() { return engine::GetHost().clock->UtcMilliseconds(); }

int64_t JSystem::MillisecondsSince(int64_t time) {
    const int64_t passed = CurrentTimeMillis() - time;
    // With the clock at 1000, a time of 1500 gives the largest int64_t, not −500.
    return passed < 0 ? std::numeric_limits<int64_t>::max() : passed;
}

void JSystem::Exit(int32_t status) { JRuntime::GetRuntime().Exit(status); }

void JSystem::Gc() { JRuntime::GetRuntime().Gc(); }

std::optional<std::string> JSystem::GetProperty(std::string_view key) {
    if (key == "microedition.platform" || key == "Platform") return VelmoPlugin::GetModel();
    return std::nullopt;
}

}  // namespace library
