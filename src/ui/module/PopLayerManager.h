#pragma once

#include "engine/LayerManager.h"
#include "runtime/base/Clock.h"
#include "runtime/base/ReentrantList.h"
#include "ui/module/IModuleTarget.h"

#include <string_view>

namespace korvale {

// Opens and closes pop-up panels with a zoom, over the shared dimmer or a backdrop of their own.
class PopLayerManager : public rt::Current<PopLayerManager> {
public:
    static PopLayerManager& instance() { return current(); }

    void openPanel(IModuleTarget& panel, std::string_view layerName = layer::pop, float maskAlpha = 0.8f);
    void closePanel(IModuleTarget& panel);  // does nothing if it isn't open
    void flyOut(IModuleTarget& panel);      // closes by zooming towards the viewer, for confirmed upgrades
    void closeAll();                        // when another screen is opened

    // The open panels without those that are closing, in the order of opening.
    const rt::ReentrantList<IModuleTarget*>& openPanels() const { return openPanels_; }
    bool isOpen(const IModuleTarget& panel) const { return openPanels_.contains(const_cast<IModuleTarget*>(&panel)); }

    // Whether any panel is open. The main screen then shows its blurred background.
    bool covered() const { return covered_; }
    rt::Signal<bool> coveredChanged;

private:
    void addBackground(IModuleTarget& panel, float maskAlpha);
    void moveBackdrop(rt::DisplayObject& backdrop);
    void registerPanel(IModuleTarget& panel);
    bool startClosing(IModuleTarget& panel);
    void leave(IModuleTarget& panel);
    void fadeOutDimmer(float opacity);
    void refreshCovered();

    rt::ReentrantList<IModuleTarget*> openPanels_;
    bool covered_ = false;
    rt::Nanos dimmedUntil_{0};
    std::shared_ptr<rt::Shape> fadingDimmer_ = rt::make<rt::Shape>();
    rt::Scope scope_;
};

}  // namespace korvale
