#include "tools/composer/Instruments.h"

#include <array>

namespace korvale::composer {
namespace {

// A note that is let go after `seconds`, and fades.
template <class Voice>
Note held(double seconds, double fading, Voice voice) {
    return note(seconds + 7 * fading,
                [&](double t) { return voice(t) * (t > seconds ? fade(t - seconds, fading) : 1); });
}

}  // namespace

Note piano(double f, double seconds) {
    const double length = .35 + .9 * std::sqrt(220 / f);
    return held(seconds, .07, [=](double t) {
        const double hammer = (.25 + .95 * fade(t, .3)) * tone(f, t);
        return attack(t, .003) * fade(t, length) *
               (std::sin(turn * f * t + hammer) + .22 * fade(t, .06) * tone(7 * f, t) +
                .2 * fade(t, .4) * tone(3 * f, t));
    });
}

Note marimba(double f) {
    const double length = .22 * std::sqrt(440 / f);
    return note(7 * length, [=](double t) {
        return attack(t, .0015) * (fade(t, length) * tone(f, t) + .32 * fade(t, .05) * tone(3.93 * f, t) +
                                   .12 * fade(t, .018) * tone(9.2 * f, t));
    });
}

Note reed(double f, double seconds) {
    const double cents = std::pow(2, 12 / 1200.0) - 1;
    double phase = 0;
    return held(seconds, .06, [=](double t) mutable {
        phase += f * (1 + (t > .25 ? cents * tone(5.2, t - .25) : 0)) / rate;
        const double bright = .45 + .55 * fade(t, .3), x = turn * phase;
        const double over =
            .42 * std::sin(2 * x) + .24 * std::sin(3 * x) + .1 * std::sin(4 * x) + .05 * std::sin(5 * x);
        return rise(t / .045) * (.75 + .25 * fade(t, .4)) * (std::sin(x) + bright * over);
    });
}

Note strings(double f, double seconds) {
    constexpr double out = .7;
    std::array<double, 7> shares;
    for (std::size_t i = 0; i < shares.size(); ++i) shares[i] = std::pow(double(i + 1), -1.35) / 2;
    return note(seconds + out, [=](double t) {
        const double high = .6 + .4 * rise(t / 2.4);  // the upper tones come later
        double sum = 0;
        for (std::size_t i = 0; i < shares.size(); ++i) {
            const double over = double(i + 1) * f;
            sum += shares[i] * (i < 2 ? 1 : high) * (tone(.9975 * over, t) + tone(1.0025 * over, t));
        }
        return rise(t / .8) * rise((seconds + out - t) / out) * sum;
    });
}

Note bass(double f, double seconds) {
    return held(seconds, .025, [=](double t) {
        const double string =
            tone(f, t) + (.35 + .3 * fade(t, .12)) * tone(2 * f, t) + .22 * fade(t, .2) * tone(3 * f, t);
        return attack(t, .006) * fade(t, 1.1) * std::tanh(1.25 * string);
    });
}

Note drum() {
    return note(.6, [](double t) {
        const double skin = std::sin(turn * (52 * t + 1.5 * (1 - fade(t, .022))));
        return attack(t, .002) * (fade(t, .09) * skin + .12 * fade(t, .006) * tone(1100, t));
    });
}

Note snap(Dice& dice) {
    constexpr double second = .011;  // the finger meets the palm
    Band band(1750, 1.6);
    return note(.25, [&](double t) {
        const double palm = t < second ? 0 : .8 * fade(t - second, .035);
        return 2.4 * band(dice.noise()) * attack(t, .001) * (fade(t, .012) + palm);
    });
}

Note shaker(Dice& dice) {
    Band band(6800, 1.1);
    return note(.13, [&](double t) { return 1.6 * band(dice.noise()) * rise(t / .012) * fade(t, .018); });
}

Note hand(Dice& dice) {
    Band band(900 + 1300 * dice.u(), 1.7);
    return note(.07, [&](double t) { return 2 * band(dice.noise()) * attack(t, .0008) * fade(t, .01); });
}

}  // namespace korvale::composer
