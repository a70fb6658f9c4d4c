/*
 * Plays a clip on a port borrowed from SoundPlayer. Play goes to the main thread and hands over to
 * Start, which rewinds a sound that is already playing, or else takes a port and sets volume, loop
 * and pitch before the device starts. Stop gives the port back and leaves the list of repeating
 * sounds.
 */
#include "library/media/sound_ogg.h"

#include <algorithm>

#include "engine/host.h"
#include "library/io/config.h"
#include "library/io/log.h"
#include "library/media/sound_player.h"
#include "library/types/errors.h"
#include "library/types/graph.h"

namespace library {

namespace {

// How loud a source plays, from 0 to 1.
float LevelOf(int32_t volume) {
    // In whole numbers: 255 becomes 25, about 0.1 on the straight scale.
    if (Config::NEXA_EDITOR) volume = volume * 10 / 100;
    // 255 passes by the curve and gives exactly 1 below.
    if (Config::APPLI_TYPE == Config::APPLITYPE_STEAM && volume <= 254) {
        return Graph::Easing(0.0f, 0.6f, 204.0f, static_cast<float>(volume), -50.0f);
    }
    return static_cast<float>(volume) / 255;
}

}  // namespace

std::shared_ptr<SoundOGG> SoundOGG::Load(const std::string& file) {
    const std::string name = file.substr(0, file.rfind('.'));
    std::shared_ptr<SoundOGG> sound;
    engine::MainThread::Call(
        [&] { sound = std::make_shared<SoundOGG>(engine::GetHost().sound->Load(name), TYPE_SE, LOOP_NONE); });
    if (!sound->GetData()) Log::Swallowed("The sound " + name + " is missing");
    return sound;
}

void SoundOGG::Load(InputStream&) { throw Error("load:ストリームからのロードは対応していません。"); }

void SoundOGG::Load(std::span<const uint8_t>) { throw Error("load:バイナリからのロードは対応していません。"); }

void SoundOGG::Play(int32_t volume, bool mute) {
    engine::MainThread::Call([&] {
        try {
            Start(volume, mute);
        } catch (const std::exception& error) {
            Log::Swallowed("SoundOGG.play", error);
            // A start that failed halfway may already hold a port, which this gives back.
            Stop();
        }
    });
}

void SoundOGG::Start(int32_t volume, bool mute) {
    engine::Sound& device = *engine::GetHost().sound;
    SoundPlayer& player = SoundPlayer::GetInstance();
    // Still playing: it starts over on the port it has, so repeated calls do not use up further
    // ports.
    if (const auto track = Track(); track && device.IsPlaying(*track)) {
        SetVolume(volume, mute);
        device.SetPosition(*track, 0);
        return;
    }
    Stop();
    if (!GetData() || (mute && type_ == TYPE_SE)) return;  // a missing one takes no other's port
    // The priority decides who may lose a port: FindYieldingPort takes one only from MIN_PRIORITY,
    // that is from effects that do not repeat.
    priority_ = loop_ != LOOP_NONE ? MAX_PRIORITY : type_ == TYPE_BGM ? NORM_PRIORITY : MIN_PRIORITY;
    const int32_t port = player.GetPort(priority_);
    if (port < 0) return;
    // Must come before SetVolume and Track, which find the source through the port.
    player.SetPort(port, *this);
    SetVolume(volume, mute);
    const engine::SourceId source = *Track();
    device.SetLoop(source, loop_ != LOOP_NONE);
    if (loop_ != LOOP_NONE) player.AddPlayingList(*this);
    device.SetPitch(source, pitch_);
    device.Play(source);
}

void SoundOGG::SetVolume(int32_t volume, bool mute) {
    engine::MainThread::Call([&] {
        const auto track = Track();
        if (!track) return;
        // With volume 255 and a base of 128 the level is 1 * 128 / 255, about 0.5.
        const float level = mute ? 0 : LevelOf(volume) * static_cast<float>(baseVolume_) / 255;
        engine::GetHost().sound->SetVolume(*track, std::clamp(level, 0.0f, 1.0f));
    });
}

void SoundOGG::Stop() {
    engine::MainThread::Call([&] {
        const std::shared_ptr<SoundBase> kept = weak_from_this().lock();  // the player may hold the last reference
        SoundPlayer& player = SoundPlayer::GetInstance();
        // The device is stopped first, because Track finds nothing once the port is removed.
        if (const auto track = Track()) engine::GetHost().sound->Stop(*track);
        player.RemovePort(*this);
        player.RemovePlayingList(*this);
    });
}

void SoundOGG::Dispose() {
    // Frees the port while the sound still has its clip and type.
    Stop();
    SoundBase::Dispose();
}

}  // namespace library
