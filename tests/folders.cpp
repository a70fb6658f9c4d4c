/*
 * Puts a path behind the folders that the build defines as string literals.
 */
#include "tests/folders.h"

namespace tests {

std::string SourcePath(std::string_view inside) { return MIYAKO_SOURCE_FOLDER "/" + std::string(inside); }
std::string BuildPath(std::string_view inside) { return MIYAKO_BUILD_FOLDER "/" + std::string(inside); }

}  // namespace tests
