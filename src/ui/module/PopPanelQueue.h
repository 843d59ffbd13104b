#pragma once

#include "runtime/base/Current.h"
#include "runtime/base/Signal.h"

#include <deque>
#include <functional>
#include <memory>
#include <utility>

namespace korvale {

// A panel that shows itself when its turn comes and says when it has closed.
struct IPopPanel {
    virtual ~IPopPanel() = default;
    virtual void show() = 0;

    std::function<void()> closeCallback;
    void closed() {
        if (auto call = std::exchange(closeCallback, nullptr)) call();
    }
};

// Panels that come one after another.
class PopPanelQueue : public rt::Current<PopPanelQueue> {
public:
    using Panel = std::shared_ptr<IPopPanel>;
    static PopPanelQueue& instance() { return current(); }
    ~PopPanelQueue();

    void add(Panel panel) { queue_.push_back(std::move(panel)); }
    void addDeferred(Panel panel) { deferred_.push_back(std::move(panel)); }

    bool waits() const { return !queue_.empty(); }  // a panel that follows

    // Shows the next panel, once none is up.
    void run();
    // Lets the first panel that was held back follow; false when there is none.
    bool releaseDeferred();
    // Where the player goes once he has seen them all; a later choice takes the place of an earlier one.
    void setNextScreen(std::function<void()> way) { way_ = std::move(way); }

    rt::Signal<> popComplete;        // nothing waits any more
    rt::Signal<> popSingleComplete;  // a run has begun

private:
    void showNext();
    void onClosed();

    std::deque<Panel> queue_, deferred_;
    Panel shown_;
    std::function<void()> way_;
    rt::Scope scope_;
};

}  // namespace korvale
