/*
 * Turns one 64-bit state into random numbers of several kinds. Each draw goes through next(),
 * which advances that state, so a restored copy repeats the same numbers until disturb() shifts
 * it.
 */
#pragma once

#include <cmath>
#include <cstdint>
#include <utility>

namespace korvale::server::match {

// A seeded random generator that can be copied and restored. Its numbers are the same with every standard library.
class Dice {
public:
    explicit Dice(std::uint64_t seed) : state_(seed) {}

    std::uint32_t next() {
        std::uint64_t z = (state_ += 0x9E3779B97F4A7C15u);
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9u;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EBu;
        return std::uint32_t((z ^ (z >> 31)) >> 32);
    }
    // Keeps 24 bits, as many as a float holds exactly, so the result can't round up to 1.
    float share() { return float(next() >> 8) * 0x1p-24f; }  // from 0 to below 1
    float between(float low, float high) { return low + (high - low) * share(); }
    float about(float width) { return between(-width, width); }
    bool chance(float probability) { return share() < probability; }
    // Scales by the high half of the product: a draw of 0x80000000 with count 10 gives 5.
    int below(int count) { return int(std::uint64_t(next()) * std::uint64_t(count) >> 32); }

    int poisson(float mean) {
        const float end = std::exp(-mean);
        int count = 0;
        // Multiplies shares until the product falls to exp(-mean); a mean of 0 gives 0 at once.
        for (float p = share(); p > end; p *= share()) ++count;
        return count;
    }

    void shuffle(auto& list) {
        for (int i = int(list.size()); i > 1; --i) std::swap(list[i - 1], list[below(i)]);
    }
    // The + 1 lets a value of 0 change the state too.
    void disturb(std::uint32_t by) { state_ += 0xD1B54A32D192ED03u * (by + 1); }

private:
    std::uint64_t state_;
};

}  // namespace korvale::server::match
