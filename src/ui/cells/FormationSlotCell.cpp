#include "ui/cells/FormationSlotCell.h"

#include "data/ThemeColour.h"
#include "data/tables/squad/PlayerConfig.h"
#include "runtime/text/TextField.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace korvale {

FormationSlotCell::FormationSlotCell() : BaseView("assets.team.FormationItemSkin") {
    constexpr rt::Point size{120, 104};  // rings and the bonus stick out
    setSize(size.x, size.y);
    content().setInteractiveChildren(false);
    showBonus({});
}

void FormationSlotCell::show(const PlayerConfigInfo& player, float radius) {
    constexpr float padding = 24, minWidth = 84;  // for the name plate
    const float middle = nameTxt_.x() + nameTxt_.width() / 2;
    nameTxt_.setText(player.name);
    plate_.setWidth(std::max(nameTxt_.textWidth() + padding, minWidth));
    plate_.setX(middle - plate_.width() / 2);
    position_.gotoAndStop(player.pos);
    picture_.show(player.iconUrl());
    radius_ = radius;
    place();
}

// The name plate and the bonus keep their size and follow the edge of the face.
void FormationSlotCell::place() {
    constexpr float grows = 3;  // for players with a tactics bonus
    const float less = defaultRadius - radius_;
    face_.setScale((rate_.visible() ? radius_ + grows : radius_) / defaultRadius);
    plate_.setY(plateAt_.y - less);
    nameTxt_.setY(plateAt_.y - less);
    rate_.setPosition(rateAt_.x - less, rateAt_.y + less);
}

void FormationSlotCell::showBonus(const std::optional<TacticsBonus>& bonus) {
    ring_.setVisible(bonus.has_value());
    rate_.setVisible(bonus.has_value());
    place();
    if (!bonus) return;
    for (rt::Clip* clip : {&ring_, &rate_}) clip->gotoAndStop(bonus->fits ? 1 : 2);
    ratioTxt_.setText(fmt::format("+{}%", std::lround(bonus->share * 100)));
    ratioTxt_.setTextColour(bonus->fits ? themeColour("hi") : themeColour("warn"));
}

}  // namespace korvale
