#pragma once

#include "ui/control/HButton.h"

namespace korvale {

// A button whose mark comes and goes with every click on it, also with those that are too quick for the button's own
// click.
class SelectButton final : public HButton {
public:
    explicit SelectButton(Skin skin) : HButton(std::move(skin)) {
        selectMark_.setVisible(false);
        content().clicked.connect(scope_, [this](rt::PointerEvent& event) {
            event.stop();
            setSelected(!selected());
            selectChanged.emit(selected());
        });
    }

    rt::Signal<bool> selectChanged;  // by a click

    void setSelected(bool selected) override {
        HButton::setSelected(selected);
        selectMark_.setVisible(selected);
    }

private:
    rt::DisplayObject& selectMark_ = part("selectMark");
};

}  // namespace korvale
