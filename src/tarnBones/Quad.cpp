/*
 * Builds a rectangle of one colour from a single quad and writes it as a solid unit, with a colour
 * that is converted once, when the vertex data are set.
 */
#include "tarnBones/Quad.h"

#include "runtime/display/Colour.h"

namespace korvale::tarn {

void QuadData::setVertexData(int width, int height, std::uint32_t colour) {
    // Without this, a second call would add its quad to the first.
    clearQuads();
    addQuad({}, {float(width), float(height)}, {});
    const rt::Colour parts{colour};
    colour_ = {parts.red(), parts.green(), parts.blue(), 1};
    updateBounds();
}

// Ignores colour filters and blurs.
void QuadData::write(FrameBatches& frame, const NodeLook& look) const {
    look.writeSolid(frame, colour_, xy_.all());
}

Quad::Quad(int width, int height, std::uint32_t colour) {
    data.setVertexData(width, height, colour);
    setSize({float(width), float(height)});
    setContent(data.boundRect(), &data.triangles());
}

}  // namespace korvale::tarn
