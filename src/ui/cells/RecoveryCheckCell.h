#pragma once

#include "ui/cells/ItemCell.h"

#include <string>

namespace korvale {

// The cell of what may be chosen for recycling: ticked when it is, and with its power.
class RecoveryCheckCell : public ItemCell {
public:
    RecoveryCheckCell();

    void show(const CellLook& look, const std::string& power);
    void setSelected(bool selected);

private:
    BaseView strip_{"assest.recovery.addContent"};
};

// The power of a piece as that screen counts it.
std::string recoveryPower(const PlayerEquipInfo& equip);
std::string recoveryPower(const AdCardItemInfo& card);

}  // namespace korvale
