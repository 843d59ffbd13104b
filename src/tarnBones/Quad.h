/*
 * Pairs a display object with the rectangle that it draws: rendering hands the node's current look
 * to the data, which write the commands.
 */
#pragma once

#include "tarnBones/DisplayData.h"
#include "tarnBones/DisplayObject.h"

namespace korvale::tarn {

// A rectangle of one colour.
class QuadData : public DisplayData {
public:
    void setVertexData(int width, int height, std::uint32_t colour);  // 0xRRGGBB
    void write(FrameBatches& frame, const NodeLook& look) const override;

private:
    // Red, green, blue and alpha, each from 0 to 1.
    std::array<float, 4> colour_{};
};

class Quad final : public DisplayObject {
public:
    Quad(int width, int height, std::uint32_t colour);

    QuadData data;
    void render(FrameBatches& frame) override { data.write(frame, look()); }
};

}  // namespace korvale::tarn
