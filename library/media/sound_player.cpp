/*
 * Shares a few device sources, the ports, among the sounds and keeps a volume and a mute switch
 * for each channel. Play hands the channel's volume to the sound, which calls back for a port with
 * GetPort and SetPort; GetAudioSource then leads from the sound to its source. Ports and the list
 * of repeating sounds hold shared references, so a sound lives on while it is in one of them.
 * PlayJingle sets the music to 0 and remembers its volume, and UpdateJingle must be called
 * regularly to bring it back.
 */
#include "library/media/sound_player.h"

#include <algorithm>
#include <utility>

#include "engine/host.h"
#include "library/io/system/jsystem.h"
#include "library/media/sound_base.h"
#include "library/types/errors.h"
#include "library/types/numbers.h"
#include "library/types/scope_exit.h"

namespace library {

namespace {

constexpr int32_t BGM = SoundBase::TYPE_BGM, SE = SoundBase::TYPE_SE;

std::unique_ptr<SoundPlayer>& TheInstance() {
    static std::unique_ptr<SoundPlayer> instance;
    return instance;
}

engine::Sound& Device() { return *engine::GetHost().sound; }

}  // namespace

SoundPlayer::SoundPlayer() {
    constexpr int32_t PORTS = 4;
    volume_.fill(127);
    // A factor of 1 or 0: the effective volume is the channel's own or nothing.
    masterVolume_.fill(1);
    SetPortMax(PORTS);
}

SoundPlayer::~SoundPlayer() = default;

SoundPlayer& SoundPlayer::GetInstance() {
    if (!TheInstance()) TheInstance().reset(new SoundPlayer);
    return *TheInstance();
}

void SoundPlayer::Init(bool) {
    Dispose();
    GetInstance();
}

void SoundPlayer::Dispose() {
    if (!TheInstance()) return;
    // The instance must still be in place here: a stopping sound calls GetInstance, which would
    // otherwise make a new player.
    TheInstance()->StopAll();
    // Walks over a copy, whose references keep each sound alive while RemovePort clears the real
    // ports.
    for (const Port& port : std::vector(TheInstance()->port_)) {
        if (port.sound) TheInstance()->RemovePort(*port.sound);  // effects end too
    }
    TheInstance().reset();
}

void SoundPlayer::Play(SoundBase* sound) {
    if (sound) sound->Play(GetEffectiveVolume(sound->type_), IsMute(sound->type_));
}

void SoundPlayer::Stop(SoundBase* sound) {
    if (sound) sound->Stop();
}

void SoundPlayer::StopAll() {
    // The list is emptied before the loop, since Stop calls RemovePlayingList and would change it
    // under the iteration.
    for (const std::shared_ptr<SoundBase>& sound : std::exchange(playingList_, {})) sound->Stop();
}

// ---- Volumes

int32_t SoundPlayer::GetEffectiveVolume(int32_t type) const { return At(volume_, type) * At(masterVolume_, type); }
int32_t SoundPlayer::GetVolume(int32_t type) const { return At(volume_, type); }
bool SoundPlayer::IsMute(int32_t type) const { return At(mute_, type); }

void SoundPlayer::SetVolume(int32_t type, int32_t volume) {
    At(volume_, type) = volume;
    if (type == BGM && !playJingleNow_) jingleBgmVolume_ = -1;  // this one holds, also after the jingle
    ApplyVolume(type);
}

void SoundPlayer::SetMute(int32_t type, bool mute) {
    At(mute_, type) = mute;
    ApplyVolume(type);
}

void SoundPlayer::SetMasterVolume(int32_t type, int32_t volume) {
    At(masterVolume_, Mod(type, TYPE_MAX)) = volume > 0 ? 1 : 0;
    ApplyVolume(type);
}

void SoundPlayer::ReflectVolumeAndMute() {
    ApplyVolume(BGM);
    ApplyVolume(SE);
}

void SoundPlayer::ApplyVolume(int32_t type) {
    const int32_t volume = GetEffectiveVolume(type);
    const bool mute = IsMute(type);
    for (const std::shared_ptr<SoundBase>& sound : SoundList(playingList_)) {  // an error takes one off the list
        // The list holds repeating sounds, so an effect that plays once keeps the volume it
        // started with.
        if (sound->type_ == type) sound->SetVolume(volume, mute);
    }
}

// ---- Jingles

void SoundPlayer::PlayJingle(SoundBase* sound) {
    // Set for the length of this call, also when it throws. It tells SetVolume that the change is
    // not the game's and lets GetPort treat the jingle as MAX_PRIORITY.
    playJingleNow_ = true;
    const ScopeExit end([&] { playJingleNow_ = false; });
    if (sound) {
        // A jingle that follows another finds the music already at 0, so the first saved volume is
        // kept. With music at 127, two jingles in a row still restore 127.
        if (jingleBgmVolume_ < 0) jingleBgmVolume_ = At(volume_, BGM);
        jingleState_ = JingleState::Play;
        jingle_ = sound->shared_from_this();
        SetVolume(BGM, 0);
        Play(sound);
        return;
    }
    jingleState_ = JingleState::None;
    // The member is cleared first; the local reference keeps the jingle alive until it has
    // stopped.
    if (const auto jingle = std::exchange(jingle_, nullptr)) jingle->Stop();
    const int32_t saved = std::exchange(jingleBgmVolume_, -1);
    // Nothing is saved when the game set the music volume meanwhile. After a call of
    // SetVolume(BGM, 80) during the jingle, the music stays at 80.
    if (saved >= 0) SetVolume(BGM, saved);
}

void SoundPlayer::UpdateJingle() {
    constexpr int64_t SILENCE = 999;  // milliseconds after a jingle
    if (jingleState_ == JingleState::Play) {
        // A jingle without a clip or a port is not PLAYING either, so the next update ends it and
        // the music does not stay silent.
        if (jingle_ && jingle_->GetState() == SoundBase::PLAYING) return;
        jingleState_ = JingleState::End;
        jingle_ = nullptr;
        jingleEndTime_ = JSystem::CurrentTimeMillis();
    } else if (jingleState_ == JingleState::End && JSystem::MillisecondsSince(jingleEndTime_) > SILENCE) {
        PlayJingle(nullptr);
    }
}

// ---- Ports

int32_t SoundPlayer::GetPort(int32_t priority) {
    for (int32_t i = 0; i < GetPortMax(); ++i) {
        // Sounds that ended by themselves still occupy their port until they are cleared out here.
        if (At(port_, i).sound && !Device().IsPlaying(At(port_, i).component)) RemovePort(i);
    }
    const auto is_free = [](const Port& port) { return !port.sound; };
    const auto free = std::ranges::find_if(port_, is_free);
    if (free != port_.end()) return static_cast<int32_t>(free - port_.begin());

    // A jingle may be an effect of MIN_PRIORITY, which could push nothing aside by itself.
    const int32_t yielding = FindYieldingPort(playJingleNow_ ? SoundBase::MAX_PRIORITY : priority);
    // Stop removes the sound from its port, so the index returned is free.
    if (yielding >= 0) At(port_, yielding).sound->Stop();
    return yielding;
}

// Music and jingles must be heard: the oldest effect makes room for them. Effects wait for nobody and are
// left out when all ports are taken.
int32_t SoundPlayer::FindYieldingPort(int32_t priority) const {
    int32_t oldest = -1;
    if (priority == SoundBase::MIN_PRIORITY) return oldest;
    for (int32_t i = 0; i < GetPortMax(); ++i) {
        const Port& port = At(port_, i);
        // No port is empty here, because GetPort has looked for a free one before. The current
        // jingle is spared even if its priority is the lowest.
        if (port.sound->GetPriority() != SoundBase::MIN_PRIORITY || port.sound == jingle_) continue;
        // If ports 1 and 2 hold effects with started 7 and 5, port 2 yields.
        if (oldest < 0 || port.started < At(port_, oldest).started) oldest = i;
    }
    return oldest;
}

void SoundPlayer::SetPort(int32_t index, SoundBase& sound) {
    RemovePort(index);
    Port& port = At(port_, index);
    Device().SetClip(port.component, sound.GetData());
    // Needs a sound owned by a shared_ptr, as SoundOGG::Load makes it.
    port.sound = sound.shared_from_this();
    port.started = ++starts_;
}

void SoundPlayer::RemovePort(int32_t index) {
    Port& port = At(port_, index);
    Device().SetClip(port.component, nullptr);
    // This may drop the last reference and destroy the sound, so a caller that goes on using it
    // must hold its own.
    port.sound = nullptr;
}

void SoundPlayer::RemovePort(const SoundBase& sound) {
    for (int32_t i = 0; i < GetPortMax(); ++i) {
        if (At(port_, i).sound.get() == &sound) RemovePort(i);
    }
}

std::optional<engine::SourceId> SoundPlayer::GetAudioSource(const SoundBase& sound) const {
    const auto port = std::ranges::find_if(port_, [&](const Port& p) { return p.sound.get() == &sound; });
    if (port == port_.end()) return std::nullopt;
    return port->component;
}

void SoundPlayer::SetPortMax(int32_t max) {
    engine::MainThread::Call([&] {
        // Ports are dropped from the end, whatever plays on them. A negative number counts as 0.
        while (GetPortMax() > std::max(max, 0)) {
            RemovePort(GetPortMax() - 1);
            port_.pop_back();
        }
        while (GetPortMax() < max) port_.push_back({Device().CreateSource(), nullptr, 0});
    });
}

// ---- What plays for ever

void SoundPlayer::AddPlayingList(SoundBase& sound) {
    std::shared_ptr<SoundBase> added = sound.shared_from_this();
    // A sound is listed once, however often it is started.
    if (std::ranges::find(playingList_, added) == playingList_.end()) playingList_.push_back(std::move(added));
}

void SoundPlayer::RemovePlayingList(const SoundBase& sound) {
    std::erase_if(playingList_, [&](const std::shared_ptr<SoundBase>& listed) { return listed.get() == &sound; });
}

}  // namespace library
