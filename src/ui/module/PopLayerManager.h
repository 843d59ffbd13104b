#pragma once

#include "engine/LayerManager.h"
#include "runtime/base/Clock.h"
#include "runtime/base/ReentrantList.h"
#include "ui/module/IModuleTarget.h"

#include <string_view>

namespace korvale {

// Zooms panels in and out over the one dimmer, or over the ground that they bring.
class PopLayerManager : public rt::Current<PopLayerManager> {
public:
    static PopLayerManager& instance() { return current(); }

    void openPanel(IModuleTarget& panel, std::string_view layerName = layer::pop, float maskAlpha = 0.8f);
    void closePanel(IModuleTarget& panel);  // nothing for one that isn't open
    void flyOut(IModuleTarget& panel);      // towards the player, when an upgrade is confirmed
    void closeAll();                        // as another screen comes

    // Opened and not yet closing, in the order of opening.
    const rt::ReentrantList<IModuleTarget*>& openPanels() const { return openPanels_; }
    bool isOpen(const IModuleTarget& panel) const { return openPanels_.contains(const_cast<IModuleTarget*>(&panel)); }

    // Whether a panel dims what lies behind: the main screen then shows its blurred background.
    bool covered() const { return covered_; }
    rt::Signal<bool> coveredChanged;

private:
    void darken(IModuleTarget& panel, float maskAlpha);
    void settle(rt::DisplayObject& ground);
    void list(IModuleTarget& panel);
    bool startClosing(IModuleTarget& panel);
    void leave(IModuleTarget& panel);
    void brighten(float dark);
    void refreshCovered();

    rt::ReentrantList<IModuleTarget*> openPanels_;
    bool covered_ = false;
    rt::Nanos darkUntil_{0};
    std::shared_ptr<rt::Shape> fadingDimmer_ = rt::make<rt::Shape>();
    rt::Scope scope_;
};

}  // namespace korvale
