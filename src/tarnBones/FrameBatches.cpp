/*
 * Collects a frame's data and splits it into pipes that stay within the vertex limit.
 */
#include "tarnBones/FrameBatches.h"

#include "runtime/base/Log.h"

#include <array>
#include <utility>

namespace korvale::tarn {

void FrameBatches::reset() {
    xy.clear();
    uv.clear();
    control.clear();
    seen = {};
    pipes_.assign(1, {});
}

bool FrameBatches::reserve(std::size_t vertexBytes, std::uint32_t commands) {
    if (vertexBytes > pipeBytes) {
        static bool warned = false;
        if (!std::exchange(warned, true)) rt::logWarning("a node of {} quads can't be drawn", vertexBytes / quadBytes);
        return false;
    }
    // The new pipe begins where the streams end now, which is why a unit must be reserved before
    // it is written.
    if (pipes_.back().vertexBytes + vertexBytes > pipeBytes)
        pipes_.push_back({.vertices = xy.size(), .control = control.size()});
    pipes_.back().vertexBytes += vertexBytes;
    pipes_.back().commands += commands;
    return true;
}

void FrameBatches::addClip(const std::optional<rt::Rect>& clip) {
    // A missing clip still takes up four floats, so the data after it keeps its place.
    const rt::Rect area = clip.value_or(rt::Rect{});
    control.add(std::array{area.x, area.y, area.width, area.height});
}

void FrameBatches::addQuads(std::size_t vertexBytes) {
    const auto quads = std::uint32_t(vertexBytes / quadBytes);
    // Two triangles and six corners per quad: 64 bytes are 2 quads, giving 4 and 12.
    control.add(quads * 2);
    control.add(quads * 6);
}

}  // namespace korvale::tarn
