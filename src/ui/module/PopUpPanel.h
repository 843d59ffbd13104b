#pragma once

#include "ui/module/ModuleView.h"
#include "ui/module/PopLayerManager.h"

namespace korvale {

// A pop-up panel that isn't a module: its owner creates and opens it. The close button closes it.
class PopUpPanel : public ModuleView, public IModuleTarget {
public:
    using ModuleView::ModuleView;

    void open();
    void close() { PopLayerManager::instance().closePanel(*this); }
    bool isOpen() const { return PopLayerManager::instance().isOpen(*this); }

protected:
    virtual std::string_view layerName() const { return layer::pop; }
    virtual float dimming() const { return 0.8f; }  // opacity of the dimmer
    void onCloseClick() override { close(); }

private:
    rt::DisplayObject& target() final { return content(); }
    void onTargetShow() final { onOpened(); }
    void onTargetLeave() final { openScope_.end(); }
    void onTargetHide() final { onClose(); }
};

}  // namespace korvale
