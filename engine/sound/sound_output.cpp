/*
 * Chooses between a sound that is heard and one that only keeps time. DeviceSound opens the
 * default device through SDL, whose own thread then fetches samples from Mix. If no device opens,
 * CreateSound logs the reason and returns an UnheardSound.
 */
#include <SDL.h>

#include "engine/system/log.h"
#include "engine/sound/mixer.h"
#include "engine/sound/unheard_sound.h"

namespace engine {

namespace {

class DeviceSound : public Mixer {
public:
    // May stop halfway; is_initialized_ and device_ tell the destructor what there is to undo.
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
            // `count` is in bytes.
            const auto frames = static_cast<std::size_t>(count) / sizeof(SoundFrame);
            static_cast<DeviceSound*>(self)->Mix({reinterpret_cast<SoundFrame*>(bytes), frames});
        };
        // With no changes allowed, SDL converts to the device's own format. A device opens paused,
        // so no callback comes before the next line.
        device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        if (device_ != 0) SDL_PauseAudioDevice(device_, 0);
    }
    ~DeviceSound() override {
        // Has to happen before the Mixer below is destroyed, as the callback uses it.
        if (device_ != 0) SDL_CloseAudioDevice(device_);  // waits for the callback
        if (is_initialized_) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

    bool IsOpen() const { return device_ != 0; }

    void SuspendAll(bool suspended) override { SDL_PauseAudioDevice(device_, suspended ? 1 : 0); }

private:
    bool is_initialized_ = false;
    SDL_AudioDeviceID device_ = 0;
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
