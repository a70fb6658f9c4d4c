/*
 * Tells whether a building on a site would complete a known specialty street. The constructor
 * collects the partners that each such street needs besides the model and marks the cells around
 * every place that has them all. Complete then tests the site against these marks, and after that
 * the surroundings of the site itself.
 */
#include "game/town/map/street_places.h"

#include <algorithm>

#include "game/data/chip_model.h"
#include "game/data/specialty_town_data.h"
#include "game/town/map/game_map.h"
#include "game/town/map/map_chip.h"

namespace game {

using library::Rect;

StreetPlaces::StreetPlaces(const GameMap& map, const ChipModel& model, const Rect& lifted)
    : map_(map), lifted_(lifted), near_(map.Height(), map.Width()) {
    for (const SpecialtyTownData* const street : model.relativeSpecialtyTowns_) {
        if (street->state_ == SpecialtyTownData::STATE_UNFINDED || !street->ContainsCombination(model)) continue;
        std::vector<int32_t> partners;
        for (int32_t i = 0; i < std::ssize(street->combination_); ++i)
            partners.push_back(street->GetCombinationModel(i));
        // Takes out a single entry: for model 5, {5, 5, 8} becomes {5, 8}, so another 5 is still
        // needed. It relies on ContainsCombination having found the model, since the end iterator
        // must not be erased.
        partners.erase(std::ranges::find(partners, model.id_));
        partners_.push_back(std::move(partners));
    }
    if (partners_.empty()) return;
    map.ForEachChip(map.Lot.Range(), [&](const MapChip& chip) {
        if (!map.CheckLot(chip.Xi(), chip.Yi())) return;
        const bool is_lifted = lifted_.Contains(chip.Xi(), chip.Yi());
        // A lifted cell stands for itself alone, because the building whose footprint it belongs
        // to will be gone.
        const Rect around = GameMap::WithRing(is_lifted ? Rect(chip.Xi(), chip.Yi(), 1, 1) : chip.GetFootprint());
        if (!HasPartners(around)) return;
        map.ForEachChip(around, [&](const MapChip& cell) { near_[cell.Yi()][cell.Xi()] = 1; });
    });
}

bool StreetPlaces::Complete(const Rect& site) const {
    if (partners_.empty()) return false;
    bool is_near = false;
    map_.ForEachChip(site, [&](const MapChip& cell) { is_near |= near_[cell.Yi()][cell.Xi()] != 0; });
    return is_near || HasPartners(GameMap::WithRing(site));
}

bool StreetPlaces::HasPartners(const Rect& cells) const {
    std::vector<int32_t> models;
    map_.ForEachChip(cells, [&](const MapChip& chip) {
        const ChipModel* const model = chip.Model();
        if (!model || model->relativeSpecialtyTowns_.empty() || lifted_.Contains(chip.Xi(), chip.Yi())) return;
        if (map_.CheckLot(chip.Xi(), chip.Yi())) models.push_back(model->id_);
    });
    return !models.empty() && std::ranges::any_of(partners_, [&](const std::vector<int32_t>& partners) {
        // Repeated partners count: {5, 5, 8} needs model 5 on at least two cells and model 8 on
        // one.
        return std::ranges::all_of(
            partners, [&](int32_t id) { return std::ranges::count(models, id) >= std::ranges::count(partners, id); });
    });
}

}  // namespace game
