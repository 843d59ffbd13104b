/*
 * Adds stars and power to a player's row. show() fills the base row first, then the power if the
 * skin has a text for it, then the stars. The constructor has to collect the star pictures before
 * it calls clean(), which goes through all of them to hide them.
 */
#include "ui/cells/PlayerStarListItem.h"

#include "data/squad/FightCapacityUtil.h"
#include "runtime/text/TextField.h"
#include "ui/cells/ItemCell.h"

#include <fmt/format.h>

namespace korvale {
namespace {
constexpr float missingStar = 0.25f;  // opacity of stars that he doesn't have yet
}

PlayerStarListItem::PlayerStarListItem(Skin skin) : PlayerListItemBase(std::move(skin)) {
    for (std::size_t i = 0; i < stars_.size(); ++i) stars_[i] = &picture(fmt::format("star{}", i));
    PlayerStarListItem::clean();
}

void PlayerStarListItem::show(const PlayerInfo& player, const LineupInfo& lineup) {
    PlayerListItemBase::show(player);
    if (power_) power_->setText(std::to_string(FightCapacityUtil::playerFightPower(player, lineup)));
    showStars(player.star, player.evolve);
}

void PlayerStarListItem::clean() {
    PlayerListItemBase::clean();
    if (power_) power_->setText("-");
    for (rt::Picture* star : stars_) star->setVisible(false);
}

void PlayerStarListItem::showStars(std::int32_t star, std::int32_t evolve) {
    for (std::int32_t i = 0; i < std::int32_t(stars_.size()); ++i) {
        rt::Picture& place = *stars_[std::size_t(i)];
        place.setVisible(true);
        place.setImage(starPicture(i, star, evolve));
        // With star = 3, places 0 to 2 are opaque, and 3 and 4 are faint.
        place.setAlpha(i < star ? 1 : missingStar);
    }
}

}  // namespace korvale
