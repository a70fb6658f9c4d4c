#pragma once

#include <string_view>

#include "library/io/version_code.h"

namespace framework {

struct ToolVersions {
    // Of the files that the map editor writes.
    static inline library::VersionCode MapEditor{3};
};

struct BuildInfo {
    // The makers' tools may put the time of the build here. Screens show Config::BUILD_TIMESTAMP.
    static constexpr std::string_view BUILD_TIMESTAMP = "__BUILD_TIMESTAMP__";
};

}  // namespace framework
