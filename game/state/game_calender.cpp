/*
 * Compares and prints times, and keeps the running clock in S::Gametime, so HotelTime holds no
 * state of its own.
 */
#include "game/state/game_calender.h"

#include <cstdio>
#include <tuple>

#include "game/battle/battle_info.h"
#include "game/save/s.h"
#include "game/state/app_data.h"

namespace game {

bool GameCalender::CheckTime(int32_t year, int32_t month, int32_t week, int32_t hour) const {
    // Tuples compare from the left, so a later year wins whatever the hour: 2/1/1 at 0 is past
    // 1/12/4 at 23.
    return std::tuple(Year(), Month(), Week(), Hour()) >= std::tuple(year, month, week, hour);
}

std::string GameCalender::ToString() const {
    char text[96];
    std::snprintf(text, sizeof text, "%d/%d/%d %02d:%02d:%02d.%03d", Year(), Month(), Week(), Hour(), Minute(),
                  Second(), Milisecond());
    return text;
}

int64_t HotelTime::Time() { return S::Gametime; }
void HotelTime::SetTime(int64_t time) { S::Gametime = time; }

bool HotelTime::IsDaytime() {
    constexpr int32_t FULL_BRIGHTNESS = 100;
    const BattleInfo* const raid = AppData::GetInstance().battleInfo_.get();
    // Even in a night raid it counts as day while the map's brightness is 100 or more.
    return !raid || !raid->IsNight() || S::MapBrightness >= FULL_BRIGHTNESS;
}

}  // namespace game
