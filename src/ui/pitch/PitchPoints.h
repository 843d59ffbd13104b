#pragma once

#include "data/tables/squad/FormationLayout.h"
#include "runtime/display/Clip.h"
#include "runtime/skin/Library.h"

#include <memory>

namespace korvale {

// The positions of all formations on a pitch. They come from the clip "assets.FormPositionSkin", which has a frame for
// each formation, labelled with its id, and "p0" to "p10" on it.
class PitchPoints {
public:
    using Points = FormationLayout::Slots<rt::Point>;
    static constexpr rt::Point designSize{1062, 540};

    explicit PitchPoints(std::shared_ptr<rt::Clip> marks = rt::library().create("assets.FormPositionSkin"))
        : marks_(std::move(marks)) {}

    // Returns the upper left corners of items that are centred on the positions, on a pitch of this size.
    Points of(std::int32_t formID, rt::Point fieldSize, rt::Point itemSize) const;

private:
    std::shared_ptr<rt::Clip> marks_;
};

}  // namespace korvale
