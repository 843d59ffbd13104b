#pragma once

#include "runtime/display/Colour.h"
#include "runtime/display/Geometry.h"
#include "runtime/display/Image.h"

#include <array>
#include <optional>
#include <span>

namespace rt {

// One colour, or a gradient from `start` to `end`, as fractions of the box.
struct Fill {
    enum class Direction { Down, Right };
    Colour from{0, 0};
    Colour to{0, 0};
    Direction direction = Direction::Down;
    float start = 0, end = 1;

    Fill() = default;
    Fill(Colour c) : from(c), to(c) {}  // implicit
    Fill(Colour a, Colour b, Direction d = Direction::Down, float s = 0, float e = 1)
        : from(a), to(b), direction(d), start(s), end(e) {}
    friend bool operator==(const Fill&, const Fill&) = default;
};

// A rectangle with rounded corners (top left, top right, bottom right, bottom left) and an outline inside its edge. A
// circle is a square whose corner radius is half its size.
struct Box {
    Rect area;
    Fill fill;
    std::array<float, 4> corners{};
    Colour line{0, 0};
    float lineWidth = 0;
    friend bool operator==(const Box&, const Box&) = default;
};

// The surface that display objects draw on. The display tree sets `look`, then each object draws in local coordinates.
class Painter {
public:
    struct Look {
        Matrix matrix;  // local coordinates to pixels of the target
        ColourTransform colour;
        std::optional<Rect> clip;  // in pixels of the target
        std::shared_ptr<const ColourMatrix> filter;
    };

    virtual ~Painter() = default;

    Look look;

    virtual void box(const Box& box) = 0;
    // Draws a part of an image, stretched to `target`. Alpha images are drawn in `colour`; for others only its alpha is
    // used.
    virtual void picture(const ImageRegion& image, const Rect& target, Colour colour = {0xFFFFFF, 1}) = 0;
    // Three points per triangle, and one byte with its smoothed edges (1: a to b, 2: b to c, 4: c to a).
    virtual void triangles(std::span<const Point> points, std::span<const std::uint8_t> edges, Colour colour) = 0;

    // Objects drawn between beginMask and endMask are the mask for everything drawn until popMask. They stay invisible.
    virtual void beginMask() = 0;
    virtual void endMask() = 0;
    virtual void popMask() = 0;
};

}  // namespace rt
