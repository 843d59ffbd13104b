/*
 * Places a speech bubble next to a target and keeps it on the screen where it can. pointAt() sets
 * the text first, since the bubble's size depends on it, then tries sides until one has space.
 * plateOf() computes the rectangle relative to the arrow's tip, which is the origin of the
 * content, and arrange() lays out the parts around it. When the bubble is shifted, only the plate
 * and its words move, so the arrow stays at the target.
 */
#include "ui/guide/GuideLabel.h"

#include "runtime/display/Stage.h"
#include "runtime/text/TextField.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace korvale {
namespace {

constexpr float arrowLength = 16;
constexpr float corner = 28;  // minimum distance between the arrow and a corner of the bubble
constexpr rt::Point margin{20, 14};

// Returns the middle of the target's edge that faces the bubble. For a target at 100, 50 that is
// 40 wide and 20 high, Left gives 140, 60, on its right edge.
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

GuideLabel::Side opposite(GuideLabel::Side side) {
    using enum GuideLabel::Side;
    return side == Left ? Right : side == Right ? Left : side == Up ? Down : Up;
}

// Returns the smallest shift that moves the range from `from` to `to` into the one from `lower` to `upper`.
float shiftInto(float from, float to, float lower, float upper) {
    // Moving 90 to 130 into 0 to 100 gives -30. If the range is too long, its start counts: 10 to
    // 130 moves by -10 and ends at 120.
    return std::max(lower - from, std::min(0.f, upper - to));
}

}  // namespace

GuideLabel::Side GuideLabel::sideOf(std::string_view name) {
    // Any other name gives Left.
    return name == "right" ? Side::Right : name == "up" ? Side::Up : name == "down" ? Side::Down : Side::Left;
}

GuideLabel::GuideLabel() : BaseView("assest.gameLabelBg") {
    content().setInteractive(false);
}

void GuideLabel::pointAt(rt::DisplayObject& target, rt::Container& layer, std::string_view markup, Side side,
                         float ratio, rt::Point offset) {
    // Comes first, as it ends the listeners of the former target and makes the bubble visible; the
    // next lines then set both for this one.
    pointAt(target.boundsIn(layer), layer, markup, side, ratio, offset);
    setVisible(target.onStage());
    target.enteredStage.connect(target_, [this] { setVisible(true); });
    target.leavingStage.connect(target_, [this] { setVisible(false); });
}

void GuideLabel::pointAt(const rt::Rect& target, rt::Container& layer, std::string_view markup, Side side, float ratio,
                         rt::Point offset) {
    target_.end();
    words_.setMarkup(markup);
    setVisible(true);
    layer.add(content().shared_from_this());

    // If the screen has no space for the bubble on this side of the target, it moves to another side. Along that side
    // it is shifted into the screen.
    const rt::Rect screen =
        layer.stageMatrix().inverse().bound({0, 0, float(rt::stage().stageWidth()), float(rt::stage().stageHeight())});
    const auto isCut = [&](Side at, const rt::Rect& plate) {
        const bool beside = at == Side::Left || at == Side::Right;
        return beside ? plate.x < screen.x || plate.right() > screen.right()
                      : plate.y < screen.y || plate.bottom() > screen.bottom();
    };
    const auto plateAt = [&](Side at, float share) {
        const rt::Point tip = touched(target, at) + offset;
        return plateOf(at, share).moved(tip.x, tip.y);
    };
    ratio = std::clamp(ratio, 0.f, 1.f);
    // The opposite side gets 1 - ratio because ratios run clockwise: this keeps the arrow equally
    // far along the bubble. If all four places are cut, the requested side and ratio remain.
    for (const auto& [other, share] :
         {std::pair{side, ratio}, {opposite(side), 1 - ratio}, {Side::Down, 0.5f}, {Side::Up, 0.5f}})
        if (!isCut(other, plateAt(other, share))) {
            side = other;
            ratio = share;
            break;
        }
    const rt::Rect plate = plateAt(side, ratio);
    const bool beside = side == Side::Left || side == Side::Right;
    content().setPosition(touched(target, side) + offset);
    arrange(side, plateOf(side, ratio)
                      .moved(beside ? 0 : shiftInto(plate.x, plate.right(), screen.x, screen.right()),
                             beside ? shiftInto(plate.y, plate.bottom(), screen.y, screen.bottom()) : 0));
}

// Returns the bubble's rectangle, relative to the tip of its arrow.
rt::Rect GuideLabel::plateOf(Side side, float ratio) const {
    const float width = std::ceil(words_.textWidth()) + 2 * margin.x;
    const float height = std::ceil(words_.textHeight()) + 2 * margin.y;
    const bool upright = side == Side::Left || side == Side::Right;
    // If the side is shorter than two corners, no room is left and the arrow sits in its middle.
    const float length = upright ? height : width, room = std::max(0.f, length - 2 * corner);
    const float along = side == Side::Right || side == Side::Up ? ratio : 1 - ratio;
    // A side of 200 leaves a room of 144: the arrow is 28 from the start if `along` is 0, 100 if
    // it is 0.5 and 172 if it is 1.
    const float before = (length - room) / 2 + room * along;

    // Both coordinates start as the place along the side; the one across it is then replaced,
    // using the arrow's length.
    rt::Point at{-before, -before};
    if (side == Side::Left) at.x = arrowLength;
    if (side == Side::Right) at.x = -arrowLength - width;
    if (side == Side::Up) at.y = arrowLength;
    if (side == Side::Down) at.y = -arrowLength - height;
    return {at.x, at.y, width, height};
}

void GuideLabel::arrange(Side side, const rt::Rect& plate) {
    plate_.setPosition(plate.x, plate.y);
    plate_.setWidth(plate.width);
    plate_.setHeight(plate.height);
    words_.setPosition(plate.x + margin.x, plate.y + margin.y);
    // The arrow's picture points up when it isn't rotated.
    arrow_.setRotation(side == Side::Up ? 0 : side == Side::Right ? 90 : side == Side::Down ? 180 : 270);
}

}  // namespace korvale
