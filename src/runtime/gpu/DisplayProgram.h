#pragma once

#include "runtime/display/Geometry.h"
#include "runtime/gpu/Device.h"

#include <array>

namespace rt::gpu {

inline constexpr int colourUnit = 4096;  // in the colours of instances

// An instance of what the program draws: a box with round corners, a gradient and a line; a picture; or a triangle.
// Each is a quad of four vertices.
struct Instance {
    enum class Kind : std::uint8_t { Box, Picture, Mesh };

    // To pixels of the target: x = a u + c v + tx, y = b u + d v + ty, where u and v run over the size.
    // A mesh has the pixels of its four points here instead.
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
    float width = 0, height = 0;
    std::array<float, 4> clip{};  // left, top, right, bottom in pixels of the target
    // A box's corners; the part of its page that a picture shows, in pixels (left, top, right, bottom); of a triangle
    // the heights over its edges, less than 0 where an edge isn't smoothed, and of its smoothed rim the width.
    std::array<float, 4> shape{};
    // Parts of colourUnit. A box's two colours; what a picture's colour is multiplied by, and what is added.
    std::array<std::int16_t, 4> first{}, second{};
    std::array<std::int16_t, 4> line{};
    float lineWidth = 0, start = 0, end = 1;  // the latter: of the gradient
    Kind kind = Kind::Box;
    std::uint8_t level = 0;  // of a picture
    std::uint8_t flags = 0, unused = 0;

    Matrix axes() const { return {a, b, c, d, tx, ty}; }
};

namespace flag {
inline constexpr std::uint8_t RunsRight = 1;  // the gradient
inline constexpr std::uint8_t Rough = 1;      // a picture's pixels stay seen
inline constexpr std::uint8_t Filtered = 2;   // a picture that takes the colour matrix
}  // namespace flag

std::vector<Attribute> instanceAttributes(const Buffer& buffer, int firstInstance);

// The abilities of a program. Each costs time at every pixel, so that it is there on demand only.
namespace feature {
inline constexpr int Filter = 1;  // the colour matrix, for pictures that ask for it
inline constexpr int Cut = 2;     // draws nothing where less than half a pixel is covered: for the stencil
inline constexpr int Mask = 4;    // a smooth mask: one box
inline constexpr int Box = 8, Picture = 16, Mesh = 32;  // the kinds that it draws
inline constexpr int Special = 64;                      // pictures with colours added or filtered, or rough ones
inline constexpr int Clip = 128;                        // something turned reaches beyond its clip
inline constexpr int Soft = 256;                        // edges, and pictures that aren't plain
inline constexpr int Gradient = 512;                    // insides of boxes that aren't of one colour
inline constexpr int Count = 1024;
}  // namespace feature

ShaderSource displayProgram(int abilities);

// The blocks of constants, laid out as the program reads them.
struct VertexConstants {
    float width, height;          // of the target
    float pageWidth, pageHeight;  // of the texture
};
struct FragmentConstants {
    std::array<float, 16> filter{};  // by columns
    std::array<float, 4> filterOffset{};
    // As it is, the mask hides nothing.
    std::array<float, 4> maskAxes{};             // pixels of the target to the mask's u and v
    std::array<float, 4> maskPlace{1, 1, 2, 2};  // their offset, then the size
    std::array<float, 4> maskCorners{};
    std::array<float, 4> maskScale{1, 1};  // pixels a unit of u and v
};

}  // namespace rt::gpu
