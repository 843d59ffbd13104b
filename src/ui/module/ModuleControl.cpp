#include "ui/module/ModuleControl.h"

#include "data/Notifiers.h"
#include "engine/Design.h"
#include "runtime/Frames.h"
#include "startup/ModuleManager.h"
#include "startup/ModuleNotifier.h"

namespace korvale {

namespace {
constexpr rt::Millis backgroundStays{500};
}

void ModuleControl::take(std::unique_ptr<ModuleView> view) {
    view_ = std::move(view);
    view_->content().enteredStage.connect(scope_, [this] {
        if (HButton* close = view_->closeBtn()) close->clicked.connect(onStage_, [this] { onCloseClick(); });
        addEvents();
    });
    view_->content().leavingStage.connect(scope_, [this] { onStage_.end(); });
}

void ModuleControl::show(bool) {
    if (!std::exchange(shown_, true)) doShow();
}

void ModuleControl::hide(bool) {
    if (std::exchange(shown_, false)) doHide();
}

void ModuleControl::doShow() {
    LayerManager::instance().addToLayer(layerName(), view_->content().shared_from_this());
    onShow();
}

void ModuleControl::onShow() {
    ModuleNotifier::e().onShowModule.emit(moduleId_);
}

void ModuleControl::onHide() {
    view_->removeFromParent();
    ModuleNotifier::e().onHideModule.emit(moduleId_);
}

FullScreenModuleControl::FullScreenModuleControl(std::string_view moduleId) : ModuleControl(moduleId) {
    background_->setBox(rt::Point{design::width, design::height});
    background_->setTakesPointer(false);
}

FullScreenModuleControl::~FullScreenModuleControl() {
    background_->removeFromParent();
    if (ImageCache::stands()) ImageCache::instance().unload(backgroundSlot_.path());  // the largest of all pictures
}

void FullScreenModuleControl::setReturnModule(const std::string& id) {
    if (returnModule_.empty() || id == "MainModule") returnModule_ = id;
}

void FullScreenModuleControl::hide(bool clearReturn) {
    if (clearReturn) returnModule_.clear();
    ModuleControl::hide(clearReturn);
}

void FullScreenModuleControl::onCloseClick() {
    closedByPlayer_ = true;
    hide();
}

void FullScreenModuleControl::doShow() {
    leaving_.end();
    LayerManager::instance().addToLayer(layer::ground, background_);
    reloadBackground();
    // A match is played behind the screens.
    background_->setVisible(true);
    MatchNotifier::e().onPlayMatchStart.connect(onStage_, [this] { background_->setVisible(false); });
    MatchNotifier::e().onMatchPlayComplete.connect(onStage_, [this] { background_->setVisible(true); });
    ModuleControl::doShow();
}

void FullScreenModuleControl::reloadBackground(const std::string& path) {
    backgroundSlot_.change(path.empty() ? backgroundUrl() : path);
}

void FullScreenModuleControl::doHide() {
    const bool leave = std::exchange(closedByPlayer_, false) && !returnModule_.empty();
    if (leave) ModuleManager::instance().open(std::exchange(returnModule_, ""), {}, "", true);
    ModuleControl::doHide();
}

// The background stays while the next screen's own is on its way, so that nothing goes black between them. It lies
// beneath those that went before it: what the player saw last stays in sight.
void FullScreenModuleControl::onHide() {
    if (rt::Container* ground = background_->parent()) ground->setIndex(*background_, 0);
    const auto leave = [this] { background_->removeFromParent(); };
    rt::frames().after(leaving_, backgroundStays, leave);
    MatchNotifier::e().onPlayMatchStart.connect(leaving_, leave);
    ModuleControl::onHide();
}

}  // namespace korvale
