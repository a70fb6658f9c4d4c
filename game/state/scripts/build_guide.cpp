// The hint that leads the player to a specialty street.
#include <algorithm>
#include <functional>

#include "game/data/chip_model.h"
#include "game/data/specialty_town_data.h"
#include "game/shared/macro.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "game/state/chance.h"
#include "game/state/scripts/custom_formula.h"
#include "game/town/buildings/building.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"
#include "game/town/map/street_places.h"

namespace game {

namespace {

std::vector<int32_t> GetStreetModels(const SpecialtyTownData& street) {
    std::vector<int32_t> models;
    for (std::size_t i = 0; i < street.combination_.size(); ++i) {
        models.push_back(street.GetCombinationModel(static_cast<int32_t>(i)));
    }
    return models;
}

int32_t CountBuilt(int32_t model) { return AppData::GetInstance().Map().BuildingsOf(model).size(); }

bool IsFormed(const SpecialtyTownData& street) {
    return std::ranges::any_of(AppData::GetInstance().Map().AllBuildings(), [&](const Building* b) {
        return (b->specialtyTownBits_ >> (street.id_ & 31) & 1) != 0;
    });
}

// One that lacks a single kind of building comes first. 0: it cannot be made yet.
int32_t WeighStreet(const SpecialtyTownData& street) {
    const std::vector<int32_t> models = GetStreetModels(street);
    if (street.state_ != SpecialtyTownData::STATE_FINDED || models.empty()) return 0;
    if (!std::ranges::all_of(models, [](int32_t id) { return ChipModel::Get(id).IsBuildPossible(); })) return 0;

    const auto present = std::ranges::count_if(models, CountBuilt);
    const int32_t weight = present == 2 ? 100 : present == 1 ? 50 : 10;
    return IsFormed(street) ? weight / 2 : weight;
}

// One more of them, built there, would complete the street.
bool HasPlace(int32_t id) {
    const ChipModel& model = ChipModel::Get(id);
    const GameMap& map = AppData::GetInstance().Map();
    const StreetPlaces streets(map, model);
    const library::Size size = model.GetSize(model.frame_);
    const auto is_free = [&](const library::Rect& site) {
        bool is_free = true;
        map.ForEachChip(site, [&](const MapChip& chip) {
            is_free &= map.CheckLot(chip.Xi(), chip.Yi()) && !chip.Building() && !chip.Check(ChipModel::FLAG_ROAD);
        });
        return is_free;
    };
    bool has_place = false;
    map.ForEachChip(map.Lot.Range(), [&](const MapChip& chip) {
        const library::Rect site(chip.Xi(), chip.Yi(), size.Width, size.Height);
        has_place = has_place || (streets.Complete(site) && is_free(site));
    });
    return has_place;
}

// One that the town lacks, or else one that has a place, and of these rather one of which there are few.
int32_t ChooseModel(const SpecialtyTownData& street) {
    std::vector<int32_t> models = GetStreetModels(street);
    if (!std::ranges::all_of(models, CountBuilt)) std::erase_if(models, CountBuilt);
    else if (std::ranges::any_of(models, HasPlace)) std::erase_if(models, std::not_fn(HasPlace));
    const int32_t most = CountBuilt(std::ranges::max(models, {}, CountBuilt));
    return *PickByWeight(
        models, [&](int32_t id) { return most < 1 ? 100 : std::max(1, (most - CountBuilt(id)) * 100 / most); });
}

}  // namespace

void CustomFormula::SetBuildGuide() {
    const auto streets = SpecialtyTownData::Select([](const SpecialtyTownData& row) { return WeighStreet(row) > 0; });
    const auto* const street = PickBest(streets, [](const SpecialtyTownData* row) { return WeighStreet(*row); });
    if (!street) return;
    AppData& app = AppData::GetInstance();
    const ChipModel& model = ChipModel::Get(ChooseModel(**street));
    std::string names = model.name_;
    for (const int32_t id : GetStreetModels(**street))
        if (id != model.id_) names += "\t" + ChipModel::Get(id).name_;
    names += "\t" + (*street)->name_;
    // The town may have one already, too far from the others.
    const bool has_one = CountBuilt(model.id_) > 0;
    if (has_one && !HasPlace(model.id_)) {
        if (!IsFormed(**street)) app.Announce(Macro::LT("<1>、<2>、<0>を配置換えで並べると、『<3>』ができます", names));
        return;
    }
    app.TouchGuide()->Add(TouchGuide::ID_BUILD, {model.id_});
    app.Announce(Macro::LT(has_one ? "<1>と<2>の隣に<0>をもう一軒建てると、『<3>』ができます"
                                   : "<1>と<2>の隣に<0>を建てると、『<3>』ができます",
                           names));
}

}  // namespace game
