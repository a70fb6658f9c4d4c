#include "engine/host.h"

#include <stdexcept>
#include <utility>

namespace engine {

namespace {
Host* the_host = nullptr;
}

Host& GetHost() {
    if (!the_host) throw std::logic_error("No host runs");
    return *the_host;
}

Host* FindHost() { return the_host; }

bool HasHost() { return the_host != nullptr; }

Host* InstallHost(Host* host) { return std::exchange(the_host, host); }

}  // namespace engine
