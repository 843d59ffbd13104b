#pragma once

#include "tools/composer/Waves.h"

#include <cstddef>
#include <vector>

namespace korvale::composer {

// One sound of one instrument, throat or hand.
using Note = std::vector<float>;

// `voice(t)` is its sample t seconds after the start.
template <class Voice>
Note note(double seconds, Voice voice) {
    Note samples(std::size_t(seconds * rate));
    for (std::size_t i = 0; i < samples.size(); ++i) samples[i] = float(voice(double(i) / rate));
    return samples;
}

// A piece for two ears. It is a ring: what still sounds at its end runs into its beginning.
class StereoLoop {
public:
    explicit StereoLoop(double seconds) : left(std::size_t(std::lround(seconds * rate))), right(left.size()) {}

    double seconds() const { return double(left.size()) / rate; }
    // `side`: -1 left to 1 right.
    void play(double at, const Note& note, double volume, double side = 0);
    void add(const StereoLoop& other, double volume);
    // Multiplies it by shape(t).
    template <class Shape>
    void shape(Shape shape) {
        for (std::size_t i = 0; i < left.size(); ++i) {
            const auto share = float(shape(double(i) / rate));
            left[i] *= share;
            right[i] *= share;
        }
    }

    // Of its loudest 0.4 seconds: the root of the mean square of both sides.
    double level() const;
    void setLevel(double decibels);  // below full scale
    // Tells where its energy lies: the octaves about 63, 125 … 8000 Hz, in decibels against each other.
    void equalise(const double (&octaves)[8]);

    std::vector<float> left, right;
};

// What the walls throw back.
struct Reverb {
    double echo;  // seconds until it is a thousandth
    double cut;   // higher tones get lost
    double size;  // 1 is a hall
    double wait;  // for the first echo

    enum class Ends { Silent, Ring };
    StereoLoop of(const StereoLoop& tape, Ends ends = Ends::Silent) const;
};

}  // namespace korvale::composer
