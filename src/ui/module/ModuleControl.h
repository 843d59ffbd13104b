#pragma once

#include "engine/LayerManager.h"
#include "startup/IModule.h"
#include "ui/image/PictureSlot.h"
#include "ui/module/ModuleView.h"

#include <memory>
#include <string>
#include <string_view>
#include <utility>

namespace korvale {

// What most screens are made of: a view on a layer, closed by its close button.
//
//     class BagControl final : public ModuleControl {
//     public:
//         BagControl() : ModuleControl(ModuleIds::BagModule) {}
//         void setSkin(std::shared_ptr<rt::Clip> skin) override { view_ = &use<BagView>(skin); }
//
//     private:
//         void addEvents() override {
//             view_->sell.clicked.connect(onStage_, [this] { … });
//         }
//         BagView* view_ = nullptr;
//     };
class ModuleControl : public IModule, public IModuleTarget {
public:
    explicit ModuleControl(std::string_view moduleId) : moduleId_(moduleId) {}

    void setData(const std::any&) override {}
    void setReturnModule(const std::string&) override {}
    void show(bool returning = false) override;
    void hide(bool clearReturn = false) override;
    bool isShown() const override { return shown_; }

    // For the pop-up layer.
    rt::DisplayObject& target() override { return view_->target(); }
    void onTargetShow() override { onShow(); }
    void onTargetHide() override { onHide(); }

protected:
    // Makes the module's view over its skin.
    template <class View, class... More>
    View& use(std::shared_ptr<rt::Clip> skin, More&&... more) {
        auto view = std::make_unique<View>(Skin(std::move(skin)), std::forward<More>(more)...);
        View& made = *view;
        take(std::move(view));
        return made;
    }

    virtual std::string_view layerName() const { return layer::modules; }
    virtual void addEvents() {}  // each time the view has come to the stage: listeners go to onStage_
    virtual void onCloseClick() { hide(); }

    // The view goes to its layer and leaves it.
    virtual void doShow();
    virtual void doHide() { onHide(); }
    // It stands, and it has gone. Both tell the other modules.
    virtual void onShow();
    virtual void onHide();

    rt::Scope scope_;    // the module's life
    rt::Scope onStage_;  // one stay of its view on the stage

private:
    void take(std::unique_ptr<ModuleView> view);

    std::string moduleId_;
    bool shown_ = false;
    std::unique_ptr<ModuleView> view_;
};

// A panel over the screens. It zooms in before onShow() and out before onHide().
class PopUpModuleControl : public ModuleControl {
public:
    using ModuleControl::ModuleControl;

protected:
    void doShow() override { PopLayerManager::instance().openPanel(*this); }
    void doHide() override { PopLayerManager::instance().closePanel(*this); }
};

// A screen that covers the others: its close button leads back to where the player came from. It may have a picture
// behind it, on the ground layer.
class FullScreenModuleControl : public ModuleControl {
public:
    explicit FullScreenModuleControl(std::string_view moduleId);
    ~FullScreenModuleControl() override;

    // The first one holds until it is used; only the main screen takes the place of another.
    void setReturnModule(const std::string& id) override;
    void hide(bool clearReturn = false) override;

protected:
    virtual std::string backgroundUrl() const { return ""; }  // a path of the image cache
    // Another picture while the screen is shown; without a path, the one that it wants now.
    void reloadBackground(const std::string& path = "");

    void onCloseClick() override;
    void doShow() override;
    void doHide() override;
    void onHide() override;

private:
    std::string returnModule_;
    bool closedByPlayer_ = false;
    std::shared_ptr<rt::Picture> background_ = rt::make<rt::Picture>();
    PictureSlot backgroundSlot_{*background_};
    rt::Scope leaving_;  // it has gone, but for its background
};

}  // namespace korvale
