#pragma once

#include "runtime/display/Colour.h"
#include "runtime/display/Geometry.h"
#include "runtime/display/Image.h"

#include <array>
#include <optional>
#include <span>

namespace rt {

// One colour, or two that run into each other from `start` to `end` (shares of the box).
struct Fill {
    enum class Run { Down, Right };
    Colour from{0, 0};
    Colour to{0, 0};
    Run run = Run::Down;
    float start = 0, end = 1;

    Fill() = default;
    Fill(Colour c) : from(c), to(c) {}  // a colour is a fill
    Fill(Colour a, Colour b, Run r = Run::Down, float s = 0, float e = 1) : from(a), to(b), run(r), start(s), end(e) {}
    friend bool operator==(const Fill&, const Fill&) = default;
};

// A rectangle with round corners (top left, top right, bottom right, bottom left); its line lies inside its
// edge. A circle is a square with half its size as corners.
struct Box {
    Rect area;
    Fill fill;
    std::array<float, 4> corners{};
    Colour line{0, 0};
    float lineWidth = 0;
    friend bool operator==(const Box&, const Box&) = default;
};

// The surface that display objects draw on. The tree sets the look, then each object draws in its own coordinates.
class Painter {
public:
    struct Look {
        Matrix matrix;  // own coordinates to pixels of the target
        ColourTransform colour;
        std::optional<Rect> clip;  // in pixels of the target
        std::shared_ptr<const ColourMatrix> filter;
    };

    virtual ~Painter() = default;

    Look look;

    virtual void box(const Box& box) = 0;
    // A part of an image, stretched over `target`. Alpha images take `colour`; of others only its alpha counts.
    virtual void picture(const ImageRegion& image, const Rect& target, Colour colour = {0xFFFFFF, 1},
                         bool smooth = true) = 0;
    // Three points a triangle, with a byte for each: edges that are smoothed (1: a to b, 2: b to c, 4: c to a).
    virtual void triangles(std::span<const Point> points, std::span<const std::uint8_t> edges, Colour colour) = 0;

    // What is drawn between beginMask and endMask isn't seen; it is where the following is seen, until popMask.
    virtual void beginMask() = 0;
    virtual void endMask() = 0;
    virtual void popMask() = 0;
};

}  // namespace rt
