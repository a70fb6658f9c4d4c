#include "tools/sound/mixer.h"

namespace soundkit {

namespace {

// The ear's weighting of ITU-R BS.1770, made for our sample rate.
Mono Weighted(Mono sound) {
    Biquad::HighShelf(1500, 4.0).Run(sound);
    Biquad::HighPass(38, 0.5).Run(sound);
    return sound;
}

double ToLufs(double power) { return -0.691 + 10 * std::log10(power + 1e-12); }

double Average(const std::vector<double>& blocks, double gate) {
    double sum = 0;
    int count = 0;
    for (double block : blocks)
        if (ToLufs(block) > gate) sum += block, ++count;
    return count ? sum / count : 0;
}

}  // namespace

std::vector<double> Powers(const Stereo& sound) {
    const Mono left = Weighted(sound.left), right = Weighted(sound.right);
    const size_t block = ToFrames(0.1);
    std::vector<double> blocks(left.size() / block + 1);
    for (size_t i = 0; i < left.size(); ++i)
        blocks[i / block] += (double(left[i]) * left[i] + double(right[i]) * right[i]) / double(block);
    return blocks;
}

Loudness Measure(const Stereo& sound) {
    std::vector<double> quarters = Powers(sound);
    quarters.resize(std::max<size_t>(4, quarters.size()));
    std::vector<double> blocks;  // of 400 ms, every 100 ms
    for (size_t i = 0; i + 4 <= quarters.size(); ++i)
        blocks.push_back((quarters[i] + quarters[i + 1] + quarters[i + 2] + quarters[i + 3]) / 4);
    const double relative_gate = ToLufs(Average(blocks, -70)) - 10;
    return {ToLufs(Average(blocks, std::max(-70.0, relative_gate))),
            ToLufs(*std::max_element(blocks.begin(), blocks.end()))};
}

}  // namespace soundkit
