#include "ui/module/PopLayerManager.h"

#include "engine/Design.h"
#include "engine/GuideMaskShape.h"
#include "runtime/motion/Tweens.h"
#include "ui/MaskUtil.h"

#include <utility>

namespace korvale {

using rt::Property;

namespace {
constexpr double zoomInTime = 0.37, zoomOutTime = 0.3;
constexpr float smallest = 0.034f;

rt::Point centred(rt::Point size) {
    return {(design::width - size.x) / 2, (design::height - size.y) / 2};
}
std::vector<rt::Goal> goals(rt::Point at, double scale, double alpha) {
    return {{Property::X, at.x}, {Property::Y, at.y}, {Property::Scale, scale}, {Property::Alpha, alpha}};
}
void stand(rt::DisplayObject& target) {
    target.setPosition(0, 0);
    target.setScale(1);
    target.setAlpha(1);
}
}  // namespace

void PopLayerManager::openPanel(IModuleTarget& panel, std::string_view layerName, float maskAlpha) {
    if (panel.closing_) leave(panel);  // so that each show has its hide
    panel.motion_.end();
    panel.opened_ = true;

    rt::DisplayObject& target = panel.target();
    stand(target);
    LayerManager::instance().addToLayer(layerName, target.shared_from_this());

    Shade& dimmer = MaskUtil::instance();
    dimmer.setMaskAlpha(maskAlpha);
    if (!dimmer.plate().onStage()) {
        dimmer.plate().setAlpha(0);
        rt::tweens().to(scope_, dimmer.plate(), zoomInTime, {{Property::Alpha, 1}});
    }
    dimmer.attach(target);

    target.setScale(smallest);
    target.setPosition(centred({target.width(), target.height()}));
    target.setAlpha(0);
    panel.motion_.atEnd([blocker = GuideMaskShape::hold()] {});
    rt::tweens().to(panel.motion_, target, zoomInTime, goals({0, 0}, 1, 1),
                    {.ease = rt::Ease::BackOut, .onEnd = [&panel] {
                         panel.motion_.end();
                         panel.onTargetShow();
                     }});
    list(panel);
}

// A panel on its way out hears no more taps.
bool PopLayerManager::startClosing(IModuleTarget& panel) {
    if (!panel.opened_ || std::exchange(panel.closing_, true)) return false;
    panel.onTargetLeave();
    panel.motion_.end();
    if (rt::DisplayObject& target = panel.target(); target.takesPointer()) {
        target.setTakesPointer(false);
        panel.motion_.atEnd([kept = target.shared_from_this()] { kept->setTakesPointer(true); });
    }
    return true;
}

void PopLayerManager::closePanel(IModuleTarget& panel) {
    if (!startClosing(panel)) return;
    rt::DisplayObject& target = panel.target();
    if (!target.onStage()) return leave(panel);  // somebody else took it off
    MaskUtil::instance().attach(target);
    panel.open_.end();
    rt::tweens().to(panel.motion_, target, zoomOutTime,
                    goals(centred({target.width() * smallest, target.height() * smallest}), smallest, 0),
                    {.ease = rt::Ease::BackIn, .onEnd = [this, &panel] { leave(panel); }});
}

void PopLayerManager::flyOut(IModuleTarget& panel) {
    if (!startClosing(panel)) return;
    rt::tweens().to(panel.motion_, panel.target(), zoomOutTime,
                    goals(centred({design::width * 3, design::height * 3}), 3, 0.1),
                    {.onEnd = [this, &panel] { leave(panel); }});
}

void PopLayerManager::closeAll() {
    openPanels_.each([this](IModuleTarget* panel) { closePanel(*panel); });
}

void PopLayerManager::leave(IModuleTarget& panel) {
    panel.motion_.end();
    panel.opened_ = panel.closing_ = false;
    panel.target().removeFromParent();
    stand(panel.target());
    panel.open_.end();
    panel.onTargetHide();
}

void PopLayerManager::list(IModuleTarget& panel) {
    if (!openPanels_.contains(&panel)) {
        panel.open_.add(openPanels_.add(&panel));
        // However it goes: closed, taken off its layer, destroyed.
        panel.open_.atEnd([] {
            if (stands()) instance().refreshCovered();
        });
        panel.target().leavingStage.once(panel.open_, [&panel] { panel.open_.end(); });
    }
    refreshCovered();
}

void PopLayerManager::refreshCovered() {
    const bool covered = !openPanels_.empty();
    if (std::exchange(covered_, covered) != covered) coveredChanged.emit(covered);
}

}  // namespace korvale
