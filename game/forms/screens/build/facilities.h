// What several screens say about buildings, or do to them.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/shared/macro.h"
#include "library/types/geometry/rect.h"

namespace library {
class Graphics;
class Seb;
}  // namespace library

namespace game {

class Building;
class ChipModel;

// The player's own: those of these models that stand are listed as facilities.
bool IsListedFacility(const ChipModel& model);
bool TakesGuests(const ChipModel& model);            // who pay, and like it more or less
void SortByKind(std::vector<Building*>& buildings);  // and within a kind by their numbers

// Over a column or a page of what has been built. The Japanese is the word of the build menu, but its translation is a
// command ("Build"): other languages get that of `otherwise`.
inline std::string_view GetBuiltHeading(std::string_view otherwise) { return Macro::Jp() ? "建築" : otherwise; }

// What a visit costs: "120文", or "80～120文". Of a building or of a model.
template <class Facility>
std::string GetChargeText(const Facility& facility) {
    int32_t min = 0, max = 0;
    facility.GetTotalCharge(min, max);
    return (min == max ? "" : Macro::Comma(min) + (Macro::Jp() ? "～" : "-")) + Macro::YEN(max);
}

void DrawProfit(library::Graphics& g, int64_t profit, int32_t right, int32_t y, int32_t room);  // a loss is red

// The picture of an event, hanging from its top centre, with a frame in it. Returns the room inside that frame.
library::Rect DrawStage(library::Graphics& g, int32_t center, int32_t top, library::Seb& crowd, int32_t crowdFrame,
                        library::Seb& frame, int32_t frameFrame);

// Pays, and the work begins. `announcement` is for the ticker and has the building's name as its "<0>"; empty: none.
void StartUpgrade(Building& building, int64_t cost, std::string_view announcement = {});
void StartRenovation(Building& building);  // at its own cost, and it is announced
std::string AskRenovation(const Building& building);
bool IsResearchFull();  // renovations take the same places

}  // namespace game
