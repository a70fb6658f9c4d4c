// For what outlives a host and keeps something of it. Any thread.
#pragma once

#include <cstdint>

namespace engine {

// Another one each time that a host is installed; 0 while there is none.
uint64_t HostNumber();

}  // namespace engine
