/*
 * Sends an error to the analytics if they are active, and otherwise shows it in a panel on the top
 * layer. The panel is built at the first error and then reused, so a later error replaces the
 * text.
 */
#include "startup/ErrorPanel.h"

#include "data/ThemeColour.h"
#include "engine/LayerManager.h"
#include "runtime/display/Shape.h"
#include "sdk/GameSDK.h"

#include <fmt/format.h>

namespace korvale {
namespace {
constexpr rt::Rect area{0, 0, 1120, 560};
}

void ErrorPanel::showError(std::string_view message, std::string_view place) {
    if (GameSDK::instance().isAnalyticsActive())
        return GameSDK::instance().reportError("弹窗错误", std::string(message));
    if (!panel_) {
        // Drawn without a skin, because the skins may have caused the error.
        panel_ = rt::make<rt::Container>();
        panel_->setName("errormsg");
        panel_->add(rt::make<rt::Shape>()).rect(area, rt::Colour{themeColour("night"), 0.92f}, 16);
        info_ = rt::make<rt::TextField>(rt::TextStyle{.size = 16}, rt::Point{area.width - 48, area.height - 48});
        info_->setName("info");
        info_->setPosition(24, 24);
        info_->setWrap(true);
        panel_->add(info_);
        // The listener holds a plain pointer, because a shared one inside the panel's own signal
        // would keep the panel alive forever. The click only takes it off its layer; panel_ keeps
        // it for the next error.
        panel_->clicked.connect([panel = panel_.get()](rt::PointerEvent&) { panel->removeFromParent(); });
    }
    info_->setText(fmt::format("message:{}\nstack:{}", message, place));
    LayerManager::instance().addToLayer(layer::top, panel_, {.centre = true});
}

}  // namespace korvale
