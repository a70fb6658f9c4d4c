// Mixes all sources into one stream of samples. The main thread says what shall sound, the audio thread
// calls Mix; it never waits for the main thread.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <mutex>
#include <span>
#include <vector>

#include "engine/sound/clip.h"
#include "engine/sound/sound.h"

namespace engine {

class Assets;
class Clock;

// With a sound device its samples are heard. Without `use_device`, or when there is none, nothing is mixed,
// but sources play on by the clock, so that each clip still ends in its time. Keeps `assets` and `clock`.
std::unique_ptr<Sound> CreateSound(Assets& assets, Clock& clock, bool use_device);

class Mixer : public Sound {
public:
    static constexpr int RATE = 44100;     // frames a second, as the clips have them
    static constexpr int LOOK_AHEAD = 64;  // frames by which the output comes late, to soften peaks in time

    explicit Mixer(Assets& assets);
    ~Mixer() override;

    std::shared_ptr<const Clip> Load(std::string_view name) override;
    SourceId CreateSource() override;
    void SetClip(SourceId source, std::shared_ptr<const Clip> clip) override;
    void SetLoop(SourceId source, bool loop) override;
    void SetPitch(SourceId source, float pitch) override;
    void SetVolume(SourceId source, float volume) override;
    void Play(SourceId source) override;
    void Stop(SourceId source) override;
    bool IsPlaying(SourceId source) const override;
    float GetPosition(SourceId source) const override;
    void SetPosition(SourceId source, float seconds) override;
    void SuspendAll(bool /*suspended*/) override {}

    // The next samples. Any one thread; never louder than 1.
    void Mix(std::span<SoundFrame> frames);

private:
    class Voice;
    struct Source;

    void Start(Source& source, int64_t frame);
    void StopVoice(Source& source);
    void Update(Source& source);
    void Exchange();
    void MixAhead();

    Assets& assets_;
    std::vector<Source> sources_;  // main thread

    // Both threads, under the lock; the audio thread goes on with what it has when the lock is taken.
    mutable std::mutex mutex_;
    std::vector<std::unique_ptr<Voice>> voices_;

    // Audio thread
    std::vector<Voice*> sounding_;
    std::array<SoundFrame, LOOK_AHEAD> ready_{}, ahead_{};
    std::size_t next_ready_ = LOOK_AHEAD;
    float gain_ = 1, gain_ahead_ = 1;  // of the output, to hold peaks down
};

}  // namespace engine
