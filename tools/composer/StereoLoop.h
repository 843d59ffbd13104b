#pragma once

#include "tools/composer/Waves.h"

#include <cstddef>
#include <vector>

namespace korvale::composer {

// The samples of a single sound.
using Note = std::vector<float>;

// `voice(t)` returns the sample t seconds after the start.
template <class Voice>
Note note(double seconds, Voice voice) {
    Note samples(std::size_t(seconds * rate));
    for (std::size_t i = 0; i < samples.size(); ++i) samples[i] = float(voice(double(i) / rate));
    return samples;
}

// A stereo buffer that loops seamlessly: notes that outlast its end wrap around to its start.
class StereoLoop {
public:
    explicit StereoLoop(double seconds) : left(std::size_t(std::lround(seconds * rate))), right(left.size()) {}

    double seconds() const { return double(left.size()) / rate; }
    // `side`: from -1 (left) to 1 (right).
    void play(double at, const Note& note, double volume, double side = 0);
    void add(const StereoLoop& other, double volume);
    // Multiplies the samples by shape(t).
    template <class Shape>
    void shape(Shape shape) {
        for (std::size_t i = 0; i < left.size(); ++i) {
            const auto share = float(shape(double(i) / rate));
            left[i] *= share;
            right[i] *= share;
        }
    }

    // Returns the root mean square of the loudest 0.4 seconds.
    double level() const;
    void setLevel(double decibels);  // below full scale
    // Shapes the spectrum: relative levels in decibels of the octaves around 63, 125 … 8000 Hz.
    void equalise(const double (&octaves)[8]);

    std::vector<float> left, right;
};

// The parameters of a reverb.
struct Reverb {
    double echo;  // seconds until it has decayed by 60 dB
    double cut;   // cut-off frequency
    double size;  // 1 is a hall
    double wait;  // until the first echo

    enum class Ends { Silent, Ring };
    StereoLoop of(const StereoLoop& tape, Ends ends = Ends::Silent) const;
};

}  // namespace korvale::composer
