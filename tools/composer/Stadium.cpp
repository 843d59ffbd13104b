/*
 * Synthesises the sounds of a crowd. A Course holds the mood of the crowd over time; many single
 * voices follow it, calling or singing with random traits, while equalised noise serves as the
 * distant people. sound() mixes these with claps, whistles or drums, adds an echo and sets the
 * level; the functions at the end supply a mood, a number of voices and any extras, and then fade
 * the result. Each of them starts its own Dice, so its draws don't depend on the other sounds.
 */
#include "tools/composer/Stadium.h"

#include <functional>
#include <initializer_list>
#include <iterator>

namespace korvale::composer {
namespace {

// The state of the crowd at one time.
struct Mood {
    double loud = 1;
    double high = 0;   // pitch of the voices
    double open = .5;  // vowel: 0 is "oh", 1 "ah"
    double hold = 0;   // from short calls (0) to one long shout (1)
    double note = 0;   // in hertz: the pitch that all sing
};

// The moods of a whole sound, sampled every millisecond.
class Course {
public:
    // Computes the moods in advance, so `mood` runs once per millisecond rather than again for
    // each voice. The length has to reach 1 ms, or at() has no last mood to fall back on.
    Course(double seconds, const std::function<Mood(double t)>& mood) : moods_(std::size_t(seconds * 1000)) {
        for (std::size_t i = 0; i < moods_.size(); ++i) moods_[i] = mood(double(i) / 1000);
    }
    // Times outside the course take the nearest end: a voice that reacts .05 s late asks for -.02
    // at t = .03 and gets the first mood.
    const Mood& at(double t) const { return moods_[std::min(std::size_t(std::max(0.0, t) * 1000), moods_.size() - 1)]; }
    double seconds() const { return double(moods_.size()) / 1000; }

private:
    std::vector<Mood> moods_;
};

// One voice that calls repeatedly, with a different vowel each time.
class Throat {
public:
    // The traits are drawn in the order of the members' declaration; high_ has to come before
    // pitch_ and size_, which use it. Squaring the draw for loud_ makes loud voices rarer, and the
    // sum of two draws keeps flat_ mostly near 1. A negative next_ lets a voice be in the middle
    // of a call when the sound starts.
    explicit Throat(Dice& dice)
        : dice_(dice),
          high_(dice.u() < .28),
          pitch_((high_ ? 290 : 165) * std::pow(1.6, dice.u())),
          size_((.88 + .24 * dice.u()) * (high_ ? 1.14 : 1)),
          side_(.9 * dice.noise()),
          loud_(.2 + .8 * std::pow(dice.u(), 2)),
          late_(.07 * dice.u()),
          flat_(1 + .03 * (dice.u() + dice.u() - 1)),
          next_(-2 * dice.u()) {}

