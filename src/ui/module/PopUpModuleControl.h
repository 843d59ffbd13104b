#pragma once

#include "ui/module/ModuleControl.h"

namespace korvale {

// A panel over the screens that is opened by its id. It zooms in before onOpened() and out before onClose().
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
    void onTargetShow() final { arrived(); }
    void onTargetLeave() final { hide(); }  // closed with all the others
    void onTargetHide() final { gone(); }
};

}  // namespace korvale
