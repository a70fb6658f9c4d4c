#include "game/data/gyoji_effect_data.h"

#include "framework/core/data/data_fields.h"

namespace game {

const framework::DataFormat& GyojiEffectData::GetFormat() {
    static const framework::DataFormat format{DATA_FIELDS(GyojiEffectData, effectName_, text_), "gyoji_effect.txt"};
    return format;
}

}  // namespace game
