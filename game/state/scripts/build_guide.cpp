// The hint that leads the player to a specialty street.
#include <algorithm>

#include "game/data/chip_model.h"
#include "game/data/specialty_town_data.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "game/state/chance.h"
#include "game/state/scripts/custom_formula.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

// Chooses a building for the player to put up and hands it to the touch guide. SetBuildGuide gives
// each specialty street a weight from the models in its combination that already stand, drops
// those that weigh 0 and takes the best. ChooseModel then draws one model of that street by
// chance. Nothing is stored in between, so every call judges the town as it stands.
std::vector<int32_t> GetStreetModels(const SpecialtyTownData& street) {
    std::vector<int32_t> models;
    for (std::size_t i = 0; i < street.combination_.size(); ++i) {
        models.push_back(street.GetCombinationModel(static_cast<int32_t>(i)));
    }
    return models;
}

int32_t CountBuilt(int32_t model) { return AppData::GetInstance().Map().BuildingsOf(model).size(); }

// One that lacks a single kind of building comes first. 0: it cannot be made yet.
int32_t WeighStreet(const SpecialtyTownData& street) {
    const std::vector<int32_t> models = GetStreetModels(street);
    if (street.state_ != SpecialtyTownData::STATE_FINDED || models.empty()) return 0;
    if (!std::ranges::all_of(models, [](int32_t id) { return ChipModel::Get(id).IsBuildPossible(); })) return 0;

    const auto present = std::ranges::count_if(models, CountBuilt);
    // Two models present give 100, one gives 50, and every other count, none included, gives 10. A
    // street already formed is halved below, to 5 at least, so it stays eligible.
    const int32_t weight = present == 2 ? 100 : present == 1 ? 50 : 10;
    const bool is_formed = std::ranges::any_of(AppData::GetInstance().Map().AllBuildings(), [&](const Building* b) {
        return (b->specialtyTownBits_ >> (street.id_ & 31) & 1) != 0;
    });
    return is_formed ? weight / 2 : weight;
}

// One that the town lacks, or else rather one of which it has few.
int32_t ChooseModel(const SpecialtyTownData& street) {
    std::vector<int32_t> models = GetStreetModels(street);
    if (!std::ranges::all_of(models, CountBuilt)) std::erase_if(models, CountBuilt);
    const int32_t most = CountBuilt(std::ranges::max(models, {}, CountBuilt));
    // With counts 4 and 1, most is 4: the first weighs 1, raised from 0 so it can still be drawn,
    // the second 3 * 100 / 4 = 75. When only missing models remain, most is 0 and the first case
    // avoids dividing by it.
    return *PickByWeight(
        models, [&](int32_t id) { return most < 1 ? 100 : std::max(1, (most - CountBuilt(id)) * 100 / most); });
}

}  // namespace

void CustomFormula::SetBuildGuide() {
    const auto streets = SpecialtyTownData::Select([](const SpecialtyTownData& row) { return WeighStreet(row) > 0; });
    const auto* const street = PickBest(streets, [](const SpecialtyTownData* row) { return WeighStreet(*row); });
    if (street) AppData::GetInstance().TouchGuide()->Add(TouchGuide::ID_BUILD, {ChooseModel(**street)});
}

}  // namespace game
