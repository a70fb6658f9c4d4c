#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/system/clock.h"
#include "engine/system/log.h"
#include "engine/sound/mixer.h"

namespace engine {

namespace {

class DeviceSound : public Mixer {
public:
    explicit DeviceSound(Assets& assets) : Mixer(assets) {
        if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return;
        is_initialized_ = true;
        SDL_AudioSpec wanted{};
        wanted.freq = RATE;
        wanted.format = AUDIO_F32SYS;
        wanted.channels = 2;
        wanted.samples = 1024;
        wanted.userdata = this;
        wanted.callback = [](void* self, Uint8* bytes, int count) {
            const auto frames = static_cast<std::size_t>(count) / sizeof(SoundFrame);
            static_cast<DeviceSound*>(self)->Mix({reinterpret_cast<SoundFrame*>(bytes), frames});
        };
        device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        if (device_ != 0) SDL_PauseAudioDevice(device_, 0);
    }
    ~DeviceSound() override {
        if (device_ != 0) SDL_CloseAudioDevice(device_);  // waits for the callback
        if (is_initialized_) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

    bool IsOpen() const { return device_ != 0; }

    void SuspendAll(bool suspended) override { SDL_PauseAudioDevice(device_, suspended ? 1 : 0); }

private:
    bool is_initialized_ = false;
    SDL_AudioDeviceID device_ = 0;
};

// Sources whose time passes unheard.
class UnheardSound : public Sound {
public:
    UnheardSound(Assets& assets, Clock& clock) : assets_(assets), clock_(clock) {}

    std::shared_ptr<const Clip> Load(std::string_view name) override { return LoadClip(assets_, name); }
    SourceId CreateSource() override {
        sources_.emplace_back();
        return static_cast<SourceId>(sources_.size());
    }
    void SetClip(SourceId id, std::shared_ptr<const Clip> clip) override {
        Source& source = Now(id);
        if (source.clip == clip) return;
        source.playing = false;
        source.clip = std::move(clip);
    }
    void SetLoop(SourceId id, bool loop) override { Now(id).loop = loop; }
    void SetPitch(SourceId id, float pitch) override { Now(id).pitch = std::max(pitch, 0.0f); }
    void SetVolume(SourceId, float) override {}
    void Play(SourceId id) override {
        Source& source = Now(id);
        source.playing = source.clip != nullptr;
        source.paused = false;
        source.position = 0;
    }
    void Stop(SourceId id) override { Now(id).playing = false; }
    void Pause(SourceId id, bool paused) override { Now(id).paused = paused; }
    bool IsPlaying(SourceId id) const override {
        const Source& source = Now(id);
        return source.playing && !source.paused;
    }
    float GetPosition(SourceId id) const override {
        const Source& source = Now(id);
        return source.playing ? static_cast<float>(source.position) : 0;
    }
    void SetPosition(SourceId id, float seconds) override {
        Source& source = Now(id);
        if (source.playing) source.position = std::clamp(static_cast<double>(seconds), 0.0, source.clip->Seconds());
    }
    void SuspendAll(bool suspended) override {
        for (std::size_t i = 1; i <= sources_.size(); ++i) Now(static_cast<SourceId>(i));
        suspended_ = suspended;
    }

private:
    struct Source {
        std::shared_ptr<const Clip> clip;
        bool loop = false, playing = false, paused = false;
        float pitch = 1;
        double position = 0;  // seconds
        int64_t as_of = 0;    // ticks of the clock
    };

    // The source as it is by now.
    Source& Now(SourceId id) const {
        Source& source = sources_.at(static_cast<std::size_t>(id) - 1);
        const int64_t ticks = clock_.Ticks();
        const double passed = static_cast<double>(ticks - source.as_of) * 1e-9;
        source.as_of = ticks;
        if (!source.playing || source.paused || suspended_) return source;
        source.position += passed * static_cast<double>(source.pitch);
        const double length = source.clip->Seconds();
        if (source.position < length) return source;
        source.playing = source.loop;
        source.position = std::fmod(source.position, length);
        return source;
    }

    Assets& assets_;
    Clock& clock_;
    mutable std::vector<Source> sources_;
    bool suspended_ = false;
};

}  // namespace

std::unique_ptr<Sound> CreateSound(Assets& assets, Clock& clock, bool use_device) {
    if (use_device) {
        auto sound = std::make_unique<DeviceSound>(assets);
        if (sound->IsOpen()) return sound;
        LogLine(std::string("No sound device: ") + SDL_GetError());
    }
    return std::make_unique<UnheardSound>(assets, clock);
}

}  // namespace engine
