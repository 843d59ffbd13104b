#pragma once

#include "ui/module/PopUpPanel.h"
#include "ui/util/Countdown.h"

#include <memory>
#include <string>
#include <vector>

namespace korvale {

struct MsgBoxConfig {
    std::string title{};                             // empty: the default title
    std::string message{};                           // markup
    std::vector<std::string> buttonLabels{"确 定"};  // from left to right; empty: only a text
    int countdown = 0;                               // seconds until the box answers by itself; 0: never
    int countdownButton = 0;  // shows the countdown, and is pressed at its end; negative: the box just closes
    bool closable = true;     // if not, it stays open whatever is pressed
};

// A dialog with a row of buttons. If there are several, the left one is less prominent.
class ButtonMsgBox : public PopUpPanel {
public:
    static constexpr int closed = -1;  // the answer of the close button

    explicit ButtonMsgBox(MsgBoxConfig config, Skin skin = "assets.MessageTipsBoxSkin");

    // Emits the index of the pressed button, or `closed`. A closable box only answers once.
    rt::Signal<int> answered;
    rt::Signal<> hidden;  // the closing animation has ended

    void show() { open(); }
    void hide() { close(); }
    bool isShown() const { return isOpen(); }

    void setMessage(std::string_view markup, int countdown = 0);

protected:
    virtual void press(int index);

private:
    void writeMessage(std::string_view markup);
    void balanceLines(rt::TextField& content);
    void addButtons();
    void startCountdown(int seconds);
    void showCountdown(int seconds);
    std::string_view layerName() const override { return layer::top; }
    void onOpen() override;
    void onClose() override { hidden.emit(); }
    void onCloseClick() override { press(closed); }

    MsgBoxConfig config_;
    const rt::TextStyle defaultStyle_ = text("contentTxt").style();  // for messages that fit
    const float maxTextWidth_ = text("contentTxt").width(), textCentre_ = text("contentTxt").x() + maxTextWidth_ / 2;
    std::vector<std::unique_ptr<HButton>> buttons_;
    Countdown countdown_;
};

}  // namespace korvale
