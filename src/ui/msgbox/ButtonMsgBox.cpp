/*
 * Builds the dialog from its config, fits the message into the text field and lays out the
 * buttons. A button, the close button and a countdown that has a button to press all lead to
 * press(), which closes a closable box and then emits the answer. Without such a button, the
 * countdown only closes the box. The countdown stops when openScope_ ends, as the panel starts to
 * leave.
 */
#include "ui/msgbox/ButtonMsgBox.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace korvale {
namespace {
constexpr const char* buttonSkin = "assets.MsgBoxBtnSkin";
constexpr const char* cancelSkin = "assets.MsgBoxCancelBtnSkin";
constexpr float gapOfTwo = 50, gapOfMore = 26;
constexpr float minFontSize = 20;
constexpr float margin = 24;  // minimum distance to the edges; longer rows of buttons are scaled down
}  // namespace

ButtonMsgBox::ButtonMsgBox(MsgBoxConfig config, Skin skin) : PopUpPanel(std::move(skin)), config_(std::move(config)) {
    text("contentTxt").setInteractive(false);
    writeMessage(config_.message);
    if (!config_.title.empty()) text("titleTxt").setText(config_.title);
    if (HButton* button = closeBtn()) button->setEnabled(config_.closable);
    addButtons();
}

void ButtonMsgBox::addButtons() {
    const auto first = part("opBtn0").shared_from_this();  // marks the position of the buttons
    first->removeFromParent();
    const rt::Rect place{0, first->y(), first->width(), first->height()};

    const int count = int(config_.buttonLabels.size());
    // The placeholder is already removed, so a box without labels shows no button.
    if (count == 0) return;
    const float gap = count > 2 ? gapOfMore : gapOfTwo;
    const rt::Rect box = part("bgMC").boundsIn(content());
    const float row = place.width * float(count) + gap * float(count - 1);
    // Only shrinks. Three buttons 200 wide need 600 + 52 = 652; a box 600 wide leaves 552 between
    // its margins, so the scale is about 0.85.
    const float scale = std::min(1.f, (box.width - 2 * margin) / row);
    float x = std::trunc(box.x + (box.width - row * scale) / 2);
    for (int i = 0; i < count; ++i, x += (place.width + gap) * scale) {
        HButton& button =
            *buttons_.emplace_back(std::make_unique<HButton>(count > 1 && i == 0 ? cancelSkin : buttonSkin));
        button.setLabel(config_.buttonLabels[std::size_t(i)]);
        button.content().setScale(scale);
        // Centres a shrunken button in the original height: at scale 0.8, one that was 60 high
        // moves down by 6.
        button.setPosition(x, place.y + place.height * (1 - scale) / 2);
        button.clicked.connect(scope_, [this, i] { press(i); });
        addChild(button);
    }
}

void ButtonMsgBox::onOpen() {
    openScope_.atEnd([this] { countdown_.stop(); });
    startCountdown(config_.countdown);
}

void ButtonMsgBox::setMessage(std::string_view markup, int countdown) {
    writeMessage(markup);
    startCountdown(countdown);
}

// Reduces the font size if the message is too long.
void ButtonMsgBox::writeMessage(std::string_view markup) {
    rt::TextField& content = text("contentTxt");
    // Undoes the narrowing and the smaller font of the previous message before measuring.
    content.setWidth(maxTextWidth_);
    content.setStyle(defaultStyle_);
    content.setMarkup(markup);
    for (rt::TextStyle style = defaultStyle_; content.textHeight() > content.height() && style.size > minFontSize;) {
        // A default size of 28 gives 24 and then 20, where the loop stops even if the text is
        // still too high.
        style.size -= 4;
        style.lineHeight = std::ceil(style.size * 1.4f);
        content.setStyle(style);
    }
    balanceLines(content);
}

// Makes the field as narrow as the number of lines allows, so that the last line isn't much shorter than the others.
void ButtonMsgBox::balanceLines(rt::TextField& content) {
    constexpr float nearEnough = 4;
    const float height = content.textHeight();
    // Bisection: at the upper width the text keeps its height, at the lower one it would need more
    // lines. From 400, it takes seven halvings to get within 4.
    float tooNarrow = 0, wide = maxTextWidth_;
    while (wide - tooNarrow > nearEnough) {
        const float width = (tooNarrow + wide) / 2;
        content.setWidth(width);
        (content.textHeight() > height ? tooNarrow : wide) = width;
    }
    // The last width tried may have been too narrow.
    content.setWidth(wide);
    content.setX(textCentre_ - wide / 2);
}

void ButtonMsgBox::press(int index) {
    if (!isOpen()) return;  // another button or the countdown, while the box is closing
    // A box that isn't closable stays open here and can answer again.
    if (config_.closable) hide();
    answered.emit(index);
}

void ButtonMsgBox::startCountdown(int seconds) {
    countdown_.start(seconds, [this](int left) { showCountdown(left); });
    if (seconds > 0) showCountdown(seconds);
}

void ButtonMsgBox::showCountdown(int seconds) {
    const auto button = std::size_t(config_.countdownButton);
    // Without a valid button, the box closes at zero and no answer is emitted.
    if (config_.countdownButton < 0 || button >= buttons_.size()) {
        if (seconds == 0) hide();
        return;
    }
    buttons_[button]->setLabel(fmt::format("{}({})", config_.buttonLabels[button], seconds));
    if (seconds == 0) press(config_.countdownButton);
}

}  // namespace korvale
