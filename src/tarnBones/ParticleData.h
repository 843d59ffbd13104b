#pragma once

#include "tarnBones/DisplayData.h"

namespace korvale::tarn {

// A position in the drawing order at which a custom function draws particles: see
// StreamRenderer::pushParticleDrawFunction.
class ParticleData final : public DisplayData {
public:
    std::uint32_t renderIndex = 0;
    void write(FrameBatches& frame, const NodeLook&) const override {
        frame.count();
        frame.add(Command::renderParticle);
        frame.control.add(renderIndex);
    }
};

}  // namespace korvale::tarn
