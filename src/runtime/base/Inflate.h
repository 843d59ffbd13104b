#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

namespace rt {

// Unpacks a zlib stream. Throws std::runtime_error when it is damaged or holds more than `most` bytes.
std::vector<std::uint8_t> inflated(std::span<const std::uint8_t> packed, std::size_t most = 64 << 20);

}  // namespace rt
