// Building blocks shared by the instruments and the mixer.
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>
#include <vector>

namespace soundkit {

constexpr double RATE = 44100;
constexpr double PI = std::numbers::pi;
constexpr int CONTROL_STEP = 32;  // frames between two updates of slow values such as pitch

using Mono = std::vector<float>;

inline double ToHz(double semitone) { return 440 * std::exp2((semitone - 69) / 12); }
inline double ToGain(double decibel) { return std::pow(10, decibel / 20); }
inline size_t ToFrames(double seconds) { return size_t(std::max(0.0, seconds) * RATE); }

// How much is left after `time` of something that falls by 60 dB in `ring` seconds.
inline double Fade(double time, double ring) { return std::exp(-6.908 * time / ring); }

// Rises from 0 to 1 over `length`, without corners.
inline double Ease(double time, double length) {
    if (time >= length) return 1;
    return time <= 0 ? 0 : 0.5 - 0.5 * std::cos(PI * time / length);
}

// sin(2 pi turns), to about 0.001 of the true value.
inline float TurnSine(double turns) {
    const float x = float(turns - std::floor(turns)) * 2 - 1;  // one turn is -1..1
    const float y = -4 * x * (1 - std::abs(x));
    return y * (0.775f + 0.225f * std::abs(y));
}

// A line through points in time, such as the path of a note's pitch.
struct Curve {
    struct Point {
        double time, value;
    };
    std::vector<Point> points;

    double At(double time) const {
        size_t i = 0;
        while (i < points.size() && points[i].time <= time) ++i;
        if (i == 0) return points.front().value;
        if (i == points.size()) return points.back().value;
        const Point &a = points[i - 1], &b = points[i];
        return a.value + (b.value - a.value) * (time - a.time) / (b.time - a.time);
    }
};

class Random {
public:
    explicit Random(uint32_t seed) : state_(seed * 2654435761u + 0x9E3779B9u) {
        for (int i = 0; i < 3; ++i) Next();
    }
    float Noise() { return float(Next()) * 0x1p-31f - 1; }  // -1..1
    double Between(double low, double high) { return low + (high - low) * (Next() * 0x1p-32); }
    double Bell() { return (Noise() + Noise() + Noise()) * 1.0; }  // deviation 1

private:
    uint32_t Next() {
        state_ ^= state_ << 13;
        state_ ^= state_ >> 17;
        return state_ ^= state_ << 5;
    }
    uint32_t state_;
};

// Second-order filter, after the usual audio cookbook formulas.
class Biquad {
public:
    static Biquad LowPass(double hz, double q = 0.707) {
        const Angle a(hz, q);
        return {(1 - a.cosine) / 2, 1 - a.cosine, (1 - a.cosine) / 2, 1 + a.alpha, -2 * a.cosine, 1 - a.alpha};
    }
    static Biquad HighPass(double hz, double q = 0.707) {
        const Angle a(hz, q);
        return {(1 + a.cosine) / 2, -1 - a.cosine, (1 + a.cosine) / 2, 1 + a.alpha, -2 * a.cosine, 1 - a.alpha};
    }
    static Biquad BandPass(double hz, double q) {
        const Angle a(hz, q);
        return {a.alpha, 0, -a.alpha, 1 + a.alpha, -2 * a.cosine, 1 - a.alpha};
    }
    static Biquad Bell(double hz, double q, double decibel) {
        const Angle a(hz, q);
        const double g = ToGain(decibel / 2);
        return {1 + a.alpha * g, -2 * a.cosine, 1 - a.alpha * g, 1 + a.alpha / g, -2 * a.cosine, 1 - a.alpha / g};
    }
    static Biquad HighShelf(double hz, double decibel, double q = 0.707) {
        const Angle a(hz, q);
        const double g = ToGain(decibel / 2), root = 2 * std::sqrt(g) * a.alpha, c = a.cosine;
        return {g * (g + 1 + (g - 1) * c + root), -2 * g * (g - 1 + (g + 1) * c), g * (g + 1 + (g - 1) * c - root),
                g + 1 - (g - 1) * c + root,       2 * (g - 1 - (g + 1) * c),      g + 1 - (g - 1) * c - root};
    }

    float operator()(float in) {
        const double out = b0_ * in + s1_;
        s1_ = b1_ * in - a1_ * out + s2_;
        s2_ = b2_ * in - a2_ * out;
        return float(out);
    }
    void Run(Mono& sound) {
        for (float& frame : sound) frame = (*this)(frame);
    }

private:
    struct Angle {
        Angle(double hz, double q) {
            const double w = 2 * PI * std::min(hz, 0.49 * RATE) / RATE;
            cosine = std::cos(w);
            alpha = std::sin(w) / (2 * q);
        }
        double cosine, alpha;
    };
    Biquad(double b0, double b1, double b2, double a0, double a1, double a2)
        : b0_(b0 / a0), b1_(b1 / a0), b2_(b2 / a0), a1_(a1 / a0), a2_(a2 / a0) {}
    double b0_, b1_, b2_, a1_, a2_, s1_ = 0, s2_ = 0;
};

// Band-pass filter whose centre may move while it runs (for breath, wind and vowels).
class MovingBand {
public:
    void Tune(double hz, double q) {
        const double g = std::tan(PI * std::min(hz, 0.45 * RATE) / RATE);
        damping_ = float(1 / q);
        scale_ = float(1 / (1 + g * (g + 1 / q)));
        g_ = float(g);
    }
    float operator()(float in) {
        const float high = (in - (damping_ + g_) * band_ - low_) * scale_;
        const float band = g_ * high + band_;
        band_ = g_ * high + band;
        const float low = g_ * band + low_;
        low_ = g_ * band + low;
        return band * damping_;
    }

private:
    float g_ = 0, damping_ = 1, scale_ = 1, band_ = 0, low_ = 0;
};

// One period of a wave built from the strengths of its harmonics.
class Wave {
public:
    Wave(const std::vector<float>& harmonics, double highest_hz) : table_(SIZE + 1) {
        for (size_t h = 0; h < harmonics.size() && (h + 1) * highest_hz < 0.45 * RATE; ++h)
            for (int i = 0; i <= SIZE; ++i) table_[i] += harmonics[h] * TurnSine(double(i) * (h + 1) / SIZE);
    }
    float At(double turns) const {
        const double place = (turns - std::floor(turns)) * SIZE;
        const int i = int(place);
        return table_[i] + float(place - i) * (table_[i + 1] - table_[i]);
    }

private:
    static constexpr int SIZE = 1024;
    Mono table_;
};

// The wood or skin behind a string or reed: a few resonances added to the plain sound.
struct Resonance {
    double hz, q, gain;
};
inline void AddBody(Mono& sound, const std::vector<Resonance>& body) {
    const Mono plain = sound;
    for (const Resonance& r : body) {
        Biquad band = Biquad::BandPass(r.hz, r.q);
        for (size_t i = 0; i < sound.size(); ++i) sound[i] += float(r.gain) * band(plain[i]);
    }
}

}  // namespace soundkit
