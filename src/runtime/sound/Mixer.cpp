/*
 * Sums the voices in blocks of 64 frames and hands them out in the lengths that the audio device
 * asks for. mix takes over new voices under the lock and mixes without it, so that add rarely has
 * to wait. Muting is applied behind the limiter, as a ramp over one block.
 */
#include "runtime/sound/Mixer.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

namespace rt {

void Limiter::process(Block& block) {
    constexpr float ceiling = 0.98f;
    constexpr float recovery = 0.004f;  // per block: recovers fully within a third of a second

    float peak = 0;
    for (float& sample : block) {
        if (!std::isfinite(sample)) sample = 0;  // one damaged sound must not silence all following ones
        peak = std::max(peak, std::abs(sample));
    }
    const float maxGain = peak > ceiling ? ceiling / peak : 1;
    // The gain drops within one block but rises slowly. A peak of 1.96 allows 0.5, which is
    // reached while the preceding block is played; delayedMaxGain_ then holds it there for the
    // peak itself.
    const float next = std::min({gain_ + recovery, delayedMaxGain_, maxGain});
    std::swap(block, delayed_);
    for (std::size_t i = 0; i < frames; ++i) {
        const float gain = gain_ + (next - gain_) * float(i) / float(frames);
        block[2 * i] *= gain;
        block[2 * i + 1] *= gain;
    }
    gain_ = next;
    delayedMaxGain_ = maxGain;
}

void Mixer::add(std::shared_ptr<Voice> voice) {
    const std::lock_guard lock(mutex_);
    incoming_.push_back(std::move(voice));
}

void Mixer::mix(std::span<float> stereo) {
    {
        const std::lock_guard lock(mutex_);
        std::ranges::move(incoming_, std::back_inserter(voices_));
        incoming_.clear();
    }
    while (!stereo.empty()) {
        if (used_ == block_.size()) nextBlock();
        const std::size_t count = std::min(stereo.size(), block_.size() - used_);
        std::copy_n(block_.begin() + std::ptrdiff_t(used_), count, stereo.begin());
        used_ += count;
        stereo = stereo.subspan(count);
    }
}

void Mixer::nextBlock() {
    Limiter::Block samples;
    block_.fill(0);
    // The predicate also does the mixing, since erase_if calls it exactly once for each voice. A
    // stopped voice is read once more for its ramp to 0.
    std::erase_if(voices_, [&](const std::shared_ptr<Voice>& voice) {
        const bool last = voice->stopped;  // fades out in this block
        const float from = voice->lastVolume, to = last ? 0 : voice->volume.load();
        const std::size_t count = voice->reader.read(samples);
        // i / 2 is the frame, so both sides get the same volume.
        for (std::size_t i = 0; i < count; ++i)
            block_[i] += samples[i] * (from + (to - from) * float(i / 2) / float(Limiter::frames));
        voice->lastVolume = to;
        return last || count < samples.size();
    });
    limiter_.process(block_);
    const float from = std::exchange(volume_, muted ? 0.f : 1.f);
    if (from < 1 || volume_ < 1)
        for (std::size_t i = 0; i < block_.size(); ++i)
            block_[i] *= from + (volume_ - from) * float(i / 2) / float(Limiter::frames);
    used_ = 0;
}

}  // namespace rt
