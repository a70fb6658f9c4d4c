// A street with a name of its own, which forms where certain buildings stand together.
#pragma once

#include "game/data/row.h"

namespace game {

class ChipModel;

class SpecialtyTownData : public FindableRow<SpecialtyTownData> {
public:
    static constexpr int64_t FLAG_INIT_FIND = 1;

    int32_t landBonus_ = 0, chargeBonus_ = 0;  // percent
    IntList combination_;                      // see GetCombinationModel
    std::string explain_;

    bool appeard_ = false;  // it has formed, and was announced

    static const framework::DataFormat& GetFormat();
    void OnNewGame() override;

    int32_t GetCombinationModel(int32_t index) const;  // a land without paddies takes fields
    bool ContainsCombination(const ChipModel& model) const;
};

}  // namespace game
