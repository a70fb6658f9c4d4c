#include "tools/sound/mixer.h"

namespace soundkit {

namespace {

// The ear's weighting of ITU-R BS.1770, made for our sample rate.
class Ear {
public:
    double Power(float frame) {
        const double heard = low_(high_(frame));
        return heard * heard;
    }

private:
    Biquad high_ = Biquad::HighShelf(1500, 4.0), low_ = Biquad::HighPass(38, 0.5);
};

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
    Ear left, right;
    const size_t block = ToFrames(0.1);
    std::vector<double> blocks(sound.Frames() / block + 1);
    for (size_t i = 0; i < sound.Frames(); ++i)
        blocks[i / block] += (left.Power(sound.left[i]) + right.Power(sound.right[i])) / double(block);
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
