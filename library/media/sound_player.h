// Plays all music, jingles and effects on a few ports, with a volume and a mute switch for each channel
// (SoundBase::TYPE_BGM and TYPE_SE). A jingle silences the music until a second after its end.
#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/sound/sound.h"

namespace library {

class SoundBase;

class SoundPlayer {
public:
    static constexpr int32_t MAX_VOLUME = 255;
    static constexpr int32_t MAX_PRIO = 255;
    static constexpr int32_t TYPE_MAX = 2;
    static constexpr int32_t LOOP_NONE = 0;
    static constexpr int32_t LOOP_INFINITY = -1;
    static constexpr int32_t LOOP_MAX = 255;

    enum class JingleState { None, Play, End };
    using SoundList = std::vector<std::shared_ptr<SoundBase>>;

    static SoundPlayer& GetInstance();  // made on first use
    static void Init(bool usePort);     // a new one; the argument means nothing
    static void Dispose();              // stops all sounds
    ~SoundPlayer();

    // Sounds may be null, which plays nothing.
    void Play(SoundBase* sound);
    void Stop(SoundBase* sound);
    void StopAll();  // those that repeat

    void SetVolume(int32_t type, int32_t volume);  // 0 to 255
    void SetMute(int32_t type, bool mute);
    bool IsMute(int32_t type) const;
    void ReflectVolumeAndMute();
    int32_t GetEffectiveVolume(int32_t type) const;  // what a sound of the channel is played with

    void PlayJingle(SoundBase* sound);  // null ends it and brings the music back
    void UpdateJingle();                // once a frame

    void Suspend() { suspend2_ = true; }
    void Resume() { suspend2_ = false; }

    // Ports, each a source of the device. SoundOGG uses these.
    int32_t GetPort(int32_t priority);  // −1 when nothing may give way
    void SetPort(int32_t port, SoundBase& sound);
    void RemovePort(int32_t port);
    void RemovePort(const SoundBase& sound);
    std::optional<engine::SourceId> GetAudioSource(const SoundBase& sound) const;
    void SetPortMax(int32_t max);
    int32_t GetPortMax() const { return static_cast<int32_t>(port_.size()); }

    void AddPlayingList(SoundBase& sound);
    void RemovePlayingList(const SoundBase& sound);

    // --- For whoever builds on this: the game itself calls none of them --------------------------------------------

    bool IsSilentMode() const { return false; }
    bool IsOtherAudioPlay() const { return false; }
    void UpdateOtherAudioPlay() {}
    int32_t GetVolume(int32_t type) const;
    void SetMasterVolume(int32_t type, int32_t volume);  // a switch: off at 0, else on
    JingleState GetJingleState() const { return jingleState_; }
    bool IsSuspended() const { return suspend2_; }
    const SoundList& GetPlayingList() const { return playingList_; }  // those that repeat and were not stopped

private:
    struct Port {
        engine::SourceId component = 0;
        std::shared_ptr<SoundBase> sound;
        int64_t started = 0;  // counts up with every start
    };

    SoundPlayer();
    void ApplyVolume(int32_t type);  // to what plays in the channel
    int32_t FindYieldingPort(int32_t priority) const;

    std::array<int32_t, TYPE_MAX> volume_{};
    std::array<bool, TYPE_MAX> mute_{};
    std::array<int32_t, TYPE_MAX> masterVolume_{};
    SoundList playingList_;
    std::vector<Port> port_;
    int64_t starts_ = 0;
    bool suspend2_ = false;
    JingleState jingleState_ = JingleState::None;
    std::shared_ptr<SoundBase> jingle_;
    int64_t jingleEndTime_ = 0;
    int32_t jingleBgmVolume_ = -1;  // of the music before the jingle
    bool playJingleNow_ = false;
};

}  // namespace library
