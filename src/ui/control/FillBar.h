#pragma once

#include "runtime/display/DisplayObject.h"

#include <algorithm>

namespace korvale {

// A progress bar that fills from the left. Its skin shows it full.
class FillBar {
public:
    explicit FillBar(rt::DisplayObject& bar) : bar_(bar), full_(bar.width()) {}

    void show(double share) {  // clamped to 0 to 1
        bar_.setVisible(share > 0);
        bar_.setWidth(full_ * float(std::clamp(share, 0., 1.)));
    }

private:
    rt::DisplayObject& bar_;
    const float full_;
};

}  // namespace korvale
