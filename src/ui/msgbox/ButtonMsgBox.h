#pragma once

#include "ui/module/PopUpPanel.h"
#include "ui/util/Countdown.h"

#include <memory>
#include <string>
#include <vector>

namespace korvale {

struct MsgBoxConfig {
    std::string title{};                             // empty: the usual one
    std::string message{};                           // markup
    std::vector<std::string> buttonLabels{"确 定"};  // from left to right; none: only a text
    int countdown = 0;                               // seconds after which the box answers itself; 0: never
    int countdownButton = 0;                         // shows them and is pressed then; below 0: the box just closes
    bool closable = true;                            // otherwise it stays, whatever is pressed
};

// A dialog with a row of buttons, of which the left one of several is the quiet one.
class ButtonMsgBox : public PopUpPanel {
public:
    static constexpr int closed = -1;  // the answer of the corner button

    explicit ButtonMsgBox(MsgBoxConfig config, Skin skin = "assets.MessageTipsBoxSkin");

    // Index of the button. A closable box answers once.
    rt::Signal<int> answered;
    rt::Signal<> hidden;  // it is off the screen

    void show() { open(); }
    void hide() { close(); }
    bool isShown() const { return isOpen(); }

    void setMessage(std::string_view markup, int countdown = 0);

protected:
    virtual void press(int index);

private:
    void write(std::string_view markup);
    void evenLines(rt::TextField& content);
    void addButtons();
    void startCountdown(int seconds);
    void showLeft(int seconds);
    std::string_view layerName() const override { return layer::top; }
    void onOpen() override;
    void onClose() override { hidden.emit(); }
    void onCloseClick() override { press(closed); }

    MsgBoxConfig config_;
    const rt::TextStyle letters_ = text("contentTxt").style();  // of a message that has room
    const float room_ = text("contentTxt").width(), middle_ = text("contentTxt").x() + room_ / 2;
    std::vector<std::unique_ptr<HButton>> buttons_;
    Countdown countdown_;
};

}  // namespace korvale
