/*
 * Opens and closes a screen and tells other modules through ModuleNotifier. On a screen already
 * shown, show() only runs onOpen() again, and only if setData() brought new data.
 */
#include "ui/module/ModuleControl.h"

#include "ui/module/ModuleNotifier.h"

namespace korvale {

void ModuleControl::show(bool returning) {
    const bool renewed = std::exchange(renewed_, false);
    if (!std::exchange(shown_, true)) {
        returning_ = returning;
        return enter();
    }
    if (!renewed) return;
    returning_ = returning;
    // Ends what belongs to the last opening before onOpen() runs again.
    openScope_.end();
    onOpen();
}

void ModuleControl::hide(bool) {
    // shown_ is cleared first, so a hide() called during exit() does nothing.
    if (!std::exchange(shown_, false)) return;
    openScope_.end();
    exit();
}

void ModuleControl::enter() {
    LayerManager::instance().addToLayer(layerName(), content().shared_from_this());
    onOpen();
    finishOpening();
}

void ModuleControl::finishOpening() {
    onOpened();
    ModuleNotifier::e().onShowModule.emit(moduleId_);
}

void ModuleControl::finishClosing() {
    removeFromParent();
    onClose();
    ModuleNotifier::e().onHideModule.emit(moduleId_);
}

void ModuleControl::leave(std::string_view id, const std::any& data) {
    ModuleManager::instance().leaveWith(moduleId_, id, data);
}

}  // namespace korvale
