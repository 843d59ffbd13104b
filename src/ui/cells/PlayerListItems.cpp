/*
 * Implements list rows that build on each other: an icon, then either attribute lines for gear or
 * name, level and marks for a player, and finally stars and power. Each show() and clean() calls
 * the one of its base first and then handles its own parts. The constructors end in clean() where
 * there are texts or stars, so a new row starts out empty.
 */
#include "ui/cells/PlayerListItems.h"

#include "data/squad/FightCapacityUtil.h"
#include "data/tables/PropConfigUtil.h"
#include "runtime/base/Utf8.h"
#include "runtime/skin/Library.h"
#include "runtime/text/TextField.h"
#include "ui/cells/CellLook.h"

#include <algorithm>

namespace korvale {

namespace {

constexpr float missingStar = 0.25f;  // how faint a star is that he doesn't have yet
constexpr std::size_t roomyName = 6;  // letters; longer names are written smaller
constexpr float usualSize = 20, smallSize = 16;

// 0 shows nothing.
void showFrame(rt::Clip* clip, std::int32_t frame) {
    // Lets the rows work with skins that have no such clip.
    if (!clip) return;
    clip->setVisible(frame > 0);
    if (frame > 0) clip->gotoAndStop(frame);
}

}  // namespace

PlayerIconItemBase::PlayerIconItemBase(Skin skin) : BaseView(std::move(skin)) {
    // Index 0 keeps the icon behind the other children of the skin.
    content().insert(icon_, 0);
}

// Collects "tfAttr1", "tfAttr2" and so on up to the first gap, so the skin sets how many
// attributes fit. clean() needs the finished list.
PlayerAttrItem::PlayerAttrItem(Skin skin) : PlayerIconItemBase(std::move(skin)) {
    while (auto* line = find<rt::TextField>(fmt::format("tfAttr{}", lines_.size() + 1))) lines_.push_back(line);
    clean();
}

void PlayerAttrItem::show(const PlayerEquipInfo& equip) {
    // Sets the id that tell() reads back through iconId().
    PlayerIconItemBase::show(equip.srcID);
    tell(equip.config.name, equip.level, equip.config.getAttributeText("|"));
}

void PlayerAttrItem::show(const AdCardItemInfo& card) {
    PlayerIconItemBase::show(card.srcID);
    tell(card.config.name, card.level, card.config.joinAttrs("|"));
}

// For goods known only by their id, without an owned piece behind them. Equipment is tried first;
// anything else is named through the general table.
void PlayerAttrItem::show(const GoodsInfo& goods) {
    PlayerIconItemBase::show(goods.srcID);
    if (const EquipConfigInfo* equip = EquipConfig::instance().getConfig(goods.srcID))
        return tell(equip->name, PropConfigUtil::getEquipLevel(goods.srcID), equip->getAttributeText("|"));
    const AdCardVo* card = AdCardConfig::instance().getAdCard(goods.srcID);
    // Level 0 hides the level mark, and goods that aren't cards get no attribute lines.
    tell(PropConfigUtil::getName(goods.srcID), 0, card ? card->joinAttrs("|") : "");
}

void PlayerAttrItem::clean() {
    PlayerIconItemBase::clean();
    tell("", 0, "");
}

void PlayerAttrItem::tell(std::string_view name, std::int32_t level, std::string_view attributes) {
    rt::TextStyle style = name_.style();
    style.size = rt::utf8::length(name) > roomyName ? smallSize : usualSize;
    // Sets the style only when the size changes; six letters keep 20, seven get 16.
    if (style.size != name_.style().size) name_.setStyle(std::move(style));
    name_.setText(name);
    part("lvMark").setVisible(level > 0);
    if (level > 0) level_.setText(std::to_string(level));
    showFrame(&exclusive_, int(exclusiveKind(iconId())));
    for (rt::TextField* line : lines_) {
        // find() returns a huge value if there is no separator, and the minimum turns it into the
        // length of the rest.
        const std::size_t end = std::min(attributes.find('|'), attributes.size());
        // Once the attributes are used up, end is 0 and the remaining lines disappear.
        line->setVisible(end > 0);
        line->setText(attributes.substr(0, end));
        // Removing more than the text holds would be undefined, so the step past the separator is
        // limited.
        attributes.remove_prefix(std::min(end + 1, attributes.size()));
    }
}

PlayerListItemBase::PlayerListItemBase(Skin skin) : PlayerIconItemBase(std::move(skin)) {
    // The qualified name makes plain that this class's version runs, even while a derived row is
    // being built.
    PlayerListItemBase::clean();
}

void PlayerListItemBase::show(const PlayerInfo& player) {
    PlayerIconItemBase::show(player.srcID, player.evolve);
    name_.setText(player.config.name);
    level_.setText(fmt::format("等级{}", player.lv()));
    showFrame(position_, player.config.pos);
    showFrame(famous_, player.config.famous);
}

// Frame 0 hides both marks, so a reused row keeps nothing of the last player.
void PlayerListItemBase::clean() {
    PlayerIconItemBase::clean();
    name_.setText("");
    level_.setText("");
    showFrame(position_, 0);
    showFrame(famous_, 0);
}

PlayerStarListItem::PlayerStarListItem(Skin skin) : PlayerListItemBase(std::move(skin)) {
    // The skin must count its stars from "star0", one for each entry of the array.
    for (std::size_t i = 0; i < stars_.size(); ++i) stars_[i] = &picture(fmt::format("star{}", i));
    PlayerStarListItem::clean();
}

void PlayerStarListItem::show(const PlayerInfo& player, const LineupInfo& lineup) {
    PlayerListItemBase::show(player);
    // The power text is optional, and the power is only computed if the skin has one.
    if (power_) power_->setText(std::to_string(FightCapacityUtil::playerFightPower(player, lineup)));
    showStars(player.star, player.evolve);
}

void PlayerStarListItem::clean() {
    PlayerListItemBase::clean();
    if (power_) power_->setText("-");
    // An empty row shows no stars at all, not even faint ones.
    for (rt::Picture* star : stars_) star->setVisible(false);
}

std::int32_t PlayerStarListItem::redStars(std::int32_t star, std::int32_t evolve) {
    // Evolution counts only from five stars on, and level 1 turns none red: level 3 gives 2, level
    // 6 or more gives 5.
    return star >= 5 ? std::clamp(evolve - 1, 0, 5) : 0;
}

void PlayerStarListItem::showStars(std::int32_t star, std::int32_t evolve) {
    const std::int32_t red = redStars(star, evolve);
    for (std::int32_t i = 0; i < std::int32_t(stars_.size()); ++i) {
        rt::Picture& place = *stars_[std::size_t(i)];
        // Needed after clean(), which hides the stars.
        place.setVisible(true);
        place.setImage(rt::library().picture(i < red ? "mark.star.evolved" : "mark.star"));
        // With three stars, places 0 to 2 are opaque, and 3 and 4 stay faintly visible to show
        // what can still be gained.
        place.setAlpha(i < star ? 1 : missingStar);
    }
}

}  // namespace korvale
