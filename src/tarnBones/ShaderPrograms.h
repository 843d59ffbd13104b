#pragma once

#include "runtime/gpu/Device.h"

#include <array>

namespace korvale::tarn {

// How a drawing command changes the colours of a texture before the colour matrices do.
enum class ColourMode { MultiplyAndOffset, Multiply, Offset, Plain };

// The programs of the display tree. Each is made when it is first needed.
class ShaderPrograms {
public:
    static constexpr std::size_t mostMatrices = 3;

    explicit ShaderPrograms(rt::gpu::Device& device) : device_(device) {}

    const rt::gpu::Program& textured(ColourMode mode, std::size_t matrices);
    const rt::gpu::Program& solid();
    const rt::gpu::Program& blur(bool glows);  // one pass
    const rt::gpu::Program& copy();
    void forget() { made_ = {}; }

private:
    const rt::gpu::Program& made(std::size_t place, rt::gpu::ProgramText (*text)(std::size_t place));

    rt::gpu::Device& device_;
    std::array<rt::gpu::ProgramPtr, 20> made_;
};

}  // namespace korvale::tarn
