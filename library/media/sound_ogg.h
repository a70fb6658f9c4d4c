// A sound over an Ogg Vorbis clip of the device.
#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>

#include "library/media/sound_base.h"

namespace library {

class InputStream;

class SoundOGG : public SoundBase {
public:
    using SoundBase::SoundBase;

    // An effect that does not repeat. One whose file is missing has no data. The extension is ignored.
    static std::shared_ptr<SoundOGG> Load(const std::string& file);
    // Sounds are only read by name: these throw.
    [[noreturn]] static void Load(InputStream& stream);
    [[noreturn]] static void Load(std::span<const uint8_t> data);

    void Play(int32_t volume, bool mute) override;
    void SetVolume(int32_t volume, bool mute) override;
    void Stop() override;
    void Dispose() override;
    int32_t GetState() override { return State(); }

private:
    void Start(int32_t volume, bool mute);
};

}  // namespace library
