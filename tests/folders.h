// Where the sources and the build of this checkout lie.
#pragma once

#include <string>
#include <string_view>

namespace tests {

std::string SourcePath(std::string_view inside = {});  // SourcePath("content/tables")
std::string BuildPath(std::string_view inside = {});   // BuildPath("assets"), BuildPath("miyako")

}  // namespace tests
