/*
 * Renders single notes as samples by handing a function of time to note(). Pitched instruments sum
 * sine tones; percussion shapes filtered noise or a falling tone. Piano, reed and bass get their
 * release from a shared helper, whereas the strings fade themselves. The noise instruments draw
 * from the caller's Dice, so repeated calls give different notes and advance its state.
 */
#include "tools/composer/Instruments.h"

#include <array>

namespace korvale::composer {
namespace {

// Generates a note that is released after `seconds` and fades out.
template <class Voice>
Note held(double seconds, double fading, Voice voice) {
    // The tail lasts seven times `fading`, long enough for the note to die away: .49 s for the
    // piano.
    return note(seconds + 7 * fading,
                [&](double t) { return voice(t) * (t > seconds ? decay(t - seconds, fading) : 1); });
}

}  // namespace

Note piano(double f, double seconds) {
    // Low notes decay more slowly: 1.25 s at 220 Hz, .8 s at 880 Hz.
    const double length = .35 + .9 * std::sqrt(220 / f);
    return held(seconds, .07, [=](double t) {
        // This is added to the phase, not to the output, so its sinking strength turns a bright
        // start mellow.
        const double hammer = (.25 + .95 * decay(t, .3)) * sine(f, t);
        return attack(t, .003) * decay(t, length) *
               (std::sin(twoPi * f * t + hammer) + .22 * decay(t, .06) * sine(7 * f, t) +
                .2 * decay(t, .4) * sine(3 * f, t));
    });
}

Note marimba(double f) {
    const double length = .22 * std::sqrt(440 / f);
    return note(7 * length, [=](double t) {
        return attack(t, .0015) * (decay(t, length) * sine(f, t) + .32 * decay(t, .05) * sine(3.93 * f, t) +
                                   .12 * decay(t, .018) * sine(9.2 * f, t));
    });
}

Note reed(double f, double seconds) {
    const double cents = std::pow(2, 12 / 1200.0) - 1;
    // The vibrato changes the frequency, so the phase is summed sample by sample; this relies on
    // calls in order of time, one per sample.
    double phase = 0;
    return held(seconds, .06, [=](double t) mutable {
        phase += f * (1 + (t > .25 ? cents * sine(5.2, t - .25) : 0)) / rate;
        const double bright = .45 + .55 * decay(t, .3), x = twoPi * phase;
        const double over =
            .42 * std::sin(2 * x) + .24 * std::sin(3 * x) + .1 * std::sin(4 * x) + .05 * std::sin(5 * x);
        return smoothStep(t / .045) * (.75 + .25 * decay(t, .4)) * (std::sin(x) + bright * over);
    });
}

Note strings(double f, double seconds) {
    constexpr double out = .7;
    std::array<double, 7> shares;
    // Halved because two tones share each overtone: .5 for the first, about .2 for the second.
    for (std::size_t i = 0; i < shares.size(); ++i) shares[i] = std::pow(double(i + 1), -1.35) / 2;
    return note(seconds + out, [=](double t) {
        const double high = .6 + .4 * smoothStep(t / 2.4);  // the overtones fade in
        double sum = 0;
        for (std::size_t i = 0; i < shares.size(); ++i) {
            const double over = double(i + 1) * f;
            // The two tones are .5 % apart and beat slowly, 1.1 times a second at 220 Hz.
            sum += shares[i] * (i < 2 ? 1 : high) * (sine(.9975 * over, t) + sine(1.0025 * over, t));
        }
        return smoothStep(t / .8) * smoothStep((seconds + out - t) / out) * sum;
    });
}

Note bass(double f, double seconds) {
    return held(seconds, .025, [=](double t) {
        const double string =
            sine(f, t) + (.35 + .3 * decay(t, .12)) * sine(2 * f, t) + .22 * decay(t, .2) * sine(3 * f, t);
        return attack(t, .006) * decay(t, 1.1) * std::tanh(1.25 * string);
    });
}

Note drum() {
    return note(.6, [](double t) {
        const double skin = std::sin(twoPi * (52 * t + 1.5 * (1 - decay(t, .022))));
        return attack(t, .002) * (decay(t, .09) * skin + .12 * decay(t, .006) * sine(1100, t));
    });
}

Note snap(Dice& dice) {
    constexpr double second = .011;  // the delay between the two sounds of a finger snap
    BandPass band(1750, 1.6);
    return note(.25, [&](double t) {
        const double palm = t < second ? 0 : .8 * decay(t - second, .035);
        return 2.4 * band(dice.noise()) * attack(t, .001) * (decay(t, .012) + palm);
    });
}

Note shaker(Dice& dice) {
    BandPass band(6800, 1.1);
    return note(.13, [&](double t) { return 1.6 * band(dice.noise()) * smoothStep(t / .012) * decay(t, .018); });
}

Note hand(Dice& dice) {
    // Drawn anew per call, so a group of claps doesn't sound like one.
    BandPass band(900 + 1300 * dice.u(), 1.7);
    return note(.07, [&](double t) { return 2 * band(dice.noise()) * attack(t, .0008) * decay(t, .01); });
}

}  // namespace korvale::composer
