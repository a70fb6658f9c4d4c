#include "game/state/app_com.h"

#include "framework/core/boot/vf_main.h"
#include "game/save/s.h"
#include "game/save/save_manager.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "game/state/screens.h"

namespace game {

namespace {

bool CanSave() {
    const framework::VfMain* const program = framework::VfMain::GetInstance();
    return screens::IsTownWhole() && !(program && program->HasCrashed());
}

// What was built since the morning is not to be lost. Below a notice and in a raid the last autosave has to do.
void SaveOnEnding() {
    constexpr bool AUTOMATIC = true, RESERVED = true;
    SaveManager& saves = SaveManager::GetInstance();
    if (CanSave()) saves.SaveGame(AUTOMATIC, RESERVED);  // the program makes its last saves now
    else saves.CancelAutoSave();                         // one may wait for the notice to close
}

}  // namespace

void AppCom::OnEvent(const library::Id& event, int32_t value, const library::EventParams& /*params*/) {
    if (!S::Current()) return;
    if (event == EVT_BUILD_START) AppData::GetInstance().TouchGuide()->Remove(TouchGuide::ID_BUILD, value);
    if (event == EVT_EXIT) SaveOnEnding();
    if (event == EVT_HIDDEN && CanSave()) AppData::GetInstance().AutoSave();
    if (event == EVT_RESUME) S::WakeupNow = 1;
}

}  // namespace game
