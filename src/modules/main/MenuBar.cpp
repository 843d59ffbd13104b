/*
 * Collects the numbered buttons of a skin into one signal that carries the index, and keeps the
 * more menu's plate fitted to its visible buttons.
 */
#include "modules/main/MenuBar.h"

#include <fmt/format.h>

namespace korvale {

MenuBar::MenuBar(Skin skin) : BaseView(std::move(skin)) {
    // Stops at the first missing number: with btn0, btn1 and btn3, the menu has two buttons.
    while (rt::Clip* part = find(fmt::format("btn{}", buttons_.size()))) {
        const std::size_t index = buttons_.size();
        buttons_.push_back(std::make_unique<HButton>(Skin(*part)));
        buttons_.back()->clicked.connect(scope_, [this, index] { clicked.emit(index); });
    }
}

MoreMenuBar::MoreMenuBar(Skin skin) : MenuBar(std::move(skin)) {
    background.setPressScale(1);
    lock3.setPressScale(1);
    for (std::size_t i = 0; i < size(); ++i) row_.add(button(i));
}

void MoreMenuBar::setItemVisible(std::size_t index, bool shown) {
    if (index >= size()) return;
    button(index).setVisible(shown);
    // The free width is applied to the original size and place, so repeated calls don't add up.
    // With a plate of 500 and 100 free, the plate becomes 400 wide and the menu moves right by
    // 100, which leaves its right edge in place.
    const float free = row_.repack();
    background.content().setWidth(plateWidth_ - free);
    content().setX(place_ + free);
}

}  // namespace korvale
