#pragma once

#include "runtime/sound/SoundReader.h"

#include <array>
#include <atomic>
#include <memory>
#include <mutex>
#include <vector>

namespace rt {

// One sound in the mix. The frame thread sets what is atomic; the rest belongs to the mixing thread.
struct Voice {
    Voice(SoundPtr s, int loops, float v) : sound(std::move(s)), reader(sound->file(), loops), volume(v), heard(v) {}

    const SoundPtr sound;
    SoundReader reader;
    std::atomic<float> volume;
    std::atomic<bool> stopped = false;
    float heard;  // the volume at the end of the last block: changes are ramps, which don't click
};

// Keeps a mix below full scale. It looks one block ahead, so that the gain is down before the peak comes.
class Limiter {
public:
    static constexpr std::size_t frames = 64;
    using Block = std::array<float, 2 * frames>;

    // Takes the next block and gives the one before it.
    void pass(Block& block);

private:
    Block held_{};
    float heldGain_ = 1;  // the most that the held block bears
    float gain_ = 1;      // at the held block's beginning
};

// Adds up voices to stereo samples at mixRate, on the sound device's thread.
class Mixer {
public:
    void add(std::shared_ptr<Voice> voice);  // from any thread
    void mix(std::span<float> stereo);

private:
    void nextBlock();

    std::mutex mutex_;
    std::vector<std::shared_ptr<Voice>> incoming_;
    std::vector<std::shared_ptr<Voice>> voices_;
    Limiter limiter_;
    Limiter::Block block_{};
    std::size_t used_ = block_.size();
};

}  // namespace rt
