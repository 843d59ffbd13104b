/*
 * Synthesises short percussive sounds from decaying sine tones and filtered noise. One recipe
 * makes the three kicks from different sets of numbers; the click has a simpler one without echo.
 * Both render a note, lay it on a stereo tape and scale its peak last, because echo and fades
 * change the peak.
 */
#include "tools/composer/Ball.h"

namespace korvale::composer {
namespace {

struct Kick {
    double low, length;  // of the thump
    double knock;
    double slap, edge;  // of the shoe
    double air;         // frequency of the ball's resonance
};

// The phase of a tone whose frequency falls to `f`: it starts higher, gains `ahead` seconds, and settles within a few
// times `soon`.
double falling(double f, double ahead, double soon, double t) {
    // The offset adds f * ahead extra cycles in total: for the thump of inside(), 112 * .0115 or
    // about 1.3.
    return sine(f, t + ahead * (1 - decay(t, soon)));
}

// One factor for both sides keeps the stereo balance; it needs a sample other than 0 to divide by.
void raisePeakTo(StereoLoop& tape, double peak) {
    float most = 0;
    for (const std::vector<float>* side : {&tape.left, &tape.right})
        for (const float sample : *side) most = std::max(most, std::abs(sample));
    tape.shape([=](double) { return peak / most; });
}

StereoLoop kick(const Kick& foot) {
    constexpr double length = .7, start = .002;
    Dice dice(1);
    BandPass slap(foot.slap, .6), body(520, .6);
    const Note ball = note(length, [&](double t) {
        const double thump = decay(t, foot.length) * falling(foot.low, .0115, .009, t);
        const double knock = decay(t, .013) * falling(foot.knock, .003, .004, t);
        const double air = decay(t, .01) * sine(1032 * foot.air, t) + decay(t, .007) * sine(1659 * foot.air, t) +
                           decay(t, .005) * sine(2235 * foot.air, t);
        const double shoe =
            2.8 * foot.edge * decay(t, .006) * slap(dice.noise()) + 1.2 * decay(t, .02) * body(dice.noise());
        // tanh holds the sum within -1 to 1, however the parts add up.
        return smoothStep(t / .0012) * std::tanh(.95 * thump + .8 * knock + .12 * air + shoe);
    });
    StereoLoop tape(length + start);
    tape.play(start, ball, 1);
    // The echo is computed before it's mixed in, so it reflects the dry ball alone.
    tape.add(Reverb{1.1, 2600, .8, .035}.of(tape), .16);
    // The fade runs from .352 s to the end of the tape at .702 s.
    tape.shape([](double t) { return smoothStep((length + start - t) / .35); });
    raisePeakTo(tape, .58);
    return tape;
}

}  // namespace

StereoLoop inside() {
    return kick({112, .036, 345, 1000, .8, .97});
}

StereoLoop instep() {
    return kick({95, .044, 300, 1500, 1.15, 1});
}

StereoLoop lifted() {
    return kick({131, .03, 410, 1250, .95, 1.03});
}

StereoLoop click() {
    constexpr double length = .09, d5 = 587.33;
    Dice dice(1);
    StereoLoop tape(length);
    tape.play(0,
              note(length,
                   [&](double t) {
                       const double ball = .6 * decay(t, .013) * falling(d5, .0025, .004, t) +
                                           .42 * decay(t, .008) * sine(2 * d5, t) +
                                           .1 * decay(t, .004) * sine(4 * d5, t);
                       return smoothStep(t / .0009) * (ball + .22 * decay(t, .0012) * dice.noise()) *
                              smoothStep((length - t) / .02);
                   }),
              1);
    raisePeakTo(tape, .36);
    return tape;
}

}  // namespace korvale::composer
