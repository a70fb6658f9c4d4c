#pragma once
#include <string_view>

namespace art {

enum class Season { Spring, Summer, Autumn, Winter };
inline constexpr std::string_view SEASON_NAMES[] = {"spring", "summer", "autumn", "winter"};

}  // namespace art
