#pragma once

#include "runtime/display/Geometry.h"
#include "runtime/gpu/Device.h"

#include <array>

namespace rt::gpu {

inline constexpr int colourUnit = 4096;  // fixed-point 1.0 in the colours of instances

// An instance for the display program: a box with rounded corners, a gradient and an outline; a picture; or a triangle.
// Each is drawn as a quad.
struct Instance {
    enum class Kind : std::uint8_t { Box, Picture, Mesh };

    // Transform to pixels of the target: x = a u + c v + tx, y = b u + d v + ty, for u and v from 0 to the size. A mesh
    // stores its four points here instead, in pixels.
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    float width = 0, height = 0;
    std::array<float, 4> clip{};  // left, top, right, bottom in pixels of the target
    // Box: corner radii. Picture: its area on the atlas page in pixels (left, top, right, bottom). Mesh: the triangle's
    // heights over its edges (negative: edge not smoothed), or the width of a smoothed rim.
    std::array<float, 4> shape{};
    // In units of 1/colourUnit. Box: both colours of the gradient. Picture: colour factor and colour offset.
    std::array<std::int16_t, 4> first{}, second{};
    std::array<std::int16_t, 4> line{};
    float lineWidth = 0, start = 0, end = 1;  // start and end of the gradient
    Kind kind = Kind::Box;
    std::uint8_t level = 0;  // mip level of a picture
    std::uint8_t flags = 0, unused = 0;

    Matrix axes() const { return {a, b, c, d, tx, ty}; }
};

namespace flag {
inline constexpr std::uint8_t HorizontalGradient = 1;
inline constexpr std::uint8_t Filtered = 2;  // the colour matrix applies to this picture
}  // namespace flag

std::vector<Attribute> instanceAttributes(const Buffer& buffer, int firstInstance);

// Features of a program. Each costs time per pixel, so a program contains only those that its batch needs.
namespace feature {
inline constexpr int Filter = 1;  // colour matrix, for instances with flag::Filtered
inline constexpr int Cut = 2;     // discards pixels that are less than half covered, for the stencil
inline constexpr int Mask = 4;    // a mask with smooth edges, a single box
inline constexpr int Box = 8, Picture = 16, Mesh = 32;  // kinds of instances
inline constexpr int Special = 64;                      // pictures with a colour offset or a filter
inline constexpr int Clip = 128;                        // per-pixel clipping, for rotated instances
inline constexpr int Soft = 256;                        // smooth edges, and pictures that aren't plain
inline constexpr int Gradient = 512;                    // interiors of boxes with a gradient
inline constexpr int Count = 1024;
}  // namespace feature

ShaderSource displayProgram(int features);

// Uniform blocks, in the layout of the program.
struct VertexConstants {
    float width, height;          // of the target
    float pageWidth, pageHeight;  // of the texture
};
struct FragmentConstants {
    std::array<float, 16> filter{};  // by columns
    std::array<float, 4> filterOffset{};
    // The defaults hide nothing.
    std::array<float, 4> maskAxes{};             // matrix from pixels of the target to the mask's u and v
    std::array<float, 4> maskPlace{1, 1, 2, 2};  // its translation, then the size of the mask
    std::array<float, 4> maskCorners{};
    std::array<float, 4> maskScale{1, 1};  // pixels per unit of u and v
};

}  // namespace rt::gpu
