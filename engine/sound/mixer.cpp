/*
 * Mixes the playing clips into one stream and keeps its peaks under full level. The game's calls
 * change sources, each with a wish and at most one Voice; the audio thread calls Mix, which works
 * one block ahead of what is heard. The two sides meet in Exchange under mutex_: wishes go in,
 * positions and ends come out. A stopped voice leaves its source at once but stays in voices_ to
 * fade, and a later Start frees it.
 */
#include "engine/sound/mixer.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string>
#include <utility>

#include "engine/system/files.h"

namespace engine {

namespace {

constexpr float FADE = 1.0f / (0.005f * Mixer::RATE);  // a frame; volumes take 5 ms, which leaves no click
constexpr float LOUDEST = 0.97f;
constexpr float RECOVERY = 0.002f;  // a block; from half to full gain in a third of a second
constexpr std::size_t MOST_VOICES = 64;

// The curve through b and c whose slopes follow their neighbours.
float Between(float a, float b, float c, float d, float t) {
    // At t = 0 this gives b and at t = 1 c, so neighbouring pieces join. It can swing past both:
    // 0, 1, 1, 0 gives 1.125 at t = 0.5.
    const float slope = (c - a) * 0.5f;
    const float bend = a - 2.5f * b + 2 * c - 0.5f * d;
    const float twist = (d - a) * 0.5f + 1.5f * (b - c);
    return ((twist * t + bend) * t + slope) * t + b;
}

template <class Sources>
auto& Find(Sources& sources, SourceId id) {
    if (id < 1 || static_cast<std::size_t>(id) > sources.size()) throw std::out_of_range("No such sound source");
    return sources[static_cast<std::size_t>(id) - 1];
}

}  // namespace

// One playing of a clip.
class Mixer::Voice {
public:
    struct Wish {
        float volume = 1, pitch = 1;
        bool loop = false, stopped = false;
    };

    Voice(std::shared_ptr<const Clip> clip, int64_t frame, const Wish& wish)
        : wish(wish), position(frame), clip_(std::move(clip)), reader_(clip_->Open()), now_(wish), frame_(frame) {
        if (frame > 0) reader_->Seek(frame);
        gain_ = frame > 0 ? 0 : wish.volume;  // a beginning keeps its attack
        // window_[0] stays silent, as the frame before the start. Filling the rest decodes the
        // first frames on the caller's thread, before Start takes the lock.
        for (std::size_t i = 1; i < window_.size(); ++i) window_[i] = Next();
    }

    // Under the lock
    Wish wish;
    int64_t position;
    bool ended = false;

    // Mixer::Exchange calls this with the lock held. In between, the audio thread works with now_,
    // so a wish never changes in the midst of a block.
    void Exchange() {
        now_ = wish;
        position = frame_;
        ended = IsOver();
    }

    // Audio thread
    bool IsOver() const { return silence_ >= 3 || (now_.stopped && gain_ == 0); }

    void AddTo(std::span<SoundFrame> frames) {
        const float target = now_.stopped ? 0 : now_.volume;
        const double ratio = static_cast<double>(clip_->Rate()) / RATE * static_cast<double>(now_.pitch);
        // Steps are counted in 1/2^32 of a clip frame, and whole numbers add up without drift. A
        // clip at half of RATE with pitch 1 steps by 2^31 and advances at every second output
        // frame; with pitch 0 it stands still.
        const auto step = static_cast<uint64_t>(std::llround(ratio * static_cast<double>(ONE)));
        for (SoundFrame& frame : frames) {
            gain_ += std::clamp(target - gain_, -FADE, FADE);
            if (gain_ == 0 && now_.stopped) return;
            const float t = static_cast<float>(phase_) / static_cast<float>(ONE);
            const auto& [a, b, c, d] = window_;
            frame.left += gain_ * Between(a.left, b.left, c.left, d.left, t);
            frame.right += gain_ * Between(a.right, b.right, c.right, d.right, t);
            phase_ += step;
            for (; phase_ >= ONE; phase_ -= ONE) Advance();
            if (silence_ >= 3) return;
        }
    }

private:
    static constexpr uint64_t ONE = uint64_t{1} << 32;

