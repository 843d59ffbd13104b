#pragma once

#include "runtime/gpu/Device.h"

namespace korvale::programs {

// Each is made once for a GPU: drivers keep something of all that they have ever translated.
rt::gpu::ProgramPtr made(rt::gpu::Device& device, const rt::gpu::ProgramText& text);

// Each has the rows of the view first among its constants.
extern const rt::gpu::ProgramText ground;  // grass under what is mown and lit
extern const rt::gpu::ProgramText solid;   // pictured and coloured, unlit
extern const rt::gpu::ProgramText cast;    // the same, laid flat on the ground as a shadow
extern const rt::gpu::ProgramText spots;   // soft discs under feet and ball
extern const rt::gpu::ProgramText figure;  // men, all in one call
extern const rt::gpu::ProgramText figureCast;
extern const rt::gpu::ProgramText ball;
extern const rt::gpu::ProgramText particles;  // small pictures that face the camera

}  // namespace korvale::programs
