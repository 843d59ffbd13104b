#pragma once

#include "runtime/gpu/Device.h"

namespace korvale {

// The program of this text, made once for a GPU: drivers keep something of all that they have ever translated.
rt::gpu::ProgramPtr programOf(rt::gpu::Device& device, const rt::gpu::ShaderSource& text);

}  // namespace korvale
