/*
 * Adds a strip with a power and a tick below an item cell, and works out such powers. The cell
 * does no sums: show() takes the power as text, which the recoveryPower() overloads make from
 * equipment or a card. setSelected() updates the base cell and the tick together.
 */
#include "ui/cells/RecoveryCheckCell.h"

#include "data/Percents.h"
#include "data/bags/Gear.h"
#include "runtime/base/Numbers.h"
#include "runtime/text/TextField.h"

namespace korvale {

RecoveryCheckCell::RecoveryCheckCell() {
    strip_.setPosition(0, IconBitmap::fullHeight + 4);
    addChild(strip_);
    setSize();
    setSelected(false);
}

void RecoveryCheckCell::show(const CellLook& look, const std::string& power) {
    ItemCell::show(look);
    strip_.text("txtNum").setText(power);
}

void RecoveryCheckCell::setSelected(bool selected) {
    ItemCell::setSelected(selected);
    strip_.part("selectMark").setVisible(selected);
}

std::string recoveryPower(const PlayerEquipInfo& equip) {
    const EquipStrengthenConfig& growth = EquipStrengthenConfig::instance();
    // The ratios are added, not multiplied: 0.2 and 0.1 give a factor of 1.3.
    const double factor =
        1 + growth.getStrengthenRatio(equip.srcID, equip.level) + growth.getRefineRatio(equip.srcID, equip.refineLevel);
    std::int32_t sum = 0;
    // Made whole one by one, so rounding only the sum could give another result.
    for (const Attr attribute : allAttributes) sum += wholeValue(equip.config.attributes[attribute] * factor);
    // Integer division drops the rest: 1299 gives 12.
    return std::to_string(sum / 100);
}

std::string recoveryPower(const AdCardItemInfo& card) {
    if (card.refineLevel <= 0) return "-";
    const std::int32_t each = EquipStrengthenConfig::instance().getAdRefineValue(card.srcID, card.refineLevel);
    // Divided as a double to keep the fraction: 50 for each of three bonuses gives 1.5.
    return rt::shortest(double(each) * double(card.config.bonuses.size()) / 100);
}

}  // namespace korvale
