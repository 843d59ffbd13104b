#pragma once

#include "ui/cells/ItemCell.h"
#include "ui/control/HButton.h"

namespace korvale {

// A cell with goods selected for recycling, and a button that removes them.
class RecoverySlotCell : public ItemCell {
public:
    RecoverySlotCell();

    rt::Signal<> iconClicked;  // to select others
    HButton deleteBtn{"assets.recovery.delBtn"};
};

}  // namespace korvale
