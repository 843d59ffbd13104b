#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

namespace rt {

// Unpacks what zlib or gzip packed. Throws std::runtime_error when it is damaged or holds more than `most` bytes.
std::vector<std::uint8_t> inflated(std::span<const std::uint8_t> packed, std::size_t most = 64 << 20);
// What Zstandard packed: a sixth smaller, and unpacked several times as fast.
std::vector<std::uint8_t> unzstd(std::span<const std::uint8_t> packed, std::size_t most = 64 << 20);

}  // namespace rt
