#pragma once

#include "runtime/sound/SoundReader.h"

#include <array>
#include <atomic>
#include <memory>
#include <mutex>
#include <vector>

namespace rt {

// A playing sound. The frame thread sets the atomic members; the others belong to the mixing thread.
struct Voice {
    Voice(SoundPtr s, int loops, float v)
        : sound(std::move(s)), reader(sound->file(), loops), volume(v), lastVolume(v) {}

    const SoundPtr sound;
    SoundReader reader;
    std::atomic<float> volume;
    std::atomic<bool> stopped = false;
    float lastVolume;  // volume at the end of the last block: changes are ramps, to avoid clicks
};

// Keeps the mix below full scale. Delays it by one block, so that the gain is reduced before a peak.
class Limiter {
public:
    static constexpr std::size_t frames = 64;
    using Block = std::array<float, 2 * frames>;

    // Replaces the next block with the limited previous one.
    void process(Block& block);

private:
    Block delayed_{};
    float delayedMaxGain_ = 1;  // maximum gain of the delayed block
    float gain_ = 1;            // at the start of the delayed block
};

// Mixes voices to stereo samples at mixRate, on the audio device's thread.
class Mixer {
public:
    void add(std::shared_ptr<Voice> voice);  // from any thread
    void mix(std::span<float> stereo);
    std::atomic<bool> muted = false;  // sounds continue inaudibly

private:
    void nextBlock();

    std::mutex mutex_;
    std::vector<std::shared_ptr<Voice>> incoming_;
    std::vector<std::shared_ptr<Voice>> voices_;
    Limiter limiter_;
    Limiter::Block block_{};
    std::size_t used_ = block_.size();
    float volume_ = 1;  // at the end of the last block: 0 while muted
};

}  // namespace rt
