/*
 * Describes the table of named streets and tells which models make one up in the land being
 * played. GetCombinationModel adapts the listed model to the land, and ContainsCombination
 * compares through it, so the raw combination_ can differ from what counts.
 */
#include "game/data/specialty_town_data.h"

#include "framework/core/data/data_fields.h"
#include "game/data/area_data.h"
#include "game/data/chip_model.h"
#include "game/save/s.h"

namespace game {

const framework::DataFormat& SpecialtyTownData::GetFormat() {
    static const framework::DataFormat format{
        DATA_FIELDS(SpecialtyTownData, landBonus_, chargeBonus_, combination_, explain_, state_, appeard_),
        "specialty_towns.txt", framework::DataLoad::FieldOrder, SaveData::SAVEB_SPECIALTY_TOWNS,
        SAVED_FIELDS(SpecialtyTownData, state_, appeard_)};
    return format;
}

void SpecialtyTownData::OnNewGame() {
    if (Check(FLAG_INIT_FIND)) ChangeState(STATE_FINDED);
}

int32_t SpecialtyTownData::GetCombinationModel(int32_t index) const {
    const int32_t model = library::At(combination_, index);
    // Only a farm in the mountain land is exchanged, and only while S::Current() holds; there a
    // field matches and a farm does not.
    const bool is_dry = model == ChipModel::ID_FARM && S::Current() && S::Area == AreaData::ID_MOUNTAIN;
    return is_dry ? ChipModel::ID_FIELD : model;
}

bool SpecialtyTownData::ContainsCombination(const ChipModel& model) const {
    for (int32_t i = 0; i < std::ssize(combination_); ++i) {
        if (GetCombinationModel(i) == model.id_) return true;
    }
    return false;
}

}  // namespace game
