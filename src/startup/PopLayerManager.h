#pragma once

#include "engine/LayerManager.h"
#include "runtime/base/PassList.h"

#include <memory>
#include <string_view>

namespace korvale {

// What the pop-up layer can show. It may be destroyed at any time, also while it moves.
class IModuleTarget {
public:
    virtual ~IModuleTarget() = default;

    virtual rt::DisplayObject& target() = 0;  // of the design's size, at its origin
    virtual void onTargetShow() {}            // it has zoomed in
    virtual void onTargetHide() {}            // it has zoomed out and is off its layer

private:
    friend class PopLayerManager;
    rt::Scope open_;    // its place among the open panels
    rt::Scope motion_;  // the zoom under way, with what that holds
    bool closing_ = false;
};

// Zooms panels in and out over the one dimmer.
class PopLayerManager : public rt::Current<PopLayerManager> {
public:
    static PopLayerManager& instance() { return current(); }

    void openPanel(IModuleTarget& panel, std::string_view layerName = layer::pop, float maskAlpha = 0.8f);
    void closePanel(IModuleTarget& panel, std::string_view layerName = layer::pop);
    void flyOut(IModuleTarget& panel);  // towards the player, when an upgrade is confirmed
    void closeAll();

    // Opened and not yet closing, in the order of opening.
    const rt::PassList<IModuleTarget*>& openPanels() const { return openPanels_; }

    // Whether a panel dims what lies behind: the main screen then shows its blurred background.
    bool covered() const { return covered_; }
    rt::Signal<bool> coveredChanged;

private:
    void list(IModuleTarget& panel);
    void leave(IModuleTarget& panel);
    void refreshCovered();

    rt::PassList<IModuleTarget*> openPanels_;
    bool covered_ = false;
    rt::Scope scope_;
};

}  // namespace korvale
