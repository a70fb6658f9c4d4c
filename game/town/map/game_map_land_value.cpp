// What a building's neighbours add to the value of its land.
#include <algorithm>
#include <array>
#include <cstdlib>

#include "game/data/chip_model.h"
#include "game/shared/fukidashi.h"
#include "game/town/effects/my_effect.h"
#include "game/town/map/game_map.h"

namespace game {

namespace {

// What the first, the second … garden around a building adds; all further ones add the last.
constexpr std::array<int32_t, 8> GARDEN_LAND_PRICE = {5, 7, 6, 22, 10, 20, 6, 3};

// The sign only picks the picture, and the balloon carries the bare amount: a change of -12 shows
// the down picture with 12. A change of 0 would come out as a fall, so EndLandValue passes none
// on.
void ShowLandValueChange(Building& b, int32_t change) {
    constexpr int32_t BALLOON_TICKS = 25;
    const bool is_field = b.ModelId() == ChipModel::ID_FARM || b.ModelId() == ChipModel::ID_FIELD;
    const int32_t up = is_field ? Fukidashi::FARM_UP : Fukidashi::LANDVALUE_UP;
    const int32_t down = is_field ? Fukidashi::FARM_DOWN : Fukidashi::LANDVALUE_DOWN;
    b.SetFukidashi(change > 0 ? up : down, BALLOON_TICKS, 0, std::abs(change));
}

}  // namespace

int32_t GameMap::GetLandValueBonus(int32_t xi, int32_t yi, int32_t width, int32_t height) const {
    const library::Rect site(xi, yi, width, height);
    int32_t sum = 0;
    std::size_t gardens = 0;
    std::vector<const Building*> counted;  // a large neighbour counts once
    ForEachChip(WithRing(site), [&](const MapChip& chip) {
        // WithRing takes in the site as well as the cells around it, so the building's own cells
        // are given no model here and drop out below.
        const ChipModel* const model = site.Contains(chip.Xi(), chip.Yi()) ? nullptr : chip.Model();
        if (!model || (model->landValueEffect_ == 0 && !model->Check(ChipModel::FLAG_GARDEN))) return;
        // A building of one cell comes by only once and needs no look-up. A chip without a
        // building is added cell by cell, whatever size its model has.
        if (chip.Building() && model->sizeWidth_ * model->sizeHeight_ > 1) {
            if (std::ranges::find(counted, chip.Building()) != counted.end()) return;
            counted.push_back(chip.Building());
        }
        sum += model->GetLandValueEffect();
        if (model->Check(ChipModel::FLAG_LAND_BONUS)) {
            // This comes on top of the model's own effect. The index stops at the last entry while
            // the count runs on: three such neighbours add 5 + 7 + 6 = 18, and a ninth adds 3 as
            // the eighth did.
            sum += GARDEN_LAND_PRICE[std::min(gardens++, GARDEN_LAND_PRICE.size() - 1)];
        }
    });
    return sum;
}

void GameMap::UpdateLandValue() {
    for (Building* const b : AllBuildings()) {
        const library::Rect site = b->GetFootprint();
        const bool is_hall = b->ModelId() == ChipModel::ID_TOWN_HALL;
        b->landValueBonus_ = is_hall ? 0 : GetLandValueBonus(site.X, site.Y, site.Width, site.Height);
    }
}

// Takes the values that EndLandValue compares with, so it has to run before the town changes.
// Neither of the two calls UpdateLandValue; new bonuses must be worked out in between.
void GameMap::BeginLandValue() {
    beforeLandValues_.clear();
    for (Building* const b : AllBuildings()) beforeLandValues_.emplace_back(b, b->GetLandValue());
}

void GameMap::EndLandValue(bool ignoreDown, bool sparkles) {
    for (const auto& [b, before] : beforeLandValues_) {
        if (!b || !(b->IsFrequented() || b->ModelId() == ChipModel::ID_IMMIGRANT)) continue;
        const int32_t change = b->GetLandValue() - before;
        // With ignoreDown a fall stays silent, without balloon or sparkles.
        if (change == 0 || (change < 0 && ignoreDown)) continue;
        ShowLandValueChange(*b, change);
        const library::Point center = b->GetCenter();
        if (sparkles) MyEffect::AddKirakira(center.X, center.Y, 0);
    }
}

}  // namespace game
