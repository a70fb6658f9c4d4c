// Sources that play clips at once, mixed on the device's own thread. Main thread only.
#pragma once

#include <memory>
#include <string_view>

namespace engine {

class Clip;  // decoded samples

using SourceId = int;

class Sound {
public:
    virtual ~Sound() = default;

    // An Ogg Vorbis asset by its name without extension ("Data/sound/title"); none when it is missing or
    // damaged. A clip lives as long as somebody holds it, or plays it.
    virtual std::shared_ptr<const Clip> Load(std::string_view name) = 0;

    virtual SourceId CreateSource() = 0;
    virtual void SetClip(SourceId source, std::shared_ptr<const Clip> clip) = 0;
    virtual void SetLoop(SourceId source, bool loop) = 0;
    virtual void SetPitch(SourceId source, float pitch) = 0;    // 1 as recorded, 2 an octave up and twice as fast
    virtual void SetVolume(SourceId source, float volume) = 0;  // 0 to 1
    virtual void Play(SourceId source) = 0;                     // from the beginning
    virtual void Stop(SourceId source) = 0;
    virtual bool IsPlaying(SourceId source) const = 0;     // false once the clip has ended
    virtual float GetPosition(SourceId source) const = 0;  // seconds
    virtual void SetPosition(SourceId source, float seconds) = 0;

    virtual void SuspendAll(bool suspended) = 0;  // the window is minimised
};

}  // namespace engine
