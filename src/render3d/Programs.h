#pragma once

#include "runtime/gpu/Device.h"

namespace korvale {

// Returns the compiled program of a shader. Programs are cached per device, because drivers leak memory for each
// compilation.
rt::gpu::ProgramPtr programOf(rt::gpu::Device& device, const rt::gpu::ShaderSource& text);

}  // namespace korvale
