#pragma once

#include "runtime/base/Signal.h"
#include "tarnBones/NodeLook.h"

#include <vector>

namespace korvale::tarn {

// The geometry of a node: quads of four vertices, clockwise from the upper left corner. Positions are in the node's
// pixels, with y upward; texture coordinates are fractions, with y downward. It rarely changes, and is copied into
// each frame.
class DisplayData {
public:
    DisplayData() = default;
    virtual ~DisplayData() = default;
    DisplayData(const DisplayData&) = delete;
    DisplayData& operator=(const DisplayData&) = delete;

    virtual void write(FrameBatches& frame, const NodeLook& look) const = 0;

    const rt::Rect& boundRect() const { return bounds_; }                 // y downward
    const std::vector<rt::Point>& triangles() const { return outline_; }  // the corners of all quads, y upward
    rt::Signal<> changed;                                                 // emitted when these have changed

    // Moves all vertices by (-dx, -dy), starting from their original positions.
    void setControlStream(float dx, float dy);

protected:
    void clearQuads();
    // `place` is the upper left corner, `uv` the area on the texture.
    void addQuad(rt::Point place, rt::Point size, const rt::Rect& uv);
    void updateBounds();
    // Writes all quads with one texture.
    void writeQuads(FrameBatches& frame, const NodeLook& look, std::uint32_t texture) const;

    ByteStream xy_, uv_;

private:
    ByteStream originalXy_;  // positions before they were moved
    rt::Rect bounds_;
    std::vector<rt::Point> outline_;
};

// Bounds and corners of some vertices.
struct Outline {
    rt::Rect bounds;
    std::vector<rt::Point> corners;
    static Outline of(const ByteStream& xy, std::size_t at, std::size_t length);  // empty without vertices
};

}  // namespace korvale::tarn
