#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <numbers>

namespace korvale::composer {

inline constexpr int rate = 48'000;  // samples a second; the client mixes at the same rate
inline constexpr double twoPi = 2 * std::numbers::pi;

// Envelopes over the time t in seconds.
inline double decay(double t, double length) {
    return std::exp(-t / length);
}
inline double sine(double f, double t) {
    return std::sin(twoPi * f * t);
}
// Interpolates smoothly from 0 to 1 as `part` does.
inline double smoothStep(double part) {
    const double x = std::clamp(part, 0.0, 1.0);
    return x * x * (3 - 2 * x);
}
inline double attack(double t, double length) {
    return std::min(1.0, t / length);
}

// A random generator with a fixed seed, so that each build gives the same sounds.
class Dice {
public:
    explicit Dice(std::uint32_t seed) : state_(seed) { u(); }

    double u() {  // from 0 to 1
        state_ = state_ * 6364136223846793005u + 1442695040888963407u;
        return double(state_ >> 32) * 0x1p-32;
    }
    double about(double middle, double share) { return middle * (1 + share * noise()); }
    double noise() { return 2 * u() - 1; }  // from -1 to 1

private:
    std::uint64_t state_;
};

// A band-pass filter around `f` with unit gain; a higher `q` makes it narrower.
class BandPass {
public:
    BandPass() = default;
    BandPass(double f, double q) { tune(f, q); }
    void tune(double f, double q) {
        const double w = twoPi * f / rate, alpha = std::sin(w) / (2 * q);
        in_ = alpha / (1 + alpha);
        last_ = 2 * std::cos(w) / (1 + alpha);
        before_ = (alpha - 1) / (1 + alpha);
    }
    double operator()(double x) {
        const double y = in_ * x + first_;
        first_ = last_ * y + second_;
        second_ = before_ * y - in_ * x;
        return y;
    }

private:
    double in_ = 0, last_ = 0, before_ = 0;
    double first_ = 0, second_ = 0;
};

// A low-pass filter with the cut-off frequency `f`.
class LowPass {
public:
    explicit LowPass(double f) : share_(1 - std::exp(-twoPi * f / rate)) {}
    double operator()(double x) { return now_ += share_ * (x - now_); }

private:
    double share_, now_ = 0;
};

// Noise below the frequency `f` with the standard deviation `share`.
class SmoothNoise {
public:
    SmoothNoise(Dice& dice, double f, double share) : dice_(dice), low_(f) {
        const double passes = 1 - std::exp(-twoPi * f / rate);
        gain_ = share * std::sqrt(3 * (2 - passes) / passes);
    }
    double operator()() { return gain_ * low_(dice_.noise()); }

private:
    Dice& dice_;
    LowPass low_;
    double gain_;
};

}  // namespace korvale::composer
