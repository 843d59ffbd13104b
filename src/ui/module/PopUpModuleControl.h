#pragma once

#include "ui/module/ModuleControl.h"

namespace korvale {

// A pop-up panel that is opened by a module id. onOpened() is called after its opening animation, and onClose() after
// its closing animation.
class PopUpModuleControl : public ModuleControl, public IModuleTarget {
public:
    using ModuleControl::ModuleControl;

protected:
    std::string_view layerName() const override { return layer::pop; }
    void enter() override {
        PopLayerManager::instance().openPanel(*this, layerName());
        onOpen();
    }
    void exit() override { PopLayerManager::instance().closePanel(*this); }

private:
    rt::DisplayObject& target() final { return content(); }
    void onTargetShow() final { finishOpening(); }
    void onTargetLeave() final { hide(); }  // in case closeAll() closes it
    void onTargetHide() final { finishClosing(); }
};

}  // namespace korvale
