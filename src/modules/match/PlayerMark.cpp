/*
 * Draws a player's mark and decides when his name is seen. Holding the ball and showTag() both ask
 * for the name, and showName() combines that wish with isAway_, which moveTo() updates. The
 * delayed hiding after losing the ball runs in hiding_. Later changes of state end that scope, so
 * an old timer can't hide a name that was shown again.
 */
#include "modules/match/PlayerMark.h"

#include "data/ThemeColour.h"
#include "render3d/figure/ClothKit.h"
#include "runtime/Frames.h"
#include "runtime/text/TextField.h"

#include <algorithm>
#include <string>
#include <utility>

namespace korvale {
namespace {

constexpr std::uint32_t nameColours[]{themeColour("text"), themeColour("text"), themeColour("q2"), themeColour("q3"),
                                      themeColour("q4"),   themeColour("q5"),   themeColour("q6"), themeColour("q5")};
constexpr rt::Millis nameDuration{1000};

}  // namespace

PlayerMark::PlayerMark() : BaseView("Skin_Game_PlayerThumb") {
    content().setInteractive(false);
    addChild(tag_);
    showName(false);
    // Also gives above_ its first real value, 45.
    setWide(true);
}

void PlayerMark::show(const MatchPlayerData& player, const MatchTeamData& team) {
    text("counter/label").setText(std::to_string(player.teamPlayerNo));
    text("counter/label").setTextColour(team.textColor());
    part("counter/bg").setColour(rt::ColourTransform::tint(team.color()));
    part("counter/ring").setColour(rt::ColourTransform::tint(coloursOf(team.kit).first));
    // Keeps the index inside the table of eight colours: -1 becomes 0 and 12 becomes 7.
    const std::size_t grade =
        std::min<std::size_t>(std::size_t(std::max(player.credits, 0)), std::size(nameColours) - 1);
    tag_.text("nameTf").setText(player.name);
    tag_.text("nameTf").setTextColour(nameColours[grade]);
    rt::DisplayObject& plate = tag_.part("plate");
    constexpr float behind = 8;
    // The plate ends 8 behind the text. With the text at x = 6 and 50 wide, and the plate at -2,
    // its width is 6 + 50 + 8 + 2 = 66.
    plate.setWidth(tag_.text("nameTf").x() + tag_.text("nameTf").textWidth() + behind - plate.x());
    // Taken after the width is set, because moveTo() uses these edges to keep the whole plate in
    // the picture.
    plate_ = {plate.x(), plate.y(), plate.width(), plate.height()};
    tag_.part("mark").setColour(rt::ColourTransform::tint(nameColours[grade]));
}

void PlayerMark::setWide(bool wide) {
    part("counter").setVisible(wide);
    above_ = wide ? 45 : 38;
}

void PlayerMark::moveTo(rt::Point at, const rt::Rect& picture, bool celebrates) {
    constexpr float margin = 4;
    isAway_ = !celebrates && !picture.contains(at);
    // Applies the new isAway_ without changing whether the name is wanted.
    showName(isNamed_);
    setPosition(at.x, at.y);
    // The limits are for the tag's origin, so the plate's offset is subtracted: with the picture
    // starting at 0 and the plate at -20, x is at least 0 + 4 + 20 = 24. The picture must be
    // larger than the plate plus both margins, since std::clamp needs ordered limits.
    const rt::Point tag{
        std::clamp(at.x, picture.x + margin - plate_.x, picture.right() - margin - plate_.right()),
        std::clamp(at.y - above_, picture.y + margin - plate_.y, picture.bottom() - margin - plate_.bottom())};
    // The tag is a child of the mark, so its position is relative to it.
    tag_.setPosition(tag.x - at.x, tag.y - at.y);
}

void PlayerMark::showName(bool shown) {
    isNamed_ = shown;
    tag_.setVisible(isNamed_ && !isAway_);
}

void PlayerMark::clear() {
    hasBall_ = isForced_ = false;
    hiding_.end();
    showName(false);
}

void PlayerMark::showTag() {
    isForced_ = true;
    hiding_.end();
    showName(true);
}

void PlayerMark::releaseTag() {
    if (!std::exchange(isForced_, false)) return;
    hiding_.end();
    // Falls back to the ball: without it, the name goes at once and not after a second.
    showName(hasBall_);
}

void PlayerMark::setBallControl(bool has) {
    // A repeated false would otherwise restart the timer and keep the name visible.
    if (has == hasBall_) return;
    hasBall_ = has;
    hiding_.end();
    // While showTag() is in force, losing the ball starts no timer; releaseTag() then decides.
    if (has)
        showName(true);
    else if (!isForced_)
        rt::frames().after(hiding_, nameDuration, [this] { showName(false); });
}

}  // namespace korvale
