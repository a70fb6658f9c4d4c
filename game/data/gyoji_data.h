// An annual rite. Once the town has held it, it raises one kind of value for good.
#pragma once

#include "game/data/row.h"

namespace game {

class GyojiEffectData;

class GyojiData : public FindableRow<GyojiData> {
public:
    static constexpr int64_t FLAG_INIT_FIND = 1;
    static constexpr int64_t FLAG_REMOVE = 2;

    // What the rites that were found add up to.
    struct Bonus {
        int32_t add = 0, percent = 0;
    };

    std::string ruby_;   // how its name is read
    int32_t image_ = 0;  // a frame of R::Gyoji::Bg
    int32_t month_ = 0;
    int32_t effectType_ = 0;  // a row of GyojiEffectData
    int32_t effectAdd_ = 0, effectPer_ = 0;
    std::string explain_;

    int32_t findNo_ = 0;  // in the order of being found

    static const framework::DataFormat& GetFormat();
    void OnNewGame() override;

    static Bonus GetBonus(int32_t effectType);
    GyojiEffectData& Effect() const;

    // In the player's language.
    std::string GetValueText() const;
    std::string GetEffectText() const;
    std::string GetEffectComment() const;
};

}  // namespace game
