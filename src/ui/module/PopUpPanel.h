#pragma once

#include "ui/module/ModuleView.h"
#include "ui/module/PopLayerManager.h"

namespace korvale {

// A panel that lies over the screens and is no module: whoever needs it makes it over its skin and opens it. Its close
// button closes it.
class PopUpPanel : public ModuleView, public IModuleTarget {
public:
    using ModuleView::ModuleView;

    void open();
    void close() { PopLayerManager::instance().closePanel(*this); }
    bool isOpen() const { return PopLayerManager::instance().isOpen(*this); }

protected:
    virtual std::string_view layerName() const { return layer::pop; }
    virtual float dimming() const { return 0.8f; }  // of what lies behind
    void onCloseClick() override { close(); }

private:
    rt::DisplayObject& target() final { return content(); }
    void onTargetShow() final { onOpened(); }
    void onTargetLeave() final { openScope_.end(); }
    void onTargetHide() final { onClose(); }
};

}  // namespace korvale
