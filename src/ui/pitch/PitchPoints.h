#pragma once

#include "data/tables/squad/FormationLayout.h"
#include "runtime/display/Clip.h"
#include "runtime/skin/Library.h"

#include <memory>

namespace korvale {

// The places of formations on a pitch. The clip "assets.FormPositionSkin" has them: a frame for each formation, its id
// as label, and "p0" to "p10" on it.
class PitchPoints {
public:
    using Points = FormationLayout::Slots<rt::Point>;
    static constexpr rt::Point designSize{1062, 540};

    explicit PitchPoints(std::shared_ptr<rt::Clip> marks = rt::library().create("assets.FormPositionSkin"))
        : marks_(std::move(marks)) {}

    // On a field of this size, as corners of items that stand centred on their places.
    Points of(std::int32_t formID, rt::Point fieldSize, rt::Point itemSize) const;

private:
    std::shared_ptr<rt::Clip> marks_;
};

}  // namespace korvale
