#pragma once

#include "runtime/sound/Sound.h"

#include <array>
#include <memory>
#include <span>
#include <vector>

namespace rt {

inline constexpr int mixRate = 48'000;

// Decodes a sound, repeated `loops` times, to stereo samples at the mixer's rate.
class SoundReader {
public:
    // Throws std::runtime_error if the file can't be played.
    explicit SoundReader(std::span<const std::uint8_t> file, int loops = 1);
    ~SoundReader();

    // Fills `stereo` with interleaved samples and returns their number, which is smaller only at the end.
    std::size_t read(std::span<float> stereo);

    Nanos length() const;  // of one loop

private:
    struct Impl;
    using Frame = std::array<float, 2>;
    bool decode();   // reads more samples; false after the last loop
    void advance();  // by one frame of the file

    std::unique_ptr<Impl> impl_;
    int loops_;
    std::vector<float> decoded_;
    std::size_t used_ = 0;
    std::array<Frame, 4>
        window_{};      // source frames around the current position, which lies between the second and third
    double phase_ = 3;  // distance from the second; 3: nothing is loaded yet
    int tail_ = 3;      // frames left to output after the end of the file
};

}  // namespace rt
