/*
 * Declares a row of tabs that keeps no selection of its own: the owner listens to clicked and
 * passes the choice back to light().
 */
#pragma once

#include "ui/control/HButton.h"

#include <array>

namespace korvale {

// The tabs for the four battlefields.
class UnionFightTabs final : public BaseView {
public:
    explicit UnionFightTabs(Skin skin);

    rt::Signal<int> clicked;

    void light(int index);

private:
    std::array<HButton, 4> tabs_{HButton(clip("tab0")), HButton(clip("tab1")), HButton(clip("tab2")),
                                 HButton(clip("tab3"))};
};

}  // namespace korvale
