/*
 * Shows one panel at a time: each panel's closed() leads through onClosed() to the next, until the
 * queue is empty and the next screen is opened.
 */
#include "ui/module/PopPanelQueue.h"

#include "runtime/Frames.h"
#include "runtime/base/Guard.h"

namespace korvale {

void PopPanelQueue::run() {
    if (!shown_) showNext();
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
    if (queue_.empty()) {
        // Cleared before the call, so the function runs once and may set a new one.
        if (const auto leave = std::exchange(nextScreen_, nullptr)) leave();
        return popComplete.emit();
    }
    const Panel panel = shown_ = std::move(queue_.front());
    queue_.pop_front();
    panel->closeCallback = [this] { onClosed(); };
    // A panel that fails to show counts as closed, so the queue goes on.
    if (!rt::guarded([&] { panel->show(); })) panel->closed();
}

void PopPanelQueue::onClosed() {
    // The panel is the caller, so it is destroyed in the next frame.
    rt::frames().next(scope_, [keep = std::exchange(shown_, nullptr)] {});
    showNext();
}

PopPanelQueue::~PopPanelQueue() {
    if (shown_) shown_->closeCallback = nullptr;
}

}  // namespace korvale
