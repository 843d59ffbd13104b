#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

namespace rt {

// Decompresses zlib or gzip data. Throws std::runtime_error if it is damaged or larger than `maxSize`.
std::vector<std::uint8_t> inflated(std::span<const std::uint8_t> compressed, std::size_t maxSize = 64 << 20);
// Decompresses Zstandard data: a sixth smaller than zlib's, and several times as fast to decompress.
std::vector<std::uint8_t> unzstd(std::span<const std::uint8_t> compressed, std::size_t maxSize = 64 << 20);

}  // namespace rt
