#pragma once

#include "runtime/base/Current.h"
#include "ui/cells/ItemCell.h"
#include "ui/view/BaseView.h"

#include <functional>

namespace korvale {

// Covers the screen while the player enters the game. The bar takes `loadTime`, however fast the network is; the
// login continues when it has reached 90 %.
class LoadPanel : public BaseView, public rt::Current<LoadPanel> {
public:
    static constexpr double loadTime = 6;  // seconds
    static constexpr float minWidth = 1, maxWidth = 1052;

    LoadPanel();
    static LoadPanel& instance() { return current(); }

    void show();
    void hide();  // also drops the functions that wait for the bar

    // Calls the function when the bar has finished, or at once if it isn't running.
    void afterBar(rt::Scope& scope, std::function<void()> call) { running_ ? ended_.once(scope, call) : call(); }
    // If the bar finishes before the network, shows the waiting panel instead until the scope ends.
    void waitBeyond(rt::Scope& scope);

    // The function is called once, when the bar reaches 90 % (setFun) or its end (setFun2), or in the next frame if
    // the bar isn't running. With `hide` the panel is hidden first.
    void setFun(std::function<void()> call, bool hide = false);
    void setFun2(std::function<void()> call);

private:
    void step();
    void updateLamps(float litLamps);
    void end();
    void showGifts(bool gifts);
    void callNextFrame(std::function<void()> call);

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
