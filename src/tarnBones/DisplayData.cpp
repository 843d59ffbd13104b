/*
 * Builds the quads of a node, derives their bounds and corners, and copies them into a frame.
 * Derived classes clear and add quads, then call updateBounds() to publish the result. Moving the
 * vertices afterwards changes the drawn positions but not the published bounds.
 */
#include "tarnBones/DisplayData.h"

#include <algorithm>

namespace korvale::tarn {

Outline Outline::of(const ByteStream& xy, std::size_t at, std::size_t length) {
    Outline found;
    if (length < sizeof(rt::Point) || !xy.holds(at, length)) return found;
    for (std::size_t i = 0; i + sizeof(rt::Point) <= length; i += sizeof(rt::Point))
        found.corners.push_back(xy.read<rt::Point>(at + i));
    const auto [left, right] = std::ranges::minmax(found.corners, {}, &rt::Point::x);
    const auto [bottom, top] = std::ranges::minmax(found.corners, {}, &rt::Point::y);
    // Flips y: vertices from y = -20 up to 0 give a rectangle at y = 0 with height 20.
    found.bounds = {left.x, -top.y, right.x - left.x, top.y - bottom.y};
    return found;
}

void DisplayData::clearQuads() {
    xy_.clear();
    uv_.clear();
    // Without this, setControlStream() would bring back positions of the previous quads.
    originalXy_.clear();
}

void DisplayData::addQuad(rt::Point place, rt::Point size, const rt::Rect& uv) {
    for (const rt::Point corner : {rt::Point{0, 0}, {1, 0}, {1, 1}, {0, 1}}) {
        // y is subtracted because positions count upward but texture coordinates downward. A 10 by
        // 20 quad at the origin gets the corners (0, 0), (10, 0), (10, -20), (0, -20).
        xy_.add(rt::Point{place.x + size.x * corner.x, place.y - size.y * corner.y});
        uv_.add(rt::Point{uv.x + uv.width * corner.x, uv.y + uv.height * corner.y});
    }
}

void DisplayData::updateBounds() {
    Outline outline = Outline::of(xy_, 0, xy_.size());
    bounds_ = outline.bounds;
    outline_ = std::move(outline.corners);
    if (!outline_.empty()) changed.emit();
}

void DisplayData::setControlStream(float dx, float dy) {
    // The copy is made at the first move, so moves don't add up: dx = 5 followed by dx = 3 leaves
    // the vertices shifted by 3.
    if (originalXy_.empty()) originalXy_ = xy_;
    for (std::size_t at = 0; at < originalXy_.size(); at += sizeof(rt::Point)) {
        const auto place = originalXy_.read<rt::Point>(at);
        xy_.set(at, rt::Point{place.x - dx, place.y - dy});
    }
}

void DisplayData::writeQuads(FrameBatches& frame, const NodeLook& look, std::uint32_t texture) const {
    const bool glows = !look.blur.empty() && !look.container;
    // Asks for room before the first write, so a refused node leaves nothing half written in the
    // frame.
    if (xy_.empty() || !frame.reserve(xy_.size(), glows ? 1 : 2)) return;
    look.writeState(frame, texture);
    // With a blur, the blend mode is already the first value of `look.blur`, put there by
    // DisplayObject::look().
    if (!glows) {
        frame.add(Command::NoneFilter);
        frame.control.add(look.blend);
    }
    frame.addQuads(xy_.size());
    frame.xy.append(xy_.all());
    frame.uv.append(uv_.all());
}

}  // namespace korvale::tarn
