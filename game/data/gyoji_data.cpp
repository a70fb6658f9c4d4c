/*
 * Adds up what the found rites give and words it for the player. GetBonus reads the lists that
 * GyojiEffectData::OnLoadAll builds, so those must exist first.
 */
#include "game/data/gyoji_data.h"

#include "framework/core/data/data_fields.h"
#include "game/data/gyoji_effect_data.h"
#include "game/save/save_data.h"
#include "game/shared/macro.h"

namespace game {

const framework::DataFormat& GyojiData::GetFormat() {
    static const framework::DataFormat format{
        DATA_FIELDS(GyojiData, ruby_, image_, month_, effectType_, effectAdd_, effectPer_, explain_, state_, findNo_),
        "gyoji.txt", framework::DataLoad::FieldOrder, SaveData::SAVEB_GYOJI, SAVED_FIELDS(GyojiData, state_, findNo_)};
    return format;
}

void GyojiData::OnNewGame() {
    if (Check(FLAG_INIT_FIND)) ChangeState(STATE_FINDED);
}

GyojiData::Bonus GyojiData::GetBonus(int32_t effectType) {
    // Flat amounts and percentages are summed apart and left for the caller to apply: found rites
    // of +5, +3 and +10% give add 8 and percent 10.
    Bonus bonus;
    for (const GyojiData* const rite : GyojiEffectData::Get(effectType).rites_) {
        if (rite->state_ == STATE_UNFINDED) continue;
        bonus.add += rite->effectAdd_;
        bonus.percent += rite->effectPer_;
    }
    return bonus;
}

GyojiEffectData& GyojiData::Effect() const { return GyojiEffectData::Get(effectType_); }

std::string GyojiData::GetValueText() const {
    // A flat amount takes precedence: 5 gives "5", while 0 with a percentage of 10 gives "10%".
    return effectAdd_ != 0 ? std::to_string(effectAdd_) : std::to_string(effectPer_) + "%";
}

std::string GyojiData::GetEffectText() const { return Macro::LT(Effect().effectName_) + " +" + GetValueText(); }

std::string GyojiData::GetEffectComment() const {
    // The tab separates the arguments: the name fills <0>, the value <1>.
    return Macro::LT("<0>が<co=0,0,255><1></co>アップします", Effect().effectName_ + "\t" + GetValueText());
}

}  // namespace game
