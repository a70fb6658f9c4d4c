#include "game/state/app_com.h"

#include "game/save/s.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "game/town/play_screen.h"

namespace game {

namespace {

// What was built since the morning is not to be lost. Under a notice or in a raid the last autosave has to do.
void SaveOnLeaving(AppData& apdat) {
    const GameForm* const play = FindPlayScreen();
    if (play && apdat.IsTopForm(play) && !apdat.IsBattleScene()) apdat.AutoSave();
}

}  // namespace

void AppCom::OnEvent(const library::Id& event, int32_t value, const library::EventParams& /*params*/) {
    if (!S::Current()) return;
    if (event == EVT_BUILD_START) AppData::GetInstance().TouchGuide()->Remove(TouchGuide::ID_BUILD, value);
    if (event == EVT_EXIT || event == EVT_HIDDEN) SaveOnLeaving(AppData::GetInstance());
    if (event == EVT_RESUME) S::WakeupNow = 1;
}

}  // namespace game
