#pragma once

#include "ui/control/HButton.h"

namespace korvale {

// A toggle button with a check mark. Counts every click, also those that HButton ignores as too quick.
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
