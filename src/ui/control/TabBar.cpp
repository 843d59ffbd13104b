/*
 * Keeps one tab of a skin selected and moves the mark to it. Clicks on other tabs and calls from
 * outside go through select(), which refuses locked tabs and restyles all tabs at once. `changed`
 * follows when the mark has arrived or, without a slide, by a deferred call. Both ways read
 * selected_ only when they run.
 */
#include "ui/control/TabBar.h"

#include "runtime/base/Contains.h"
#include "runtime/motion/Tweens.h"
#include "ui/control/ClickSound.h"
#include "ui/util/UIUtil.h"

#include <fmt/format.h>

#include <cmath>

namespace korvale {
namespace {
constexpr double slideTime = 0.2;
}

TabBar::TabBar(Skin skin, Orientation way) : BaseView(std::move(skin)), orientation_(way) {
    while (rt::Clip* tab = find(fmt::format("tab{}", tabs_.size()))) {
        const int index = tabCount();
        tab->gotoAndStop(1);
        UIUtil::ensureTouchSize(*tab);
        tab->clicked.connect(scope_, [this, index](rt::PointerEvent&) {
            playClickSound();
            if (index != selected_) select(index);
        });
        tabs_.push_back(tab);
        highlight(index, index == 0);
    }
    setLockedTabs({});
    content().enteredStage.connect(scope_, [this] { addedInFrame_ = rt::frames().count(); });
    if (mark_) orientation_ == Orientation::Horizontal ? mark_->setX(markPlace(0)) : mark_->setY(markPlace(0));
}

void TabBar::highlight(int index, bool chosen) {
    // A tab with several frames has its selected look in frame 2; one with a single frame is
    // greyed while it isn't selected.
    if (tabs_[std::size_t(index)]->totalFrames() > 1) return tabs_[std::size_t(index)]->gotoAndStop(chosen ? 2 : 1);
    chosen ? UIUtil::setNormal(tab(index)) : UIUtil::setGrey(tab(index));
}

void TabBar::select(int index) {
    if (index < 0 || index >= tabCount()) return;
    if (isLocked(index)) return lockedClicked.emit(index);
    const bool same = index == selected_;
    for (int i = 0; i < tabCount(); ++i) highlight(i, i == index);
    selected_ = index;
    const auto notify = [this] { changed.emit(selected_); };
    if (same) return changedCall_.callLater(notify);
    // An earlier selection may still be waiting to report or sliding. Without these two lines, it
    // would emit the new index before the mark arrives.
    changedCall_.cancelCall();
    moving_.end();
    if (!mark_) return changedCall_.callLater(notify);
    const float to = markPlace(index);
    const bool across = orientation_ == Orientation::Horizontal;
    // Once placed here, the mark is already at `to`, so the next line reports without a slide.
    if (rt::frames().count() <= addedInFrame_) across ? mark_->setX(to) : mark_->setY(to);
    if ((across ? mark_->x() : mark_->y()) == to) return changedCall_.callLater(notify);
    rt::tweens().to(moving_, *mark_, slideTime, {{across ? rt::Property::X : rt::Property::Y, to}}, {.onEnd = notify});
}

// Returns the mark's x or y at which its centre is on that of the tab.
float TabBar::markPlace(int index) const {
    if (tabs_.empty()) return 0;
    const rt::Point tab = this->tab(index).boundsIn(content()).middle(), mark = mark_->boundsIn(content()).middle();
    // With the mark at x 10, its centre at 30 and the tab's at 75.5, this gives 55.5, which is cut
    // to 55.
    const rt::Point to = mark_->position() + tab - mark;
    return std::trunc(orientation_ == Orientation::Horizontal ? to.x : to.y);
}

void TabBar::enlargeTabs(rt::Point by) {
    for (rt::Clip* tab : tabs_) UIUtil::enlargeHitArea(*tab, by);
}

void TabBar::setLockedTabs(std::vector<int> indices) {
    // Replaces the former list. A selected tab stays selected even if it is locked now.
    locked_ = std::move(indices);
    for (int i = 0; i < tabCount(); ++i)
        if (auto* lock = find<rt::DisplayObject>(fmt::format("lock{}", i))) {
            lock->setVisible(isLocked(i));
            lock->setInteractive(false);  // a click on the tab emits lockedClicked
        }
}

bool TabBar::isLocked(int index) const {
    return rt::contains(locked_, index);
}

}  // namespace korvale
