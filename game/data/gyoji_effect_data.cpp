/*
 * Gives each kind of effect the list of its rites, which GyojiData::GetBonus sums up.
 */
#include "game/data/gyoji_effect_data.h"

#include "framework/core/data/data_fields.h"
#include "game/data/gyoji_data.h"

namespace game {

const framework::DataFormat& GyojiEffectData::GetFormat() {
    static const framework::DataFormat format{DATA_FIELDS(GyojiEffectData, effectName_, text_), "gyoji_effect.txt"};
    return format;
}

void GyojiEffectData::OnLoadAll() {
    for (GyojiEffectData* const effect : data()) {
        // Needs the rows of GyojiData loaded. Rites not yet found are listed too; GetBonus skips
        // them.
        effect->rites_ = GyojiData::Select([&](const GyojiData& rite) { return rite.effectType_ == effect->id_; });
    }
}

}  // namespace game
