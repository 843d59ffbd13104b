/*
 * Stacks short messages downwards in the middle third of the screen, lets them rise and fades them
 * out. Each message runs through two tweens, and the second one calls end(), which drops the tip
 * and shows the next waiting text. The holder is on the stage only while tips are shown.
 */
#include "ui/tips/SimpleTips.h"

#include "engine/Design.h"
#include "engine/LayerManager.h"
#include "runtime/motion/Tweens.h"

#include <algorithm>

namespace korvale {

using rt::Property;

namespace {
constexpr float top = design::height / 3, bottom = design::height / 3 * 2;
constexpr float rise = 20;
constexpr float litShare = 0.7f;
constexpr double moveTime = 0.2;
constexpr rt::Seconds stay{1.5};
}  // namespace

void SimpleTips::show(std::string_view markup) {
    if (shown_.size() == maxAtOnce) {
        waiting_.emplace_back(markup);
        return;
    }
    if (shown_.empty()) nextY_ = top;

    BaseView& tip = shown_.emplace_back("assets.SimpleTxtSkin");
    rt::TextField& text = tip.text("txt");
    text.setMarkup(markup);
    // The ends of the plate are transparent, so long texts need a wider one.
    rt::DisplayObject& plate = tip.part("plate");
    // The lit middle takes 0.7 of the plate, so a text 350 wide needs a plate of at least 500.
    plate.setWidth(std::max(tip.width(), text.textWidth() / litShare));
    plate.setX((tip.width() - plate.width()) / 2);
    tip.setPosition((design::width - tip.width()) / 2, nextY_);
    holder_->add(tip.content().shared_from_this());
    holder_->setInteractive(false);
    LayerManager::instance().addToLayer(layer::top, holder_);  // on top of all objects added since

    const float y = nextY_;
    // The reference stays valid while other tips come and go, because a std::list doesn't move its
    // elements.
    rt::tweens().to(scope_, tip.content(), moveTime, {{Property::Y, y - rise}}, {.onEnd = [this, &tip, y] {
                        rt::tweens().to(scope_, tip.content(), moveTime,
                                        {{Property::Y, y - 2 * rise}, {Property::Alpha, 0}},
                                        {.delay = stay, .onEnd = [this, &tip] { end(tip); }});
                    }});
    nextY_ += tip.height();
    if (nextY_ > bottom) nextY_ = top;
}

void SimpleTips::end(const BaseView& tip) {
    shown_.remove_if([&](const BaseView& shown) { return &shown == &tip; });
    if (!waiting_.empty()) {
        // Taken out before the element is popped, since show() only gets a view of it. A place has
        // just become free, so show() doesn't queue it again.
        const std::string next = std::move(waiting_.front());
        waiting_.pop_front();
        show(next);
    }
    if (shown_.empty()) holder_->removeFromParent();
}

}  // namespace korvale
