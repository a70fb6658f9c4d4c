// What all games have in common: settings, scores, and what the online service keeps on the device. The game derives
// its own from it:
//
//     class SystemData : public VfSystemData { … };
//     SAVEI_QUALITY = VfSystemData::Int(1);  // at the start of the program
//     VfSystemData::Current()->ints()[SAVEI_QUALITY]
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <utility>

#include "framework/core/save/save_data_base.h"

namespace framework {

class VfSystemData : public SaveDataBase {
public:
    static constexpr int32_t SYSBIN_VELMO_SERVICE = 0;
    static constexpr int32_t SYSBIN_END = 1;
    static constexpr int32_t SERIALIZE_CODE = 0;

    VfSystemData();

    static int32_t Int(int32_t value) { return slots_.Int(value); }
    static int32_t Long(int64_t value) { return slots_.Long(value); }
    static int32_t String(std::string value) { return slots_.String(std::move(value)); }
    static int32_t Binary() { return slots_.Binary(); }

    static VfSystemData* Current() { return current_; }  // null: none is loaded
    static void SetCurrent(VfSystemData* data) { current_ = data; }

    library::XInt Version;  // of the newest program that has written it
    library::XInt Flag, Dlcnt;
    library::XInt BgmLevel{3}, SeLevel{3};
    library::XInt RegistWait;  // starts until the server is told of one
    library::XInt SaveDate, OpenHighspeed, PadMode, RestorationData;
    library::XInt MigrationState{-1};
    library::XInt Interstitial;
    library::XInt LastSaveSlot{-1};  // of the game that was begun or loaded last
    library::XLong PlayScore, NetPlayScore, MoneyHighScore, NetMoneyHighScore;
    std::optional<library::XString> PlayScoreName, MoneyHighScoreName;
    std::optional<library::XString> SaveName, SaveMoney, Error, TimeZone, MigrationCode, RankPlayScore,
        RankPlayScoreOld;

protected:
    void OnInnerSerialize(library::OutputStream& stream) override;
    void OnInnerDeserialize(library::InputStream& stream) override;

private:
    static inline SaveSlots slots_;
    static inline VfSystemData* current_ = nullptr;
};

}  // namespace framework
