#pragma once

#include "ui/control/HButton.h"

#include <deque>
#include <string>

namespace korvale {

// Shows the last lines of the game's log on the screen, for tests on devices.
//
//     GameLogWindow window;
//     Director::instance().addToLayer(layer::top, window.skin().shared_from_this());
class GameLogWindow : public BaseView {
public:
    explicit GameLogWindow(Skin skin = "assets.GameLogSkin");

private:
    void add(const std::string& line);
    void clear();
    void toggleLock();
    void refresh() override;

    rt::TextField& content_ = text("contentTxt");
    rt::DisplayObject& dragArea_ = part("dragArea");
    HButton lock_{clip("lockBtn")}, clear_{clip("clearBtn")};
    std::deque<std::string> lines_;
    bool locked_ = false;  // new lines aren't shown until it is unlocked
};

}  // namespace korvale
