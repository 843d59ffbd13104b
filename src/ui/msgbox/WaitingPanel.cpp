/*
 * Counts show() and hide() calls and keeps one panel on the top layer while the count is above
 * zero. The panel is added at once with alpha 0, and open_ holds either the delayed fade-in or the
 * wait for a tap. close() resets the count and both scopes, whether the last hide(), the timeout
 * or the destructor calls it.
 */
#include "ui/msgbox/WaitingPanel.h"

#include "engine/Design.h"
#include "engine/LayerManager.h"
#include "runtime/Frames.h"
#include "runtime/motion/Tweens.h"
#include "runtime/skin/Library.h"

namespace korvale {
namespace {

constexpr rt::Seconds appearDelay{0.3};
constexpr double fadeTime = 0.2;
constexpr rt::Millis timeout{10'000};  // so that a lost answer doesn't block the game

std::shared_ptr<rt::Container> makePanel() {
    auto panel = rt::make<rt::Container>();
    panel->setName("waiting");
    const auto dark = rt::make<rt::Shape>();
    dark->rect(design::fullBleed, rt::Colour{0x000000, 0.5f});
    panel->add(dark);
    const auto wheel = rt::library().skin("assets.SimpleLoaddingSkin");
    wheel->setPosition((design::width - wheel->width()) / 2, (design::height - wheel->height()) / 2);
    panel->add(wheel);
    return panel;
}

}  // namespace

void WaitingPanel::show() {
    timeoutScope_.end();
    rt::frames().after(timeoutScope_, timeout, [this] { close(); });
    if (shown_++ > 0) return;
    if (!panel_) panel_ = makePanel();
    // The panel is reused and may still be opaque from last time, in which case updateVisibility()
    // would do nothing.
    panel_->setAlpha(0);
    LayerManager::instance().addToLayer(layer::top, panel_);
    updateVisibility();
}

void WaitingPanel::updateVisibility() {
    // The count is checked first, because panel_ is null until the first show(). A panel that has
    // begun to appear stays visible.
    if (shown_ == 0 || panel_->alpha() > 0) return;
    // Drops the fade or tap listener chosen for the former number of indicators.
    open_.end();
    if (indicators_ == 0)
        return rt::tweens().to(open_, *panel_, fadeTime, {{rt::Property::Alpha, 1}}, {.delay = appearDelay});
    panel_->pressed.once(open_, [this](rt::PointerEvent&) {
        rt::tweens().to(open_, *panel_, fadeTime, {{rt::Property::Alpha, 1}});
    });
}

void WaitingPanel::hide() {
    // After a timeout the count is already 0, and a late call must not push it below.
    if (shown_ > 0 && --shown_ == 0) close();
}

void WaitingPanel::close() {
    shown_ = 0;
    open_.end();
    timeoutScope_.end();
    if (panel_) panel_->removeFromParent();
}

}  // namespace korvale
