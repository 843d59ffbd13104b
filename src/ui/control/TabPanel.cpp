/*
 * Shows the panel of the selected tab; when the selection changes, the old panel closes first, and
 * only then is the new one added and shown.
 */
#include "ui/control/TabPanel.h"

namespace korvale {

TabPanel::TabPanel(Skin skin) : BaseView(std::move(skin)), panels_(std::size_t(tab_.tabCount())) {
    container_.removeAll();
    tab_.changed.connect(scope_, [this](int index) {
        change();
        changed.emit(index);
    });
}

void TabPanel::change() {
    if (hiding_) return;  // when the old panel has closed, the latest selection is shown
    if (shown_ < 0 || shown_ == tab_.selected()) return showSelected();
    // Set before hide(), which may call back at once. The callback acts only once: afterwards, or
    // when this object is gone, `turn` has expired.
    hiding_ = std::make_shared<int>();
    getPanel(shown_)->hide([this, turn = std::weak_ptr(hiding_)] {
        if (turn.expired()) return;
        hiding_.reset();
        showSelected();
    });
}

void TabPanel::showSelected() {
    container_.removeAll();
    shown_ = tab_.selected();
    IPanel* panel = currentPanel();
    if (!panel) return;
    container_.add(panel->content().shared_from_this());
    panel->show();
}

}  // namespace korvale
