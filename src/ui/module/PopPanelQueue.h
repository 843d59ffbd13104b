#pragma once

#include "runtime/base/Current.h"
#include "runtime/base/Signal.h"

#include <deque>
#include <functional>
#include <memory>
#include <utility>

namespace korvale {

// A panel for the PopPanelQueue. It must call closed() once it has closed.
struct IPopPanel {
    virtual ~IPopPanel() = default;
    virtual void show() = 0;

    std::function<void()> closeCallback;
    void closed() {
        if (auto call = std::exchange(closeCallback, nullptr)) call();
    }
};

// Shows panels one after another.
class PopPanelQueue : public rt::Current<PopPanelQueue> {
public:
    using Panel = std::shared_ptr<IPopPanel>;
    static PopPanelQueue& instance() { return current(); }
    ~PopPanelQueue();

    void add(Panel panel) { queue_.push_back(std::move(panel)); }
    void addDeferred(Panel panel) { deferred_.push_back(std::move(panel)); }

    bool waits() const { return !queue_.empty(); }  // whether another panel follows

    // Shows the next panel, unless one is already shown.
    void run();
    // Adds the first deferred panel to the queue and runs it. Returns false if there is none.
    bool releaseDeferred();
    // Sets a function to call after the last panel, e.g. to open a screen. Replaces an earlier one.
    void setNextScreen(std::function<void()> open) { nextScreen_ = std::move(open); }

    rt::Signal<> popComplete;        // all panels have been shown
    rt::Signal<> popSingleComplete;  // run() was called

private:
    void showNext();
    void onClosed();

    std::deque<Panel> queue_, deferred_;
    Panel shown_;
    std::function<void()> nextScreen_;
    rt::Scope scope_;
};

}  // namespace korvale
