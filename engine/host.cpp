/*
 * Holds a plain pointer to the current host, which it never deletes, and a number that tells one
 * installation from another.
 */
#include "engine/host.h"

#include <atomic>
#include <stdexcept>
#include <utility>

#include "engine/host_number.h"

namespace engine {

namespace {
Host* the_host = nullptr;
std::atomic<uint64_t> last_number = 0, the_number = 0;
}  // namespace

Host& GetHost() {
    if (!the_host) throw std::logic_error("No host runs");
    return *the_host;
}

Host* FindHost() { return the_host; }

bool HasHost() { return the_host != nullptr; }

Host* InstallHost(Host* host) {
    // Numbers are not used twice: 1, then 0 for none, then 2.
    the_number = host ? ++last_number : 0;
    return std::exchange(the_host, host);
}

uint64_t HostNumber() { return the_number; }

}  // namespace engine
