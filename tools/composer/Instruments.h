#pragma once

#include <vector>

namespace korvale::composer {

inline constexpr int rate = 44'100;

// A piece that begins anew where it ends: what still sounds there runs into its beginning.
class Tape {
public:
    explicit Tape(double seconds) : left(std::size_t(seconds * rate)), right(left.size()) {}

    // `side`: -1 left to 1 right. Echoes follow three eighths of a second apart.
    template <class Voice>
    void play(double at, double length, double volume, double side, double echo, Voice voice) {
        const auto count = std::size_t(length * rate);
        for (std::size_t i = 0; i < count; ++i) {
            const double sample = voice(double(i) / rate) * volume;
            add(at + double(i) / rate, sample, side);
            if (echo > 0) {
                add(at + beatDelay + double(i) / rate, sample * echo, -side);
                add(at + 2 * beatDelay + double(i) / rate, sample * echo * echo, side);
            }
        }
    }

    double beatDelay = 0.375;
    std::vector<float> left, right;

private:
    void add(double at, double sample, double side) {
        const auto i = std::size_t(at * rate + 0.5) % left.size();
        left[i] += float(sample * (1 - side) / 2);
        right[i] += float(sample * (1 + side) / 2);
    }
};

// What sounds `t` seconds after its start; `f` is the pitch in hertz.
double pad(double f, double t, double length);
double pluck(double f, double t);
double lead(double f, double t, double length);
double bass(double f, double t, double length);
double kick(double t);
double clap(double t);
double hat(double t);

}  // namespace korvale::composer
