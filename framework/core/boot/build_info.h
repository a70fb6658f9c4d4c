#pragma once

#include <string_view>

namespace framework {

struct BuildInfo {
    // The makers' tools may put the time of the build here. Screens show Config::BUILD_TIMESTAMP.
    static constexpr std::string_view BUILD_TIMESTAMP = "__BUILD_TIMESTAMP__";
};

}  // namespace framework
