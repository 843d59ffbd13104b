#pragma once

#include "ui/image/PictureSlot.h"
#include "ui/module/ModuleControl.h"

#include <memory>

namespace korvale {

// A full screen, which hides the others. Its close button leads back to the previous screen. It may have a background
// image, on the ground layer.
class FullScreenModuleControl : public ModuleControl {
public:
    explicit FullScreenModuleControl(ModuleSetup setup);
    ~FullScreenModuleControl() override;

    // Keeps the first module that was set until it is used; only the main screen replaces it.
    void setReturnModule(const std::string& id) override;
    void hide(bool clearReturn = false) override;

    bool hasBar() const { return hasBar_; }

protected:
    virtual std::string_view background() const { return ""; }  // name of the image, e.g. "teamblur"
    void showBackground(std::string_view name);                 // changes the image while the screen is open

    // Whether the bar with the user's money is shown over the screen. Some scenes need the whole screen.
    void setHasBar(bool has);

    void onCloseClick() override;
    void enter() override;
    void exit() override;

private:
    std::string returnModule_;
    bool closedByPlayer_ = false, hasBar_ = true;
    std::shared_ptr<rt::Picture> background_ = rt::make<rt::Picture>();
    PictureSlot backgroundSlot_{*background_};
    rt::Scope shownScope_;       // while the screen is shown
    rt::Scope backgroundScope_;  // while only the background is still shown
};

}  // namespace korvale
