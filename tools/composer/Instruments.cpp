#include "tools/composer/Instruments.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <numbers>

namespace korvale::composer {

namespace {

// One wave of a tone whose overtones get weaker by `fall`.
class Wave {
public:
    Wave(int overtones, double fall) {
        for (std::size_t i = 0; i < wave_.size(); ++i)
            for (int n = 1; n <= overtones; ++n)
                wave_[i] += std::sin(2 * std::numbers::pi * n * double(i) / double(wave_.size())) / std::pow(n, fall);
    }
    double operator()(double f, double t) const {
        const double turns = f * t;
        return wave_[std::size_t((turns - std::floor(turns)) * double(wave_.size())) % wave_.size()];
    }

private:
    std::array<double, 4096> wave_{};
};

double swell(double t, double length, double rise, double fall) {
    return std::min({1.0, t / rise, std::max(0.0, (length - t) / fall)});
}

double noise() {
    static std::uint32_t state = 1;
    state = state * 1664525 + 1013904223;
    return double(std::int32_t(state)) / 2147483648.0;
}

}  // namespace

double pad(double f, double t, double length) {
    static const Wave wave(7, 1.7);
    return swell(t, length, 0.7, 1.1) * (wave(f * 0.997, t) + wave(f, t) + wave(f * 1.0035, t)) / 3;
}

double pluck(double f, double t) {
    static const Wave bright(9, 1.2), dark(3, 1.8);
    const double share = std::exp(-14 * t);
    return std::min(1.0, t / 0.003) * std::exp(-5 * t) * (share * bright(f, t) + (1 - share) * dark(f, t));
}

double lead(double f, double t, double length) {
    static const Wave wave(5, 1.9);
    const double vibrato = 0.004 * std::min(1.0, t * 2) * std::sin(2 * std::numbers::pi * 5 * t) / 5;
    return swell(t, length, 0.03, 0.25) * wave(f, t + vibrato);
}

double bass(double f, double t, double length) {
    static const Wave wave(4, 1.5);
    return swell(t, length, 0.008, 0.06) * std::exp(-1.2 * t) * wave(f, t);
}

double kick(double t) {
    return std::exp(-9 * t) * std::sin(2 * std::numbers::pi * (46 * t + 3.2 * (1 - std::exp(-32 * t))));
}

double clap(double t) {
    static double before = 0;
    const double now = noise(), sharp = now - before;
    before = now;
    const double hands = t < 0.024 ? std::exp(-160 * std::fmod(t, 0.012)) : std::exp(-22 * (t - 0.024));
    return hands * (0.6 * sharp + 0.25 * now);
}

double hat(double t) {
    static double before = 0;
    const double now = noise(), sharp = now - before;
    before = now;
    return std::exp(-70 * t) * sharp;
}

}  // namespace korvale::composer
