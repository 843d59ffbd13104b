#include "tools/composer/Stadium.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <numbers>
#include <random>

namespace korvale::composer {

namespace {

constexpr double turn = 2 * std::numbers::pi;

// Lets a band of tones through, as a mouth does.
class Formant {
public:
    void tune(double f, double width) {
        const double r = std::exp(-std::numbers::pi * width / rate);
        a_ = 2 * r * std::cos(turn * f / rate);
        b_ = -r * r;
        gain_ = (1 - r) * std::sqrt(1 - 2 * r * std::cos(2 * turn * f / rate) + r * r);
    }
    double operator()(double in) {
        const double out = gain_ * in + a_ * last_ + b_ * before_;
        before_ = last_;
        return last_ = out;
    }

private:
    double a_ = 0, b_ = 0, gain_ = 0, last_ = 0, before_ = 0;
};

// What a crowd does at a moment; shares from 0 to 1.
struct Mood {
    double loud = 1;
    double high = 0;   // how far the voices go up
    double open = .5;  // from "oh" to "ah"
    double breath = .4;
};

using Course = std::function<Mood(double t)>;

class Throat {
public:
    Throat(std::mt19937& dice, double length) {
        std::uniform_real_distribution<double> any(0, 1);
        pitch_ = any(dice) < .75 ? 105 + 75 * any(dice) : 190 + 90 * any(dice);
        phase_ = any(dice);
        begin_ = any(dice) * length;
        every_ = 1.1 + 2.4 * any(dice);
        share_ = .35 + .5 * any(dice);
        side_ = 2 * any(dice) - 1;
        near_ = .4 + .6 * any(dice);
        seed_ = std::uint32_t(dice());
    }
    // `all`: how much everybody shouts at once instead of now and then.
    void sing(Tape& tape, double length, const Course& course, double all) {
        Formant first, second, third;
        const auto count = std::size_t(length * rate);
        double phase = phase_;
        for (std::size_t i = 0; i < count; ++i) {
            const double t = double(i) / rate;
            const Mood mood = course(t);
            if (i % 256 == 0) {
                first.tune(430 + 330 * mood.open, 110);
                second.tune(820 + 420 * mood.open, 130);
                third.tune(2500 + 300 * mood.high, 260);
            }
            const double own = std::fmod(t + begin_, every_) / every_;
            const double call = own < share_ ? std::sin(std::numbers::pi * own / share_) : 0;
            const double loud = mood.loud * (all + (1 - all) * call);
            const double f = pitch_ * (1 + .75 * mood.high) * (1 + .03 * std::sin(turn * 4.7 * t + begin_));
            phase += f / rate;
            phase -= std::floor(phase);
            seed_ = seed_ * 1664525 + 1013904223;
            const double air = double(std::int32_t(seed_)) / 2147483648.0;
            const double source = (1 - mood.breath) * (2 * phase - 1) + mood.breath * air;
            const double voice = first(source) + .55 * second(source) + .22 * third(source);
            tape.left[i] += float(voice * loud * near_ * (1 - side_) / 2);
            tape.right[i] += float(voice * loud * near_ * (1 + side_) / 2);
        }
    }

private:
    double pitch_, phase_, begin_, every_, share_, side_, near_;
    std::uint32_t seed_;
};

double edges(double t, double length, double rise, double fall) {
    return std::clamp(t / rise, 0.0, 1.0) * std::clamp((length - t) / fall, 0.0, 1.0);
}

void crowd(Tape& tape, double length, int throats, unsigned seed, double all, const Course& course) {
    std::mt19937 dice(seed);
    for (int i = 0; i < throats; ++i) Throat(dice, length).sing(tape, length, course, all);
}

void clapping(Tape& tape, double at, double volume, unsigned seed) {
    std::mt19937 dice(seed);
    std::uniform_real_distribution<double> any(0, 1);
    for (int i = 0; i < 24; ++i)
        tape.play(at + .035 * any(dice), .09, volume * (.3 + .7 * any(dice)), 1.6 * any(dice) - .8, 0, clap);
}

}  // namespace

Tape murmur() {
    constexpr double length = 21;  // the next one begins after 19.5, in the same swell
    Tape tape(length);
    crowd(tape, length, 56, 7, .12, [](double t) {
        // Where two overlap they are as loud as one.
        const double share = std::sin(std::numbers::pi / 2 * edges(t, length, 1.5, 1.5));
        return Mood{share * (.8 + .2 * std::sin(turn * t / 6.5)), .04, .35, .62};
    });
    return tape;
}

Tape ambience(int number) {
    constexpr double length = 11;
    Tape tape(length);
    const auto end = [](double t) { return edges(t, length, 1.2, 2.5); };
    if (number == 2)  // single calls out of the rows
        crowd(tape, length, 20, 21, 0, [=](double t) { return Mood{end(t), .35, .75, .25}; });
    if (number == 3 || number == 4)  // in step: five claps, or drums under two tones
        for (double at = 1; at < length - 2; at += 2.4)
            for (const double beat : {0.0, .4, .8, 1.0, 1.2})
                number == 3 ? clapping(tape, at + beat, .5 * end(at), unsigned(at * 100 + beat * 10))
                            : tape.play(at + beat, .5, .9 * end(at), -.3, .2, kick);
    if (number == 4)
        crowd(tape, length, 26, 33, .9, [=](double t) {
            const double step = std::fmod(t - 1 + 2.4, 2.4);
            return Mood{end(t) * (step < 1.5 ? .8 : .05), step < .8 ? .25 : .05, .45, .3};
        });
    if (number == 5)  // a song that everybody knows
        crowd(tape, length, 28, 41, .85, [=](double t) {
            constexpr std::array<double, 8> tune{.05, .05, .3, .2, .05, .2, .4, .05};
            const double step = std::fmod(t, .62) / .62;
            return Mood{end(t) * (.25 + .75 * std::sin(std::numbers::pi * step)), tune[std::size_t(t / .62) % 8], .5,
                        .28};
        });
    if (number == 6)  // a chance goes by
        crowd(tape, length, 36, 57, .8, [=](double t) {
            const double wave = std::exp(-(t - 3.2) * (t - 3.2) / 2.2);
            return Mood{end(t) * (.12 + wave), .5 * std::max(0.0, 1 - std::abs(t - 2.6) / 2.4), .2, .35};
        });
    return tape;
}

Tape scream() {
    constexpr double length = 4.5;
    Tape tape(length);
    crowd(tape, length, 44, 71, .8, [](double t) {
        return Mood{edges(t, length, .7, 2), .3 + .4 * std::min(1.0, t / 1.4), .5 + .3 * std::min(1.0, t), .4};
    });
    return tape;
}

Tape cheer() {
    constexpr double length = 9;
    Tape tape(length);
    crowd(tape, length, 64, 83, .85, [](double t) {
        return Mood{edges(t, length, .12, 5) * (1 + .25 * std::sin(turn * 1.3 * t)), .75 * std::exp(-t / 4), .95, .5};
    });
    for (double at = 2; at < 6.5; at += .23) clapping(tape, at, .16 * (7 - at) / 5, unsigned(at * 100));
    return tape;
}

Tape shot(int number) {
    Tape tape(.32);
    const double low = 92 + 14 * number;
    tape.play(0, .3, 1, 0, 0, [low](double t) {
        const double body = std::exp(-26 * t) * std::sin(turn * (low * t + 1.3 * (1 - std::exp(-70 * t))));
        const double skin = std::exp(-60 * t) * std::sin(turn * low * 4.3 * t);
        return body + .4 * skin;
    });
    tape.play(0, .05, .22, 0, 0, hat);
    return tape;
}

}  // namespace korvale::composer
