#include "library/io/jsystem.h"

#include "engine/host.h"

namespace library {

int64_t JSystem::CurrentTimeMillis() { return engine::GetHost().clock->UtcMilliseconds(); }

}  // namespace library
