// A new play in which nothing happens of its own accord, for the rules of AppData one at a time.
#pragma once

#include "game/data/character.h"
#include "game/data/chip_model.h"
#include "game/data/event_data.h"
#include "game/data/item_data.h"
#include "game/save/s.h"
#include "game/shared/popup_message.h"
#include "game/state/app_data.h"
#include "game/state/town.h"
#include "game/town/map/game_map.h"
#include "library/app/forms/form_manager_base.h"
#include "tests/support/running_game.h"
#include "tests/support/sites.h"

namespace game {

class QuietTown : public GameTest {
protected:
    QuietTown() {
        NewGame();
        for (EventData* const event : EventData::autoEvents_) event->Kill();
        S::ImmigrantStop = 1;
        PopupMessage::ClearMessages();
    }

    // Ticks of the calendar alone: nobody walks.
    static void Pass(int32_t ticks = 1) {
        for (int32_t i = 0; i < ticks; ++i) App().ProgressTime(AppData::FRAME_TIME);
    }
    // The tick that reaches that hour.
    static void Reach(int32_t year, int32_t month, int32_t week, int32_t hour = 0) {
        HotelTime::SetTime(AppData::GetGameTime(year, month, week, hour) - 1);
        Pass();
    }

    // The types of the screens that are waiting, in the order in which the player sees them.
    std::vector<std::string> ReadScreens() {
        std::vector<std::string> names;
        for (Frames(2); !IsPlayOnTop(); Frames(2)) {
            names.push_back(TopName());
            library::FormManagerBase::GetInstance().Pop();
        }
        return names;
    }
};

}  // namespace game
