/*
 * Shows a screen together with its background, which stays longer than the screen. enter() puts
 * both up and ties the match handlers and the fade-in to shownScope_. exit() ends that scope,
 * opens the return module if onCloseClick() has set closedByPlayer_, and hands the background to
 * backgroundScope_, which removes it later.
 */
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
constexpr rt::Millis backgroundDelay{500};
constexpr double fadeInTime = 0.15;
}  // namespace

FullScreenModuleControl::FullScreenModuleControl(ModuleSetup setup) : ModuleControl(std::move(setup)) {
    background_->setBox(rt::Point{design::width, design::height});
    background_->setCoversStage(true);
    background_->setInteractive(false);
}

FullScreenModuleControl::~FullScreenModuleControl() {
    background_->removeFromParent();
    // Backgrounds are the largest images.
    if (ImageCache::exists()) ImageCache::instance().unload(backgroundSlot_.path());
}

void FullScreenModuleControl::setReturnModule(const std::string& id) {
    if (returnModule_.empty() || id == ModuleIds::MainModule) returnModule_ = id;
}

void FullScreenModuleControl::hide(bool clearReturn) {
    if (clearReturn) returnModule_.clear();
    ModuleControl::hide(clearReturn);
}

void FullScreenModuleControl::setHasBar(bool has) {
    // Emits only when the value really changes.
    if (std::exchange(hasBar_, has) != has) ModuleNotifier::e().onChangeBar.emit();
}

void FullScreenModuleControl::onCloseClick() {
    closedByPlayer_ = true;
    hide();
}

void FullScreenModuleControl::enter() {
    // Cancels the removal that a recent exit() scheduled; otherwise it would take away the
    // background of the reopened screen.
    backgroundScope_.end();
    hasBar_ = true;
    LayerManager::instance().addToLayer(layer::ground, background_);
    showBackground(background());
    // Matches are played behind the screens.
    background_->setVisible(true);
    MatchNotifier::e().onPlayMatchStart.connect(shownScope_, [this] { background_->setVisible(false); });
    MatchNotifier::e().onMatchPlayComplete.connect(shownScope_, [this] { background_->setVisible(true); });
    setVisible(true);
    ModuleControl::enter();
    rt::tweens().from(shownScope_, content(), fadeInTime, {{rt::Property::Alpha, 0.25}});
    hideCoveredScreens();
}

void FullScreenModuleControl::showBackground(std::string_view name) {
    backgroundSlot_.showWhenLoaded(name.empty() ? "" : ResPathUtil::instance().background(name));
}

// The background stays for backgroundDelay, until the next screen's own is loaded, so that the screen doesn't turn
// black. It moves below the backgrounds of screens closed before, so that the visible one doesn't change.
void FullScreenModuleControl::exit() {
    // Ends the match handlers first, so that the end of a match can't make the background of a
    // closed screen visible again.
    shownScope_.end();
    // The fade-in may have been cut off halfway.
    content().setAlpha(1);
    // The flag is cleared even without a return module, so it can't affect a later hide().
    const bool leave = std::exchange(closedByPlayer_, false) && !returnModule_.empty();
    // Emptying returnModule_ lets the next setReturnModule() store a new one.
    if (leave) ModuleManager::instance().open(std::exchange(returnModule_, ""), "", true);
    if (rt::Container* ground = background_->parent()) ground->setIndex(*background_, 0);
    const auto fade = [this] { background_->removeFromParent(); };
    rt::frames().after(backgroundScope_, backgroundDelay, fade);
    // Whichever comes first, the delay or a match, removes the background.
    MatchNotifier::e().onPlayMatchStart.connect(backgroundScope_, fade);
    ModuleControl::exit();
    hideCoveredScreens();
}

}  // namespace korvale
