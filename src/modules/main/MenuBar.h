#pragma once

#include "ui/control/ButtonRow.h"

#include <cstddef>
#include <memory>
#include <vector>

namespace korvale {

// A row of buttons, "btn0", "btn1" and so on as far as the skin has them.
class MenuBar : public BaseView {
public:
    explicit MenuBar(Skin skin);

    rt::Signal<std::size_t> clicked;  // the button's place in the row

    std::size_t size() const { return buttons_.size(); }
    HButton& button(std::size_t index) { return *buttons_.at(index); }

private:
    std::vector<std::unique_ptr<HButton>> buttons_;
};

// The menu that unfolds from "more". It ends at the right of the screen, however many buttons it shows.
class MoreMenuBar : public MenuBar {
public:
    explicit MoreMenuBar(Skin skin);

    HButton background{clip("mcBg")};
    HButton lock3{clip("lockBtn3")};

    void setItemVisible(std::size_t index, bool shown);  // nothing for a button that isn't there

private:
    ButtonRow row_;
    const float place_ = x(), plateWidth_ = background.content().width();
};

}  // namespace korvale
