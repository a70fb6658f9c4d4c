#include "game/state/app_com.h"

#include "game/save/s.h"
#include "game/save/save_manager.h"
#include "game/shared/touch_guide.h"
#include "game/state/app_data.h"
#include "library/app/dialog.h"

namespace game {

namespace {

// Amid a raid or a notice the last save has to do.
void SaveOnEnding() {
    constexpr bool AUTOMATIC = true, RESERVED = true;
    SaveManager& saves = SaveManager::GetInstance();
    if (AppData::GetInstance().CanSave()) saves.SaveGame(AUTOMATIC, RESERVED);  // the program makes its last saves now
    else saves.CancelAutoSave();
}

// A device may end a hidden program at any moment.
void SaveOnHiding() {
    if (AppData& app = AppData::GetInstance(); app.CanSave()) app.SaveAtOnce();
    SaveManager::GetInstance().HasKeptAutoSave();
}

}  // namespace

bool AppCom::MayEnd() {
    using library::Dialog;
    if (!S::Current()) return true;
    if (AppData& app = AppData::GetInstance(); app.CanSave()) app.SaveAtOnce();
    if (SaveManager::GetInstance().HasKeptAutoSave()) return true;

    Dialog dialog(Dialog::DIALOG_YESNO, "確認");
    dialog.SetText("都をセーブできませんでした。<br>それでも終了しますか？");
    dialog.SetFocus(Dialog::BUTTON_NO);
    return dialog.ShowSelection() != Dialog::BUTTON_NO;
}

void AppCom::OnEvent(const library::Id& event, int32_t value, const library::EventParams& /*params*/) {
    if (!S::Current()) return;
    if (event == EVT_BUILD_START) AppData::GetInstance().TouchGuide()->Remove(TouchGuide::ID_BUILD, value);
    if (event == EVT_EXIT) SaveOnEnding();
    if (event == EVT_HIDDEN) SaveOnHiding();
    if (event == EVT_RESUME) S::WakeupNow = 1;
}

}  // namespace game
