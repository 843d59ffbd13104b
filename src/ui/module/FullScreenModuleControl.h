#pragma once

#include "ui/image/PictureSlot.h"
#include "ui/module/ModuleControl.h"

#include <memory>

namespace korvale {

// A screen that covers the others: its close button leads back to where the player came from. It may have a picture
// behind it, on the ground layer.
class FullScreenModuleControl : public ModuleControl {
public:
    explicit FullScreenModuleControl(ModuleSetup setup);
    ~FullScreenModuleControl() override;

    // The first one holds until it is used; only the main screen takes the place of another.
    void setReturnModule(const std::string& id) override;
    void hide(bool clearReturn = false) override;

    bool hasBar() const { return hasBar_; }

protected:
    virtual std::string_view background() const { return ""; }  // by name: "teamblur"
    void showBackground(std::string_view name);                 // another one while the screen is shown

    // The bar with the player's money lies over it, unless a scene needs all of the screen.
    void setHasBar(bool has);

    void onCloseClick() override;
    void enter() override;
    void exit() override;

private:
    std::string returnModule_;
    bool closedByPlayer_ = false, hasBar_ = true;
    std::shared_ptr<rt::Picture> background_ = rt::make<rt::Picture>();
    PictureSlot backgroundSlot_{*background_};
    rt::Scope seen_;     // it is shown
    rt::Scope leaving_;  // it has gone, but for its background
};

}  // namespace korvale