    void sing(StereoLoop& tape, const Course& course) {
        constexpr int step = 32;  // samples between two updates of the mood
        Note voice(tape.left.size());
        SmoothNoise shake(dice_, 25, .012);
        double phase = dice_.u(), loudBefore = 0;
        // Starts before 0 when next_ is negative, so phase, filters and calls are already running
        // at the first sample that's kept.
        for (std::ptrdiff_t at = std::lround(next_ * rate); at < std::ptrdiff_t(voice.size()); at += step) {
            const double t = double(at) / rate;
            const Mood& mood = course.at(t - late_);
            const bool sings = mood.note > 0;
            // A singing voice begins the next call as soon as one ends, without the pause between
            // end_ and next_.
            if (t >= (sings ? end_ : next_)) call(t, mood);
            // x stays at 1 during the pause after a call, where the arch is about 0 and silences
            // the voice.
            const double x = std::min(1.0, (t - begin_) / (end_ - begin_)), arch = std::sin(twoPi / 2 * x);
            const double loud = loud_ * mood.loud * (sings ? 1 : std::pow(std::max(0.0, arch), .6));
            const double f = sings ? mood.note * (high_ ? 2 : 1) * flat_ * (1 + .006 * sine(5.1, t))
                                   : pitch_ * (1 + .5 * mood.high) * (1 + slope_ * x) * (1 + .08 * arch);
            for (int i = 0; i < step; ++i) {
                phase += f * (sings ? 1 : 1 + shake()) / rate;
                phase -= std::floor(phase);
                const double share = std::lerp(loudBefore, loud, double(i) / step);
                // A falling sawtooth with some breath, from which the four filters carve a vowel.
                const double source = (.85 * (1 - 2 * phase) + .3 * dice_.noise()) * share;
                const double sample =
                    throat_(source) + .75 * mouth_(source) + .45 * teeth_(source) + .3 * lips_(source);
                if (at + i >= 0 && at + i < std::ptrdiff_t(voice.size())) voice[std::size_t(at + i)] = float(sample);
            }
            loudBefore = loud;
        }
        tape.play(0, voice, 1, side_);
    }

private:
    // Begins a call and draws its length, the pause after it, its glide and its vowel. With hold
    // at 0 a call lasts .13 to .38 s; at 1 it lasts .63 to 2.48 s.
    void call(double t, const Mood& mood) {
        begin_ = t;
        end_ = t + .13 + .25 * dice_.u() + mood.hold * (.5 + 1.6 * dice_.u());
        next_ = end_ + .05 * dice_.u() + (1 - mood.hold) * (dice_.u() < .3 ? 1.5 * dice_.u() : .06);
        slope_ = .25 * (dice_.u() - .4);
        const double open = mood.open + .35 * (dice_.u() - .5), bright = (1 - mood.hold) * dice_.u();
        // The filters scale with size_; at size 1 the lowest moves from 420 Hz for "oh" to 850 Hz
        // for "ah".
        throat_.tune((420 + 430 * open) * size_, 5);
        mouth_.tune((800 + 500 * open + 900 * bright) * size_, 8);
        teeth_.tune(2600 * size_, 11);
        lips_.tune(3550 * size_, 12);
    }

