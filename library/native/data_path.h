// Absolute paths of the data folder, which the device's side and its callers use, and the names below it
// that the host's files go by.
#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace library {

// None for a path outside the data folder.
std::optional<std::string> NameInDataFolder(std::string_view path);

}  // namespace library
