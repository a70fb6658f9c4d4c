/*
 * Hands out the random numbers from which each thread starts its own masks; one generator behind a
 * mutex serves them all.
 */
#include "library/types/masked/x_config.h"

#include <mutex>
#include <thread>

#include "engine/host.h"
#include "library/types/jrandom.h"

namespace library {

namespace {

struct SharedRandom {
    std::mutex mutex;
    JRandom random{engine::HasHost() ? static_cast<int64_t>(engine::GetHost().seed) : 0};
};

SharedRandom& GetShared() {
    static SharedRandom& shared = *new SharedRandom;  // workers may outlive everything else
    return shared;
}

}  // namespace

int32_t XConfig::NextInt() {
    SharedRandom& shared = GetShared();
    const std::lock_guard lock(shared.mutex);
    return shared.random.NextInt();
}

int64_t XConfig::NextLong() { return NextInt(); }

void XConfig::BeginThread() {
    const auto high = static_cast<uint64_t>(NextInt());
    // The 1 at the end keeps the start from being 0, which NextMask takes for a thread that has
    // not begun.
    thread_mask_ = high << 32 | static_cast<uint64_t>(NextInt()) << 1 | 1;
}

void XConfig::Yield() { std::this_thread::yield(); }

}  // namespace library