    Dice& dice_;
    const bool high_;
    const double pitch_, size_, side_, loud_, late_, flat_;
    double next_, begin_ = 0, end_ = next_, slope_ = 0;  // times and frequencies of the calls
    BandPass throat_, mouth_, teeth_, lips_;
};

Note clap(Dice& dice) {
    BandPass hands(750 + 1500 * dice.u(), 1.8);
    LowPass body(900);
    return note(.1, [&](double t) {
        const double n = dice.noise();
        return attack(t, .0006) * (decay(t, .0045) + .12 * decay(t, .02)) * (2 * hands(n) + .3 * body(n));
    });
}

// Loudness and side are drawn per clap, not per person.
void playClap(StereoLoop& tape, double at, double volume, Dice& dice) {
    const double loud = .15 + .85 * std::pow(dice.u(), 2);
    tape.play(at, clap(dice), volume * loud, .85 * dice.noise());
}

// Adds people who clap independently.
void applaud(StereoLoop& tape, int people, double from, double to, Dice& dice) {
    for (int i = 0; i < people; ++i) {
        // People stop at different times, up to 5 s after `to`. The fade in the loop reaches 0 at
        // 11.5 s, which suits sounds of 12 s.
        const double every = .19 + .1 * dice.u(), end = to + 5 * dice.u();
        for (double at = from + 2 * dice.u(); at < end; at += dice.about(every, .05))
            playClap(tape, at, smoothStep((at - from) / 2) * smoothStep((11.5 - at) / 5), dice);
    }
}

void clapTogether(StereoLoop& tape, int people, double at, double spread, Dice& dice) {
    for (int i = 0; i < people; ++i) playClap(tape, at + spread * dice.noise(), 1, dice);
}

// Adds whistles at the given times.
void playFingers(StereoLoop& tape, std::initializer_list<double> times, Dice& dice) {
    constexpr double length = .75;
    for (const double at : times) {
        const double pitch = 1550 + 550 * dice.u();
        double phase = 0;
        const Note whistle = note(length, [&](double t) {
            // Glides up by 45 %, then back by 35: a pitch of 1550 Hz rises to about 2248 and falls
            // to 1705 Hz, so the phase has to be summed.
            phase += pitch * (1 + .45 * smoothStep(t / .18) - .35 * smoothStep((t - .3) / .4)) / rate;
            return .4 * std::sin(twoPi * phase) * smoothStep(t / .04) * smoothStep((length - t) / .1);
        });
        tape.play(at, whistle, 1, .85 * dice.noise());
    }
}

constexpr double raised[]{-16, -9, -3, 0, -3, -9, -16, -28};  // the spectrum of raised voices
constexpr double shouted[]{-22, -16, -11, -4, 0, -5, -13, -26};

struct Crowd {
    int throats;
    const double (&colour)[8];
    double far;            // volume of the distant crowd relative to the single voices
    double extras = 0;     // volume of claps and whistles
    double level = -16.5;  // of the mix, in decibels
};

// Volumes are relative to the equalised voices, so their level is taken before anything is added.
// With crowd.extras at 0 the default empty tape is left alone, which avoids dividing by its level.
// Extras join after equalising and keep their own colour, but share the echo.
StereoLoop sound(const Crowd& crowd, const Course& course, Dice& dice, const StereoLoop& extras = StereoLoop(0)) {
    StereoLoop tape(course.seconds()), far(course.seconds());
    for (int i = 0; i < crowd.throats; ++i) Throat(dice).sing(tape, course);
    tape.equalise(crowd.colour);
    const double throats = tape.level();

    for (std::vector<float>* side : {&far.left, &far.right}) {
        SmoothNoise stray(dice, 2.5, .11);
        for (std::size_t i = 0; i < side->size(); ++i)
            (*side)[i] = float(dice.noise() * (1 + stray()) * course.at(double(i) / rate).loud);
    }
    far.equalise(crowd.colour);
    tape.add(far, crowd.far * throats / far.level());
    if (crowd.extras > 0) tape.add(extras, crowd.extras * throats / extras.level());

    const StereoLoop echo = Reverb{2.4, 3200, 1.7, .05}.of(tape);
    tape.add(echo, .5 * tape.level() / echo.level());
    tape.setLevel(crowd.level);
    return tape;
}

// Fades both ends such that two overlapping sounds are as loud as one.
StereoLoop blended(StereoLoop tape, double in, double out) {
    const double length = tape.seconds();
    tape.shape([=](double t) {
        // Halfway through both fades the factors are sin(45 degrees), about .71; their squares add
        // up to 1.
        return std::sin(twoPi / 4 * std::min(1.0, t / in)) * std::sin(twoPi / 4 * std::min(1.0, (length - t) / out));
    });
    return tape;
}

constexpr double in = 1.2, out = 2.5;  // fade times of all sounds that are played over the murmur

}  // namespace

StereoLoop murmur() {
    Dice dice(1);
    const Course course(21, [](double t) {
        const double loud = 1 + .16 * sine(1 / 6.5, t) + .1 * std::sin(twoPi * t / 3.9 + 2);
        return Mood{.loud = loud, .high = .1, .open = .45};
    });
    return blended(sound({.throats = 90, .colour = raised, .far = .6, .level = -15}, course, dice), 1.5, 1.5);
}

StereoLoop calls() {
    Dice dice(2);
    const Course course(12, [](double) { return Mood{.high = .45, .open = .7, .hold = .25}; });
    StereoLoop extras(course.seconds());
    playFingers(extras, {2.1, 4.9, 7.6}, dice);
    return blended(sound({.throats = 26, .colour = shouted, .far = .25, .extras = .22}, course, dice, extras), in, out);
}

StereoLoop clapsInStep() {
    Dice dice(3);
    const Course course(12, [](double) { return Mood{.high = .2}; });
    StereoLoop extras(course.seconds());
    // The step is added before it shrinks: claps come at .8, 1.42 and about 2.02 s, and quicken
    // until they're .3 s apart.
    for (double at = .8, step = .62; at < 10.8; at += step, step = std::max(.3, step * .965))
        clapTogether(extras, 46, at, .035, dice);
    return blended(sound({.throats = 30, .colour = raised, .far = .5, .extras = 1.3}, course, dice, extras), in, out);
}

StereoLoop drumAndHey() {
    constexpr double times[]{.8, 3.2, 5.6, 8};
    Dice dice(4);
    // The shout follows the drum strokes, 1.58 to 2.02 s after each start; its pitch slides from
    // 233 Hz to about 218 in the last .17 s. In between the voices call softly.
    const Course course(12, [&](double t) {
        for (const double at : times)
            if (const double hey = t - at; hey >= 1.58 && hey < 2.02)
                return Mood{.high = .1, .open = .6, .hold = .1, .note = 233 - 90 * std::max(0.0, hey - 1.85)};
        return Mood{.loud = .1, .high = .1, .open = .6};
    });
    const Note drum = note(1, [](double t) {
        const double skin = std::sin(twoPi * (128 * t + 1.1 * (1 - decay(t, .018))));
        return attack(t, .002) * (decay(t, .16) * skin + .35 * decay(t, .05) * sine(294, t));
    });
    StereoLoop extras(course.seconds());
    for (const double at : times)
        for (const double beat : {0.0, .4, .8, 1.0, 1.2}) extras.play(at + beat, drum, 1, -.25);
    return blended(sound({.throats = 50, .colour = shouted, .far = .3, .extras = .8}, course, dice, extras), in, out);
}

// The crowd sings the tune of the menus.
StereoLoop song() {
    // The notes count semitones from 196 Hz, and negative ones lie below it: 4 is about 247 Hz, -5
    // about 147.
    constexpr double from = .3, length = .42, lowest = 196;
    constexpr int tune[]{4, 2, 0, 0, -1, -3, -5, -5, -3, 0, 4, 7, 4, 2, -1, 0};
    Dice dice(5);
    const Course course(14.5, [&](double t) {
        const double beat = std::max(0.0, t - from) / length;
        const auto i = std::size_t(beat) % std::size(tune);
        // Notes 2 and 6 precede one of the same pitch and are held at full loudness; the others
        // dip to half at their ends.
        const bool held = i == 2 || i == 6;
        const double loud = held ? 1 : .5 + .5 * std::sqrt(std::sin(twoPi / 2 * (beat - std::floor(beat))));
        return Mood{.loud = loud, .open = .3, .hold = .3, .note = lowest * std::pow(2, tune[i] / 12.0)};
    });
    StereoLoop extras(course.seconds());
    for (double at = from; at < 12.5; at += 2 * length) clapTogether(extras, 24, at, .04, dice);
    return blended(sound({.throats = 60, .colour = shouted, .far = .3, .extras = .5}, course, dice, extras), in, out);
}

StereoLoop applause() {
    Dice dice(6);
    const Course course(12, [](double t) {
        return Mood{
            .loud = .5 + .5 * smoothStep(t / 2.3) * smoothStep((11.5 - t) / 6), .high = .25, .open = .6, .hold = .1};
    });
    StereoLoop extras(course.seconds());
    applaud(extras, 150, .3, 5, dice);
    return blended(sound({.throats = 34, .colour = raised, .far = .6, .extras = 1}, course, dice, extras), in, out);
}

StereoLoop scream() {
    Dice dice(7);
    const Course course(6, [](double t) {
        const double up = smoothStep(t / 2.5);
        return Mood{.loud = .25 + .75 * smoothStep(t / 2.2), .high = .1 + .5 * up, .open = .25 + .5 * up, .hold = .7};
    });
    return blended(sound({.throats = 80, .colour = shouted, .far = .7, .level = -13}, course, dice), .9, 2.8);
}

StereoLoop cheer() {
    constexpr double length = 12;
    Dice dice(8);
    const Course course(length, [](double t) {
        // A burst that grows for a second, holds, rises once more and fades.
        const double burst = smoothStep((t + .05) / .3) * (.62 + .38 * smoothStep((t - .3) / 1.1));
        // Full until 2 s, then sinks towards .13; at 5.6 s it's about .45, and the second rise
        // adds its .3.
        const double held = .13 + .87 * std::exp(-std::pow(std::max(0.0, t - 2) / 3.6, 1.5));
        const double again = .3 * std::exp(-std::pow((t - 5.6) / .9, 2));
        return Mood{
            .loud = burst * held + again, .high = .75 * decay(t, 3.5), .open = .9 - .04 * t, .hold = .8 * decay(t, 5)};
    });
    StereoLoop extras(length);
    applaud(extras, 170, 1.4, 6, dice);
    playFingers(extras, {1.1, 1.9, 2.3, 3.4, 4.2}, dice);
    StereoLoop tape =
        sound({.throats = 130, .colour = shouted, .far = .8, .extras = .3, .level = -12.5}, course, dice, extras);
    // There's no fade-in, unlike in the other sounds, so the burst starts at once.
    tape.shape([](double t) { return smoothStep((length - t) / 3.5); });
    return tape;
}

}  // namespace korvale::composer
