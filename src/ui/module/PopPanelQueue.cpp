#include "ui/module/PopPanelQueue.h"

#include "runtime/Frames.h"

#include <algorithm>

namespace korvale {

void PopPanelQueue::run() {
    showNext();
    popSingleComplete.emit();
}

bool PopPanelQueue::releaseDeferred() {
    if (deferred_.empty()) return false;
    queue_.push_back(std::move(deferred_.front()));
    deferred_.pop_front();
    run();
    return true;
}

void PopPanelQueue::showNext() {
    if (queue_.empty()) return popComplete.emit();
    const Panel panel = std::move(queue_.front());
    queue_.pop_front();
    shown_.push_back(panel);
    panel->closeCallback = [this, &closed = *panel] { onClosed(closed); };
    panel->show();
}

void PopPanelQueue::onClosed(const IPopPanel& panel) {
    const auto at = std::find_if(shown_.begin(), shown_.end(), [&](auto& p) { return p.get() == &panel; });
    rt::frames().next(scope_, [keep = std::move(*at)] {});  // it is still at work
    shown_.erase(at);
    showNext();
}

PopPanelQueue::~PopPanelQueue() {
    for (auto& panel : shown_) panel->closeCallback = nullptr;
}

}  // namespace korvale
