/*
 * Tells clicks on the goods from clicks on the button that removes them.
 */
#include "ui/cells/RecoverySlotCell.h"

#include "ui/util/UIUtil.h"

namespace korvale {

RecoverySlotCell::RecoverySlotCell() {
    content().clicked.connect(scope_, [this](rt::PointerEvent& event) {
        // The button is a child of the cell, so its clicks can arrive here too.
        if (!event.target->isInside(deleteBtn.content())) iconClicked.emit();
    });
    deleteBtn.setPosition(IconBitmap::fullWidth - 11, -15);
    UIUtil::enlargeButton(deleteBtn);
    addChild(deleteBtn);
}

}  // namespace korvale
