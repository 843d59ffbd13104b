#include "ui/guide/GuideLabel.h"

#include "runtime/text/TextField.h"

#include <algorithm>
#include <cmath>

namespace korvale {

namespace {

constexpr float arrowLength = 16;
constexpr float corner = 28;  // the arrow keeps off the plate's corners
constexpr rt::Point margin{20, 14};

rt::Point touched(const rt::Rect& target, GuideLabel::Side side) {
    switch (side) {
        case GuideLabel::Side::Left:
            return {target.right(), target.middle().y};
        case GuideLabel::Side::Right:
            return {target.x, target.middle().y};
        case GuideLabel::Side::Up:
            return {target.middle().x, target.bottom()};
        case GuideLabel::Side::Down:
            break;
    }
    return {target.middle().x, target.y};
}

}  // namespace

GuideLabel::Side GuideLabel::sideOf(std::string_view name) {
    return name == "right" ? Side::Right : name == "up" ? Side::Up : name == "down" ? Side::Down : Side::Left;
}

GuideLabel::GuideLabel() : BaseView("assest.gameLabelBg") {
    content().setTakesPointer(false);
}

void GuideLabel::pointAt(rt::DisplayObject& target, rt::Container& layer, std::string_view markup, Side side,
                         float ratio, rt::Point offset) {
    pointAt(target.boundsIn(layer), layer, markup, side, ratio, offset);
    setVisible(target.onStage());
    target.enteredStage.connect(target_, [this] { setVisible(true); });
    target.leavingStage.connect(target_, [this] { setVisible(false); });
}

void GuideLabel::pointAt(const rt::Rect& target, rt::Container& layer, std::string_view markup, Side side, float ratio,
                         rt::Point offset) {
    target_.end();
    words_.setMarkup(markup);
    arrange(side, std::clamp(ratio, 0.f, 1.f));
    content().setPosition(touched(target, side) + offset);
    setVisible(true);
    layer.add(content().shared_from_this());
}

// Around the arrow's tip, which is the label's own place.
void GuideLabel::arrange(Side side, float ratio) {
    const float width = std::ceil(words_.textWidth()) + 2 * margin.x;
    const float height = std::ceil(words_.textHeight()) + 2 * margin.y;
    const bool upright = side == Side::Left || side == Side::Right;
    const float length = upright ? height : width, room = std::max(0.f, length - 2 * corner);
    const float along = side == Side::Right || side == Side::Up ? ratio : 1 - ratio;
    const float before = (length - room) / 2 + room * along;

    rt::Point at{-before, -before};
    if (side == Side::Left) at.x = arrowLength;
    if (side == Side::Right) at.x = -arrowLength - width;
    if (side == Side::Up) at.y = arrowLength;
    if (side == Side::Down) at.y = -arrowLength - height;
    plate_.setPosition(at);
    plate_.setWidth(width);
    plate_.setHeight(height);
    words_.setPosition(at + margin);
    arrow_.setRotation(side == Side::Up ? 0 : side == Side::Right ? 90 : side == Side::Down ? 180 : 270);
}

}  // namespace korvale
