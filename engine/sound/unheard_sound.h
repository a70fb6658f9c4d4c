// Sources whose time passes unheard.
#pragma once

#include <algorithm>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/sound/clip.h"
#include "engine/sound/sound.h"
#include "engine/system/clock.h"

namespace engine {

// Methods reach a source through Now, which first moves it on to the present. Setters need this
// too, or a new pitch would also apply to the time already past.
class UnheardSound : public Sound {
public:
    UnheardSound(Assets& assets, Clock& clock) : assets_(assets), clock_(clock) {}

    std::shared_ptr<const Clip> Load(std::string_view name) override { return LoadClip(assets_, name); }
    SourceId CreateSource() override {
        sources_.emplace_back();
        // Ids begin at 1; Now takes the 1 off again.
        return static_cast<SourceId>(sources_.size());
    }
    void SetClip(SourceId id, std::shared_ptr<const Clip> clip) override {
        Source& source = Now(id);
        // Setting the same clip again lets it play on.
        if (source.clip == clip) return;
        source.playing = false;
        source.clip = std::move(clip);
    }
    void SetLoop(SourceId id, bool loop) override { Now(id).loop = loop; }
    // At 0 the position stands still; below 0 it would run backwards out of the clip.
    void SetPitch(SourceId id, float pitch) override { Now(id).pitch = std::max(pitch, 0.0f); }
    void SetVolume(SourceId, float) override {}
    void Play(SourceId id) override {
        Source& source = Now(id);
        // Now relies on this: what plays has a clip.
        source.playing = source.clip != nullptr;
        source.position = 0;
    }
    void Stop(SourceId id) override { Now(id).playing = false; }
    bool IsPlaying(SourceId id) const override { return Now(id).playing; }
    float GetPosition(SourceId id) const override {
        const Source& source = Now(id);
        return source.playing ? static_cast<float>(source.position) : 0;
    }
    void SetPosition(SourceId id, float seconds) override {
        Source& source = Now(id);
        // The very end is allowed; the next Now then ends the clip or begins it again.
        if (source.playing) source.position = std::clamp(static_cast<double>(seconds), 0.0, source.clip->Seconds());
    }
    void SuspendAll(bool suspended) override {
        // Settles all sources under the old state. When sound resumes, this moves as_of past the
        // pause, so that it does not count as played.
        for (std::size_t i = 1; i <= sources_.size(); ++i) Now(static_cast<SourceId>(i));
        suspended_ = suspended;
    }

private:
    struct Source {
        std::shared_ptr<const Clip> clip;
        bool loop = false, playing = false;
        float pitch = 1;
        double position = 0;  // seconds
        int64_t as_of = 0;    // ticks of the clock
    };

    Source& Now(SourceId id) const;  // as it is by now

    Assets& assets_;
    Clock& clock_;
    // Mutable, as even a question such as IsPlaying moves the source on.
    mutable std::vector<Source> sources_;
    bool suspended_ = false;
};

}  // namespace engine
