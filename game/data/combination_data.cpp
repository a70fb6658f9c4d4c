/*
 * Decides how a neighbourhood effect becomes known and how it is worded. FLAG_INIT_FIND makes it
 * known from the start of a play and also keeps later state changes away from the handling in
 * FindableRow.
 */
#include "game/data/combination_data.h"

#include "framework/core/data/data_fields.h"
#include "game/data/chip_model.h"
#include "game/shared/macro.h"

namespace game {

const framework::DataFormat& CombinationData::GetFormat() {
    static const framework::DataFormat format{
        DATA_FIELDS(CombinationData, facilities_, aroundFacility_, landValueUp_, goodsPriceUp_, explain_, state_),
        "combinations.txt"};
    return format;
}

// Sets state_ directly, so a new game does not go through FindableRow::ChangeState.
void CombinationData::OnNewGame() { state_ = Check(FLAG_INIT_FIND) ? STATE_FINDED : STATE_UNFINDED; }

void CombinationData::ChangeState(int32_t state) {
    if (Check(FLAG_INIT_FIND)) state_ = state;  // it is no news
    else FindableRow::ChangeState(state);
}

std::string CombinationData::GetFacilityName(const IntList& facilities) {
    return ChipModel::Get(library::At(facilities, 0)).name_;
}

std::string CombinationData::GetEffectRange() const {
    return Check(FLAG_MUTUAL) ? Macro::LT("お互いに") : Macro::LT("<0>側の", GetFacilityName());
}

}  // namespace game
