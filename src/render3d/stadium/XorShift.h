/*
 * Steps a 32-bit state by shifts and derives numbers from it.
 */
#pragma once

#include <cstddef>
#include <cstdint>
#include <initializer_list>

namespace korvale {

// A pseudorandom generator for reproducible details.
struct XorShift {
    // Must not start at 0, which the shifts would never leave.
    std::uint32_t state;
    float next() {
        state ^= state << 13, state ^= state >> 17, state ^= state << 5;
        // At most 65535/65536, so pick() stays within its list.
        return float(state & 0xFFFF) / 65536;
    }
    float around(float spread) { return (next() * 2 - 1) * spread; }
    std::uint32_t pick(std::initializer_list<std::uint32_t> from) {
        return from.begin()[std::size_t(next() * float(from.size()))];
    }
};

}  // namespace korvale
