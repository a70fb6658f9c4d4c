// A kind of value that rites raise.
#pragma once

#include "game/data/row.h"

namespace game {

class GyojiData;

class GyojiEffectData : public Row<GyojiEffectData> {
public:
    enum : int32_t { ID_LANDVALUE, ID_PRICE, ID_QUALITY, ID_CHARA_VIT, ID_CHARA_INT, ID_CHARA_DEX, ID_CHARA_SENSE };

    static constexpr int64_t FLAG_INIT_FIND = 1;

    std::string effectName_;
    std::string text_;

    std::vector<GyojiData*> rites_;  // that raise it

    static const framework::DataFormat& GetFormat();
    static void OnLoadAll();
};

}  // namespace game
