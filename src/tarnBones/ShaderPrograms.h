#pragma once

#include "runtime/gpu/Device.h"

#include <array>

namespace korvale::tarn {

// The programs of the display tree. Each is made when it is first needed.
class ShaderPrograms {
public:
    static constexpr std::size_t maxMatrices = 3;

    // A quad as the vertex program takes it. As many as this go into one draw.
    struct Quad {
        std::array<float, 4> scaled, turned, tint;
    };
    static constexpr std::size_t quadsPerDraw = 64;

    // Of trees made from now on: points are scaled to the stage before they are turned, which slants them where it
    // isn't a square.
    static inline bool isScaleAfterRotation = false;

    explicit ShaderPrograms(rt::gpu::Device& device) : device_(device) {}

    const rt::gpu::Program& plain();                         // the texture in its tint
    const rt::gpu::Program& coloured(std::size_t matrices);  // multiplied, offset and put through matrices before
    const rt::gpu::Program& solid();
    const rt::gpu::Program& blur(bool glows);  // one pass
    const rt::gpu::Program& copy();
    void forget() { made_ = {}; }

private:
    const rt::gpu::Program& made(std::size_t place, auto text) {
        rt::gpu::ProgramPtr& program = made_[place];
        if (!program) program = device_.makeProgram(text());
        return *program;
    }
    const rt::gpu::Program& node(std::size_t place, const char* name);

    rt::gpu::Device& device_;
    const bool scalesFirst_ = isScaleAfterRotation;
    std::array<rt::gpu::ProgramPtr, 9> made_;
};

}  // namespace korvale::tarn
