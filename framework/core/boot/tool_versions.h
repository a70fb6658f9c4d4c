#pragma once

#include "library/io/version_code.h"

namespace framework {

struct ToolVersions {
    // Of the files that the map editor writes.
    static inline library::VersionCode MapEditor{3};
};

}  // namespace framework
