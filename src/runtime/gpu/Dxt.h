#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace rt::gpu {

// Decodes block-compressed pixels to Rgba. Missing blocks stay transparent.
enum class DxtKind { Dxt1, Dxt5 };
std::vector<std::uint8_t> unpackDxt(DxtKind kind, std::span<const std::uint8_t> blocks, int width, int height);

}  // namespace rt::gpu
