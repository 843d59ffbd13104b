#pragma once

#include "runtime/base/Signal.h"
#include "tarnBones/NodeLook.h"

#include <vector>

namespace korvale::tarn {

// The geometry of a node: quads of four vertices from the upper left corner on, clockwise. Places are in the node's
// pixels, upward; spots are shares of the texture, downward. It changes seldom and is copied into each frame.
class DisplayData {
public:
    DisplayData() = default;
    virtual ~DisplayData() = default;
    DisplayData(const DisplayData&) = delete;
    DisplayData& operator=(const DisplayData&) = delete;

    virtual void write(FrameBatches& frame, const NodeLook& look) const = 0;

    const rt::Rect& boundRect() const { return bounds_; }                 // downward
    const std::vector<rt::Point>& triangles() const { return outline_; }  // the corners of all quads, upward
    rt::Signal<> changed;                                                 // both have

    // Moves all vertices back by so much, from where they were made.
    void setControlStream(float dx, float dy);

protected:
    void clearQuads();
    // Corners: upper left and lower right.
    void addQuad(rt::Point place, rt::Point size, const rt::Rect& spot);
    void updateBounds();
    // One plain texture, or several quads of it.
    void writeQuads(FrameBatches& frame, const NodeLook& look, std::uint32_t texture) const;

    ByteStream xy_, uv_;

private:
    ByteStream made_;  // the places before they were moved
    rt::Rect bounds_;
    std::vector<rt::Point> outline_;
};

// Bounds of vertices, and their corners.
struct Outline {
    rt::Rect bounds;
    std::vector<rt::Point> corners;
    static Outline of(const ByteStream& xy, std::size_t at, std::size_t length);  // empty where there are none
};

}  // namespace korvale::tarn
