#pragma once

#include "ui/cells/ItemCell.h"
#include "ui/control/HButton.h"

namespace korvale {

// The cell of what is laid out for recycling, with the button that takes it back.
class RecoverySlotCell : public ItemCell {
public:
    RecoverySlotCell();

    rt::Signal<> iconClicked;  // to choose another
    HButton deleteBtn{"assets.recovery.delBtn"};
};

}  // namespace korvale
