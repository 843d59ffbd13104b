/*
 * Writes the drawing state of a node into the control stream, either for the stage or for the
 * picture of a blurred container.
 */
#include "tarnBones/NodeLook.h"

#include "tarnBones/ColorFilter.h"

namespace korvale::tarn {

void NodeLook::writeState(FrameBatches& frame, std::uint32_t texture) const {
    ByteStream& control = frame.control;
    if (container) {
        frame.add(Command::GlobeScaleOffset);
        control.add(texture);
        // Within the container the node's own clip, blur and colour matrices are left out, and the
        // transform is converted to the container's picture.
        frame.addClip({});
        control.add(container->inside(transform));
        return;
    }
    // A blur replaces the colour matrices. Otherwise their number is itself the command: 0 is
    // GlobeScaleOffset, 2 the variant with two matrices.
    if (!blur.empty())
        frame.add(Command::GlobeGlowFilter);
    else
        control.add(std::uint32_t(colourMatrices.size() / sizeof(ColorFilter::Matrix)));
    control.add(texture);
    frame.addClip(clip);
    control.add(transform);
    control.append(blur.empty() ? colourMatrices : blur);
}

void NodeLook::writeSolid(FrameBatches& frame, const std::array<float, 4>& colour,
                          std::span<const std::byte> xy) const {
    // Reserves before the first write, so a unit that is too large leaves no partial command
    // behind.
    if (!frame.reserve(xy.size(), 1)) return;
    frame.add(Command::argbScaleOffset);
    frame.control.add(blend);
    frame.addClip(container ? std::nullopt : clip);
    frame.control.add(container ? container->inside(transform) : transform);
    frame.control.add(colour);
    frame.addQuads(xy.size());
    frame.xy.append(xy);
    frame.uv.append(xy);  // unused, but both streams need the same length
}

}  // namespace korvale::tarn
