#pragma once

#include "runtime/base/Current.h"
#include "ui/cells/ItemCell.h"
#include "ui/view/BaseView.h"

#include <functional>

namespace korvale {

// The panel that covers the screen while the player enters the game. Its bar takes the same time whatever the network
// does; the log-in goes on when it has come far enough.
class LoadPanel : public BaseView, public rt::Current<LoadPanel> {
public:
    static constexpr double loadTime = 6;  // seconds
    static constexpr float minWidth = 1, maxWidth = 1052;

    LoadPanel();
    static LoadPanel& instance() { return current(); }

    void show();
    void hide();  // what waits for the bar isn't called any more

    // When the bar was faster than the network, the waiting panel takes over as long as this scope lasts.
    void waitBeyond(rt::Scope& scope);

    // Called once, when the bar stands at 90 % or at its end. Whichever comes too late for that is called in the next
    // frame. `hide` takes the panel away with the call.
    void setFun(std::function<void()> call, bool hide = false);
    void setFun2(std::function<void()> call);

private:
    void step();
    void light(float lit);  // so many lamps
    void end();
    void showGifts(bool gifts);
    void callSoon(std::function<void()> call);

    rt::Clip& bar_ = clip("progress");
    rt::TextField& percent_ = text("txtProgress");
    rt::TextField& description_ = text("txtDes");
    rt::Clip& gifts_ = clip("mc1");
    rt::Clip& welcome_ = clip("mc2");
    ItemCell secondDay_, seventhDay_;

    std::function<void()> fun_, fun2_;
    bool hideWithFun_ = false;
    bool running_ = false;
    rt::Signal<> ended_;
    rt::Scope run_;
};

}  // namespace korvale
