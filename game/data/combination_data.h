// Facilities that help or hurt each other as neighbours. What the player knows of them is not saved: the map finds
// them again.
#pragma once

#include "game/data/row.h"

namespace game {

class CombinationData : public FindableRow<CombinationData> {
public:
    static constexpr int64_t FLAG_INIT_FIND = 1;
    static constexpr int64_t FLAG_MUTUAL = 2;  // it works on both sides

    IntList facilities_;        // models that it works on; the first one names it
    IntList aroundFacility_;    // models that bring it about
    int32_t landValueUp_ = 0;   // percent
    int32_t goodsPriceUp_ = 0;  // percent
    std::string explain_;

    static const framework::DataFormat& GetFormat();
    void OnNewGame() override;
    void ChangeState(int32_t state);

    std::string GetFacilityName() const { return GetFacilityName(facilities_); }
    static std::string GetFacilityName(const IntList& facilities);
    std::string GetEffectRange() const;  // whom it works on, in words
    bool IsGood() const { return landValueUp_ + goodsPriceUp_ >= 0; }
};

}  // namespace game
