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
constexpr float smallest = 0.034f;
constexpr rt::Millis sameMoment{50};  // a few frames
constexpr double dawn = 0.2;

rt::Point centred(rt::Point size) {
    return {(design::width - size.x) / 2, (design::height - size.y) / 2};
}
std::vector<rt::TweenedValue> goals(rt::Point at, double scale, double alpha) {
    return {{Property::X, at.x}, {Property::Y, at.y}, {Property::Scale, scale}, {Property::Alpha, alpha}};
}
void stand(rt::DisplayObject& target) {
    target.setPosition(0, 0);
    target.setScale(1);
    target.setAlpha(1);
}
}  // namespace

void zoom::in(rt::Scope& scope, rt::DisplayObject& object, std::function<void()> onEnd) {
    object.setScale(smallest);
    object.setPosition(centred({object.width(), object.height()}));
    object.setAlpha(0);
    rt::tweens().to(scope, object, inTime, goals({0, 0}, 1, 1), {.ease = rt::Ease::BackOut, .onEnd = std::move(onEnd)});
}

void zoom::out(rt::Scope& scope, rt::DisplayObject& object, std::function<void()> onEnd) {
    rt::tweens().to(scope, object, outTime,
                    goals(centred({object.width() * smallest, object.height() * smallest}), smallest, 0),
                    {.ease = rt::Ease::BackIn, .onEnd = std::move(onEnd)});
}

void PopLayerManager::openPanel(IModuleTarget& panel, std::string_view layerName, float maskAlpha) {
    if (panel.closing_) leave(panel);  // so that each show has its hide
    panel.motion_.end();
    panel.opened_ = true;

    rt::DisplayObject& target = panel.target();
    stand(target);
    LayerManager::instance().addToLayer(layerName, target.shared_from_this());

    darken(panel, maskAlpha);
    rt::frames().after(panel.motion_, panel.inputBlockedFor(), [blocker = GuideMaskShape::hold()] {});
    zoom::in(panel.motion_, target, [&panel] {
        panel.motion_.end();
        panel.onTargetShow();
    });
    list(panel);
}

// Where the last panel has just gone, the dark is still there.
void PopLayerManager::darken(IModuleTarget& panel, float maskAlpha) {
    if (rt::DisplayObject* ground = panel.backdrop()) {
        panel.standing_.end();
        panel.standing_.atEnd([ground = ground->shared_from_this()] {
            exists() ? instance().settle(*ground) : ground->removeFromParent();
        });
        rt::Container& layer = *panel.target().parent();
        ground->removeFromParent();
        return layer.insert(ground->shared_from_this(), std::size_t(layer.indexOf(panel.target())));
    }
    if (rt::frames().clock().now() <= darkUntil_) fadingDimmer_->removeFromParent();
    ModalMask& dimmer = MaskUtil::instance();
    dimmer.setMaskAlpha(maskAlpha);
    if (!dimmer.plate().onStage() && rt::frames().clock().now() > darkUntil_) {
        dimmer.plate().setAlpha(0);
        rt::tweens().to(scope_, dimmer.plate(), zoom::inTime, {{Property::Alpha, 1}});
    }
    dimmer.attach(panel.target());
}

// A ground that a panel has left goes back to the one that stood on it before.
void PopLayerManager::settle(rt::DisplayObject& ground) {
    const std::shared_ptr<rt::DisplayObject> kept = ground.shared_from_this();
    IModuleTarget* last = nullptr;
    openPanels_.each([&](IModuleTarget* panel) {
        if (panel->backdrop() == kept.get()) last = panel;
    });
    kept->removeFromParent();
    if (!last) return;
    rt::Container& layer = *last->target().parent();
    layer.insert(kept, std::size_t(layer.indexOf(last->target())));
}

// A panel on its way out hears no more taps.
bool PopLayerManager::startClosing(IModuleTarget& panel) {
    if (!panel.opened_ || std::exchange(panel.closing_, true)) return false;
    panel.onTargetLeave();
    panel.motion_.end();
    if (rt::DisplayObject& target = panel.target(); target.isInteractive()) {
        target.setInteractive(false);
        panel.motion_.atEnd([kept = target.shared_from_this()] { kept->setInteractive(true); });
    }
    return true;
}

void PopLayerManager::closePanel(IModuleTarget& panel) {
    if (!startClosing(panel)) return;
    rt::DisplayObject& target = panel.target();
    if (!target.onStage()) return leave(panel);  // somebody else took it off
    if (!panel.backdrop()) MaskUtil::instance().attach(target);
    panel.open_.end();
    zoom::out(panel.motion_, target, [this, &panel] { leave(panel); });
}

void PopLayerManager::flyOut(IModuleTarget& panel) {
    if (!startClosing(panel)) return;
    rt::tweens().to(panel.motion_, panel.target(), zoom::outTime,
                    goals(centred({design::width * 3, design::height * 3}), 3, 0.1),
                    {.onEnd = [this, &panel] { leave(panel); }});
}

void PopLayerManager::closeAll() {
    openPanels_.each([this](IModuleTarget* panel) {
        if (!panel->survivesScreenChange()) closePanel(*panel);
    });
}

void PopLayerManager::leave(IModuleTarget& panel) {
    panel.motion_.end();
    panel.opened_ = panel.closing_ = false;
    darkUntil_ = rt::frames().clock().now() + sameMoment;
    const ModalMask& dimmer = MaskUtil::instance();
    const float dark = dimmer.plate().onStage() ? dimmer.maskAlpha() * dimmer.plate().alpha() : 0;
    panel.target().removeFromParent();
    if (dark > 0 && dimmer.count() == 0) brighten(dark);
    panel.standing_.end();
    stand(panel.target());
    panel.open_.end();
    panel.onTargetHide();
}

// The dimmer goes with the last panel. What it leaves on the eyes fades, and keeps no touch from the screen.
void PopLayerManager::brighten(float dark) {
    fadingDimmer_->clear();
    fadingDimmer_->rect(design::fullBleed, rt::Colour{0x000000, dark});
    fadingDimmer_->setInteractive(false);
    fadingDimmer_->setAlpha(1);
    LayerManager::instance().getLayerByName(layer::top).insert(fadingDimmer_, 0);
    rt::tweens().to(scope_, *fadingDimmer_, dawn, {{Property::Alpha, 0}},
                    {.onEnd = [this] { fadingDimmer_->removeFromParent(); }});
}

void PopLayerManager::list(IModuleTarget& panel) {
    if (!openPanels_.contains(&panel)) {
        panel.open_.add(openPanels_.add(&panel));
        // However it goes: closed, taken off its layer, destroyed.
        panel.open_.atEnd([] {
            if (exists()) instance().refreshCovered();
        });
        panel.target().leavingStage.once(panel.open_, [&panel] {
            panel.open_.end();
            panel.standing_.end();
        });
    }
    refreshCovered();
}

void PopLayerManager::refreshCovered() {
    const bool covered = !openPanels_.empty();
    if (std::exchange(covered_, covered) != covered) coveredChanged.emit(covered);
}

}  // namespace korvale