    void Advance() {
        std::rotate(window_.begin(), window_.begin() + 1, window_.end());
        window_.back() = Next();
        ++frame_;
        if (now_.loop && frame_ >= clip_->Length()) frame_ = 0;
    }

    SoundFrame Next() {
        // Once a silent frame has entered the window the reader is not asked again, so looping
        // must be on before the end is read.
        if (next_ == filled_ && silence_ == 0) {
            next_ = 0;
            filled_ = reader_->Read(buffer_);
            if (filled_ == 0 && now_.loop) {
                reader_->Seek(0);
                filled_ = reader_->Read(buffer_);
            }
        }
        if (next_ < filled_) return buffer_[next_++];
        ++silence_;
        return {};
    }

    std::shared_ptr<const Clip> clip_;
    std::unique_ptr<ClipReader> reader_;
    Wish now_;
    float gain_ = 0;
    uint64_t phase_ = 0;                // between the middle two of the window
    std::array<SoundFrame, 4> window_;  // one behind, three ahead
    int64_t frame_;                     // that of window_[1]
    int silence_ = 0;                   // frames in the window that lie behind the end
    std::array<SoundFrame, 256> buffer_;
    std::size_t next_ = 0, filled_ = 0;
};

struct Mixer::Source {
    std::shared_ptr<const Clip> clip;
    Voice::Wish wish;
    Voice* voice = nullptr;  // in voices_; null once it was stopped
};

Mixer::Mixer(Assets& assets) : assets_(assets) { sounding_.reserve(MOST_VOICES); }

Mixer::~Mixer() = default;

std::shared_ptr<const Clip> Mixer::Load(std::string_view name) { return LoadClip(assets_, name); }

SourceId Mixer::CreateSource() {
    sources_.emplace_back();
    return static_cast<SourceId>(sources_.size());
}

void Mixer::SetClip(SourceId id, std::shared_ptr<const Clip> clip) {
    Source& source = Find(sources_, id);
    // The same clip plays on. Another one stops the voice first, so that a source's clip is the
    // one its voice plays; GetPosition relies on that.
    if (source.clip == clip) return;
    StopVoice(source);
    source.clip = std::move(clip);
}

void Mixer::SetLoop(SourceId id, bool loop) {
    Source& source = Find(sources_, id);
    source.wish.loop = loop;
    Update(source);
}

void Mixer::SetPitch(SourceId id, float pitch) {
    constexpr float HIGHEST = 16;
    Source& source = Find(sources_, id);
    // A NaN fails the comparison and becomes 0 as well.
    source.wish.pitch = pitch > 0 ? std::min(pitch, HIGHEST) : 0;
    Update(source);
}

void Mixer::SetVolume(SourceId id, float volume) {
    Source& source = Find(sources_, id);
    source.wish.volume = volume > 0 ? std::min(volume, 1.0f) : 0;
    Update(source);
}

void Mixer::Play(SourceId id) { Start(Find(sources_, id), 0); }

void Mixer::Stop(SourceId id) { StopVoice(Find(sources_, id)); }

bool Mixer::IsPlaying(SourceId id) const {
    const Source& source = Find(sources_, id);
    const std::lock_guard lock(mutex_);
    return source.voice && !source.voice->ended;
}

float Mixer::GetPosition(SourceId id) const {
    const Source& source = Find(sources_, id);
    const std::lock_guard lock(mutex_);
    if (!source.voice || source.voice->ended) return 0;
    return static_cast<float>(static_cast<double>(source.voice->position) / source.clip->Rate());
}

void Mixer::SetPosition(SourceId id, float seconds) {
    Source& source = Find(sources_, id);
    if (!source.voice || !source.clip) return;
    const double frame = static_cast<double>(seconds) * source.clip->Rate();
    // A clip of 132300 frames at 44100 a second, set to 5 s, asks for frame 220500 and gets
    // 132299, its last.
    const auto last = static_cast<double>(source.clip->Length() - 1);
    Start(source, static_cast<int64_t>(frame > 0 ? std::min(frame, last) : 0));
}

// The voice before fades out beside the new one.
void Mixer::Start(Source& source, int64_t frame) {
    StopVoice(source);
    if (!source.clip) return;
    auto voice = std::make_unique<Voice>(source.clip, frame, source.wish);

    // Must stay declared before the lock, since locals are destroyed in reverse order.
    std::vector<std::unique_ptr<Voice>> over;  // freed without the lock
    const std::lock_guard lock(mutex_);
    // Pointers to ended voices must go before the voices do. Exchange has already left those out
    // of sounding_, so the audio thread holds none either.
    for (Source& other : sources_) {
        if (other.voice && other.voice->ended) other.voice = nullptr;
    }
    const auto first_over = std::stable_partition(voices_.begin(), voices_.end(), [](auto& v) { return !v->ended; });
    std::move(first_over, voices_.end(), std::back_inserter(over));
    voices_.erase(first_over, voices_.end());
    // With 64 voices, fading ones included, the new sound is dropped and its source stays without
    // a voice.
    if (voices_.size() == MOST_VOICES) return;
    source.voice = voice.get();
    voices_.push_back(std::move(voice));
}

void Mixer::StopVoice(Source& source) {
    if (!source.voice) return;
    const std::lock_guard lock(mutex_);
    source.voice->wish.stopped = true;
    // Letting go here keeps a later Update, whose wish has stopped = false, from reviving a fading
    // voice.
    source.voice = nullptr;
}

void Mixer::Update(Source& source) {
    if (!source.voice) return;
    const std::lock_guard lock(mutex_);
    source.voice->wish = source.wish;
}

void Mixer::Mix(std::span<SoundFrame> frames) {
    Exchange();
    for (SoundFrame& frame : frames) {
        // Calls may ask for any number of frames; the rest of a block waits in ready_ for the next
        // call.
        if (next_ready_ == LOOK_AHEAD) MixAhead();
        frame = ready_[next_ready_++];
    }
    Exchange();
}

void Mixer::Exchange() {
    // The audio thread does not wait. If the lock is taken, it mixes on with the last list and
    // wishes until a later Exchange succeeds.
    const std::unique_lock lock(mutex_, std::try_to_lock);
    if (!lock) return;
    sounding_.clear();
    for (const std::unique_ptr<Voice>& voice : voices_) {
        if (voice->ended) continue;
        voice->Exchange();
        if (!voice->ended) sounding_.push_back(voice.get());
    }
}

// The gain moves in straight lines from block to block and is never more than either of them bears.
void Mixer::MixAhead() {
    ready_ = ahead_;
    const float gain_ready = gain_ahead_;
    ahead_.fill({});
    for (Voice* voice : sounding_) voice->AddTo(ahead_);

    float peak = 0;
    for (const SoundFrame& frame : ahead_) peak = std::max({peak, std::abs(frame.left), std::abs(frame.right)});
    gain_ahead_ = peak > LOUDEST ? LOUDEST / peak : 1;

    // This is the gain where ready_ ends and ahead_ begins, so both blocks bound it. A peak of
    // 1.94 ahead allows 0.97 / 1.94 = 0.5: the block before it sinks from 1 to 0.5, and the loud
    // one starts low enough. Later the gain climbs by at most 0.002 a block.
    const float next_gain = std::min({gain_ready, gain_ahead_, gain_ + RECOVERY});
    for (std::size_t i = 0; i < ready_.size(); ++i) {
        const float gain = gain_ + (next_gain - gain_) * static_cast<float>(i) / static_cast<float>(LOOK_AHEAD);
        ready_[i].left *= gain;
        ready_[i].right *= gain;
    }
    gain_ = next_gain;
    next_ready_ = 0;
}

}  // namespace engine
