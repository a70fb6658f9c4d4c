/*
 * GetInstance creates its pad through Types on the first call and returns that same one
 * afterwards; SaveSetting writes the pulled state as "1" or "0".
 */
#include "framework/ui/vf_game_pad.h"

#include "framework/core/types.h"
#include "library/io/player_prefs.h"

namespace framework {

VfGamePad& VfGamePad::GetInstance() {
    static const std::shared_ptr<VfGamePad> pad = Types::GamePad.Create();
    return *pad;
}

KeyModes VfGamePad::GetKeyMode() const {
    return FullPad && style_ == Styles::Full ? KeyModes::Keyboard : KeyModes::None;
}

void VfGamePad::SaveSetting() const {
    library::PlayerPrefs::SetString("@GAMEPAD_SETTING", pullFullPad_ ? "1" : "0");
    library::PlayerPrefs::Save();
}

}  // namespace framework
