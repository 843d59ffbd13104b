/*
 * Mixes notes into a circular stereo buffer, then measures, filters and reverberates it. Playing
 * and adding only sum samples, so peaks may pass full scale until a level is set. Equalising goes
 * through the Fourier transform below and leaves the overall level arbitrary, so the level has to
 * be set after it. The reverb reads its tape unchanged and returns a new buffer holding only the
 * echoes, which the caller mixes with the dry sound.
 */
#include "tools/composer/StereoLoop.h"

#include <array>
#include <bit>
#include <complex>

namespace korvale::composer {
namespace {

using Spectrum = std::vector<std::complex<double>>;

// A discrete Fourier transform for sizes that are powers of two. Transforming forward and back multiplies the values by
// the size.
void transform(Spectrum& values, bool back) {
    const std::size_t size = values.size();
    // Sorts the values into bit-reversed order. Here j is i with its bits mirrored, counted up
    // from the top bit: for size 8, i = 1, 2, 3 gives j = 4, 2, 6. The test i < j swaps each pair
    // once; a second swap would undo the first.
    for (std::size_t i = 1, j = 0; i < size; ++i) {
        std::size_t bit = size / 2;
        for (; j & bit; bit /= 2) j ^= bit;
        j ^= bit;
        if (i < j) std::swap(values[i], values[j]);
    }
    Spectrum turns(size / 2);
    for (std::size_t i = 0; i < turns.size(); ++i)
        turns[i] = std::polar(1.0, (back ? twoPi : -twoPi) * double(i) / double(size));
    // Merges transforms of `half` values into ones of twice that length, in place. The table of
    // turns is made for the full size, so shorter stages step through it in larger strides.
    for (std::size_t half = 1; half < size; half *= 2)
        for (std::size_t at = 0; at < size; at += 2 * half)
            for (std::size_t i = 0; i < half; ++i) {
                const std::complex<double> a = values[at + i], w = turns[i * (size / 2 / half)],
                                           c = values[at + i + half];
                const std::complex<double> b{c.real() * w.real() - c.imag() * w.imag(),
                                             c.real() * w.imag() + c.imag() * w.real()};
                values[at + i] = a + b;
                values[at + i + half] = a - b;
            }
}

constexpr std::size_t octaveCount = 8;

// Returns the octaves above 63 Hz.
double height(double f) {
    // 62.5 Hz gives 0, 1000 Hz gives 4 and 8000 Hz gives 7. The floor of 1 Hz keeps the logarithm
    // finite.
    return std::log2(std::max(f, 1.0) / 62.5);
}

// Interpolates in decibels between the centres of octaves: height 2.5 lies midway between gains[2]
// and gains[3], and height 8 gets gains[7] - 14. The early return at `top` also keeps i + 1 inside
// the array.
double gainAt(double height, const std::array<double, octaveCount>& gains) {
    constexpr double below = 12, above = 14;  // decibels less for each octave
    constexpr double top = octaveCount - 1;
    if (height <= 0) return gains.front() + below * height;
    if (height >= top) return gains.back() - above * (height - top);
    const auto i = std::size_t(height);
    return std::lerp(gains[i], gains[i + 1], height - double(i));
}

// One of the eight delay lines of the reverb, with feedback through a low-pass filter.
class Delay {
public:
    // A sound loses 60 dB in `echo` seconds, so one pass through the line must cost its part of
    // that: 0.05 s with an echo of 2 s costs 1.5 dB, a share of about 0.84.
    Delay(double seconds, const Reverb& room)
        : line_(std::size_t(seconds * rate)), low_(room.cut), share_(std::pow(10, -3 * seconds / room.echo)) {}
    // Call out() once and then in() once for each sample. Reading advances the filter, and writing
    // replaces the value just read before moving on.
    double out() { return share_ * low_(line_[at_]); }
    void in(double sample) {
        line_[at_] = float(sample);
        if (++at_ == line_.size()) at_ = 0;
    }

private:
    std::vector<float> line_;
    std::size_t at_ = 0;
    LowPass low_;
    double share_;
};

}  // namespace

void StereoLoop::play(double at, const Note& note, double volume, double side) {
    // Maps the side to an angle from 0 to 90 degrees, so that the power stays equal across the
    // stereo field: the middle gives both channels 0.71 of the volume.
    const double angle = twoPi / 8 * (side + 1);
    const auto toLeft = float(volume * std::cos(angle)), toRight = float(volume * std::sin(angle));
    const auto size = std::ptrdiff_t(left.size());
    // The remainder of a negative time is negative, hence the added size: -0.5 s in a loop of 10 s
    // starts at 9.5 s. The size is signed for this reason, and must not be zero.
    auto i = std::size_t((std::lround(at * rate) % size + size) % size);
    for (const float sample : note) {
        left[i] += toLeft * sample;
        right[i] += toRight * sample;
        if (++i == left.size()) i = 0;
    }
}

// The other loop must be at least as long as this one.
void StereoLoop::add(const StereoLoop& other, double volume) {
    for (std::size_t i = 0; i < left.size(); ++i) {
        left[i] += float(volume) * other.left[i];
        right[i] += float(volume) * other.right[i];
    }
}

double StereoLoop::level() const {
    const std::size_t span = std::min(left.size(), std::size_t(0.4 * rate));
    // Slides a window over the loop by adding the newest sample's energy and taking away the one
    // that drops out. The window doesn't wrap around the end. Halving the sum later gives the mean
    // of the two channels.
    const auto energy = [this](std::size_t i) { return double(left[i]) * left[i] + double(right[i]) * right[i]; };
    double now = 0, most = 0;
    for (std::size_t i = 0; i < left.size(); ++i) {
        now += energy(i) - (i < span ? 0 : energy(i - span));
        most = std::max(most, now);
    }
    return std::sqrt(most / 2 / double(span));
}

void StereoLoop::setLevel(double decibels) {
    // For -20 dB the target is 0.1, so a level of 0.2 gives a gain of 0.5. The loop must not be
    // silent, as its level is the divisor.
    const double gain = std::pow(10, decibels / 20) / level();
    shape([gain](double) { return gain; });
}

void StereoLoop::equalise(const double (&octaves)[octaveCount]) {
    // Transforms both channels at once, one as the real and one as the imaginary part. Half a second of silence
    // separates the end from the beginning.
    Spectrum values(std::bit_ceil(left.size() + rate / 2));
    for (std::size_t i = 0; i < left.size(); ++i) values[i] = {left[i], right[i]};
    transform(values, false);

    const std::size_t half = values.size() / 2;
    std::vector<double> energy(half + 1), heights(half + 1);
    for (std::size_t i = 1; i < half; ++i) {
        // Bins i and size - i together hold the energy of both channels at one frequency, because
        // the channels share one complex signal.
        energy[i] = std::norm(values[i]) + std::norm(values[values.size() - i]);
        heights[i] = height(double(i) * rate / double(values.size()));
    }
    std::array<double, octaveCount> gains{};
    // Changing one octave also changes its neighbours through the interpolation, so the gains are
    // corrected in several rounds, each measuring the spectrum with the gains so far. A bin counts
    // for the nearest octave centre. Each octave needs some energy, or its logarithm isn't finite.
    for (int round = 0; round < 4; ++round) {
        std::array<double, octaveCount> found{};
        for (std::size_t i = 1; i < half; ++i)
            if (const double octave = std::round(heights[i]); octave >= 0 && octave < double(octaveCount))
                found[std::size_t(octave)] += energy[i] * std::pow(10, gainAt(heights[i], gains) / 10);
        for (std::size_t i = 0; i < octaveCount; ++i) gains[i] += octaves[i] - 10 * std::log10(found[i]);
    }
    // Drops the constant offset and the highest bin, which have no mirrored partner and are
    // skipped by the loops.
    values[0] = values[half] = 0;
    for (std::size_t i = 1; i < half; ++i) {
        const double gain = std::pow(10, gainAt(heights[i], gains) / 20);
        // Both mirrored bins need the same real gain; otherwise the left and right channels would
        // leak into each other.
        values[i] *= gain;
        values[values.size() - i] *= gain;
    }
    transform(values, true);
    for (std::size_t i = 0; i < left.size(); ++i) {
        left[i] = float(values[i].real());
        right[i] = float(values[i].imag());
    }
}

StereoLoop Reverb::of(const StereoLoop& tape, Ends ends) const {
    std::vector<Delay> delays;
    // The unequal lengths keep the echoes of the lines from coinciding.
    for (const double ms : {29.7, 37.1, 41.1, 43.7, 53.3, 59.9, 67.7, 73.1})
        delays.emplace_back(ms / 1000 * size, *this);
    StereoLoop heard(tape.seconds());
    const std::size_t length = tape.left.size(), late = std::size_t(wait * rate);
    const std::size_t rounds = ends == Ends::Ring ? 2 : 1;  // the first round fills the delay lines
    for (std::size_t i = 0; i < rounds * length; ++i) {
        std::array<double, 8> out;
        double sum = 0;
        // All lines are read before any is written, since each one's feedback depends on the sum
        // of all eight.
        for (std::size_t k = 0; k < out.size(); ++k) sum += out[k] = delays[k].out();
        const bool silent = i < late;
        // Reads the tape `late` samples behind, which needs a wait no longer than the tape. In a
        // second round the first samples hear the tape's end, and the output overwrites the first
        // round's, so that the tail runs on across the loop point.
        const std::size_t from = (i + length - late) % length;
        const double left = silent ? 0 : tape.left[from], right = silent ? 0 : tape.right[from];
        // Subtracting a quarter of the sum from each of eight lines mixes them without changing
        // their total energy. The decay therefore comes only from the share and the filter of each
        // line.
        for (std::size_t k = 0; k < out.size(); ++k) delays[k].in(out[k] - sum / 4 + (k % 2 == 0 ? left : right));
        heard.left[i % length] = float((out[0] + out[2] - out[4] - out[6]) / 2);
        heard.right[i % length] = float((out[1] + out[3] - out[5] - out[7]) / 2);
    }
    return heard;
}

}  // namespace korvale::composer
