/*
 * Answers what table rows ask of scripts, of the land and of the town. The script helpers take a
 * null script as one without calls. In TownTerms each term is optional: IsAny tells whether one is
 * set, AreMet whether those set hold, which is true when none is.
 */
#include "game/data/row_rules.h"

#include <algorithm>

#include "framework/script/script_engine.h"
#include "game/save/s.h"
#include "game/shared/macro.h"
#include "game/state/app_data.h"
#include "game/state/town.h"

namespace game {

using framework::ScriptData;

bool Contains(const IntList& list, int32_t value) { return std::ranges::find(list, value) != list.end(); }

bool Calls(const ScriptPtr& script, int32_t property) { return script && script->GetProperty(property); }

std::optional<int32_t> GetFirstArgument(const ScriptPtr& script, int32_t property) {
    const std::optional<IntList> call = script ? script->GetProperty(property) : std::nullopt;
    // Element 0 is not an argument, so a call needs two elements before the first argument can be
    // read.
    if (!call || call->size() < 2) return std::nullopt;
    return (*call)[1];
}

bool TownTerms::IsAny() const {
    return !ScriptData::CheckEmpty(script) || develop != -1 ||
           std::ranges::any_of(culture, [](int32_t points) { return points != -1; });
}

bool TownTerms::AreMet() const {
    if (!ScriptData::CheckEmpty(script) && !framework::ScriptEngine::Execute(script)) return false;
    const Town& town = library::Deref(AppData::GetInstance().town_);
    for (std::size_t kind = 0; kind < culture.size(); ++kind) {
        // Reaching the number is enough: with 30 asked, 30 points pass and 29 fail.
        if (culture[kind] != -1 && library::At(town.culturePoints_, kind) < culture[kind]) return false;
    }
    return develop == -1 || town.developPoints_ >= develop;
}

bool IsInThisLand(const IntList& areas) { return areas.empty() || Contains(areas, S::Area); }

void AnnounceRow(std::string_view text, std::string_view name, int32_t speaker) {
    AppData::GetInstance().Announce(Macro::LT(text, name), speaker);
}

}  // namespace game
