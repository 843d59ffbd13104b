#pragma once

#include "ui/cells/ItemCell.h"

#include <functional>

namespace korvale {

// A vending machine gives something out: the coil turns, the thing tips over the edge and falls into the tray, whose
// flap swings open. A tap anywhere skips it.
class VendingScene {
public:
    explicit VendingScene(BaseView& machine);

    // From a place of the machine. `ended` comes once, whether the player saw all of it or not.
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
