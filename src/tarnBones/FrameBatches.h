#pragma once

#include "runtime/display/Geometry.h"
#include "tarnBones/ByteStream.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace korvale::tarn {

// Commands of the control stream to the renderer; each is followed by what it needs.
enum class Command : std::uint32_t {
    GlobeScaleOffset = 0,  // texture, clip, transform: all that is drawn next has them. 1 to 3: with colour matrices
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

// The place of a node in the picture, as the vertex program takes it. Its point (x, y), upward, lies in the picture at
// (a x + c y) * scale + place, likewise downwards.
struct TransformBlock {
    float scaleX = 0, scaleY = 0;  // 2 / the size of the target
    float x = 0, y = 0;            // of the node's origin, from -1 to 1
    float c = 0, d = 1, b = 0, a = 1;
    float alpha = 1;
};
static_assert(sizeof(TransformBlock) == 36);

// All that one frame draws: vertices, where they lie on their textures, and commands. Nodes append whole units to it. A
// pipe is a stretch whose vertices one draw can number with 16 bits.
class FrameBatches {
public:
    static constexpr std::size_t quadsPerPipe = 16383, quadBytes = 32, pipeBytes = quadsPerPipe * quadBytes;

    struct Pipe {
        std::size_t vertices = 0, control = 0;  // where it begins
        std::uint32_t commands = 0;
        std::size_t vertexBytes = 0;
    };

    ByteStream xy, uv, control;
    struct Seen {
        int animations = 0, equipped = 0, mounted = 0;  // with equipment, with a rider
    };
    Seen seen;
    const std::vector<Pipe>& pipes() const { return pipes_; }

    void reset();
    // Before a unit with vertices is written. False: no pipe can hold it, and it must be left out.
    bool reserve(std::size_t vertexBytes, std::uint32_t commands);
    void count() { ++pipes_.back().commands; }  // a command without vertices

    void add(Command command) { control.add(command); }
    void addClip(const std::optional<rt::Rect>& clip);
    void addQuads(std::size_t vertexBytes);  // how many triangles the command draws

private:
    std::vector<Pipe> pipes_ = std::vector<Pipe>(1);
};

}  // namespace korvale::tarn
