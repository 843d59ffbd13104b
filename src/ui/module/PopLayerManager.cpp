/*
 * Moves pop-up panels through opening, zooming and removal, while each panel carries its own flags
 * and scopes. openPanel() puts the panel on a layer, adds its background, starts the zoom and
 * lists it. closePanel() and flyOut() share startClosing() and finish in leave(), which resets the
 * panel and calls onTargetHide(). The list of open panels determines `covered`. As panels without
 * a backdrop share one dimmer, dimmedUntil_ and fadingDimmer_ smooth the change from one panel to
 * the next.
 */
#include "ui/module/PopLayerManager.h"

#include "engine/Design.h"
#include "engine/GuideMaskShape.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "ui/MaskUtil.h"

#include <utility>

namespace korvale {

using rt::Property;

namespace {
constexpr float minScale = 0.034f;
// A panel that opens within this time after another has left gets the dimmer at once. After a
// panel leaves at 1000 ms, one opened at 1030 ms sees no fade-in, one at 1060 ms does.
constexpr rt::Millis dimmerGap{50};  // a few frames
constexpr double dimmerFadeTime = 0.2;

// The result is negative for sizes beyond the design area: three times the width gives x = -width,
// which keeps the enlarged panel of flyOut() centred.
rt::Point centred(rt::Point size) {
    return {(design::width - size.x) / 2, (design::height - size.y) / 2};
}
std::vector<rt::TweenedValue> goals(rt::Point at, double scale, double alpha) {
    return {{Property::X, at.x}, {Property::Y, at.y}, {Property::Scale, scale}, {Property::Alpha, alpha}};
}
void resetTransform(rt::DisplayObject& target) {
    target.setPosition(0, 0);
    target.setScale(1);
    target.setAlpha(1);
}
}  // namespace

void zoom::in(rt::Scope& scope, rt::DisplayObject& object, std::function<void()> onEnd) {
    // Scaled first, because the next line reads the size at this scale. zoom::out() starts from
    // the full size and multiplies by minScale itself.
    object.setScale(minScale);
    object.setPosition(centred({object.width(), object.height()}));
    object.setAlpha(0);
    rt::tweens().to(scope, object, inTime, goals({0, 0}, 1, 1), {.ease = rt::Ease::BackOut, .onEnd = std::move(onEnd)});
}

void zoom::out(rt::Scope& scope, rt::DisplayObject& object, std::function<void()> onEnd) {
    rt::tweens().to(scope, object, outTime,
                    goals(centred({object.width() * minScale, object.height() * minScale}), minScale, 0),
                    {.ease = rt::Ease::BackIn, .onEnd = std::move(onEnd)});
}

void PopLayerManager::openPanel(IModuleTarget& panel, std::string_view layerName, float maskAlpha) {
    if (panel.closing_) leave(panel);  // so that onTargetHide() follows each onTargetShow()
    // Drops a zoom that is still running, along with its callback, if the panel is opened again.
    panel.motionScope_.end();
    panel.opened_ = true;

    rt::DisplayObject& target = panel.target();
    // An earlier motion may have left the panel moved, scaled or transparent.
    resetTransform(target);
    // Must come before addBackground(), which looks up the panel's parent.
    LayerManager::instance().addToLayer(layerName, target.shared_from_this());

    addBackground(panel, maskAlpha);
    // The empty callback exists to own the blocker, which goes away with it: after the given time,
    // or when motionScope_ ends, as it does at the end of the zoom.
    rt::frames().after(panel.motionScope_, panel.inputBlockedFor(), [blocker = GuideMaskShape::hold()] {});
    zoom::in(panel.motionScope_, target, [&panel] {
        panel.motionScope_.end();
        panel.onTargetShow();
    });
    registerPanel(panel);
}

// Puts the panel's own backdrop or the shared dimmer behind it. The dimmer doesn't fade in again if another panel has
// just closed.
void PopLayerManager::addBackground(IModuleTarget& panel, float maskAlpha) {
    if (rt::DisplayObject* backdrop = panel.backdrop()) {
        panel.backdropScope_.end();
        // Runs when the panel leaves. The manager may be gone by then, in which case the backdrop
        // is just removed.
        panel.backdropScope_.atEnd([backdrop = backdrop->shared_from_this()] {
            exists() ? instance().moveBackdrop(*backdrop) : backdrop->removeFromParent();
        });
        rt::Container& layer = *panel.target().parent();
        // Removed before the index is read. In a layer of backdrop and panel, the panel then has
        // index 0, and the backdrop goes in behind it; the old index 1 would put it in front.
        backdrop->removeFromParent();
        return layer.insert(backdrop->shared_from_this(), std::size_t(layer.indexOf(panel.target())));
    }
    // The fading copy would otherwise darken the screen in addition to the real dimmer.
    if (rt::frames().clock().now() <= dimmedUntil_) fadingDimmer_->removeFromParent();
    ModalMask& dimmer = MaskUtil::instance();
    dimmer.setMaskAlpha(maskAlpha);
    if (!dimmer.plate().onStage() && rt::frames().clock().now() > dimmedUntil_) {
        dimmer.plate().setAlpha(0);
        rt::tweens().to(scope_, dimmer.plate(), zoom::inTime, {{Property::Alpha, 1}});
    }
    dimmer.attach(panel.target());
}

// When a panel has closed, moves its backdrop behind the previous panel that shares it.
void PopLayerManager::moveBackdrop(rt::DisplayObject& backdrop) {
    // Keeps the backdrop alive while it has no parent.
    const std::shared_ptr<rt::DisplayObject> kept = backdrop.shared_from_this();
    IModuleTarget* last = nullptr;
    // The list is in the order of opening, so the last match is the newest panel with this
    // backdrop.
    openPanels_.each([&](IModuleTarget* panel) {
        if (panel->backdrop() == kept.get()) last = panel;
    });
    kept->removeFromParent();
    if (!last) return;
    rt::Container& layer = *last->target().parent();
    layer.insert(kept, std::size_t(layer.indexOf(last->target())));
}

// Disables the panel's input while it closes.
bool PopLayerManager::startClosing(IModuleTarget& panel) {
    // A panel that isn't open or is already closing is left alone, so repeated calls don't restart
    // the animation or repeat onTargetLeave().
    if (!panel.opened_ || std::exchange(panel.closing_, true)) return false;
    panel.onTargetLeave();
    panel.motionScope_.end();
    if (rt::DisplayObject& target = panel.target(); target.isInteractive()) {
        target.setInteractive(false);
        // Input returns when leave() ends the scope. A panel whose input was already disabled
        // doesn't get it enabled here.
        panel.motionScope_.atEnd([kept = target.shared_from_this()] { kept->setInteractive(true); });
    }
    return true;
}

void PopLayerManager::closePanel(IModuleTarget& panel) {
    if (!startClosing(panel)) return;
    rt::DisplayObject& target = panel.target();
    if (!target.onStage()) return leave(panel);  // it was removed from the stage directly
    if (!panel.backdrop()) MaskUtil::instance().attach(target);
    // Takes the panel off the list before the animation, so `covered` changes as soon as closing
    // begins.
    panel.listedScope_.end();
    zoom::out(panel.motionScope_, target, [this, &panel] { leave(panel); });
}

void PopLayerManager::flyOut(IModuleTarget& panel) {
    if (!startClosing(panel)) return;
    rt::tweens().to(panel.motionScope_, panel.target(), zoom::outTime,
                    goals(centred({design::width * 3, design::height * 3}), 3, 0.1),
                    {.onEnd = [this, &panel] { leave(panel); }});
}

void PopLayerManager::closeAll() {
    // closePanel() takes panels off the list during this loop, so the list must allow changes
    // while it is walked.
    openPanels_.each([this](IModuleTarget* panel) {
        if (!panel->survivesScreenChange()) closePanel(*panel);
    });
}

void PopLayerManager::leave(IModuleTarget& panel) {
    panel.motionScope_.end();
    panel.opened_ = panel.closing_ = false;
    dimmedUntil_ = rt::frames().clock().now() + dimmerGap;
    const ModalMask& dimmer = MaskUtil::instance();
    // Read before the panel is removed, since the dimmer may go with it. A mask alpha of 0.8 with
    // the plate half faded in gives 0.4, and the copy starts from there.
    const float opacity = dimmer.plate().onStage() ? dimmer.maskAlpha() * dimmer.plate().alpha() : 0;
    panel.target().removeFromParent();
    if (opacity > 0 && dimmer.count() == 0) fadeOutDimmer(opacity);
    panel.backdropScope_.end();
    resetTransform(panel.target());
    panel.listedScope_.end();
    // Comes last, when the panel's state is already reset, and nothing here touches the panel
    // afterwards.
    panel.onTargetHide();
}

// Fades out a copy of the dimmer that lets touches through, because the dimmer itself is removed with the last panel.
void PopLayerManager::fadeOutDimmer(float opacity) {
    fadingDimmer_->clear();
    fadingDimmer_->rect(design::fullBleed, rt::Colour{0x000000, opacity});
    fadingDimmer_->setInteractive(false);
    fadingDimmer_->setAlpha(1);
    LayerManager::instance().getLayerByName(layer::top).insert(fadingDimmer_, 0);
    rt::tweens().to(scope_, *fadingDimmer_, dimmerFadeTime, {{Property::Alpha, 0}},
                    {.onEnd = [this] { fadingDimmer_->removeFromParent(); }});
}

void PopLayerManager::registerPanel(IModuleTarget& panel) {
    if (!openPanels_.contains(&panel)) {
        panel.listedScope_.add(openPanels_.add(&panel));
        // Runs whether the panel is closed, taken off its layer or destroyed.
        panel.listedScope_.atEnd([] {
            if (exists()) instance().refreshCovered();
        });
        // Covers a panel that is removed from the stage without closePanel(). It stays marked as
        // opened until closePanel() finds it off the stage and calls leave().
        panel.target().leavingStage.once(panel.listedScope_, [&panel] {
            panel.listedScope_.end();
            panel.backdropScope_.end();
        });
    }
    refreshCovered();
}

void PopLayerManager::refreshCovered() {
    const bool covered = !openPanels_.empty();
    // Emits only on a change: a second panel over the first gives no signal.
    if (std::exchange(covered_, covered) != covered) coveredChanged.emit(covered);
}

}  // namespace korvale
