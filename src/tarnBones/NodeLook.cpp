#include "tarnBones/NodeLook.h"

#include "tarnBones/ColorFilter.h"

namespace korvale::tarn {

void NodeLook::writeState(FrameBatches& frame, std::uint32_t texture) const {
    ByteStream& control = frame.control;
    if (container) {
        frame.add(Command::GlobeScaleOffset);
        control.add(texture);
        frame.addClip({});
        control.add(container->inside(transform));
        return;
    }
    if (!blur.empty())
        frame.add(Command::GlobeGlowFilter);
    else
        control.add(std::uint32_t(colourMatrices.size() / sizeof(ColorFilter::Matrix)));
    control.add(texture);
    frame.addClip(clip);
    control.add(transform);
    control.append(blur.empty() ? colourMatrices : blur);
}

}  // namespace korvale::tarn
