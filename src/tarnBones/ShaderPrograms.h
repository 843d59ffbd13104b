#pragma once

#include "runtime/gpu/Device.h"

#include <array>

namespace korvale::tarn {

// The shader programs of the display tree. Each is created on first use.
class ShaderPrograms {
public:
    static constexpr std::size_t maxMatrices = 3;

    // A quad as the vertex shader expects it. One draw call takes up to `quadsPerDraw` of them.
    struct Quad {
        std::array<float, 4> scaled, turned, tint;
    };
    static constexpr std::size_t quadsPerDraw = 64;

    // For trees created from now on: scales points to the stage before they are rotated, unlike the name says. This
    // shears them unless the stage is a square.
    static inline bool isScaleAfterRotation = false;

    explicit ShaderPrograms(rt::gpu::Device& device) : device_(device) {}

    const rt::gpu::Program& plain();                         // texture multiplied by a tint
    const rt::gpu::Program& coloured(std::size_t matrices);  // first multiplied, offset, and passed through matrices
    const rt::gpu::Program& solid();
    const rt::gpu::Program& blur(bool glows);  // one pass
    const rt::gpu::Program& copy();
    void forget() { programs_ = {}; }

private:
    const rt::gpu::Program& getOrCreate(std::size_t slot, auto source) {
        rt::gpu::ProgramPtr& program = programs_[slot];
        if (!program) program = device_.makeProgram(source());
        return *program;
    }
    const rt::gpu::Program& node(std::size_t slot, const char* name);

    rt::gpu::Device& device_;
    const bool scalesFirst_ = isScaleAfterRotation;
    std::array<rt::gpu::ProgramPtr, 9> programs_;
};

}  // namespace korvale::tarn
