// Music, jingles and effects by their numbers.
#include "framework/world/world_component.h"
#include "game/resources/r.h"
#include "game/save/s.h"
#include "game/state/app_data.h"
#include "library/media/resource_manager.h"
#include "library/media/sound_base.h"
#include "library/media/sound_player.h"

namespace game {

using library::SoundBase;
using library::SoundPlayer;

namespace {
SoundBase* FindSound(int32_t number) { return number == -1 ? nullptr : R::Sound::GetSound(number).get(); }
}  // namespace

// A tune that is already playing goes on without a restart, and no other sound is stopped. With -1
// the loop still silences the music, but nothing new starts.
void AppData::PlayBgm(int32_t bgm) {
    SoundBase* const tune = FindSound(bgm);
    if (tune && tune->GetState() == SoundBase::PLAYING) return;
    for (const auto& sound : R::Sound::sound()) {
        const bool is_music = sound && sound->GetSoundType() == SoundBase::TYPE_BGM;
        if (is_music && sound->GetState() == SoundBase::PLAYING) SoundPlayer::GetInstance().Stop(sound.get());
    }
    if (!tune) return;
    tune->SetLoop(SoundBase::LOOP_INFINITY);
    // The loop above knows music by this type; without it, this tune would play on under the next
    // one.
    tune->SetSoundType(SoundBase::TYPE_BGM);
    SoundPlayer::GetInstance().Play(tune);
}

void AppData::PlaySe(int32_t se) {
    SoundBase* const effect = FindSound(se);
    if (!effect) return;
    // Marked as an effect, the sound is passed over when PlayBgm stops the music.
    effect->SetSoundType(SoundBase::TYPE_SE);
    SoundPlayer::GetInstance().Play(effect);
}

void AppData::PlaySe(int32_t se, float x, float y, float h) {
    if (IsInView({x, y, h})) PlaySe(se);
}

void AppData::PlayJingle(int32_t jingle) { SoundPlayer::GetInstance().PlayJingle(FindSound(jingle)); }

int32_t AppData::GetMainBGM() const {
    return S::TownGrade < 1 ? R::Sound::MAIN1 : S::TownGrade == 1 ? R::Sound::MAIN2 : R::Sound::MAIN3;
}

bool AppData::IsInView(const library::PointF& pos) const {
    constexpr float MARGIN = 20;
    // Height moves the point up the screen: (100, 200) at height 30 is tested as a 40 by 40 square
    // from (80, 150), so effects slightly out of view still play.
    return World().Camera.CheckHitRect(pos.X - MARGIN, pos.Y - pos.H - MARGIN, 2 * MARGIN, 2 * MARGIN);
}

}  // namespace game
