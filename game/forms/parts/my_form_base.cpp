/*
 * Gives the game's forms their common ground: access to the shared game objects, dialogs, and the
 * reading and writing of settings by a value type. Init fetches the shared objects and has to run
 * before SetTouchValue, which uses apdat_ and formMan_. Each Push with a text builds a SubForm and
 * hands it to the framework's own Push. A changed setting is stored first and then put into
 * effect, since ApplyVolumes reads the levels back from the save.
 */
#include "game/forms/parts/my_form_base.h"

#include <string>
#include <utility>

#include "framework/core/forms/form_manager.h"
#include "framework/ui/view/surface_manager.h"
#include "framework/ui/view/touch_effect_manager.h"
#include "game/forms/parts/game_pad.h"
#include "game/forms/parts/game_view.h"
#include "game/forms/play/game_form.h"
#include "game/forms/screens/sub_form.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "library/app/canvas.h"
#include "library/io/config.h"
#include "library/media/sound_base.h"
#include "library/media/sound_player.h"

namespace game {

using framework::SurfaceManager;
using library::Config;

namespace {

constexpr int32_t AUTO_ROTATION = -1;  // as a touch value; 0 holds the screen

// The volume grows by 51 a level, so level 3 gives 153. Level 0 also mutes the channel, and any
// other level lifts the mute again.
void SetVolumeLevel(int32_t channel, int32_t level) {
    library::SoundPlayer& player = library::SoundPlayer::GetInstance();
    player.SetVolume(channel, level * MyFormBase::VOLUME_PER_LEVEL);
    player.SetMute(channel, level == 0);
}

// True: the level was another one.
bool ChangeVolumeLevel(const S::System::Int& setting, int32_t level) {
    // An unchanged level ends here, without touching the player, and the result keeps
    // SetTouchValue from playing its sample.
    if (setting == level) return false;
    setting = level;
    MyFormBase::ApplyVolumes();
    return true;
}

void ChangeRotation(bool is_automatic) {
    if (Config::ADMOB_ENABLE) return;  // advertisements cannot turn
    SurfaceManager::SetAutoRotation(is_automatic);
    // The check follows the new mode at once, if there is a surface manager yet; the pointer may
    // be null.
    if (auto* const surfaces = library::Canvas::GetInstance().GetSurfaceManager()) surfaces->CheckScreenRotation(true);
}

// Only builds with Config::PRINT throw. In others an unknown type passes silently: the getter
// answers 0 and the setter changes nothing.
void RefuseTouchValue(const std::string& method, int32_t type) {
    if (Config::PRINT) {
        throw library::ArgumentError(method + "() : not found value type (" + std::to_string(type) + ")");
    }
}

}  // namespace

bool MyFormBase::Init() {
    apdat_ = &AppData::GetInstance();
    formMan_ = &framework::FormManager::GetInstance();
    view_ = &GameView::GetInstance();
    pad_ = &GamePad::GetInstance();
    // YES is 0, so the result must start from a value of its own for a form that closes without a
    // choice to be told from a yes.
    result_ = NO_ANSWER;
    GetCanvas().DecideKeyState();  // the key that opened the form is not meant for it
    framework::TouchEffectManager::GetInstance().RemoveSurface(*view_);
    return true;
}

bool MyFormBase::Finish() {
    // The pointer is null until Init has run.
    if (view_) framework::TouchEffectManager::GetInstance().RemoveSurface(*view_);
    return true;
}

// The addresses of a build without servers lie in the domain that is reserved for none.
bool MyFormBase::HasSite() {
    return !Config::URL_SITE.empty() && Config::URL_SITE.find(".invalid") == std::string::npos;
}

// --- Questions ----------------------------------------------------------------------------------------------

bool MyFormBase::Push(std::string_view text, OnDialogResultDelegate onDialogResult) {
    // The text is copied, so the caller's view need not outlive the call. Unlike a question, a
    // message leaves dialog_ alone, and Sub still gives the last question.
    const SubForm::Ptr message = SubForm::MakeDialog(std::string(text));
    return onDialogResult ? Push(message, std::move(onDialogResult)) : Push(message);
}

bool MyFormBase::Push(std::string_view text, std::string_view cmds, OnDialogResultDelegate onDialogResult) {
    // Preselects button 0, which is YES when the buttons are YES_NO.
    return Push(text, cmds, 0, std::move(onDialogResult));
}

bool MyFormBase::Push(std::string_view text, std::string_view cmds, int32_t defaultSelect,
                      OnDialogResultDelegate onDialogResult) {
    const SubForm::Ptr question = SubForm::MakeDialog(std::string(text), std::string(cmds), defaultSelect);
    // Kept before the form is pushed, so that Sub can already find it while Push runs.
    dialog_ = question;
    return onDialogResult ? Push(question, std::move(onDialogResult)) : Push(question);
}

SubForm* MyFormBase::Sub() const { return dynamic_cast<SubForm*>(dialog_.get()); }

// --- Settings -----------------------------------------------------------------------------------------------

void MyFormBase::ApplyVolumes() {
    SetVolumeLevel(library::SoundBase::TYPE_BGM, S::System::BgmLevel);
    SetVolumeLevel(library::SoundBase::TYPE_SE, S::System::SeLevel);
    // Comes once, after both channels have their volume and mute.
    library::SoundPlayer::GetInstance().ReflectVolumeAndMute();
}

int32_t MyFormBase::GetTouchValue(int32_t type, int32_t /*index*/) {
    switch (type) {
    case GameView::VALUE_KEY: return 0;
    case GameView::VALUE_QUALITY: return S::Quality;
    case GameView::VALUE_GAMESPEED: return S::GameSpeed;
    case GameView::VALUE_BGM_VOLUME: return S::System::BgmLevel;
    case GameView::VALUE_SE_VOLUME: return S::System::SeLevel;
    case GameView::VALUE_CURRENCY: return S::System::Currency;
    // Asked of the surface manager, not of the save.
    case GameView::VALUE_ORIENTATION: return SurfaceManager::IsAutoRotation() ? AUTO_ROTATION : 0;
    case GameView::VALUE_HAT: return S::ShowHat;
    }
    RefuseTouchValue("getTouchValue", type);
    return 0;
}

void MyFormBase::SetTouchValue(int32_t type, int32_t value) {
    switch (type) {
    // The mask keeps the shift within 0 to 31, as a larger one would be undefined: 5 gives the bit
    // 32, and 33 wraps to 1 and gives 2. The shift is unsigned so that bit 31 can be reached.
    case GameView::VALUE_KEY: return GetCanvas().KeyClick(static_cast<int32_t>(1U << (value & 31)));
    case GameView::VALUE_GAMESPEED: S::GameSpeed = value; return;
    case GameView::VALUE_HAT: S::ShowHat = value; return;
    case GameView::VALUE_BGM_VOLUME: ChangeVolumeLevel(S::System::BgmLevel, value); return;
    case GameView::VALUE_SE_VOLUME:
        // By now the new level is in force, so the sample sounds at the volume just chosen.
        if (ChangeVolumeLevel(S::System::SeLevel, value)) apdat_->PlaySe(R::Sound::MONEY_NYUUKIN);  // as a sample
        return;

    // These change the look of the forms below too.
    case GameView::VALUE_QUALITY:
        S::Quality = value;
        // Only quality 1 turns the filter on.
        GetCanvas().SetLinearFilterEnable(value == 1);
        library::Deref(apdat_->frmGame_).ResetOffscreen();
        break;
    case GameView::VALUE_CURRENCY: S::System::Currency = value; break;
    case GameView::VALUE_ORIENTATION: ChangeRotation(value == AUTO_ROTATION); break;
    default: return RefuseTouchValue("setTouchValue", type);
    }
    // Reached by the cases that break; those that return need no redraw of all forms.
    formMan_->DrawAllForms();
}

}  // namespace game
