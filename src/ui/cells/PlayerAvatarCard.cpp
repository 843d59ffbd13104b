/*
 * Fills the large player card from his data and the public options, which take effect at the next
 * show(). Frames, texts and stars are set anew each time, while the animated lights are kept
 * between calls as long as they are wanted. The line-up matters only if the player brings no power
 * value of his own.
 */
#include "ui/cells/PlayerAvatarCard.h"

#include "data/squad/FightCapacityUtil.h"
#include "data/squad/LineupInfo.h"
#include "data/user/UserInfo.h"
#include "runtime/text/TextField.h"
#include "ui/cells/ItemCell.h"

#include <fmt/format.h>

#include <algorithm>

namespace korvale {
namespace {
constexpr float powerRoom = 54;                                // width of the plate beside the number
// The step includes the gap, so a star counts as 36 wide.
constexpr float cardWidth = 264, starStep = 50, starGap = 14;  // between two stars

}  // namespace

PlayerAvatarCard::PlayerAvatarCard() : BaseView("assets.player.PlayerAvatarSkin") {
    // The skin names its stars from "star0" to "star4".
    for (std::size_t i = 0; i < maxStars; ++i) stars_[i] = &picture(fmt::format("star{}", i));
}

PlayerAvatarCard::Lights::Lights() : BaseView("assets.player.CardLights") {
    gloss.play();
    border.play();
}

void PlayerAvatarCard::show(const PlayerInfo& player, const LineupInfo& lineup) {
    const PlayerConfigInfo& config = player.config;
    const std::int32_t quality = quality::shown(config.quality, player.evolve);
    ground_.gotoAndStop(quality);
    foot_.gotoAndStop(quality);
    face_.show(config.icon, isHappy ? "laugh" : "");
    // Without a club the empty address replaces the crest of the previous player.
    crest_.show(config.clubId > 0 ? UserInfo::getClubIconUrl(config.clubId) : "");

    part("power").setVisible(showPower);
    rt::TextField& power = text("power/powerTxt");
    // A power that comes with the player takes precedence over one computed for this line-up.
    power.setText(std::to_string(player.fight ? *player.fight : FightCapacityUtil::playerFightPower(player, lineup)));
    // The plate grows with the number, so the text must be set before its width is read.
    part("power/plate").setWidth(powerRoom + power.textWidth());
    famous_.setVisible(config.famous > 0);
    famous_.gotoAndStop(config.famous);
    position_.setVisible(config.pos > 0);
    position_.gotoAndStop(config.pos);
    text("nameTxt").setText(config.name);
    text("lvTxt").setVisible(showLevel);
    text("lvTxt").setText(fmt::format("等级{}", player.lv()));
    part("expTrack").setVisible(showExpBar);
    const double progress = PlayerConfig::instance().getExpTable(config.quality).progressOf(player.exp());
    // Only the track is hidden above; the bar itself is emptied instead.
    expBar_.show(showExpBar ? progress : 0);
    showStars(player.star, player.evolve);

    // The quality from the table decides here, not the one raised by evolution that picks the
    // frames above.
    if (!showLights || config.quality < quality::golden) {
        lights_.reset();
    } else if (!lights_) {
        // Created on first need and then reused, so that showing another golden player doesn't
        // restart the animations.
        lights_ = std::make_unique<Lights>();
        addChild(*lights_);
    }
}

// Centres the stars. Hidden ones keep their position, because they count towards the card's width.
void PlayerAvatarCard::showStars(std::int32_t stars, std::int32_t evolve) {
    // Keeps the index within the five pictures, whatever the data holds.
    const std::int32_t count = std::clamp<std::int32_t>(stars, 0, maxStars);
    // The gap after the last star doesn't count. Three stars take 136 of 264, so they start at 64,
    // 114 and 164 and leave 64 on both sides.
    const float first = (cardWidth - starStep * float(count) + starGap) / 2;
    for (std::int32_t i = 0; i < std::int32_t(maxStars); ++i) {
        rt::Picture& star = *stars_[std::size_t(i)];
        star.setVisible(i < count);
        if (i >= count) continue;
        star.setX(first + starStep * float(i));
        star.setImage(starPicture(i, stars, evolve));
    }
}

}  // namespace korvale
