#pragma once

#include "ui/cells/ItemCell.h"

#include <functional>

namespace korvale {

// The animation of a purchase: the item tips over the edge of its shelf and falls into the tray, whose flap opens. A
// tap skips the animation.
class VendingScene {
public:
    explicit VendingScene(BaseView& machine);

    // `from`: start position in the machine. `ended` is called exactly once, even if the animation is skipped.
    void play(const CellLook& thing, rt::Point from, std::function<void()> ended);
    void finish();

private:
    void fall();
    void land();

    BaseView& machine_;
    const float home_ = machine_.y();
    rt::Clip &falling_ = machine_.clip("falling"), &tray_ = machine_.clip("tray");
    rt::Clip &inside_ = machine_.clip("tray/inside"), &caught_ = machine_.clip("tray/inside/caught"),
             &flap_ = machine_.clip("tray/flap");
    rt::DisplayObject& skip_ = machine_.part("skip");
    ItemCell thing_;
    std::function<void()> ended_;
    rt::Scope hearing_, scope_;
};

}  // namespace korvale
