/*
 * Carries the play screen's music and one tick of the town's rules. ComUpdate picks and plays the
 * tune, clears the cursor movement and makes a requested save; GameUpdate steps the town and
 * returns true when it stops early. The derived form steers both through ChooseBgm and
 * IsTownRunning.
 */
#include "game/forms/play/game_form_base.h"

#include "game/forms/play/town_tick.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "library/media/sound_base.h"
#include "library/media/sound_player.h"
#include "library/types/graph.h"

namespace game {

namespace {

void ResetTownTunes() {
    if (library::Deref(R::Sound::Main1()).GetPitch() == 1) return;
    for (const auto& tune : {R::Sound::Main1(), R::Sound::Main2(), R::Sound::Main3()}) library::Deref(tune).SetPitch(1);
}

}  // namespace

GameFormBase::GameFormBase() : MyFormBase(framework::FormStyles::Game) {}

void GameFormBase::SetFadeBgm(int32_t length) {
    fadeBgm_ = true;
    fadeBgmFrame_ = 0;
    fadeBgmLength_ = length;
}

void GameFormBase::ComUpdate() {
    UpdateBgm();
    moveCursor_ = {};
    apdat_->MakeRequestedSave();
}

void GameFormBase::UpdateBgm() {
    ResetTownTunes();
    const int32_t tune = ChooseBgm();
    // SILENCE is not remembered, so a tune that resumes after it counts as unchanged and stops no
    // jingle.
    if (tune != SILENCE && tune != lastBgm_) {
        apdat_->PlayJingle(SILENCE);
        lastBgm_ = tune;
    }
    apdat_->PlayBgm(tune);
    if (fadeBgm_) FadeBgm(tune == apdat_->GetMainBGM());
}

// The tune that follows the town's has its full volume.
void GameFormBase::FadeBgm(bool is_town_tune) {
    int32_t volume = S::System::BgmLevel * VOLUME_PER_LEVEL;
    if (is_town_tune) volume = library::Graph::Easing(volume, 0, fadeBgmLength_, ++fadeBgmFrame_, 80);
    // The fade ends when another tune takes over, not when its length is reached.
    fadeBgm_ = is_town_tune;
    library::SoundPlayer& player = library::SoundPlayer::GetInstance();
    player.SetVolume(library::SoundBase::TYPE_BGM, volume);
    player.ReflectVolumeAndMute();
}

// Plays from a seed depend on this order.
bool GameFormBase::GameUpdate() {
    AppData& apdat = *apdat_;
    town_tick::WatchPoverty(apdat);
    if (town_tick::RunAutoEvents(apdat)) return true;
    town_tick::StockShop();
    town_tick::FinishUpgrades(apdat);
    // Outside the running town the tick also ends here with true, before time moves.
    if (!IsTownRunning()) return true;
    town_tick::CheckRoads(apdat);
    apdat.ProgressTime(AppData::FRAME_TIME);
    if (apdat.IsBattleScene()) return true;  // nobody comes in while raiders do
    town_tick::AdmitTravellers(apdat);
    town_tick::ReleaseShikigami(apdat);
    return false;
}

}  // namespace game
