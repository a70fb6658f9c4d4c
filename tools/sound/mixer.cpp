#include "tools/sound/mixer.h"

#include <array>

namespace soundkit {

namespace {

constexpr double REFERENCE = -24;   // LUFS of a part at level 0, before mastering
constexpr double LEAD_ABOVE = 4.8;  // dB by which the melody stands over everything else

void Add(Stereo& to, const Stereo& from, double gain) {
    if (to.Frames() < from.Frames()) to.Resize(from.Frames());
    for (size_t i = 0; i < from.Frames(); ++i) {
        to.left[i] += float(gain) * from.left[i];
        to.right[i] += float(gain) * from.right[i];
    }
}

// Rides the fader of the lead as an engineer would, so that it stands out whatever the others do.
std::vector<float> RideLead(const Stereo& lead, const Stereo& rest) {
    constexpr int REACH = 30;  // blocks of 100 ms to both sides that count
    const std::vector<double> ours = Powers(lead), theirs = Powers(rest);
    const double silence = *std::max_element(ours.begin(), ours.end()) * 0.01;
    std::vector<float> gains(ours.size() + 1, 1.0f);
    for (int i = 0; i < int(ours.size()); ++i) {
        double our_sum = 0, their_sum = 0;
        for (int j = std::max(0, i - REACH); j < std::min({i + REACH, int(ours.size()), int(theirs.size())}); ++j) {
            if (ours[j] < silence) continue;
            const double weight = 1 + std::cos(PI * (j - i) / REACH);
            our_sum += weight * ours[j];
            their_sum += weight * theirs[j];
        }
        const double above = 10 * std::log10((our_sum + 1e-12) / (their_sum + 1e-12));
        gains[i] = float(ToGain(std::clamp(LEAD_ABOVE - above, -8.0, 8.0)));
    }
    gains.back() = gains[ours.size() - 1];
    return gains;
}

void Ride(Stereo& sound, const std::vector<float>& gains) {
    const double block = double(ToFrames(0.1));
    for (size_t i = 0; i < sound.Frames(); ++i) {
        const double place = std::min(double(i) / block, double(gains.size() - 2));
        const float part = float(place - std::floor(place)),
                    gain = gains[size_t(place)] * (1 - part) + gains[size_t(place) + 1] * part;
        sound.left[i] *= gain;
        sound.right[i] *= gain;
    }
}

// One pass for all: each filter waits for its own last step only, so that the processor works on many at a time.
template <size_t COUNT>
void Filter(Stereo& sound, const std::array<Biquad, COUNT>& shapes) {
    std::array<Biquad, COUNT> left_shapes = shapes, right_shapes = shapes;
    for (size_t i = 0; i < sound.Frames(); ++i) {
        float left = sound.left[i], right = sound.right[i];
        for (Biquad& shape : left_shapes) left = shape(left);
        for (Biquad& shape : right_shapes) right = shape(right);
        sound.left[i] = left;
        sound.right[i] = right;
    }
}

// A little more depth and air, a little less of the middle, where all instruments meet.
void Equalise(Stereo& sound) {
    Filter(sound, std::array{Biquad::HighPass(32), Biquad::Bell(100, 0.7, 3.5), Biquad::Bell(900, 0.6, -2.5),
                             Biquad::HighShelf(6000, 2.5)});
}

}  // namespace

Stereo Mix(const Score& score, std::vector<Stereo>* tracks) {
    struct Bus {
        Stereo dry, room;
    } lead, rest;
    for (const Part& part : score.parts) {
        Stereo track = Perform(score, part);
        if (part.cut > 0) Filter(track, std::array{Biquad::HighPass(part.cut)});
        Equalise(track);
        track.Scale(ToGain(REFERENCE + part.level - Measure(track).whole));
        Bus& bus = part.lead ? lead : rest;
        Add(bus.dry, track, 1);
        Add(bus.room, track, part.room);
        if (tracks) tracks->push_back(std::move(track));
    }
    if (lead.dry.Frames() > 0) {
        const std::vector<float> gains = RideLead(lead.dry, rest.dry);
        Ride(lead.dry, gains);
        Ride(lead.room, gains);
        for (size_t p = 0; tracks && p < tracks->size(); ++p)
            if (score.parts[p].lead) Ride((*tracks)[p], gains);
    }

    Stereo sound = std::move(rest.dry);
    Add(sound, lead.dry, 1);
    Add(rest.room, lead.room, 1);
    sound.Resize(sound.Frames() + ToFrames(score.room));
    AddRoom(sound, rest.room, score.room);
    Master(sound, score);
    return sound;
}

}  // namespace soundkit
