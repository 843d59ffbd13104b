/*
 * Shows equipment and endorsement cards through one path: both show() methods set the icon and
 * then hand name, level and joined attributes to tell(), which spreads them over the lines of the
 * skin.
 */
#include "ui/cells/PlayerAttrItem.h"

#include "runtime/base/Utf8.h"
#include "runtime/text/TextField.h"
#include "ui/cells/CellLook.h"

#include <algorithm>

namespace korvale {

namespace {
constexpr std::size_t roomyName = 6;  // letters; longer names are written smaller
constexpr float usualSize = 20, smallSize = 16;
}  // namespace

// The skin decides the number of lines: the search stops at the first missing number. It must
// precede clean(), which walks through the lines.
PlayerAttrItem::PlayerAttrItem(Skin skin) : PlayerIconItemBase(std::move(skin)) {
    while (auto* line = find<rt::TextField>(fmt::format("tfAttr{}", lines_.size() + 1))) lines_.push_back(line);
    clean();
}

void PlayerAttrItem::show(const PlayerEquipInfo& equip) {
    // The icon comes first, because tell() reads its id for the exclusive mark.
    PlayerIconItemBase::show(equip.srcID);
    tell(equip.config.name, equip.level, equip.config.getAttributeText("|"));
}

void PlayerAttrItem::show(const AdCardItemInfo& card) {
    PlayerIconItemBase::show(card.srcID);
    tell(card.config.name, card.level, card.config.joinAttrs("|"));
}

void PlayerAttrItem::clean() {
    PlayerIconItemBase::clean();
    tell("", 0, "");
}

void PlayerAttrItem::tell(std::string_view name, std::int32_t level, std::string_view attributes) {
    name_.setTextSize(rt::utf8::length(name) > roomyName ? smallSize : usualSize);
    name_.setText(name);
    part("lvMark").setVisible(level > 0);
    if (level > 0) level_.setText(std::to_string(level));
    showMark(&exclusive_, int(exclusiveKind(iconId())));
    for (rt::TextField* line : lines_) {
        // Without a separator the rest is taken whole. "a|b" on three lines gives "a", "b" and a
        // hidden third line; attributes beyond the last line are dropped.
        const std::size_t end = std::min(attributes.find('|'), attributes.size());
        line->setVisible(end > 0);
        line->setText(attributes.substr(0, end));
        // Skips the separator too; the limit matters at the last attribute, where end + 1 would
        // pass the end of the text.
        attributes.remove_prefix(std::min(end + 1, attributes.size()));
    }
}

}  // namespace korvale
