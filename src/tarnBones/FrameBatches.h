#pragma once

#include "runtime/display/Geometry.h"
#include "tarnBones/ByteStream.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace korvale::tarn {

// Commands of the control stream. Each is followed by its data.
enum class Command : std::uint32_t {
    GlobeScaleOffset = 0,  // texture, clip and transform for the next commands; 1 to 3: with colour matrices
    ColorMultiplyAndOffset = 8,
    ColorMultiply,
    ColorOffset,
    NoneFilter,
    innerGlowFilter = 15,
    GlobeGlowFilter,
    argbScaleOffset,
    renderParticle,
    renderContainerFilter,
    renderContainerFilterComplete
};

enum class Blend : std::uint32_t { None, Normal, Add, Multiply, Screen, Erase };

// The transform of a node, as the vertex shader expects it. A point (px, py) of the node, y upward, is drawn at
// (a px + c py) * scaleX + x; the same applies vertically.
struct TransformBlock {
    float scaleX = 0, scaleY = 0;  // 2 / the size of the target
    float x = 0, y = 0;            // the node's origin, from -1 to 1
    float c = 0, d = 1, b = 0, a = 1;
    float alpha = 1;
};
static_assert(sizeof(TransformBlock) == 36);

// Everything that one frame draws: vertices, texture coordinates and commands. Nodes append complete units. A pipe is
// a section with so few vertices that one draw call can index them with 16 bits.
class FrameBatches {
public:
    static constexpr std::size_t quadsPerPipe = 16383, quadBytes = 32, pipeBytes = quadsPerPipe * quadBytes;

    struct Pipe {
        std::size_t vertices = 0, control = 0;  // offsets of its beginning
        std::uint32_t commands = 0;
        std::size_t vertexBytes = 0;
    };

    ByteStream xy, uv, control;
    struct Seen {
        int animations = 0, equipped = 0, mounted = 0;  // all, with equipment, with a rider
    };
    Seen seen;
    const std::vector<Pipe>& pipes() const { return pipes_; }

    void reset();
    // Call this before writing a unit with vertices. Returns false if the unit is too large: skip it then.
    bool reserve(std::size_t vertexBytes, std::uint32_t commands);
    void count() { ++pipes_.back().commands; }  // for commands without vertices

    void add(Command command) { control.add(command); }
    void addClip(const std::optional<rt::Rect>& clip);
    void addQuads(std::size_t vertexBytes);  // writes the number of triangles

private:
    std::vector<Pipe> pipes_ = std::vector<Pipe>(1);
};

}  // namespace korvale::tarn
