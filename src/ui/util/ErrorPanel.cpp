/*
 * Reports a fault to analytics if that is active, and otherwise shows it in a panel on the top
 * layer. The panel is built at the first fault and kept when a click removes it, so later faults
 * only replace its text.
 */
#include "ui/util/ErrorPanel.h"

#include "engine/LayerManager.h"
#include "sdk/GameSDK.h"

#include <fmt/format.h>

namespace korvale {

void ErrorPanel::showError(std::string_view message, std::string_view place) {
    if (GameSDK::instance().isAnalyticsActive())
        return GameSDK::instance().reportError("弹窗错误", std::string(message));
    if (!panel_) {
        panel_ = std::make_unique<BaseView>("com.debug.errormsg");
        panel_->skin().clicked.connect(scope_, [this](rt::PointerEvent&) { panel_->removeFromParent(); });
    }
    panel_->text("info").setText(fmt::format("message:{}\nstack:{}", message, place));
    LayerManager::instance().addToLayer(layer::top, panel_->skin().shared_from_this(), {.centre = true});
}

}  // namespace korvale
