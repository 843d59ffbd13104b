#pragma once

#include "ui/control/ButtonRow.h"

#include <cstddef>
#include <memory>
#include <vector>

namespace korvale {

// A row of buttons named "btn0", "btn1" and so on.
class MenuBar : public BaseView {
public:
    explicit MenuBar(Skin skin);

    rt::Signal<std::size_t> clicked;  // index of the button

    std::size_t size() const { return buttons_.size(); }
    HButton& button(std::size_t index) { return *buttons_.at(index); }

private:
    std::vector<std::unique_ptr<HButton>> buttons_;
};

// The menu behind the "more" button. It stays aligned to the right edge of the screen, however many buttons are
// visible.
class MoreMenuBar : public MenuBar {
public:
    explicit MoreMenuBar(Skin skin);

    HButton background{clip("mcBg")};
    HButton lock3{clip("lockBtn3")};

    void setItemVisible(std::size_t index, bool shown);  // ignores an unknown index

private:
    ButtonRow row_;
    const float place_ = x(), plateWidth_ = background.content().width();
};

}  // namespace korvale
