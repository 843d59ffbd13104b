#pragma once

#include "ui/view/BaseView.h"

#include <string_view>

namespace korvale {

// A page of the PVP screen, made when its tab is chosen first. It sends its own requests.
class PvpPage : public BaseView {
public:
    using BaseView::BaseView;

    virtual std::string_view background() const { return "teamblur"; }
    virtual void enter() = 0;  // its tab was chosen, or the screen has come back
    virtual void leave() {}    // another tab, or the end of the stay
};

}  // namespace korvale
