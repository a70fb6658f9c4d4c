// What a building earns and is worth. Percentages of its charge compound; those of its land value are added up first.
#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/combination_data.h"
#include "game/data/gyoji_data.h"
#include "game/data/gyoji_effect_data.h"
#include "game/data/specialty_town_data.h"
#include "game/people/human.h"
#include "game/town/map/game_map.h"
#include "library/types/graph.h"

namespace game {

namespace {

// Works out charge, points, quality and land value afresh at each call from the model's base,
// raised by the level and, for some of them, by combinations, rites and streets. The land value
// also feeds the quality and the immigrant fee, so a change to it moves both. Combinations and
// streets come from lists that UpdateCombinations and RegistSpecialtyTown fill, so the results are
// complete only after those have run.
constexpr int32_t LAND_VALUE_PER_QUALITY = 10;
constexpr int32_t IMMIGRANT_FEE_PER_LAND_VALUE = 12;
constexpr int32_t NEUTRAL_AFFINITY = 2;

// What levels add to a value: so much each, and a share that grows evenly up to the highest level.
struct Growth {
    int32_t perLevel, percentAtTop;
};
// A base charge of 100 at level 9 of 9 gives 100 + 20% = 120, and 2 × 8 = 16 on top: 136.
constexpr Growth CHARGE_GROWTH{2, 20}, POINTS_GROWTH{1, 100}, QUALITY_GROWTH{5, 20};
constexpr int32_t LAND_PERCENT_AT_TOP = 150;

// The division drops the fraction, so small values may gain nothing: 9 raised by 10% stays 9.
int32_t Raised(int32_t value, int32_t percent) { return value + value * percent / 100; }

int32_t LevelPercent(const Building& b, int32_t percentAtTop) {
    return b.Model()->HasLevel() ? library::Graph::Easing(0, percentAtTop, b.GetLevelMax() - 1, b.level_ - 1, 0) : 0;
}

// The share is taken of the base alone; the fixed part comes after it and is not raised.
int32_t WithLevel(const Building& b, int32_t value, Growth growth) {
    if (!b.Model()->HasLevel()) return value;
    return Raised(value, LevelPercent(b, growth.percentAtTop)) + growth.perLevel * (b.level_ - 1);
}

// Here the fixed part comes first and is raised too: 100 with 10 and 10% gives 110 + 11 = 121.
int32_t WithRites(int32_t value, int32_t effect) {
    const GyojiData::Bonus bonus = GyojiData::GetBonus(effect);
    return Raised(value + bonus.add, bonus.percent);
}

template <class Visit>
void ForEachCombination(const Building& b, Visit visit) {
    for (int32_t id = 0; id < std::ssize(b.combinations_); ++id) {
        if (b.combinations_[id] > 0) visit(CombinationData::Get(id));
    }
}

}  // namespace

int32_t Building::GetCharge() const {
    int32_t charge = WithLevel(*this, Model()->GetCharge(), CHARGE_GROWTH);
    ForEachCombination(*this, [&](const CombinationData& row) { charge = Raised(charge, row.goodsPriceUp_); });
    // The order counts. The fixed part of the rites is raised by the streets below, but not by the
    // combinations above.
    charge = WithRites(charge, GyojiEffectData::ID_PRICE);
    for (const int32_t street : specialtyTowns_) charge = Raised(charge, SpecialtyTownData::Get(street).chargeBonus_);
    return charge;
}

int32_t Building::GetTotalCharge(int32_t& min, int32_t& max) const {
    min = Model()->chargeBase_ + Model()->chargeBaseUp_;
    return max = GetCharge();
}

int32_t Building::GetPoints() const { return WithLevel(*this, Model()->GetPoints(), POINTS_GROWTH); }

int32_t Building::GetTotalPoints(int32_t& min, int32_t& max) const {
    min = Model()->pointsBase_ + Model()->pointsBaseUp_;
    return max = GetPoints();
}

int32_t Building::GetQuality() const {
    // A land value below the base takes quality away. Fractions are dropped: 57 above the base
    // gives 5.
    const int32_t address = (GetLandValue() - ChipModel::BASE_LANDVALUE) / LAND_VALUE_PER_QUALITY;
    return WithRites(WithLevel(*this, Model()->GetQuality(), QUALITY_GROWTH) + address, GyojiEffectData::ID_QUALITY);
}

int32_t Building::GetLandValue() const {
    const auto rites = Map()->IsSetuped ? GyojiData::GetBonus(GyojiEffectData::ID_LANDVALUE) : GyojiData::Bonus();
    int32_t percent = rites.percent;
    ForEachCombination(*this, [&](const CombinationData& row) { percent += row.landValueUp_; });
    for (const int32_t street : specialtyTowns_) percent += SpecialtyTownData::Get(street).landBonus_;

    auto value = static_cast<float>(Model()->GetLandValue());
    // The level's share is of the base alone, the percentages below of the whole. A base of 100 at
    // the top level, 10 from neighbours and 20% in sum give 250 + 10 = 260, then 312.
    value += value * static_cast<float>(LevelPercent(*this, LAND_PERCENT_AT_TOP)) / 100;
    value += static_cast<float>(landValueBonus_);
    value += static_cast<float>(rites.add);
    return library::ToInt(value + value * static_cast<float>(percent) / 100 + 0.5f);
}

int32_t Building::GetImmigrantFee() const { return GetLandValue() * IMMIGRANT_FEE_PER_LAND_VALUE; }
int32_t Building::GetUpkeep() const { return Model()->upkeep_; }
int32_t Building::GetDestructCost() const { return Model()->removal_; }

int32_t Building::GetAffinityRank(int32_t customerZone) const { return Model()->GetAffinityRank(customerZone); }

int32_t Building::GetAffinityRank(const Human& h) const {
    if (h.type_ == Human::TYPE_TOWN_SHIKIGAMI) return NEUTRAL_AFFINITY;
    return GetAffinityRank(library::Deref(h.GetCharacter()).customerZone_);
}

int32_t Building::GetAffinityBonus(const Human& h) const {
    return library::At(ChipModel::AFFINITY_BONUS_RATIO, GetAffinityRank(h));
}

}  // namespace game
