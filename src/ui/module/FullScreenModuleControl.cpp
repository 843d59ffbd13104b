#include "ui/module/FullScreenModuleControl.h"

#include "data/Notifiers.h"
#include "data/device/ResPathUtil.h"
#include "engine/Design.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "ui/module/ModuleNotifier.h"
#include "ui/module/ScreenInSight.h"

namespace korvale {
namespace {
constexpr rt::Millis backgroundStays{500};
constexpr double appears = 0.15;
}  // namespace

FullScreenModuleControl::FullScreenModuleControl(ModuleSetup setup) : ModuleControl(std::move(setup)) {
    background_->setBox(rt::Point{design::width, design::height});
    background_->setCoversStage(true);
    background_->setInteractive(false);
}

FullScreenModuleControl::~FullScreenModuleControl() {
    background_->removeFromParent();
    if (ImageCache::exists()) ImageCache::instance().unload(backgroundSlot_.path());  // the largest of all pictures
}

void FullScreenModuleControl::setReturnModule(const std::string& id) {
    if (returnModule_.empty() || id == ModuleIds::MainModule) returnModule_ = id;
}

void FullScreenModuleControl::hide(bool clearReturn) {
    if (clearReturn) returnModule_.clear();
    ModuleControl::hide(clearReturn);
}

void FullScreenModuleControl::setHasBar(bool has) {
    if (std::exchange(hasBar_, has) != has) ModuleNotifier::e().onChangeBar.emit();
}

void FullScreenModuleControl::onCloseClick() {
    closedByPlayer_ = true;
    hide();
}

void FullScreenModuleControl::enter() {
    leaving_.end();
    hasBar_ = true;
    LayerManager::instance().addToLayer(layer::ground, background_);
    showBackground(background());
    // A match is played behind the screens.
    background_->setVisible(true);
    MatchNotifier::e().onPlayMatchStart.connect(seen_, [this] { background_->setVisible(false); });
    MatchNotifier::e().onMatchPlayComplete.connect(seen_, [this] { background_->setVisible(true); });
    setVisible(true);
    ModuleControl::enter();
    rt::tweens().from(seen_, content(), appears, {{rt::Property::Alpha, 0.25}});
    hideCoveredScreens();
}

void FullScreenModuleControl::showBackground(std::string_view name) {
    backgroundSlot_.showWhenLoaded(name.empty() ? "" : ResPathUtil::instance().background(name));
}

// The background stays while the next screen's own is on its way, so that nothing goes black between them. It lies
// beneath those that went before it: what the player saw last stays in sight.
void FullScreenModuleControl::exit() {
    seen_.end();
    content().setAlpha(1);
    const bool leave = std::exchange(closedByPlayer_, false) && !returnModule_.empty();
    if (leave) ModuleManager::instance().open(std::exchange(returnModule_, ""), "", true);
    if (rt::Container* ground = background_->parent()) ground->setIndex(*background_, 0);
    const auto fade = [this] { background_->removeFromParent(); };
    rt::frames().after(leaving_, backgroundStays, fade);
    MatchNotifier::e().onPlayMatchStart.connect(leaving_, fade);
    ModuleControl::exit();
    hideCoveredScreens();
}

}  // namespace korvale
