#include "tools/sound/mixer.h"

namespace soundkit {

namespace {

constexpr double CEILING = -2.5;  // dB: leaves space for what the codec adds
constexpr double SQUASH = 3;      // dB: peaks may be pressed by so much, not more

double Peak(const Stereo& sound) {
    float highest = 1e-9f;
    for (size_t i = 0; i < sound.Frames(); ++i)
        highest = std::max({highest, std::abs(sound.left[i]), std::abs(sound.right[i])});
    return highest;
}

// What rings on after the end of a loop belongs to its beginning.
void Wrap(Stereo& sound, size_t frames) {
    for (Mono* side : {&sound.left, &sound.right}) {
        for (size_t i = frames; i < side->size(); ++i) (*side)[i % frames] += (*side)[i];
        side->resize(frames);
    }
}

// Cuts the silence after a sound and lets its last moments fade; the more of them, the more is cut short.
void Trim(Stereo& sound, double longest) {
    size_t end = sound.Frames();
    const bool cut = longest > 0 && end > ToFrames(longest);
    if (cut) end = ToFrames(longest);
    while (end > 1 && std::max(std::abs(sound.left[end - 1]), std::abs(sound.right[end - 1])) < 0.0012f) --end;
    sound.Resize(end);
    const size_t tail = std::min(end, ToFrames(cut ? longest / 3 : 0.04));
    for (size_t i = 0; i < tail; ++i) {
        const float gain = float(Ease(double(i), double(tail)));
        sound.left[end - 1 - i] *= gain;
        sound.right[end - 1 - i] *= gain;
    }
}

// Holds peaks below the ceiling. In a loop the end leads into the beginning.
void Limit(Stereo& sound, bool loop) {
    const int ahead = int(ToFrames(0.004)), frames = int(sound.Frames());
    const float top = float(ToGain(CEILING));
    const auto wanted = [&](int i) {
        if (loop) i = (i % frames + frames) % frames;
        else if (i < 0 || i >= frames) return 1.0f;
        return std::min(1.0f, top / (std::max(std::abs(sound.left[i]), std::abs(sound.right[i])) + 1e-9f));
    };
    // The gain needed soon, held for a while, recovering slowly; then smoothed over the time we look ahead.
    std::vector<float> held(frames + 2 * ahead);
    float gain = 1;
    const float recover = float(1 - std::exp(-1 / (0.12 * RATE)));
    for (int i = loop ? -int(ToFrames(1)) : -ahead; i < frames + ahead; ++i) {
        gain = std::min(gain + (1 - gain) * recover, wanted(i));
        if (i >= -ahead) held[i + ahead] = gain;
    }
    std::vector<float> lowest = held;
    for (int i = int(held.size()) - 2; i >= 0; --i)  // reach the low gain before the peak, along a straight line
        lowest[i] = std::min(held[i], lowest[i + 1] + 1.0f / float(ahead));
    for (int i = 0; i < frames; ++i) {
        sound.left[i] *= lowest[i + ahead];
        sound.right[i] *= lowest[i + ahead];
    }
}

}  // namespace

void Master(Stereo& sound, const Score& score) {
    if (score.loop) Wrap(sound, ToFrames(score.Seconds(score.beats)));
    for (int pass = 0; pass < 3; ++pass) {  // pressing peaks costs loudness, so come closer step by step
        const Loudness now = Measure(sound);
        const double wanted = ToGain(score.loudness - (score.loop ? now.whole : now.loudest));
        sound.Scale(std::min(wanted, ToGain(CEILING + SQUASH) / Peak(sound)));
        Limit(sound, score.loop);
    }
    if (!score.loop) Trim(sound, score.length);
}

}  // namespace soundkit
