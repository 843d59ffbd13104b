/*
 * Flips a state with each click and shows the image that belongs to it. The state changes before
 * `changed` is emitted, so listeners find isOpen() up to date.
 */
#include "ui/control/AutoButton.h"

#include "ui/control/ClickSound.h"
#include "ui/util/UIUtil.h"

namespace korvale {

AutoButton::AutoButton(rt::ImageRegion off, rt::ImageRegion on, bool open)
    : BaseView(rt::make<rt::Clip>()), pictures_{std::move(off), std::move(on)} {
    content().setName("AutoButton");
    content().add(shown_);
    setOpen(open);
    setSize();
    UIUtil::ensureTouchSize(content());
    content().clicked.connect(scope_, [this](rt::PointerEvent&) {
        setOpen(!open_);
        playClickSound();
        changed.emit(open_);
    });
}

// Doesn't emit `changed`, so code can set the state without triggering its own listener.
void AutoButton::setOpen(bool open) {
    open_ = open;
    // As an index, false is 0, the off image, and true is 1.
    shown_->setImage(pictures_[open_]);
    shown_->setName(open_ ? "on" : "off");
}

}  // namespace korvale
