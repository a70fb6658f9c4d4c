// A sound of the game: a clip with its channel, loop and loudness. SoundOGG is the one kind there is.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/sound/sound.h"

namespace library {

class SoundBase : public std::enable_shared_from_this<SoundBase> {
public:
    static constexpr int32_t TYPE_BGM = 0;  // music
    static constexpr int32_t TYPE_SE = 1;   // effects
    static constexpr int32_t LOOP_NONE = 0;
    static constexpr int32_t LOOP_INFINITY = -1;
    static constexpr int32_t MAX_VOLUME_SPF = 127;
    static constexpr int32_t EVENT_END = -1, EVENT_LOOP = -2, EVENT_PAUSE = -3;
    static constexpr int32_t NO_DATA = 0, READY = 1, PLAYING = 2, PAUSED = 3;  // states
    static constexpr int32_t MIN_PRIORITY = 0, NORM_PRIORITY = 1, MAX_PRIORITY = 2;

    SoundBase(std::shared_ptr<const engine::Clip> data, int32_t type, int32_t loop);
    virtual ~SoundBase();
    SoundBase(const SoundBase&) = delete;
    SoundBase& operator=(const SoundBase&) = delete;

    // Volumes run from 0 to 255.
    virtual void Play(int32_t volume, bool mute) = 0;
    virtual void SetVolume(int32_t volume, bool mute) = 0;
    virtual void Stop() = 0;
    virtual void Dispose();  // it has no data afterwards
    virtual int32_t GetState() = 0;
    virtual std::string ToString() const;

    void SetName(const std::string& name) { name_ = name; }
    const std::string& GetName() const { return name_; }
    void SetSoundType(int32_t type) { type_ = type; }
    int32_t GetSoundType() const { return type_; }
    void SetLoop(int32_t loop);  // any value but 0 repeats
    int32_t GetLoop() const { return loop_; }
    void SetPitch(float pitch);
    float GetPitch() const { return pitch_; }
    void SetBaseVolume(int32_t volume);  // scales the volume of its channel, 255 at first
    const std::shared_ptr<const engine::Clip>& GetData() const { return data_; }
    int32_t GetPriority() const { return priority_; }

    std::optional<engine::SourceId> Track() const;  // what it plays on at the moment
    int32_t State() const;

    static const std::vector<SoundBase*>& GetSoundList();  // all that live, oldest first

    int32_t type_;

protected:
    std::string name_;
    std::shared_ptr<const engine::Clip> data_;
    int32_t loop_;
    int32_t priority_ = NORM_PRIORITY;
    float pitch_ = 1;
    int32_t baseVolume_ = 255;
};

}  // namespace library
