/*
 * Compares the land value of buildings before and after a change of the town, and puts a balloon
 * with the difference over those it matters to. Note has to run before the change and ShowChanges
 * after it. Showing uses up the notes, so a second call without a new Note does nothing.
 */
#include "game/forms/play/building/land_value_watch.h"

#include <cstdlib>
#include <utility>

#include "game/data/chip_model.h"
#include "game/forms/parts/fukidashi.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

constexpr int32_t LAND_BALLOON_TICKS = 25;

bool CaresForLandValue(const Building& building) {
    return building.ModelId() == ChipModel::ID_IMMIGRANT ||
           building.Check(ChipModel::FLAG_INN | ChipModel::FLAG_HOUSE | ChipModel::FLAG_WORKSHOP |
                          ChipModel::FLAG_VISIT);
}

int32_t ChooseLandBalloon(const Building& building, bool is_up) {
    if (building.ModelId() == ChipModel::ID_FARM || building.ModelId() == ChipModel::ID_FIELD)
        return is_up ? Fukidashi::FARM_UP : Fukidashi::FARM_DOWN;
    return is_up ? Fukidashi::LANDVALUE_UP : Fukidashi::LANDVALUE_DOWN;
}

}  // namespace

void LandValueWatch::Note(const GameMap& map) {
    before_.clear();
    for (Building* building : map.AllBuildings()) before_.push_back({building, building->GetLandValue()});
}

void LandValueWatch::ShowChanges() {
    // The list is emptied before the loop begins. Buildings that came after Note have no entry and
    // get no balloon.
    for (const auto& [building, value] : std::exchange(before_, {})) {
        if (!building || !CaresForLandValue(*building)) continue;
        const int32_t gain = building->GetLandValue() - value;
        if (gain == 0) continue;
        // The direction is in the kind of balloon, the amount goes without its sign: from 100 to
        // 85 the gain is -15, shown as a fall of 15.
        building->SetFukidashi(ChooseLandBalloon(*building, gain > 0), LAND_BALLOON_TICKS, 0, std::abs(gain));
    }
}

}  // namespace game
