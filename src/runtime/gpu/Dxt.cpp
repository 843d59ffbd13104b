/*
 * Unpacks 4 x 4 blocks of compressed pixels into rows of 4 bytes per pixel. For each block it
 * builds a palette of four colours, and for Dxt5 eight alphas as well, then picks the entries for
 * each pixel by its index bits. The indices are copied straight into integers, which expects a
 * little-endian machine.
 */
#include "runtime/gpu/Dxt.h"

#include <array>
#include <cstring>

namespace rt::gpu {
namespace {

using Pixel = std::array<std::uint8_t, 4>;

Pixel expand565(unsigned c) {
    const unsigned r = c >> 11, g = c >> 5 & 63, b = c & 31;
    // Repeating the top bits below fills the range: 31 becomes 248 | 7 = 255, and 0 stays 0.
    return {std::uint8_t(r << 3 | r >> 2), std::uint8_t(g << 2 | g >> 4), std::uint8_t(b << 3 | b >> 2), 255};
}

Pixel between(const Pixel& a, const Pixel& b, int partsA, int partsB) {
    Pixel out;
    for (int i = 0; i < 4; ++i) out[i] = std::uint8_t((a[i] * partsA + b[i] * partsB) / (partsA + partsB));
    return out;
}

// The four colours of a block, selected by 2 bits per pixel. In Dxt1 the order of the first two decides whether the
// last one is transparent.
std::array<Pixel, 4> colours(const std::uint8_t* block, DxtKind kind) {
    const unsigned first = block[0] | block[1] << 8, second = block[2] | block[3] << 8;
    const Pixel a = expand565(first), b = expand565(second);
    if (kind == DxtKind::Dxt1 && first <= second) return {a, b, between(a, b, 1, 1), Pixel{}};
    return {a, b, between(a, b, 2, 1), between(a, b, 1, 2)};
}

std::array<std::uint8_t, 8> alphas(const std::uint8_t* block) {
    const int a = block[0], b = block[1];
    std::array<std::uint8_t, 8> out{std::uint8_t(a), std::uint8_t(b), 0, 0, 0, 0, 0, 255};
    // If a isn't greater than b, four values lie between them and the last two stay 0 and 255: 0
    // and 255 give 51, 102, 153 and 204.
    const int steps = a > b ? 7 : 5;
    for (int i = 1; i < steps; ++i) out[i + 1] = std::uint8_t((a * (steps - i) + b * i) / steps);
    return out;
}

}  // namespace

std::vector<std::uint8_t> unpackDxt(DxtKind kind, std::span<const std::uint8_t> blocks, int width, int height) {
    std::vector<std::uint8_t> pixels(std::size_t(width) * height * 4);
    const std::size_t size = kind == DxtKind::Dxt1 ? 8 : 16;
    const std::uint8_t* block = blocks.data();
    for (int top = 0; top < height; top += 4)
        for (int left = 0; left < width; left += 4, block += size) {
            if (block + size > blocks.data() + blocks.size()) return pixels;
            // The colours are the last 8 bytes; in Dxt5 the alphas come before them.
            const std::uint8_t* colour = block + size - 8;
            const auto palette = colours(colour, kind);
            std::uint32_t choice;
            std::memcpy(&choice, colour + 4, 4);
            std::array<std::uint8_t, 8> cover{};
            std::uint64_t coverChoice = 0;
            if (kind == DxtKind::Dxt5) {
                cover = alphas(block);
                std::memcpy(&coverChoice, block + 2, 6);
            }
            for (int i = 0; i < 16; ++i) {
                const int x = left + i % 4, y = top + i / 4;
                if (x >= width || y >= height) continue;
                // Pixel 5, for instance, lies at column 1 of row 1 and uses bits 10 and 11 here,
                // and bits 15 to 17 for its alpha.
                Pixel pixel = palette[choice >> 2 * i & 3];
                if (kind == DxtKind::Dxt5) pixel[3] = cover[coverChoice >> 3 * i & 7];
                std::memcpy(&pixels[(std::size_t(y) * width + x) * 4], pixel.data(), 4);
            }
        }
    return pixels;
}

}  // namespace rt::gpu
