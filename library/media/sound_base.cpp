/*
 * Keeps what sounds have in common, and a list of the living ones that the constructor joins and
 * both Dispose and the destructor leave. A sound does not store its source: Track asks SoundPlayer
 * which port holds it, so a new loop or pitch is kept here first and reaches the device only while
 * there is a port.
 */
#include "library/media/sound_base.h"

#include <utility>

#include "engine/host.h"
#include "library/media/sound_player.h"

namespace library {

namespace {

// Never freed: sounds that others still hold end after everything else.
std::vector<SoundBase*>& SoundList() {
    static auto* const sounds = new std::vector<SoundBase*>;
    return *sounds;
}

}  // namespace

SoundBase::SoundBase(std::shared_ptr<const engine::Clip> data, int32_t type, int32_t loop)
    : type_(type), data_(std::move(data)), loop_(loop) {
    SoundList().push_back(this);
}

SoundBase::~SoundBase() { std::erase(SoundList(), this); }

void SoundBase::Dispose() {
    data_ = nullptr;
    type_ = 0;
    // The destructor erases once more later and then finds nothing.
    std::erase(SoundList(), this);
}

std::string SoundBase::ToString() const { return "[" + name_ + "] SoundBase"; }

void SoundBase::SetLoop(int32_t loop) {
    loop_ = loop;
    engine::MainThread::Call([&] {
        if (const auto track = Track()) engine::GetHost().sound->SetLoop(*track, loop == LOOP_INFINITY);
    });
}

void SoundBase::SetPitch(float pitch) {
    pitch_ = pitch;
    engine::MainThread::Call([&] {
        if (const auto track = Track()) engine::GetHost().sound->SetPitch(*track, pitch);
    });
}

void SoundBase::SetBaseVolume(int32_t volume) {
    baseVolume_ = volume;
    const SoundPlayer& player = SoundPlayer::GetInstance();
    // The derived SetVolume works the new base into the level, so the channel's present volume is
    // sent through it again.
    SetVolume(player.GetEffectiveVolume(type_), player.IsMute(type_));
}

std::optional<engine::SourceId> SoundBase::Track() const { return SoundPlayer::GetInstance().GetAudioSource(*this); }

int32_t SoundBase::State() const {
    if (!data_) return NO_DATA;
    bool is_playing = false;
    engine::MainThread::Call([&] {
        const auto track = Track();
        // Without a port the sound counts as PAUSED, whether it was stopped or never began.
        is_playing = track && engine::GetHost().sound->IsPlaying(*track);
    });
    return is_playing ? PLAYING : PAUSED;
}

const std::vector<SoundBase*>& SoundBase::GetSoundList() { return SoundList(); }

}  // namespace library
