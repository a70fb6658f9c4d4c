// What several tables ask and say in the same way.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "game/data/row.h"

namespace game {

bool Contains(const IntList& list, int32_t value);

// Of a script's first call of a property of CustomFormula. None: it has no such call.
bool Calls(const ScriptPtr& script, int32_t property);
std::optional<int32_t> GetFirstArgument(const ScriptPtr& script, int32_t property);

// The row that such an argument names; null: none.
template <class T>
T* FindNamedRow(const ScriptPtr& script, int32_t property) {
    return T::FromId(GetFirstArgument(script, property).value_or(-1));
}

// What a row asks of the town before it turns up. An empty script and −1 ask nothing.
struct TownTerms {
    const ScriptPtr& script;
    const IntList& culture;
    int32_t develop;

    bool IsAny() const;
    bool AreMet() const;
};

bool IsInThisLand(const IntList& areas);  // an empty list stands for all lands

// A line on the ticker; "<0>" is the name.
void AnnounceRow(std::string_view text, std::string_view name, int32_t speaker);

}  // namespace game
