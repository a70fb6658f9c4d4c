// What the town asks of the play screen. It also runs without one, while it is made or loaded.
#pragma once

#include "game/forms/play/game_form.h"
#include "game/state/app_data.h"

namespace game {

inline GameForm* FindPlayScreen() { return AppData::GetInstance().frmGame_.get(); }

inline bool IsPlayScreenIn(const GameForm::Setting& state) {
    const GameForm* const screen = FindPlayScreen();
    return screen && screen->state_ == state;
}

}  // namespace game
