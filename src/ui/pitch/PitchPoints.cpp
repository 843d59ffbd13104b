#include "ui/pitch/PitchPoints.h"

#include <string>

namespace korvale {

PitchPoints::Points PitchPoints::of(std::int32_t formID, rt::Point fieldSize, rt::Point itemSize) const {
    Points points{};
    const int frame = marks_->frameOf(std::to_string(formID));
    if (frame > 0) marks_->gotoAndStop(frame);
    for (std::size_t slot = 0; slot < points.size(); ++slot) {
        const rt::DisplayObject* mark = frame > 0 ? marks_->find("p" + std::to_string(slot)) : nullptr;
        const rt::Point place = mark ? mark->position() : rt::Point{};
        points[slot] = {place.x * fieldSize.x / designSize.x - itemSize.x / 2,
                        place.y * fieldSize.y / designSize.y - itemSize.y / 2};
    }
    return points;
}

}  // namespace korvale
