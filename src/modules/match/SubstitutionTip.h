#pragma once

#include "ui/image/PictureSlot.h"
#include "ui/view/BaseView.h"

#include <cstdint>
#include <span>
#include <utility>
#include <vector>

namespace korvale {

// Shows substitutions one after the other.
class SubstitutionTip : public BaseView {
public:
    SubstitutionTip();

    // Ids as in PlayerConfig; `in[i]` replaces `out[i]`.
    void show(std::span<const std::int32_t> in, std::span<const std::int32_t> out);

private:
    void showNext();

    std::vector<std::pair<std::int32_t, std::int32_t>> waiting_;  // in reverse order
    PictureSlot head1_{picture("head1")}, head2_{picture("head2")};
};

}  // namespace korvale
