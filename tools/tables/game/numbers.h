// The numbers of a column, for checks that hold them against something else.
#pragma once

#include <functional>
#include <string>

#include "tools/tables/game/table_checks.h"

namespace pack {

inline constexpr int EVERY_NUMBER = -1;

// Calls `check` for each number of the column but −1, which means none. With a `position`, only for the number at that
// place in each innermost list.
void ForEachNumber(const GameSources& sources, const std::string& file, std::string_view column, int position,
                   const std::function<void(int number, const Place& place)>& check);

}  // namespace pack
