#pragma once

#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

#include <cstdint>
#include <span>
#include <utility>
#include <vector>

namespace korvale {

// The tip that tells who comes for whom, one pair after the other.
class SubstitutionTip : public BaseView {
public:
    SubstitutionTip();

    // By the player table, in pairs.
    void show(std::span<const std::int32_t> in, std::span<const std::int32_t> out);

private:
    void showNext();

    std::vector<std::pair<std::int32_t, std::int32_t>> waiting_;  // the last one first
    PictureSlot head1_{picture("head1")}, head2_{picture("head2")};
};

}  // namespace korvale
