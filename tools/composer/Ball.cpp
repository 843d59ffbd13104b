#include "tools/composer/Ball.h"

namespace korvale::composer {
namespace {

struct Kick {
    double low, length;  // of the thump
    double knock;
    double slap, edge;  // of the shoe
    double air;         // how high the ball itself rings
};

// A tone that begins higher: `ahead` seconds of it are over within a few times `soon`.
double falling(double f, double ahead, double soon, double t) {
    return tone(f, t + ahead * (1 - fade(t, soon)));
}

void raisePeakTo(Tape& tape, double peak) {
    float most = 0;
    for (const std::vector<float>* side : {&tape.left, &tape.right})
        for (const float sample : *side) most = std::max(most, std::abs(sample));
    tape.shape([=](double) { return peak / most; });
}

Tape kick(const Kick& foot) {
    constexpr double length = .7, start = .002;
    Dice dice(1);
    Band slap(foot.slap, .6), body(520, .6);
    const Note ball = note(length, [&](double t) {
        const double thump = fade(t, foot.length) * falling(foot.low, .0115, .009, t);
        const double knock = fade(t, .013) * falling(foot.knock, .003, .004, t);
        const double air = fade(t, .01) * tone(1032 * foot.air, t) + fade(t, .007) * tone(1659 * foot.air, t) +
                           fade(t, .005) * tone(2235 * foot.air, t);
        const double shoe =
            2.8 * foot.edge * fade(t, .006) * slap(dice.noise()) + 1.2 * fade(t, .02) * body(dice.noise());
        return rise(t / .0012) * std::tanh(.95 * thump + .8 * knock + .12 * air + shoe);
    });
    Tape tape(length + start);
    tape.play(start, ball, 1);
    tape.add(Room{1.1, 2600, .8, .035}.of(tape), .16);
    tape.shape([](double t) { return rise((length + start - t) / .35); });
    raisePeakTo(tape, .58);
    return tape;
}

}  // namespace

Tape inside() {
    return kick({112, .036, 345, 1000, .8, .97});
}

Tape instep() {
    return kick({95, .044, 300, 1500, 1.15, 1});
}

Tape lifted() {
    return kick({131, .03, 410, 1250, .95, 1.03});
}

Tape click() {
    constexpr double length = .09, d5 = 587.33;
    Dice dice(1);
    Tape tape(length);
    tape.play(0,
              note(length,
                   [&](double t) {
                       const double ball = .6 * fade(t, .013) * falling(d5, .0025, .004, t) +
                                           .42 * fade(t, .008) * tone(2 * d5, t) + .1 * fade(t, .004) * tone(4 * d5, t);
                       return rise(t / .0009) * (ball + .22 * fade(t, .0012) * dice.noise()) * rise((length - t) / .02);
                   }),
              1);
    raisePeakTo(tape, .36);
    return tape;
}

}  // namespace korvale::composer
