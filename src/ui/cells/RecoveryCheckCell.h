#pragma once

#include "ui/cells/ItemCell.h"

#include <string>

namespace korvale {

// A cell to select goods for recycling: shows a tick if selected, and the power.
class RecoveryCheckCell : public ItemCell {
public:
    RecoveryCheckCell();

    void show(const CellLook& look, const std::string& power);
    void setSelected(bool selected);

private:
    BaseView strip_{"assest.recovery.addContent"};
};

// The power of a piece on the recycling screen.
std::string recoveryPower(const PlayerEquipInfo& equip);
std::string recoveryPower(const AdCardItemInfo& card);

}  // namespace korvale
