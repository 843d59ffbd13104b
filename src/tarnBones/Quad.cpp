#include "tarnBones/Quad.h"

namespace korvale::tarn {

void QuadData::setVertexData(int width, int height, std::uint32_t colour) {
    clearQuads();
    addQuad({}, {float(width), float(height)}, {});
    for (std::size_t i = 0; i < 3; ++i) colour_[i] = float((colour >> (16 - 8 * i)) & 0xFF) / 255;
    colour_[3] = 1;
    updateBounds();
}

// Its colours need no filter, and there is nothing to blur.
void QuadData::write(FrameBatches& frame, const NodeLook& look) const {
    if (!frame.reserve(xy_.size(), 1)) return;
    frame.add(Command::argbScaleOffset);
    frame.control.add(look.blend);
    frame.addClip(look.container ? std::nullopt : look.clip);
    frame.control.add(look.container ? look.container->inside(look.transform) : look.transform);
    frame.control.add(colour_);
    frame.addQuads(xy_.size());
    frame.xy.append(xy_.all());
    frame.uv.append(uv_.all());
}

Quad::Quad(int width, int height, std::uint32_t colour) {
    data.setVertexData(width, height, colour);
    setSize({float(width), float(height)});
    setContent(data.boundRect(), &data.triangles());
}

}  // namespace korvale::tarn
