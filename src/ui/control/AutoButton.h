#pragma once

#include "ui/view/BaseView.h"

namespace korvale {

// A toggle switch with one image for each state.
class AutoButton final : public BaseView {
public:
    AutoButton(rt::ImageRegion off, rt::ImageRegion on, bool open = true);

    bool isOpen() const { return open_; }
    void setOpen(bool open);

    rt::Signal<bool> changed;  // by a click

private:
    rt::ImageRegion pictures_[2];
    bool open_ = true;
    std::shared_ptr<rt::Picture> shown_ = rt::make<rt::Picture>();
};

}  // namespace korvale
