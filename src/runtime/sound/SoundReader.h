#pragma once

#include "runtime/sound/Sound.h"

#include <array>
#include <memory>
#include <span>
#include <vector>

namespace rt {

inline constexpr int mixRate = 48'000;

// Decodes a sound from its beginning, as often as told, to stereo samples at the mixer's rate.
class SoundReader {
public:
    // Throws std::runtime_error for a file that can't be played.
    explicit SoundReader(std::span<const std::uint8_t> file, int loops = 1);
    ~SoundReader();

    // Fills `stereo` (left and right in turn) and gives the number of values written: fewer only at the end.
    std::size_t read(std::span<float> stereo);

    Nanos length() const;  // of one loop

private:
    struct Parts;
    using Frame = std::array<float, 2>;
    bool decode();   // more samples; false when all loops are over
    void advance();  // by one frame of the recording

    std::unique_ptr<Parts> parts_;
    int loops_;
    std::vector<float> decoded_;
    std::size_t used_ = 0;
    std::array<Frame, 4> around_{};  // the second and third lie about the point that is read
    double phase_ = 3;               // how far behind the second; nothing has come yet
    int tail_ = 3;                   // steps until the last frame has passed, once all is decoded
};

}  // namespace rt
