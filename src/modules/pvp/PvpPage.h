#pragma once

#include "ui/view/BaseView.h"

#include <string_view>

namespace korvale {

// A page of the PVP screen, created when its tab is first selected. It sends its own requests.
class PvpPage : public BaseView {
public:
    using BaseView::BaseView;

    virtual std::string_view background() const { return "teamblur"; }
    virtual void enter() = 0;  // the tab was selected or the screen opened
    virtual void leave() {}    // another tab was selected or the screen closed
};

}  // namespace korvale
