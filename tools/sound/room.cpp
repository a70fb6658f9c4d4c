// A room: sixteen echoes that feed each other, each losing its treble on the way.
#include <array>

#include "tools/sound/mixer.h"

namespace soundkit {

namespace {

// Smears a sound in time without colouring it.
class Diffuser {
public:
    explicit Diffuser(size_t frames) : line_(frames) {}
    float operator()(float in) {
        float& stored = line_[place_++ % line_.size()];
        const float out = stored - 0.6f * in;
        stored = in + 0.6f * out;
        return out;
    }

private:
    Mono line_;
    size_t place_ = 0;
};

struct Echo {
    Mono line;
    float keep, dull = 0;
};

}  // namespace

void AddRoom(Stereo& sound, const Stereo& send, double seconds) {
    constexpr std::array<size_t, 16> LENGTHS = {887,  1021, 1163, 1213, 1439, 1481, 1697, 1867,
                                                1931, 2243, 2309, 2671, 2833, 3257, 3389, 4021};
    constexpr size_t FIRST = 620;  // frames until the first wall answers
    constexpr float TREBLE = 0.6f;

    std::vector<Echo> echoes;
    for (size_t length : LENGTHS) echoes.push_back({Mono(length), float(Fade(double(length) / RATE, seconds))});
    std::array<std::vector<Diffuser>, 2> diffusers;
    for (size_t length : {142, 379, 107, 277}) {
        diffusers[0].emplace_back(length);
        diffusers[1].emplace_back(length + 23);
    }
    std::array<Biquad, 2> thin = {Biquad::HighPass(260), Biquad::HighPass(260)};  // low echoes only muddy

    for (size_t i = FIRST; i < sound.Frames(); ++i) {
        std::array<float, 2> in{}, out{};
        for (size_t side = 0; side < 2; ++side) {
            const Mono& from = side ? send.right : send.left;
            in[side] = i - FIRST < from.size() ? thin[side](from[i - FIRST]) : 0;
            for (Diffuser& diffuse : diffusers[side]) in[side] = diffuse(in[side]);
        }
        float sum = 0;
        for (Echo& echo : echoes) {
            echo.dull += TREBLE * (echo.line[i % echo.line.size()] - echo.dull);
            sum += echo.dull * echo.keep;
        }
        for (size_t e = 0; e < echoes.size(); ++e) {
            const float now = echoes[e].dull * echoes[e].keep;
            echoes[e].line[i % echoes[e].line.size()] = in[e % 2] + now - sum / 8;
            out[e % 2] += e % 4 < 2 ? now : -now;
        }
        sound.left[i] += 0.36f * out[0];
        sound.right[i] += 0.36f * out[1];
    }
}

}  // namespace soundkit
