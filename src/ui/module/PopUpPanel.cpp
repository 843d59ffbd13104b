/*
 * Opens a panel on its layer through PopLayerManager, unless it is already open.
 */
#include "ui/module/PopUpPanel.h"

namespace korvale {

void PopUpPanel::open() {
    if (isOpen()) return;
    PopLayerManager::instance().openPanel(*this, layerName(), dimming());
    onOpen();
}

}  // namespace korvale
